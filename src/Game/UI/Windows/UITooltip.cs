using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A tooltip of the window family, positioned in the same way as a <see cref="UITooltipBase"/>.</summary>
public class UITooltip : UIPopup
{
    [Wired("_root")] UIRect _rootRT = null!;
    [Wired("_back")] UIRect _backRT = null!;
    [Wired("_arrow")] UIRect _arrowRT = null!;

    public void SetTooltip(UITooltipBase.Type t, UIRect targetRT, bool centralArrow, bool refreshImgSize) =>
        SetPosition(t, TooltipPlacement.CalcRectOnScreen(RTM, targetRT), centralArrow, refreshImgSize);

    /// <summary>Positions the tooltip beside a point, counted from the screen's lower left.</summary>
    public void SetTooltip(UITooltipBase.Type t, Vector3 targetPos, bool centralArrow, bool refreshImgSize) =>
        SetPosition(t, new Rect(targetPos.X, targetPos.Y, 0, 0), centralArrow, refreshImgSize);

    void SetPosition(UITooltipBase.Type t, Rect target, bool centralArrow, bool refreshImgSize)
    {
        if (refreshImgSize)
            _rootRT.RebuildLayoutNow();
        TooltipPlacement.Apply(t, target, centralArrow, RTM, _rootRT, _backRT, _arrowRT);
    }
}

/// <summary>
/// The probabilities of a chest's materials in each draw. A tap closes the tooltip, and also counts for the element behind it.
/// </summary>
public sealed class UI2D_TooltipPart2_new : UITooltip
{
    [Wired] UIRaypassButton _background = null!;
    UIRect? mTarget;
    List<int[]> mProps = [];

    /// <param name="targetRT">The element at which the tooltip points.</param>
    /// <param name="props">Up to three draws, each with three percentages.</param>
    public void Show(UIRect targetRT, List<int[]> props)
    {
        Hide(); // one that is open would keep its old contents
        (mTarget, mProps) = (targetRT, props);
        Show(Director.ui);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        AddToListener(_background, Hide);
    }

    protected override void OnShow()
    {
        base.OnShow();
        UI2D_TooltipPart2.FillTable(Object, mProps);
        if (mTarget is not null)
            SetTooltip(UITooltipBase.Type.VerticalFirst, mTarget, centralArrow: false, refreshImgSize: true);
        PageMotion.SetOpen(Object.Get<Animator>()!, true);
    }

    protected override void OnHide()
    {
        base.OnHide();
        PageMotion.SetOpen(Object.Get<Animator>()!, false);
    }

    protected override void OnChangeInteractable(bool interactable)
    {
        if (isShow)
            _background.blockRaycast = !interactable;
    }
}
