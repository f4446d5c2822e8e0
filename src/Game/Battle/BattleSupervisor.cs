namespace Orvo.Game;

/// <summary>One battle: its sides, its steps and its end.</summary>
public sealed partial class BattleSupervisor;
