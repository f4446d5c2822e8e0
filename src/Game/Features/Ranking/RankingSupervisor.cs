using static Orvo.Game.TutorialSupervisor;
using SeasonInfo = Orvo.Game.Net.Struct.SeasonInfo;

namespace Orvo.Game;

/// <summary>
/// The client's view of the ranked seasons. It opens and closes them by the server's clock, and keeps on the device what was
/// announced already, so that the player is told of each season and round once.
/// </summary>
public sealed partial class RankingSupervisor
{
    PlayerPrefsManager.Ranking mRankRecord = null!;

    /// <summary>Whether the player has been allowed to take part at any time since the login.</summary>
    bool mIsSeasonUpdatable;

    bool mNeedNoticeOpenSeason, mNeedNoticeCloseSeason;

    /// <summary>Raised when a season has opened or closed.</summary>
    public event Action? onChangeSeason;

    public SeasonInfo curSeasonInfo { get; private set; }

    /// <summary>The next season. Empty after a change of season, until the server has sent the one that follows.</summary>
    public SeasonInfo nxtSeasonInfo { get; private set; }

    /// <summary>Whether a season is open in which the player takes part.</summary>
    public bool isRankSeason { get; private set; }

    public bool isOffSeason => !isRankSeason;

    /// <summary>Seconds until the open season closes, or else until the next one opens.</summary>
    public long secondsToTurn => long.Max(0, (isRankSeason ? curSeasonInfo.closeTime : nxtSeasonInfo.openTime) - NetTimer.Now);

    static MyPlayer My => Director.my!;

    static bool isTutorialCompletedAll => !Director.tutorial.isGeneralTutorialState
        && (Director.tutorial.IsTutorialCompletionIdCheck((int)TutorialStep.PartStep_PveStage2)
            || Director.tutorial.IsPartTutorialPveStage2ClearCheck());

    public static bool IsValidSeasonInfo(SeasonInfo info) =>
        info.openTime != 0 && info.closeTime != 0 && info.openTime < info.closeTime;

    static bool IsSeasonUpdatable() => isTutorialCompletedAll && My.level >= Constants.REQUIRED_PVP_USER_LEVEL;

    /// <summary>Sets the seasons and the round from a login, and removes all listeners.</summary>
    public void Initialize(SeasonInfo curInfo, SeasonInfo nextInfo, SeasonRoundInfo roundInfo)
    {
        mRankRecord = Director.playerPrefs.GetRecorder<PlayerPrefsManager.Ranking>(PlayerPrefsManager.ranking);
        (mIsSeasonUpdatable, isRankSeason, onChangeSeason, nxtSeasonInfo) = (false, false, null, nextInfo);
        UpdateSeasonInfo(curInfo);
        InitRank();
        InitRound(roundInfo);
    }

    /// <summary>Updates the current season, which comes with the login, every search and the end of a ranked battle.</summary>
    public void UpdateSeasonInfo(SeasonInfo curInfo)
    {
        (curSeasonInfo, mNeedNoticeOpenSeason, mNeedNoticeCloseSeason) = (curInfo, false, false);
        if (!IsValidSeasonInfo(curInfo))
            return;
        if (NetTimer.Now < curInfo.openTime || NetTimer.Now >= curInfo.closeTime)
        {
            mNeedNoticeCloseSeason = mRankRecord.seasonCloseTime < curInfo.closeTime;
            isRankSeason = false;
            return;
        }
        mNeedNoticeOpenSeason = mRankRecord.seasonOpenTime < curInfo.openTime;
        isRankSeason = IsSeasonUpdatable();
        if (curInfo.openTime != nxtSeasonInfo.openTime)
            return;

        // The next season has opened during a battle, where no step saw it. The old claims would block the new rewards.
        nxtSeasonInfo = default;
        My.ChangeSeasonMissionCheck(true);
    }

