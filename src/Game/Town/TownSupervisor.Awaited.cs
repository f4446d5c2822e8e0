namespace Orvo.Game;

public sealed partial class TownSupervisor
{
    public void RefreshStorageCtrls() { }

    public void RefreshBuildingUpgradeInfos() { }
}
