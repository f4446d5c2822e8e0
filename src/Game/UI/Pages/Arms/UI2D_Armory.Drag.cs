using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

// Composing a deck by dragging cards between the collection and the slots.
public sealed partial class UI2D_Armory
{
    /// <summary>The card that is being dragged; its copy follows the pointer.</summary>
    Item? mDragged;

    void OnDragItem(Item card, PointerMoment moment, PointerEvent e)
    {
        if (moment == PointerMoment.BeginDrag)
            PickUp(card, e);
        if (mDragged != card)
            return;
        mEquipSourceItem!.itemTM.LocalPosition = new Vector3(e.On(_tmScrollRectAnchor.Get<UIRect>()!), 0);
        if (moment != PointerMoment.EndDrag)
            return;
        card.SetEmpty(false);
        PutDown(card.itemInfo, e.Hit.Object);
    }

    void PickUp(Item card, PointerEvent e)
    {
        // A collection that is longer than its frame scrolls, except when the selected card is dragged.
        if (card != mSelectedItem && card.itemTM.GetInParents<ScrollView>() is { CanScroll: true } list)
        {
            e.Dragged = list.Object;
            list.OnBeginDrag(e);
        }
        else if (interactable && mBehavior == Behavior.Default && !IsLesson && card.IsUsable)
        {
            ResetBehavior(deselect: false);
            Select(card);
            card.Targeting();
            card.SetEmpty(true);
            (mDragged, mEquipSourceItem) = (card, Lift(card));
            mEquipSourceItem.LetsPointersThrough();
            MarkTargets();
        }
    }

    void PutDown(ItemInfo held, SceneObject? onto)
    {
        var shelf = ShelfOf(held.category);
        var target = onto?.GetInParents<Item>();
        bool isFromDeck = held.slotType == SlotType.Formation;
        if (target is not null && IsTarget(target))
        {
            if (isFromDeck)
                shelf.Ids[held.formation_index] = target.itemInfo.id;
            shelf.Ids[target.itemInfo.formation_index] = held.id;
        }
        else if (isFromDeck && target is { IsUsable: true, itemInfo: { slotType: SlotType.Collection } spare })
            shelf.Ids[held.formation_index] = spare.id;
        else if (isFromDeck && onto?.GetInParents<ScrollView>()?.Object.Parent?.Parent == _objCollection
            && shelf.Slots.Shown.Count(slot => slot.itemInfo.id != 0) > 1) // an empty row would not be saved
            shelf.Ids[held.formation_index] = 0;
        else
        {
            ResetBehavior(deselect: false);
            return;
        }
        Rearrange(shelf, held.id);
        Director.audio.Play(audio_equip, Object);
    }
}
