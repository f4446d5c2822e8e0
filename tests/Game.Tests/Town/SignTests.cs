using System.Numerics;
using Orvo.Runtime;
using static Orvo.Fixtures.SamplePlayer;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

public class SignTests
{
    sealed class Spot(Vector3 place) : IAnchorObject
    {
        public Vector3 anchorPos { get; set; } = place;
    }

    static T Spawn<T>(string page) where T : UI3DBase => Director.ui.GetUI<T>(page)!.Spawn(Director.canvas3DTM);

    static T Part<T>(UIBase sign, string name) where T : class => sign.GetUIComponent<T>(name)!;

    static UI3D_BuildTime TimerAt(TagAnchor anchor, long start, long duration)
    {
        var timer = Spawn<UI3D_BuildTime>("ui_3buildTime");
        timer.Begin(start, duration);
        anchor.AddTag(TagAnchor._TIMER_, timer);
        return timer;
    }

    [Fact]
    public void Timer_counts_down_to_the_free_minutes_and_stops()
    {
        using var town = new TestTown();
        var timer = TimerAt(Town.tagAnchors.GetAnchor(new Spot(default))!, NetTimer.Now - 100, 1000);
        Assert.Equal(("15m 0s", 0.1f), Shown());
        timer.ChangeStartTime(NetTimer.Now - 699);
        Assert.Equal(("5m 1s", 0.699f), Shown());
        timer.ChangeStartTime(NetTimer.Now - 700);
        Assert.Equal(("Free", 0.7f), Shown());
        town.Skip(400);
        Assert.Equal(("Free", 1f), Shown());

        (string, float) Shown() => (Part<Text>(timer, "_txtTime").Value, Part<Slider>(timer, "_progressBar").Fraction);
    }

