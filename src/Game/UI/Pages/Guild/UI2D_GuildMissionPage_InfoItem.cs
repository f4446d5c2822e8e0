using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The daily or the weekly chest of the guild: its progress, the end of its period, and the button that opens it.
/// </summary>
public sealed class UI2D_GuildMissionPage_InfoItem : UIBase
{
    public enum MissionType { Daily = 1, Weekly }

    /// <summary>The period to which a chest belongs.</summary>
    public enum TimeType { None, Past, Now }

    const string RewardTitle = "GUILD_POPUP_TITLE_MISSION_REWARD";

    [Wired] Text _txtTitle = null!, _txtReward = null!, _point = null!, _remainTime = null!, _totalPoint = null!;
    [Wired] IconSet _iconSetBox = null!;
    [Wired] Image _pointProgress = null!;
    [Wired] Button _btnOpen = null!;
    Text mTxtBtnOpen = null!;
    GuildChest mChest;
    bool mIsWeeklyItem;

    /// <summary>
    /// The period of the chest that was opened last; Past while last week's chests are being opened one after the other.
    /// </summary>
    TimeType mPrevTimeType;

    /// <summary>The end of the period, and the second that the countdown last showed.</summary>
    long mResetTime, mShownSecond;

    /// <summary>Whether the period has ended and the guild's data for the next one is being fetched.</summary>
    bool mAwaitsNextPeriod;

    /// <summary>
    /// Whether the chest can be opened now. After the end of its period, the server would take the request for another chest.
    /// </summary>
    bool CanOpen => mChest.CanOpen && NetTimer.Now < mResetTime;

    static MyPlayer My => Director.my!;
    static UI2D_GuildMain Popup => UI2D_GuildMain.Popup;

    public override void Initialize()
    {
        base.Initialize();
        mTxtBtnOpen = _btnOpen.Object.GetInChildren<Text>(inactiveToo: true)!;
        AddListenerToButton(_btnOpen, ReqGuildReward);
    }

    public void Show(bool isWeeklyItem)
    {
        Show();
        mIsWeeklyItem = isWeeklyItem;
        Refresh();
    }

    public void Refresh()
    {
        if (My.guildInfo is not { } guild)
            return;
        mChest = mIsWeeklyItem ? GuildChest.Weekly(guild) : GuildChest.Daily(guild);
        _btnOpen.Object.SetActive(mChest.Label is not null);
        mTxtBtnOpen.Value = LocalHelper.GetText(mChest.Label);
        _pointProgress.FillAmount = (float)mChest.Points / mChest.Goal;
        _point.Value = $"[{TextHelper.ProgressText(mChest.Points, mChest.Goal)}]";
        _totalPoint.Value = TextHelper.NumberText(mChest.Total);
        _txtTitle.Value = LocalHelper.GetText(mIsWeeklyItem ? "GUILD_MISSION_TITLE_BOX_PERIOD" : "GUILD_MISSION_TITLE_BOX_DAILY");
        if (mChest.Row is { } row)
        {
            _txtTitle.Value += $"[{mChest.Number}/{DataHelper.GetGuildWeeklyMissionCount()}]";
            _txtReward.Value = TextHelper.NumberText(row.reward);
            _iconSetBox.Apply(row.sid);
        }
        mResetTime = mIsWeeklyItem
            ? guild.weeklyMissionResetDate + GuildRules.Week
            : guild.dailyMissionResetDate + TimeSpan.SecondsPerDay;
        mAwaitsNextPeriod = false;
        RefreshRemainTime();
        Popup.SetMissionAlarm(Director.guild.CheckMissionRewardEnable());
    }

    /// <summary>
    /// Counts the period down, and fetches the next one when it ends. The popup stays active while it is closed.
    /// </summary>
    protected override void OnEachFrame()
    {
        if (mAwaitsNextPeriod || mShownSecond == NetTimer.Now || !Popup.isShow)
            return;
        RefreshRemainTime();
        mAwaitsNextPeriod = mShownSecond >= mResetTime;
        if (mAwaitsNextPeriod) // the points of all members begin anew too
            Popup.UpdateGuild(static () => Popup.ShowReqPage(GuildPageIndexes.Mission));
    }

