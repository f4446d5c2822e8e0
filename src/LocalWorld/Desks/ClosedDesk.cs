using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>
/// Answers the paths that no client sends and no desk serves: the one query gets an empty answer, all others are refused.
/// </summary>
static class ClosedDesk
{
    const string Question = "wm/regen";

    /// <summary>A test keeps this equal to the paths without a desk, so that none is left out by mistake.</summary>
    public static readonly string[] Paths = ["fc/sp_fb", "fc/take_fb", "wm/harv", "wm/open_area", "wm/open_area_cash", Question];

    public static PacketAnsWeb Answer(Endpoint endpoint) =>
        Path.ChangeExtension(endpoint.Path, null) == Question ? endpoint.NewAnswer(NetTimer.Now) : throw new Refusal();
}
