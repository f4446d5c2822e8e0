using System.Collections;
using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

// Composing a deck by taps: selecting a card, putting it into the deck, and swapping two cards of the deck.
public sealed partial class UI2D_Armory
{
    /// <summary>The effect of a tap on a slot: select it, put the waiting card there, or swap it with the selected one.</summary>
    public enum Behavior { Default, Use, Change }

    const string audio_equip = "armory_arms_change";

    /// <summary>The speed of a card's flight, in whole flights per second.</summary>
    const float slot_move_speed = 10;

    [Wired] SceneObject _objCollection = null!, _objUseTable = null!, _tmUseTableAnchor = null!;

    Behavior mBehavior;
    bool mUseMode;
    Item? mSelectedItem;

    /// <summary>The copy of a card that waits for its slot, or the slot that is to be swapped.</summary>
    Item? mEquipSourceItem;

    SceneTask? mMove;

    /// <summary>The step that follows when the cards that are flying into the deck have arrived.</summary>
    Action? mOnLanded;

    void OnSelectItem(Item selected)
    {
        // A second click during the flight would put one card into two slots.
        if (mOnLanded is not null)
            return;
        if (mBehavior == Behavior.Default)
        {
            if (mSelectedItem?.Equals(selected) != true)
                Select(selected);
        }
        else if (!IsTarget(selected))
            ResetBehavior(deselect: !selected.Equals(mEquipSourceItem) || selected.itemInfo.slotType == SlotType.Collection);
        else if (mBehavior == Behavior.Use)
            EquipProcess(selected);
        else
            ChangeProcess(selected);
    }

    void Select(Item card)
    {
        mSelectedItem?.Deselect();
        (mSelectedItem = card).Select();
        SetArmsInfo(card.itemInfo.armsInfo);
        SetItemInfo(card.itemInfo.equipmentData, card.itemInfo.equipmentCount);
        ChangeCategory(card.itemInfo.category);
    }

    /// <summary>Whether the card that is being moved can go to a slot.</summary>
    bool IsTarget(Item card) => mEquipSourceItem is { } source && !card.Equals(source)
        && card.itemInfo.category == source.itemInfo.category && card.itemInfo.slotType == SlotType.Formation
        && (card.IsUsable || card.itemInfo.slotState == SlotState.Addable && mBehavior != Behavior.Change);

    /// <summary>Marks the slots that can take the card, and returns whether there are any.</summary>
    bool MarkTargets()
    {
        bool isAny = false;
        foreach (var slot in mArms.Slots.Shown.Concat(mSkills.Slots.Shown))
        {
            slot.SetSelectable(IsTarget(slot));
            isAny |= IsTarget(slot);
        }
        return isAny;
    }

    void OnButtonItem(Behavior behavior, Item clicked)
    {
        if (mBehavior != Behavior.Default)
            return;
        if (behavior == Behavior.Use)
        {
            OnUseButton(clicked);
            return;
        }
        (mBehavior, mEquipSourceItem) = (Behavior.Change, clicked);
        if (MarkTargets())
            clicked.Targeting();
        else
            ResetBehavior(deselect: false);
    }

    void OnArmsUseButton(ArmsInfo armsInfo)
    {
        if (mArms.Find(armsInfo.dataID) is { itemInfo.slotType: SlotType.Collection } entry)
            OnUseButton(entry);
    }

    /// <summary>Takes a card from the collection and lets it wait for its slot.</summary>
    void OnUseButton(Item clicked)
    {
        var copy = Lift(clicked, _ => OnSelectCancel());
        (mBehavior, mEquipSourceItem, interactable) = (Behavior.Use, copy, false);
        UseTableActive(true);
        MarkTargets();
        Move((copy, _tmUseTableAnchor));
        if (Lesson != TutorialStep.NewStep5)
            return;
        copy.itemInteractable = false;
        foreach (var (index, slot) in ShelfOf(clicked.itemInfo.category).Slots.Shown.Index())
        {
            bool isArm = clicked.itemInfo.category == Category.Arms;
            slot.itemInteractable = PointAt(slot, isArm ? slot.itemInfo.slotState == SlotState.Addable : index == 0);
            if (isArm)
                slot.SetSelectable(slot.itemInteractable);
        }
    }

