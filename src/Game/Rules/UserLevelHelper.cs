namespace Orvo.Game;

/// <summary>The levels of players, and the experience that they require.</summary>
public static class UserLevelHelper
{
    public static List<LevelData> GetList() => DataHelper.ListOf(LevelDataCollection.inst);

    public static LevelData? GetLevelData(int lv) => LevelDataCollection.inst.Find(lv)?[0];

    /// <summary>The level that a total of experience reaches; 0 below the first.</summary>
    public static int GetLevel(int exp)
    {
        int level = 0;
        foreach (var (_, rows) in LevelDataCollection.inst.collection)
        {
            if (rows[0].totalExp > exp)
                break;
            level = rows[0].level;
        }
        return level;
    }

    /// <summary>The progress towards the next level, from 0 to 1; the highest level is always full.</summary>
    public static float GetExpFactor(int lv, int exp) =>
        GetLevelData(lv + 1) is { } next ? 1 - (float)(next.totalExp - exp) / next.exp : 1;

    /// <inheritdoc cref="GetExpFactor(int, int)"/>
    public static float GetExpFactor(int lv, float exp) =>
        GetLevelData(lv + 1) is { } next ? 1 - (next.totalExp - exp) / next.exp : 1;

    /// <summary>The total experience at which a level begins; -1 if there is no such level.</summary>
    public static int GetMinTotExp(int lv) => GetLevelData(lv)?.totalExp ?? -1;

    /// <summary>The total experience at which the next level begins; -1 if there is none.</summary>
    public static int GetMaxTotExp(int lv) => GetMinTotExp(lv + 1);

    public static int GetVictoryBonusGemReward(int lv) => GetLevelData(lv)?.victoryBonusGemReward ?? -1;
}
