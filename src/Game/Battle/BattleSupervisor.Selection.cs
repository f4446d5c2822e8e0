/*
 * Tracks which actors a tap may pick, using a predicate, a callback and a map of arrows.
 * SetBuildingSelectable tests the buildings, and OnBuildingDestructed tests one again when it
 * falls. OnClickBuilding reaches the callback through SelectActor, while Terminate and Release
 * clear the selection.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Lets the player select one of some buildings. Each has an arrow above it, and a destroyed one shows as its ghost.
/// </summary>
public sealed partial class BattleSupervisor
{
    /// <summary>
    /// The key alone makes an actor selectable; its arrow may be null.
    /// </summary>
    readonly OrderedDictionary<Actor, FxObject?> mSelectArrows = [];
    Predicate<Actor>? mSelectPredicate;
    Action<Actor>? mOnSelected;

    public void SetBuildingSelectable(Predicate<Actor> predicate, Action<Actor> onSelected)
    {
        // Must precede the assignment, because it sets both delegates to null.
        SetActorDeselectable();
        (mSelectPredicate, mOnSelected) = (predicate, onSelected);
        mBuildings.ForEach(OnChangeActorSelectable);
        Director.cam.ctrl.raycasterEnable = true;
    }

    public void SetActorDeselectable()
    {
        Director.cam.ctrl.raycasterEnable = false;
        // Each removal changes the dictionary, so this takes the first entry repeatedly instead of
        // enumerating.
        while (mSelectArrows.Count > 0)
            RemoveActorFromSelectableList(mSelectArrows.GetAt(0).Key);
        (mSelectPredicate, mOnSelected) = (null, null);
    }

    public void SelectActor(Actor actor)
    {
        if (mSelectArrows.ContainsKey(actor))
            mOnSelected?.Invoke(actor);
    }

    /// <summary>Checks again whether an actor can be selected.</summary>
    public void OnChangeActorSelectable(Actor actor)
    {
        // Without a predicate this yields null, which also counts as not selectable.
        if (mSelectPredicate?.Invoke(actor) != true)
        {
            RemoveActorFromSelectableList(actor);
            return;
        }
        // Runs even for listed actors, since one listed alive may have died since.
        if (actor.isDead)
            SetActorSelectableVisual(actor, true);
        if (!mSelectArrows.ContainsKey(actor))
            mSelectArrows.Add(actor, actor.PlayFx(OrvoPath.SELECT_ARROW, actor.anchorPos));
    }

    void RemoveActorFromSelectableList(Actor actor)
    {
        if (!mSelectArrows.Remove(actor, out var arrow))
            return;
        arrow?.Despawn();
        SetActorSelectableVisual(actor, false);
    }

    static void SetActorSelectableVisual(Actor actor, bool isGhost)
    {
        // Leaving the selection hides a dead actor again.
        actor.visible = isGhost || actor.isAlive;
        if (!isGhost)
            actor.model?.ResetMaterial();
        else if (Kernel.pack.GetObject<Material>(OrvoPath.BUNDLE_PATH_MATERIAL, OrvoPath.HOLOGRAM_MATERIAL) is { } hologram)
            actor.model?.SetMaterial(_ => hologram);
    }
}
