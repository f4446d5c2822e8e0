namespace Orvo.Game;

/// <summary>The rules of the season pass: its pages, and the rewards along its two tracks.</summary>
public static class SeasonPassRules
{
    /// <summary>The rewards at a number of points: one for all players, and one for those with the pass.</summary>
    public readonly record struct Line(int Score, BattleMissionRewardData? Free, BattleMissionRewardData? Premium);

    /// <summary>The index of the page on which a number of points lies; the last page if no other holds them.</summary>
    public static int PageOf(int points)
    {
        var pages = DataHelper.GetBattleMissionPageList();
        int found = pages.FindIndex(page => page.minScore <= points && points <= page.maxScore);
        return found >= 0 ? found : pages.Count - 1;
    }

    public static bool IsComplete(int points) => points > DataHelper.GetBattleMissionPageList()[^1].maxScore;

    /// <summary>
    /// Whether the pass is on sale to a player: one who may fight in the season, has no pass yet, and has the time to use it.
    /// </summary>
    public static bool IsOnSale(bool hasPass, int level, long secondsOfSeason) =>
        !hasPass && level >= Constants.REQUIRED_PVP_USER_LEVEL && secondsOfSeason > Constants.SEASON_PASS_END_CRITERION;

    /// <summary>Whether the player can buy the rest of a page, by its index.</summary>
    public static bool CanJump(int page, int points, bool hasPass) => hasPass && page == PageOf(points) && !IsComplete(points);

    /// <summary>The lines of a page, by its index. A row without a reward still makes its line.</summary>
    public static List<Line> LinesOf(int page) =>
    [
        .. DataHelper.GetBattleMissionRewardDataList().Where(reward => reward.step == page + 1)
            .GroupBy(reward => reward.requiredScore)
            .Select(line => new Line(
                line.Key,
                line.LastOrDefault(reward => IsSomething(reward) && !reward.isPremium),
                line.LastOrDefault(reward => IsSomething(reward) && reward.isPremium))),
    ];

    /// <summary>The rewards that the player has reached and not yet taken.</summary>
    public static List<BattleMissionRewardData> Receivable(int points, bool hasPass, ICollection<uint> received) =>
        DataHelper.GetBattleMissionRewardDataList().FindAll(reward =>
            IsSomething(reward) && points >= reward.requiredScore
            && (hasPass || !reward.isPremium) && !received.Contains(reward.id));

    static bool IsSomething(BattleMissionRewardData reward) => reward.missionRewardType > MISSION_REWARD_TYPE.NONE;
}
