using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>
/// The shapes of the editors' markers. Sizes are in tiles; "2D" shapes lie flat on the ground unless the summary says otherwise.
/// </summary>
public static class EGizmo
{
    public static readonly Colour Blue = new(0, 0, 1), Cyan = new(0, 1, 1), Green = new(0, 1, 0), Yellow = new(1, 0.92f, 0.016f);

    sealed class State
    {
        public MarkerRenderer Markers = null!;
    }

    /// <summary>The renderer that draws the shapes.</summary>
    public static MarkerRenderer markers => GameContext.Of<State>().Markers;

    /// <summary>Clears a renderer, and makes it the one that draws the shapes from now on.</summary>
    public static void Begin(MarkerRenderer target)
    {
        GameContext.Of<State>().Markers = target;
        target.Clear();
    }

    public static void Line(Vector3 p1, Vector3 p2, Colour colour) => Lines(Vector3.Zero, colour, p1, p2);

    public static void WireCube3D(Vector3 position, float size, Colour colour) => WireCube3D(position, new Vector3(size), colour);

    public static void WireCube3D(Vector3 position, Vector3 size, Colour colour)
    {
        markers.Colour = colour;
        markers.WireBox(position, size);
        markers.Colour = Colour.White;
    }

    public static void Box3D(Vector3 position, float size, Colour colour) => Box3D(position, new Vector3(size), colour);

    public static void Box3D(Vector3 position, Vector3 size, Colour colour)
    {
        var target = markers;
        target.Colour = colour;
        target.SolidBox(position, size);
        target.Colour = Colour.White;
    }

    public static void Axis3D(Vector3 position, float size, Colour colour)
    {
        Vector3 x = Vector3.UnitX * size, y = Vector3.UnitY * size, z = Vector3.UnitZ * size;
        Lines(position, colour, -x, x, -z, z, -y, y);
    }

    public static void Axis2D(Vector3 position, float size, Colour colour) => Axis2D(position, new Vector2(size), colour);

    /// <summary>Draws an upright cross, along x and y.</summary>
    public static void Axis2D(Vector3 position, Vector2 size, Colour colour)
    {
        Vector3 x = Vector3.UnitX * size.X, y = Vector3.UnitY * size.Y;
        Lines(position, colour, -x, x, -y, y);
    }

    public static void Box2D(Vector3 position, float size, Colour colour)
    {
        Vector3 x = Vector3.UnitX * size / 2, z = Vector3.UnitZ * size / 2;
        Lines(position, colour, x + z, x - z, x - z, -x - z, -x - z, -x + z, -x + z, x + z);
    }

    public static void Dia2D(Vector3 position, float size, Colour colour)
    {
        Vector3 x = Vector3.UnitX * size, z = Vector3.UnitZ * size;
        Lines(position, colour, x, z, x, -z, -x, z, -x, -z);
    }

    /// <summary>Draws a solid box that is turned by 45 degrees.</summary>
    public static void Dia(Vector3 center, Vector3 size, Colour colour)
    {
        var (matrix, before) = (markers.Matrix, markers.Colour);
        markers.Matrix = SimMath.Placement(center, Angles.Rotation(0, 45, 0), Vector3.One);
        Box3D(Vector3.Zero, size, colour);
        (markers.Matrix, markers.Colour) = (matrix, before);
    }

    /// <summary>Draws a line for each pair of offsets from a position.</summary>
    static void Lines(Vector3 position, Colour colour, params ReadOnlySpan<Vector3> ends)
    {
        var target = markers;
        target.Colour = colour;
        for (int i = 0; i < ends.Length; i += 2)
            target.Line(position + ends[i], position + ends[i + 1]);
        target.Colour = Colour.White;
    }
}
