using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Creates an actor from its table row: the right class, its model, its collider and its obstacle for path finding.
/// </summary>
public static partial class ActorFactory
{
    /// <summary>Heights above the ground.</summary>
    public const float
        MAPMODEL_HIGH = -0.1f, GROUND_HIGH = -0.02f, GROUND_SELECTED_HIGH = -0.01f, RUIN_HIGH = -0.01f, SHADOW_HIGH = 0.05f,
        DEFENSE_AREA_HIGH = 0.1f, OBSTACLE_HEIGHT = 0.8f, UNDERGROUND_HEIGHT = -100;

    /// <summary>The share of a building's footprint that can be clicked.</summary>
    public const float GROUND_COLLIDER_SCALE = 0.9f;

    /// <summary>Soldiers are drawn large for battles. In the town they are as tall as the people who live there.</summary>
    const float TOWN_UNIT_SCALE = 0.62f;

    /// <summary>The key of a template, and so of its pool.</summary>
    public readonly record struct ActorPrefabCondition(uint dataid, int level, bool enemy);

    sealed class State
    {
        public readonly OrderedDictionary<ActorPrefabCondition, Actor> Prefabs = [];
    }

    static OrderedDictionary<ActorPrefabCondition, Actor> mPrefabs => GameContext.Of<State>().Prefabs;

    /// <summary>Creates the actor of a row. Its level is always the row's.</summary>
    public static Actor? Create(bool fromPool, ActorData? data, int level, Vector3 position, bool enemy, bool withNavObs)
    {
        if (data is null)
            return null;
        return fromPool ? InstantiateFromPool(data, position, enemy, withNavObs) : Instantiate(data, position, enemy, withNavObs);
    }

    /// <summary>Fills an actor's pool in advance. Returns false if nothing had to be created.</summary>
    public static bool Preload(ActorData? data, int level, bool enemy, bool withNavObs, int reservedSize)
    {
        if (data is null || mPrefabs.ContainsKey(new(data.id, data.lv, enemy))
            || Instantiate(data, Vector3.Zero, enemy, withNavObs) is not { } template)
            return false;
        template.CreatePool(reservedSize);
        mPrefabs.Add(new(data.id, data.lv, enemy), template);
        return true;
    }

    /// <summary>Takes all pooled actors back, or destroys them. The templates stay.</summary>
    public static void Release(bool despawn)
    {
        foreach (var template in mPrefabs.Values)
        {
            if (despawn)
                template.DespawnAll();
            else
                template.DestroyAll();
        }
    }

    public static Actor? InstantiateFromPool(ActorData data, Vector3 position, bool enemy, bool withNavObs)
    {
        var key = new ActorPrefabCondition(data.id, data.lv, enemy);
        if (!mPrefabs.TryGetValue(key, out var template))
            template = Preload(data, data.lv, enemy, withNavObs, 0) ? mPrefabs[key] : null;
        var actor = template?.Spawn(null, position);
        actor?.Object.SetActive(true); // workers who went home are switched off
        return actor;
    }

    public static Actor? Instantiate(ActorData data, Vector3 position, bool enemy, bool withNavObs) =>
        Complete(InstantiateActor(data, position, withNavObs), data, enemy);

    /// <summary>Creates a bare actor on a new object; null if the row's type has no class.</summary>
    public static Actor? InstantiateActor(ActorData data, Vector3 position, bool navObs)
    {
        if (NewActor(data) is not { } actor)
            return null;
        Settle(actor, data, position);
        if (navObs && actor is BuildingActor building && data is BuildingData { gridSize: > 1 and var tiles })
        {
            building.navObs = new SceneObject("Obstacle", actor.Object).Add<NavObstacle>();
            building.navObs.Size = new Vector3(tiles - 1.2f, 5, tiles - 1.2f);
        }
        return actor;
    }

    /// <summary>
    /// Creates as many walkers as one use of a unit brings, to stroll about the town. The caller lets them play.
    /// </summary>
    public static List<UnitActorAttendant> GenerateTownUnits(UnitData data)
    {
        if (Complete(Settle(new UnitActorAttendant(), data, Vector3.Zero), data, false) is not UnitActorAttendant first)
            return [];
        // In battles soldiers are seen through what hides them; in the town that would only be restless.
        first.Object.GetAllInChildren<MeshRenderer>(inactiveToo: true).ForEach(static mesh => mesh.ShowsThrough = false);
        first.Object.LocalScale = new Vector3(TOWN_UNIT_SCALE);
        List<UnitActorAttendant> units = [first];
        while (units.Count < data.sendTroopsNumber)
            units.Add(first.Object.Clone().Get<UnitActorAttendant>()!);
        return units;
    }

    public static void CreateUnitCollider(Actor actor) =>
        actor.Object.Add(new BoxCollider { Size = new Vector3(1, 2, 1), Center = Vector3.UnitY, IsTrigger = true });

