using System.Numerics;

namespace Orvo.Runtime.Tests;

/// <summary>A screen of 1280 x 720 with plain elements on it, and a person at the mouse.</summary>
sealed class Panel : IDisposable
{
    public Stage Stage { get; } = new();
    public SceneObject Root { get; }
    public Input Input { get; }
    public Pointers Pointers => Stage.Parts.Get<Pointers>();

    public Panel()
    {
        Input = Stage.Parts.Get<Input>();
        Root = new SceneObject("canvas");
        Root.Add<UIRect>().SizeDelta = new Vector2(1280, 720);
        Root.Add<Canvas>();
    }

    /// <summary>Adds an element by its lower left corner in the parent and its size, with a graphic that pointers find.</summary>
    public SceneObject Add(string name, float x, float y, float width, float height, SceneObject? parent = null)
    {
        var made = new SceneObject(name, parent ?? Root);
        var rect = made.Add<UIRect>();
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.Zero;
        rect.SizeDelta = new Vector2(width, height);
        rect.AnchoredPosition = new Vector2(x, y);
        made.Add<Plate>();
        return made;
    }

    /// <summary>Feeds an input event at a point, counted from the lower left; the next frame handles it.</summary>
    public void Feed(InputKind kind, float x = 0, float y = 0, long pointer = 0, float wheel = 0) =>
        Input.Feed(new InputEvent(kind, new Vector2(x, 720 - y)) { Pointer = pointer, Wheel = wheel });

    public void Click(float x, float y)
    {
        Feed(InputKind.PointerMoved, x, y);
        Feed(InputKind.PointerPressed, x, y);
        Feed(InputKind.PointerReleased, x, y);
        Stage.RunFrame();
    }

    public void Dispose() => Stage.Dispose();

    sealed class Plate : Graphic;
}
