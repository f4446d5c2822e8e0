using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The flat arrow of the tutorial. It follows the middle of the element that is to be pressed, as long as that exists. It
/// receives no clicks.
/// </summary>
public sealed class UI2D_TutorialArrow : UIPopupBase
{
    /// <summary>The distance that the arrow needs above a sign. With less room, it points up from below.</summary>
    const float Reach = 120;

    /// <summary>Seconds after which an arrow at rest looks again which texts are there.</summary>
    const double LookSeconds = 0.25;

    [Wired] SceneObject _arrow = null!, _away = null!;
    [Wired] UIRect _arrowTM = null!;
    [Wired] UIRaypassButton _back = null!;
    SceneObject? mTargetTM;
    Action? mOnClosed;
    bool mIs3d, mClosable, mActiveTarget;
    Vector3? mFollowedTo;
    ArrowApproach? mApproach;
    double mNextLook;

    protected override bool IsSilent => true;

    /// <summary>The element that the arrow follows; null while that is hidden.</summary>
    public SceneObject? target => isShow && _arrow.Active ? mTargetTM : null;

    /// <summary>Whether the arrow can be seen: it appears when its target has come to rest.</summary>
    public bool isVisible => target is not null && _arrow.IsActiveInHierarchy;

    /// <summary>The middle of the ripple to which the arrow points, on the plane of the screen canvas.</summary>
    public Vector3 tip => _arrow.Position;

    public override void Initialize()
    {
        base.Initialize();
        _back.onClick = OnClickBack;
        _back.blockRaycast = false;
    }

    public override void InitView() => Object.SetActive(false);

    /// <summary>Points at an element, and no longer at the previous one.</summary>
    /// <param name="target">An element of a page.</param>
    /// <param name="is3d">Whether the element's page is a sign in the world.</param>
    /// <param name="closable">Whether the arrow disappears with a click, or with its target. Otherwise it waits for the target to
    /// come back.</param>
    /// <param name="onClosed">Called when the arrow disappears.</param>
    public void Show(SceneObject target, bool is3d, bool closable, Action? onClosed)
    {
        (mTargetTM, mIs3d, mClosable, mOnClosed, mActiveTarget) = (target, is3d, closable, onClosed, false);
        (mFollowedTo, mApproach, mNextLook) = (null, null, 0);
        _arrow.SetActive(false);
        _arrowTM.Object.SetActive(false);
        _back.Object.SetActive(closable);
        Object.SetActive(true);
        isShow = true;
        Director.ui.OnOpenedPopup(this);
    }

    public override void Hide()
    {
        var closed = mOnClosed;
        (mTargetTM, mOnClosed) = (null, null);
        base.Hide();
        closed?.Invoke();
    }

    public void OnClickBack()
    {
        if (mClosable)
            Hide();
    }

    /// <summary>Positions the arrow late in the frame, when pages and camera have moved.</summary>
    protected override void OnLateFrame()
    {
        CheckTargetDeactivate();
        if (target is { } followed)
            FollowTarget(followed);
    }

    /// <summary>
    /// Whether it is time to look at the texts: not below a cutscene, nor again while the target is pressed, as it sinks then.
    /// </summary>
    bool MayTurn => Stage.Current.Clock.RealTime >= mNextLook && Director.tutorial.playingCutScene is null
        && (mApproach is null || !Kernel.input.input);

    void CheckTargetDeactivate()
    {
        bool isThere = IsThere(mTargetTM);
        if (mClosable && mActiveTarget && !isThere)
            Hide();
        else
            _arrow.SetActive(mActiveTarget = isThere);
    }

    /// <summary>Follows the target. The arrow appears when that has come to rest, and does not turn while it moves.</summary>
    void FollowTarget(SceneObject followed)
    {
        var middle = followed.ToWorld(new Vector3(followed.Get<UIRect>()?.Rect.Center ?? default, 0));
        var arrow = _arrowTM.Object;
        arrow.Position = mIs3d ? Director.cam.WorldToUI(middle) : middle;
        bool isMoving = arrow.LocalPosition != mFollowedTo;
        mFollowedTo = arrow.LocalPosition;
        if (mIs3d ? !isMoving : isMoving || !MayTurn)
            return;
        mNextLook = Stage.Current.Clock.RealTime + LookSeconds;
        var approach = mIs3d
            ? new ArrowApproach(arrow.LocalPosition.Y + Reach <= RTM.Rect.Y + RTM.Size.Y ? 0 : 180, default, 0)
            : ArrowApproach.Find(Canvas.Above(followed)!, followed, mApproach);
        mApproach = approach;
        _arrow.LocalEulerAngles = new Vector3(0, 0, approach.Angle);
        _arrow.LocalPosition = new Vector3(approach.Spot, 0);
        _away.LocalPosition = new Vector3(0, approach.Gap, 0);
        arrow.SetActive(true);
    }

    /// <summary>
    /// Whether an element is visible. Its page is checked too, because a page with a motion stays active when it has closed.
    /// </summary>
    static bool IsThere(SceneObject? thing)
    {
        if (!thing.Exists() || !thing.IsActiveInHierarchy)
            return false;
        for (var above = thing; above is not null; above = above.Parent)
        {
            if (above.Get<UIBase>() is { layerData: not null, isShow: false })
                return false;
        }
        return true;
    }
}
