using Orvo.Runtime;

namespace Orvo.Game;

public sealed partial class UI2D_BattleMain
{
    /// <summary>
    /// The controls of a live battle: the deck, and a note beside it that tells what a tap on the island will do.
    /// </summary>
    public sealed partial class Base
    {
        /// <summary>The visible cards of arms, in the order of the deck.</summary>
        readonly List<ArmsSlot> mArmsSlots = [];

        readonly List<ReplaySkill> mSkillSlots = [];
        [Wired("obj_hint")] Animator mAniHint = null!;
        [Wired("txt_hint")] Text mTxtHint = null!;
        ItemList<PlayArmsSlot> mPlaySlots = null!;
        ItemList<DisableArmsSlot> mDisableSlots = null!;
        ItemList<PlaySkillSlot> mPlaySkills = null!;
        (string? Key, TableRow? Card) mHint;

        void FindPlayCtrl()
        {
            mPlaySlots = Items<PlayArmsSlot>("armsSlotPlay");
            mDisableSlots = Items<DisableArmsSlot>("armsSlotDisable");
            mPlaySkills = Items<PlaySkillSlot>("skillSlotPlay");
        }

        void InitPlayCtrl()
        {
            foreach (var stat in mAttackerProcedure.armsStats)
                AddSlot(stat is { limited: true } ? mDisableSlots.Next() : mPlaySlots.Next(), stat);
            AddSkills(mPlaySkills);
            mHint = default;
            if (!IsLesson)
                return;
            mArmsSlots.ForEach(static slot => slot.interactable = false);
            mSkillSlots.ForEach(static slot => slot.interactable = false);
            Director.tutorial.OnTutorialUseSlot = (index, isFree) => SetFree(mArmsSlots[index], isFree);
            Director.tutorial.OnTutorialUseSkillSlot = (index, isFree) => SetFree(mSkillSlots[index], isFree);
        }

        /// <summary>
        /// Frees or locks a card. A locked card is deselected, because the next tap on the island would otherwise use it again.
        /// </summary>
        static void SetFree(UIBase card, bool isFree)
        {
            if (!isFree)
                card.GetUIComponent<Toggle>("tgl_slot")?.On = false;
            card.interactable = isFree;
        }

        void AddSlot(ArmsSlot slot, BattleArmsStat? stat)
        {
            slot.Object.MoveToFront();
            slot.InitShow(stat, mAttackerProcedure.battlePoint);
            mArmsSlots.Add(slot);
        }

        void AddSkills<T>(ItemList<T> slots) where T : ReplaySkill
        {
            foreach (var stat in BattleHelper.IsSkillUsableBattle(mParam.battleType) ? mAttackerProcedure.skillStats : [])
            {
                mSkillSlots.Add(slots.Next());
                mSkillSlots[^1].InitShow(stat);
            }
        }

        void UpdateSlots(float seconds)
        {
            foreach (var slot in mArmsSlots)
                slot.DoUpdate(seconds);
            foreach (var slot in mSkillSlots)
                slot.CheckActivate();
        }

        void ReleaseSlots()
        {
            mArmsSlots.Clear();
            mSkillSlots.Clear();
            mPlaySlots.Clear();
            mDisableSlots.Clear();
            mPlaySkills.Clear();
            mReplaySlots.Clear();
            mReplaySkills.Clear();
        }

        void UpdateHint()
        {
            var hint = Battle.isPlaying && !IsLesson ? FindHint() : default;
            if (hint == mHint)
                return;
            mHint = hint;
            mAniHint.SetBool("active", hint.Key is not null);
            if (hint.Key is null)
                return;
            mTxtHint.Value = LocalHelper.GetTextFormat(hint.Key, hint.Card is EquipmentData skill
                ? DataHelper.GetEquipmentName(skill)
                : LocalHelper.GetText((hint.Card as ArmsData)?.nameKey));
        }

        (string? Key, TableRow? Card) FindHint()
        {
            foreach (var slot in mArmsSlots)
            {
                if (slot is PlayArmsSlot { isChosen: true, mStat: { } stat } arms)
                {
                    string wait = stat.reqBP > mAttackerProcedure.battlePoint ? "UI_BATTLE_HINT_POINTS" : "UI_BATTLE_HINT_REST";
                    return (arms.mActivate ? "UI_BATTLE_HINT_SEND" : wait, stat.data);
                }
            }
            foreach (var slot in mSkillSlots)
            {
                if (slot is PlaySkillSlot { isChosen: true, mStat: { equipData: { } row } stat })
                    return (stat.isUsable ? "UI_BATTLE_HINT_SEND" : "UI_BATTLE_HINT_SPENT", row);
            }
            return ("UI_BATTLE_HINT_CHOOSE", null);
        }
    }
}
