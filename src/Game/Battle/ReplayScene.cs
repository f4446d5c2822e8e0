namespace Orvo.Game;

/// <summary>A battle that was recorded.</summary>
public sealed partial class ReplayScene : SceneBase;
