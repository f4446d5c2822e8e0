using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>A raid that a neighbour plans.</summary>
/// <param name="End">When the raid would be over, if the player stays away.</param>
readonly record struct Strike(Neighbour Attacker, long End);

/// <summary>
/// Plans the neighbours' raids on a player: every second one who was raided strikes back, and now and then one comes for no
/// reason. They wait until the player is away and has no shield, so the time of each raid follows from the account alone.
/// </summary>
sealed class Strikes(Account me, Lands lands)
{
    const int Hour = 3600;

    bool IsBeginner => me.Level() < Constants.REQUIRED_PVP_USER_LEVEL;

    /// <summary>
    /// Notes that the player has raided a neighbour, who may then plan to strike back. After a revenge he does not.
    /// </summary>
    public void Provoke(long neighbour, long now, bool wasRevenge)
    {
        var chance = me.NextChance();
        long planned = me.Feuds.GetValueOrDefault(neighbour)?.StrikesAt ?? 0;
        if (planned == 0 && chance.Range(0, 2) == 0)
            planned = now + chance.Range(Hour / 3, 3 * Hour);
        me.Feuds[neighbour] = new Feud(now, wasRevenge ? 0 : planned);
    }

    /// <summary>If no neighbour plans a raid, picks one of similar level to attack in a day or two.</summary>
    public void PlanUnprovoked(long now)
    {
        if (IsBeginner || Next() is not null || lands.Near(me.HQ().level) is not [_, ..] near)
            return;
        var chance = me.NextChance();
        Plan(near[chance.Range(0, near.Count)], now + chance.Range(18 * Hour, 48 * Hour));
    }

    /// <summary>The first raid that is planned.</summary>
    /// <param name="after">The end of the raid before it, in the same absence.</param>
    public Strike? Next(long after = 0)
    {
        var attacker = lands.Neighbours.Where(neighbour => PlanOf(neighbour) > 0).MinBy(PlanOf);
        if (attacker is null || IsBeginner)
            return null;
        long[] waitsFor = [PlanOf(attacker), me.Seen + (long)Constants.LOGIN_PROTECT_TIME, me.ShieldEnd, after];
        return new Strike(attacker, waitsFor.Max() + (long)Constants.BATTLE_TIME);
    }

    /// <summary>Books a raid that was fought against the town as it is now.</summary>
    /// <param name="raid">The result of the raid.</param>
    /// <param name="store">Stores the replay; null for a copy of the account, of which nothing is kept.</param>
    public void Book(Raid raid, Store? store)
    {
        var (attacker, end) = raid.Strike;
        int[] loot = Plunder(raid);
        if (raid.Stars > 0)
        {
            me.DefencesLost++;
            me.ShieldEnd = long.Max(me.ShieldEnd, end + (long)Constants.PVP_INVASIONED_GET_BARRIER_TIME[raid.Stars - 1]);
        }
        else
            me.DefencesWon++;
        Plan(attacker, 0);

        string key = me.NewBattleKey(end);
        me.Damage = new Damage(key, raid.HitPoints, raid.Marks);
        if (store is null)
            return;
        store.AddReplay(key, me.Uid, raid.Replay);
        me.Remember(
            new(key, end, PK.BATTLE_RECORD_TYPE_DEFENSE, OrvoC.BattleType.Plunder, attacker.Uid, me.Level(), raid.Stars, loot)
            {
                ReplayVersion = me.ReplayVersion,
            },
            store);
    }

    int[] Plunder(Raid raid)
    {
        long end = raid.Strike.End;
        int[] loot = ResHelper.EMPTY;
        foreach (var building in me.Buildings)
        {
            int[] taken = raid.Taken.GetValueOrDefault(building.uid, ResHelper.EMPTY);
            loot = ResHelper.AdditiveSafe(loot, taken);
            if (building.data.buildingType != BUILDING_TYPE.PRODUCE)
                me.Pay(taken);
            else if (taken.Sum() > 0)
                (building.temporaryRes, building.harvestTime) = (ResHelper.CalcHarvestableRes(building, end) - taken.Sum(), end);
        }
        return loot;
    }

    long PlanOf(Neighbour neighbour) => me.Feuds.GetValueOrDefault(neighbour.Uid)?.StrikesAt ?? 0;

    void Plan(Neighbour neighbour, long time) =>
        me.Feuds[neighbour.Uid] = new Feud(me.Feuds.GetValueOrDefault(neighbour.Uid)?.RaidedAt ?? 0, time);
}
