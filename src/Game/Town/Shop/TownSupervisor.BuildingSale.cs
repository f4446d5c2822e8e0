namespace Orvo.Game;

/// <summary>The three tabs of the building shop, and the way of a chosen building onto the island.</summary>
public sealed partial class TownSupervisor
{
    readonly OrderedDictionary<SHOP_CATEGORY, List<BuildingData>> mSaleBuildingDatas = [];

    /// <summary>The building that was chosen in the shop and is still being placed.</summary>
    BuildingActor? mPurchasingBuilding;

    /// <summary>The engineers' offices, which are sold one after the other, in this order.</summary>
    public List<BuildingData> saleOfficeData { get; } = [];

    /// <summary>Whether the next office is allowed and affordable.</summary>
    public bool isNextOfficeBuildable => saleOfficeData.ElementAtOrDefault(engineerTotalCount) is { } office
        && GetBuildingInfo(office.id) is { isBuildable: true };

    public void InitShop_BuildingDatas()
    {
        mSaleBuildingDatas.Clear();
        saleOfficeData.Clear();
        for (var tab = SHOP_CATEGORY.BUILDING_ECONOMY; tab <= SHOP_CATEGORY.BUILDING_SUPPORT; tab++)
            mSaleBuildingDatas.Add(tab, []);
        foreach (var row in ActorDataCollection.inst.FirstRows().OfType<BuildingData>().Where(TownRules.IsOnSale))
            ListOf(row).Add(row);
        saleOfficeData.Sort((a, b) => a.id.CompareTo(b.id));

        List<BuildingData> ListOf(BuildingData row) => row.buildingCategory switch
        {
            BUILDING_CATEGORY.ATTACK or BUILDING_CATEGORY.DEFENSE => mSaleBuildingDatas[SHOP_CATEGORY.BUILDING_BATTLE],
            BUILDING_CATEGORY.ECONOMY when row.buildingType == BUILDING_TYPE.OFFICE => saleOfficeData,
            BUILDING_CATEGORY.ECONOMY => mSaleBuildingDatas[SHOP_CATEGORY.BUILDING_ECONOMY],
            _ => mSaleBuildingDatas[SHOP_CATEGORY.BUILDING_SUPPORT],
        };
    }

    /// <summary>The buildings of a tab; none before the town was set up.</summary>
    public List<BuildingData> GetBuildingDatas(SHOP_CATEGORY category) => mSaleBuildingDatas.GetValueOrDefault(category) ?? [];

    public SHOP_CATEGORY FindBuildingData_CategoryBy(BuildingData data) =>
        mSaleBuildingDatas.FirstOrDefault(tab => tab.Value.Contains(data)).Key;

    /// <summary>Puts the next office on offer, and no other.</summary>
    public void RefreshOfficeBuildingDatas()
    {
        if (engineerTotalCount < 0)
            return;
        var economy = GetBuildingDatas(SHOP_CATEGORY.BUILDING_ECONOMY);
        economy.RemoveAll(saleOfficeData.Contains);
        if (engineerTotalCount < saleOfficeData.Count)
            economy.Add(saleOfficeData[engineerTotalCount]);
    }

    /// <summary>The cards of a tab, those that can still be built first.</summary>
    public List<SaleProduct> CreateSaleProduct_Buildings(SHOP_CATEGORY category)
    {
        if (category == SHOP_CATEGORY.BUILDING_ECONOMY)
            RefreshOfficeBuildingDatas();
        return
        [
            .. GetBuildingDatas(category)
                .Where(row => GetBuildingInfo(row.id) is not null)
                .OrderBy(CheckBuildingData_ReachMaxLimit2).ThenBy(row => row.sortPriority)
                .Select(row => new SaleProduct
                {
                    type = SaleProduct.Type.Building,
                    id = row.id,
                    buildingData = row,
                    buildingInfo = GetBuildingInfo(row.id),
                    priority = row.sortPriority,
                }),
        ];
    }

    BuildingInfo? GetBuildingInfo(uint id) => mBuildingInfos.GetValueOrDefault(id);

    /// <summary>A key to sort by: the lowest number while another one may be built, else the highest.</summary>
    public int CheckBuildingData_ReachMaxLimit2(BuildingData buildingData) =>
        GetBuildingInfo(buildingData.id) is { } counter && counter.curCount < counter.maxCount ? int.MinValue : int.MaxValue;

    /// <summary>Puts a new building on free ground near the middle of the view, for the player to move and confirm.</summary>
    public bool PurchaseBuildingData(BuildingData data)
    {
        PurchaseBuildingData_Cancel();
        var seen = mMap.Position_To_BuildPoint(Director.cam.GetCurrInfo()?.ground ?? mMap.TM.Position, GridSpace.World);
        if (!mMap.FindBuildableCenterPoint(seen, data.gridSize, out var centre))
        {
            centre = mMap.Position_To_BuildPoint(GetEnableCenterPos(), GridSpace.World);
            Director.ui.Refuse(LocalHelper.GetText("ONETEXT_BUILD_NO_ROOM"));
        }
        mPurchasingBuilding = CreateBuildingActor(mMap, data, 0, centre, false);
        if (mPurchasingBuilding is null)
            return false;
        Director.fixSelection = mPurchasingBuilding;
        Director.cam.GetCurrInfo()?.target = mPurchasingBuilding.TM.Position;
        return true;
    }

    public bool IsPurchasingBuilding(BuildingActor? actor) => actor is not null && actor == mPurchasingBuilding;

    public void UpdatePurchaseBuildingData(float dt) => mPurchasingBuilding?.Frame(dt);

    public void PurchaseBuildingData_Cancel()
    {
        if (mPurchasingBuilding is not { } actor)
            return;
        mPurchasingBuilding = null;
        actor.Object.SetActive(false); // it is destroyed only when the frame ends, and a plan's picture may be taken before
        actor.Object.Despawn();
        Director.fixSelection = null;
    }

    /// <summary>
    /// Starts the construction of a placed building, or asks for what is missing: first an engineer, then resources.
    /// </summary>
    public void PurchaseBuildingData_Confirm(BuildingActor? actor)
    {
        if (actor is null)
            return;
        var data = actor.buildingData;
        if (data.buildTime > 0 && engineerIdleCount < 1)
        {
            NotEnoughEngineerProceed(actor, 0);
            return;
        }
        if (GetBuildingInfo(data.id) is not { } counter)
            return;
        if (counter.isBuildable)
            BuildUpStartBuildingData(data.id, actor, false);
        else if (ResHelper.IsValidResource(RESOURCE_TYPE.CASH, counter.lackRes))
            Director.ui.MBCashShop();
        else
        {
            int[] lack = counter.lackRes;
            Director.ui.MBResourceByCash(
                lack, () => WithGems(ResHelper.GetRequiredGem(lack), () => BuildUpStartBuildingData(data.id, actor, true)));
        }
    }
}
