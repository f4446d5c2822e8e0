namespace Orvo.App;

/// <summary>Where the program hands over to the game.</summary>
public static class FirstScene
{
    /// <summary>Until the game has its title screen, the page with every control is what there is to see.</summary>
    public static void Begin(GameHost host) => Content.OpenPage("kit");
}
