namespace Orvo.Game;

/// <summary>The plain way to a goal: straight to its building or its page, without an arrow and within the town.</summary>
public sealed partial class UXNaviSupervisor
{
    public void Go(UXNaviInfo info)
    {
        var ui = Director.ui;
        ui.CloseAllPopup();
        switch (info.type)
        {
            case UXNaviType.BUILDING_LEVEL when FindBuilding(info) is { } building:
                Director.selection = building.actor;
                ui.GetUI<UI2D_Building>("ui_building")?.Show(building, isUpgrade: true);
                break;
            case UXNaviType.BUILDING_LEVEL or UXNaviType.BUILDING_COUNT:
                ui.GetUI<UI2D_ShopBuilding>("ui_shopBuilding")?.Show(SHOP_CATEGORY.NONE);
                break;
            case UXNaviType.ARMS_LEVEL or UXNaviType.MATERIAL_LAB:
                ui.Show("ui_armory");
                break;
            case UXNaviType.BATTLE_PVE or UXNaviType.ARMS_USE_PVE or UXNaviType.BATTLE_PVP:
                ui.Show("ui_battleMode");
                break;
            case UXNaviType.SHOP_CHEST:
                ui.GetUI<UI2D_Shop2>("ui_shop2")?.Show(SHOP_CATEGORY.BOX, null);
                break;
        }
    }

    static TownSupervisor.BuildingController? FindBuilding(UXNaviInfo info) => Director.town.buildingCtrls
        .Where(ctrl => ctrl.info.dataID == info.targetID)
        .MinBy(ctrl => info.lowestTarget ? ctrl.info.level : -ctrl.info.level);
}
