/*
 * Runs a raid from the search to its report. Search picks a neighbour and remembers it in
 * Me.Target, Start checks the choice, takes the attack cost and opens a battle, and End passes the
 * reported result to Book, which pays the loot and updates the history. A revenge needs no target:
 * an unavenged raid in Me.History admits it instead. Shields are checked at the search and again
 * at the start, as one may have begun in between.
 */
using Orvo.Game;
using static Orvo.Game.ACHIEVMENT_TYPE;
using static Orvo.Game.OrvoC;
using static Orvo.Game.Packet.InvadePVP;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>Raids on neighbours, and revenge for theirs. Nobody is let past a shield, whatever a request says.</summary>
sealed class RaidDesk : BattleDesk
{
    public AnsMatch Search(ReqMatch ask) => Search(ask.SKIP!, Me.Pay);

    public AnsMatch Search(ReqMatchCash ask) => Search(ask.SKIP!, Me.PayWithGems);

    public AnsMatch Search(ReqRevengeMatch ask)
    {
        Refusal.Unless(Unavenged(ask.UID).Any(raid => raid.Key == ask.REVENGE_BSK), NOT_FOUND_MATCHING);
        var enemy = Lands.Find(ask.UID) ?? throw new Refusal(NOT_FOUND_MATCHING);
        // A revenge search costs nothing and leaves Me.Target alone. The answer is built before
        // the shield check because the refusal carries it too.
        var answer = Show(enemy, ResHelper.EMPTY);
        return IsShielded(enemy) ? throw new Refusal(TARGET_IN_BARRIER, answer) : answer;
    }

    public AnsStart Start(ReqStart ask) => Start(ask.UID, Me.Pay);

    public AnsStart Start(ReqStartCash ask) => Start(ask.UID, Me.PayWithGems);

    public AnsStart Start(ReqRevengeStart ask) => Start(ask.UID, Me.Pay);

    public AnsStart Start(ReqRevengeStartCash ask) => Start(ask.UID, Me.PayWithGems);

    [AnyTime]
    public AnsEnd End(ReqEnd ask) => End(ask.BATTLE_SESSION_KEY, BattleType.Plunder, ask.UID, ask.STAR, battle =>
    {
        Refusal.Unless(!battle.IsRevenge); // or the player could keep the revenge, and skip the search fee again and again
        return Book(battle, BattleType.Plunder, ask.STAR, ask.info, ask.RBT);
    });

    /// <summary>Ends a revenge. It has started like every raid; only this report says which raid it avenges.</summary>
    [AnyTime]
    public AnsEnd End(ReqRevengeEnd ask) => End(ask.BATTLE_SESSION_KEY, BattleType.Plunder, ask.UID, ask.STAR, battle =>
    {
        // The time limit is judged at the battle's start, so a report that arrives late still
        // counts. Marking the raid as avenged then keeps it from being used for another revenge.
        var raid = Unavenged(ask.UID, battle.Began).FirstOrDefault(raid => raid.Key == ask.REVENGE_BSK) ?? throw new Refusal();
        raid.IsAvenged = true;
        return Book(battle, BattleType.Revenge, ask.STAR, ask.info, ask.RBT);
    });

    /// <summary>
    /// Finds a neighbour to raid. There are few, so when all were skipped, the one skipped longest ago is offered again, but
    /// never the one just skipped.
    /// </summary>
    AnsMatch Search(long[] passed, Func<int[], int[]> pay)
    {
        Refusal.Unless(Me.Level() >= Constants.REQUIRED_PVP_USER_LEVEL, PLAYER_LV);
        var open = Lands.Near(Me.HQ().level).FindAll(neighbour => !IsShielded(neighbour));
        var unseen = open.FindAll(neighbour => !passed.Contains(neighbour.Uid));
        // If all were passed, the one whose last skip lies furthest back wins: with passed A, B,
        // A, C and all three open, C is excluded, A was last at 2 and B at 1, so B returns. If
        // none is open, the filter never runs, an empty list is not indexed, and the result is
        // null.
        var found = unseen.Count > 0
            ? unseen[Chance.Range(0, unseen.Count)]
            : open.Where(neighbour => neighbour.Uid != passed[^1]).MinBy(neighbour => Array.LastIndexOf(passed, neighbour.Uid));
        // The fee is taken only on the next line, so a search that finds nobody is refused without
        // paying.
        Me.Target = found?.Uid ?? throw new Refusal(NOT_FOUND_MATCHING);
        return Show(found, pay(ResHelper.GetResArray(RESOURCE_TYPE.GOLD, Me.LevelRow().searchCost)));
    }

