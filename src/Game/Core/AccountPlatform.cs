namespace Orvo.Game;

/// <summary>How the player signs in.</summary>
public sealed partial class AccountPlatform
{
    public void Initialize() { }
}
