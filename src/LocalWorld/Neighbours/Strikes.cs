using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>
/// When neighbours raid a player: every second one who was raided strikes back, and now and then one comes for no reason. They
/// wait until the player is away and has no shield. Nothing ticks; what was due is worked out when the player returns.
/// </summary>
sealed class Strikes(Account me, Lands lands, Store store)
{
    const int Hour = 3600;

    /// <summary>However long somebody stays away.</summary>
    const int MostInOneAbsence = 2;

    /// <summary>The player has taken something from a neighbour. A revenge settles the matter.</summary>
    public void Provoke(long neighbour, long now, bool wasRevenge)
    {
        var chance = me.NextChance();
        long planned = me.Feuds.GetValueOrDefault(neighbour)?.StrikesAt ?? 0;
        if (planned == 0 && chance.Range(0, 2) == 0)
            planned = now + chance.Range(Hour / 3, 3 * Hour);
        me.Feuds[neighbour] = new Feud(now, wasRevenge ? 0 : planned);
    }

    public void CatchUp(long now)
    {
        if (me.Level() < Constants.REQUIRED_PVP_USER_LEVEL)
            return;
        long free = me.Seen + (long)Constants.LOGIN_PROTECT_TIME;
        var planned = me.Feuds.Where(feud => feud.Value.StrikesAt > 0).OrderBy(feud => feud.Value.StrikesAt).ToList();
        foreach (var (uid, feud) in planned.Take(MostInOneAbsence))
        {
            free = long.Max(feud.StrikesAt, long.Max(free, me.ShieldEnd)) + (long)Constants.BATTLE_TIME;
            if (free > now)
                break;
            me.Feuds[uid] = feud with { StrikesAt = 0 };
            if (lands.Find(uid) is { } neighbour)
                Strike(neighbour, free);
        }
        if (me.Feuds.Values.All(feud => feud.StrikesAt == 0))
            PlanOne(now);
    }

    /// <summary>Books a raid that ends at a time.</summary>
    public void Strike(Neighbour attacker, long end)
    {
        if (Arena.Fight(attacker, me, end, me.NextChance()) is not { } raid)
            return;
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
        if (raid.Stars > 0)
        {
            me.DefencesLost++;
            me.ShieldEnd = long.Max(me.ShieldEnd, end + (long)Constants.PVP_INVASIONED_GET_BARRIER_TIME[raid.Stars - 1]);
        }
        else
            me.DefencesWon++;
        string key = me.NewBattleKey(end);
        me.Damage = new Damage(key, raid.HitPoints, raid.Marks);
        store.AddReplay(key, me.Uid, raid.Replay);
        me.Remember(
            new(key, end, PK.BATTLE_RECORD_TYPE_DEFENSE, OrvoC.BattleType.Plunder, attacker.Uid, me.Level(), raid.Stars, loot)
            {
                ReplayVersion = me.ReplayVersion,
            },
            store);
    }

    void PlanOne(long now)
    {
        var (chance, near) = (me.NextChance(), lands.Near(me.HQ().level));
        if (near.Count == 0)
            return;
        long uid = near[chance.Range(0, near.Count)].Uid;
        me.Feuds[uid] = new Feud(me.Feuds.GetValueOrDefault(uid)?.RaidedAt ?? 0, now + chance.Range(18 * Hour, 48 * Hour));
    }
}
