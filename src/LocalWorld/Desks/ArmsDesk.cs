using Orvo.Game;
using static Orvo.Game.Packet.Arms;
using static Orvo.Game.Packet.Materia;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>Arms, the materials that raise them, and decks.</summary>
sealed class ArmsDesk : Desk
{
    /// <summary>The most pieces that one request may make or buy.</summary>
    const int MostMissing = 1000;

    /// <summary>The first lessons lend this skill, up to this step. Only the client knows of the loan.</summary>
    const int LentSkill = 101, LastStepOfLoan = 6;

    public AnsUpgrade Upgrade(ReqUpgrade ask) => Upgrade(ask.ARM, next => Me.Pay(TakeMaterials(next)).ToMoney());

    public AnsUpgrade Upgrade(ReqUpgradeCash ask) =>
        Upgrade(ask.ARM, next => Agreed(Me.PayWithGems(TakeMaterials(next)), ask.money));

    public AnsUpgrade Upgrade(ReqUpgradeInstant ask) =>
        Upgrade(ask.ARM, next => Agreed(Me.PayGems(next.armsInstantCost), ask.money));

    public AnsPurchase Buy(ReqPurchase ask) => Buy(ask.ARM);

    public AnsPurchase Buy(ReqPurchaseCash ask) => Buy(ask.ARM);

    public AnsCreate Make(ReqCreate ask) => Make(ask.IDX, ask.CNT, ask.TYPE, withGems: false);

    public AnsCreate Make(ReqCreateCash ask) => Make(ask.IDX, ask.CNT, ask.TYPE, withGems: true);

    /// <summary>Materials are made at once, so no workbench ever has to wait.</summary>
    public Packet.Workbench.AnsReset Reset(Packet.Workbench.ReqReset ask) =>
        new() { bill = Agreed(ResHelper.EMPTY, ask.money), money = Money, slot = ask.SLOT };

    public Packet.Deck.AnsSet Set(Packet.Deck.ReqSet ask)
    {
        Me.Decks[ask.DECKIDX] = Deck(ask.DECKIDX, ask.ARMS, Me.HQ().data.formationSlot, Me.Arms.ContainsKey);
        return new() { decks = Me.DeckRecords() };
    }

    /// <summary>Sets a deck of skills. A skill that is used up may stay in the deck that it is in.</summary>
    public Packet.Skill.AnsSet Set(Packet.Skill.ReqSet ask)
    {
        uint[] before = Me.SkillDecks.GetValueOrDefault(ask.SKILLSIDX) ?? [];
        Me.SkillDecks[ask.SKILLSIDX] = Deck(ask.SKILLSIDX, ask.SKILLS, Me.HQ().data.formationSkillSlot, id =>
            DataHelper.GetEquipmentData(id)?.equipmentType == EQUIPMENT_TYPE.SKILL
            && (Me.Items.ContainsKey(id) || before.Contains(id) || id == LentSkill && (Me.Tutorial >> LastStepOfLoan & 1) == 0));
        return new() { skills = Me.SkillDeckRecords() };
    }

    uint[] Deck(int index, uint[] ids, int slots, Func<uint, bool> isOwn)
    {
        Refusal.Unless(DeckRules.IsOpen(index, Me.Find(BUILDING_TYPE.ARMORY)?.level, Me.HasSeasonPass), REQUIRE_BUILDING);
        uint[] chosen = [.. ids.Where(id => id != 0)];
        Refusal.Unless(ids.Skip(slots).All(id => id == 0) && chosen.All(isOwn) && chosen.Distinct().Count() == chosen.Length);
        return [.. ids.Take(slots)];
    }

    AnsUpgrade Upgrade(long arm, Func<ArmsData, Wire.Money> pay)
    {
        uint id = uint.CreateSaturating(arm);
        Refusal.Unless(Me.Arms.TryGetValue(id, out int level));
        var next = DataHelper.GetNextLevelActorData<ArmsData>(id, level) ?? throw new Refusal();
        RequireBuildings(next);
        var bill = pay(next);
        Me.Arms[id] = next.lv;
        Me.Exp += next.xpGain;
        Me.Count(ACHIEVMENT_TYPE.ARMSRESERCHCOUNT);
        return new()
        {
            arm = new() { bidx = id, lv = next.lv }, bill = bill, money = Money, achievements = Achievements(),
            guideQuestInfos = Quests(),
        };
    }

