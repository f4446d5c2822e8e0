namespace Orvo.Game;

/// <summary>A battle on an enemy's island.</summary>
public sealed partial class BattleScene : SceneBase;
