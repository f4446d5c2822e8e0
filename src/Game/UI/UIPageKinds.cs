using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// How a page with a motion opens and closes. Such a page stays active while closed: its motion makes it invisible and lets
/// pointers through.
/// </summary>
static class PageMotion
{
    public const string openSID = "open";
    public const string openTriggerSID = "openTrigger";
    public const string closeSID = "close";
    public const string tutorial = "tutorial";

    /// <summary>Opens by a state that lasts, not by a moment.</summary>
    public static void SetOpen(Animator animator, bool open)
    {
        animator.SetBool(openSID, open);
        if (open)
            animator.SetTrigger(openTriggerSID);
    }
}

/// <summary>A dialog: has its place in the order of the open popups and takes the back key.</summary>
public class UIPopupBase : UIBase, IBackButton
{
    Animator? mAnimator;

    public Animator? uiAnimator => mAnimator;

    /// <summary>Popups with a higher one lie above others, whenever they were opened.</summary>
    public int popOrder { get; set; }

    /// <summary>Whether its motion opens by a state that lasts.</summary>
    public bool popupAniType1 { get; set; }

    public override void InitView()
    {
        mAnimator = Object.Get<Animator>();
        if (mAnimator is null)
            base.Hide();
        else
            isShow = false;
    }

    public override void Show()
    {
        if (isShow)
            return;
        if (mAnimator is null)
        {
            base.Show();
        }
        else
        {
            if (popupAniType1)
                PageMotion.SetOpen(mAnimator, true);
            else
                mAnimator.SetTrigger(PageMotion.openSID);
            isShow = true;
        }
        Director.ui.OnOpenedPopup(this);
        Director.ui.AddBackButton(this);
    }

    /// <summary>Shows it for the tutorial: the back key does not close it.</summary>
    public void ShowTutorial()
    {
        if (isShow)
            return;
        if (mAnimator is null)
        {
            base.Show();
        }
        else
        {
            mAnimator.SetTrigger(PageMotion.tutorial);
            isShow = true;
        }
        Director.ui.OnOpenedPopup(this);
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        if (mAnimator is null)
        {
            base.Hide();
        }
        else
        {
            isShow = false;
            if (popupAniType1)
                PageMotion.SetOpen(mAnimator, false);
            else
                mAnimator.SetTrigger(PageMotion.closeSID);
        }
        Director.ui.RemoveBackButton(this);
        Director.ui.OnClosedPopup(this);
    }

    public void OnClickBackButton()
    {
        if (interactable)
            OnBackButton();
    }

    /// <summary>What the back key does; closes the popup unless a page knows better.</summary>
    public virtual void OnBackButton() => Hide();
}

/// <summary>A full-screen display that stands below all popups.</summary>
public class UIMainBase : UIBase
{
    Animator? mAnimator;

    public Animator? uiAnimator => mAnimator;

    public override void InitView()
    {
        mAnimator = Object.Get<Animator>();
        if (mAnimator is null)
            base.Hide();
        else
            isShow = false;
    }

    public override void Show()
    {
        if (mAnimator is null)
            base.Show();
        else if (!isShow)
            Open(PageMotion.openSID);
    }

    public void ShowTutorial()
    {
        if (mAnimator is not null && !isShow)
            Open(PageMotion.tutorial);
    }

    public override void Hide()
    {
        if (mAnimator is null)
        {
            base.Hide();
            return;
        }
        if (!isShow)
            return;
        isShow = false;
        mAnimator.SetTrigger(PageMotion.closeSID);
    }

    void Open(string trigger)
    {
        mAnimator!.SetTrigger(trigger);
        isShow = true;
    }
}

/// <summary>Something that lies over the screen for a while: message box, building bar, tooltip.</summary>
public class UIToolBase : UIBase
{
    Animator? mAnimator;

    public bool ExistAnimator() => mAnimator is not null;

    public override void InitView()
    {
        mAnimator = Object.Get<Animator>();
        if (mAnimator is null)
            base.InitView();
        else
            isShow = false;
    }

    public override void Show()
    {
        if (mAnimator is null)
        {
            base.Show();
            return;
        }
        if (isShow)
            return;
        PageMotion.SetOpen(mAnimator, true);
        isShow = true;
    }

    public override void Hide()
    {
        if (mAnimator is null)
        {
            base.Hide();
            return;
        }
        if (!isShow)
            return;
        PageMotion.SetOpen(mAnimator, false);
        isShow = false;
    }
}
