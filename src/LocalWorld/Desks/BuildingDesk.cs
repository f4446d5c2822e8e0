using Orvo.Game;
using static Orvo.Game.Packet.Building;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>Constructions from their start to their end, and harvests. Timers begin when the player acted.</summary>
sealed class BuildingDesk : Desk
{
    public AnsTownInfo Town(ReqTownInfo ask) => new()
    {
        buildings = Me.BuildingRecords(), arms = Me.ArmsRecords(), deck = Me.DeckRecords()[0], obs = Me.Cleared.ToInts(),
    };

    public AnsBuild Build(ReqBuild ask) => Build(ask, Me.Pay);

    public AnsBuild Build(ReqBuildCash ask) => Build(ask, Me.PayWithGems);

    public AnsUpgrade Upgrade(ReqUpgrade ask) => Upgrade(ask, Me.Pay);

    public AnsUpgrade Upgrade(ReqUpgradeCash ask) => Upgrade(ask, Me.PayWithGems);

    public AnsUpgradeInstant Upgrade(ReqUpgradeInstant ask)
    {
        var building = Own(ask.BID);
        int gems = TownRules.InstantPrice(NextLevel(building));
        Refusal.Unless(ask.CASH == gems, NOT_ENOUGH_MONEY);
        Harvest(building, ask.TIME);
        int[] paid = Me.PayGems(gems);
        Complete(building, ask.TIME);
        return new()
        {
            building = building.ToRecord(), bill = paid.ToMoney(), money = Money, level = Me.LevelRecord(),
            a_list = Achievements(), guideQuestInfos = Quests(),
        };
    }

    public AnsBuildCancel Cancel(ReqBuildCancel ask)
    {
        var building = Rising(ask.BID, isNew: true);
        var refund = Cancel(building, ask.TIME);
        Me.Buildings.Remove(building);
        foreach (var layout in Me.Layouts.Values)
            layout.Places.Remove(building.uid);
        return new() { building = building.ToRecord(), bill = refund, money = Money };
    }

    public AnsUpgradeCancel Cancel(ReqUpgradeCancel ask)
    {
        var building = Rising(ask.BID, isNew: false);
        return new() { bill = Cancel(building, ask.TIME), building = building.ToRecord(), money = Money };
    }

    public AnsBuildConfirm Confirm(ReqBuildConfirm ask) => Built(Await(Rising(ask.BIDS, isNew: true), ask.TIME));

    public AnsBuildConfirm Confirm(ReqBuildConfirmCash ask) =>
        Built(Hurry(Rising(ask.BID, isNew: true), ask.TIME, ask.money, ask.INSTANT_FREE));

    public AnsUpgradeConfirm Confirm(ReqUpgradeConfirm ask) => Upgraded(Await(Rising(ask.BIDS, isNew: false), ask.TIME));

    public AnsUpgradeConfirm Confirm(ReqUpgradeConfirmCash ask) =>
        Upgraded(Hurry(Rising(ask.BID, isNew: false), ask.TIME, ask.money, ask.INSTANT_FREE));

    public AnsAccelerateBuild Accelerate(ReqAccelerateBuild ask)
    {
        var building = Own(ask.BID);
        var item = DataHelper.GetEquipmentData(ask.IDX);
        Refusal.Unless(building.buildStartTime > 0 && item?.equipmentType == EQUIPMENT_TYPE.BUILD_ACCELERATOR && ask.CNT > 0);
        Me.Items.Take(item.id, ask.CNT);
        Me.CountMission(DAILYMISSION_TYPE.ITEMUSE, ask.CNT);
        building.buildStartTime = long.Max(1, building.buildStartTime - (long)item.timeValue * ask.CNT);
        return new()
        {
            a_list = Achievements(), guideQuestInfos = Quests(), building = building.ToRecord(),
            equipment = new() { idx = item.id, cnt = ask.CNT },
        };
    }

    /// <summary>Moves buildings. Several moves come in one request, so only the final layout must be free of overlaps.</summary>
    [AnyTime]
    public AnsMove Move(ReqMove ask)
    {
        Refusal.Unless(ask.X.Length == ask.BIDS.Length && ask.Y.Length == ask.BIDS.Length);
        for (int i = 0; i < ask.BIDS.Length; i++)
            Own(ask.BIDS[i]).centerPosition = new Point2(ask.X[i], ask.Y[i]);
        RequireRoom();
        return new();
    }