    /// <returns>The resources that the level costs besides the materials.</returns>
    int[] TakeMaterials(ArmsData next)
    {
        foreach (var (id, count) in next.materialId?.Zip(next.materialCost!) ?? [])
            Me.Materials.Take(id, count);
        return next.buildCost;
    }

    /// <summary>Confirms that the player has an arm. Arms are not sold: the headquarters unlocks them for free.</summary>
    AnsPurchase Buy(uint id) => Me.Arms.TryGetValue(id, out int level)
        ? new() { arm = new() { bidx = id, lv = level }, bill = Records.NoMoney, money = Money }
        : throw new Refusal(REQUIRE_BUILDING);

    AnsCreate Make(uint id, int count, MATERIAL_CRAFT_TYPE where, bool withGems)
    {
        var material = DataHelper.GetMateriaData(id);
        Refusal.Unless(material is not null && count is > 0 and <= MostMissing);
        int[] cost = CraftRules.Cost(material, count, Me.Stock);
        Refusal.Unless(withGems || cost[ResHelper.CASH] == 0, NOT_ENOUGH_MONEY);

        // The request names no price. If it offers gems although the resources would suffice, the player is buying missing pieces
        // outright rather than crafting them.
        bool isBought = where == MATERIAL_CRAFT_TYPE.ARMORY || withGems && cost[ResHelper.CASH] == 0;
        Refusal.Unless(isBought || count <= material.maxProductionAmount);
        Refusal.Unless(isBought ? CanLack(id, where) : CanMake(material), REQUIRE_BUILDING);
        int[] paid = isBought ? Me.PayGems(material.cashPerMaterial * count) : Me.Pay(cost);
        var spent = where == MATERIAL_CRAFT_TYPE.LAB ? TakeIngredients(material, count, asFarAsThereAre: isBought) : [];
        bool isLucky = !isBought && Chance.Range(0f, 100f) < Lab!.data.productionBonusChance;
        int bonus = isLucky ? (int)MathF.Ceiling(count * (Constants.LAB_PRODUTION_BONUS_VALUE - 1)) : 0;
        Me.Materials.Put(id, count + bonus);
        Me.Count(ACHIEVMENT_TYPE.MATERIALCRAFTCOUNT, amount: count + bonus);
        return new()
        {
            bill = paid.ToMoney(), money = Money, ps = new() { idx = id, cnt = count + bonus },
            ps_bonus = new() { idx = id, cnt = bonus }, spent = spent.ToMaterials(), guideQuestInfos = Quests(),
        };
    }

    OwnBuildingInfo? Lab => Me.Find(BUILDING_TYPE.LAB);

    bool CanMake(MaterialData material) => Lab?.level >= material.productionUnlockLabLv;

    /// <summary>
    /// Whether a material may be bought by the piece: only as an ingredient of a batch, or for the next level of an arm.
    /// </summary>
    bool CanLack(uint id, MATERIAL_CRAFT_TYPE where) => where == MATERIAL_CRAFT_TYPE.LAB
        ? MaterialDataCollection.inst.FirstRows().Exists(made => CanMake(made) && made.requiredMaterialId.Contains(id))
        : Me.Arms.Any(arm => DataHelper.GetNextLevelActorData<ArmsData>(arm.Key, arm.Value)?.materialId?.Contains(id) == true);

    Dictionary<uint, int> TakeIngredients(MaterialData material, int count, bool asFarAsThereAre)
    {
        Dictionary<uint, int> spent = [];
        foreach (var (id, each) in material.requiredMaterialId.Zip(material.requiredMaterialAmount))
        {
            spent.Put(id, asFarAsThereAre ? int.Min(each * count, Me.Materials.GetValueOrDefault(id)) : each * count);
            Me.Materials.Take(id, spent.GetValueOrDefault(id));
        }
        return spent;
    }
}
