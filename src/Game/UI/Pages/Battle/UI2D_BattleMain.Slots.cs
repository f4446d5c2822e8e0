using Orvo.Runtime;
using static Orvo.Game.BattleSupervisor;

namespace Orvo.Game;

public sealed partial class UI2D_BattleMain
{
    /// <summary>The cards of the deck on the battle's page.</summary>
    public sealed partial class Base
    {
        /// <summary>The card of an arm, with its cost in battle points.</summary>
        public abstract class ArmsSlot : UIBase
        {
            [Wired("img_slotBg")] ImageSet mImgSlotBg = null!;
            [Wired("img_slot")] IconSet mIcnSlot = null!;
            [Wired("txt_num")] Text mTxtNum = null!;

            /// <summary>The arm's state in the battle; null for an empty slot.</summary>
            public BattleArmsStat? mStat { get; private set; }

            public virtual void InitShow(BattleArmsStat? stat, float playerBP)
            {
                if ((mStat = stat) is null)
                    return;
                mImgSlotBg.Apply(DataHelper.GetGradeIndex(mStat.data));
                mIcnSlot.Apply(mStat.data.sid);
                mTxtNum.Value = TextHelper.NumberText((int)MathF.Ceiling(mStat.reqBP));
            }

            public virtual void DoUpdate(float deltaTime) { }

            public virtual void DoUpdateBP(float battlePoint) { }
        }

        /// <summary>The card of an arm that the stage forbids.</summary>
        public sealed class DisableArmsSlot : ArmsSlot;

        /// <summary>A card that shows whether its arm is affordable, and its remaining cooldown.</summary>
        public abstract class CoolingSlot : ArmsSlot
        {
            [Wired("img_bp")] ImageSet mImgBp = null!;
            [Wired("txt_num")] UIColorGroup mClgNum = null!;
            [Wired("img_disabled")] SceneObject mObjDisabled = null!;
            [Wired("prog_slot")] Image mPrgSlot = null!;
            [Wired("txt_rest")] Text mTxtRest = null!;
            bool? mIsPaid;
            int mShownRest;

            public bool mActivate { get; private set; }

            /// <summary>Updates the cooldown's shade: it fills at once, and clears smoothly.</summary>
            public static void ShowRest(Image shade, BattleArmsStat stat, float deltaTime)
            {
                float goal = stat.data.useCoolTime > 0 ? stat.coolTime / stat.data.useCoolTime : 0;
                shade.FillAmount = MathF.Max(goal, shade.FillAmount - deltaTime);
            }

            public override void InitShow(BattleArmsStat? stat, float playerBP)
            {
                base.InitShow(stat, playerBP);
                (mIsPaid, mActivate, mPrgSlot.FillAmount) = (null, false, 0);
                ShowSeconds(0);
                DoUpdateBP(playerBP);
            }

            public override void DoUpdate(float deltaTime)
            {
                if (mStat is null)
                    return;
                ShowRest(mPrgSlot, mStat, deltaTime);
                ShowSeconds((int)MathF.Ceiling(mStat.coolTime));
                CheckActivate();
            }

            public override void DoUpdateBP(float battlePoint)
            {
                if (mStat is null || mStat.reqBP <= battlePoint == mIsPaid)
                    return;
                mIsPaid = mStat.reqBP <= battlePoint;
                mImgBp.Apply(mIsPaid.Value ? 0 : 1);
                mClgNum.Apply(mIsPaid.Value ? 0 : 1);
                CheckActivate();
            }

            protected virtual void OnReady() { }

            void ShowSeconds(int rest)
            {
                mTxtRest.Object.SetActive(rest > 0);
                if (rest > 0 && rest != mShownRest)
                    mTxtRest.Value = TextHelper.NumberText(mShownRest = rest);
            }

            void CheckActivate()
            {
                bool isUsable = mIsPaid == true && mStat!.coolTime <= 0;
                if (isUsable && !mActivate)
                    OnReady();
                mActivate = isUsable;
                mObjDisabled.SetActive(!isUsable);
            }
        }

        public sealed class PlayArmsSlot : CoolingSlot
        {
            [Wired("tgl_slot")] Toggle mTglSlot = null!;
            [Wired("img_empty")] SceneObject mObjEmpty = null!;
            [Wired("img_icon")] Animator mAnimator = null!;
            [Wired("img_armsActive")] Animator mAniActive = null!;
            [Wired("tutorialPoint_slotBt")] SceneObject mTutorialPoint = null!;

