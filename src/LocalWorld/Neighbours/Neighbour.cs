using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>
/// A captain to raid. Every player has neighbours of their own: how one is doing follows from when that player
/// raided it last.
/// </summary>
sealed class Neighbour(NeighbourTown town, StageAsset land) : ComputerCaptain(town.Uid, town.Captain, town)
{
    /// <summary>The share of the usual stock that is left after a raid. The stores fill up again within some hours.</summary>
    const float LeftByRaid = 0.4f;

    const long Recovery = 4 * 3600;

    /// <summary>
    /// Seconds of a neighbour's shield. It is much shorter than a player's, as there are only a few neighbours to choose from.
    /// </summary>
    const long ShieldTime = 5 * 60;

    public override IReadOnlyList<OwnBuildingInfo> Buildings => field ??= Lands.BuildingsOf(Town, harvestedAt: 0);
    public override uint[] Cleared => Town.OpenObstacleIDs;

    /// <summary>The neighbour's town as a player finds it, with the loot laid into the buildings.</summary>
    public (List<OwnBuildingInfo> Buildings, int[] Stock, int[] Loot) As(Account visitor, long now)
    {
        long since = long.Clamp(now - RaidedAt(visitor), 0, Recovery);
        float share = LeftByRaid + (1 - LeftByRaid) * since / Recovery;
        int[] stock = [.. Town.Stock.Select(amount => (int)(amount * share))];
        var buildings = TurnFor(visitor).BuildingsOf(Town, land, harvestedAt: now - since / 2);
        float[] rates = ResHelper.GetPillageRates(visitor.HQ().level, Lighthouse);
        return (buildings, stock, ResHelper.FillPillagableRes(buildings, stock, rates, now));
    }

    /// <summary>The obstacles that are cleared in the town that <see cref="As"/> gives.</summary>
    public uint[] ClearedFor(Account visitor) => TurnFor(visitor).ClearedOf(Town, land);

    public long ShieldEnd(Account visitor) => RaidedAt(visitor) + ShieldTime;

    /// <summary>After each raid the town is rebuilt, mirrored and turned, so that the next raid is another battle.</summary>
    Turn TurnFor(Account visitor) =>
        new(RaidedAt(visitor) is > 0 and var raided ? Fortune.Of("rebuilt", Uid, raided).Range(0, Turn.Ways) : 0);

    long RaidedAt(Account visitor) => visitor.Feuds.GetValueOrDefault(Uid)?.RaidedAt ?? 0;
}
