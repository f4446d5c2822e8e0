using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A sign that floats in the scene. A sign with a motion opens and closes by it and stays active meanwhile; the code that places
/// the sign activates it.
/// </summary>
public class UI3DBase : UIBase
{
    SceneTask? mCloseRoutine;
    Model.AniRequest? mLastTrigger;

    /// <summary>The area of the sign: its corner in points of the canvas, its size in units of the world.</summary>
    public Rect bound { get; private set; }

    /// <summary>The sign's order within a priority step of its anchor: the lowest one is at the bottom.</summary>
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

    /// <summary>Fires a trigger of the sign's motion, and remembers the state that it is about to leave.</summary>
    public virtual void SetTrigger(string id)
    {
        if (openAnimator is not { IsInitialized: true })
            return;
        openAnimator.SetTrigger(id);
        mLastTrigger = new Model.AniRequest(openAnimator, id);
    }

    /// <summary>Called when the anchor of the sign was shown or hidden.</summary>
    public virtual void OnChangeAnchorView(bool view) { }

    /// <summary>Hides the sign, and returns it to its pool once it has closed.</summary>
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

    /// <summary>Makes a click on the sign one on the thing over which it hangs.</summary>
    protected void ClickAnchor()
    {
        if (Object.GetInParents<TagAnchor>()?.anchor is ISelectableObject thing)
            Director.OnClickObject(thing, thing.GetType());
    }

    /// <summary>Activates and initialises a copy from a pool, which comes inactive and uninitialised.</summary>
    protected void Wake()
    {
        Object.SetActive(true);
        Initialize();
    }

    /// <summary>Turns a sign towards the camera, without roll.</summary>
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
