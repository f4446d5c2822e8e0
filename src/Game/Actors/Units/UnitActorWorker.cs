using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A unit that walks about the player's own town. A worker who has gone home is only deactivated, and can be reused.
/// </summary>
public abstract class UnitActorWorker : UnitActor, ITownWorker
{
    /// <summary>The building that the worker stands at or walks to.</summary>
    public BuildingActor? target { get; protected set; }

    public bool IsTargetOnGround() => target.Exists() && target.isOnGround;

    public virtual bool MoveTo(TileM? tile, Action<bool>? onReached) =>
        tile is not null && MoveTo(tile, moveSound, onReached, null);

    public virtual void WorkPause()
    {
        visible = false;
        SetRenderIsDirtyImmediately();
        StopMove();
        ClearStates();
    }

    /// <summary>Shows the worker again after a pause, at the place where it would be by now.</summary>
    public virtual void WorkResume()
    {
        visible = true;
        SetRenderIsDirtyImmediately();
    }

    /// <summary>A random free tile of a square around its building, wider than the building by the given size.</summary>
    protected TileM? PickTile(int wider) =>
        target.Exists() ? curMap?.PickInnerRectMoveTile(target.position, target.buildingData.gridSize + wider, whim) : null;

    protected void Place(TileM? tile)
    {
        if (tile is not null)
            Place(tile.position);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        visible = true; // it may have gone home during a pause, and missed the end of that
    }

    protected override void OnPlay()
    {
        base.OnPlay();
        PrepareSounds(unitData.unitMoveSound);
    }

    protected override void OnDestroyActor() => Object.SetActive(false);
}
