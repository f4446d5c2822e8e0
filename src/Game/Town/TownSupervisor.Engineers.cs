using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Every office provides one engineer, and every construction that takes time needs one.</summary>
public sealed partial class TownSupervisor
{
    readonly List<BuildingActorOffice> mOffices = [];

    /// <summary>The number of engineers at work. Like the total, it is -1 until the town is built for the first time.</summary>
    public int engineerWorkingCount { get; private set; } = -1;

    public int engineerTotalCount { get; private set; } = -1;
    public int engineerIdleCount => engineerTotalCount - engineerWorkingCount;

    static bool IsOffice(BuildingController ctrl) => ctrl.buildingType == BUILDING_TYPE.OFFICE;

    /// <summary>
    /// Assigns engineers to the constructions that are running when the town is built. Surplus ones go on without an engineer.
    /// </summary>
    void CheckEngineers()
    {
        FindOffices();
        foreach (var (office, site) in mOffices.Zip(mBuildingCtrls.Where(static ctrl => ctrl.isConstruction)))
            office.StartWork(site.actor, newGenerate: false);
        CountEngineers();
    }

    void EngineerWorkStart(BuildingController ctrl)
    {
        if (ctrl.buildDurationTime >= 1)
            mOffices.Find(static office => office.isNotWorking)?.StartWork(ctrl.actor, newGenerate: true);
        CountEngineers();
    }

    void EngineerWorkEnd(BuildingController ctrl)
    {
        mOffices.Find(office => office.target == ctrl.actor)?.EndWork();
        if (IsOffice(ctrl))
            FindOffices();
        CountEngineers();
    }

    void UpdateEngineers() => mOffices.ForEach(static office => office.UpdateWorking());

    void FindOffices()
    {
        mOffices.Clear();
        mOffices.AddRange(mBuildingCtrls.Select(static ctrl => ctrl.actor).OfType<BuildingActorOffice>());
    }

    void CountEngineers() =>
        (engineerWorkingCount, engineerTotalCount) = (mOffices.Count(static office => !office.isNotWorking), mOffices.Count);

    /// <summary>The construction that ends first, not counting offices.</summary>
    public BuildingController? FindCompletingBuilding() =>
        mBuildingCtrls.Where(static ctrl => ctrl.isConstruction && !IsOffice(ctrl)).MinBy(static ctrl => ctrl.buildRemainTime);

    /// <summary>Offers to free an engineer with gems and then to begin the work that is wanted.</summary>
    /// <param name="desireBuilding">The building to be raised, or the one that is being placed.</param>
    /// <param name="uid">The building's uid; 0 for a new building.</param>
    public void NotEnoughEngineerProceed(BuildingActor? desireBuilding, long uid)
    {
        if (FindCompletingBuilding() is not { } completing)
        {
            Director.ui.Refuse(LocalHelper.GetText("GAMEPOPUP_BUILD_TITLE_FINISHANDSTART")); // the work is on an office
            return;
        }
        var (gems, isFree) = GetFinishPrice(completing);
        Director.ui.MessageBox(new MessageBoxParam
        {
            title = LocalHelper.GetText("GAMEPOPUP_BUILD_TITLE_FINISHANDSTART"),
            subTxt = LocalHelper.GetTextFormat(
                "GAMEPOPUP_BUILD_DESC_FINISHANDSTART", LocalHelper.GetText(completing.info.data.nameKey)),
            popupType = OrvoC.PopupTypes.CASHOK,
            isRefusal = true,
            cashFree = isFree,
            cashValue = gems,
            button1Action = () => WithGems(gems, () => WithUids(FinishAndStart)),
            isOutdated = () => engineerIdleCount > 0,
        });

        void FinishAndStart()
        {
            BuildingConstructionComplete(completing);
            ShowBuyLackResourcesPopup(desireBuilding, uid);
        }
    }

    /// <summary>Begins the wanted work, after offering to buy the resources that are lacking for it.</summary>
    public void ShowBuyLackResourcesPopup(BuildingActor? desireBuilding, long uid)
    {
        if (!desireBuilding.Exists())
            return;
        var exist = GetController(uid);
        int[] lack = exist?.upgradeInfo.lackReses ?? mBuildingInfos[desireBuilding.buildingData.id].lackRes;
        if (!IsLacking(lack))
        {
            StartDesireBuilding(exist, desireBuilding, byCash: false);
            return;
        }
        Director.ui.MBResourceByCash(
            lack, () => WithGems(ResHelper.GetRequiredGem(lack), () => StartDesireBuilding(exist, desireBuilding, byCash: true)));
    }

    public void StartDesireBuilding(BuildingController? exist, BuildingActor? buildUp, bool byCash)
    {
        if (exist is not null)
            BuildingUpgradeStart(exist, byCash);
        else if (buildUp.Exists())
            BuildUpStartBuildingData(buildUp.buildingData.id, buildUp, byCash);
    }

    public void InstantCompleting(BuildingController? completing)
    {
        if (completing is not null)
            WithGems(GetFinishPrice(completing).Gems, () => BuildingConstructionComplete(completing));
    }

    static void WithGems(int price, Action proceed) => Director.ui.WithGems(price, proceed);
}
