using Orvo.Runtime;
using static Orvo.Game.Packet.Advertising;

namespace Orvo.Game;

/// <summary>
/// Rewarded videos: keeps one loaded, plays it, and claims its reward from the server. The advertiser may call from any thread;
/// its calls only change the state, and the next frame acts on it.
/// </summary>
public sealed partial class AdvertisingManager
{
    public enum State { Nothing, NeedLoad, RequestLoad, Loaded, Playing, Closed, RequestRewards }

    /// <summary>Seconds from an attempt to load a video, or from a video that was played, to the next attempt.</summary>
    const float RequestDelayTime = 180;

    /// <summary>
    /// The lock for calls of the advertiser. It is re-entrant on purpose: handlers run inside it and call back into this class.
    /// </summary>
    readonly Lock mAsyncLock = new();

    PretendAdvertiser? mRewardVideo;
    Clock mClock = null!;
    State mState;
    AD_TYPE mCurType;
    double mLastRequestedTime;
    bool mBeEntitledToRewards;
    Action<AnsRewards>? mResultAction;

    public void Initialize()
    {
        if (mRewardVideo is not null)
            return;
        mClock = Stage.Current.Clock;
        mRewardVideo = new PretendAdvertiser();
        mRewardVideo.Loaded += () => Enter(State.Loaded);
        mRewardVideo.FailedToLoad += Rest;
        mRewardVideo.Rewarded += OnRewarded;
        mRewardVideo.Closed += () => Enter(State.Closed);
        mState = State.NeedLoad;
        mLastRequestedTime = double.NegativeInfinity;
    }

    public void Update(float deltaTime)
    {
        if (mRewardVideo is null)
            return;
        lock (mAsyncLock)
        {
            switch (mState)
            {
                case State.NeedLoad when mClock.RealTime - mLastRequestedTime >= RequestDelayTime:
                    mState = State.RequestLoad;
                    mRewardVideo.LoadAd();
                    break;
                case State.Closed when mBeEntitledToRewards:
                    mState = State.RequestRewards;
                    ReqRewards.Send(mCurType, OnAnswer);
                    break;
                case State.Closed:
                    SystemUI.Waiting(false);
                    Rest();
                    Fail();
                    break;
            }
        }
        UpdateFreechest();
    }

    /// <summary>Whether a video is loaded, and the player may watch another one of this kind today.</summary>
    public bool IsReadyToPlay(AD_TYPE type)
    {
        StartNewDay();
        lock (mAsyncLock)
            return mState == State.Loaded && IsAllowed(type);
    }

    /// <summary>Plays a video. The handler always gets an answer: ERROR if there was no video, or it was closed early.</summary>
    public void Play(AD_TYPE type, Action<AnsRewards>? onAns)
    {
        lock (mAsyncLock)
        {
            (mCurType, mResultAction, mBeEntitledToRewards) = (type, onAns, false);
            if (mRewardVideo is { IsLoaded: true })
            {
                SystemUI.Waiting(true);
                mState = State.Playing;
                mRewardVideo.Show();
            }
            else
                Fail();
        }
        MarketingManager.SetAdClick();
    }

    void OnAnswer(AnsRewards ans)
    {
        SystemUI.Waiting(false);
        lock (mAsyncLock)
        {
            Rest();
            if (ans.result == RESULT_CODE.SUCCESS)
            {
                Director.my!.SetResources(ans.money);
                Director.my.EarnGoodsOf(ans.rbox);
                Director.userEvent.AddDailyMissionValue(DAILYMISSION_TYPE.CHESTOPEN, ans.rbox.isValid ? 1 : 0);
                UpdateAdsInfo(ans.ads.rewards, ans.ads.reset);
                MarketingManager.SetAdReward();
            }
            CheckFreechestState();
            mResultAction?.Invoke(ans);
        }
    }

    void Fail() => mResultAction?.Invoke(new AnsRewards { result = RESULT_CODE.ERROR });

    void OnRewarded()
    {
        lock (mAsyncLock)
            mBeEntitledToRewards = true;
    }

    void Enter(State state)
    {
        lock (mAsyncLock)
            mState = state;
    }

    void Rest()
    {
        lock (mAsyncLock)
            (mState, mLastRequestedTime) = (State.NeedLoad, mClock.RealTime);
    }
}
