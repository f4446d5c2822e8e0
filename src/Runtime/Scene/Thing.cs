using System.Diagnostics.CodeAnalysis;

namespace Orvo.Runtime;

/// <summary>
/// The base of everything that can be destroyed while other objects still refer to it: scene objects, components, assets.
/// </summary>
public abstract class Thing
{
    /// <summary>Whether the thing was destroyed. Use <see cref="Things.Exists"/> instead, which also accepts null.</summary>
    public bool IsDestroyed { get; internal set; }
}

public static class Things
{
    /// <summary>Whether a reference is not null and its thing was not destroyed.</summary>
    public static bool Exists([NotNullWhen(true)] this Thing? thing) => thing is { IsDestroyed: false };
}
