/*
 * Decides whether the player may watch another video of a kind, and when the next free chest is
 * due. Counters and reset time arrive through UpdateAdsInfo and are replaced as a whole. The
 * free-chest properties are derived from them, so CheckFreechestState has to follow each change.
 * UpdateFreechest, called every frame, starts a new day when due and raises the event if
 * availability has changed.
 */
namespace Orvo.Game;

/// <summary>The number of videos of each kind that the server has counted today, and the time of the next free chest.</summary>
public sealed partial class AdvertisingManager
{
    AdRewardInfo[] mRewards = [];

    /// <summary>The time at which the counters are reset.</summary>
    long mReset;

    public event Action<bool>? onFreechestUpdated;

    public bool isFreechestAcquirable { get; private set; }
    public long freechestChargedTime { get; private set; }
    public int freechestLeftCount { get; private set; }

    /// <summary>
    /// Null rewards become an empty array, so lookups find no counter instead of failing.
    /// </summary>
    public void UpdateAdsInfo(AdRewardInfo[]? rewards, long reset)
    {
        (mRewards, mReset) = (rewards ?? [], reset);
        InitFreechest();
    }

    public void ResetAdsInfo()
    {
        // Only today's counts are cleared; `last` stays, so a chest's cooldown carries on across
        // the reset.
        mRewards = Array.ConvertAll(mRewards, static counter => counter with { today_cnt = 0 });
        mReset = NetTimer.NextDateSec();
        CheckFreechestState();
    }

    void StartNewDay()
    {
        // ResetAdsInfo moves mReset to the next date, which keeps this from running again on every
        // call.
        if (mReset < NetTimer.Now)
            ResetAdsInfo();
    }

    public AdRewardInfo? GetAdsRewardInfo(AD_TYPE type)
    {
        foreach (var counter in mRewards)
        {
            if (counter.type == type)
                return counter;
        }
        return null;
    }

    /// <summary>
    /// A kind without a counter is allowed; the limits apply only once the server has sent one.
    /// </summary>
    bool IsAllowed(AD_TYPE type) => GetAdsRewardInfo(type) is not { } counter || type switch
    {
        AD_TYPE.ACQ_GAS => counter.today_cnt < Constants.ADS_ACQ_GAS_COUNT,
        AD_TYPE.FREECHEST => counter.today_cnt < Constants.ADS_FREECHEST_COUNT && ChargedAt(counter) <= NetTimer.Now,
        AD_TYPE.PVP_REFUND => counter.today_cnt < Constants.ADS_PVP_REFUNDS_COUNT,
        _ => true,
    };

    static long ChargedAt(AdRewardInfo chest) => chest.last + (long)Constants.ADS_FREECHEST_COOLTIME;

    public void InitFreechest()
    {
        CheckFreechestState();
        // Set without raising the event and without asking for a loaded video; the next
        // UpdateFreechest compares against this value.
        isFreechestAcquirable = IsCharged;
    }

    public void CheckFreechestState()
    {
        var chest = GetAdsRewardInfo(AD_TYPE.FREECHEST);
        freechestLeftCount = Constants.ADS_FREECHEST_COUNT - (chest?.today_cnt ?? 0);
        // Without a counter the chest is due now; with none left it waits for the reset; otherwise
        // for its cooldown. A limit of 3 with 3 taken leaves 0, which gives mReset.
        freechestChargedTime = chest is not { } taken ? NetTimer.Now : freechestLeftCount < 1 ? mReset : ChargedAt(taken);
    }

    bool IsCharged => freechestLeftCount > 0 && freechestChargedTime < NetTimer.Now;

    public void UpdateFreechest()
    {
        StartNewDay();
        bool isAcquirable = IsCharged && mState == State.Loaded;
        if (isAcquirable == isFreechestAcquirable)
            return;
        isFreechestAcquirable = isAcquirable;
        onFreechestUpdated?.Invoke(isAcquirable);
    }
}
