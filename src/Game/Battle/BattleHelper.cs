using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.OrvoC.BattleType;

namespace Orvo.Game;

/// <summary>Rules that all battles share: what each kind of battle allows, who is a target, and where troops find room.</summary>
public static class BattleHelper
{
    public const float MINIMUM_SEARCH_TIME = 0.5f, LOW_HP_AMOUNT = 0.4f;

    /// <summary>The width in move tiles of the search for a free landing position.</summary>
    const int SpiralWidth = 14;

    sealed class State
    {
        public readonly Queue<long> SkippedUsers = [];
        public readonly Dictionary<Material, Material> Materials = [];
    }

    public static string GetTypename(OrvoC.BattleType type) => type switch
    {
        OrvoC.BattleType.Single => LocalHelper.GetText("UI_MODE_TITLE_CAMPAIGN"),
        Plunder or Revenge => LocalHelper.GetText("UI_MODE_TITLE_PLUNDER"),
        Ranked => LocalHelper.GetText("UI_MODE_TITLE_RANK"),
        ClanWar => LocalHelper.GetText("COMMON_GUILDWAR"),
        MapTest => LocalHelper.GetText("UI_MAPEDIT_BT_MOCK_BATTLE"),
        Friendly => LocalHelper.GetText("UI_GUILD_BT_FRIENDLY_BATTLE"),
        _ => "",
    };

    public static bool IsSkillUsableBattle(OrvoC.BattleType type) =>
        type is OrvoC.BattleType.Single or Plunder or Revenge or Ranked or MapTest;

    /// <summary>Whether the record of such a battle is uploaded.</summary>
    public static bool IsRecordBattle(OrvoC.BattleType type) => type is Plunder or Revenge or ClanWar or Friendly;

    public static bool IsEventBattle(OrvoC.BattleType type) => type is OrvoC.BattleType.Single or Plunder or Revenge;

    public static bool IsShowResourceMarkBattle(OrvoC.BattleType type) => type is Plunder or Revenge;

    public static bool IsShowTierMarkBattle(OrvoC.BattleType type) => type is Plunder or Revenge or Ranked or MapTest or Friendly;

    public static bool IsRewardBoostBattle(OrvoC.BattleType type) => type is OrvoC.BattleType.Single or Plunder or Revenge;

    public static OrvoC.BattleGoal GetBattleGoal(OrvoC.BattleType type) =>
        type == Plunder ? OrvoC.BattleGoal.Pillaged : OrvoC.BattleGoal.Destruction;

    /// <summary>Adds an opponent whom the next searches skip.</summary>
    public static void AddInvadePVPSkipUser(long uid)
    {
        var skipped = GameContext.Of<State>().SkippedUsers;
        skipped.Enqueue(uid);
        if (skipped.Count > Constants.INVADE_PVP_SKIP_USER_COUNT)
            skipped.Dequeue();
    }

    /// <summary>The opponents whom the next searches skip, oldest first; null if there are none.</summary>
    public static long[]? GetInvadePVPSkipUser() =>
        GameContext.Of<State>().SkippedUsers is { Count: > 0 } skipped ? [.. skipped] : null;

    /// <summary>Whether an actor is of the given type, of which UNKNOWN means any, and has one of the given mobilities.</summary>
    public static bool IsTarget(OBJECT_TYPE type, MOBILITY_TYPE mobility, FSMActor target) =>
        (type == OBJECT_TYPE.UNKNOWN || type == target.data.objectType) && IsTarget((int)mobility, (int)target.mobility);

    public static bool IsTarget(int attackMobility, int targetMobility) =>
        targetMobility == (int)MOBILITY_TYPE.ALL || (attackMobility & targetMobility) > 0;

    public static bool IsNotTarget(DAMAGE_TARGET damageTarget, OrvoC.Team team, OrvoC.Team targetTeam) =>
        damageTarget == (team == targetTeam ? DAMAGE_TARGET.ENEMY : DAMAGE_TARGET.MY);

    /// <summary>The copy of a material that all tinted models share.</summary>
    public static Material GenSharedMaterial(Material source)
    {
        var copies = GameContext.Of<State>().Materials;
        return copies.TryGetValue(source, out var known) ? known : copies[source] = source.Copy();
    }

    /// <summary>
    /// A random free tile out of the given ones, drawn with the battle's random numbers; if none is free, the free tile nearest
    /// to a point.
    /// </summary>
    public static Vector3 GetLandingPos(Map targetMap, Vector3 targetPos, List<TileM>? landingTiles)
    {
        int first = landingTiles is null ? 0 : Director.battle.Random(landingTiles.Count);
        for (int i = 0; i < landingTiles?.Count; i++)
        {
            if (landingTiles[(first + i) % landingTiles.Count] is { isMovable: true } tile)
                return tile.position;
        }
        return SearchSpiralPos(targetMap, targetPos);
    }

    /// <summary>Searches outwards from a point for a free position. Returns the point itself if there is none.</summary>
    public static Vector3 SearchSpiralPos(Map targetMap, Vector3 targetPos)
    {
        Point2 middle = targetMap.Position_To_MovePoint(targetPos), at = Point2.zero, way = new(0, -1);
        for (int i = 0; i < SpiralWidth * SpiralWidth; i++)
        {
            if (targetMap.GetMoveTile(middle + at) is { isMovable: true } tile)
                return tile.position;
            if (at.x == at.y || at.x < 0 && at.x == -at.y || at.x > 0 && at.x == 1 - at.y)
                way = new Point2(-way.y, way.x);
            at += way;
        }
        return targetPos;
    }
}
