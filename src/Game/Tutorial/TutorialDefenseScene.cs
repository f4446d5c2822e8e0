namespace Orvo.Game;

/// <summary>The attack that a new player defends the island against.</summary>
public sealed partial class TutorialDefenseScene : SceneBase;
