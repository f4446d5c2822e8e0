namespace Orvo.Game;

/// <summary>Why the built-in world cannot keep its accounts.</summary>
public enum WorldTrouble { None, Damaged, Locked, Newer, DiskFull, Unwritable }

/// <summary>The world within the program, as far as a player needs to hear of it.</summary>
public interface IOwnWorld
{
    /// <summary>Where it keeps its accounts; null for nowhere.</summary>
    string? Folder { get; }

    /// <summary>What has made requests fail since the last login.</summary>
    WorldTrouble Trouble { get; }

    /// <summary>The date of the spare copy that has replaced damaged or missing accounts. Only the first call gets it.</summary>
    DateTime? TakeRestoredDate();
}

/// <summary>Which world the game plays in. Each has a guest id of its own.</summary>
public sealed class WorldLink
{
    public IOwnWorld? Own { get; set; }

    /// <summary>The address of a world elsewhere, or its id once it has told one; null for the game's own.</summary>
    public string? Foreign { get; set; }
}
