using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Receives presses on the box collider of its interface element, even if other graphics cover it or let pointers through.
/// </summary>
public interface IArea
{
    void OnAreaPressed(PointerEvent e);

    /// <summary>Called when the pointer is released over the area that was pressed.</summary>
    void OnAreaReleased(PointerEvent e);
}

/// <summary>Tracks the <see cref="IArea"/> components on which a pointer was pressed.</summary>
sealed class Areas
{
    readonly Stage stage = Stage.Current;
    readonly List<BoxCollider> pressed = [];

    public void Press(PointerEvent e)
    {
        pressed.Clear();
        foreach (var collider in stage.Colliders.All)
        {
            if (collider.Object.Rect is not null && collider.Object.Get<IArea>() is not null && Contains(collider, e))
                pressed.Add(collider);
        }
        foreach (var collider in pressed.ToArray())
            Tell(collider, e, static (area, told) => area.OnAreaPressed(told));
    }

    public void Release(PointerEvent e)
    {
        foreach (var collider in pressed.ToArray())
        {
            if (collider.IsOn && Contains(collider, e))
                Tell(collider, e, static (area, told) => area.OnAreaReleased(told));
        }
        pressed.Clear();
    }

    static bool Contains(BoxCollider collider, PointerEvent e)
    {
        if (Canvas.Above(collider.Object) is not { IsOn: true })
            return false;
        var way = Vector2.Abs(e.On(collider.Object.Rect!) - new Vector2(collider.Center.X, collider.Center.Y));
        return way.X <= collider.Size.X / 2 && way.Y <= collider.Size.Y / 2;
    }

    void Tell(BoxCollider collider, PointerEvent e, Action<IArea, PointerEvent> call)
    {
        try
        {
            if (collider.Object.Get<IArea>() is { } area)
                call(area, e);
        }
        catch (Exception exception)
        {
            stage.Log.Fault($"{collider.Object.Path} (area)", exception);
        }
    }
}
