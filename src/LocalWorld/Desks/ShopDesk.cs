/*
 * Turns requests to buy into a checked price, a delivery and an answer. Buy passes the product
 * through OnSale, takes the payment and calls Deliver. A store purchase takes two requests: Begin
 * runs OnSale and opens a transaction, then Paid has Grant check the signed order and deliver
 * without OnSale. Deliver records purchases in Me.Bought, which OnSale reads for limits, and daily
 * packs in Me.Buffs, from which Buffs pays the later days.
 */
using Orvo.Game;
using static Orvo.Game.Packet.Shop;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>
/// Products for gems and coins, and those that the store sells for money. Whether a store product is on sale is checked before
/// the player pays; what was paid for is always delivered, once.
/// </summary>
sealed class ShopDesk : Desk
{
    /// <summary>
    /// In seconds, and worked out as long: 1000 years at 86,400 seconds a day come to
    /// 31,536,000,000, too many for an int.
    /// </summary>
    const long Day = (long)NetTimer.DAY2SEC, ForEver = 1000 * 365 * Day;

    public AnsBuyProduct Buy(ReqBuyProduct ask)
    {
        var product = OnSale(ask.IDX);
        // Working out the price also takes the payment. Products of type PURCHASE fall to the last
        // arm, so they need a store order.
        int price = product.productType switch
        {
            PRODUCT_TYPE.ZEPHCOIN => PayCoins(product.productPriceCoin),
            PRODUCT_TYPE.CASH => Me.PayGems(GemPrice(product))[ResHelper.CASH],
            PRODUCT_TYPE.WOOD when ask.EXCHANGE => Me.PayWithGems(product.productPrice)[ResHelper.CASH],
            PRODUCT_TYPE.WOOD => Me.Pay(product.productPrice).Max(),
            _ => throw new Refusal(),
        };
        // CASH is compared in whatever currency was paid, coins and wood too. A resource's gem
        // price varies with the stock, so a client with an outdated price is refused.
        Refusal.Unless(ask.CASH == price, NOT_ENOUGH_MONEY);
        return Deliver<AnsBuyProduct>(product);
    }

    public AnsPurchaseTx Begin(ReqPurchaseGoogleTx ask) => OnSale(ask.IDX).productType == PRODUCT_TYPE.PURCHASE
        ? new() { purchase_tx_idx = Store.OpenPurchase(Me.Uid, ask.IDX) }
        : throw new Refusal();

    [AnyTime]
    public AnsPurchaseBuy Paid(ReqPurchaseGoogleBuy ask) => Grant(ask, _ => StoreOrder.Verify(ask.PURCHASE, ask.SIGNATURE));

    [AnyTime]
    public AnsPurchaseBuy Paid(ReqPurchaseOneStoreBuy ask) =>
        Grant(ask, code => StoreOrder.VerifyPurchaseId(ask.TID, code, ask.TX.ToString()));

    /// <summary>Refuses purchases from the third store, whose receipts cannot be verified here.</summary>
    public AnsPurchaseBuy Paid(ReqReceipt ask) => throw new Refusal();

    /// <summary>Pays the days of daily packs that have begun since they were paid last.</summary>
    public Packet.Account.AnsBuffInfo Buffs(Packet.Account.ReqBuffInfo ask)
    {
        List<Wire.BuffInfo> told = [];
        // Loops over a copy because entries are replaced on the way. The index stays right because
        // ended buffs are removed only afterwards.
        foreach (var (i, buff) in Me.Buffs.ToArray().Index())
        {
            var record = buff.ToRecord();
            // Today counts as begun, so pay runs to the next midnight, but not past the end. A
            // pack bought on day 0 is paid until day 1; asked on day 3, it pays up to day 4, which
            // is three days. Asking again that day pays nothing.
            long until = long.Min(NetTimer.NextDateSec(), buff.End);
            if (PackOf(buff) is { } pack && until > buff.PaidUntil)
            {
                int days = (int)((until - buff.PaidUntil) / Day);
                record.rewardMoney = Me.Store([.. pack.itemCountValue.Select(amount => amount * days)]).ToMoney();
                Me.Buffs[i] = buff with { PaidUntil = until };
            }
            else if (buff.End <= Now)
                continue;
            told.Add(record);
        }
        // Must follow the loop, which still pays an ended pack the days it is owed.
        Me.Buffs.RemoveAll(buff => buff.End <= Now);
        return new() { achievements = Achievements(), guideQuestInfos = Quests(), buffs = [.. told] };
    }

    /// <summary>Grants the player's own transaction once, whichever store has sold it.</summary>
    /// <param name="ask">Names the transaction.</param>
    /// <param name="verify">Takes the code of its product, and gives the order that the store has signed.</param>
    AnsPurchaseBuy Grant(ReqReceipt ask, Func<string, StoreOrder?> verify)
    {
        var product = DataHelper.GetProductData(Store.ProductOf(ask.TX, Me.Uid)) ?? throw new Refusal();
        var order = verify(product.storePurchaseCode ?? "") ?? throw new Refusal();
        // The order must name this very transaction and product, so that a receipt for one
        // purchase cannot claim another.
        Refusal.Unless(order.Payload == ask.TX.ToString() && order.ProductId == product.storePurchaseCode);
        // A repeated request gets an answer with no goods. Tell can still look up the product in
        // Me.Bought because Deliver has entered it.
        return Once(
            $"tx {ask.TX}", ForEver, () => Deliver<AnsPurchaseBuy>(product), () => Tell<AnsPurchaseBuy>(product, new(), []));
    }

