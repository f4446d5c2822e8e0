using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

public sealed class ChartTests : IDisposable
{
    TestTown town = null!;

    static WorldSupervisor Chart => Director.worldSupervisor;
    static WorldScene Sea => (WorldScene)Director.FindScene(OrvoC.Scenes.World)!;
    static UIBase Page => Director.ui.GetUI("ui_worldMap")!;
    static float Angle => Chart.world!.WorldMapRotationX;

    public void Dispose() => town.Dispose();

    /// <param name="records">Stages with their stars, such as "1:3 2:0".</param>
    /// <param name="change">Changes the login answer.</param>
    void SetOut(string records, Action<Packet.Account.AnsUserInfo>? change = null)
    {
        town = new TestTown(change: ans =>
        {
            ans.stages =
            [
                .. records.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(record => record.Split(':'))
                    .Select(pair => new Net.Struct.WorldMapStage { vidx = uint.Parse(pair[0]), star = int.Parse(pair[1]) }),
            ];
            change?.Invoke(ans);
        });
        town.Game.Add(OrvoC.Scenes.Battle);
        Go(OrvoC.Scenes.World);
    }

    void Go(OrvoC.Scenes scene, bool release = false, SceneParam? param = null)
    {
        Director.ChangeScene(scene, release, param);
        town.RunUntil(() => Director.curSceneKey == scene && !Director.sceneChanging);
    }

    /// <summary>Comes back from a battle, without having fought it.</summary>
    void ComeBack(uint stage, int stars, OrvoC.PveNextState next = OrvoC.PveNextState.WorldMap)
    {
        Go(OrvoC.Scenes.Battle, release: true);
        if (My.FindStageInfo(stage) is null)
            My.worldStages.Add(new WorldStageInfo { dataID = stage });
        My.FindStageInfo(stage)!.bestStar = stars;
        typeof(BattleSupervisor).GetProperty(nameof(BattleSupervisor.lastPVEBattleResult))!
            .SetValue(Director.battle, new BattleResult { battleType = OrvoC.BattleType.Single, stageID = stage });
        Go(OrvoC.Scenes.World, release: true, new WorldSceneParam { rematchType = OrvoC.BattleType.Single, nextState = next });
    }

    /// <summary>The labels of some stages: the stars of those that are open, and # for a lock.</summary>
    static string Labels(params uint[] ids) => string.Concat(
        ids.Select(id => Sea.FindWorldMap3DUI(id) is not { } label ? "-" : label.openStage ? $"{label.starPoint}" : "#"));

    void Point(InputKind kind, Vector2 place)
    {
        town.Game.Stage.Parts.Get<Input>().Feed(new InputEvent(kind, place));
        town.Game.Stage.RunFrame();
    }

    [Fact]
    public void Only_won_islands_fly_the_own_colour_also_when_their_models_are_used_again()
    {
        SetOut("1:3 2:1");
        Chart.TurnTo(60); // islands 1 and 2 go back to their pool, and come out as later ones
        Assert.Equal("", Amber());
        Chart.TurnTo(0);
        Assert.Equal("1 2", Amber());

        static string Amber() => string.Join(' ', Chart.world!.StageTM.GetAllInChildren<WorldStage>()
            .Where(stage => stage.Object.GetInChildren<MeshRenderer>()!.SideColour == MeshRenderer.Amber)
            .Select(stage => stage.dataID).Order());
    }

    [Theory]
    [InlineData("", "", 1)]
    [InlineData("1:0", "1", 1)]
    [InlineData("2:3 1:1", "1 2 61", 3)]
    [InlineData("1:1 2:1 3:1 61:2", "1 2 3 61 62 121", 5)]
    [InlineData("1:1 2:0 61:2", "1 2 61 121", 2)]
    public void Victories_open_the_same_stages_of_the_harder_levels(string records, string after, uint active)
    {
        SetOut(records);
        Chart.WorldMapNextLevelStageOpenCheck(); // adds nothing twice
        Assert.Equal((after, active), (string.Join(' ', My.worldStages.Select(stage => stage.dataID)), Chart.activateStageID));
        Assert.Equal(Chart.AngleOf(active), Angle);
    }

