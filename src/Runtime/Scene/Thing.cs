using System.Diagnostics.CodeAnalysis;

namespace Orvo.Runtime;

/// <summary>What can be destroyed while others still hold it: scene objects, components, assets.</summary>
public abstract class Thing
{
    /// <summary>True once it is gone. Ask <see cref="Things.Exists"/> instead, which also takes null.</summary>
    public bool IsDestroyed { get; internal set; }
}

public static class Things
{
    /// <summary>Whether there is such a thing and it was not destroyed.</summary>
    public static bool Exists([NotNullWhen(true)] this Thing? thing) => thing is { IsDestroyed: false };
}
