using System.Numerics;
using Orvo.Game;

namespace Orvo.Piloting;

/// <summary>The pilot's actions on the sea chart.</summary>
public sealed partial class Pilot
{
    static WorldSupervisor Chart => Director.worldSupervisor;

    /// <summary>
    /// Goes from the town to the sea chart if necessary, and waits until the chart's story scenes and animation are over.
    /// </summary>
    public void OpenChart()
    {
        if (IsInTown)
        {
            foreach (string key in (string[])["COMMON_BATTLESTART", "UI_MODE_TITLE_CAMPAIGN", "BATTLEMODE_BT_CAMPAIGN"])
                Click(LocalHelper.GetText(key));
        }
        WaitUntil(
            () => !ReadStoryIfAny() && Director.curSceneKey == OrvoC.Scenes.World && !Director.sceneChanging
                && !Chart.isWorldRotationAni,
            20, () => "The chart does not come.");
    }

    /// <summary>Drags the sea until the island of a stage is near, and taps it.</summary>
    public void TapStage(uint id)
    {
        const float near = 10;
        ReadStoryIfAny();
        var scene = (WorldScene)Director.FindScene(OrvoC.Scenes.World)!;
        for (int tries = 0; tries < 100 && Chart.world is { } sea; tries++)
        {
            float away = Chart.AngleOf(id) - sea.WorldMapRotationX;
            if (float.Abs(away) < near)
                break;
            var way = new Vector2(0, float.Clamp(away / 90, -0.3f, 0.3f) * WindowSize.Y);
            Drag(WindowSize / 2 - way / 2, WindowSize / 2 + way / 2);
            Sleep(0.5);
        }
        Click(() => scene.FindWorldMap3DUI(id)?.GetUIObject("_btnIsland"), $"The island of stage {id}");
    }
}
