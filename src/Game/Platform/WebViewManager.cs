namespace Orvo.Game;

/// <summary>The web pages that are open within the game.</summary>
public sealed partial class WebViewManager;
