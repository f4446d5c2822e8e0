using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.ACHIEVMENT_TYPE;
using BuildingController = Orvo.Game.TownSupervisor.BuildingController;

namespace Orvo.Piloting;

/// <summary>
/// Plays the list of goals, with no help but passing time. The pilot builds nothing new and clears no land before a goal has
/// asked for it, so a goal that needs what a later one brings is a fault. On its own it only collects, and upgrades what it has.
/// </summary>
public sealed partial class Pilot
{
    /// <summary>
    /// The number of attempts at one goal, or of harvests for one price, after which the pilot reports a fault.
    /// </summary>
    const int MostTries = 60;

    const int SecondsBetweenVisits = 8 * 3600;

    bool knowsClearing;

    static MyPlayer My => Director.my!;

    /// <summary>Plays until so many goals are paid, or all.</summary>
    public void PlayGoals(int count = int.MaxValue)
    {
        SettleInTown();
        while (My.hasGuideQuest && My.guideQuestCompletedCount < count)
        {
            var goal = DataHelper.GetGuideQuestData(My.guideQuestInfos![0].id)!;
            for (int tries = 0; !My.guideQuestComplete; tries++)
            {
                if (tries == MostTries)
                    throw Fault($"{goal.nameKey} is not reached.");
                WorkOn(goal);
                Rest();
            }
            knowsClearing |= goal.achievmentType == OBSTACLEDELETECOUNT;
            ClickElement("btnQuest");
            ClickElement("_btnRecive");
            Rest();
        }
    }

    void WorkOn(GuideQuestData goal)
    {
        uint id = (uint)goal.achievmentObject;
        switch (goal.achievmentType)
        {
            case BUILDINGCOUNT:
                Build(DataHelper.GetActorData<BuildingData>(id, 1)!);
                break;
            case BUILDINGLEVEL:
                Raise(Town.GetControllers(id).MaxBy(static ctrl => ctrl.info.level) ?? throw Fault($"No {id} stands there."));
                break;
            case ARMSLEVEL:
                Raise(Town.GetArmsInfo(id)!, FollowGoal);
                break;
            case MATERIALCRAFTCOUNT:
                Afford(ResHelper.GetResArray(RESOURCE_TYPE.GOLD, MateriaHelper.GetFirst()!.requiredResourceCost));
                FollowGoal();
                ClickArrow();
                break;
            case OBSTACLEDELETECOUNT when My.GetRemovableObstacleCount() > 0:
                FollowGoal();
                ClickArrow();
                break;
            case OBSTACLEDELETECOUNT or USERLEVEL:
                GainExperience();
                break;
            case PVEWINSTAGE:
                Attack(FollowGoalToBattle, DataHelper.GetWorldmapData(id)!.pveAttackCost);
                break;
            case PVEARMSUSE:
                Attack(static () => Sortie.Stage(1), DataHelper.GetWorldmapData(1)!.pveAttackCost);
                break;
            case PVPWIN when My.level >= Constants.REQUIRED_PVP_USER_LEVEL:
                Attack(Sortie.Raid, My.GetLevelData().pvpAttackCost);
                Pass(60); // or five quick raids leave every neighbour under a shield
                break;
            default:
                throw Fault($"{goal.nameKey} cannot be played now.");
        }
    }

    void FollowGoal()
    {
        ClickElement("btnQuest");
        ClickElement("_btnLink");
        Sleep(Glance);
    }

    void FollowGoalToBattle()
    {
        FollowGoal();
        ClickArrow();
        ClickElement("_doAttackBtn");
        Sleep(Glance);
        TryClick(FindElement("bt_ok")); // some islands keep some of the arms aboard
    }

    /// <summary>Closes all that is open, and clears the selection.</summary>
    void Rest()
    {
        AwaitAnswers();
        WaitUntil(
            () => !Director.ui.IsShow("ui_receivePopup") && Director.ui.IsLoaded<UI2D_User>("ui_user") is not { isRising: true },
            20, () => "The town does not come to rest.");
        SettleInTown();
        Director.selection = null;
    }

    /// <summary>Lets time pass, and compares the game with the server on every day of it.</summary>
    void Pass(long seconds)
    {
        Rest();
        for (; seconds > 0; seconds -= TimeSpan.SecondsPerDay)
        {
            SetWorld(null, $"skip={long.Min(seconds, TimeSpan.SecondsPerDay)}s");
            Rest();
            ExpectAgreement();
        }
    }

    void Build(BuildingData row)
    {
        if (Town.buildingInfos[row.id].isLocked)
            throw Fault($"The lighthouse allows no further {row.sid}.");
        Afford(row.buildCost);
        if (!Town.map.FindBuildableCenterPoint(default, row.gridSize, out _))
        {
            MakeRoom(row);
            return;
        }
        FollowGoal();
        ClickArrow();
        Sleep(1); // the view follows the building
        ClickElement("_btnOK");
        if (IsInLesson)
            FollowLessons();
        Pass((long)row.buildTime);
    }

    void MakeRoom(BuildingData row)
    {
        if (!knowsClearing || My.GetRemovableObstacleCount() < 1)
            throw Fault($"There is no room for {row.sid}.");
        TapWoods(Town.map.sectionObjects.Values
            .Where(static woods => woods.section is { isClosed: true } && woods.CheckNeighborOpened())
            .MinBy(static woods => woods.data?.requiredResourceAmount)!.obstacleID);
        Click(LocalHelper.GetText("COMMON_REMOVE"));
    }

