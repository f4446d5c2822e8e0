namespace Orvo.App;

/// <summary>Where the program hands over to the game.</summary>
public static class FirstScene
{
    public static void Begin(GameHost host)
    {
    }
}
