using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

public sealed partial class UI2D_BattleMain
{
    /// <summary>The battle clock, with the time that was gained and the warnings when little is left.</summary>
    public sealed partial class Base
    {
        const string audio_alert_time = "battle_alert_time";

        /// <summary>The remaining seconds at which the clock sounds a warning.</summary>
        static readonly int[] time_alert = [30, 20, 10, 5];

        /// <summary>The remaining seconds below which a banner appears, each once a battle.</summary>
        static readonly (int Seconds, string Trigger)[] time_notify = [(30, "limitTime_30"), (10, "limitTime_10")];

        readonly ArrivalQueue<float> mLazyAddTimeQueue = new();
        [Wired("txt_time")] Text mTxtTime = null!;
        [Wired("txt_time")] Animator mAniTime = null!;
        [Wired("prog_time")] Slider mPrgTime = null!;
        [Wired("prog_time")] Animator mAniPrgTime = null!;
        [Wired("txt_addTime")] Text mTxtAddTime = null!;
        [Wired("txt_addTime")] Animator mAniAddTime = null!;
        [Wired("limitTime")] Animator mAniLimitTime = null!;
        [Wired("img_lessTime")] Animator mAniLessTime = null!;
        bool mTimeWarnAniPlaying;
        int mLastRemainTime, mNotifyTimeIndex;

        public SceneObject GetTimeTransform() => mPrgTime.Object;

        void InitTimer()
        {
            (mTimeWarnAniPlaying, mNotifyTimeIndex, mLastRemainTime) = (false, 0, -1);
            mPrgTime.Max = Constants.BATTLE_LIMIT_TIME;
            mLazyAddTimeQueue.Clear();
            UpdateTimer();
        }

        void OnTimeGained(Vector3 position, float seconds) => mLazyAddTimeQueue.Add(seconds);

        void UpdateTimer()
        {
            if (mLazyAddTimeQueue.TryTake(out _))
            {
                mTxtAddTime.Value = TextHelper.SignedNumberText(Battle.PushLazyPlayTime());
                mAniAddTime.SetTrigger("active");
                mAniTime.SetTrigger("add");
                mAniPrgTime.SetTrigger("add");
            }
            float left = MathF.Max(0, Battle.lazyRemainPlayTime);
            int seconds = (int)left;
            if (seconds != mLastRemainTime)
                (mPrgTime.Value, mTxtTime.Value) = (left, TextHelper.GetTimeDigitalType(seconds));
            if (Battle.isPlaying)
                Warn(seconds);
            mLastRemainTime = seconds;
        }

        void Warn(int seconds)
        {
            if (SV.GamePlayTimeWarning > seconds != mTimeWarnAniPlaying)
            {
                mTimeWarnAniPlaying = !mTimeWarnAniPlaying;
                mAniTime.SetBool("limit", mTimeWarnAniPlaying);
                mAniPrgTime.SetBool("limit", mTimeWarnAniPlaying);
                mAniLessTime.SetTrigger(mTimeWarnAniPlaying ? "danger" : PageMotion.closeSID);
            }
            foreach (int alert in time_alert)
            {
                if (alert >= mLastRemainTime || alert < seconds)
                    continue;
                Director.audio.Play(audio_alert_time, Object.Position);
                break;
            }
            if (mNotifyTimeIndex < time_notify.Length && seconds < time_notify[mNotifyTimeIndex].Seconds)
                mAniLimitTime.SetTrigger(time_notify[mNotifyTimeIndex++].Trigger);
        }
    }
}
