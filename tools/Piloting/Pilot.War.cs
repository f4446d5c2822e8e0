using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Piloting;

/// <summary>The pilot's actions on the map of a guild war, whatever the computer's battles have left there.</summary>
public sealed partial class Pilot
{
    /// <summary>Taps the island with the most ruins on the side that is shown, and waits for its panel.</summary>
    /// <param name="mustStand">Whether to pass over islands on which nothing is left.</param>
    public void TapWarIsland(bool mustStand)
    {
        UI2D_GuildWarMain_Player? Worst() => On<UI2D_GuildWarMain_Player>("ui_guildWarMain")
            .Where(island => sight.FindPress(PlateOf(island), out _) is not null)
            .Where(island => !mustStand || island.info.lostStar < OrvoC.MAX_STARPOINT)
            .MaxBy(island => island.info.destroyedBuildingCount);
        Click(() => Worst() is { } island ? PlateOf(island) : null, "an island of the war");
        WaitFor(LocalHelper.GetText("GUILDWAR_TITLE_DEFENCE"));

        static SceneObject PlateOf(UI2D_GuildWarMain_Player island) => island.Object.GetInChildren<Toggle>()!.Object;
    }
}
