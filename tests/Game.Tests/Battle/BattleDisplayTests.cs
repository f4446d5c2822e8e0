using Orvo.Game.Tests;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;
using static Orvo.Game.Tests.TestFight;
using static Orvo.Game.UI2D_BattleMain.Base;

namespace Orvo.Game.Tests;

public sealed class BattleDisplayTests : IDisposable
{
    readonly TestFight fight = new();

    static bool Shows(string element) => Hud.GetUIObject(element)!.IsActiveInHierarchy;

    static System.Numerics.Vector3 OpenGround => Battle.GetProc(1).buildings[0].position;

    [Fact]
    public void EachKindOfBattleShowsItsOwnPlatesOnTheOnePage()
    {
        string[] plates = ["enemyPve", "enemyNormalTier", "enemyGold", "obj_score", "obj_star0", "obj_star1"];
        foreach (var (type, shown, skills, end) in ((BattleType, string, int, string)[])
        [
            (BattleType.Single, "enemyPve enemyGold obj_star0", 1, "Give up"),
            (BattleType.Plunder, "enemyNormalTier enemyGold obj_star1", 1, "Give up"),
            (BattleType.Ranked, "enemyNormalTier obj_score obj_star0", 1, "Give up"),
            (BattleType.ClanWar, "enemyNormalTier enemyGold obj_star0", 0, "Give up"),
            (BattleType.Friendly, "enemyNormalTier obj_star0", 0, "End battle"),
        ])
        {
            fight.Begin(type, type == BattleType.Single ? 2u : 0, param => param.roundPointEnable = true);
            Assert.Equal(
                (shown, skills, end), (string.Join(" ", plates.Where(Shows)), Slots<PlaySkillSlot>().Count, Hud.Reads("bt_end")));
            Assert.False(Shows("ani_star0_0"));
            Fell(building => building.buildingData.buildingType == BUILDING_TYPE.HQ); // its star must be gone in the next battle
        }
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(61, true)] // with a lighthouse too low for titanium of its own
    public void StageShowsTheTitaniumThatItBrings(uint stage, bool shown)
    {
        fight.Begin(BattleType.Single, stage);
        Assert.Equal((shown, false), (Shows("enemyTitanium"), BattleSupervisor.HaveTitanium(Battle.GetProc(1))));
    }

    [Fact]
    public void ArrowsStayOverWhatCanBePicked()
    {
        fight.Begin(BattleType.Single, stage: 2);
        Battle.SetBuildingSelectable(static actor => actor is BuildingActorHeadquarter, static _ => { });
        fight.Town.Run(1);
        Assert.Equal(1, Arrows());
        Battle.SetActorDeselectable();
        Assert.Equal(0, Arrows());

        int Arrows() => fight.Town.Game.Stage.Roots.SelectMany(static root => root.GetAllInChildren<FxObject>())
            .Count(static effect => effect.key == OrvoPath.SELECT_ARROW.ToLowerInvariant());
    }

    [Fact]
    public void ChosenCardIsWhatTheNextTapSends()
    {
        fight.Begin(BattleType.Single, stage: 5); // allows no aircraft
        Assert.Equal(
            ["PlayArmsSlot 3", "PlayArmsSlot ", "DisableArmsSlot 4", "PlayArmsSlot 2"],
            Slots<ArmsSlot>().Select(slot => $"{slot.GetType().Name} {slot.Reads()}"));
        Assert.Equal(("Choose a card, then click the island", "10"), (Hud.Reads("obj_hint"), Hud.Reads("txt_bp")));

        var (riflemen, rocket) = (Slots<PlayArmsSlot>()[0], Slots<PlayArmsSlot>()[2]);
        rocket.Press("tgl_slot");
        riflemen.Press("tgl_slot");
        fight.Town.Run();
        Assert.Equal(("Riflemen: click the island", false), (Hud.Reads("obj_hint"), rocket.isChosen));
        Battle.OnClickPos(OpenGround);
        fight.Town.Run();
        Assert.Equal(("Riflemen: getting ready", "7"), (Hud.Reads("obj_hint"), Hud.Reads("txt_bp")));
        Assert.InRange(riflemen.GetUIComponent<Image>("prog_slot")!.FillAmount, 0.9f, 1);
        fight.Town.Run(riflemen.mStat!.data.useCoolTime);
        Assert.True(riflemen.mActivate);

        riflemen.Press("tgl_slot");
        Battle.OnClickPos(OpenGround);
        Assert.Equal((1, 0), (riflemen.mStat.usedCount, rocket.mStat!.usedCount));

        var rain = Slots<PlaySkillSlot>().Single();
        rain.Press("tgl_slot");
        Battle.OnClickPos(OpenGround);
        fight.Town.Run();
        Assert.Equal($"{DataHelper.GetEquipmentName(rain.mStat.equipData!)}: only once a battle", Hud.Reads("obj_hint"));
    }

