namespace Orvo.Game;

/// <summary>The recorded battles that lie on this device.</summary>
public sealed partial class ReplayCache
{
    /// <summary>Indexes the stored files.</summary>
    public void Initialize() { }

    /// <summary>Drops those of battles that the records no longer list.</summary>
    public void CleanUp() { }
}
