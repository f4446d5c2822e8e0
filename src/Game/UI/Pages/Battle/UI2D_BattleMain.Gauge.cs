using Orvo.Runtime;

namespace Orvo.Game;

public sealed partial class UI2D_BattleMain
{
    /// <summary>
    /// The gauge of battle points: a cell for each whole point, and below them a bar with the progress of the next one.
    /// </summary>
    public sealed partial class Base
    {
        const int Cells = 10;

        /// <summary>The speed of the bar in points a second.</summary>
        const float BarSpeed = 10;

        [Wired("prog_bp")] Slider mPrgBP = null!;
        [Wired("prog_bp")] Animator mAniPrgBP = null!;
        [Wired("img_bpFull")] Animator mAniBPFull = null!;
        [Wired("img_bpTxt")] Animator mAniBPTxt = null!;
        [Wired("txt_bp")] Text mTxtBP = null!;
        [Wired("bp_add")] Animator mAniBPAdd = null!;
        [Wired("bp_add_txt")] Text mTxtBPAdd = null!;
        Animator[] mAniBPCharges = [];
        float mBattlePointTarget;
        int mBattlePointInt;

        void FindGauge() =>
            mAniBPCharges = [.. Enumerable.Range(0, Cells).Select(i => GetUIComponent<Animator>($"img_bpCharge{i}")!)];

        /// <summary>
        /// Creates the empty gauge, which stays so until the battle begins. The cells are dark whenever the page opens.
        /// </summary>
        void InitGauge()
        {
            (mBattlePointTarget, mBattlePointInt) = (0, 0);
            (mPrgBP.Max, mPrgBP.Value, mTxtBP.Value) = (mAttackerProcedure.maxBattlePoint, 0, TextHelper.NumberText(0));
            mAttackerProcedure.onChangeBattlePoint += OnChangeBP;
        }

        void OnChangeBP(float battlePoint)
        {
            int most = (int)mAttackerProcedure.maxBattlePoint;
            int whole = int.Clamp((int)battlePoint, 0, most);
            mBattlePointTarget = battlePoint;
            if (whole != mBattlePointInt)
                LightCells(whole, most);
            foreach (var slot in mArmsSlots)
                slot.DoUpdateBP(battlePoint);
        }

        void LightCells(int whole, int most)
        {
            if (whole == most || mBattlePointInt == most)
            {
                mAniBPFull.SetBool("active", whole == most);
                mAniBPTxt.SetTrigger(whole == most ? "full" : PageMotion.closeSID);
            }
            for (int i = 0; i < Cells; i++)
                mAniBPCharges[i].SetBool("active", i < whole);
            (whole > mBattlePointInt ? mAniBPTxt : mAniPrgBP).SetTrigger(PageMotion.openSID);
            (mBattlePointInt, mTxtBP.Value) = (whole, TextHelper.NumberText(whole));
        }

        void UpdateBP(float seconds) => mPrgBP.Value = SimMath.MoveTowards(mPrgBP.Value, mBattlePointTarget, BarSpeed * seconds);

        /// <summary>Shows gained battle points, unless a full gauge had room for less than one.</summary>
        void OnBPGained(float bp)
        {
            if (bp < 1)
                return;
            mTxtBPAdd.Value = TextHelper.SignedNumberText((int)bp);
            mAniBPAdd.SetTrigger("active");
        }
    }
}
