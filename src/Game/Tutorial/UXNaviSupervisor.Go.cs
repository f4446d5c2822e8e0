/*
 * Leads the player to a goal's building or page at once, with no arrow. Go opens things only while
 * the town is the current scene; from elsewhere it stores the route in mWaiting, requests the town
 * and returns. In the town it closes the popups and branches on the goal's type. Branches about
 * something on the map end in Select, which moves both selection and camera, and those for a
 * building still to be built end in FocusShopBuild.
 */
using BuildingController = Orvo.Game.TownSupervisor.BuildingController;

namespace Orvo.Game;

/// <summary>
/// The plain way to a goal: straight to its building or its page, without an arrow. From elsewhere it leads home first.
/// </summary>
public sealed partial class UXNaviSupervisor
{
    const float LookSeconds = 0.2f;

    public void Go(UXNaviInfo info)
    {
        if (Director.curSceneKey != OrvoC.Scenes.Town)
        {
            mWaiting = info;
            Director.ChangeScene(OrvoC.Scenes.Town, release: true, new TownSceneParam());
            return;
        }
        var ui = Director.ui;
        ui.CloseAllPopup();
        switch (info.type)
        {
            case UXNaviType.USER_INFO:
                ui.OpenUserInfos(UI2D_UserInfos.Page.PROFILE);
                break;
            case UXNaviType.ITEM_USE:
                ui.OpenUserInfos(UI2D_UserInfos.Page.INVENTORY);
                break;
            // Has to stand before the next case, which also takes BUILDING_LEVEL: without a
            // matching building this guard fails and the player is led to the shop instead.
            case UXNaviType.BUILDING_LEVEL when FindBuilding(info) is { } building:
                Select(building.actor);
                if (!building.isConstruction)
                    ui.GetUI<UI2D_Building>("ui_building")?.Show(building, isUpgrade: true);
                break;
            case UXNaviType.BUILDING_LEVEL or UXNaviType.BUILDING_COUNT:
                FocusShopBuild(DataHelper.GetActorData<BuildingData>(info.targetID, 1));
                break;
            case UXNaviType.OBSTACLE_REMOVE:
                GoToWoods();
                break;
            case UXNaviType.MATERIAL_LAB:
                GoToLab();
                break;
            // Without a level 1 row for the arm no case matches, so the call ends with the popups
            // closed and nothing opened.
            case UXNaviType.ARMS_LEVEL when DataHelper.GetActorData<ArmsData>(info.targetID, 1) is { } arms:
                ui.GetUI<UI2D_Armory>("ui_armory")?.Show(arms, showArmsPopup: true, out _);
                break;
            case UXNaviType.BATTLE_PVE or UXNaviType.ARMS_USE_PVE or UXNaviType.BATTLE_PVP:
                ui.Open("ui_battleMode");
                break;
            case UXNaviType.SHOP_CHEST:
                ui.GetUI<UI2D_Shop2>("ui_shop2")?.Show(SHOP_CATEGORY.TODAY, null);
                break;
        }
    }

    /// <summary>
    /// MinBy on the negated level finds the highest: levels 2, 5 and 3 give keys -2, -5 and -3, so
    /// 5 wins, while lowestTarget picks 2. Null if no building has the ID.
    /// </summary>
    static BuildingController? FindBuilding(UXNaviInfo info) => Director.town.buildingCtrls
        .Where(ctrl => ctrl.info.dataID == info.targetID)
        .MinBy(ctrl => info.lowestTarget ? ctrl.info.level : -ctrl.info.level);

    static void GoToWoods()
    {
        // MinBy passes over null keys, so a section without data is chosen only if none of the
        // candidates has any.
        var cheapest = Director.town.map.sectionObjects.Values
            .Where(static woods => woods.section is { isClosed: true } && woods.CheckNeighborOpened())
            .MinBy(static woods => woods.data?.requiredResourceAmount);
        if (Director.my!.GetRemovableObstacleCount() < 1)
            Director.ui.Alarm(LocalHelper.GetText("ONETEXT_OBSTACLE_CANNOTREMOVE"), true);
        else if (cheapest is not null)
            Select(cheapest);
    }

    static void GoToLab()
    {
        if (Director.town.buildingCtrls.FirstOrDefault(static ctrl => ctrl.buildingType == BUILDING_TYPE.LAB) is not { } lab)
        {
            FocusShopBuild(DataHelper.FindSpecifyBuildingDataBy(BUILDING_TYPE.LAB));
            return;
        }
        Select(lab.actor);
        // A lab that is still being built is selected all the same, but a message takes the place
        // of its page.
        if (lab.isBuildUp)
            Director.ui.Alarm(LocalHelper.GetText("ONETEXT_CONSTRUCT"), true);
        else
            Director.ui.Show("ui_materialLab");
    }

    /// <summary>
    /// Accepts null, so callers can pass the result of a lookup directly; the shop then stays
    /// closed.
    /// </summary>
    static void FocusShopBuild(BuildingData? row)
    {
        if (row is not null)
            Director.ui.GetUI<UI2D_ShopBuilding>("ui_shopBuilding")?.Show(row);
    }

    static void Select(ISelectableObject thing)
    {
        Director.selection = thing;
        // The move runs as a director's task, so a page that the caller opens next does not wait
        // for the camera.
        Director.AddTask(Director.cam.Translate(thing.GetSceneObject().Position, LookSeconds, null));
    }
}
