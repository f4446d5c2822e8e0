using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>
/// A captain to raid. Every player has neighbours of their own: how one is doing follows from when that player
/// raided it last.
/// </summary>
sealed class Neighbour(long uid, NeighbourTown town) : ComputerCaptain(uid, town.Captain, town)
{
    /// <summary>After a raid its stores hold this share of the usual, and are as before some hours later.</summary>
    const float LeftByRaid = 0.4f;

    const long Recovery = 4 * 3600;

    /// <summary>Much shorter than a player's: there are only a few neighbours to choose from.</summary>
    const long ShieldTime = 10 * 60;

    public override IReadOnlyList<OwnBuildingInfo> Buildings => field ??= Lands.BuildingsOf(Town, harvestedAt: 0);
    public override uint[] Cleared => Town.OpenObstacleIDs;

    /// <summary>Its town as a player finds it, with the loot laid into the buildings.</summary>
    public (List<OwnBuildingInfo> Buildings, int[] Stock, int[] Loot) As(Account visitor, long now)
    {
        long since = long.Clamp(now - RaidedAt(visitor), 0, Recovery);
        float share = LeftByRaid + (1 - LeftByRaid) * since / Recovery;
        int[] stock = [.. Town.Stock.Select(amount => (int)(amount * share))];
        var buildings = Lands.BuildingsOf(Town, harvestedAt: now - since / 2);
        float rate = ResHelper.GetPillagePenaltyRate(visitor.HQ().level, Lighthouse);
        return (buildings, stock, ResHelper.FillPillagableRes(buildings, stock, rate, now));
    }

    public long ShieldEnd(Account visitor) => RaidedAt(visitor) + ShieldTime;

    long RaidedAt(Account visitor) => visitor.Feuds.GetValueOrDefault(Uid)?.RaidedAt ?? 0;
}
