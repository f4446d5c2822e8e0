namespace Orvo.Game;

/// <summary>The player's guild and its wars.</summary>
public sealed partial class GuildSupervisor;
