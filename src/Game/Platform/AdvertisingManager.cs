/*
 * Gives start-up and the frame update empty bodies without any effect.
 */
namespace Orvo.Game;

/// <summary>Rewarded video ads.</summary>
public sealed partial class AdvertisingManager
{
    public void Initialize() { }

    public void Update(float delta) { }
}
