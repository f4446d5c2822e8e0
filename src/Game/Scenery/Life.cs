using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A figure that walks along the paths of an island, hopping from tile to tile, and rests now and then.</summary>
public sealed class Stroller : Component
{
    const float Speed = 0.8f, HopHeight = 0.09f, Hops = 2.4f;

    static readonly (int X, int Z)[] ways = [(1, 0), (0, 1), (-1, 0), (0, -1)];

    RandomSource chance = new(0);
    Vector3 from, to;
    (int X, int Z) tile;
    int way;
    float along, length, rest;

    public IslandPaths Paths { get; set; } = null!;
    public uint Seed { get; set; }

    protected override void OnStart()
    {
        chance = new RandomSource(Seed);
        from = to = Object.LocalPosition;
        tile = ((int)from.X, (int)from.Z);
        way = chance.Range(0, ways.Length);
        along = chance.Unit();
    }

    protected override void OnEachFrame()
    {
        float delta = Stage.Clock.Delta;
        if (rest > 0)
        {
            rest -= delta;
            return;
        }
        along += delta * Speed;
        if (along >= length)
            TakeNextTile();
        float share = length > 0 ? along / length : 0;
        var place = Vector3.Lerp(from, to, share);
        place.Y = HopHeight * MathF.Abs(SimMath.Sin(along * Hops * MathF.PI));
        Object.LocalPosition = place;
    }

    /// <summary>Chooses the next tile: straight on or to a side, and back only at the end of a path.</summary>
    void TakeNextTile()
    {
        along = 0;
        from = to;
        if (chance.Unit() < 0.08f)
            rest = chance.Range(1f, 4f);
        int turn = chance.Range(0, 3) - 1;
        for (int i = 0; i < ways.Length; i++, turn = turn == 1 ? -1 : turn + 1)
        {
            int next = (way + (i == 3 ? 2 : turn) + ways.Length) % ways.Length;
            if (!Paths.Has(new Point2(tile.X + ways[next].X, tile.Z + ways[next].Z)))
                continue;
            way = next;
            tile = (tile.X + ways[next].X, tile.Z + ways[next].Z);
            break;
        }
        to = new Vector3(tile.X + chance.Range(0.3f, 0.7f), 0, tile.Z + chance.Range(0.3f, 0.7f));
        length = SimMath.Distance(from, to);
        if (length > 0.01f)
            Object.LocalRotation = Angles.Look((to - from) with { Y = 0 });
    }
}

/// <summary>Flies an object in circles around its place, leaning into the curve.</summary>
public sealed class Circling : Component
{
    [Setting] float radius = 8;
    [Setting] float seconds = 24;
    [Setting] float lean = 18;
    Vector3 middle;

    protected override void OnWake() => middle = Object.LocalPosition;

    protected override void OnAnimate()
    {
        float turn = (float)(Stage.Clock.Time / seconds % 1) * MathF.Tau;
        Object.LocalPosition = middle + new Vector3(SimMath.Sin(turn), 0.06f * SimMath.Sin(turn * 3), SimMath.Cos(turn)) * radius;
        Object.LocalRotation = Angles.Rotation(0, turn * SimMath.Degrees + 90, -lean);
    }
}

/// <summary>Lets an object, such as a drone or a boat, float up and down at its place.</summary>
public sealed class Floating : Cycle
{
    [Setting] float height = 0.15f;
    [Setting] float seconds = 3;
    Vector3 middle;

    protected override void OnWake() => middle = Object.LocalPosition;

    public override void Pose()
    {
        float turn = (float)(Time / seconds % 1) * MathF.Tau;
        Object.LocalPosition = middle + new Vector3(0, height * SimMath.Sin(turn), 0);
    }
}

/// <summary>Shrinks a cloud before it comes between the camera and the island.</summary>
public sealed class Clearing : Component
{
    const float Gone = 60, Whole = 85; // from the eye

    Vector3 full;

    protected override void OnWake() => full = Object.LocalScale;

    protected override void OnLateFrame()
    {
        if (Stage.Parts.Get<ScenePicture>().Eye is not { } eye)
            return;
        float away = Vector3.Distance(eye.Object.Position, Object.Position);
        var scale = full * Curve.Smooth.At((away - Gone) / (Whole - Gone));
        if (Object.LocalScale != scale)
            Object.LocalScale = scale;
    }
}

/// <summary>Smoke: puffs that grow, rise with the wind and shrink away, one after the other.</summary>
public sealed class Smoke : Component
{
    const float Seconds = 4.5f;

    [Setting] float size = 0.6f;

    /// <summary>The size that the puffs reach.</summary>
    public float Size { get => size; set => size = value; }

    protected override void OnAnimate()
    {
        float time = (float)(Stage.Clock.Time / Seconds % 1);
        var puffs = Object.Children;
        for (int i = 0; i < puffs.Count; i++)
        {
            float age = (time + (float)i / puffs.Count) % 1;
            puffs[i].SetLocalPlacement(
                new Vector3(age * 1.1f, age * 2.4f, -age * 0.4f), Quaternion.Identity,
                new Vector3(size * (0.35f + 0.9f * age) * MathF.Min(1, (1 - age) * 3)));
        }
    }
}
