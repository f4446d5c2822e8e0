namespace Orvo.Game;

/// <summary>What the town's workers ask of it.</summary>
public sealed partial class TownSupervisor
{
    public sealed partial class BuildingController
    {
        public BuildingActor? actor => null;
    }

    public List<BuildingController> buildingCtrls { get; } = [];
    public bool isMapEditMode => false;

    public bool IsHQOnGround() => false;
    public TileM? GetHQDoorPos() => null;
    public TileM? GetHQFrontyard() => null;
}
