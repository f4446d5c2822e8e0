using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Sets a battle up behind the loading screen: a live one, a replay, or the tutorial's staged raid.</summary>
public sealed partial class BattleSupervisor
{
    const int Seeds = 1000;
    const float TutorialTime = 50000;

    int mRandomSeed;
    Region? mRegion;
    StageAsset? mStageData;

    /// <summary>The defender.</summary>
    public Player? enemy { get; private set; }

    public uint pveStageID { get; private set; }
    public string? battleSession { get; private set; }
    public string? revengeSession { get; private set; }
    public bool isRankingSeason { get; private set; }

    /// <summary>The area in which the camera may move.</summary>
    public Box bounds { get; private set; }

    /// <summary>The island of the battle; null until it is built.</summary>
    public Map? map => mRegion?.GetMap();

    /// <summary>Whether this is the tutorial's staged raid, which has no end and shows no gauges.</summary>
    static bool IsStaged => IsTutorialAt(TutorialSupervisor.TutorialStep.NewStep0) || Director.mainProps.testWarDirection;

    public Map? FindMap(Vector3 point) => map;

    public Map? FindMap(int mapIndex) => map;

    public Map? FindMap(OrvoC.Team team) => map;

    /// <summary>Sets up a battle of the player against an opponent.</summary>
    public IEnumerator BuildPlay(
        OrvoC.BattleType type, bool ranking, bool roundPointEnable, int preRoundPoint, Player enemy, uint stageID,
        string? battleSession, string? revengeSession)
    {
        (isRankingSeason, this.roundPointEnable, pveStageID) = (ranking, roundPointEnable, stageID);
        (this.battleSession, this.revengeSession) = (battleSession, revengeSession);
        var stage = type == OrvoC.BattleType.Single ? DataHelper.GetWorldmapData(stageID) : null;
        InitSides(type, Director.my!, enemy, stage, DrawSeed());
        if (BattleHelper.IsEventBattle(type) && !Director.tutorial.isGeneralTutorialState) // the first battle counts for no event
            Director.userEvent.SetEventBuildingIds(type, enemy.buildings);
        yield return Build(preRoundPoint);
    }

    /// <summary>Sets up a battle between any two sides without a server: for developers, tools and tests.</summary>
    public IEnumerator BuildTrial(OrvoC.BattleType type, Player attacker, Player defender, WorldmapData? stage, int seed)
    {
        (roundPointEnable, pveStageID, battleSession) = (type == OrvoC.BattleType.Ranked, stage?.id ?? 0, null);
        InitSides(type, attacker, defender, stage, seed);
        yield return Build(0);
    }

    /// <exception cref="InvalidDataException">The record is none that a battle can have left.</exception>
    public IEnumerator BuildReplay(JSONNode record, long viewerUID)
    {
        LoadReplay(record, viewerUID);
        yield return Build(0);
    }

    /// <summary>Sets up the staged raid, which starts at once and has no time limit.</summary>
    /// <param name="type">The kind of battle that the raid counts as.</param>
    /// <param name="enemy">The defender.</param>
    /// <param name="player">The attacker.</param>
    /// <param name="replayCover">Whether the raid is watched from the defender's side.</param>
    public IEnumerator TutorialBuildPlay(OrvoC.BattleType type, Player enemy, Player player, bool replayCover)
    {
        (battleSession, roundPointEnable, pveStageID) = (null, false, 0);
        InitSides(type, player, enemy, null, DrawSeed(), replayCover);
        yield return Build(0);
        lazyRemainPlayTime = remainPlayTime = TutorialTime;
        isPlaying = true;
    }

    /// <summary>Shows the whole island, and disables the player's camera control.</summary>
    [OnlyShows]
    public void InitCamera()
    {
        Director.cam.SetBattleCam(bounds.Center, Director.cam.props.battle.introDistance, bounds);
        Director.cam.camLock = true;
    }

    /// <summary>Moves the camera until all open ground is in view.</summary>
    [OnlyShows]
    public IEnumerator IntroCamera()
    {
        var view = Director.cam.props.battle;
        var (ground, distance) = FindOverview();
        yield return Director.cam.Translate(ground, distance, view.introTime, view.introCurve);
        Director.cam.camLock = false;
    }

    /// <summary>
    /// The camera position that shows all open ground above the cards, at least from the usual distance. If there is room to
    /// spare, the view centres on the layout's camera position, or else on the ground.
    /// </summary>
    [OnlyShows]
    public (Vector3 Ground, float Distance) FindOverview()
    {
        const float cards = 126, clock = 20; // in units of the canvas; the far corner may lie behind the clock
        float height = Director.canvas2DRT.Size.Y;
        var wanted = mStageData is { cameraType: not 0 } stage
            ? map!.position + map.Local2World(stage.cameraPos) // Local2World only rotates
            : map!.middleOfOpenGround ?? map.battleBounds.Center;
        return Director.cam.FindOverview(
            map!.openGround, wanted, Director.cam.props.battle.defaultDistance, new(cards / height, clock / height));
    }

    /// <summary>Draws the seed, the battle's only true random number. The record stores it.</summary>
    [OnlyShows]
    static int DrawSeed() => GameContext.Of<RandomSource>().Range(0, Seeds);

