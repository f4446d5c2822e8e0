using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A single card of a battle, with an arrow for lessons.</summary>
public sealed class UI2D_Battle_Slot_N : UIBase
{
    [Wired("img_empty")] SceneObject mObjEmpty = null!;
    [Wired("img_icon")] Animator mAnimator = null!;
    [Wired("img_slot")] IconSet mImgPortrait = null!;
    [Wired("img_disabled")] SceneObject mObjDisabled = null!;
    [Wired("prog_slot")] Image mPrgSlot = null!;
    [Wired("img_bp")] Image mImgBp = null!;
    [Wired("img_bp")] ColorSet mClrBp = null!;
    [Wired("txt_num")] Text mTxtNum = null!;
    [Wired("img_arrow")] SceneObject mImgArrow = null!;
    BattleArmsStat? mStat;
    Action? mTutorialSlot;

    public uint armsID { get; }

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToToggle(Object.Get<Toggle>(), on =>
        {
            UI2D_BattleMain.Base.OnSelected(on, BattleSupervisor.UseActiveType.Arms, mStat?.data.id, mAnimator);
            if (on && mStat is not null)
                OnTutorialSlot();
        });
    }

    public void Show(BattleArmsStat? stat, float playerBP)
    {
        Show();
        mObjEmpty.SetActive(stat is null);
        mAnimator.Object.SetActive(stat is not null);
        if ((mStat = stat) is null)
            return;
        mImgPortrait.Apply(mStat.data.sid);
        (mPrgSlot.FillAmount, mTxtNum.Value) = (0, TextHelper.NumberText((int)MathF.Ceiling(mStat.reqBP)));
        OnChangeBP(playerBP);
    }

    public void OnChangeBP(float battlePoint)
    {
        if (mStat is null)
            return;
        mObjDisabled.SetActive(battlePoint < mStat.reqBP);
        mImgBp.Colour = mClrBp[battlePoint < mStat.reqBP ? 1 : 0];
    }

    public void DoUpdate(float deltaTime)
    {
        if (mStat is not null)
            UI2D_BattleMain.Base.CoolingSlot.ShowRest(mPrgSlot, mStat, deltaTime);
    }

    public void SetAnimatorTrigger(string trigger) => mAnimator.SetTrigger(trigger);

    public void SetTutorialSlotCall(Action? callSlot) => mTutorialSlot = callSlot;

    public void OnTutorialSlot()
    {
        if (mTutorialSlot is null)
            return;
        mImgArrow.SetActive(false);
        mTutorialSlot();
    }

    public IEnumerator ArrowDisappear()
    {
        yield return Wait.Seconds(0.5f);
        mImgArrow.SetActive(false);
    }
}
