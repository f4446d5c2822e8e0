using Orvo.Game;
using static Orvo.Game.ACHIEVMENT_TYPE;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>
/// What all battles share. A player has one open battle. Its first report is booked, and a repeated report gets the same answer.
/// No report is too late, because the player's computer may have slept in the middle of the battle.
/// </summary>
abstract class BattleDesk : Desk
{
    /// <summary>Opens a battle.</summary>
    /// <returns>The battle's key.</returns>
    protected string Begin(OrvoC.BattleType type, long enemy, int fuel = 0, bool isRevenge = false)
    {
        (Me.Battle, Me.Refund) = (new OpenBattle(Me.NewBattleKey(Now), type, enemy, Now, fuel, isRevenge), 0);
        return Me.Battle.Key;
    }

    /// <summary>
    /// Takes the fuel for a battle, and opens it. What was paid for one that was never reported counts towards it: the answer to
    /// its start may have been lost on the way.
    /// </summary>
    protected (string Key, Wire.Money Bill) PayAndBegin(
        OrvoC.BattleType type, long enemy, int fuel, Func<int[], int[]> pay, bool isRevenge = false)
    {
        int credit = int.Min(fuel, Me.Battle?.Fuel ?? 0);
        int[] paid = pay(ResHelper.GetResArray(RESOURCE_TYPE.FUEL, fuel - credit));
        return (Begin(type, enemy, credit + paid[ResHelper.FUEL], isRevenge), paid.ToMoney());
    }

    /// <param name="book">Books the battle, and says what every <see cref="Feature"/> is to count of it.</param>
    protected T End<T>(string key, OrvoC.BattleType type, long enemy, int stars, Func<OpenBattle, (T, Fought)> book)
        where T : PacketAnsWeb, new() => Once($"{type} {key}", (long)NetTimer.DAY2SEC, () =>
    {
        var battle = Me.Battle;
        Refusal.Unless(battle is not null && battle.Key == key, EXPIRED_BATTLE);
        Refusal.Unless(battle.Type == type && battle.Enemy == enemy && stars is >= 0 and <= 3);
        Me.Battle = null;
        var (answer, fought) = book(battle);
        Realm.Count(Me, fought, answer);
        return answer;
    });

    /// <summary>Takes the skills that have helped, and counts the arms that were sent.</summary>
    protected void UseUp(uint[]? skills, uint[]? arms, int[]? uses, ACHIEVMENT_TYPE counted)
    {
        const int mostUses = 100;
        foreach (uint skill in skills ?? [])
        {
            Refusal.Unless(DataHelper.GetEquipmentData(skill)?.equipmentType == EQUIPMENT_TYPE.SKILL);
            Me.Items.Take(skill, 1);
        }
        foreach (var (id, count) in (arms ?? []).Zip(uses ?? []).DistinctBy(used => used.First))
        {
            Refusal.Unless(Me.Arms.ContainsKey(id));
            Me.Count(counted, id, int.Min(count, mostUses));
        }
    }

    /// <summary>Counts an attack on another captain's town for the achievements and the profile.</summary>
    protected void CountAttack(int stars, BattleSupervisor.BattleInfo report, IEnumerable<OwnBuildingInfo> buildings)
    {
        var ruins = report.EBID!.Zip(report.EBHP!).Where(hit => hit.Second <= 0).Select(hit => hit.First).ToHashSet();
        foreach (var building in buildings.Where(building => ruins.Contains(building.uid)))
            Me.Count(PVPBUILDINGDESTROY, building.dataID);
        if (stars == 0)
        {
            Me.AttacksLost++;
            return;
        }
        Me.AttacksWon++;
        for (int reached = 1; reached <= stars; reached++)
            Me.Count(PVPSTARWIN, reached);
        var limits = AchievementDataCollection.inst.FirstRows().Where(goal => goal.achievmentType == PVPTIMEWIN);
        foreach (int seconds in limits.Select(goal => goal.achievmentObject).Where(seconds => report.BT <= seconds).Distinct())
            Me.Count(PVPTIMEWIN, seconds);
    }

    /// <summary>The bonus on a battle's loot: a share of it, and what a running booster adds.</summary>
    protected int[] BonusOn(int[] loot, float share = 0)
    {
        int percent = Me.Buffs.Where(buff => buff.End > Now).Select(buff => buff.Row())
            .Where(row => row?.buffType == BUFF_CATEGORY.REWARD_BOOSTER_RESOURCES)
            .Sum(row => DataHelper.GetEquipmentData(row!.referId)?.itemValue ?? 0);
        return [.. loot.Select(amount => (int)(amount * share) + (int)((long)amount * percent / 100))];
    }
}