    public static void CreateGroundCollider(BuildingActor actor, BuildingData data)
    {
        float side = data.gridSize * GROUND_COLLIDER_SCALE;
        actor.Object.Add(new BoxCollider { Size = new Vector3(side, 0.1f, side) });
    }

    static Actor Settle(Actor actor, ActorData data, Vector3 position)
    {
        var home = new SceneObject(data.sid ?? "Actor") { LocalPosition = position };
        home.Add<Pacer>().FollowsFrames = true;
        return home.Add(actor);
    }

    static Actor? Complete(Actor? actor, ActorData data, bool enemy)
    {
        if (actor is null)
            return null;
        if ((CreateModel(actor.Object, data, enemy) ?? CreateDummyModel(actor.Object, data)) is null)
        {
            actor.Object.DestroyNow();
            return null;
        }
        if (data is UnitData)
            CreateUnitCollider(actor);
        else if (data is BuildingData building)
            CreateGroundCollider((BuildingActor)actor, building);
        actor.Object.SetLayer(LayerHelper.DEFAULT);
        return actor;
    }

    static Actor? NewActor(ActorData data) => data switch
    {
        BuildingData { buildingType: BUILDING_TYPE.HQ } => new BuildingActorHeadquarter(),
        BuildingData { buildingType: BUILDING_TYPE.STORAGE } => new BuildingActorStorage(),
        BuildingData { buildingType: BUILDING_TYPE.LAB } => new BuildingActorLab(),
        BuildingData { buildingType: BUILDING_TYPE.OFFICE } => new BuildingActorOffice(),
        BuildingData { buildingType: BUILDING_TYPE.PRODUCE } producer => producer.produceResource switch
        {
            RESOURCE_TYPE.GOLD => new BuildingActorProduceGold(),
            RESOURCE_TYPE.WOOD => new BuildingActorProduceWood(),
            _ => new BuildingActorProduce(),
        },
        BuildingData { buildingType: BUILDING_TYPE.DEFENSE } defence => defence.defenseType switch
        {
            DEFENSE_TYPE.PAC => new BuildingActorPAC(),
            DEFENSE_TYPE.TESLA => new BuildingActorTesla(),
            DEFENSE_TYPE.GUN => new BuildingActorGun(),
            DEFENSE_TYPE.MINE => new BuildingActorMine(),
            _ => new BuildingActor(),
        },
        BuildingData => new BuildingActor(),
        UnitData unit => unit.unitType switch
        {
            UNIT_TYPE.STRIKER => new UnitActorStriker(),
            UNIT_TYPE.ROCKETMAN => new UnitActorRocketMan(),
            UNIT_TYPE.SUICIDER => new UnitActorSuicider(),
            UNIT_TYPE.EXPLORER => new UnitActorExplorer(),
            UNIT_TYPE.ENGINEER => new UnitActorEngineer(),
            UNIT_TYPE.ATTENDANT => new UnitActorAttendant(),
            _ => null,
        },
        AircraftData aircraft => aircraft.aircraftType switch
        {
            AIRCRAFT_TYPE.BOMBER => new AircraftActorBomber(),
            AIRCRAFT_TYPE.DROPSHIP => new AircraftActorDropship(),
            AIRCRAFT_TYPE.ATTACKER => new AircraftActorAttacker(),
            AIRCRAFT_TYPE.STEALTH => new AircraftActorStealth(),
            AIRCRAFT_TYPE.RECON => new AircraftActorRecon(),
            AIRCRAFT_TYPE.CRUISE => new AircraftActorCruise(),
            AIRCRAFT_TYPE.SCANNER => new AircraftActorScanner(),
            AIRCRAFT_TYPE.MINER => new AircraftActorMiner(),
            _ => new AircraftActorMissile(),
        },
        AmmoData ammo => ammo.ammoType switch
        {
            AMMO_TYPE.RIFLE => new AmmoActorRifle(),
            AMMO_TYPE.BULLET => new AmmoActorBullet(),
            AMMO_TYPE.MORTAR => new AmmoActorMortar(),
            AMMO_TYPE.BOMB => new AmmoActorBomb(),
            AMMO_TYPE.GUIDE => new AmmoActorHoming(),
            AMMO_TYPE.CONNECTION => new AmmoActorConnected(),
            AMMO_TYPE.EXPLOSION => new AmmoActorExplosion(),
            AMMO_TYPE.IMMEDIATELY => new AmmoActorImmediately(),
            _ => null,
        },
        GeneratorData generator => generator.generatorType switch
        {
            GENERATOR_TYPE.UNCOVER_FOW => new GeneratorActorUncoverFOW(),
            GENERATOR_TYPE.PERSISTENT_AFFECT => new GeneratorActorPersistentAffect(),
            GENERATOR_TYPE.INSTANT_AFFECT => new GeneratorActorInstantAffect(),
            _ => null,
        },
        _ => null,
    };
}
