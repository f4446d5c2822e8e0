using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The floating widget that starts and stops a recording or a broadcast. A tap opens it, a drag moves it.</summary>
public sealed class UI2D_Rec : UIMotionBase, IDrag
{
    /// <summary>Seconds after starting or stopping for which the buttons ignore clicks.</summary>
    const float wating_delay = 3;

    const string workingSID = "recording";

    [Wired("tgl_main")] Toggle mTglMain = null!;
    [Wired("tgl_main")] UIRect mMainRTM = null!;
    [Wired("img_main")] ImageSet mImsMain = null!;
    [Wired("img_main")] Animator mAniMain = null!;
    [Wired("bt_playstop")] Button mBtnPlayStop = null!;
    [Wired("img_playstop")] ImageSet mImsPlayStop = null!;
    [Wired("bt_discard")] Button mBtnDiscard = null!;
    Gamecast.Type mType;
    double mLastClickTime;

    static GamecastManager Cast => Director.cast;
    bool IsWaiting => Stage.Clock.Time - mLastClickTime < wating_delay;

    public override void Initialize()
    {
        base.Initialize();
        UIHelper.AdjustTransformForSafeArea(RTM);
        AddListenerToToggle(mTglMain, OnChangeTglMain);
        AddListenerToButton(mBtnPlayStop, OnClickPlayStop);
        AddListenerToButton(mBtnDiscard, OnClickDiscard);
        ShowButtons(mTglMain.On);
    }

    public override void InitView()
    {
        base.InitView();
        if (uiAnimator is null)
            Object.SetActive(false);
    }

    /// <summary>Shows the widget for a type, unless another type is already running.</summary>
    public void Show(Gamecast.Type type)
    {
        mType = Cast.state switch
        {
            Gamecast.State.Recording => Gamecast.Type.Record,
            Gamecast.State.Broadcasting => Gamecast.Type.Broadcast,
            _ => type,
        };
        Show();
        SetType(mType);
        SetState(Cast.state);
    }

    public override void Show()
    {
        if (isShow)
            return;
        base.Show();
        Cast.onChangeState += SetState;
    }

    public override void Hide()
    {
        base.Hide();
        Cast.onChangeState -= SetState;
    }

    public void SetType(Gamecast.Type type) => mImsMain.Apply((int)type);

    public void SetState(Gamecast.State state) =>
        SetRecordingImgState(state is Gamecast.State.Recording or Gamecast.State.Broadcasting);

    void SetRecordingImgState(bool active)
    {
        mImsPlayStop.Apply(active ? 1 : 0);
        StartTask(SetMainAni(active));
    }

    IEnumerator SetMainAni(bool active)
    {
        while (!mAniMain.Object.IsActiveInHierarchy)
            yield return null;
        mAniMain.SetBool(workingSID, active);
    }

    void OnChangeTglMain(bool on) => ShowButtons(on);

    void ShowButtons(bool show)
    {
        mBtnPlayStop.Object.SetActive(show);
        mBtnDiscard.Object.SetActive(show);
    }

    void OnClickPlayStop()
    {
        if (IsWaiting)
            return;
        Action startOrStop = (mType, Cast.state) switch
        {
            (Gamecast.Type.Broadcast, Gamecast.State.Broadcasting) => Cast.StopBroadcasting,
            (Gamecast.Type.Broadcast, _) => Cast.StartBroadcasting,
            (_, Gamecast.State.Recording) => Cast.StopRecording,
            _ => Cast.StartRecording,
        };
        startOrStop();
        mTglMain.On = false;
        mLastClickTime = Stage.Clock.Time;
    }

    void OnClickDiscard()
    {
        if (IsWaiting)
            return;
        if (mType == Gamecast.Type.Broadcast)
            Cast.StopBroadcasting();
        else
            Cast.CancelRecording();
        Hide();
    }

    public void OnBeginDrag(PointerEvent e) => ShowButtons(false);

    /// <summary>
    /// Moves the widget with the pointer, but only as far as its buttons stay in the window, so that it can be closed.
    /// </summary>
    public void OnDrag(PointerEvent e)
    {
        var (window, half, last) = (RTM.Rect, mMainRTM.Size / 2, mBtnDiscard.Object.Get<UIRect>()!);
        var reach = half with { X = half.X + last.AnchoredPosition.X + last.Size.X };
        mMainRTM.AnchoredPosition =
            Vector2.Clamp(Canvas.Above(Object)!.PointOn(Object, e.Position), window.Min + half, window.Max - reach);
    }

    public void OnEndDrag(PointerEvent e) => ShowButtons(mTglMain.On);
}
