namespace Orvo.Game;

/// <summary>Ranking seasons and rounds.</summary>
public sealed partial class RankingSupervisor;
