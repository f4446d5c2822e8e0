using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The buildings of the island that is attacked, with their scaffolds, their markers and their loot.</summary>
public sealed partial class BattleSupervisor
{
    public const string material_color_property = Material.AddColourProperty;

    /// <summary>The tint of the buildings when players watch an attack on their own town.</summary>
    public static readonly Colour shade_color = new(0, 0, 0, 0.5f);

    public BuildingActor? CreateBuildingActor(Region region, Map island, OwnBuildingInfo info, OrvoC.Team team, bool isEnemy)
    {
        if (info.data is not { } row)
            return null;
        var points = island.GetBuildPoints(info.centerPosition, row.gridSize, out var rect);
        var middle = island.CalcBuildPointsToCenterPosition(points, GridSpace.World);
        if (CreateActor(false, row, info.level, team, 0, middle, isEnemy) is not BuildingActor building)
            return null;
        (building.curMap, building.uid, building.centerPoint) = (island, info.uid, info.centerPosition);
        (building.groundPoints, building.groundRect) = (points, rect);
        building.cornerMoveTiles = island.GetCornerMoveTileFromBuildRect(rect);
        building.Place(middle);
        building.isStabled = island.IsBuildable(points);
        building.covered = true;
        building.construction = info.level == 0 || info.buildStartTime > 0;
        island.BuildMark(points, row, true);
        island.AddBuildingSection(building, points);
        region.AddCoverManagedActor(island.team, building);
        if (info.damagedHP >= 1)
            building.SetHP(int.Max(0, row.hp - info.damagedHP), true);
        FillWithLoot(building, info.pillagableRes);
        Decorate(building);
        return building;
    }

    static void FillWithLoot(BuildingActor building, int[] loot)
    {
        (building.originPillageValues, building.remainPillageValues) = ([.. loot], [.. loot]);
        building.remainPillagePersistent = Array.ConvertAll(loot, amount => (float)amount);
        building.pillageFactor = Array.ConvertAll(loot, amount => building.isAlive ? amount / building.hp : 0);
    }

    void Decorate(BuildingActor building)
    {
        var row = building.buildingData;
        if (building.construction)
            AddConstructObject(building);
        if (EventMarkerOf(building) is { } name)
        {
            if (BattleHelper.IsEventBattle(battleType))
                AddMarker(building, MapPool.GetEventObject(name));
        }
        else if (BattleHelper.IsShowResourceMarkBattle(battleType)
            && row.buildingType is BUILDING_TYPE.PRODUCE or BUILDING_TYPE.STORAGE)
        {
            bool isProducer = row.buildingType == BUILDING_TYPE.PRODUCE;
            AddMarker(building,
                MapPool.GetEconomyObject(isProducer ? row.produceResource : ResHelper.GetResourceType(row.storageResource)));
        }
        if (!building.enemy)
            SetShadeMaterial(building);
    }

    /// <summary>The template of the marker that the latest event puts on a building; null if no event has chosen it.</summary>
    static string? EventMarkerOf(BuildingActor building) => Director.userEvent.CurEventInfos
        .FindLast(info => info.targetBuildingIds.Contains(building.uid)).data?.eventBuildingPointResource;

    void AddConstructObject(BuildingActor building)
    {
        if (MapPool.constructObjectPrefab?.Spawn(building.Object) is not { } scaffold)
            return;
        scaffold.modelBase ??= scaffold.Object.Get<ModelBase>() ?? scaffold.Object.Add<ModelBase>();
        scaffold.buildingActor = building;
        building.AddBodyModel(scaffold.modelBase);
        scaffold.View(building.buildingData.gridSize);
        mConstructObjects.Add(scaffold);
    }

    static void AddMarker(BuildingActor building, SceneObject? marker)
    {
        if (marker is null)
            return;
        var hanger = new SceneObject("Marker", building.Object) { Position = building.anchorPos }; // the marker itself may float
        marker.SetParent(hanger, keepWorldPlacement: false);
        marker.Add<ModelAddColorFunction>();
        building.AddBodyModel(marker.Add<ModelBase>());
    }

    static void SetShadeMaterial(BuildingActor building)
    {
        if (building.modelColorFn is not { sharedMaterial: { } own } tint)
            return;
        var shaded = BattleHelper.GenSharedMaterial(own);
        shaded.SetColour(material_color_property, shade_color);
        tint.SetSharedMaterial(shaded);
    }
}
