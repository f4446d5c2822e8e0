/*
 * Shows a list of help articles or news beside the text of the chosen one. ShowQuestions and
 * ShowNews store the session and the kind of list, then Load fetches through the session and
 * passes the result to Fill, which sets a row for each article and chooses one. Choosing a row, by
 * code or by the player, runs its callback, Open, which marks the article as opened and displays
 * it. Initialize must run first, since it creates the row list and connects the buttons.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Help and news: a list at the left, the chosen article at the right.</summary>
public sealed class SupportPage : UIPopupBase
{
    [Wired] Text _title = null!, _status = null!, _heading = null!, _date = null!, _text = null!, _sender = null!;
    [Wired] Button _btnClose = null!, _btnWrite = null!, _btnRetry = null!;
    [Wired] SceneObject _list = null!, _empty = null!, _banner = null!, _contact = null!;
    [Wired] ScrollView _listScroll = null!, _article = null!;
    [Wired] ImageSet _picture = null!;
    [Wired] SupportRow _row = null!;
    ItemList<SupportRow> mRows = null!;
    SupportSession mSession = null!;
    Action? mOnClosed;
    bool mIsNews;

    /// <summary>The number of the latest load, so that a late answer to an earlier one is dropped.</summary>
    int mLoad;

    public override void Initialize()
    {
        base.Initialize();
        mRows = new(_row, _list);
        AddListenerToButton(_btnClose, Hide);
        AddListenerToButton(_btnRetry, Load);
        AddListenerToButton(_btnWrite, Director.service.OpenCustomerService);
    }

    /// <summary>Shows the common questions, below the replies to the player.</summary>
    public void ShowQuestions(SupportSession session, Action onClosed) => Show(session, isNews: false, onClosed);

    public void ShowNews(SupportSession session, Action onClosed) => Show(session, isNews: true, onClosed);

    /// <summary>
    /// The arguments are stored before Load reads them, and they stay so that the retry button can
    /// repeat the same load.
    /// </summary>
    void Show(SupportSession session, bool isNews, Action onClosed)
    {
        (mSession, mIsNews, mOnClosed) = (session, isNews, onClosed);
        Show();
        _title.Value = LocalHelper.GetText(isNews ? "UI_NOTICE_TITLE" : "SUPPORT_TITLE_FAQ");
        _sender.Value = LocalHelper.GetTextFormat("SUPPORT_DESC_SENDER", Director.my!.uid, Director.my.hqLevel, Kernel.version!);
        _contact.SetActive(!isNews);
        Load();
    }

    public override void Hide()
    {
        // Hiding a closed page does nothing, so the callback does not run a second time.
        if (!isShow)
            return;
        // An answer that arrives after closing no longer matches its number, so it neither fills
        // the page nor marks an article as opened.
        mLoad++;
        base.Hide();
        mOnClosed?.Invoke();
    }

    void Load()
    {
        int load = ++mLoad;
        mRows.Clear();
        ShowStatus("SUPPORT_DESC_LOADING");
        if (mIsNews)
        {
            mSession.Fetch(SupportList.News, Take);
            return;
        }
        // The questions are essential: without them the page reports a failure, whereas missing
        // replies count as an empty list. Replies are put first, so they stand above the
        // questions.
        mSession.Fetch(SupportList.Questions, questions =>
        {
            if (questions is null)
                Take(null);
            else
                mSession.Fetch(SupportList.Replies, replies => Take([.. replies ?? [], .. questions]));
        });

        void Take(List<SupportArticle>? articles)
        {
            if (load == mLoad)
                Fill(articles);
        }
    }

    /// <summary>Shows a list, and opens its first unread article, or else the first.</summary>
    void Fill(List<SupportArticle>? articles)
    {
        // Matches null as well as an empty list; null means a failed fetch, and only then is a
        // retry offered.
        if (articles is not [_, ..])
        {
            ShowStatus(articles is null ? "SUPPORT_DESC_OFFLINE" : "SUPPORT_DESC_EMPTY", canRetry: articles is null);
            return;
        }
        foreach (var article in articles)
            mRows.Next().Set(TitleOf(article), ShortDateOf(article), mSession.IsUnread(article), () => Open(article));
        // FindIndex gives -1 if nothing is unread, which Max turns into row 0; if the third
        // article is the first unread one, row 2 is chosen. This also opens the article, which
        // replaces the loading message.
        mRows[int.Max(0, articles.FindIndex(mSession.IsUnread))].Choose();
        _listScroll.NormalizedY = 1;
    }

    void Open(SupportArticle article)
    {
        mSession.MarkOpened(article);
        _empty.SetActive(false);
        _article.Object.SetActive(true);
        (_heading.Value, _date.Value, _text.Value) = (TitleOf(article), DateOf(article, "yyyy/MM/dd"), article.Text);
        _date.Object.SetActive(article.Date != 0);
        // The banner is hidden if the set has no picture for the key.
        _banner.SetActive(_picture[article.Picture] is not null);
        _picture.Apply(article.Picture);
        _article.NormalizedY = 1;
    }

    void ShowStatus(string key, bool canRetry = false)
    {
        _empty.SetActive(true);
        _article.Object.SetActive(false);
        _status.Value = LocalHelper.GetText(key);
        _btnRetry.Object.SetActive(canRetry);
    }

    static string TitleOf(SupportArticle article) =>
        article.Title != "" ? article.Title : LocalHelper.GetText("SUPPORT_TITLE_REPLY");

    /// <summary>The date of an article in short form: the day, or for an article of another year the month.</summary>
    static string ShortDateOf(SupportArticle article) =>
        DateOf(article, DateOf(article, "yyyy") == $"{NetTimer.NowDateTime():yyyy}" ? "MM/dd" : "yyyy/MM");

    /// <summary>
    /// A date of 0 gives an empty text in any format. For a question, ShortDateOf therefore finds
    /// no matching year, picks "yyyy/MM" and still gets an empty text.
    /// </summary>
    static string DateOf(SupportArticle article, string format) =>
        article.Date == 0 ? "" : NetTimer.ConvertDateTimeByTimeZone(NetTimer.ToDate(article.Date)).ToString(format);
}

/// <summary>One line of the list of help or news.</summary>
public sealed class SupportRow : UIBase
{
    [Wired] Toggle _toggle = null!;
    [Wired] Text _txtTitle = null!, _txtDate = null!;
    [Wired] SceneObject _new = null!;
    Action? mOnChosen;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToToggle(_toggle, on =>
        {
            if (on)
                Choose();
        });
    }

    public void Set(string title, string date, bool isUnread, Action onChosen)
    {
        (_txtTitle.Value, _txtDate.Value, mOnChosen) = (title, date, onChosen);
        _new.SetActive(isUnread);
    }

    public void Choose()
    {
        // The toggle is set without its action, because its listener calls Choose and would open
        // the article twice.
        InvokeToggleWithoutAction(_toggle, true);
        _new.SetActive(false);
        mOnChosen?.Invoke();
    }
}