    [Fact]
    public void A_first_victory_turns_on_opens_what_follows_and_only_then_offers_it()
    {
        SetOut("1:3 2:1");
        ComeBack(3, 2, OrvoC.PveNextState.NextStage);
        Director.ui.Announce(Announcement.Season, () => Director.ui.Show("ui_credit")); // must not get in its way
        Assert.True(Sea.stageOpenProceed);
        Assert.Equal("12###", Labels(2, 3, 4, 5, 6));
        town.RunUntil(() => !Chart.isWorldRotationAni);
        Assert.Equal(("200#", Chart.AngleOf(4), false), (Labels(3, 4, 5, 6), Angle, Director.ui.hasPopup));
        town.Run(1);
        Assert.Contains("Copper Beach", Director.ui.GetUI("ui_match")!.Reads());

        ComeBack(3, 3);
        Assert.Equal((false, Chart.AngleOf(5)), (Sea.stageOpenProceed, Angle));
        Assert.Equal((3, 7), (My.FindStageInfo(3)!.checkedStar, Chart.totalStarPoint[0]));
        ComeBack(60, 1);
        Assert.False(Sea.stageOpenProceed);
    }

    [Fact]
    public void An_island_with_two_ways_to_it_opens_once()
    {
        SetOut("1:3 2:1 3:1");
        ComeBack(4, 1);
        Assert.Equal((true, "#"), (Sea.stageOpenProceed, Labels(6)));
        town.RunUntil(() => !Chart.isWorldRotationAni);
        ComeBack(5, 1);
        Assert.Equal((false, "0", Chart.AngleOf(6)), (Sea.stageOpenProceed, Labels(6), Angle));
    }

    [Fact]
    public void Only_what_is_near_exists_and_turning_makes_nothing_new()
    {
        SetOut("");
        Chart.TurnTo(Chart.AngleOf(6) - 54);
        Assert.Equal("#-", Labels(5, 6));
        Chart.TurnTo(Chart.AngleOf(6) - 53.9f);
        Assert.Equal("0#", Labels(1, 6));

        Assert.Equal(Sail(), Sail());

        int Sail()
        {
            ComeBack(1, stars: 0);
            for (int angle = 0; angle <= Chart.AngleOf(60); angle++)
            {
                Chart.TurnTo(angle);
                Assert.InRange(Chart.world!.StageTM.Children.Count, 2, 6);
            }
            return town.Game.Stage.Roots.Sum(root => root.GetAllInChildren<ObjectPoolComponent>(inactiveToo: true).Count);
        }
    }

    [Theory]
    [InlineData(1, 0, 0, true)]
    [InlineData(40, 0, 3, false)]
    [InlineData(5, 0, 25, false)]
    [InlineData(8, 2, 0, false)]
    public void An_island_follows_the_finger_and_only_a_tap_opens_it(int frames, float aside, float step, bool opens)
    {
        SetOut("");
        var start = Under();
        var place = start;
        Point(InputKind.PointerMoved, place);
        Point(InputKind.PointerPressed, place);
        for (int i = 0; i < frames; i++)
            Point(InputKind.PointerMoved, place += new Vector2(aside, step));
        Assert.Equal(frames * step, Under().Y - start.Y, tolerance: 0.25 * frames * step + 1);
        Point(InputKind.PointerReleased, place);
        Assert.Equal(opens, Director.ui.IsShow("ui_match"));

        static Vector2 Under()
        {
            var point = Director.cam.ctrl.main.WorldToScreenPoint(Sea.FindWorldMap3DUI(1)!.iconPosition);
            return new(point.X, Device.ScreenSize.Y - point.Y);
        }
    }

