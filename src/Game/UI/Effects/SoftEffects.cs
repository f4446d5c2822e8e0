using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Enlarges each letter's quad without stretching the letter, so that the shader has room for a shadow or a glow. The vertices
/// carry the letter's rectangle in the atlas, outside of which the shader must not sample.
/// </summary>
public abstract class TextGrowth(float size, Colour color) : UIVertexEffect
{
    [Setting] public float size = size;
    [Setting] public Colour color = color;

    /// <summary>Lets a subclass pass more data to the shader in a vertex. The growth is in fractions of the atlas.</summary>
    protected virtual void Mark(ref UIVertex vertex, Vector2 growth) { }

    public override void Modify(Span<UIVertex> vertices)
    {
        for (int i = 0; i + 3 <= vertices.Length; i += 3)
            Grow(vertices.Slice(i, 3));
    }

    void Grow(Span<UIVertex> corners)
    {
        var (p0, p1, p2) = (corners[0].Position.AsVector2(), corners[1].Position.AsVector2(), corners[2].Position.AsVector2());
        var (t0, t1, t2) = (corners[0].Uv0, corners[1].Uv0, corners[2].Uv0);
        var (across, up) = ((Edge: p1 - p0, Uv: t1 - t0), (Edge: p2 - p1, Uv: t2 - t1));
        if (across.Edge == default || up.Edge == default)
            return;
        if (MathF.Abs(across.Edge.X) / across.Edge.Length() <= MathF.Abs(up.Edge.X) / up.Edge.Length())
            (across, up) = (up, across);
        var uvToRight = across.Uv / across.Edge.Length() * (across.Edge.X > 0 ? 1 : -1);
        var uvUpwards = up.Uv / up.Edge.Length() * (up.Edge.Y > 0 ? 1 : -1);
        var (low, high) = (Vector2.Min(t0, Vector2.Min(t1, t2)), Vector2.Max(t0, Vector2.Max(t1, t2)));
        var middle = (Vector2.Min(p0, Vector2.Min(p1, p2)) + Vector2.Max(p0, Vector2.Max(p1, p2))) / 2;
        foreach (ref var corner in corners)
        {
            float dx = corner.Position.X > middle.X ? size : -size, dy = corner.Position.Y > middle.Y ? size : -size;
            var growth = uvToRight * dx + uvUpwards * dy;
            corner.Position = new Vector3(corner.Position.X + dx, corner.Position.Y + dy, color.A);
            corner.Uv0 += growth;
            corner.Tangent = new Vector4(low, high.X, high.Y);
            Mark(ref corner, Vector2.Abs(growth));
        }
    }
}

/// <summary>A soft shadow below a text.</summary>
public sealed class TextDropShadow() : TextGrowth(1.5f, Colour.Black)
{
    [Setting] public Vector2 offset = new(1, -1);
    UIMaterial? mMaterial;

    protected override void OnWake()
    {
        InitComponent();
        SetProperty();
    }

    public void InitComponent() => Object.Get<Text>()?.Material = mMaterial ??= new UIMaterial(Tone.TextShadow);

    public void SetProperty()
    {
        mMaterial?.Set("_Size", size);
        mMaterial?.Set("_Color", color);
        mMaterial?.Set("_Offset", new Vector4(offset, 0, 0));
    }
}

/// <summary>A glow around a text. Its colour is stored in the vertices, so all such texts share one material.</summary>
public sealed class TextFastGlow() : TextGrowth(3, Colour.Clear)
{
    sealed class Shared
    {
        public readonly UIMaterial Material = new(Tone.TextGlow);
    }

    protected override void OnWake() => Object.Get<Text>()?.Material = Stage.Parts.Get<Shared>().Material;

    protected override void Mark(ref UIVertex vertex, Vector2 growth) =>
        (vertex.Normal, vertex.Uv1) = (new Vector3(color.R, color.G, color.B), growth);
}

/// <summary>Blurs an image gradually, each time that it appears.</summary>
public sealed class UIBlurAni : Component
{
    /// <summary>The increase of the blur in units a second.</summary>
    [Setting] public float speed = 12;

    [Setting] public float size = 3;
    UIMaterial? mMaterial;

    protected override void OnWake() => Object.Get<Image>()?.Material = mMaterial = new UIMaterial(Tone.Blur);

    protected override void OnEnabled()
    {
        StopTasks();
        if (mMaterial is not null)
            StartTask(Grow(mMaterial));
    }

    IEnumerator Grow(UIMaterial material)
    {
        for (float now = 0; now < size;)
        {
            now = float.Min(size, now + speed * Stage.Clock.Delta);
            material.Set("_Size", now);
            yield return null;
        }
    }
}
