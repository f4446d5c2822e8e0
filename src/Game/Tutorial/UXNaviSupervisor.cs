using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.UXNaviType;
using BuildingController = Orvo.Game.TownSupervisor.BuildingController;

namespace Orvo.Game;

/// <summary>
/// Guides the player from a goal's "Go" button to the place where the goal can be reached: to the right scene, building and page,
/// and finally with the arrow to the button. One route runs at a time.
/// </summary>
public sealed class UXNaviSupervisor
{
    /// <summary>Seconds from the opening of a page to the appearance of the arrow.</summary>
    public const float Arrow_Delay = 0.5f;

    const float LookSeconds = 0.2f;

    readonly Queue<UXNaviInfo> mNaviQueue = [];

    /// <summary>The route that is waiting for its scene.</summary>
    UXNaviInfo? mActivated;

    static MyPlayer My => Director.my!;
    static TownSupervisor Town => Director.town;
    static UIManager UI => Director.ui;

    /// <summary>Queues a route. It is dropped if another one is waiting for its scene.</summary>
    public void Go(UXNaviInfo info)
    {
        if (mActivated is null)
            mNaviQueue.Enqueue(info);
    }

    public void Reset()
    {
        mNaviQueue.Clear();
        mActivated = null;
    }

    /// <summary>Starts the oldest queued route.</summary>
    public void Update()
    {
        if (mActivated is null && mNaviQueue.TryDequeue(out mActivated))
            NaviActivate(mActivated);
    }

    /// <summary>Continues the route that has waited for the scene which has just begun.</summary>
    public void BeginSceneProcess()
    {
        if (mActivated is not null)
            Arrived(mActivated);
    }

    static OrvoC.Scenes SceneOf(UXNaviInfo info) =>
        info.type == BATTLE_PVE || info.type == ARMS_USE_PVE && My.curDeck.armsIDs.Contains(info.targetID)
            ? OrvoC.Scenes.World
            : OrvoC.Scenes.Town;

    void NaviActivate(UXNaviInfo info)
    {
        UI.CloseAllPopup();
        if (SceneOf(info) == Director.curSceneKey)
            Arrived(info);
        else
            Director.ChangeScene(SceneOf(info), release: Director.curSceneKey == OrvoC.Scenes.Battle);
    }

    void Arrived(UXNaviInfo info)
    {
        if (SceneOf(info) != Director.curSceneKey)
            return;
        mActivated = null;
        if (Director.curSceneKey == OrvoC.Scenes.World)
            Director.AddTask(PointAtStage(info));
        else if (ArriveInTown(info) is { } routine)
            Director.AddTask(routine);
    }

    /// <summary>Runs a route's immediate steps in the town, and returns the part that takes time.</summary>
    static IEnumerator? ArriveInTown(UXNaviInfo info)
    {
        switch (info.type)
        {
            case BUILDING_LEVEL when info.targetValue > 1 && FindBuilding(info) is { } building:
                return BuildUpgrade(building);
            case BUILDING_COUNT when Town.GetControllers(info.targetID) is var owned && owned.Count == info.targetValue:
                return owned.Find(static ctrl => ctrl.isBuildUp) is { } site ? SelectAndFocusCamera(site.actor) : null;
            case BUILDING_LEVEL when info.targetValue > 0:
            case BUILDING_COUNT:
                return FocusShopBuild(DataHelper.GetActorData<BuildingData>(info.targetID, 1));
            case ARMS_LEVEL when Town.armoryController is { } armory:
                return ArmsUpgrade(armory, info);
            case ARMS_USE_PVE when Town.armoryController is { } armory:
                return ArmsUse(armory, info);
            case MATERIAL_LAB:
                return Town.GetController(static ctrl => ctrl.buildingType == BUILDING_TYPE.LAB) is { } lab
                    ? MaterialCraft(lab)
                    : FocusShopBuild(DataHelper.FindSpecifyBuildingDataBy(BUILDING_TYPE.LAB));
            case OBSTACLE_REMOVE when My.GetRemovableObstacleCount() > 0:
                return ObstacleCount();
            case OBSTACLE_REMOVE:
                UI.Refuse(LocalHelper.GetText("ONETEXT_OBSTACLE_CANNOTREMOVE"), true);
                break;
            case USER_INFO:
                UI.OpenUserInfos(UI2D_UserInfos.Page.PROFILE);
                break;
            case ITEM_USE:
                UI.OpenUserInfos(UI2D_UserInfos.Page.INVENTORY);
                break;
            case SHOP_CHEST:
                UI.GetUI<UI2D_Shop2>("ui_shop2")?.Show(SHOP_CATEGORY.TODAY, null);
                break;
            case BATTLE_PVP when UI.GetUI<UI2D_BattleMode>("ui_battleMode") is { } lobby:
                lobby.Show();
                PointAt(lobby.contentTM);
                break;
        }
        return null;
    }