            public bool isChosen => mTglSlot.On;

            public override void Initialize()
            {
                base.Initialize();
                AddListenerToToggle(mTglSlot, on => OnSelected(on, UseActiveType.Arms, mStat?.data.id, mAnimator));
            }

            public override void InitShow(BattleArmsStat? stat, float playerBP)
            {
                Lay(mTglSlot, mObjEmpty, mAnimator.Object, stat is not null);
                base.InitShow(stat, playerBP);
                if (IsLesson)
                    Director.tutorial.SetTransformBattleSlot(mTutorialPoint);
            }

            public override void OnChangeInteractable(bool value) => mTglSlot.IsInteractable = value && mStat is not null;

            protected override void OnReady() => mAniActive.SetTrigger(PageMotion.openSID);
        }

        public sealed class ReplaySlot : CoolingSlot
        {
            [Wired("txt_lv")] Text mTxtLv = null!;

            public override void InitShow(BattleArmsStat? stat, float playerBP)
            {
                base.InitShow(stat, playerBP);
                mTxtLv.Value = TextHelper.GetArmsLevel(stat!.data, checkMax: false);
            }
        }

        /// <summary>The card of a skill in a replay, which is ticked off when it was used.</summary>
        public class ReplaySkill : UIBase
        {
            [Wired("img_icon")] SceneObject mObjIcon = null!;
            [Wired("img_slotBg")] ImageSet mImgSlotBg = null!;
            [Wired("img_slot")] IconSet mIcnSlot = null!;
            [Wired("img_disabled")] SceneObject mObjDisabled = null!;

            public BattleSkillStat mStat { get; private set; } = null!;

            public virtual void InitShow(BattleSkillStat stat)
            {
                mStat = stat;
                mObjIcon.SetActive(stat.equipData is not null);
                if (stat.equipData is not { } row)
                    return;
                mImgSlotBg.Apply(DataHelper.GetGradeIndex(row));
                mIcnSlot.Apply(row.sid);
                CheckActivate();
            }

            public void CheckActivate() => mObjDisabled.SetActive(!mStat.isUsable);
        }

        public sealed class PlaySkillSlot : ReplaySkill
        {
            [Wired("tgl_slot")] Toggle mTglSlot = null!;
            [Wired("img_empty")] SceneObject mObjEmpty = null!;
            [Wired("img_icon")] Animator mAnimator = null!;

            public bool isChosen => mTglSlot.On;

            public override void Initialize()
            {
                base.Initialize();
                AddListenerToToggle(mTglSlot, on => OnSelected(on, UseActiveType.Skill, mStat.equipData?.id, mAnimator));
            }

            public override void InitShow(BattleSkillStat stat)
            {
                Lay(mTglSlot, mObjEmpty, mAnimator.Object, stat.equipData is not null);
                base.InitShow(stat);
                if (IsLesson)
                    Director.tutorial.SetTranformBattleSkillSlot(mAnimator.Object);
            }

            public override void OnChangeInteractable(bool value) =>
                mTglSlot.IsInteractable = value && mStat?.equipData is not null;
        }

        /// <summary>Shows a card deselected, or its slot as empty.</summary>
        static void Lay(Toggle toggle, SceneObject empty, SceneObject card, bool hasCard)
        {
            empty.SetActive(!hasCard);
            card.SetActive(hasCard);
            toggle.IsInteractable = hasCard;
            toggle.SetWithoutEvent(false);
        }

        /// <summary>Passes the player's choice to the battle. The previous card has been deselected by then.</summary>
        internal static void OnSelected(bool on, UseActiveType type, uint? id, Animator card)
        {
            if (id is null)
                return;
            if (on)
                Battle.SetActiveData(type, id.Value);
            else
                Battle.DeactiveData();
            card.SetTrigger(on ? "select" : "deselect");
            if (on)
                Director.audio.Play("armory_arms_change", card.Object, forced: true);
            if (on && IsLesson)
                Director.tutorial.BattleSlotSelect();
            else if (IsLesson)
                Director.tutorial.BattleSlotDeselect();
        }
    }
}
