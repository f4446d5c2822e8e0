using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A box with an arrow beside an element of another page. Any tap and the back key close it.</summary>
public class UITooltipBase : UIToolBase, IBackButton
{
    /// <summary>The order in which the sides of the target are tried.</summary>
    public enum Type { HorizonFirst, VerticalFirst, VerticalLowFirst }

    public enum Sides { Top, Right, Bottom, Left }

    [Wired("_root")] UIRect mRootRT = null!;
    [Wired("_back")] UIRect mImgRT = null!;
    [Wired("_arrow")] UIRect mArrowRT = null!;
    [Wired] UIRaypassButton? _btnBack;
    UIRect? mScreenRT;
    UIRect? mTargetRT;
    Vector2 mArrowLocal;

    public override void Initialize()
    {
        base.Initialize();
        _btnBack?.onClick = Hide;
        InitTooltip(RTM, mRootRT, mImgRT, mArrowRT, 0);
    }

    /// <summary>
    /// Sets the elements of the tooltip. Their sizes are read each time that it is positioned, so it adapts to a new window size.
    /// </summary>
    public void InitTooltip(UIRect screen, UIRect root, UIRect back, UIRect arrow, float headMargin) =>
        (mScreenRT, mRootRT, mImgRT, mArrowRT, mArrowLocal) = (screen, root, back, arrow, default);

    public override void Show()
    {
        Object.MoveToFront();
        base.Show();
        Director.ui.AddBackButtonTooltip(this);
        Stage.Parts.Get<Input>().TakeBurstAsOne(); // or it would open the tooltip and close it again
    }

    public override void Hide()
    {
        base.Hide();
        Director.ui.RemoveBackButtonTooltip(this);
    }

    public virtual void OnClickBackButton()
    {
        if (interactable)
            OnBackButton();
    }

    public virtual void OnBackButton() => Hide();

    public void SetTooltip(Type t, UIRect targetRT, bool centralArrow, bool refreshImgSize)
    {
        mTargetRT = targetRT;
        SetPosition(t, default, centralArrow, refreshImgSize);
    }

    /// <summary>Positions the tooltip beside a point, counted from the screen's lower left.</summary>
    public void SetTooltip(Type t, Vector3 targetPos, bool centralArrow, bool refreshImgSize)
    {
        mTargetRT = null;
        SetPosition(t, targetPos, centralArrow, refreshImgSize);
    }

    void SetPosition(Type t, Vector3 point, bool centralArrow, bool refreshImgSize)
    {
        if (refreshImgSize)
            mRootRT.RebuildLayoutNow();
        var target = mTargetRT is null
            ? new Rect(point.X, point.Y, 0, 0)
            : TooltipPlacement.CalcRectOnScreen(mScreenRT!, mTargetRT);
        mArrowLocal = TooltipPlacement.Apply(t, target, centralArrow, mScreenRT!, mRootRT, mImgRT, mArrowRT);
    }

    /// <summary>Lets the arrow follow the box while that opens.</summary>
    protected override void OnLateFrame()
    {
        if (isShow)
            TooltipPlacement.HoldArrow(mArrowRT, mRootRT, mArrowLocal);
    }

    /// <summary>Passes the click on to the button behind, unless that is the tooltip's own target.</summary>
    public void ClickBehindButton(Button? exceptButton)
    {
        var pointers = Stage.Parts.Get<Pointers>();
        var tap = pointers.MakeEvent(Stage.Parts.Get<Input>().Position);
        var hits = new List<PointerHit>();
        pointers.FindAll(tap, hits);
        foreach (var hit in hits)
        {
            tap.Hit = hit;
            if (hit.Object?.Get<Selectable>() is not { } control || control == exceptButton)
                continue;
            if (control is Button button && button.Object != mTargetRT?.Object)
                SelectButton(tap, button);
            return;
        }
    }

    /// <summary>Presses a button as a person would, and releases it a frame later.</summary>
    public void SelectButton(PointerEvent pointer, Button button) => StartTask(DoSelectButton(pointer, button));

    IEnumerator DoSelectButton(PointerEvent pointer, Button button)
    {
        var pointers = Stage.Parts.Get<Pointers>();
        pointers.Send(button.Object, PointerMoment.Enter, pointer);
        pointers.Send(button.Object, PointerMoment.Down, pointer);
        yield return null;
        pointers.Send(button.Object, PointerMoment.Up, pointer);
        pointers.Send(button.Object, PointerMoment.Click, pointer);
        pointers.Send(button.Object, PointerMoment.Exit, pointer);
    }
}