    /// <summary>Creates a copy of a card at the same position, which can move.</summary>
    Item Lift(Item card, Action<Item>? onSelect = null)
    {
        var copy = ShelfOf(card.itemInfo.category).Moving.Next();
        copy.InitShow(card.itemInfo with { slotType = SlotType.Formation, onSelect = onSelect, onButton = null, onDrag = null });
        copy.itemTM.Position = card.itemTM.Position;
        return copy;
    }

    /// <summary>Lets the waiting card fly into a slot, and the slot's former card into the gap that is left.</summary>
    void EquipProcess(Item slot)
    {
        var source = mEquipSourceItem!;
        var shelf = ShelfOf(source.itemInfo.category);
        var gap = shelf.Find(source.itemInfo.id)!;
        uint id = shelf.Ids[slot.itemInfo.formation_index] = source.itemInfo.id;
        mOnLanded = () => EquipItem(shelf, id);
        gap.SetEmpty(true);
        UseTableActive(false);
        Director.audio.Play(audio_equip, Object);
        if (slot.itemInfo.slotState == SlotState.Item)
        {
            slot.SetEmpty(true);
            Move((source, slot.itemTM), (Lift(slot), gap.itemTM));
        }
        else
            Move((source, slot.itemTM));
    }

    void EquipItem(Shelf shelf, uint id)
    {
        Rearrange(shelf, id);
        if (Lesson != TutorialStep.NewStep5)
            return;
        mSelectedItem?.Deselect();
        Director.tutorial.HideTutorialArrow2D();
        Director.tutorial.GeneralTutorialStart();
        ChangeCategory(Category.Skill);
    }

    /// <summary>Swaps the selected slot with another one.</summary>
    void ChangeProcess(Item other)
    {
        var (from, to) = (mEquipSourceItem!.itemInfo, other.itemInfo);
        var shelf = ShelfOf(from.category);
        (shelf.Ids[from.formation_index], shelf.Ids[to.formation_index]) = (to.id, from.id);
        Rearrange(shelf, from.id);
        Director.audio.Play(audio_equip, Object);
    }

    /// <summary>Updates a row that has changed, and selects the card that has moved.</summary>
    void Rearrange(Shelf shelf, uint moved)
    {
        ResetBehavior(deselect: true);
        BuildRow(shelf);
        BuildCollections();
        if (shelf.Find(moved) is { } card)
            Select(card);
    }

    void Move(params (Item Card, SceneObject Goal)[] ways)
    {
        mMove?.Stop();
        mMove = StartTask(Steps(Array.ConvertAll(ways, way => way.Card.itemTM.Position)));

        IEnumerator Steps(Vector3[] starts)
        {
            for (float t = 0; t < 1;)
            {
                t += Stage.Clock.Delta * slot_move_speed;
                for (int i = 0; i < ways.Length; i++)
                    ways[i].Card.itemTM.Position = SimMath.Lerp(starts[i], ways[i].Goal.Position, t);
                yield return null;
            }
            Land();
        }
    }

    void Land()
    {
        var landed = mOnLanded;
        (mMove, mOnLanded, interactable) = (null, null, true);
        landed?.Invoke();
    }

    void OnSelectCancel() => ResetBehavior(deselect: !mUseMode);

    /// <summary>Cancels the current action. Cards that are already flying arrive at once.</summary>
    void ResetBehavior(bool deselect)
    {
        if (mMove is not null)
        {
            mMove.Stop();
            Land();
        }
        (mBehavior, mEquipSourceItem, mDragged) = (Behavior.Default, null, null);
        mArms.Moving.Clear();
        mSkills.Moving.Clear();
        UseTableActive(false);
        if (!deselect)
        {
            mSelectedItem?.Select();
            return;
        }
        mSelectedItem?.Deselect();
        mSelectedItem = null;
        SetArmsInfo(null);
        SetItemInfo(null, 0);
    }

    void UseTableActive(bool active)
    {
        mUseMode = active;
        _objCollection.SetActive(!active);
        _objUseTable.SetActive(active);
        foreach (var slot in mArms.Slots.Shown.Concat(mSkills.Slots.Shown))
            slot.SetSelectable(false);
    }
}
