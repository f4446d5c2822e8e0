namespace Orvo.Game;

/// <summary>The icons that fly to their counters when the player gains something.</summary>
public sealed partial class ResObjectManager
{
    public void Initialize() { }

    public void Update(float delta) { }
}
