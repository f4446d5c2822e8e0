using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Asks whether the player likes the game. The question can be postponed once, for a day.</summary>
public sealed class UI2D_Review : UIPopupBase
{
    [Wired] Button _btnOK = null!;
    [Wired] Button _btnBad = null!;
    [Wired] Button _btnLater = null!;
    [Wired] Button _btnClose = null!;
    Action<bool>? mSetIsReviewShowed;

    static NoticeRecorder Recorder =>
        Director.playerPrefs.GetRecorder<PlayerPrefsManager.ReviewNoticeRecorder>(PlayerPrefsManager.reviewNotice);

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnOK, OnClickGood);
        AddListenerToButton(_btnBad, OnClickClose);
        AddListenerToButton(_btnLater, OnClickLater);
        AddListenerToButton(_btnClose, OnClickClose);
    }

    /// <summary>Opens the question.</summary>
    /// <param name="action">Called when the popup closes, whatever the answer.</param>
    public void Show(Action<bool>? action)
    {
        Show();
        mSetIsReviewShowed = action;
        _btnLater.Object.SetActive(!Recorder.GetRecords().Any(static record => record.Contains(OrvoC.remindMeLater)));
    }

    public override void OnBackButton() => OnClickClose();

    void OnClickGood()
    {
        Director.service.OpenReview();
        OnClickClose();
    }

    void OnClickClose() => Close(OrvoC.reviewed);

    void OnClickLater()
    {
        (Director.my!.battlePlayedCount, Director.my.remindMeLater) = (0, true);
        Recorder.RefreshRecords();
        Close(OrvoC.remindMeLater + (NetTimer.Now + (long)NetTimer.DAY2SEC));
    }

    void Close(string record)
    {
        Recorder.AddRecord(record);
        mSetIsReviewShowed?.Invoke(true);
        Hide();
    }
}
