using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>
/// A captain whom the server plays. Every player has neighbours of their own: how one is doing follows from when that player
/// raided it last.
/// </summary>
sealed class Neighbour
{
    /// <summary>After a raid its stores hold this share of the usual, and are as before some hours later.</summary>
    const float LeftByRaid = 0.4f;

    const long Recovery = 4 * 3600;

    /// <summary>Much shorter than a player's: there are only a few neighbours to choose from.</summary>
    const long ShieldTime = 10 * 60;

    public Neighbour(long uid, NeighbourTown town)
    {
        (Uid, Town) = (uid, town);
        HQ = Lands.BuildingsOf(town, 0).First(building => building.data.buildingType == BUILDING_TYPE.HQ);
        Deck = [.. Skirmish.DeckOf(HQ.level).Select(best => DataHelper.GetActorData<ArmsData>(best.id, (best.lv + 1) / 2)!)];
    }

    public long Uid { get; }
    public NeighbourTown Town { get; }
    public string Name => Town.Captain;
    public OwnBuildingInfo HQ { get; }

    /// <summary>The strongest arms that its headquarters has unlocked, raised half as high as they could be.</summary>
    public List<ArmsData> Deck { get; }

    /// <summary>Its town as a player finds it, with the loot laid into the buildings.</summary>
    public (List<OwnBuildingInfo> Buildings, int[] Stock, int[] Loot) As(Account visitor, long now)
    {
        long since = long.Clamp(now - RaidedAt(visitor), 0, Recovery);
        float share = LeftByRaid + (1 - LeftByRaid) * since / Recovery;
        int[] stock = [.. Town.Stock.Select(amount => (int)(amount * share))];
        var buildings = Lands.BuildingsOf(Town, harvestedAt: now - since / 2);
        float rate = ResHelper.GetPillagePenaltyRate(visitor.HQ().level, HQ.level);
        return (buildings, stock, ResHelper.FillPillagableRes(buildings, stock, rate, now));
    }

    public long ShieldEnd(Account visitor) => RaidedAt(visitor) + ShieldTime;

    long RaidedAt(Account visitor) => visitor.Feuds.GetValueOrDefault(Uid)?.RaidedAt ?? 0;
}
