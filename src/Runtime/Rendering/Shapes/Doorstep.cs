using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Where a path to a thing ends, seen from above and from its middle. A template has one when it names a door.</summary>
public sealed class Doorstep : Component
{
    [field: Setting("place")] public Vector2 Place { get; set; }
}
