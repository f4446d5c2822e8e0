using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A banner above everything else that tells how a battle has ended. It disappears by itself.</summary>
public sealed class UI2D_Timeup : UIBase
{
    const string completeSID = "complete", ani_perfect = "perfact", ani_timeup = "timeup", ani_gameover = "gameover";

    [Wired] Animator _animator = null!;
    [Wired] UIAniEventListener _aniEventListener = null!;
    Action? mOnclose;

    public override void Initialize()
    {
        base.Initialize();
        _aniEventListener.SetEvent(completeSID, Hide);
    }

    public void Show(OrvoC.BattleEndType type, Action? onclose)
    {
        Show();
        Object.MoveToFront();
        mOnclose = onclose;
        Director.audio.Play(type == OrvoC.BattleEndType.Normal ? "battle_success_reward" : "battle_alert_time", Object.Position);
        _animator.SetTrigger(type switch
        {
            OrvoC.BattleEndType.Normal => ani_perfect,
            OrvoC.BattleEndType.TimeOver => ani_timeup,
            _ => ani_gameover,
        });
    }

    public override void Hide()
    {
        mOnclose?.Invoke();
        base.Hide();
    }
}

/// <summary>A banner that announces a battle for the next tier. It stays until its caller closes it.</summary>
public sealed class UI2D_BattleStartMatch : UIPopupBase
{
    const string ani_tier = "tier", evt_end = "end";

    [Wired] Text _title = null!;
    [Wired] UIColorGroup _colorGroup = null!;
    [Wired] SceneObject _tierRound = null!;
    Action? mOnEndAction;

    public override void Initialize()
    {
        base.Initialize();
        Object.Get<UIAniEventListener>()!.SetEvent(evt_end, OnCallEnd);
    }

    public void Show(Action? onEnd)
    {
        Show();
        mOnEndAction = onEnd;
        _title.Value = LocalHelper.GetText("COMMON_TIER_WAR");
        _colorGroup.Apply(1);
        _tierRound.SetActive(false);
        uiAnimator!.SetTrigger(ani_tier);
        Director.audio.Play("battle_get_tierpro", Object);
    }

    /// <summary>Closes the banner and calls the end callback, so that the caller does not wait for ever.</summary>
    public override void OnBackButton()
    {
        Hide();
        OnCallEnd();
    }

    void OnCallEnd() => mOnEndAction?.Invoke();
}

/// <summary>Counts down the seconds before a battle, with a sound for each.</summary>
public sealed class UI2D_BattleCount : UIBase
{
    const string trigger_roof = "roof", sound_ready_fight = "ready_fight", sound_battle_fight = "battle_fight";

    [Wired("txt_readyTime")] Text mTxtReadyTime = null!;

    public void Show(Action? endAction)
    {
        Show();
        StartTask(Count(Object.Get<Animator>()!, endAction));
    }

    IEnumerator Count(Animator animator, Action? endAction)
    {
        animator.SetTrigger(trigger_roof);
        int all = (int)Constants.BATTLE_READY_TIME;
        for (int left = all; left > 0; left--)
        {
            mTxtReadyTime.Value = LocalHelper.GetTextFormat("UI_BATTLE_TITLE_READYTIME", left);
            if (left < all)
                Play(sound_ready_fight);
            yield return Wait.Seconds(1);
        }
        Play(sound_battle_fight);
        animator.SetTrigger("start");
        Hide();
        endAction?.Invoke();
    }

    void Play(string clip) =>
        Object.Components.OfType<AudioScript>().FirstOrDefault(sound => sound.mAudioClipName == clip)?.Play();
}
