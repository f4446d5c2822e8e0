using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>Paying and receiving resources and goods. Paying more than the account has refuses the request.</summary>
sealed partial class Account
{
    public int Level() => UserLevelHelper.GetLevel(Exp);

    public LevelData LevelRow() => UserLevelHelper.GetLevelData(Level())!;

    public OwnBuildingInfo HQ() => Find(BUILDING_TYPE.HQ)!;

    public OwnBuildingInfo? Find(BUILDING_TYPE type) => Buildings.Find(building => building.data.buildingType == type);

    public int[] Caps() => ResHelper.GetStorageCaps(Buildings);

    public RandomSource NextChance()
    {
        var chance = new RandomSource(Luck);
        Luck = chance.Next();
        return chance;
    }

    /// <returns>The cost.</returns>
    public int[] Pay(int[] cost)
    {
        Refusal.Unless(ResHelper.CanPay(cost, Stock), NOT_ENOUGH_MONEY);
        Stock = ResHelper.SubtractSafe(Stock, cost);
        return cost;
    }

    /// <summary>Pays what is there, and gems for the rest.</summary>
    /// <returns>What was paid.</returns>
    public int[] PayWithGems(int[] cost)
    {
        int[] lack = ResHelper.GetLack(cost, Stock);
        Refusal.Unless(lack[ResHelper.CASH] == 0, NOT_ENOUGH_MONEY);
        return Pay(ResHelper.GetDeductRes(cost, lack));
    }

    public int[] PayGems(int gems) => Pay(ResHelper.GetResArray(RESOURCE_TYPE.CASH, gems));

    /// <summary>Adds as much of a gain as the stores have room for.</summary>
    /// <returns>What did fit.</returns>
    public int[] Store(int[] gain) => Receive(Fitting(gain));

    /// <summary>The part of a gain for which the stores have room.</summary>
    public int[] Fitting(int[] gain) => ResHelper.SubtractSafe(StockWith(gain, Caps()), Stock);

    /// <summary>Adds all of a gain, even beyond the stores' capacity: what was bought is never lost.</summary>
    public int[] Receive(int[] gain)
    {
        int[] before = Stock;
        Stock = StockWith(gain, [.. before.Select(_ => int.MaxValue)]);
        return ResHelper.SubtractSafe(Stock, before);
    }

    public int[] ReceiveGems(int gems) => Receive(ResHelper.GetResArray(RESOURCE_TYPE.CASH, gems));

    int[] StockWith(int[] gain, int[] caps) =>
        [.. Stock.Select((held, i) => ResHelper.AddCapped((RESOURCE_TYPE)i, held, gain.ElementAtOrDefault(i), caps[i]))];

    internal void Receive(Goods goods)
    {
        Receive(goods.Resources);
        foreach (var (id, count) in goods.Materials)
            Materials.Put(id, count);
        foreach (var (id, count) in goods.Items)
            Items.Put(id, count);
    }

    public void Shield(long now, long seconds) => ShieldEnd = long.Max(ShieldEnd, now) + seconds;

    /// <summary>Arms are owned as soon as the headquarters unlocks them.</summary>
    public void UnlockArms()
    {
        foreach (var (id, _) in TownRules.Unlocks(HQ()))
        {
            if (DataHelper.IsArmsData(DataHelper.GetActorData(id, 1)))
                Arms.TryAdd(id, 1);
        }
    }

    /// <summary>Gives the account the buildings of a layout, in place of its own.</summary>
    public void Settle(StageAsset town, IEnumerable<uint> cleared, long now)
    {
        Buildings = Lands.BuildingsOf(town, now);
        (LastBuildingUid, Cleared, Layouts, GuildSlot) = (Buildings.Count, [.. cleared], [], -1);
        UnlockArms();
        MailLevelChest(0, now);
        Decks[0] = [.. Constants.ARMS_IDS.Concat(Arms.Keys).Distinct().Where(Arms.ContainsKey).Take(HQ().data.formationSlot)];
    }

    public Layout LayoutOf(int slot) => slot == LiveSlot
        ? new Layout(Buildings.ToDictionary(building => building.uid, building => building.centerPosition), [.. Cleared])
        : Layouts.GetValueOrDefault(slot) ?? new Layout([], []);

    /// <param name="text">The key of what the letter says.</param>
    public void Mail(string text, PostItemData item, int count, long now)
    {
        uint textId = PostDescDataCollection.inst.FirstRows().First(row => row.descSid == text).id;
        long keeps = item.openLimitLv > 0 ? 365 * (long)NetTimer.DAY2SEC : (long)Constants.POST_KEEP_TIME;
        Post.Add(new Letter(++LastLetterUid, now, now + keeps, textId, item.id, count));
    }

    /// <summary>
    /// Sends the chest that the headquarters have earned by their level. One waits at a time: the next comes when it is taken.
    /// </summary>
    /// <param name="last">The level up to which chests were sent.</param>
    public void MailLevelChest(int last, long now)
    {
        if (Parcels.ChestAbove(last) is { } chest && chest.openLimitLv <= HQ().level
            && !PostAt(now).Exists(static letter => DataHelper.GetPostItemData(letter.Item)?.openLimitLv > 0))
            Mail("POST_UNLOCK", chest, 1, now);
    }

    /// <summary>
    /// The letters that can be taken. Earlier versions sent the chest of the next level ahead; such a letter does not count until
    /// that level is reached.
    /// </summary>
    public List<Letter> PostAt(long now) => Post.FindAll(letter =>
        letter.Expires > now && !(DataHelper.GetPostItemData(letter.Item)?.openLimitLv > HQ().level));
}
