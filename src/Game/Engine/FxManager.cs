namespace Orvo.Game;

/// <summary>Effects by their name.</summary>
public sealed partial class FxManager;
