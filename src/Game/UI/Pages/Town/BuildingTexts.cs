using BuildingController = Orvo.Game.TownSupervisor.BuildingController;

namespace Orvo.Game;

/// <summary>The texts about a building that the action bar and the popups share.</summary>
static class BuildingTexts
{
    public static string Name(BuildingController building) => LocalHelper.GetText(building.info.data.nameKey);

    public static string Level(int level) => LocalHelper.GetTextFormat("STATE_LEVEL", level);

    /// <summary>The reason why a building cannot be upgraded. It names the missing level if there is only one.</summary>
    public static string WhyNoUpgrade(BuildingController building)
    {
        var upgrade = building.upgradeInfo;
        if (upgrade.state == OrvoC.UpgradeState.RequirePlayerLevel)
            return Needs(upgrade.reqPlayerLevel, "COMMON_COMMANDER");
        if (upgrade.reqBuildingInfos is not [var only])
            return LocalHelper.GetText("UI_BUILD_DESC_NEEDPRODUCE");
        return DataHelper.GetActorData(only.id, 1) is { } row ? Needs(only.lv, row.nameKey) : "";

        static string Needs(int level, string? nameKey) => LocalHelper.GetTextFormat(
            "UI_BUILD_NEEDS", LocalHelper.GetTextFormat("COMMON_NEEDLV_S_NORMAL", level, LocalHelper.GetText(nameKey)));
    }

    /// <summary>Asks whether to finish an upgrade for gems. If it has not begun, the gems also replace the resources.</summary>
    public static void AskToFinish(BuildingController building, int price, Action onOk)
    {
        bool hasBegun = building.isConstruction;
        string question = LocalHelper.GetTextFormat("GAMEPOPUP_BUILD_DESC_FINISHUPGRADE", price, Name(building));
        Director.ui.MessageBox(new()
        {
            title = LocalHelper.GetText("GAMEPOPUP_BUILD_TITLE_FINISHUPGRADE"),
            subTxt = hasBegun ? question : $"{question} {LocalHelper.GetText("GAMEPOPUP_BUILD_DESC_OUTRIGHT")}",
            popupType = OrvoC.PopupTypes.CASHOK,
            cashValue = price,
            button1Action = onOk,
            isOutdated = () => hasBegun && !building.isConstruction,
        });
    }
}
