using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The root of an interface. On the screen its rectangle is the window in units of the reference resolution; in the world it
/// is a plane like any other thing.
/// </summary>
public sealed class Canvas : Component
{
    readonly List<Graphic> graphics = [];
    [Setting] Vector2 referenceResolution = new(1280, 720);
    [Setting] float match;
    [Setting] int order;
    [Setting] bool isInWorld;

    /// <summary>The size in units that the window has at least.</summary>
    public Vector2 ReferenceResolution { get => referenceResolution; set => referenceResolution = value; }

    /// <summary>0 scales by the window's width, 1 by its height.</summary>
    public float Match { get => match; set => match = value; }

    /// <summary>Canvases with a higher one lie on top.</summary>
    public int Order { get => order; set => order = value; }

    public bool IsInWorld { get => isInWorld; set => isInWorld = value; }

    /// <summary>Whether pointers reach anything on it.</summary>
    public bool TakesPointers { get; set; } = true;

    /// <summary>What is drawn on it, from below to the top.</summary>
    public IReadOnlyList<Graphic> Graphics => graphics;
}