    [Fact]
    public void ClicksOnCardsAndTheirPricesAndBetweenThemNeverReachTheIsland()
    {
        const uint stage = 5; // forbids one of the cards
        fight.Begin(BattleType.Single, stage);
        Slots<PlayArmsSlot>()[0].Press("tgl_slot");
        fight.Town.Run(1);
        var places = Slots<UIBase>().FindAll(static slot => slot is ArmsSlot or PlaySkillSlot)
            .ConvertAll(static slot => UIManager.GetRectFromRT(slot.Object.Get<UIRect>()!));
        var (pointers, prices) = (fight.Town.Game.Stage.Parts.Get<Pointers>(), places.Min(static place => place.Y) - 5);
        for (float x = places.Min(static place => place.X) - 5; x < places.Max(static place => place.Right); x++)
        {
            for (float y = prices; y < 720; y += 5)
                Assert.True(pointers.MakeEvent(new(x, 720 - y)).Hit.Object is not null, $"{x}, {y} is open.");
        }
    }

    [Fact]
    public void CardThatRestsCountsItsSecondsAndOneThatIsTooDearDoesNot()
    {
        fight.Begin(BattleType.Plunder);
        var (riflemen, drone) = (Slots<PlayArmsSlot>()[0], Slots<PlayArmsSlot>()[2]);
        Assert.True(Battle.UseArms(0, SamplePlayer.Riflemen, OpenGround));
        fight.Town.Run(1.5f);
        drone.DoUpdateBP(0);
        Assert.Equal($"{MathF.Ceiling(riflemen.mStat!.data.useCoolTime - 1.5f)}", riflemen.Reads("txt_rest"));
        Assert.False(drone.mActivate || drone.GetUIObject("txt_rest")!.Active);
    }

    [Fact]
    public void DeckLeavesAllButTheLowestSixthOfTheScreenFree()
    {
        fight.Begin(BattleType.Plunder);
        Slots<PlayArmsSlot>()[0].Press("tgl_slot");
        fight.Town.Run(1);
        var (bottom, top) = Span(Hud.Object);
        float highest = Hud.GetUIObject("bottom")!.GetAllInChildren<Graphic>().Max(graphic => Span(graphic.Object).Top);
        Assert.InRange((highest - bottom) / (top - bottom), 0.1f, 0.17f);

        static (float Bottom, float Top) Span(SceneObject thing)
        {
            var corners = new System.Numerics.Vector3[4];
            thing.Get<UIRect>()!.GetWorldCorners(corners);
            return (corners.Min(corner => corner.Y), corners.Max(corner => corner.Y));
        }
    }

    [Fact]
    public void ClockTakesWonTimeWhenItsIconArrivesAndWarnsWhenItRunsShort()
    {
        fight.Begin(BattleType.Single, stage: 2);
        fight.Town.Run(89.3f);
        Assert.Equal(("0:30", "off"), (Hud.Reads("txt_time"), State("img_lessTime")));
        fight.Town.Run(1);
        Assert.Equal(("0:29", "on", "thirty"), (Hud.Reads("txt_time"), State("img_lessTime"), State("limitTime")));

        Battle.AddTime(OpenGround, 10);
        fight.Town.Run(0.2f);
        Assert.Equal("0:29", Hud.Reads("txt_time"));
        fight.Town.Run(0.8f);
        Assert.Equal(("0:38", "+10", "off"), (Hud.Reads("txt_time"), Hud.Reads("txt_addTime"), State("img_lessTime")));
        fight.Town.Run(10);
        Assert.Equal(("on", "silent"), (State("img_lessTime"), State("limitTime"))); // a banner comes once

        static string State(string element) => Hud.GetUIComponent<Animator>(element)!.State().Name;
    }

