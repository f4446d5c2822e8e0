namespace Orvo.Game;

// An arm is upgraded at once: the client books it and tells the server, whose answer changes nothing.
public sealed partial class TownSupervisor
{
    /// <summary>Called after an upgrade that the player came to make from the laboratory.</summary>
    public Action<uint>? mArmsUpgradeFromMatLabComplete;

    public event Action<uint>? onArmsUpgrade;

    /// <summary>Whether the page of the arm was opened from the laboratory.</summary>
    public bool isFromMatLab { get; set; }

    /// <summary>Upgrades an arm by a level. Gems pay for resources that are lacking; the materials must be there.</summary>
    public void UpgradeArms(uint dataID)
    {
        var info = GetArmsInfo(dataID);
        if (info is not { nxtData: { } next, isSatisfyBuilding: true, isLackMateria: false })
            return;
        bool usesGems = info.isLackRes;
        int[] cost = ResHelper.GetDeductRes(next.buildCost, info.lackRes);
        Director.my!.UseResources(cost);
        Director.my.UseMaterias(info.reqMateriaIDs, info.reqMaterias);
        Raise(next);
        if (usesGems)
            Packet.Arms.ReqUpgradeCash.Send(NetTimer.Now, dataID, ResHelper.Res2Money(cost), null);
        else
            Packet.Arms.ReqUpgrade.Send(NetTimer.Now, dataID, null);
        TellOfUpgrade(dataID);
    }

    /// <summary>Upgrades an arm by a level for gems alone.</summary>
    public void UpgradeArmsInstant(uint dataID)
    {
        if (GetArmsInfo(dataID) is not { nxtData: { } next, isSatisfyBuilding: true }
            || Director.my!.IsNotEnoughCash(next.armsInstantCost))
            return;
        int[] cost = ResHelper.GetResArray(RESOURCE_TYPE.CASH, next.armsInstantCost);
        Director.my.UseResources(cost);
        Raise(next);
        Packet.Arms.ReqUpgradeInstant.Send(NetTimer.Now, dataID, ResHelper.Res2Money(cost), null);
        TellOfUpgrade(dataID);
    }

    static void Raise(ArmsData next)
    {
        Director.my!.EarnExp(next.xpGain);
        Director.my.Find_ArmsInfo(next.id)!.level = next.lv;
    }

    void TellOfUpgrade(uint dataID)
    {
        RefreshArmsInfo();
        RefreshStorageCtrls();
        RefreshBuildingUpgradeInfos();
        if (isFromMatLab)
            mArmsUpgradeFromMatLabComplete?.Invoke(dataID);
        onArmsUpgrade?.Invoke(dataID);
    }
}
