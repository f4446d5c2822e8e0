namespace Orvo.Game;

public static partial class DataHelper
{
    /// <summary>A group of achievements that stays in the table but is never shown.</summary>
    public const uint UnlistedAchievement = 1200;

    /// <summary>An achievement with its steps, the lowest first. A player's step is the last one claimed, 0 for none.</summary>
    public sealed class AchievementGroup(AchievementData row)
    {
        public AchievementData data => row;
        public List<AchievementSubData> subs { get; init; } = [];

        public AchievementSubData? GetSub(int subIdx) => subs.Find(sub => sub.subIdx == subIdx);

        public AchievementSubData? GetNextSub(int subIdx) => subs.Find(sub => sub.subIdx > subIdx);

        public AchievementSubData GetLastSub() => subs[^1];

        public bool IsCompleteAll(int subIdx) => subIdx == GetLastSub().subIdx;

        /// <summary>Whether a progress is enough to claim the step after this one.</summary>
        public bool IsCompleteSub(int subIdx, int value) => value >= GetNextSub(subIdx)?.achievmentObjectValue;
    }

    /// <summary>The achievements in the order of their page.</summary>
    public static List<AchievementGroup> GetAchievements() =>
        GameContext.Of<Kept<List<AchievementGroup>>>().Value ??= GroupAchievements();

    static List<AchievementGroup> GroupAchievements()
    {
        var steps = AchievementSubDataCollection.inst.FirstRows().OrderBy(step => step.subIdx).ToLookup(step => step.groupIdx);
        return
        [
            .. AchievementDataCollection.inst.FirstRows()
                .Where(row => row.groupIdx != UnlistedAchievement)
                .OrderBy(row => row.sortPriority)
                .Select(row => new AchievementGroup(row) { subs = [.. steps[row.groupIdx]] }),
        ];
    }
}
