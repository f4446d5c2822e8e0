/*
 * Hands out the contents of letters and applies items from the inventory. A coupon does not pay
 * directly: Redeem mails a letter, and Take later unpacks it into goods for the account. Use
 * removes items from the stock and turns their time into a shield or a booster. Letters are looked
 * up through PostAt with the current time, in the count, the list and Take alike.
 */
using Orvo.Game;
using static Orvo.Game.Packet.Packet_ItemInventory;
using static Orvo.Game.Packet.PostBox;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>The post box, coupons, and the items of the inventory.</summary>
sealed class PostDesk : Desk
{
    /// <summary>The coupons by their code. Every account can use each of them once.</summary>
    static readonly Dictionary<string, (POST_ITEM_TYPE Kind, uint Id, int Count)> coupons = new()
    {
        ["AHOY"] = (POST_ITEM_TYPE.CASH, 0, 50),
        ["TOOLBOX"] = (POST_ITEM_TYPE.EQUIPMENT_ITEM, 202, 3),
        ["DRIFTWOOD"] = (POST_ITEM_TYPE.RANDOM_BOX, 1, 1),
    };

    public AnsPostGetCount Count(ReqPostGetCount ask) => new() { postCnt = Me.PostAt(Now).Count };

    public AnsPostGetList List(ReqPostGetList ask) => new() { postList = [.. Me.PostAt(Now).Select(Records.ToRecord)] };

    public AnsPostTake Take(ReqPostTake ask)
    {
        var letter = Me.PostAt(Now).Find(letter => letter.Uid == ask.IDX) ?? throw new Refusal(CANNOT_FOUND_POST);
        var parcel = DataHelper.GetPostItemData(letter.Item) ?? throw new Refusal(INCORRECT_POST);
        // Unpacking comes before the letter is removed, so a refusal raised there leaves the
        // letter untouched.
        var goods = Unpack(parcel, letter.Count);
        Me.Post.Remove(letter);
        Me.Receive(goods);
        // The level passed on is the parcel's own limit, not the player's present headquarters
        // level.
        if (parcel.openLimitLv > 0)
            Me.MailLevelChest(parcel.openLimitLv, Now);
        return new()
        {
            money = Money, postMoney = goods.Resources.ToMoney(), a_list = Achievements(),
            materia = Me.Materials.ToMaterials(), postMateria = goods.Materials.ToMaterials(),
            equipment = Me.Items.ToInventory(), postEquipment = goods.Items.ToItems(),
        };
    }

    /// <summary>Redeems a coupon. The client picks the text that it shows by the code at the end of the message.</summary>
    public Packet.Redeem.AnsRedeem Redeem(Packet.Redeem.ReqRedeem ask)
    {
        // The table's keys are in capitals and compared exactly, so " ahoy " has to become "AHOY"
        // first.
        string code = ask.CPNO.Trim().ToUpperInvariant();
        if (!coupons.TryGetValue(code, out var gift))
            return new() { code = 2, msg = "There is no such coupon (C2)" };
        // Add both tests and marks the code: it returns false when the account already holds it.
        // Unknown codes have returned before this, so they are not stored.
        if (!Me.Coupons.Add(code))
            return new() { code = 3, msg = "It was used already (C3)" };
        // The coupon table must name a kind and id for which a parcel row exists, as Find gives
        // null for others.
        Me.Mail("POST_COUPON", Parcels.Find(gift.Kind, gift.Id)!, gift.Count, Now);
        return new() { code = 1, msg = "The gift is in the post box (C1)" };
    }

    public AnsItemInventoryList List(ReqItemInventoryList ask) => new() { equipment = Me.Items.ToInventory() };

    public AnsUseItemInventory Use(ReqUseItemInventory ask)
    {
        var item = DataHelper.GetEquipmentData(ask.IDX);
        // A count of zero or below is refused before it reaches the stock, the mission or the
        // time.
        Refusal.Unless(item is not null && ask.CNT > 0);
        Me.Items.Take(item.id, ask.CNT);
        Me.CountMission(DAILYMISSION_TYPE.ITEMUSE, ask.CNT);
        // The cast comes before the product, which could pass the int range: 86,400 seconds times
        // 30,000 items is 2,592,000,000.
        long seconds = (long)item.timeValue * ask.CNT;
        if (item.equipmentType == EQUIPMENT_TYPE.BARRIER)
            Me.Shield(Now, seconds);
        else if (item.equipmentType == EQUIPMENT_TYPE.REWARD_BOOSTER)
            Boost(item, seconds);
        else
            throw new Refusal();
        return new()
        {
            equipment = Me.Items.ToInventory(), achievements = Achievements(), guideQuests = Quests(),
            buffs = Me.BuffRecords(Now), barrierEndTime = Me.ShieldEnd,
        };
    }

    /// <summary>Starts a booster. Only one runs at a time: the same one lasts longer, another takes its place.</summary>
    void Boost(EquipmentData item, long seconds)
    {
        uint id = Buff.IdOf(REFER_TABLE.EQUIPMENT_DATA, item.id);
        // Time is added to the end of the same booster if it still runs. At 1000, with an end of
        // 1600 and 600 new seconds, the new end is 2200; with an expired booster or another one it
        // is 1600. The old end must be read before the next line removes it.
        long from = long.Max(Now, Me.Buffs.Find(buff => buff.Id == id)?.End ?? 0);
        Me.Buffs.RemoveAll(buff => buff.Row()?.buffType == BUFF_CATEGORY.REWARD_BOOSTER_RESOURCES);
        Me.Buffs.Add(new Buff(id, Now - Drift, from + seconds));
    }

    Goods Unpack(PostItemData parcel, int count)
    {
        var (kind, goods) = (Parcels.KindOf(parcel), new Goods());
        // A chest is drawn once per count and returned at once; only the other kinds go through
        // FitInto below.
        if (kind is POST_ITEM_TYPE.RANDOM_BOX or POST_ITEM_TYPE.SYSTEMRANDOM_BOX)
        {
            Me.CountMission(DAILYMISSION_TYPE.CHESTOPEN);
            return Goods.Of(Draw(parcel.itemId, count));
        }
        if (ResHelper.IsResType(kind))
            goods.Add(ResHelper.PostTypeToResType(kind), count);
        else
            (kind == POST_ITEM_TYPE.MATERIAL ? goods.Materials : goods.Items).Put(parcel.itemId, count);
        goods.FitInto(Me);
        return goods;
    }
}
