/*
 * Draws the cards and rows that the leader board's tabs create: season standings, tiers with
 * rewards, players, and the player's own tier. Each Show fills an item completely from the data it
 * is given, and tier icons and names go through SeasonParts.ShowTier wherever a tier's name is
 * shown. The season card is the one that also acts: it claims the previous season's reward through
 * Director.ranking and redraws itself from the supervisor's record.
 */
using Orvo.Runtime;
using SeasonInfo = Orvo.Game.UIPS_TierCard.SeasonInfo;

namespace Orvo.Game;

/// <summary>The own standing in a season. The card of the previous one also claims its reward.</summary>
public sealed class UI2D_LeaderBoard_Season_Item : UIBase
{
    [Wired] ImageSet _imageSetBack = null!;
    [Wired] IconSet _imgTier = null!;
    [Wired] Text _txtSeason = null!, _txtTier = null!, _txtTierNumber = null!, _txtMmr = null!, _txtRank = null!;
    [Wired] Text _txtDesc = null!, _txtRewardTitle = null!, _txtReward = null!;
    [Wired] SceneObject _imgRank = null!, _objReward = null!, _objRewardGet = null!, _rewardIconRt = null!;
    [Wired] Button _btnReceive = null!;
    /// <summary>
    /// True from the click until the answer, so that a second click sends no second claim; a failed
    /// answer also clears it, which allows another try.
    /// </summary>
    bool mIsClicked;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnReceive, OnReceive);
    }

    public void Show(SeasonInfo info)
    {
        Show();
        // Between seasons the current card replaces the place with the text about calculating.
        // With rank 12 it then hides the 12, while the previous season's card still shows it. Rank
        // 0 means no place on either card.
        bool isCounting = !info.isPreSeason && Director.ranking.isOffSeason, hasPlace = info.rank > 0 && !isCounting;
        _imageSetBack.Apply(info.isPreSeason ? 0 : 1);
        _txtSeason.Value = info.seasonText;
        SeasonParts.ShowTier(info.data, _imgTier, _txtTier, _txtTierNumber);
        _txtMmr.Value = TextHelper.NumberText(info.tp);
        _imgRank.SetActive(hasPlace);
        _txtRank.Object.SetActive(hasPlace);
        _txtRank.Value = LocalHelper.GetTextFormat("COMMON_TH", info.rank);
        _txtDesc.Object.SetActive(isCounting);
        _txtDesc.Value = LocalHelper.GetText("UI_LEADERBOARD_DESC_CALCULATE");
        // The reward comes from the supervisor's record, not from info, so that the card agrees
        // with it after a claim.
        SetReward(info.isPreSeason ? Director.ranking.prevSeasonRankInfo : null);
    }

    /// <summary>
    /// There are three cases: a reward still to claim shows the claim part, one no longer claimable
    /// shows the other part, and no record hides both, since null matches neither pattern.
    /// </summary>
    void SetReward(SeasonRankInfo? previous)
    {
        _objReward.SetActive(previous is { canBeRewarded: true });
        _objRewardGet.SetActive(previous is { canBeRewarded: false });
        if (previous is not { } last)
            return;
        _txtRewardTitle.Value = LocalHelper.GetTextFormat("UI_LEADERBOARD_TITLE_PREVIOUS_REWARD_SEASON", last.season);
        _txtReward.Value = TextHelper.NumberText(last.rwValue);
    }

    /// <summary>Claims the reward through the supervisor, whose record would otherwise offer it again.</summary>
    void OnReceive()
    {
        if (mIsClicked)
            return;
        mIsClicked = true;
        Director.ranking.ReqSeasonReward(PCK_SeasonReward);
    }

    void PCK_SeasonReward(Packet.SeasonReward.AnsSeasonReward ans)
    {
        mIsClicked = false;
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        Director.resObj.FireRes(RESOURCE_TYPE.CASH, OrvoC.CoordSpace.UI, _rewardIconRt.Position, ans.reward.cash);
        // The record is read again, as the earlier copy would still describe the state before the
        // claim.
        SetReward(Director.ranking.prevSeasonRankInfo);
    }
}

/// <summary>A tier with its two rewards. The card of the top tier also counts the season down.</summary>
public sealed class UI2D_LeaderBoard_Rank_Item : UIBase
{
    [Wired] IconSet _imgTier = null!;
    [Wired] Text _txtTier = null!;
    [Wired] SceneObject _imgGlow = null!, _layout = null!;
    [Wired] UI2D_Reward_Item _item = null!;

    /// <summary>The number after the tier's name, which only a normal card has.</summary>
    [Wired] Text? _txtTierNumber;

    /// <summary>The title and countdown of the season, which only the top card has.</summary>
    [Wired] Text? _txtTitle, _txtSeason, _txtTime;
    [Wired] SceneObject? _imgTime;

    ItemList<UI2D_Reward_Item> mItems = null!;
    int mMinPointForGlow;

    public override void Initialize()
    {
        base.Initialize();
        mItems = new(_item, _layout);
        // The lowest points at which a tier glows, taken from the last matching tier in the list.
        // With a threshold of 3000, a tier starting at 3000 glows and one at 2999 does not. If no
        // tier matches, the threshold is 0.
        mMinPointForGlow = InvadePVPClassDataCollection.inst.FirstRows()
            .FindLast(static tier => tier is { rankType: RANK_TYPE.EXPERT, rankTypeValue: 3 })?.minMMRPoint ?? 0;
    }