    void Raise(BuildingController building)
    {
        if (building.upgradeInfo.state == OrvoC.UpgradeState.RequirePlayerLevel)
        {
            GainExperience();
            return;
        }
        if (building.upgradeInfo is not { isEnableOrLackRes: true, nextData: { } next })
            throw Fault($"{building.info.data.sid} cannot be raised: {building.upgradeInfo.state}.");
        Afford(next.buildCost);
        if (building.info.level == next.lv)
            return; // a store that Afford has already upgraded to hold this very price
        Select(building);
        Click(LocalHelper.GetText("COMMON_UPGRADE"));
        ClickElement("bt_upgrade");
        Sleep(Glance);
        TryClick(FindElement("bt_ok")); // full stores lose what the building holds
        Pass((long)next.buildTime);
    }

    /// <summary>Has the laboratory make one kind of missing parts, or raises the arm if none is missing.</summary>
    void Raise(ArmsInfo arm, Action openItsPage)
    {
        if (!arm.isSatisfyBuilding)
            throw Fault($"{arm.curData.sid} needs an armoury of level {arm.reqBuildingLv}.");
        if (!arm.isLackMateria)
        {
            Afford(arm.nxtData!.buildCost);
            openItsPage();
            ClickElement("_btnUpgrade");
            return;
        }
        if (My.labInfo is null)
            throw Fault($"{arm.curData.sid} needs parts, and there is no laboratory.");
        int kind = arm.lackMaterias.IndexOfAnyExcept(0);
        var part = DataHelper.GetMateriaData(arm.reqMateriaIDs[kind])!;
        Afford(ResHelper.GetResArray(part.requiredResourceType, part.requiredResourceCost * arm.lackMaterias[kind]));
        openItsPage();
        Click($"/ {arm.reqMaterias[kind]}");
        Click(LocalHelper.GetText("COMMON_GOTOLAB"));
        ClickElement("_btnCreate");
    }

    /// <summary>Upgrades the building that takes the least time.</summary>
    void GainExperience() => Raise(Town.buildingCtrls
        .Where(static ctrl => ctrl.buildingType != BUILDING_TYPE.HQ && ctrl.upgradeInfo.isEnableOrLackRes)
        .MinBy(static ctrl => ctrl.upgradeInfo.reqTime) ?? throw Fault($"Nothing leads beyond level {My.level}."));

    /// <summary>Lets time pass and harvests until a price can be paid. Stores that are too small are upgraded first.</summary>
    void Afford(int[] price)
    {
        for (int tries = 0; My.GetLackResources(price).IndexOfAnyExcept(0) is >= 0 and var type; tries++)
        {
            var resource = (RESOURCE_TYPE)type;
            if (tries == MostTries || resource == RESOURCE_TYPE.CASH)
                throw Fault($"{price[type]} of {resource} cannot be had.");
            if (My.GetMaxResource(resource) >= price[type])
            {
                Pass(SecondsBetweenVisits);
                Collect();
                continue;
            }
            Raise(Town.GetController(ctrl =>
                ctrl.buildingType == BUILDING_TYPE.STORAGE && ctrl.info.data.storageResource[type] > 0)
                ?? throw Fault($"Nothing holds {price[type]} of {resource}."));
        }
    }

    /// <summary>Empties all producers, as far as the stores have room.</summary>
    public void Collect()
    {
        foreach (var producer in Town.buildingCtrls.Where(static ctrl => ctrl.buildingType == BUILDING_TYPE.PRODUCE).ToList())
        {
            if (producer.harvestableValue > 0 && !My.IsFull(producer.info.data.produceResource))
                Click(Reach(producer.actor.Object));
        }
        Rest();
    }

    /// <summary>Selects a building. That can take a second click, because the first one on a producer only collects.</summary>
    void Select(BuildingController building)
    {
        for (int tries = 0; tries < 3 && !Director.IsSelected(building.actor); tries++)
        {
            Click(Reach(building.actor.Object));
            Sleep(Glance);
        }
    }

    /// <summary>Fights one battle. After a defeat the pilot upgrades the weakest arm of the deck, or else the armoury.</summary>
    void Attack(Action sortie, int fuel)
    {
        Afford(ResHelper.GetResArray(RESOURCE_TYPE.FUEL, fuel));
        SetOut(sortie);
        Fight();
        AwaitResult();
        bool isLost = Battle.gainedStarPoint == 0;
        ClickElement("_btnPre");
        WaitUntil(() => !ReadStoryIfAny() && IsInTown, 30, () => "The town does not come.");
        Rest();
        if (!isLost)
            return;
        var arm = My.curDeck.armsIDs.Where(static id => id != 0).Select(id => Town.GetArmsInfo(id)!)
            .MinBy(static arm => arm.curData.lv)!;
        if (!arm.isSatisfyBuilding && Town.armoryController!.upgradeInfo.isEnableOrLackRes)
            Raise(Town.armoryController);
        for (int level = arm.curData.lv; arm.isSatisfyBuilding && arm.curData.lv == level; Rest())
            Raise(arm, () => Director.uxNavi.Go(new UXNaviInfo { type = UXNaviType.ARMS_LEVEL, targetID = arm.dataID }));
    }
}
