/*
 * Accepts an AdInfo and ignores it, leaving the counters unchanged.
 */
namespace Orvo.Game;

public sealed partial class AdvertisingManager
{
    public void UpdateAdsInfo(AdInfo ads) { }
}
