namespace Orvo.Game;

/// <summary>
/// The rules that turn destruction into stars. Battles use them, and so does the server for the islands of a guild war.
/// </summary>
public static class BattleRules
{
    /// <summary>Whether a building counts towards the stars. Mines never do.</summary>
    public static bool Counts(BuildingData row) => row.defenseType != DEFENSE_TYPE.MINE;

    /// <summary>The stars of an attack: one for half of the buildings, one for the headquarters, one for all buildings.</summary>
    public static int StarsOfDestruction(int destroyed, int total, bool isHQDestroyed) =>
        (destroyed == total ? 1 : 0) + ((float)destroyed / total >= 0.5f ? 1 : 0) + (isHQDestroyed ? 1 : 0);

    /// <summary>The percentage of an island's buildings that is destroyed.</summary>
    public static float RuinPercent(int destroyed, int total) => total == 0 ? 0 : (float)destroyed / total * 100;

    /// <summary>The result of a guild war: more stars win, then the greater percentage of destruction.</summary>
    public static GUILD_WAR_RESULT_TYPE WarResult((int Stars, float Ruins) own, (int Stars, float Ruins) rival) =>
        own.CompareTo(rival) switch
        {
            > 0 => GUILD_WAR_RESULT_TYPE.win,
            < 0 => GUILD_WAR_RESULT_TYPE.lose,
            _ => GUILD_WAR_RESULT_TYPE.draw,
        };
}
