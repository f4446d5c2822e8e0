namespace Orvo.Game;

/// <summary>The tooltips that are open.</summary>
public sealed partial class TooltipManager;
