using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A sign that floats in the scene. One with a motion opens and closes by it and stays active meanwhile: whoever places it
/// switches it on.
/// </summary>
public class UI3DBase : UIBase
{
    SceneTask? mCloseRoutine;
    Model.AniRequest? mLastTrigger;

    /// <summary>All that it covers: the corner in points of the canvas, the size in units of the world.</summary>
    public Rect bound { get; private set; }

    /// <summary>Among the signs of one step of an anchor, those with a lower one stand lower.</summary>
    public int uiStep { get; set; }

    public Animator? openAnimator { get; private set; }

    public override void Initialize()
    {
        base.Initialize();
        bound = Around(Object, default).Divide(Director.canvas3D.PixelsPerUnit);
        openAnimator = Object.Get<Animator>();
    }

    static Rect Around(SceneObject part, Rect all)
    {
        if (part.Get<UIRect>() is { } own)
            all = all.Expand(own.Rect);
        foreach (var child in part.Children)
        {
            if (child.Active)
                all = Around(child, all);
        }
        return all;
    }

    public override void Show()
    {
        if (openAnimator is null)
        {
            base.Show();
        }
        else if (!isShow)
        {
            SetTrigger(PageMotion.openSID);
            isShow = true;
        }
    }

    public override void Hide()
    {
        if (openAnimator is null)
        {
            base.Hide();
        }
        else if (isShow)
        {
            isShow = false;
            openAnimator.SetTrigger(PageMotion.closeSID);
        }
    }

    /// <summary>Fires a trigger of its motion, and notes the state that is about to be left.</summary>
    public virtual void SetTrigger(string id)
    {
        if (openAnimator is not { IsInitialized: true })
            return;
        openAnimator.SetTrigger(id);
        mLastTrigger = new Model.AniRequest(openAnimator, id);
    }

    /// <summary>The anchor that holds it was shown or hidden.</summary>
    public virtual void OnChangeAnchorView(bool view) { }

    /// <summary>Hides it, and gives it back to its pool once it has closed.</summary>
    public virtual void HideAndDespawn()
    {
        bool isSeen = isShow && Object.IsActiveInHierarchy && openAnimator is not null;
        isShow = false;
        if (!isSeen)
        {
            OnDespawn();
            return;
        }
        SetTrigger(PageMotion.closeSID);
        mCloseRoutine ??= StartTask(CheckDespawn());
    }

    public virtual void OnDespawn() => Object.Despawn();

    /// <summary>
    /// Opens a shown sign again, because its motion restarts in the closed state whenever the object is activated.
    /// </summary>
    protected override void OnEnabled()
    {
        mCloseRoutine = null;
        if (!isShow || openAnimator is null)
            return;
        openAnimator.Enabled = true; // the animator may be enabled after this component
        SetTrigger(PageMotion.openSID);
    }

    protected override void OnDisabled() => mCloseRoutine = null;

    /// <summary>Activates and initialises a copy from a pool, which comes inactive and uninitialised.</summary>
    protected void Wake()
    {
        Object.SetActive(true);
        Initialize();
    }

    /// <summary>Turns an object to the eye, without roll.</summary>
    public static void FaceCamera(SceneObject sign)
    {
        var facing = Angles.Rotation(Angles.Of(Director.cam.ctrl.rotation) with { Z = 0 });
        if (sign.LocalRotation != facing)
            sign.LocalRotation = facing;
    }

    IEnumerator CheckDespawn()
    {
        do
            yield return null;
        while (mLastTrigger?.Update(0) == true);
        mCloseRoutine = null;
        OnDespawn();
    }
}