    AnsMatch Show(Neighbour enemy, int[] paid)
    {
        var (buildings, stock, _) = enemy.As(Me, Now);
        return new()
        {
            bill = paid.ToMoney(), money = Money, t_uid = enemy.Uid, t_nick = enemy.Name, t_lv = enemy.Level,
            t_bd = [.. buildings.Select(Records.ToEnemyRecord)], t_arms = enemy.DeckRecords(), t_obs = enemy.ClearedFor(Me),
            t_money = stock.ToMoney(), g_name = PK.null_str, t_barrier = IsShielded(enemy) ? enemy.ShieldEnd(Me) : 0,
        };
    }

    /// <summary>Starts a raid, which ends the attacker's own shield.</summary>
    AnsStart Start(long uid, Func<int[], int[]> pay)
    {
        var enemy = Lands.Find(uid);
        // Either the last search found this neighbour, or it has raided the player recently enough
        // and is not avenged yet.
        Refusal.Unless(enemy is not null && (uid == Me.Target || Unavenged(uid).Any()));
        if (IsShielded(enemy))
            throw new Refusal(TARGET_IN_BARRIER, new AnsStart { money = Money });
        // The target decides what is a revenge, not the kind of request: a neighbour that the
        // search found counts as a plain raid. The target must therefore be cleared only after
        // this call.
        var (key, bill) = PayAndBegin(BattleType.Plunder, uid, Me.LevelRow().pvpAttackCost, pay, isRevenge: uid != Me.Target);
        (Me.Target, Me.ShieldEnd) = (0, 0);
        return new() { bill = bill, money = Money, battle_session_key = key };
    }

    (AnsEnd, Fought) Book(OpenBattle battle, BattleType type, int stars, BattleSupervisor.BattleInfo report, int secondsLeft)
    {
        // The reported loot is capped at what the town held.
        var (buildings, _, loot) = Lands.Find(battle.Enemy)!.As(Me, battle.Began);
        int[]?[] told = [report.BSG, report.BSW, report.BST];
        // Entry i of the report is held against entry i of the loot, and a missing list counts as
        // 0. With 600 in the town, a reported 900 becomes 600 and -50 becomes 0. Summing as long
        // keeps large amounts from overflowing.
        int[] taken = [.. told.Select((amounts, i) => (int)long.Clamp(amounts?.Sum(amount => (long)amount) ?? 0, 0, loot[i]))];
        int[] bonus = BonusOn(taken, stars > 0 ? Constants.PLUNDER_STAR_REWARD[stars - 1] : 0);
        // What was won and what Store returns are kept apart: the answer gives the first as steal
        // and the second as bill, and the history keeps the first.
        int[] won = ResHelper.AdditiveSafe(taken, bonus), income = Me.Store(won);

        UseUp(report.USEDSKILL, report.AIDX, report.AUC, PVPARMSUSE);
        CountLoot(taken);
        CountAttack(stars, report, buildings);
        // The fuel of a raid without stars is kept for the refund that RewardDesk pays for an
        // advertisement; a raid with stars clears it.
        Me.Refund = stars > 0 ? 0 : battle.Fuel;
        // A raid that brought neither stars nor loot provokes nothing.
        if (stars > 0 || taken.Sum() > 0)
            new Strikes(Me, Lands).Provoke(battle.Enemy, Now, wasRevenge: type == BattleType.Revenge);
        Me.Remember(new(battle.Key, Now, PK.BATTLE_RECORD_TYPE_ATTACK, type, battle.Enemy, Me.Level(), stars, won), Store);
        var answer = new AnsEnd
        {
            steal = won.ToMoney(), stealBonus = bonus.ToMoney(), bill = income.ToMoney(), money = Money,
            achievements = Achievements(), guideQuests = Quests(),
        };
        return (answer, new Fought(battle, stars, report, buildings) { Type = type, Loot = income, SecondsLeft = secondsLeft });
    }

    void CountLoot(int[] taken)
    {
        // Each raid adds to the running total of a resource and also competes for the most taken
        // at once.
        foreach (var (resource, amount) in taken.Index())
        {
            Me.Count(RESOURCEPILLAGE, resource, amount);
            Me.CountRecord(RESOURCEPILLAGEONCE, resource, amount);
        }
    }

    /// <summary>
    /// A shield that ends exactly now no longer protects.
    /// </summary>
    bool IsShielded(Neighbour neighbour) => neighbour.ShieldEnd(Me) > Now;

    /// <summary>
    /// The limit runs from the end of the enemy's raid to the given moment, or to now if none is
    /// given.
    /// </summary>
    IEnumerable<PastBattle> Unavenged(long enemy, long? at = null) => Me.History.Where(battle =>
        battle is { Side: PK.BATTLE_RECORD_TYPE_DEFENSE, IsAvenged: false } && battle.Enemy == enemy
        && (at ?? Now) - battle.End <= Constants.POSSIBLE_REVENGE_TIME);
}
