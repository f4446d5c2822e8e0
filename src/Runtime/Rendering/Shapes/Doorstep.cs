using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The end of a path to an object, seen from above and relative to its middle. A template has this component if it sets a door.
/// </summary>
public sealed class Doorstep : Component
{
    [field: Setting("place")] public Vector2 Place { get; set; }
}