    [Fact]
    public void PointsOfAnEventCountWhenTheirIconArrives()
    {
        var row = new EventData
        {
            id = 7, startDate = "20000101000000", endDate = "20990101000000", hqDestroyPoint = 20, eventBuildingDestroyPoint = 5,
            eventBuildingCount = 2,
        };
        Director.userEvent.CurEventInfos.Clear();
        Director.userEvent.CurEventInfos.Add(new(row, [], null, []));
        fight.Begin(BattleType.Plunder);
        Fell(building => building.uid == Director.userEvent.EventBuildingIds[0]);
        fight.Town.Run(0.2f);
        Assert.Equal("0 / 30", Hud.Reads("objEvent"));
        fight.Town.Run(1);
        Assert.Equal("5 / 30", Hud.Reads("objEvent"));
        var report = Battle.GeneratePVEBattleInfo();
        Assert.Equal((7u, 5), (report.EVI!.Single(), report.EVP!.Single()));
    }

    static void BeginEvent()
    {
        var row = new EventData
        {
            id = 7, startDate = "20000101000000", endDate = "20990101000000", eventBuildingCountByPVE = [99],
            eventBuildingPointResource = "EventPennant",
        };
        Director.userEvent.CurEventInfos.Clear();
        Director.userEvent.CurEventInfos.Add(new(row, [], null, []));
    }

    static int Pennants() => Battle.GetProc(1).buildings.Count(building => building.Object.Find("Marker") is not null);

    [Fact]
    public void TargetsOfAnEventAreForgottenWithTheirBattle()
    {
        BeginEvent();
        fight.Begin(BattleType.Single, stage: 2, param => param.battleSession = null);
        Assert.True(Pennants() > 1);
        Battle.EndPlaying(BattleEndType.GiveUp);
        var record = Battle.WriteReplay();
        fight.AwaitResult();

        fight.Go(Scenes.Replay, new ReplaySceneParam { unofficial = true, unofficialReplayData = record });
        Assert.Equal(0, Pennants());
    }

    [Fact]
    public void FirstBattleOfAPlayerHasNoTargetsForAnEvent()
    {
        BeginEvent();
        Director.tutorial.SetServerTutorialId(0x3F);
        var enemy = EnemyHelper.Create(DataHelper.GetWorldmapData(1)!);
        Skirmish.Finish(Battle.BuildPlay(BattleType.Single, false, false, 0, enemy, 1, "key", null));
        Assert.Equal(0, Pennants());
        Battle.Release();
    }

    [Fact]
    public void ReplayPausesChangesItsPaceAndCanBeWatchedAgain()
    {
        fight.Begin(BattleType.Plunder, change: param => param.battleSession = null);
        Assert.True(Battle.UseArms(0, SamplePlayer.Riflemen, OpenGround));
        fight.Town.Run(20);
        Battle.EndPlaying(BattleEndType.GiveUp);
        var (record, taken) = (Battle.WriteReplay(), Battle.GetProc(1).pillaged[0]);
        fight.AwaitResult();

        fight.Go(Scenes.Replay, new ReplaySceneParam { unofficial = true, unofficialReplayData = record });
        fight.Town.RunUntil(() => Battle.isPlaying);
        Assert.Equal(3, Slots<ReplaySlot>().Count);
        Hud.Press("bt_pause");
        Hud.Press("bt_speed");
        int frames = Battle.frames;
        fight.Town.Run(1);
        Assert.Equal(("x2", frames), (Hud.Reads("bt_speed"), Battle.frames));
        Hud.Press("bt_pause");
        Assert.Equal(2, Battle.timeScale);

        fight.Town.RunUntil(() => Director.ui.IsShow("ui_battleReplayResult"));
        Assert.Null(Battle.replayStrayedAt);
        var result = Director.ui.GetUI("ui_battleReplayResult")!;
        Assert.Equal(TextHelper.NumberText(taken), result.Reads("txt_attackerResource0"));
        fight.Town.Run(0.5f);
        Assert.Equal("new", Disc(Hud, "txt_attackerLv"));
        Director.my!.uid = Battle.GetProc(1).uid; // the other one watches it, to whom the attacker is the enemy
        result.Press("bt_replay");
        fight.Town.RunUntil(() => Battle.isPlaying);
        Assert.Equal((1, "x1", false), (Battle.timeScale, Hud.Reads("bt_speed"), Director.cam.camLock));
        Assert.Equal("badge", Disc(Hud, "txt_attackerLv"));
        Assert.Empty(fight.Server.TakePosts());

        static string Disc(UIBase page, string level) => page.GetUIObject(level)!.Parent!.Get<Image>()!.Skin;
    }

