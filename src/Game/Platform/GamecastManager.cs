using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Broadcasts of the game. Has a runner of its own, to which nothing is queued.</summary>
public sealed class GamecastManager
{
    public GamecastManager() => new SceneObject("Gamecaster").Add<SimpleTask>();

    public void Update() { }
}
