namespace Orvo.Game;

public sealed partial class TownSupervisor
{
    bool mIsMapEditMode;
    BuildingController? mGetInventoryBuilding;

    public Action<bool>? onChangeMapEditMode { get; set; }
    public Action? onChangeMapEditInventory { get; set; }
    public bool isMapEditMode => mIsMapEditMode;

    public bool IsGetInventoryBuilding(BuildingActor actor) => mGetInventoryBuilding?.actor == actor;
    public void StartMapEdit() { }
    public void EndMapEdit() { }
    public void CheckMapEditState() { }
    public void PutBuildingInInventory(BuildingController? building, bool loadMapState) { }
}

public sealed partial class TownScene
{
    void OnChangeMapEditMode(bool editor) { }
}
