namespace Orvo.Game;

/// <summary>The scale of the season pass: its pages, and the rewards along its two tracks.</summary>
public static class SeasonPassRules
{
    /// <summary>What waits at so many points, for all and for those with the pass.</summary>
    public readonly record struct Line(int Score, BattleMissionRewardData? Free, BattleMissionRewardData? Premium);

    /// <summary>The page of so many points, from 0; the last one where no other holds them.</summary>
    public static int PageOf(int points)
    {
        var pages = DataHelper.GetBattleMissionPageList();
        int found = pages.FindIndex(page => page.minScore <= points && points <= page.maxScore);
        return found >= 0 ? found : pages.Count - 1;
    }

    public static bool IsComplete(int points) => points > DataHelper.GetBattleMissionPageList()[^1].maxScore;

    /// <summary>The pass is sold to those who may fight in the season, have none yet, and have the time to use it.</summary>
    public static bool IsOnSale(bool hasPass, int level, long secondsOfSeason) =>
        !hasPass && level >= Constants.REQUIRED_PVP_USER_LEVEL && secondsOfSeason > Constants.SEASON_PASS_END_CRITERION;

    /// <summary>Whether the rest of a page, from 0, can be bought.</summary>
    public static bool CanJump(int page, int points, bool hasPass) => hasPass && page == PageOf(points) && !IsComplete(points);

    /// <summary>The lines of a page, from 0. A row without a reward still makes its line.</summary>
    public static List<Line> LinesOf(int page) =>
    [
        .. DataHelper.GetBattleMissionRewardDataList().Where(reward => reward.step == page + 1)
            .GroupBy(reward => reward.requiredScore)
            .Select(line => new Line(
                line.Key,
                line.LastOrDefault(reward => IsSomething(reward) && !reward.isPremium),
                line.LastOrDefault(reward => IsSomething(reward) && reward.isPremium))),
    ];

    /// <summary>The rewards that are reached and not yet taken.</summary>
    public static List<BattleMissionRewardData> Receivable(int points, bool hasPass, ICollection<uint> received) =>
        DataHelper.GetBattleMissionRewardDataList().FindAll(reward =>
            IsSomething(reward) && points >= reward.requiredScore
            && (hasPass || !reward.isPremium) && !received.Contains(reward.id));

    static bool IsSomething(BattleMissionRewardData reward) => reward.missionRewardType > MISSION_REWARD_TYPE.NONE;
}