    /// <summary>
    /// Begins the next season if it has opened during a battle. The pass begins anew with it, so this comes before the battle's
    /// points are booked.
    /// </summary>
    public void CatchUp()
    {
        if (!IsValidSeasonInfo(nxtSeasonInfo) || NetTimer.Now < nxtSeasonInfo.openTime)
            return;
        UpdateSeasonInfo(nxtSeasonInfo);
        (My.preTierInfo, My.curTierInfo) = (My.curTierInfo, default);
    }

    /// <summary>
    /// Updates the season, while the town or the sea chart runs. No season changes while a battle is being prepared: that would
    /// take away the target, which is held for seconds only, and with the old pass the third deck.
    /// </summary>
    public void Update(float deltaTime)
    {
        mIsSeasonUpdatable = mIsSeasonUpdatable || IsSeasonUpdatable();
        if (!mIsSeasonUpdatable)
            return;
        if (!Director.ui.IsShow("ui_match"))
            UpdateSeason();
        UpdateRound();
    }

    /// <summary>Opens or closes a season when that is due, at most one change per step.</summary>
    void UpdateSeason()
    {
        long now = NetTimer.Now;
        if (mNeedNoticeOpenSeason)
        {
            mNeedNoticeOpenSeason = false;
            if (IsValidSeasonInfo(curSeasonInfo) && now < curSeasonInfo.closeTime)
                OpenSeason(swap: false);
        }
        else if (mNeedNoticeCloseSeason)
        {
            mNeedNoticeCloseSeason = false;
            if (!IsValidSeasonInfo(nxtSeasonInfo) || now < nxtSeasonInfo.openTime)
                CloseSeason();
        }
        else if (isRankSeason && IsValidSeasonInfo(curSeasonInfo) && curSeasonInfo.closeTime < now)
        {
            CloseSeason();
            My.ChangeSeasonMissionCheck(false);
            RefreshRound(); // the last round has been paid, and between two seasons nothing else asks
        }
        else if (isRankSeason && !mRoundFirstChecked)
        {
            CheckRoundInfo();
        }
        else if (isOffSeason && IsValidSeasonInfo(nxtSeasonInfo) && nxtSeasonInfo.openTime < now)
        {
            OpenSeason(swap: true);
            My.ChangeSeasonMissionCheck(true);
        }
        else if (isOffSeason && IsValidSeasonInfo(curSeasonInfo) && !IsValidSeasonInfo(nxtSeasonInfo) && !mRoundInfoUpdateReq
            && PassThrottle(ref mRoundInfoUpdateReqTime))
        {
            RefreshRound(); // the game has stayed open for longer than the login could tell
        }
    }

    /// <summary>Opens a season.</summary>
    /// <param name="swap">Whether the next season becomes the current one. Its tier points come with the next round
    /// answer.</param>
    void OpenSeason(bool swap)
    {
        if (swap)
        {
            (curSeasonInfo, nxtSeasonInfo) = (nxtSeasonInfo, default);
            (My.preTierInfo, My.curTierInfo) = (My.curTierInfo, default);
        }
        isRankSeason = true;
        mRankRecord.seasonOpenTime = curSeasonInfo.openTime;

        // The round's notice must not cover the season's popup, which asks for the round when it closes.
        (mRoundFirstChecked, mRoundInfoUpdateReqTime) = (true, NetTimer.Now);
        mRoundInfoReqTime = mSeasonRankInfoReqTime = 0;
        onChangeSeason?.Invoke();
    }

    void CloseSeason()
    {
        isRankSeason = false;
        mRankRecord.seasonCloseTime = curSeasonInfo.closeTime;
        onChangeSeason?.Invoke();
    }

    /// <summary>Limits a kind of request to one a minute. Failed requests count too.</summary>
    static bool PassThrottle(ref long lastTime)
    {
        const int requestDelay = 60;
        if (NetTimer.Now - lastTime < requestDelay)
            return false;
        lastTime = NetTimer.Now;
        return true;
    }
}
