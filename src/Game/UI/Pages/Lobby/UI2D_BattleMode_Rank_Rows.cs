/*
 * Fills two kinds of row on the ranking page from values that the caller passes in; neither row
 * keeps the ranker or the rank it was given. A player's row is written once per Show and then
 * stays as it is. A round's row also remembers whether its round is running, and while it is,
 * OnEachFrame rewrites the countdown from Director.ranking. After other changes the caller has to
 * call Show again, because only the countdown refreshes itself.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A player of the own group, with round points and remaining battles, or of the top list, with tier points.</summary>
public sealed class UI2D_BattleMode_Rank_Player : UIBase
{
    [Wired] ImageSet _background = null!, _imgRank = null!;
    [Wired] SceneObject _focus = null!, _rankObj = null!, _imgRankObj = null!, _leftBattle = null!;
    [Wired] IconSet _tierMark = null!, _guildMark = null!, _pointIcon = null!;
    [Wired] Text _rank = null!, _level = null!, _nickname = null!, _guildName = null!;
    [Wired] Text _leftBattleValue = null!, _pointValue = null!;

    public void Show(bool isGroup, RankingSupervisor.Ranker ranker)
    {
        Show();
        _focus.SetActive(ranker.uid == Director.my!.uid);
        _background.Apply(ranker.look);
        // A medal takes the place of the number: the two objects get opposite values, so a reused
        // row can't keep both. The number is still written under a medal, and a rank below 1
        // becomes the text for no rank.
        _imgRankObj.SetActive(ranker.hasMedal);
        _imgRank.Apply(ranker.look);
        _rankObj.SetActive(!ranker.hasMedal);
        _rank.Value = ranker.rank < 1
            ? LocalHelper.GetText("UI_LEADERBOARD_TITLE_NONE_RANK")
            : TextHelper.NumberText(ranker.rank);

        _level.Value = TextHelper.NumberText(ranker.lv);
        _nickname.Value = Text.WithoutTags(ranker.nick);
        _tierMark.Apply(DataHelper.GetTierData(ranker.tierPoint).sid);
        // Without data for the emblem, both the icon and the name fall back to those for no guild,
        // even if ranker.guildName holds a text.
        var mark = DataHelper.GetGuildMarkData(ranker.guildEmblem);
        _guildMark.Apply(mark?.sid ?? GuildHelper.emptyGuildMark);
        _guildName.Value = mark is null ? GuildHelper.emptyGuildName : Text.WithoutTags(ranker.guildName);

        _leftBattle.SetActive(isGroup);
        // Clamped at 0: if the limit were 10, a ranker with 12 battles would otherwise show -2.
        _leftBattleValue.Value = $"{int.Max(0, Constants.RANK_RECORD_BATTLE_COUNT - ranker.battleCount)}";
        _pointIcon.Apply(isGroup ? ResHelper.roundScoreIcon : ResHelper.tierPointIcon);
        _pointValue.Value = TextHelper.NumberText(isGroup ? ranker.roundPoint : ranker.tierPoint);
    }
}

/// <summary>A round of the season: the own rank, and its rewards or the time that is left.</summary>
public sealed class UI2D_BattleMode_Rank_Round : UIBase
{
    [Wired] SceneObject _focus = null!, _reward1 = null!, _reward2 = null!, _leftTime = null!;
    [Wired] IconSet _reward1Icon = null!, _reward2Icon = null!;
    [Wired] Text _round = null!, _rank = null!, _reward1Value = null!, _reward2Value = null!, _leftTimeLabel = null!;
    bool mUpdateTimer;
    /// <summary>
    /// The value of secondsOfRound at the last write; OnEachFrame compares against it, so the text
    /// is built once per change and not once per frame.
    /// </summary>
    long mShownSeconds;

    public void Show(int round, int rank, int curRound)
    {
        Show();
        mUpdateTimer = round == curRound && Director.ranking.isRankSeason; // the last round ends before the next season
        _focus.SetActive(mUpdateTimer);
        _round.Value = round == Constants.RANK_MAX_ROUND ? LocalHelper.GetText("UI_LEADERBOARD_TITLE_ROUND_FINAL") : $"{round}";
        // The order of the cases matters: in round 3, round 4 counts as not yet played whatever
        // its rank, while round 2 with rank 0 reads as a round without a result.
        _rank.Value = curRound < round ? LocalHelper.GetText("UI_LEADERBOARD_DESC_ROUND_NOPLAY")
            : rank < 1 ? LocalHelper.GetText("UI_LEADERBOARD_TITLE_NO_ROUND")
            : TextHelper.NumberText(rank);
        _leftTime.SetActive(mUpdateTimer);
        WriteTime();

        // The running round shows its time instead of rewards, and a rank below 1 earns none. The
        // amounts below are computed even then, so the helpers are also called with such ranks.
        _reward1.SetActive(!mUpdateTimer && rank >= 1);
        _reward1Icon.Apply(ResHelper.tierPointIcon);
        _reward1Value.Value = TextHelper.NumberText(RankingHelper.GetTierPointByGroupRank(rank));
        _reward2.SetActive(_reward1.Active);
        _reward2Icon.Apply(ResHelper.zephCoinIcon);
        _reward2Value.Value = TextHelper.NumberText(RankingHelper.GetZephCoinByGroupRank(rank));
    }

    /// <summary>Counts the round down. The row stays active in a closed lobby, where it must not allocate.</summary>
    protected override void OnEachFrame()
    {
        if (mUpdateTimer && mShownSeconds != Director.ranking.secondsOfRound && Director.ui.IsShow("ui_battleMode"))
            WriteTime();
    }

    /// <summary>
    /// Stores the seconds together with the text, so that the comparison in OnEachFrame matches
    /// what the label shows.
    /// </summary>
    void WriteTime() => (mShownSeconds, _leftTimeLabel.Value) = (Director.ranking.secondsOfRound, SeasonParts.RoundTimeText());
}
