using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Customer support.</summary>
public sealed partial class HelpShiftManager : Component;