    /// <summary>
    /// Harvests a batch of buildings. The amounts follow from the times, not from what the client claims. The times may be old,
    /// as a device can fall asleep before it sends the batch. But they must lie close together and not long before the player was
    /// last seen, or a full mill could be emptied once for every day that has passed.
    /// </summary>
    [AnyTime]
    public Packet.Harvest.AnsBuilding Harvest(Packet.Harvest.ReqBuilding ask)
    {
        Refusal.Unless(ask.TIMES.Length == ask.BIDS.Length);
        long latest = ask.TIMES.Append(Me.Seen).Max();
        Refusal.Unless(latest <= Now + Drift && ask.TIMES.All(time => time >= latest - Patience), TIME_INVALID);
        int[] before = Me.Stock;
        return new()
        {
            harvests = [.. ask.BIDS.Select((uid, i) => Harvest(Own(uid), ask.TIMES[i]))],
            bill = ResHelper.SubtractSafe(Me.Stock, before).ToMoney(), money = Money,
            a_list = Achievements(), guideQuestInfos = Quests(),
        };
    }

    AnsBuild Build(ReqBuild ask, Func<int[], int[]> pay)
    {
        var row = DataHelper.GetBuildingData(uint.CreateSaturating(ask.BIDX), 1) ?? throw new Refusal();
        int allowed = TownRules.MaxCount(Me.HQ(), row.id);
        Refusal.Unless(allowed > 0, REQUIRE_BUILDING);
        Refusal.Unless(Me.Buildings.Count(each => each.dataID == row.id) < allowed, TOO_MANY_BUILDING);
        RequireEngineer(row);
        var building = new OwnBuildingInfo
        {
            uid = ++Me.LastBuildingUid, dataID = row.id, centerPosition = new Point2(ask.X, ask.Y), buildStartTime = ask.TIME,
        };
        Me.Buildings.Add(building);
        RequireRoom();
        return new() { building = building.ToRecord(), bill = Agreed(pay(row.buildCost), ask.money), money = Money };
    }

    AnsUpgrade Upgrade(ReqUpgrade ask, Func<int[], int[]> pay)
    {
        var building = Own(ask.BID);
        var next = NextLevel(building);
        RequireEngineer(next);
        var bill = Agreed(pay(next.buildCost), ask.money); // paying first makes room for the harvest
        var harvest = Harvest(building, ask.TIME);
        building.buildStartTime = ask.TIME;
        return new() { building = building.ToRecord(), bill = bill, money = Money, harvest = harvest.bill };
    }

    Wire.Money Cancel(OwnBuildingInfo building, long time)
    {
        (building.buildStartTime, building.harvestTime, building.temporaryRes) = (0, time, 0);
        return Me.Store(ResHelper.GetRefund(TownRules.NextData(building)!.buildCost)).ToMoney();
    }

    (OwnBuildingInfo, int Gems) Await(OwnBuildingInfo building, long time)
    {
        Refusal.Unless(TownRules.RemainingTime(building, time) < 1, NOTYET_BUILD_TIME);
        Complete(building, time);
        return (building, 0);
    }

    /// <summary>Finishes work at once. The client names a price even for a free finish, and that one is ignored.</summary>
    (OwnBuildingInfo, int Gems) Hurry(OwnBuildingInfo building, long time, Wire.Money told, bool isFree)
    {
        long remaining = TownRules.RemainingTime(building, time);
        Refusal.Unless(!isFree || TownRules.IsFreeToFinish(remaining), NOTYET_BUILD_TIME);
        int gems = isFree ? 0 : Agreed(Me.PayGems(ResHelper.GetRequiredGem(remaining)), told).cash;
        Complete(building, time);
        return (building, gems);
    }