    static BuildingController? FindBuilding(UXNaviInfo info) =>
        (info.lowestTarget ? My.GetLowLv_BuildingInfo(info.targetID) : My.GetTopLv_BuildingInfo(info.targetID)) is { } record
            ? Town.GetController(record.uid)
            : null;

    /// <summary>
    /// Points at a stage of the sea chart. Goals are about stages of the first level. A locked stage is replaced by the next one
    /// on the way there, and a goal about an arm leads to the next stage to win. This is a task of the director's, so it runs
    /// after the animation that opens a stage. Until then a click there does nothing.
    /// </summary>
    static IEnumerator PointAtStage(UXNaviInfo info)
    {
        if (Director.curSceneKey != OrvoC.Scenes.World || Director.FindScene(OrvoC.Scenes.World) is not WorldScene scene)
            yield break;
        var chart = Director.worldSupervisor;
        if (chart.worldMapCurLevel != 0)
            UI.GetUI<UI2D_WorldMapNew>("ui_worldMap")?.ShowLevel(0);
        uint stage = info.type == BATTLE_PVE ? chart.FindLastOpenStage(info.targetID) : chart.FindNotBeenClearedStage().id;
        chart.WorldMapRotationX(stage);
        if (!UI.hasPopup)
            PointAt(scene.FindWorldMap3DUI(stage)?.pointTM, is3d: true);
    }

    static IEnumerator SelectAndFocusCamera(ISelectableObject thing)
    {
        Director.selection = thing;
        yield return Director.cam.Translate(thing.GetSceneObject().Position, LookSeconds, null);
    }

    static IEnumerator BuildUpgrade(BuildingController controller)
    {
        yield return SelectAndFocusCamera(controller.actor);
        if (controller.isUpgrade || UI.GetUI<UI2D_Building>("ui_building") is not { } page)
            yield break;
        page.Show(controller, isUpgrade: true);
        if (controller.upgradeInfo.isEnableOrLackRes)
            yield return PointLater(page, () => page.upgradePointTM);
    }

    static IEnumerator FocusShopBuild(BuildingData? row)
    {
        if (row is null || UI.GetUI<UI2D_ShopBuilding>("ui_shopBuilding") is not { } shop)
            yield break;
        shop.Show(row);
        yield return PointLater(shop, () => shop.focusPointTM?.Object);
    }

    static IEnumerator ArmsUpgrade(BuildingController controller, UXNaviInfo info)
    {
        yield return SelectAndFocusCamera(controller.actor);
        if (DataHelper.GetActorData<ArmsData>(info.targetID, 1) is not { } arms || Armory is not { } armory)
            yield break;
        armory.Show(arms, showArmsPopup: true, out var page);
        if (page is not null && Town.GetArmsInfo(arms.id) is { isUnlocked: true, isSatisfyBuilding: true })
            yield return PointLater(page, () => page.upgradePointTM);
    }

    static IEnumerator ArmsUse(BuildingController controller, UXNaviInfo info)
    {
        yield return SelectAndFocusCamera(controller.actor);
        if (DataHelper.GetActorData<ArmsData>(info.targetID, 1) is not { } arms || Armory is not { } armory)
            yield break;
        armory.Show(arms, showArmsPopup: false, out _);
        yield return PointLater(armory, () => armory.selectedPointTM);
    }

    static UI2D_Armory? Armory => UI.GetUI<UI2D_Armory>("ui_armory");

    static IEnumerator MaterialCraft(BuildingController controller)
    {
        yield return SelectAndFocusCamera(controller.actor);
        if (controller.isBuildUp)
        {
            UI.Refuse(LocalHelper.GetText("ONETEXT_CONSTRUCT"), true);
        }
        else if (UI.GetUI<UI2D_MaterialLab>("ui_materialLab") is { } page)
        {
            page.Show();
            yield return PointLater(page, () => page.createPointTM);
        }
    }

    /// <summary>Points at the cheapest section of the woods that lies beside open land.</summary>
    static IEnumerator ObstacleCount()
    {
        var cheapest = Town.map.sectionObjects.Values
            .Where(static woods => woods.section is { isClosed: true } && woods.CheckNeighborOpened())
            .MinBy(static woods => woods.data?.requiredResourceAmount);
        if (cheapest is null)
            yield break;
        yield return SelectAndFocusCamera(cheapest);
        PointAt(UI.GetUI<UI2D_BuildSelect>("ui_buildSelect")?.FindRemoveItemTM());
    }

    /// <summary>
    /// Shows the arrow after a delay, unless the player was quicker. On a closed page it would appear at the next opening, and it
    /// would cover a question that was opened from the page.
    /// </summary>
    static IEnumerator PointLater(UIBase page, Func<SceneObject?> target)
    {
        yield return Wait.Seconds(Arrow_Delay);
        if (page.isShow && !UI.IsShow("ui_gamePopup"))
            PointAt(target());
    }

    static void PointAt(SceneObject? target, bool is3d = false)
    {
        if (target is not null)
            UI.ShowArrow(target, is3d, closable: true, null);
    }
}
