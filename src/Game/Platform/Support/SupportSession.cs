using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Receives the number of unread news from the support service.</summary>
public interface ICampaignsDelegate
{
    void DidReceiveUnreadMessagesCount(int count);

    void SessionBegan();

    void SessionEnded();
}

/// <summary>
/// One player's session with the support service, in place of that service's library. It fetches the articles and stores, on this
/// device and for each account, which ones were opened.
/// </summary>
public sealed class SupportSession(long uid, ICampaignsDelegate campaigns)
{
    readonly NoticeRecorder opened = new($"supportOpened{uid}");
    List<SupportArticle>? news;

    public ICampaignsDelegate Campaigns => campaigns;

    /// <summary>Whether an article is unread. Questions have no date and are never new.</summary>
    public bool IsUnread(SupportArticle article) => article.Date != 0 && !opened.IsContained(article.Id);

    public void MarkOpened(SupportArticle article)
    {
        if (!IsUnread(article))
            return;
        opened.AddRecord(article.Id);
        ReportUnreadNews();
    }

    /// <summary>
    /// Requests the number of unread news. The news are fetched once per login, although the town asks whenever it is shown.
    /// </summary>
    public void RequestUnreadNewsCount()
    {
        if (news is null)
            Fetch(SupportList.News, static _ => { });
        else
            ReportUnreadNews();
    }

    /// <summary>Requests the number of unread replies. The callback does not run if the service does not answer.</summary>
    public void RequestUnreadRepliesCount(Action<int> told) => Fetch(SupportList.Replies, replies =>
    {
        if (replies is not null)
            told(replies.Count(IsUnread));
    });

    /// <summary>Fetches a list in the player's language. The callback gets null if the service does not answer.</summary>
    public void Fetch(SupportList list, Action<List<SupportArticle>?> fetched) => Director.PlayTask(Download(list, fetched));

    IEnumerator Download(SupportList list, Action<List<SupportArticle>?> fetched)
    {
        var settings = GameContext.Of<ServiceSettings>();
        string address = $"{settings.Support}/{list.ToString().ToLowerInvariant()}?lang={Kernel.service.GetLanguageCode()}";
        using var call = new WebCall(address, Credentials(list))
        {
            Limit = 1 << 20,
            Deadline = settings.Silence,
        };
        yield return call.Start();
        if (Director.my?.uid != uid)
            yield break;
        var articles = call.Error is null ? SupportArticle.Read(call.Text) : null;
        if (list == SupportList.News && articles is not null)
        {
            news = articles;
            ReportUnreadNews();
        }
        fetched(articles);
    }

    /// <summary>
    /// The credentials for a request. Replies are private, so they need the login's cookie; a player's number alone would prove
    /// nothing.
    /// </summary>
    static FormFields Credentials(SupportList list)
    {
        var form = new FormFields();
        form.Add("apiKey", GameContext.Of<SupportSettings>().ApiKey);
        if (list == SupportList.Replies)
            form.Add(PK.COOKIE, Packet.cookie);
        return form;
    }

    void ReportUnreadNews()
    {
        if (news is not null)
            campaigns.DidReceiveUnreadMessagesCount(news.Count(IsUnread));
    }
}
