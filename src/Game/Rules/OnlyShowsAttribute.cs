namespace Orvo.Game;

/// <summary>
/// Marks a class, method or property that only shows: no outcome of a battle depends on it. It may use the platform's own
/// mathematics, unseeded chance and the frame's time, which a test refuses in all else that a battle computes.
/// </summary>
[AttributeUsage(
    AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Method | AttributeTargets.Property
    | AttributeTargets.Constructor,
    Inherited = false)]
public sealed class OnlyShowsAttribute : Attribute;
