using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// One animated property of a part, such as its position or alpha. The animation is relative to the rest value; when code or a
/// layout changes the property meanwhile, that becomes the new rest value.
/// </summary>
sealed class MovedPart
{
    const float Unchanged = 0.005f; // rounding changes a place by less while the window is resized

    readonly MotionPart part;
    readonly SceneObject? target;
    readonly CanvasGroup? group;
    readonly Graphic? graphic;
    Vector4 written;
    Vector4 shown;
    Vector4 before;

    public MovedPart(MotionTarget moved, SceneObject root)
    {
        part = moved.Part;
        target = moved.Path == "" ? root : root.Get<Scope>()?.Find<SceneObject>(moved.Path) ?? root.Find(moved.Path);
        if (target is null)
            return;
        if (part is MotionPart.Alpha or MotionPart.Pointers)
            group = target.Get<CanvasGroup>() ?? target.Add<CanvasGroup>();
        if (part == MotionPart.Colour)
            graphic = target.Get<Graphic>();
    }

    /// <summary>Whether the property differs from its rest value now.</summary>
    public bool IsMoved { get; private set; }

    /// <summary>The property's value without the animation.</summary>
    public Vector4 Rest { get; private set; }

    /// <summary>The animation value that leaves the property at its rest value.</summary>
    Vector4 Neutral => part switch
    {
        MotionPart.Place or MotionPart.Turn or MotionPart.Size => Vector4.Zero,
        MotionPart.Scale => Vector4.One,
        _ => IsMoved ? Rest : Read(),
    };

    /// <summary>Sets the rest value, for a copy of an object that was in motion when it was copied.</summary>
    public void InheritRest(Vector4 known)
    {
        if (!target.Exists())
            return;
        Rest = known;
        IsMoved = true;
        written = Read();
        Release();
    }

    /// <summary>Stores the current value, for curves that start from there.</summary>
    public void Remember()
    {
        if (target.Exists())
            before = IsMoved ? shown : Neutral;
    }

    public void Show(MotionCurve curve, float time)
    {
        if (target.Exists())
            Write(curve.At(time, before, Neutral));
    }

    /// <summary>Restores the rest value.</summary>
    public void Release()
    {
        if (!IsMoved || !target.Exists())
            return;
        Write(Neutral);
        IsMoved = false;
    }

    void Write(Vector4 change)
    {
        var found = Read();
        if (!IsMoved || Differs(found, written))
            Rest = found;
        IsMoved = true;
        shown = change;
        var wanted = part switch
        {
            MotionPart.Place or MotionPart.Size => Rest + change,
            MotionPart.Turn => change == Vector4.Zero ? Rest : Turned(Rest, change), // exactly, so that no error adds up
            MotionPart.Scale => Rest * change,
            _ => change,
        };
        if (wanted != found)
            Put(wanted);
        written = Read();
    }

    static bool Differs(Vector4 a, Vector4 b)
    {
        var apart = Vector4.Abs(a - b);
        return MathF.Max(MathF.Max(apart.X, apart.Y), MathF.Max(apart.Z, apart.W)) > Unchanged;
    }

    static Vector4 Turned(Vector4 rest, Vector4 degrees)
    {
        var turned = SimMath.Multiply(
            new Quaternion(rest.X, rest.Y, rest.Z, rest.W), Angles.Rotation(degrees.X, degrees.Y, degrees.Z));
        return new Vector4(turned.X, turned.Y, turned.Z, turned.W);
    }

    Vector4 Read()
    {
        switch (part)
        {
            case MotionPart.Place when target!.Rect is { } rect:
                return new Vector4(rect.AnchoredPosition, target.LocalPosition.Z, 0);
            case MotionPart.Place:
                return new Vector4(target!.LocalPosition, 0);
            case MotionPart.Scale:
                return new Vector4(target!.LocalScale, 0);
            case MotionPart.Turn:
                var turn = target!.LocalRotation;
                return new Vector4(turn.X, turn.Y, turn.Z, turn.W);
            case MotionPart.Size:
                return new Vector4(target!.Rect?.SizeDelta ?? default, 0, 0);
            case MotionPart.Alpha:
                return new Vector4(group!.Alpha, 0, 0, 0);
            case MotionPart.Pointers:
                return new Vector4(group!.BlocksPointers ? 1 : 0, 0, 0, 0);
            case MotionPart.Colour:
                return (graphic?.Colour ?? Colour.White).Parts;
            default:
                return new Vector4(target!.Active ? 1 : 0, 0, 0, 0);
        }
    }

    void Put(Vector4 value)
    {
        switch (part)
        {
            case MotionPart.Place when target!.Rect is { } rect:
                rect.AnchoredPosition = new Vector2(value.X, value.Y);
                break;
            case MotionPart.Place:
                target!.LocalPosition = new Vector3(value.X, value.Y, value.Z);
                break;
            case MotionPart.Scale:
                target!.LocalScale = new Vector3(value.X, value.Y, value.Z);
                break;
            case MotionPart.Turn:
                target!.LocalRotation = new Quaternion(value.X, value.Y, value.Z, value.W);
                break;
            case MotionPart.Size when target!.Rect is { } rect:
                rect.SizeDelta = new Vector2(value.X, value.Y);
                break;
            case MotionPart.Alpha:
                group!.Alpha = value.X;
                break;
            case MotionPart.Pointers:
                group!.BlocksPointers = value.X != 0;
                break;
            case MotionPart.Colour when graphic is not null:
                graphic.Colour = Colour.FromParts(value);
                break;
            case MotionPart.Active:
                target!.SetActive(value.X != 0);
                break;
        }
    }
}
