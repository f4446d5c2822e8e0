using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A battle of any deck against any island, without an account or a server: for developers, tools and tests.</summary>
public sealed class Skirmish
{
    /// <summary>A first scene that loads the content, and does nothing else.</summary>
    public sealed class WaitingScene : SceneBase
    {
        public bool IsReady { get; private set; }
        public override bool IsNeedLoad => true;
        public override bool IsCheckKickOut => false;

        public override IEnumerator Loading() => LoadContent();

        public override void OnEndChange() => IsReady = true;
    }

    /// <param name="island">The name of a layout, such as "Crater_4".</param>
    /// <param name="hqLevel">The level of the attacker's headquarters. The town has everything that this level allows, at the
    /// highest level.</param>
    /// <param name="cards">Names of skills and arms, which may have a level: "Riflemen:3". Without any, the attacker gets the
    /// strongest deck.</param>
    /// <exception cref="ArgumentException">There is no such island or card.</exception>
    public Skirmish(string island, int hqLevel, params string[] cards)
    {
        Defender = MakeDefender(island);
        Attacker = MakeAttacker(hqLevel, cards);
        Charted = WorldmapDataCollection.inst.FirstRows().FirstOrDefault(row => Is(row.mapName, island));
    }

    public Player Attacker { get; }
    public Player Defender { get; }

    /// <summary>The stage that supplies theme and rules. By default, the first stage of the sea chart with that island.</summary>
    public WorldmapData? Charted { get; init; }

    public OrvoC.BattleType Type { get; init; } = OrvoC.BattleType.MapTest;
    public int Seed { get; init; }

    /// <summary>Loads the tables and all packages, as the title does.</summary>
    public static IEnumerator LoadContent()
    {
        yield return ShownIsland.LoadContent();
        bool isDone = false;
        DataHelper.RegisterPackageAll();
        foreach (string package in TitleScene.packages)
            Kernel.pack.RegisterPackage(package);
        Kernel.pack.LoadRegisteredPackages(null, () => isDone = true);
        while (!isDone)
            yield return null;
    }

    /// <summary>Starts the game without a window, and returns when it is ready for battles.</summary>
    /// <exception cref="InvalidDataException">The content beside the program is damaged.</exception>
    public static void StartGame(Stage stage)
    {
        const int mostFrames = 30_000;
        string folder = Path.Combine(AppContext.BaseDirectory, "content");
        GameWords.Add(Assets.Current);
        Assets.Current.BuiltIn = AssetPackage.Open(Path.Combine(folder, "builtin.qzp"));
        GameContext.Of<DeviceSettings>().PackageFolder = folder;
        stage.HasPicture = false;
        var scene = new WaitingScene();
        Entry.Start(() =>
        {
            Director.tutorial.SetServerTutorialId(0x1FF);
            Director.AddScene(OrvoC.Scenes.Title, scene);
        }).mainInfo.testNoFilm = true;
        for (int frames = 0; !scene.IsReady; frames++)
        {
            if (frames > mostFrames)
                throw new InvalidDataException("The game does not start.");
            stage.RunFrame();
        }
    }

    /// <summary>Runs a set-up to its end without frames in between.</summary>
    public static void Finish(IEnumerator task)
    {
        while (task.MoveNext())
        {
            if (task.Current is IEnumerator inner)
                Finish(inner);
        }
    }

    /// <summary>Takes the steps of a battle that is set up, without frames, until it is over.</summary>
    /// <param name="afterStep">Called after each step; it may use cards, or observe.</param>
    public static void Fight(Action? afterStep = null)
    {
        var battle = Director.battle;
        battle.StartPlaying(null, null);
        while (battle.isPlaying)
        {
            battle.FixedUpdate(Clock.Step);
            afterStep?.Invoke();
        }
    }

    public IEnumerator Build() => Director.battle.BuildTrial(Type, Attacker, Defender, Charted, Seed);

    /// <summary>All arms that a town with a headquarters of this level can have, each at its highest level.</summary>
    public static IEnumerable<ArmsData> ArmsOf(int hqLevel) =>
        TownRules.Unlocks(HQOf(hqLevel)).Select(unlock => Highest(unlock.Id, hqLevel)).OfType<ArmsData>();

