namespace Orvo.Game;

/// <summary>The world map.</summary>
public sealed partial class WorldScene : SceneBase;
