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

    public Neighbour(long uid, NeighbourTown town)
    {
        (Uid, Town) = (uid, town);
        HQ = Lands.BuildingsOf(town, 0).First(building => building.data.buildingType == BUILDING_TYPE.HQ);
        Arms = [.. TownRules.Unlocks(HQ).Select(unlock => BestOf(unlock.Id)).OfType<ArmsData>()];
    }

    public long Uid { get; }
    public NeighbourTown Town { get; }
    public string Name => Town.Captain;
    public OwnBuildingInfo HQ { get; }

    /// <summary>All that its headquarters has unlocked, the oldest first, as high as an armory of that level lets them be.</summary>
    public List<ArmsData> Arms { get; }

    public IEnumerable<ArmsData> Deck => Arms.TakeLast(HQ.data.formationSlot);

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

    /// <summary>A raid gives it a shield for as long as its repairs take.</summary>
    public long ShieldEnd(Account visitor) => RaidedAt(visitor) + (long)Constants.INVADED_PRODUCTION_TIME;

    long RaidedAt(Account visitor) => visitor.Feuds.GetValueOrDefault(Uid)?.RaidedAt ?? 0;

    ArmsData? BestOf(uint id) => DataHelper.GetActorDataList<ActorData>(id).OfType<ArmsData>()
        .LastOrDefault(row => row.lv == 1 || row.requiredBuildingLv?.Max() <= HQ.level);
}
