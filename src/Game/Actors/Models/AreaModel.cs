using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A shape on the ground that shows a range.</summary>
public class AreaModel : Component
{
    /// <summary>The size of the shape: a radius, or width and height.</summary>
    [Setting] public float[] size = [];

    /// <summary>The width of the outline.</summary>
    [Setting] public float width = 1;

    [Setting] public float angle;

    /// <summary>Whether the shape marks the beginning of a range and not its end.</summary>
    [Setting] public bool inverse;

    Renderer? mRenderer;
    bool mRenderable = true;
    float mAlpha = 1;

    public SceneObject TM => Object;

    public bool renderable
    {
        get => mRenderable;
        set
        {
            mRenderable = value;
            mRenderer?.Enabled = value && mAlpha > 0; // most ranges of a battle wait unseen
        }
    }

    public float alpha
    {
        get => mAlpha;
        set
        {
            mAlpha = value;
            if (mRenderer?.Material is { } own)
                own.SetColour(Material.TintColourProperty, own.GetColour(Material.TintColourProperty).WithAlpha(value));
            renderable = mRenderable;
        }
    }

    /// <summary>Colours the shape by its owner; templates are white.</summary>
    public void SetColor(Colour colour) => mRenderer?.Material.Colour = colour;

    public void SetSize(float radius) => size = [radius];

    public void SetSize(Vector2 both) => size = [both.X, both.Y];

    public void Build() => OnBuild();

    protected virtual void OnBuild() { }

    protected override void OnWake() => mRenderer = Object.GetInChildren<Renderer>();

    protected void Show(MeshCorner[] corners, uint[] indices, Vector2[] texturePoints)
    {
        var mesh = new Mesh();
        mesh.Set(corners, indices, texturePoints);
        Object.Get<MeshRenderer>()?.Mesh = mesh;
    }
}

/// <summary>A ring on the ground.</summary>
public sealed class RangeModel : AreaModel
{
    [Setting] public Colour colorIn = Colour.White;
    [Setting] public Colour colorOut = Colour.White;

    protected override void OnBuild()
    {
        if (size is not [var radius, ..])
            return;
        int segments = int.Clamp((int)(radius * 7), 5, 70);
        var corners = new MeshCorner[2 * (segments + 1)];
        var texturePoints = new Vector2[corners.Length];
        for (int i = 0; i <= segments; i++)
        {
            float turn = i % segments * MathF.Tau / segments;
            var outwards = new Vector3(SimMath.Cos(turn), 0, SimMath.Sin(turn));
            corners[2 * i] = new MeshCorner(outwards * (radius - width / 2), Vector3.UnitY, colorIn);
            corners[2 * i + 1] = new MeshCorner(outwards * (radius + width / 2), Vector3.UnitY, colorOut);
            float along = radius * 0.5f * (i == segments ? 1 : i / (segments + 1f));
            (texturePoints[2 * i], texturePoints[2 * i + 1]) = (new(along, inverse ? 1 : 0), new(along, inverse ? 0 : 1));
        }
        var indices = new List<uint>();
        for (uint k = 0; k < 2 * segments; k++)
            indices.AddRange(k % 2 == 0 ? [k, k + 1, k + 2] : [k + 2, k + 1, k]);
        Show(corners, [.. indices], texturePoints);
    }
}

/// <summary>The outline of a fan that opens towards the sea, as every range does.</summary>
public sealed class SectorModel : AreaModel
{
    protected override void OnBuild()
    {
        if (size is not [var radius, ..] || Object.Get<LineRenderer>() is not { } line)
            return;
        Object.Rotation = Angles.Rotation(90, 0, 0);
        (line.BendCorners, line.IsClosed, line.IsInWorld, line.LiesInPlane) = (3, false, false, true);
        line.StartWidth = line.EndWidth = MathF.Min(radius * 0.25f, width);
        int pieces = (int)float.Clamp(radius * (angle / 360) * 10, 5, 70);
        var points = new Vector3[pieces + 3]; // from the middle, and back to it
        for (int i = 0; i <= pieces; i++)
        {
            float turn = (i * angle / pieces - (angle / 2 + 90)) * SimMath.Radians;
            points[i + 1] = new Vector3(SimMath.Cos(turn), SimMath.Sin(turn), 0) * radius;
        }
        line.SetPoints(points);
    }
}

/// <summary>A rectangle whose texture is stretched as a whole, stretched within its border, or repeated within it.</summary>
public sealed class RectModel : AreaModel
{
    public enum Type { Normal, Sliced, Tiled }

    readonly record struct Piece(float From, float To, float TextureFrom, float TextureTo, bool IsInner);

    [Setting] public Type type = Type.Sliced;

    /// <summary>The width of the border as a share of the texture, up to a half.</summary>
    [Setting] public float border;

    /// <summary>The length in the world that one copy of the texture covers.</summary>
    [Setting] public float unitScale = 1;

    [Setting] public bool fillCenter = true;

    protected override void OnBuild()
    {
        if (size is not [var across, var high])
            return;
        List<MeshCorner> corners = [];
        List<uint> indices = [];
        List<Vector2> texturePoints = [];
        foreach (var x in Cut(across))
        {
            foreach (var y in Cut(high).Where(y => fillCenter || !x.IsInner || !y.IsInner))
            {
                uint first = (uint)corners.Count;
                indices.AddRange(first, first + 1, first + 2, first, first + 2, first + 3);
                corners.AddRange(Corner(x.From, y.From), Corner(x.From, y.To), Corner(x.To, y.To), Corner(x.To, y.From));
                texturePoints.AddRange(
                    new(x.TextureFrom, y.TextureFrom), new(x.TextureFrom, y.TextureTo), new(x.TextureTo, y.TextureTo),
                    new(x.TextureTo, y.TextureFrom));
            }
        }
        Show([.. corners], [.. indices], [.. texturePoints]);

        static MeshCorner Corner(float x, float y) => new(new Vector3(x, y, 0), -Vector3.UnitZ, Colour.White);
    }

    IEnumerable<Piece> Cut(float length)
    {
        float half = length / 2, inner = half - border * unitScale, span = 1 - 2 * border;
        if (type == Type.Normal)
        {
            yield return new Piece(-half, half, 0, 1, false);
            yield break;
        }
        yield return new Piece(-half, -inner, 0, border, false);
        float tile = type == Type.Tiled && span * unitScale > 0 ? span * unitScale : 2 * inner;
        for (int i = 0; i * tile < 2 * inner && tile > 0; i++)
        {
            float from = i * tile - inner, to = MathF.Min(from + tile, inner);
            yield return new Piece(from, to, border, border + span * (to - from) / tile, true);
        }
        yield return new Piece(inner, half, 1 - border, 1, false);
    }
}