    [Fact]
    public void Signs_that_wait_for_a_use_open_and_show_what_they_are_given()
    {
        using var town = new TestTown();
        var (cost, chest) = (Make<UI3D_ObstacleCost>("ui_3obstacleCost"), Make<UI3D_BalloonFreechest>("ui_3balloonFreechest"));
        var (arrow, place) = (Make<UI3D_TutoralArrow>("ui_3tutoralArrow"), Make<UI3D_TutoralBalloon>("ui_3tutoralBalloon"));
        var words = Make<UI3D_BalloonDialogue>("ui_3balloonDialogue");
        int taps = 0;
        cost.sectionObject = Town.map.sectionObjects.Values.First();
        cost.Show();
        chest.Show(Building(HQ).actor, () => taps++);
        chest.UpdateState(acquirable: true);
        arrow.Show(7);
        place.Initialize(Vector3.One, DEFENSE_TYPE.GUN);
        place.Show();
        words.Show("Ahoy");
        town.Run(1);
        Part<Button>(chest, "bt_bg").Clicked!();
        Assert.Equal(
            ($"{cost.sectionObject.data!.requiredRestoreAmount}", "Ahoy", 1),
            (Part<Text>(cost, "txt_cost").Value, Part<Text>(words, "_text").Value, taps));
        Assert.Equal(arrow.Object.LocalRotation, place.Object.LocalRotation);
        Assert.NotEqual(Quaternion.Identity, arrow.Object.LocalRotation);

        static T Make<T>(string template) where T : UI3DBase
        {
            var sign = Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_UI, template)!
                .Clone(Director.canvas3DTM).Get<T>()!;
            sign.Initialize();
            return sign;
        }
    }

    [Fact]
    public void Signs_of_a_step_stack_and_nearer_anchors_lie_over_farther_ones()
    {
        using var town = new TestTown();
        var (one, other) = (new Spot(Building(HQ).actor.position), new Spot(Building(HQ).actor.position + new Vector3(5, 0, 5)));
        var (near, far) = (Town.tagAnchors.GetAnchor(one)!, Town.tagAnchors.GetAnchor(other)!);
        var (upper, lower) = (TimerAt(near, 1, 1), TimerAt(near, 1, 1));
        upper.uiStep = 1;
        near.RefreshUI();
        town.Run();
        Assert.Equal((0, lower.bound.Height + 1), (lower.RTM.AnchoredPosition.Y, upper.RTM.AnchoredPosition.Y));
        Assert.True(near.Object.SiblingIndex > far.Object.SiblingIndex);
        other.anchorPos -= new Vector3(10, 0, 10);
        town.Run();
        Assert.True(near.Object.SiblingIndex < far.Object.SiblingIndex);
    }

    [Fact]
    public void Emptied_anchor_goes_unless_it_is_asked_for_in_time()
    {
        using var town = new TestTown();
        var spot = new Spot(default);
        var anchor = Town.tagAnchors.GetAnchor(spot)!;
        anchor.RemoveTag(TagAnchor._TIMER_, TimerAt(anchor, 1, 1), Director.canvas3DTM);
        Assert.Same(anchor, Town.tagAnchors.GetAnchor(spot));
        town.Run();
        Assert.True(anchor.Object.IsActiveInHierarchy);
        anchor.RemoveTag(TagAnchor._TIMER_, TimerAt(anchor, 1, 1), Director.canvas3DTM);
        town.Run();
        Assert.False(anchor.Object.IsActiveInHierarchy);
    }

    [Fact]
    public void Sign_goes_back_to_its_pool_when_it_has_closed()
    {
        using var town = new TestTown();
        var template = Director.ui.GetUI<UI3D_BuildTime>("ui_3buildTime")!;
        var timer = Spawn<UI3D_BuildTime>("ui_3buildTime");
        timer.Begin(1, 1);
        town.Run(0.5f);
        timer.HideAndDespawn();
        town.Run(0.05f);
        Assert.Equal((1, false), (template.CountActive(), timer.interactable));
        town.Run(0.3f);
        Assert.Equal(0, template.CountActive());
    }

    [Theory]
    [InlineData(1, null)]
    [InlineData(0.41f, "gauge_own")]
    [InlineData(0.4f, "gauge_low")]
    [InlineData(0, null)]
    public void Gauge_shows_only_those_who_are_hurt(float share, string? colour)
    {
        using var town = new TestTown(1);
        var hq = Building(HQ).actor;
        var gauge = Spawn<UI3D_BattleGauge>("ui_3battle");
        gauge.InitShow(hq.actRef);
        hq.SetHP(MathF.Round(hq.maxHP * share), bySelf: true);
        var bar = Part<Image>(gauge, "_hpProg");
        Assert.Equal(colour is not null, bar.Object.IsActiveInHierarchy);
        if (colour is not null)
            Assert.Equal((share, ColorTable.inst![colour]), (bar.FillAmount, bar.Colour));
    }

    [Fact]
    public void Building_in_hand_is_drawn_in_front_and_warns_until_it_is_let_go()
    {
        using var town = new TestTown();
        var mill = Building(GoldMill).actor;
        Director.selection = mill;
        Drag(mill, Building(HQ).actor.centerPoint);
        Assert.True(mill.modelColorFn!.isWarning);
        Assert.NotEmpty(mill.GetSolidMeshes());
        Assert.All(mill.GetSolidMeshes(), mesh => Assert.True(mesh.IsInFront));

        Director.selection = null;
        Assert.False(mill.modelColorFn.isWarning);
        Assert.All(mill.GetSolidMeshes(), mesh => Assert.False(mesh.IsInFront));
    }

    [Fact]
    public void Balloon_of_the_armory_shows_new_arms_in_turn()
    {
        using var town = new TestTown(1);
        string[] arms = [.. Town.armsInfos.Values.Where(info => info.isNeverSeen).Select(info => info.curData.sid!)];
        var icon = ObjectHelper.FindAllActive<UI3D_BalloonNew_ArmsItem>().Single().Object.GetInChildren<IconSet>()!;
        town.RunUntil(() => icon.iconKey == arms[0]);
        foreach (string next in arms.Skip(1).Append(arms[0]))
        {
            string before = icon.iconKey;
            town.RunUntil(() => icon.iconKey != before);
            Assert.Equal(next, icon.iconKey);
        }
    }

    [Fact]
    public void A_click_on_a_timer_chooses_its_building()
    {
        using var town = new TestTown();
        var mill = Building(GoldMill).actor;
        var timer = TimerAt(Town.tagAnchors.GetAnchor(mill)!, 1, 1);
        Part<Button>(timer, "_btn").Clicked!();
        Assert.True(Director.IsSelected(mill));
    }

    [Theory]
    [InlineData(0, "bd/harv")]
    [InlineData(60, "")]
    public void A_pan_that_begins_on_a_balloon_does_not_harvest(float way, string sent)
    {
        using var town = new TestTown();
        town.Skip(3600);
        Director.cam.GetCurrInfo()!.target = Building(GoldMill).actor.TM.Position;
        town.Run(1);
        var balloon = Town.tagAnchors.GetAnchor(Building(GoldMill).actor)!.Object.GetInChildren<UI3D_BalloonResource>()!;
        var button = Part<Button>(balloon, "_btn").Object;
        var place = Director.cam.ctrl.main.WorldToScreenPoint(button.ToWorld(new Vector3(button.Get<UIRect>()!.Rect.Center, 0)));
        var before = Director.cam.ctrl.position;
        town.TakeSent();
        Feed(InputKind.PointerMoved);
        Feed(InputKind.PointerPressed);
        for (int i = 0; i < 4; i++)
        {
            place.X += way / 4;
            Feed(InputKind.PointerMoved);
        }
        Feed(InputKind.PointerReleased);
        Assert.Equal((sent, way > 0), (town.TakePaths(), Director.cam.ctrl.position != before));

        void Feed(InputKind kind)
        {
            town.Game.Stage.Parts.Get<Input>().Feed(new InputEvent(kind, new Vector2(place.X, Device.ScreenSize.Y - place.Y)));
            town.Run();
        }
    }
}
