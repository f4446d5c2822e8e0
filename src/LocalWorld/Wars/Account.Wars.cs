namespace Orvo.LocalWorld;

sealed partial class Account
{
    /// <summary>The island of a guild war that the player has scouted last.</summary>
    public Scouting? Scouted;

    public bool HasWarLayout() => GuildSlot != -1;
}

/// <param name="War">The war's key.</param>
/// <param name="Attacks">The number of attacks that the island had suffered by then.</param>
public sealed record Scouting(string War, long Uid, int Attacks);
