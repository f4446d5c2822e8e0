using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>The camera under a real mouse: events go in as the window would tell them.</summary>
public sealed class CameraTests : IDisposable
{
    readonly TestGame game = new(1 / 60f);
    readonly Input input;
    readonly List<string> clicks = [];

    public CameraTests()
    {
        game.Add(OrvoC.Scenes.Title);
        game.Settle();
        input = game.Stage.Parts.Get<Input>();
        Director.cam.SetTownCam(Vector3.Zero, 40, new Box(Vector3.Zero, new Vector3(40, 10, 40)));
        game.Stage.RunFrames(60); // until the first shake has died away
    }

    public void Dispose() => game.Dispose();

    static CameraManager.CameraInfo View => Director.cam.GetCurrInfo()!;

    void Do(InputKind kind, float x, float y, float wheel = 0)
    {
        input.Feed(new InputEvent(kind, new Vector2(x, y)) { Wheel = wheel });
        game.Stage.RunFrame();
    }

    [Fact]
    public void The_ground_stays_under_the_finger_and_glides_on_after_it()
    {
        Do(InputKind.PointerMoved, 640, 360);
        Do(InputKind.PointerPressed, 640, 360);
        Assert.True(Director.cam.ctrl.GetRayPos(new Vector3(640, 360, 0), out var held));
        for (int x = 640; x <= 720; x += 20)
            Do(InputKind.PointerMoved, x, 360);
        Assert.True(Director.cam.ctrl.GetRayPos(new Vector3(720, 360, 0), out var now));
        Assert.True(Vector3.Distance(held, now) < 0.1f, $"{held} became {now}");

        var released = View.ground;
        Do(InputKind.PointerReleased, 720, 360);
        game.Stage.RunFrames(10);
        float glide = Vector3.Distance(released, View.ground);
        Assert.InRange(glide, 0.5f, 20);
        game.Stage.RunFrames(200);
        var rest = View.ground;
        game.Stage.RunFrame();
        Assert.Equal(rest, View.ground);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_throw_ends_when_the_game_takes_the_camera(bool moves)
    {
        Do(InputKind.PointerPressed, 640, 360);
        for (int x = 660; x <= 760; x += 20)
            Do(InputKind.PointerMoved, x, 360);
        Do(InputKind.PointerReleased, 760, 360);
        if (moves)
        {
            Director.PlayTask(Director.cam.Translate(new Vector3(5, 0, 5), 0.2f, null));
            game.Stage.RunFrames(14);
        }
        else
        {
            Director.cam.camLock = true; // as the end of a battle does
            game.Stage.RunFrame();
            Director.cam.SetTownCam(new Vector3(5, 0, 5), 40, new Box(Vector3.Zero, new Vector3(40, 10, 40)));
        }
        game.Stage.RunFrames(30);
        Assert.Equal(new Vector3(5, 0, 5), View.ground);
    }

    [Fact]
    public void Sounds_are_heard_from_the_side_on_which_they_show()
    {
        Assert.True(Vector3.Distance(Director.cam.ctrl.TM.Right, Director.audio.listener.Object.Right) < 0.001f);
    }

    [Fact]
    public void The_view_stays_within_its_limits()
    {
        for (int pull = 0; pull < 30; pull++)
        {
            Do(InputKind.PointerPressed, 200, 360);
            for (int x = 200; x <= 1000; x += 200)
                Do(InputKind.PointerMoved, x, 360);
            Do(InputKind.PointerReleased, 1000, 360);
        }
        Assert.InRange(View.target.X, -20, 20);
        Assert.InRange(View.target.Z, -20, 20);

        for (int turn = 0; turn < 40; turn++)
            Do(InputKind.Wheel, 640, 360, wheel: -1);
        var prop = View.prop;
        Assert.Equal(prop.maxDistance + prop.dampDistance, View.distance);
        game.Stage.RunFrames(120);
        Assert.Equal(prop.maxDistance, View.distance);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(3, true)]
    [InlineData(40, false)]
    public void A_press_that_moves_is_no_click(int way, bool isClick)
    {
        var scene = new ClickScene(clicks);
        Director.AddScene(OrvoC.Scenes.Town, scene);
        Director.ChangeScene(OrvoC.Scenes.Town);
        game.Settle();
        Do(InputKind.PointerPressed, 640, 360);
        Do(InputKind.PointerMoved, 640 + way, 360);
        Do(InputKind.PointerReleased, 640 + way, 360);
        Assert.Equal(isClick ? ["ground"] : [], clicks);
    }

    sealed class ClickScene(List<string> clicks) : SceneBase
    {
        public override void OnGroundClick(Vector3 pos) => clicks.Add("ground");
    }

    [Fact]
    public void A_scripted_move_ends_where_it_should()
    {
        Director.PlayTask(Director.cam.Translate(new Vector3(10, 0, 5), 30, 0.5f, Curve.Smooth));
        Assert.True(Director.cam.translate);
        game.Stage.RunFrames(40);
        Assert.False(Director.cam.translate);
        Assert.Equal(new Vector3(10, 0, 5), View.ground);
        Assert.Equal(30, View.distance);
    }

    [Fact]
    public void A_press_does_not_pull_back_a_view_that_was_moved_out_of_its_limits()
    {
        var shore = new Vector3(25, 0, -30);
        Director.PlayTask(Director.cam.Translate(shore, 0.2f, null));
        game.Stage.RunFrames(20);
        Do(InputKind.PointerMoved, 640, 360);
        Do(InputKind.PointerPressed, 640, 360);
        Do(InputKind.PointerReleased, 640, 360);
        Assert.True(Vector3.Distance(shore, View.ground) < 0.01f, $"{View.ground}");
    }

    [Fact]
    public void A_move_that_waits_for_its_turn_keeps_the_distance_of_its_beginning()
    {
        var move = Director.cam.Translate(new Vector3(10, 0, 5), 0.2f, null);
        Director.cam.SetPosition(Vector3.Zero, 30);
        Director.PlayTask(move);
        game.Stage.RunFrames(20);
        Assert.Equal((new Vector3(10, 0, 5), 30), (View.ground, View.distance));
    }

    [Fact]
    public void A_shake_that_is_replaced_by_none_leaves_the_view_in_its_place()
    {
        Director.cam.Shake(1, 2);
        game.Stage.RunFrames(5);
        Assert.NotEqual(View.position, Director.cam.ctrl.position);
        Director.cam.Shake(1, 0);
        game.Stage.RunFrames(2);
        Assert.Equal(View.position, Director.cam.ctrl.position);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_view_moves_under_signs_but_not_under_pages(bool isSign)
    {
        var button = new SceneObject("row"); // made apart from its page, as the copies in a list are
        button.Add<UIRect>().SizeDelta = isSign ? new Vector2(10, 10) : new Vector2(400, 200);
        button.Add<Image>();
        button.Add<Button>();
        button.SetParent(isSign ? Director.canvas3D.Object : Director.canvas2DTM, keepWorldPlacement: false);
        if (isSign)
            (button.Position, button.Rotation) = (View.ground, Director.cam.ctrl.rotation);
        game.Stage.RunFrame();

        Do(InputKind.PointerMoved, 640, 360);
        Assert.Equal(button, game.Stage.Parts.Get<Pointers>().ObjectUnder());
        Do(InputKind.Wheel, 640, 360, wheel: 1);
        Assert.Equal(isSign, View.distance < 40); // rolled away, it comes nearer
        var ground = View.ground;
        Do(InputKind.PointerPressed, 640, 360);
        Do(InputKind.PointerMoved, 660, 360);
        Do(InputKind.PointerMoved, 700, 360);
        Do(InputKind.PointerReleased, 700, 360);
        Assert.Equal(isSign, View.ground != ground);
    }

    [Fact]
    public void The_wheel_zooms_only_where_no_page_lies()
    {
        var page = new SceneObject("page", Director.canvas2DTM) { Layer = Layers.UI };
        page.Add<UIRect>().SizeDelta = new Vector2(200, 200);
        page.Add<Image>();
        game.Stage.RunFrame();
        Do(InputKind.PointerMoved, 640, 360);
        Do(InputKind.Wheel, 640, 360, wheel: 1);
        Assert.Equal(40, View.distance);
        Do(InputKind.Wheel, 100, 100, wheel: 1);
        Assert.InRange(View.distance, 1, 39); // rolled away, it comes nearer
    }

    [Fact]
    public void The_wheel_does_not_throw_the_view()
    {
        Do(InputKind.PointerMoved, 1000, 100);
        Do(InputKind.Wheel, 1000, 100, wheel: -1);
        var ground = View.ground;
        game.Stage.RunFrames(10);
        Assert.Equal(ground, View.ground);
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    public void The_wheel_holds_the_ground_under_the_pointer_also_at_the_end_of_its_range(int turn)
    {
        Do(InputKind.PointerMoved, 760, 300);
        Assert.True(Director.cam.ctrl.GetRayPos(new Vector3(760, 420, 0), out var held));
        for (int i = 0; i < 40; i++)
        {
            Do(InputKind.Wheel, 760, 300, turn);
            game.Stage.RunFrames(i % 8);
        }
        game.Stage.RunFrames(120);
        Assert.True(Director.cam.ctrl.GetRayPos(new Vector3(760, 420, 0), out var now));
        Assert.True(Vector3.Distance(held, now) < 0.1f, $"{held} became {now}");
    }

    [Fact]
    public void A_chosen_thing_is_dragged_in_place_of_the_view()
    {
        var thing = new Block();
        thing.Object.Position = View.ground;
        game.Stage.RunFrame();
        Director.selection = thing.Object.Get<Block.Handle>();
        var ground = View.ground;
        Do(InputKind.PointerPressed, 640, 360);
        Do(InputKind.PointerMoved, 700, 360);
        Do(InputKind.PointerMoved, 760, 360);
        Assert.True(Director.IsDragging(Director.selection!));
        Assert.Equal(ground, View.ground);
        Do(InputKind.PointerReleased, 760, 360);
        Assert.False(Director.IsDragging(Director.selection!));
    }

    /// <summary>A thing that can be chosen and dragged, as buildings are.</summary>
    sealed class Block
    {
        public SceneObject Object { get; } = new("block");

        public Block()
        {
            Object.Add(new BoxCollider { Size = new Vector3(4) });
            Object.Add<Handle>();
        }

        public sealed class Handle : Component, ISelectableObject, IPointerDown, IDrag
        {
            public bool isDragable => true;
            public void OnSelected() { }
            public void OnDeselect() { }
            public bool IsEqual(SceneObject go) => go == Object;
            public SceneObject GetSceneObject() => Object;
            public void OnPointerDown(PointerEvent e) => e.Selected = Object;
            public void OnBeginDrag(PointerEvent e) => Director.OnBeginDragObject(this, GetType(), new Vector3(e.Position, 0));
            public void OnDrag(PointerEvent e) => Director.OnDragObject(this, GetType(), new Vector3(e.Position, 0));
            public void OnEndDrag(PointerEvent e) => Director.OnEndDragObject(this, GetType(), new Vector3(e.Position, 0));
        }
    }
}