    ProductData OnSale(uint id)
    {
        var product = DataHelper.GetProductData(id);
        Refusal.Unless(product is not null && ProductRules.IsInSaleWindow(product, Now));
        Refusal.Unless(ProductRules.IsOpenTo(product, Me.HQ().level), REQUIRE_BUILDING);
        var tab = ProductDataCollection.inst.FirstRows().Where(other => other.shopCategory == product.shopCategory
            && ProductRules.IsInSaleWindow(other, Now) && ProductRules.IsOpenTo(other, Me.HQ().level));
        Refusal.Unless(!ProductRules.RestingToday(tab, Now).Contains(id));
        // A product never bought passes. Otherwise both the limit and the barrier's wait must
        // allow it, and a remaining wait of up to Drift is forgiven.
        Refusal.Unless(Me.Bought.GetValueOrDefault(id) is not { } bought
            || ProductRules.IsBelowLimit(product, bought.Count, bought.Last, Now)
            && ProductRules.BarrierWait(product, bought.Last, Now) <= Drift);
        Refusal.Unless(product.itemType != ITEM_TYPE.SEASON_TICKET || Realm.Get<SeasonPass>().IsOnSale(Me));
        // Group 0 means no group. In any other, one running pack blocks the rest of its group.
        Refusal.Unless(product.purchaseLimitGroup == 0
            || !Me.Buffs.Exists(buff => buff.End > Now && PackOf(buff)?.purchaseLimitGroup == product.purchaseLimitGroup));
        return product;
    }

    int GemPrice(ProductData product)
    {
        if (product.itemType != ITEM_TYPE.RESOURCE)
            return ProductRules.GemPrice(product);
        // Deliver works out this amount again after the payment, so the stock of the resource must
        // not change in between, or price and goods would differ.
        var (resource, amount) = ResourceIn(product);
        int price = ResHelper.GetRequiredGem(amount, resource);
        Refusal.Unless(ProductRules.HasRoom(product, amount, price, Me.Caps()[(int)resource], Me.Stock[(int)resource]));
        return price;
    }

    (RESOURCE_TYPE, int Amount) ResourceIn(ProductData product)
    {
        var resource = ProductRules.ResourceOf(product);
        return (resource, ProductRules.ResourceAmount(product, Me.Caps()[(int)resource], Me.Stock[(int)resource]));
    }

    int PayCoins(int price)
    {
        Refusal.Unless(Me.Coins >= price, NOT_ENOUGH_MONEY);
        Me.Coins -= price;
        return price;
    }

    T Deliver<T>(ProductData product) where T : AnsBuyProduct, new()
    {
        var cards = Draw(product.randomboxId, product.randomboxIdValue);
        var goods = Goods.Of(cards);
        var (resource, amount) = ResourceIn(product);
        goods.Add(product.itemType == ITEM_TYPE.RESOURCE ? ResHelper.GetResArray(resource, amount) : product.itemCountValue);
        goods.Materials.Put(product.materialId, product.materialValue);
        goods.Items.Put(product.equipmentId, product.equipmentValue);
        Me.Receive(goods);
        // A purchase counts once, however many cards it draws; CountMission ignores the 0.
        Me.CountMission(DAILYMISSION_TYPE.CHESTOPEN, cards.Count > 0 ? 1 : 0);
        Me.HasSeasonPass |= product.itemType == ITEM_TYPE.SEASON_TICKET;
        if (product.itemType == ITEM_TYPE.BARRIER)
            Me.Shield(Now, (long)product.barrierTime);
        if (product.itemType == ITEM_TYPE.DAILY_PACK)
        {
            // Today is the first day, and its share is already in the goods above. With a
            // dailyMaxCount of 30 the pack ends 30 days after this morning, and Buffs pays the
            // other 29.
            long end = NetTimer.NowDateSec() + product.dailyMaxCount * Day;
            Me.Buffs.Add(new Buff(Buff.IdOf(REFER_TABLE.PRODUCT_DATA, product.id), Now - Drift, end, NetTimer.NextDateSec()));
        }
        var before = Me.Bought.GetValueOrDefault(product.id) ?? new Tally();
        // Gives how many earlier purchases still count towards the limit; this one is added to
        // them.
        int counted = ProductRules.CountedPurchases(product, before.Count, before.Last, Now);
        Me.Bought[product.id] = new Tally(counted + 1, Now, Me.HQ().level);
        return Tell<T>(product, goods, cards);
    }

    /// <summary>The answer to a purchase. Its bill, materials and items include the contents of chests.</summary>
    T Tell<T>(ProductData product, Goods goods, List<ChestRules.Card> cards) where T : AnsBuyProduct, new() => new()
    {
        bill = goods.Resources.ToMoney(), money = Money, barrier_end = Me.ShieldEnd,
        cooltime = Records.ToRecord(product.id, Me.Bought[product.id]), materia = goods.Materials.ToMaterials(),
        rboxes = cards.ToBoxes(), equipments = goods.Items.ToItems(), buffs = Me.BuffRecords(Now),
        zephCoin = Me.Coins,
    };

    /// <summary>
    /// Null for a buff that does not come from a product. Buffs lists such a buff while it runs,
    /// but pays nothing for it.
    /// </summary>
    static ProductData? PackOf(Buff buff) =>
        buff.Row() is { referTable: REFER_TABLE.PRODUCT_DATA } row ? DataHelper.GetProductData(row.referId) : null;
}
