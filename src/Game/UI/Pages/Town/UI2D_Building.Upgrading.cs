namespace Orvo.Game;

/// <summary>The two ways to upgrade, with resources or with gems, and their confirmations.</summary>
public sealed partial class UI2D_Building
{
    void OnUpgrade()
    {
        if (Upgrade.reqTime <= 0 || Director.town.engineerIdleCount > 0)
        {
            DiscardOverHarvest(UpgradeBuilding);
            return;
        }
        Director.town.NotEnoughEngineerProceed(mSelectedCtrl.actor, mSelectedCtrl.info.uid);
        OnClose();
    }

    void UpgradeBuilding()
    {
        if (Upgrade.isEnable)
            Start(byCash: false);
        else
            Director.ui.MBResourceByCash(
                Upgrade.lackReses, () => WithGems(ResHelper.GetRequiredGem(Upgrade.lackReses), () => Start(byCash: true)));

        void Start(bool byCash)
        {
            Director.town.BuildingUpgradeStart(mSelectedCtrl, byCash);
            OnClose();
        }
    }

    void OnInstant()
    {
        if (!Upgrade.isEnableOrLackRes)
        {
            Hide();
            return;
        }
        int price = InstantPrice;
        BuildingTexts.AskToFinish(mSelectedCtrl, price, () => WithGems(price, () => DiscardOverHarvest(UpgradeBuildingInstant)));
    }

    void UpgradeBuildingInstant()
    {
        Director.town.BuildingUpgradeInstant(mSelectedCtrl);
        OnClose();
    }

    /// <summary>
    /// Continues with an upgrade, which collects the harvest of a producer. If some of that would be lost, the player is asked
    /// first.
    /// </summary>
    void DiscardOverHarvest(Action proceed)
    {
        var row = mSelectedCtrl.info.data;
        if (row.buildingType == BUILDING_TYPE.PRODUCE && mSelectedCtrl.harvestableValue > 0
            && My.GetMaxResource(row.produceResource) < My.GetResource(row.produceResource) + mSelectedCtrl.harvestableValue)
            Director.ui.Warn(
                "GAMEPOPUP_RESOURCE_TITLE_NOHARVEST", LocalHelper.GetText("GAMEPOPUP_RESOURCE_DESC_NOHARVEST"),
                "COMMON_UPGRADE", "COMMON_CANCEL", proceed);
        else
            proceed();
    }

    /// <summary>
    /// Continues if the player has the gems; otherwise leads to the shop, and updates the prices when the player returns.
    /// </summary>
    void WithGems(int price, Action proceed) => Director.ui.WithGems(price, proceed, onCloseShop: Refresh);
}
