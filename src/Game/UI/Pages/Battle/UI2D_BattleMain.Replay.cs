using Orvo.Runtime;

namespace Orvo.Game;

public sealed partial class UI2D_BattleMain
{
    /// <summary>The controls of a replay: the attacker with his deck, the remaining time, and the speed.</summary>
    public sealed partial class Base
    {
        static readonly float[] REP_SPEED_STEP = [1, 2, 4, 0.5f];

        [Wired("txt_attackerLv")] Text mTxtAttackerLv = null!;
        [Wired("txt_attackerName")] Text mTxtAttackerName = null!;
        [Wired("txt_limitTime")] Text mTxtLimitTime = null!;
        [Wired("prog_replayTime")] Slider mPrgReplayTime = null!;
        [Wired("bt_speed")] Button mBtnSpeed = null!;
        [Wired("txt_speed")] Text mTxtSpeed = null!;
        [Wired("bt_pause")] Button mBtnPause = null!;
        [Wired("img_pause")] Image mImgPause = null!;
        [Wired("img_pause")] ImageSetOld? mPauseSprites;
        ItemList<ReplaySlot> mReplaySlots = null!;
        ItemList<ReplaySkill> mReplaySkills = null!;
        int mRepCurrentSpeedIndex, mRepShownTime;
        bool mRepPause;

        void FindReplayCtrl()
        {
            mReplaySlots = Items<ReplaySlot>("tgl_slotReplay");
            mReplaySkills = Items<ReplaySkill>("tgl_skillReplay");
            AddListenerToButton(mBtnSpeed, OnRepSpeed);
            AddListenerToButton(mBtnPause, OnRepPause);
        }

        void InitReplayCtrl()
        {
            ShowLevel(mTxtAttackerLv, mAttackerProcedure.level, isOwn: !Battle.isDefenceWatched);
            mTxtAttackerName.Value = Text.WithoutTags(mAttackerProcedure.nickName ?? "");
            foreach (var stat in mAttackerProcedure.armsStats.OfType<BattleArmsStat>())
                AddSlot(mReplaySlots.Next(), stat);
            AddSkills(mReplaySkills);
            mRepShownTime = -1;
            SetPace(0, paused: false);
        }

        void OnRepSpeed()
        {
            if (Battle.isPlaying)
                SetPace((mRepCurrentSpeedIndex + 1) % REP_SPEED_STEP.Length, mRepPause);
        }

        void OnRepPause()
        {
            if (!Battle.isPlaying)
                return;
            SetPace(mRepCurrentSpeedIndex, !mRepPause);
            Stage.Parts.Get<Input>().TakeBurstAsOne(); // or a double click would go on at once
        }

        void SetPace(int speedIndex, bool paused)
        {
            (mRepCurrentSpeedIndex, mRepPause) = (speedIndex, paused);
            mTxtSpeed.Value = LocalHelper.GetTextFormat("UI_REPLAY_SPEEDUP", REP_SPEED_STEP[speedIndex]);
            mImgPause.Sprite = mPauseSprites?[paused ? 1 : 0] ?? mImgPause.Sprite;
            Battle.timeScale = paused ? 0 : REP_SPEED_STEP[speedIndex];
        }

        void UpdateReplayTime()
        {
            float left = MathF.Max(0, Battle.remainReplayTime);
            mPrgReplayTime.Value = Battle.totalReplayTime > 0 ? 1 - left / Battle.totalReplayTime : 1;
            if ((int)left != mRepShownTime)
                mTxtLimitTime.Value = TextHelper.GetTimeTextAll(mRepShownTime = (int)left, 4, viewZero: true);
        }
    }
}
