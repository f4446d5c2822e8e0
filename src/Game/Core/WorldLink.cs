namespace Orvo.Game;

/// <summary>The reasons why the built-in world cannot keep its accounts.</summary>
public enum WorldTrouble { None, Damaged, Locked, Newer, DiskFull, Unwritable }

/// <summary>The built-in world, as far as the client needs to know about it.</summary>
public interface IOwnWorld
{
    /// <summary>The folder of the world's accounts; null if it keeps none.</summary>
    string? Folder { get; }

    /// <summary>The reason why requests have failed since the last login.</summary>
    WorldTrouble Trouble { get; }

    /// <summary>The date of the spare copy that has replaced damaged or missing accounts. Only the first call gets it.</summary>
    DateTime? TakeRestoredDate();
}

/// <summary>The world in which the game is played. Each world has a guest id of its own.</summary>
public sealed class WorldLink
{
    public IOwnWorld? Own { get; set; }

    /// <summary>The address of an external world, or its id once it has sent one; null for the built-in world.</summary>
    public string? Foreign { get; set; }
}
