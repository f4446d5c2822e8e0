using Orvo.Game;
using static Orvo.Game.Packet.PVE;
using static Orvo.Game.Packet.WorldMap;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>
/// The stages of the sea chart, the rewards for their stars, and the tutorial's steps, which include winning the first stage.
/// </summary>
sealed class ChartDesk : BattleDesk
{
    // Masks of the tutorial's steps.
    const int BattleStep = 1 << (int)TutorialSupervisor.TutorialStep.NewStep6;
    const int KnownSteps = (2 << (int)TutorialSupervisor.TutorialStep.PartStep_PveStage2) - 1;

    public AnsStart Start(ReqStart ask) => Start(ask.VIDX, Me.Pay);

    public AnsStart Start(ReqStartCash ask) => Start(ask.VIDX, Me.PayWithGems);

    [AnyTime]
    public AnsEnd End(ReqEnd ask) => End(ask.BATTLE_SESSION_KEY, OrvoC.BattleType.Single, ask.VIDX, ask.STAR, battle =>
    {
        UseUp(ask.info.USEDSKILL, ask.info.AIDX, ask.info.AUC, ACHIEVMENT_TYPE.PVEARMSUSE);
        var answer = Book(DataHelper.GetWorldmapData(ask.VIDX)!, ask.STAR);
        return (answer, new Fought(battle, ask.STAR, ask.info)
        {
            Loot = ResHelper.Money2Res(answer.bill), HasChests = answer.rboxes.Length > 0,
        });
    });

    public AnsQuest Take(ReqQuest ask)
    {
        var quest = WorldmapQuestDataCollection.inst.First((uint)ask.QIDX) ?? throw new Refusal();
        int stars = Me.Stars
            .Sum(won => DataHelper.GetWorldmapData(won.Key)?.difficultyType == quest.difficultyType ? won.Value : 0);
        Refusal.Unless(stars >= quest.requiredStarAmount && Me.StarQuestsDone.Add(quest.id));
        return new()
        {
            reward = Me.ReceiveGems(quest.rewardGem).ToMoney(), money = Money, achievements = Achievements(), qidx = ask.QIDX,
        };
    }

    /// <summary>
    /// Records finished tutorial steps; none is ever taken back. The step of the first battle also wins its stage, but only once
    /// and only after all earlier steps.
    /// </summary>
    public Packet.Account.AnsTutorialInfo Step(Packet.Account.ReqTutorialInfo ask)
    {
        int added = ask.TUTORIAL & ~Me.Tutorial;
        Refusal.Unless((added & ~KnownSteps) == 0);
        var answer = new Packet.Account.AnsTutorialInfo { tutorial = Me.Tutorial |= added, vidx = (int)ask.VIDX };
        if (ask.VIDX == 0)
            return answer;
        Refusal.Unless(Constants.TUTORIAL_PVE_STAGE.Contains((int)ask.VIDX));
        Refusal.Unless(added is 0 or BattleStep && (~Me.Tutorial & BattleStep - 1) == 0);
        var won = Book(DataHelper.GetWorldmapData(ask.VIDX)!, added != 0 && Me.Stars.GetValueOrDefault(ask.VIDX) < 3 ? 3 : 0);
        (answer.money, answer.stage, answer.rboxes) = (won.money, won.stage, won.rboxes);
        (answer.steal, answer.bill) = (won.steal, won.bill);
        return answer;
    }

    AnsStart Start(uint id, Func<int[], int[]> pay)
    {
        var stage = DataHelper.GetWorldmapData(id) ?? throw new Refusal();
        Refusal.Unless(ChartRules.IsOpen(stage, other => Me.Stars.TryGetValue(other, out int stars) ? stars : null), REQ_AREA);
        var (key, bill) = PayAndBegin(OrvoC.BattleType.Single, id, stage.pveAttackCost, pay);
        return new() { bill = bill, money = Money, battle_session_key = key, stage = Me.StageRecord(id) };
    }

    /// <summary>Books a battle on the chart. A victory brings the island's loot, and a chest for each new star.</summary>
    AnsEnd Book(WorldmapData stage, int stars)
    {
        int best = Me.Stars.GetValueOrDefault(stage.id);
        int[] loot = stars > 0 ? ChartRules.Loot(stage, best, Me.HQ().level) : ResHelper.EMPTY;
        int[] bonus = BonusOn(loot), won = ResHelper.AdditiveSafe(loot, bonus), income = Me.Store(won);
        if (stars > best)
            Me.Stars[stage.id] = stars;

        uint[] chests = [stage.rewardBox1, stage.rewardBox2, stage.rewardBox3];
        var cards = chests.Take(stars).Skip(best).SelectMany(chest => Draw(chest)).ToList();
        var goods = Goods.Of(cards);
        Me.Receive(goods);
        return new()
        {
            money = Money, stage = Me.StageRecord(stage.id), stealBonus = bonus.ToMoney(),
            steal = won.ToMoney(),
            bill = ResHelper.AdditiveSafe(income, goods.Resources).ToMoney(),
            rboxes = cards.ToBoxes(),
            achievements = Achievements(), guideQuests = Quests(),
        };
    }
}