    /// <summary>The strongest arms of such a town, troops first: as many as its headquarters has slots.</summary>
    public static IEnumerable<ArmsData> DeckOf(int hqLevel) => ArmsOf(hqLevel)
        .Where(arms => arms is not AircraftData { aircraftType: AIRCRAFT_TYPE.RECON })
        .OrderByDescending(arms => arms.armsType == ARMS_TYPE.ARMS_GROUND_UNIT ? 1 : 0).ThenByDescending(arms => arms.requiredBP)
        .Take(SlotsOf(hqLevel));

    public static int SlotsOf(int hqLevel) => HQOf(hqLevel).data.formationSlot;

    static Player MakeDefender(string island)
    {
        var layout = StageHelper.Load(island) ?? throw new ArgumentException($"There is no island \"{island}\".");
        var defender = new EnemyPlayer { uid = 2, nickName = island, stageAssetName = island };
        foreach (var (id, level, center) in layout.buildings)
            defender.Add_BuildingInfo(
                new OwnBuildingInfo { uid = defender.buildings.Count + 1, dataID = id, level = level, centerPosition = center });
        for (int kind = 0; kind < ResHelper.MAX; kind++) // its stores are half full
        {
            defender.maxResources[kind] = defender.buildings.Sum(building => building.data.storageResource[kind]);
            defender.resources[kind] = defender.maxResources[kind] / 2;
        }
        defender.pillagableRes = ResHelper.FillPillagableRes(defender.buildings, defender.resources, [1, 1, 1], 0);
        return defender;
    }

    static Player MakeAttacker(int hqLevel, string[] cards)
    {
        var attacker = new EnemyPlayer { uid = 1, nickName = "Captain" };
        var hq = HQOf(hqLevel);
        attacker.Add_BuildingInfo(hq);
        foreach (var (id, count) in TownRules.Unlocks(hq))
        {
            for (int i = 0; i < count && Highest(id, hqLevel) is BuildingData row; i++)
                attacker.Add_BuildingInfo(new OwnBuildingInfo { dataID = id, level = row.lv });
        }
        foreach (string card in cards.Length > 0 ? cards : DeckOf(hqLevel).Select(arms => arms.sid!))
            AddCard(attacker, card, hqLevel);
        return attacker;
    }

    static void AddCard(Player player, string card, int hqLevel)
    {
        string[] parts = card.Split(':');
        if (ArmsOf(HQOf(int.MaxValue).level).FirstOrDefault(arms => Is(arms.sid, parts[0])) is { } found)
        {
            int level = parts is [_, var given] && int.TryParse(given, out int wanted)
                ? wanted
                : Highest(found.id, hqLevel)?.lv ?? 1;
            player.Add_ArmsInfo(new OwnArmsInfo { dataID = found.id, level = int.Clamp(level, 1, found.lv) });
            player.curDeck.armsIDs.Add(found.id);
            return;
        }
        var skill = EquipmentDataCollection.inst.FirstRows()
            .FirstOrDefault(row => row.skillType == SKILL_TYPE.SUMMON && Is(row.sid, card))
            ?? throw new ArgumentException($"There is no arm or skill \"{card}\".");
        player.equipments[skill.id] = 1;
        player.curDeck.skillIDs.Add(skill.id);
    }

    static OwnBuildingInfo HQOf(int level)
    {
        var highest = DataHelper.GetMaxLevelActorData(DataHelper.FindSpecifyBuildingDataBy(BUILDING_TYPE.HQ)!.id)!;
        return new OwnBuildingInfo { dataID = highest.id, level = int.Clamp(level, 1, highest.lv) };
    }

    /// <summary>
    /// The highest level that an actor can have with a headquarters of this level. The armory, on which arms depend, is taken to
    /// be as high.
    /// </summary>
    static ActorData? Highest(uint id, int hqLevel) =>
        DataHelper.GetActorDataList<ActorData>(id)
            .FindLast(row => row.requiredBuildingLv is not [var needed, ..] || needed <= hqLevel);

    static bool Is(string? a, string? b) => string.Equals(a, b, StringComparison.OrdinalIgnoreCase);
}
