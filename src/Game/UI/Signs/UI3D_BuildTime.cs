using System.Numerics;
using System.Text;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The sign over a construction site, with its progress and the remaining time.</summary>
public sealed class UI3D_BuildTime : UI3DBase
{
    const string ani_boost = "boost";

    [Wired] Text _txtTime = null!;
    [Wired] Slider _progressBar = null!;
    [Wired] Animator _boostAni = null!;
    [Wired] Button _btn = null!;
    readonly StringBuilder words = new(32);
    long mStartTime, mDurationTime;
    long shownSecond;
    bool mProgressing;

    public override void Initialize()
    {
        base.Initialize();
        Object.LocalScale = Vector3.One;
        AddListenerToButton(_btn, ClickAnchor);
    }

    public void Begin(long startTime, long durationTime)
    {
        Wake();
        Show();
        (mStartTime, mDurationTime) = (startTime, durationTime);
        (_progressBar.Min, _progressBar.Max) = (0, durationTime);
        Refresh();
    }

    /// <summary>Updates the sign when the construction was sped up.</summary>
    public void ChangeStartTime(long startTime)
    {
        mStartTime = startTime;
        Refresh();
        _boostAni.SetTrigger(ani_boost);
    }

    public void SetTime(long remainTime) => _txtTime.Write(TownRules.IsFreeToFinish(remainTime)
        ? words.Clear().Append(LocalHelper.GetText("COMMON_FREE"))
        : TextHelper.WriteTime2Digit(words, remainTime, true));

    protected override void OnEachFrame()
    {
        if (mProgressing && shownSecond != NetTimer.Now)
            Refresh();
    }

    void Refresh()
    {
        shownSecond = NetTimer.Now;
        long remain = mStartTime + mDurationTime - shownSecond;
        mProgressing = remain >= 0;
        SetTime(SysMath.Max(remain, 0));
        _progressBar.Value = shownSecond - mStartTime;
    }
}
