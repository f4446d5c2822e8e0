using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A building in the inventory of the layout editor. Dragged upwards it goes to the island; dragged sideways it scrolls the list.
/// </summary>
public sealed class UI2D_MapEditorInventorySlot : UIBase, IDrag
{
    /// <summary>The horizontal distance in points from which a drag scrolls the list.</summary>
    const float SwipeWidth = 100;

    [Wired("img_inventoryItemObj")] UIRect mImgInventoryItemObj = null!;
    [Wired("img_icon")] IconSet mImgIcon = null!;
    [Wired("txt_lv")] Text mTxtLv = null!;

    TownSupervisor.BuildingController mSlotBuilding = null!;
    float mInitInputMoveX, mInitInputY;

    ScrollView mScrRect => field ??= Object.GetInParents<ScrollView>()!;

    static bool IsLesson => Director.tutorial.tutorialUseStepId == TutorialSupervisor.TutorialStep.PartStep_MapEdit;

    public void SetInfo(TownSupervisor.BuildingController building)
    {
        mSlotBuilding = building;
        mTxtLv.Value = LocalHelper.GetTextFormat("STATE_LEVEL", building.info.level);
        mImgIcon.Apply(building.info.data.sid ?? "");
        building.actor.Place(Vector3.Zero);
    }

    public void OnBeginDrag(PointerEvent e)
    {
        if (IsLesson)
            return;
        (mInitInputMoveX, mInitInputY) = (e.PressPosition.X, e.PressOn(RTM).Y);
        mScrRect.OnBeginDrag(e);
    }

    public void OnDrag(PointerEvent e)
    {
        if (IsLesson)
            return;
        float pull = e.On(RTM).Y - mInitInputY;
        if (MathF.Abs(e.Position.X - mInitInputMoveX) >= SwipeWidth)
        {
            mScrRect.OnDrag(e);
            Lift(0);
        }
        else if (pull > mImgIcon.RTM.Size.Y / 2)
        {
            HandOver(e);
        }
        else
        {
            Lift(pull);
        }
    }

    public void OnEndDrag(PointerEvent e)
    {
        Lift(0);
        mScrRect.OnEndDrag(e);
    }

    /// <summary>Passes the rest of the drag on to the building itself.</summary>
    void HandOver(PointerEvent e)
    {
        var pointer = new Vector3(e.Position, 0);
        if (!Director.cam.ctrl.GetRayPos(pointer, out var ground))
            return;
        OnEndDrag(e);
        var building = mSlotBuilding; // this card shows the next one from here on
        Director.town.GetBuildingFromInventory(building, ground);
        Director.OnBeginDragObject(building.actor, building.actor.GetType(), pointer);
        e.Dragged = building.actor.Object;
    }

    void Lift(float height) => mImgInventoryItemObj.AnchoredPosition = new Vector2(0, height);
}
