namespace Orvo.Game;

/// <summary>The player's own island.</summary>
public sealed partial class TownScene : SceneBase;

public sealed class TownSceneParam : SceneParam;