    void InitSides(
        OrvoC.BattleType type, Player attacker, Player defender, WorldmapData? stage, int seed, bool isDefended = false)
    {
        (battleType, enemy, mRandomSeed, mReplaying) = (type, defender, seed, false);
        var limiter = stage is null ? null : new StageLimiter(stage);
        uint plain = Constants.DEFAULT_THEME_ID;
        mProcs =
        [
            new BattleProcedure(0, attacker, OrvoC.Team.Attack, isDefended, plain, limiter),
            new AIBattleProcedure(1, defender, OrvoC.Team.Defense, !isDefended, stage?.themeId ?? plain, limiter),
        ];
    }

    IEnumerator Build(int preRoundPoint)
    {
        (isPlaying, mUserControl, mUseActive) = (false, !mReplaying, null);
        battleGoal = BattleHelper.GetBattleGoal(battleType);
        SetRandomSeed(mRandomSeed);
        foreach (var side in mProcs)
            side.Initialize();
        InitIndicator();
        mRegion ??= new SceneObject("Region").Add<Region>();
        var defender = mProcs[1];
        yield return LoadMap(mRegion, defender, defender.themeID);
        foreach (var side in mProcs)
            yield return PreloadArms(side);
        mRegion.InitCover(defender.mapCoverInfo);
        if (!defender.enemy)
            mRegion.GetMap()!.LowerClouds();
        foreach (var side in mProcs)
            side.Play();
        InitGamePoint(defender.lostStar, preRoundPoint);
        InitArms();
        InitEventClock();
        InitClocks();
        bounds = Box.Between(Vector3.Min(Vector3.Zero, map!.battleBounds.Min), Vector3.Max(Vector3.Zero, map.battleBounds.Max));
        Settle();
    }

    void InitClocks()
    {
        lazyRemainPlayTime = remainPlayTime = Constants.BATTLE_TIME;
        (mTotalPlayTime, mFixedTime, mFrameTime, mTimeScale) = (0, 0, 0, 1);
        mLazyAddTimeQ.Clear();
    }

    /// <summary>
    /// Lets the buildings reach their idle states. Nothing changes from then until the battle starts, so the length of the
    /// countdown does not affect the simulation.
    /// </summary>
    void Settle()
    {
        SimulateActors(Clock.Step);
        SimulateActors(Clock.Step);
    }

    IEnumerator LoadMap(Region region, BattleProcedure side, uint themeID)
    {
        var island = new SceneObject("Map").Add<Map>();
        region.SetMap(island);
        mStageData = side.player?.stageAsset ?? StageHelper.Load(side.stageAsset);
        yield return island.Build(
            OrvoC.MapType.Battle, side.playerIndex, side.team, mStageData, themeID, side.openObstacleAreaIDs);
        List<BuildingActor> buildings = [];
        foreach (var info in side.buildingInfo)
        {
            if (CreateBuildingActor(region, island, info, side.team, side.enemy) is { } building)
                buildings.Add(building);
            if (buildings.Count % 16 == 0)
                yield return null; // keeps the loading screen moving
        }
        side.LinkActors(island, buildings);
        side.onDestructedBuilding += OnBuildingDestructed;
        side.onPillagedBuilding += OnBuildingPillaged;
    }

    /// <summary>Preloads everything that a side can send or fire, so that its first use does not stall a frame.</summary>
    static IEnumerator PreloadArms(BattleProcedure side)
    {
        var skills = side.equipSkillInfo.Select(skill => skill.equipData).OfType<EquipmentData>()
            .Select(skill => DataHelper.GetActorData(skill.referenceID, skill.referenceLv));
        foreach (var first in side.armsDatas.Concat(skills).Concat(side.buildings.Select(building => Brought(building.data))))
        {
            for (var row = first; row is not null; row = Brought(row))
            {
                if (!ActorFactory.Preload(row, row.lv, side.enemy, false, (row as UnitData)?.sendTroopsNumber ?? 1))
                    continue;
                PreloadSounds(row);
                yield return null;
            }
        }

        static ActorData? Brought(ActorData row) => row switch
        {
            AircraftData { aircraftType: AIRCRAFT_TYPE.DROPSHIP } barge => DataHelper.GetActorData(barge.airdropId, barge.lv),
            AircraftData aircraft => DataHelper.GetActorData(aircraft.airdropId, 1),
            UnitData unit => DataHelper.GetActorData(unit.ammoId, 1),
            BuildingData building => DataHelper.GetActorData(building.ammoId, 1),
            _ => null,
        };
    }

    [OnlyShows]
    static void PreloadSounds(ActorData row)
    {
        if (!Stage.Current.HasPicture)
            return;
        if (row is UnitData unit)
            Director.audio.Prepare(null, unit.unitDropSound, unit.unitDieSound);
        else if (row is AircraftData aircraft)
            Director.audio.Prepare(null, aircraft.fireSound, aircraft.explosionSound);
        else if (row is AmmoData ammo)
            Director.audio.Prepare(null, ammo.fireSound, ammo.explosionSound);
    }

    void ReleaseRegion()
    {
        if (mRegion.Exists())
        {
            mRegion.ReleaseMap();
            mRegion.Object.DestroyNow();
        }
        mRegion = null;
    }
}