    void Complete(OwnBuildingInfo building, long time)
    {
        var next = TownRules.NextData(building)!;
        for (int resource = 0; building.level > 0 && resource < ResHelper.MAX; resource++)
            Me.Count(ACHIEVMENT_TYPE.BUILDINGUPGRADE, resource, next.buildCost[resource]);
        (building.level, building.buildStartTime, building.temporaryRes) = (next.lv, 0, 0);
        building.harvestTime = next.buildingType == BUILDING_TYPE.EQUIP ? 0 : time;
        Me.Exp += next.xpGain;
        Me.UnlockArms();
        if (next.buildingType == BUILDING_TYPE.HQ)
            Me.MailLevelChest(next.lv - 1, Now);
    }

    AnsBuildConfirm Built((OwnBuildingInfo Building, int Gems) done) => new()
    {
        buildings = [done.Building.ToRecord()], bill = Records.Gems(done.Gems), money = Money, level = Me.LevelRecord(),
        a_list = [.. Achievements(), .. AchievementsForOwning(done.Building.dataID)], guideQuestInfos = Quests(),
    };

    /// <summary>A building counts from its start on, but the answer to that start has no field for achievements.</summary>
    IEnumerable<Wire.UserAchievementInfo> AchievementsForOwning(uint id) => Me.AchievementRecords().Where(record =>
        AchievementDataCollection.inst.First((uint)record.idx) is { achievmentType: ACHIEVMENT_TYPE.BUILDINGCOUNT } group
        && group.achievmentObject == id);

    AnsUpgradeConfirm Upgraded((OwnBuildingInfo Building, int Gems) done) => new()
    {
        buildings = [done.Building.ToRecord()], bill = Records.Gems(done.Gems), money = Money, level = Me.LevelRecord(),
        arms = Me.ArmsRecords(), a_list = Achievements(), guideQuestInfos = Quests(),
    };

    /// <summary>Harvests what is ready and fits into the stores. If that is nothing, the building stays unchanged.</summary>
    Wire.Harvest Harvest(OwnBuildingInfo building, long time)
    {
        var (row, taken) = (building.data, new Goods());
        if (building.buildStartTime == 0 && row.buildingType == BUILDING_TYPE.EQUIP)
        {
            taken.Items.Put(row.produceEquipId, ResHelper.CalcHarvestableEquip(building, time));
            Me.Receive(taken);
        }
        else if (building.buildStartTime == 0 && row.buildingType == BUILDING_TYPE.PRODUCE)
        {
            int ready = ResHelper.CalcHarvestableRes(building, time);
            taken.Add(Me.Store(ResHelper.GetResArray(row.produceResource, ready)));
            if (taken.Resources.Sum() is > 0 and int stored)
                building.temporaryRes = ready - stored;
            Me.Count(ACHIEVMENT_TYPE.RESOURCEPRODUCE, (int)row.produceResource, taken.Resources.Sum());
        }
        if (taken.Items.Count + taken.Resources.Sum() > 0)
            building.harvestTime = long.Max(building.harvestTime, time);
        return new()
        {
            building = building.ToRecord(), bill = taken.Resources.ToMoney(), equip = taken.Items.ToItems().FirstOrDefault(),
        };
    }

    OwnBuildingInfo Own(long uid) => Me.Buildings.Find(building => building.uid == uid) ?? throw new Refusal();

    OwnBuildingInfo Rising(long uid, bool isNew) =>
        Own(uid) is { buildStartTime: > 0 } building && building.level == 0 == isNew ? building : throw new Refusal();

    /// <summary>The level that a building may begin now.</summary>
    BuildingData NextLevel(OwnBuildingInfo building)
    {
        var next = TownRules.NextData(building);
        Refusal.Unless(next is not null && building.buildStartTime == 0);
        Refusal.Unless(Me.Level() >= next.requirePlayerLv, PLAYER_LV);
        RequireBuildings(next);
        return next;
    }

    void RequireEngineer(BuildingData row)
    {
        int offices = Me.Buildings.Count(building => building.data.buildingType == BUILDING_TYPE.OFFICE);
        int busy = Me.Buildings.Count(building => building.buildStartTime > 0 && TownRules.NextData(building)!.buildTime > 0);
        Refusal.Unless(row.buildTime <= 0 || busy < offices, NOT_ENOUGH_OFFICE);
    }

    void RequireRoom() => Refusal.Unless(Lands.Fits(Me.LayoutOf(Me.LiveSlot), Me));
}