    [Theory]
    [InlineData(0.5f, 0.5f, true)] // the island
    [InlineData(0.5f, 0.1f, true)] // its name
    [InlineData(0.02f, 0.98f, false)] // the sea beside it
    [InlineData(0.02f, 0.3f, false)]
    public void A_click_opens_an_island_only_where_it_or_its_label_is_seen(float x, float y, bool opens)
    {
        SetOut("");
        var body = Sea.FindWorldMap3DUI(1)!.GetUIObject("body")!;
        var corner = body.Get<UIRect>()!.Rect.Min;
        var there = body.ToWorld(new Vector3(corner + body.Get<UIRect>()!.Rect.Size * new Vector2(x, y), 0));
        var place = Director.cam.ctrl.main.WorldToScreenPoint(there).AsVector2();
        foreach (var kind in (InputKind[])[InputKind.PointerMoved, InputKind.PointerPressed, InputKind.PointerReleased])
            Point(kind, place with { Y = Device.ScreenSize.Y - place.Y });
        Assert.Equal(opens, Director.ui.IsShow("ui_match"));
    }

    [Fact]
    public void The_wheel_turns_it_and_it_swings_back_from_beyond_its_end()
    {
        SetOut("1:1");
        float least = Angle;
        for (int i = 0; i < 4; i++)
            town.Game.Stage.Parts.Get<Input>().Feed(new InputEvent(InputKind.Wheel, new(640, 650)) { Wheel = -1 });
        for (int i = 0; i < 100; i++, town.Run(0.05f))
            least = float.Min(least, Angle);
        Assert.InRange(least, -5, 0);
        Assert.InRange(Angle, 0, 6);
    }

    [Fact]
    public void A_swing_ends_when_the_chart_is_turned_to_an_island()
    {
        SetOut("1:1");
        Point(InputKind.PointerMoved, new(640, 650));
        town.Game.Stage.Parts.Get<Input>().Feed(new InputEvent(InputKind.Wheel, new(640, 650)) { Wheel = 4 });
        town.Run(0.1f);
        Chart.WorldMapRotationX(2);
        town.Run(1);
        Assert.Equal(Chart.AngleOf(2), Angle);
    }

    [Fact]
    public void A_reward_is_booked_for_its_own_level_whatever_is_on_show_by_then()
    {
        SetOut("1:3 2:3 3:3 4:1", ans => ans.quests = [2, 3, 10, 11, 12, 13, 14]);
        Assert.StartsWith("10/10|10|Take", Page.Reads());
        Page.Press("_btnReward");
        Assert.Equal(1, Assert.IsType<Packet.WorldMap.ReqQuest>(town.TakeSent()[^1]).QIDX);
        ShowLevel(1);
        town.Line.Answer(new Packet.WorldMap.AnsQuest { qidx = 1, reward = new(cash: 10) });
        Assert.StartsWith("0/10|15|Take", Page.Reads());
        Assert.Equal((210, "0#"), (My.GetCash(), Labels(61, 62)));
        ShowLevel(0);
        Assert.StartsWith("10|All gifts", Page.Reads());

        void ShowLevel(int level)
        {
            Page.Object.GetAllInChildren<UI2D_WorldMapLevel>()[level].Object.GetInChildren<Button>()!.Clicked!();
            town.Run(1.2f);
        }
    }

    [Fact]
    public void News_from_home_are_told_once()
    {
        SetOut("", ans => ans.buildings[0].upgrade = (int)NetTimer.Now);
        var alarm = Director.ui.GetUI("ui_induceAlram")!;
        alarm.Hide();
        alarm.Show();
        Assert.Equal("", alarm.Reads());
        town.Skip(TownRules.NextData(My.buildings[0])!.buildTime + 1);
        Assert.Equal(LocalHelper.GetText("UI_INDUCE_ALARM_BUILDING"), alarm.Reads());
        town.Run(2.5f);

        Assert.Equal(LocalHelper.GetText("UI_INDUCE_ALARM_ACHIEVEMENT"), AfterBattle(claimable: 1));
        Assert.Equal("", AfterBattle(claimable: 1));
        Assert.Equal("", AfterBattle(claimable: 0)); // taken in the town

        string AfterBattle(int claimable)
        {
            town.Run(2.5f);
            My.OnAchievement_Update(claimable);
            Director.battle.CallBattleResultEndEvent(true);
            return alarm.Reads();
        }
    }
}