    public void Show(InvadePVPClassData data, bool isNormalItem)
    {
        Show();
        SeasonParts.ShowTier(data, _imgTier, _txtTier, _txtTierNumber);
        _imgGlow.SetActive(data.minMMRPoint >= mMinPointForGlow);
        // The item may be shown again, so the two rewards of the last tier must go first.
        mItems.Clear();
        mItems.Next().Show(LocalHelper.GetText("UI_LEADERBOARD_TITLE_TIER_REWARD"), data.rankTierRewardValue);
        mItems.Next().Show(LocalHelper.GetText("UI_LEADERBOARD_TITLE_SEASON_REWARD"), data.rankSeasonTierRewardValue);
        // The season's texts are wired only on the top card; on a normal card SetTopItem would
        // meet null.
        if (!isNormalItem)
            SetTopItem();
    }

    void SetTopItem()
    {
        var (isOpen, season) = (Director.ranking.isRankSeason, Director.ranking.curSeasonInfo.season);
        _txtTitle!.Value = isOpen
            ? LocalHelper.GetTextFormat("UI_LEADERBOARD_TITLE_CURRENT_REWARD_SEASON", season)
            : LocalHelper.GetText("UI_LEADERBOARD_TITLE_CLOSE_SEASON");
        _txtSeason!.Value = LocalHelper.GetTextFormat("UI_LEADERBOARD_TITLE_SEASON_LIMIT_TIME", season);
        _txtSeason.Object.SetActive(isOpen);
        _imgTime!.SetActive(isOpen);
        _txtTime!.Object.SetActive(isOpen);
        // The function itself is passed, not its result, so that the remaining time can be worked
        // out anew while the card is visible.
        RunningText.Run(_txtTime, TimeLeft);
    }

    /// <summary>
    /// The last second still counts: with a closing time of 500, the time 500 leaves 0 and is
    /// formatted, while 501 leaves -1 and gives the text that the season is over.
    /// </summary>
    static string TimeLeft() => Director.ranking.curSeasonInfo.closeTime - NetTimer.Now is >= 0 and var left
        ? TextHelper.GetTimeText2Digit(left, true)
        : LocalHelper.GetText("UI_LEADERBOARD_DESC_SEASON_TIME_OVER");
}

/// <summary>The row of a player in the group or in the top list. Only the latter shows tiers.</summary>
public sealed class UI2D_LeaderBoard_Ranker_Item : UIBase
{
    [Wired] ImageSet _imgBack = null!, _imgRank = null!;
    [Wired] IconSet _imgTier = null!, _imgGuild = null!;
    [Wired] SceneObject _imgTierBack = null!;
    [Wired] Text _txtRank = null!, _txtLevel = null!, _txtNickname = null!, _txtPoint = null!, _txtGuild = null!;

    public void Show(SeasonGroupRanker ranker) => SetItem(new RankerInfo(ranker), showsTier: false);

    public void Show(SeasonTopRanker ranker) => SetItem(new RankerInfo(ranker), showsTier: true);

    void SetItem(RankerInfo ranker, bool showsTier)
    {
        Show();
        _imgTierBack.SetActive(showsTier);
        if (showsTier)
            _imgTier.Apply(DataHelper.GetTierData(ranker.tierPoint).sid);
        // Ranks start at 1, so 0 or less appears as a question mark.
        _txtRank.Value = ranker.rank < 1 ? "?" : TextHelper.NumberText(ranker.rank);
        _txtLevel.Value = TextHelper.NumberText(ranker.lv);
        // Tags in a player's name would be read as formatting of the text, so they are removed.
        _txtNickname.Value = Text.WithoutTags(ranker.nick);
        _txtPoint.Value = TextHelper.NumberText(ranker.tierPoint);
        _imgBack.Apply(ranker.look);
        _imgRank.Apply(ranker.look);
        _imgRank.Object.SetActive(ranker.hasMedal);

        // A player without a known guild mark shows neither icon nor guild name; both are switched
        // off again because a row can be reused for another player.
        var mark = DataHelper.GetGuildMarkData(ranker.guildEmblem);
        _imgGuild.Apply(mark?.sid);
        _imgGuild.Activate(mark is not null);
        _txtGuild.Object.SetActive(mark is not null);
        _txtGuild.Value = Text.WithoutTags(ranker.guildName);
    }
}

/// <summary>The own tier, which is shown beside the group.</summary>
public sealed class UI2D_LeaderBoard_TierRank_Item : UIBase
{
    [Wired] IconSet _imgTier = null!;
    [Wired] Text _txtTitle = null!, _txtTier = null!, _txtTierNumber = null!;

    /// <summary>
    /// Only info.data is read, so the caller may leave the other fields at their defaults.
    /// </summary>
    public void Show(SeasonInfo info)
    {
        Show();
        _txtTitle.Value = $"{Text.WithoutTags(Director.my!.nickName)} {LocalHelper.GetText("COMMON_TIER")}";
        SeasonParts.ShowTier(info.data, _imgTier, _txtTier, _txtTierNumber);
    }
}
