using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A banner that announces the server's plans, mostly that it will close: from time to time, and more often in the last ten
/// minutes.
/// </summary>
public sealed class UISys_Alarm : UIPage
{
    const float duration = 5;
    const long minute10 = 600;
    const int LinesOfPage = 3;

    Animator _animator = null!;
    [Wired] Text _msg = null!;

    readonly List<string> mNotices = [];
    GameNoticeData mGameNoticeData;
    SceneTask? mRepeating;
    float repeatRate = 30;
    bool mIsUnder10min;

    protected override void OnInitialize()
    {
        _animator = Object.Get<Animator>()!;
        SetActive(true);
    }

    /// <summary>Announces a notice. If it comes again with a later answer, nothing changes.</summary>
    public void Show(in GameNoticeData gameNoticeData)
    {
        if (gameNoticeData.sn == mGameNoticeData.sn)
            return;
        Show();
        mGameNoticeData = gameNoticeData;
        mIsUnder10min = false;
        CallRepeating();
    }

    /// <summary>Shows a text once.</summary>
    public void Show(string text)
    {
        Show();
        StartPageTask(ShowGeneralAlarm(text));
    }

    void CallRepeating()
    {
        StopRepeating();
        SetRepeatRate();
        mRepeating = StartPageTask(Repeat());
    }

    void StopRepeating()
    {
        if (mRepeating is { } running)
            StopPageTask(running);
        mRepeating = null;
    }

    IEnumerator Repeat()
    {
        yield return null;
        while (true)
        {
            CallShowNoticeAlarm();
            yield return Wait.Seconds(repeatRate);
        }
    }

    void SetRepeatRate()
    {
        mIsUnder10min = mGameNoticeData.sat - NetTimer.Now <= minute10;
        repeatRate = mIsUnder10min ? Constants.NOTICE_APPEAR_TIME_10UNDER : Constants.NOTICE_APPEAR_TIME_10OVER;
    }

    void CallShowNoticeAlarm()
    {
        long now = NetTimer.Now;
        if (now < mGameNoticeData.et)
            return;
        if (mGameNoticeData.sat < now)
        {
            StopRepeating();
            return;
        }
        if (mGameNoticeData.sat - now <= minute10 && !mIsUnder10min)
        {
            CallRepeating();
            return;
        }
        SetNotices();
        StartPageTask(ShowNoticeAlarm());
    }

    /// <summary>The text of the notice, with the time until the maintenance begins, and its duration.</summary>
    string GetText() => LocalHelper.GetTextFormat(
        mGameNoticeData.sid ?? "",
        TextHelper.GetTimeText2Digit(mGameNoticeData.sat - NetTimer.Now, false),
        TextHelper.GetTimeText2Digit(mGameNoticeData.eat - mGameNoticeData.sat, false));

    /// <summary>Splits the text into pages of three lines.</summary>
    void SetNotices()
    {
        mNotices.Clear();
        foreach (string[] lines in GetText().Split('\n').Chunk(LinesOfPage))
            mNotices.Add(string.Join('\n', lines));
    }

    IEnumerator ShowNoticeAlarm()
    {
        _animator.SetTrigger(PageMotion.openSID);
        foreach (string page in mNotices.ToArray())
        {
            _msg.Value = page;
            yield return Wait.Seconds(duration);
        }
        _animator.SetTrigger(PageMotion.closeSID);
    }

    IEnumerator ShowGeneralAlarm(string text)
    {
        _animator.SetTrigger(PageMotion.openSID);
        _msg.Value = text;
        yield return Wait.Seconds(duration);
        _animator.SetTrigger(PageMotion.closeSID);
    }
}
