using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// An explorer who is back from a journey, and walks up and down before the headquarters until the player asks for the report.
/// </summary>
public sealed class UnitActorExplorer : UnitActorWorker, ISelectableObject, IPointerDown, IPointerClick, IDrag
{
    public const float waiting_time = 10;

    MOBILITY_TYPE mMobility;
    bool mClickable;
    bool mHomeComming;

    public override MOBILITY_TYPE mobility => mMobility;
    public bool isDragable => false;

    /// <param name="map">The town's map.</param>
    /// <param name="at">The place where the explorer appears.</param>
    /// <param name="newGenerate">Whether the explorer drops from the sky.</param>
    public void Complete(Map map, Vector3 at, bool newGenerate)
    {
        (mMobility, mHomeComming) = (MOBILITY_TYPE.AIR, false);
        Play(map);
        Place(at);
        if (!newGenerate)
            SkipDrop();
        SwitchState(newGenerate ? StandBy() : Idle());
    }

    public void Report()
    {
        (mHomeComming, mClickable) = (true, false);
        StopMove();
        ClearStates();
    }

    public void HomeComming()
    {
        ClearStates();
        if (!Director.town.IsHQOnGround() || !MoveTo(Director.town.GetHQDoorPos(), _ => OnHome()))
            OnHome();
    }

    public void OnHome() => DestructSelf();

    public bool SearchTarget() => Director.town.IsHQOnGround() && MoveTo(Director.town.GetHQFrontyard(), null);

    public override bool MoveTo(TileM? tile, Action<bool>? onReached) =>
        tile is not null && MoveTo(tile, null, onReached, (_, _) => moveSound());

    public override void WorkPause()
    {
        base.WorkPause();
        if (mHomeComming)
            OnHome();
    }

    public override void WorkResume()
    {
        base.WorkResume();
        Place(Director.town.GetHQFrontyard());
        SkipDrop();
        SwitchState(Idle());
    }

    public void OnSelected()
    {
        StopMove();
        ClearStates();
        modelColorFn?.PlayBlink(true, 0.2f);
        Director.OnSelectObject(this, GetType());
    }

    public void OnDeselect()
    {
        SwitchState(Idle());
        modelColorFn?.Stop();
        Director.OnDeselectObject(this, GetType());
    }

    public bool IsEqual(SceneObject go) => go == Object;

    public SceneObject GetSceneObject() => Object;

    public void OnPointerClick(PointerEvent e)
    {
        if (mClickable)
            Director.OnClickObject(this, GetType());
    }

    public void OnPointerDown(PointerEvent e) { }

    public void OnBeginDrag(PointerEvent e) { }

    public void OnDrag(PointerEvent e) { }

    public void OnEndDrag(PointerEvent e) { }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        (mMobility, mClickable) = (MOBILITY_TYPE.AIR, false);
    }

    protected override void OnPlay()
    {
        base.OnPlay();
        PlaySound(unitData.unitDropSound, Object);
    }

    IEnumerator StandBy()
    {
        yield return WaitforSec(unitData.standby);
        SetState(Idle());
    }

    IEnumerator Idle()
    {
        (mMobility, mClickable) = (MOBILITY_TYPE.GROUND, true);
        while (true)
        {
            SearchTarget();
            while (isMoving)
                yield return null;
            yield return WaitforSec(waiting_time);
        }
    }
}