    [Fact]
    public void CardThatStandsByItselfChoosesItsArms()
    {
        fight.Begin(BattleType.Plunder);
        var card = Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_UI, "battleSlot")!.Clone(Hud.Object);
        var (slot, stat, taught) = (card.Get<UI2D_Battle_Slot_N>()!, Battle.GetProc(0).armsStats[0]!, 0);
        slot.Initialize();
        slot.SetTutorialSlotCall(() => taught++);
        slot.Show(stat, 0);
        Assert.Equal(("3", true), (slot.Reads(), slot.GetUIObject("img_disabled")!.Active));
        card.Get<Toggle>()!.On = true;
        Battle.OnClickPos(OpenGround);
        slot.DoUpdate(0);
        Assert.Equal((1, 1, 1), (taught, stat.usedCount, slot.GetUIComponent<Image>("prog_slot")!.FillAmount));
    }

    [Fact]
    public void BattleForTheNextTierBeginsAfterItsBanner()
    {
        fight.Begin(BattleType.Ranked);
        Battle.Terminate();
        Director.ui.GetUI<UI2D_BattleMain>("ui_battle")!.Release();
        Director.PlayTask(((BattleScene)Director.FindScene(Scenes.Battle)!).RankIntro());
        fight.Town.RunUntil(() => Director.ui.IsShow("ui_battleStartMatch"));
        fight.Town.RunUntil(() => Battle.isPlaying);
        Assert.False(Director.ui.IsShow("ui_battleStartMatch"));
    }

    [Fact]
    public void MarksOfAnEventLightUpOneForEachTarget()
    {
        var colours = CV.Table;
        using var canvas = new TestCanvas();
        CV.Initialize(colours);
        var row = canvas.Show(string.Concat(Enumerable.Range(0, 5).Select(i => $"""
            <image name="clgEventPt{i}">
              <UIColorGroup>
                <lists><list graphic="clgEventPt{i}" colorKey="common_white"/></lists>
                <lists><list graphic="clgEventPt{i}" colorKey="common_red"/></lists>
              </UIColorGroup>
            </image>
            """))).Object.Add<EventIcons>();
        row.Initialize();
        row.Show([7, 8, 9]);
        row.RefreshEventPts(1);
        row.RefreshEventPts(9);
        Assert.Equal([true, false, false], row.Object.GetAllInChildren<Image>().Select(mark => mark.Colour != Colour.White));
        row.Release();
        Assert.Empty(row.Object.GetAllInChildren<Image>());
    }

    [Fact]
    public void SceneWithoutAnEnemyGivesWayToTheTown()
    {
        fight.Go(Scenes.Battle, new BattleSceneParam { battleType = BattleType.Plunder });
        Assert.Equal((Scenes.Town, true), (Director.curSceneKey, Director.town.isLoaded));
    }

    [Fact]
    public void BattleThatIsLeftInItsOpeningNeverBegins()
    {
        fight.Go(Scenes.Battle, new BattleSceneParam { battleType = BattleType.Friendly, enemy = EnemyHelper.Create("Bo") });
        Battle.onStartPlaying += () => Assert.Fail("It has begun.");
        fight.Town.Run(0.1f);
        fight.Go(Scenes.Town, null);
        fight.Town.RunUntil(() => TestTown.Scene.isRunning);
    }

    public void Dispose() => fight.Dispose();
}