    void RefreshRemainTime()
    {
        mShownSecond = NetTimer.Now;
        _btnOpen.IsInteractable = CanOpen;
        if (mShownSecond < mResetTime)
        {
            _remainTime.Value = LocalHelper.GetTextFormat(
                "GUILD_MISSION_TITLE_BOX_OPEN_REMAIN_TIME", TextHelper.GetTimeText2Digit(mResetTime - mShownSecond, true));
        }
    }

    /// <summary>Claims the chest's reward. Input is blocked until the answer, which has the player's new total of gems.</summary>
    void ReqGuildReward()
    {
        if (!CanOpen)
            return;
        var (type, period) = (mIsWeeklyItem ? MissionType.Weekly : MissionType.Daily, mChest.Period);
        Packet.Guild.ReqGuildReward.Send(
            (int)type, (int)period, mChest.Number,
            SystemUI.Waiting<Packet.Guild.AnsGuildReward>(ans => PCK_GuildReward(ans, period)));
    }

    void PCK_GuildReward(Packet.Guild.AnsGuildReward ans, TimeType period)
    {
        if (ans.result is RESULT_CODE.GUILD_POPUP_DESC_ERROR_ALREADY_REWARD_LATEST_DM
            or RESULT_CODE.GUILD_POPUP_DESC_ERROR_ALREADY_REWARD_DM)
            Popup.UpdateGuild(Refresh);
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        if (ans.missionType == (int)MissionType.Weekly)
        {
            TakeWeekly(ans);
            OpenNextWeekly(period);
        }
        else if (ans.rbox.isValid)
        {
            TakeDaily(ans, period);
        }
    }

    void TakeWeekly(Packet.Guild.AnsGuildReward ans)
    {
        My.EarnResource(RESOURCE_TYPE.CASH, ans.cash - My.GetCash());
        Director.resObj.FireRes(RESOURCE_TYPE.CASH, OrvoC.CoordSpace.UI, _btnOpen.Object.Position, ans.takeCash);
        My.guildInfo?.SetWeeklyReward(ans.rewardDate, ans.step);
        Refresh();
    }

    /// <summary>
    /// Opens the next weekly chest, so that one tap opens all that were reached: last week's, then this week's.
    /// </summary>
    void OpenNextWeekly(TimeType opened)
    {
        if (My.guildInfo is not { } guild)
            return;
        bool followsLastWeek = mPrevTimeType == TimeType.Past;
        mPrevTimeType = TimeType.None;
        if (opened == TimeType.Past)
        {
            if (GuildRules.WeeklyChestsReached(guild.weeklyMissionPointLatest) < 2 || !mChest.CanOpen)
                return;
            mPrevTimeType = TimeType.Past;
            ReqGuildReward();
        }
        else if (followsLastWeek)
        {
            Director.ui.Tell(RewardTitle, "GUILD_POPUP_DESC_MISSON_LASTWEEK_RECEIVED_REWARD", ReqGuildReward);
        }
        else if (mChest.CanOpen && GuildRules.WeeklyChestsReached(guild.weeklyMissionGoal) == mChest.Number + 1)
        {
            Director.ui.Tell(RewardTitle, "GUILD_POPUP_DESC_MISSON_ADD_REWARD", ReqGuildReward);
        }
        else
        {
            ReqGuildReward();
        }
    }

    void TakeDaily(Packet.Guild.AnsGuildReward ans, TimeType period)
    {
        var box = ans.rbox;
        My.EarnGoodsOf(box);
        My.SetResources(ResHelper.Res2Money(ResHelper.AdditiveSafe(My.resources, ResHelper.Money2Res(box.resource))));
        Director.userEvent.AddDailyMissionValue(DAILYMISSION_TYPE.CHESTOPEN, 1);
        My.guildInfo?.SetDailyReward(ans.rewardDate);
        Refresh();
        Action? onClose = period == TimeType.Past
            ? static () => Director.ui.Tell(RewardTitle, "GUILD_POPUP_DESC_MISSON_YESTERDAY_RECEIVED_REWARD")
            : null;
        GiftChest.Open(box, ans.now, onClose);
    }
}
