using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The animation after a first victory: the chart turns on from the island that was won, and the next stages unlock.
/// </summary>
public sealed partial class WorldScene
{
    const string audio_stage_open = "Obtain_Star";

    /// <summary>
    /// Seconds of the chart's turn, and seconds for which the newly opened stages show before a popup may cover them.
    /// </summary>
    const float mWorldMapRotMoveTime = 1.5f, LookTime = 0.8f;

    /// <summary>
    /// Whether the animation has still to end. Popups that open by themselves wait for it, as the next island's page would not
    /// open over them.
    /// </summary>
    bool mIsOpening;

    /// <summary>Whether this visit to the chart began with the animation.</summary>
    public bool stageOpenProceed { get; private set; }

    bool ProceedStage() => IsNeedOpenStage() is { } won && ProceedOpenStage(won);

    /// <summary>Stores the stars of the last battle. Returns the stage's record if they are the first on that stage.</summary>
    static WorldStageInfo? IsNeedOpenStage()
    {
        if (Director.battle.lastPVEBattleResult is not { battleType: OrvoC.BattleType.Single } result
            || My.FindStageInfo(result.stageID) is not { } record || record.checkedStar >= record.bestStar)
            return null;
        bool isFirst = record.checkedStar == 0;
        record.checkedStar = record.bestStar;
        Chart.SetLastOpenStageId();
        return isFirst ? record : null;
    }

    /// <summary>
    /// Starts the animation for the stages that a victory has opened. Returns false if there are none. On the harder levels,
    /// stages are open as soon as the chart is built.
    /// </summary>
    bool ProceedOpenStage(WorldStageInfo won)
    {
        var stages = Chart.GetWorldStageDataList(Chart.worldMapCurLevel);
        if (won.dataID >= stages.Count || Chart.worldMapCurLevel > 0)
            return false;
        var opened = Chart.nextOpenStageIDs;
        // A stage to which two ways lead has been open since the first of them was won.
        opened.AddRange(
            from index in stages[(int)won.dataID - 1].linkLineStageIndexes
            let stage = stages[index].data
            where stage.requiredStageId.Count(WorldSupervisor.IsShownAsWon) == 1
            select stage.id);
        if (opened.Count == 0)
            return false;
        Chart.isWorldRotationAni = true;
        Chart.WorldMapRotationX(won.dataID);
        Director.AddTask(MoveTask(won.dataID, opened[0], mWorldMapRotMoveTime));
        return true;
    }

    IEnumerator MoveTask(uint currId, uint nextId, float duration)
    {
        var (from, to) = (Chart.AngleOf(currId), Chart.AngleOf(nextId));
        for (float elapsed = 0; elapsed < duration;)
        {
            elapsed += Stage.Current.Clock.Delta;
            Chart.TurnTo(float.Lerp(from, to, float.Min(elapsed / duration, 1)));
            yield return null;
        }
        foreach (uint id in Chart.nextOpenStageIDs)
        {
            if (FindWorldMap3DUI(id) is { starPoint: 0 } label)
                label.StageOpen();
        }
        Director.audio.Play(audio_stage_open, Director.canvas2DTM);
        Chart.nextOpenStageIDs.Clear();
        Chart.WorldMapRotationX(Chart.activateStageID = nextId);
        Chart.isWorldRotationAni = false;

        if (mParam is not null)
            yield return Wait.Seconds(LookTime);
        if (!Director.sceneChanging && !Director.ui.hasPopup)
            OpenRematching();
        mIsOpening = false;
    }
}
