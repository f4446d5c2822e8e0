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

    /// <summary>Opens or closes a motion that is steered by a bool, and not by triggers alone.</summary>
    public static void SetOpen(Animator animator, bool open)
    {
        animator.SetBool(openSID, open);
        if (open)
            animator.SetTrigger(openTriggerSID);
    }
}

/// <summary>A page that opens and closes by its motion, if it has one.</summary>
public abstract class UIMotionBase : UIBase
{
    public Animator? uiAnimator { get; private set; }

    /// <summary>Whether its motion is opened by a bool, and not by a trigger alone.</summary>
    protected bool Lasts { get; set; }

    public override void InitView()
    {
        uiAnimator = Object.Get<Animator>();
        if (uiAnimator is not null)
            isShow = false;
    }

    public override void Show() => Open(PageMotion.openSID);

    protected void Open(string trigger)
    {
        if (uiAnimator is null)
        {
            base.Show();
            return;
        }
        if (isShow)
            return;
        if (Lasts && trigger == PageMotion.openSID)
            PageMotion.SetOpen(uiAnimator, true);
        else
            uiAnimator.SetTrigger(trigger);
        isShow = true;
    }

    public override void Hide()
    {
        if (uiAnimator is null)
        {
            base.Hide();
            return;
        }
        if (!isShow)
            return;
        isShow = false;
        if (Lasts)
            PageMotion.SetOpen(uiAnimator, false);
        else
            uiAnimator.SetTrigger(PageMotion.closeSID);
    }
}

/// <summary>A dialog: has its place in the order of the open popups and takes the back key.</summary>
public class UIPopupBase : UIMotionBase, IBackButton
{
    /// <summary>Popups with a higher one lie above others, whenever they were opened.</summary>
    public int popOrder { get; set; }

    /// <summary>Whether its motion is opened by a bool, and not by a trigger alone.</summary>
    public bool popupAniType1 { get => Lasts; set => Lasts = value; }

    /// <summary>Whether it opens and closes without a sound: it is no page to the player.</summary>
    protected virtual bool IsSilent => false;

    /// <summary>Whether it has to be watched or clicked through to its end.</summary>
    public virtual bool ignoresBackKey => false;

    /// <summary>Opens it, unless it is the late answer to a request of an earlier scene that would do so.</summary>
    public override void Show()
    {
        if (isShow || Packet.isAnswerLate)
            return;
        base.Show();
        Director.ui.OnOpenedPopup(this);
        Director.ui.AddBackButton(this);
        PlayPageSound("page_open");
    }

    /// <summary>Shows it for the tutorial: the back key does not close it.</summary>
    public void ShowTutorial()
    {
        if (isShow)
            return;
        Open(PageMotion.tutorial);
        Director.ui.OnOpenedPopup(this);
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        base.Hide();
        Director.ui.RemoveBackButton(this);
        Director.ui.OnClosedPopup(this);
        PlayPageSound("page_close");
    }

    void PlayPageSound(string key)
    {
        if (!IsSilent && !Director.sceneChanging)
            Director.audio.Play(key, Object.Position);
    }

    public void OnClickBackButton()
    {
        if (interactable && !ignoresBackKey)
            OnBackButton();
    }

    /// <summary>What the back key does. By default it closes the popup.</summary>
    public virtual void OnBackButton() => Hide();
}

/// <summary>A full-screen display that stands below all popups.</summary>
public class UIMainBase : UIMotionBase
{
    public void ShowTutorial()
    {
        if (uiAnimator is not null)
            Open(PageMotion.tutorial);
    }
}

/// <summary>Something that lies over the screen for a while: message box, building bar, tooltip.</summary>
public class UIToolBase : UIMotionBase
{
    public UIToolBase() => Lasts = true;

    public bool ExistAnimator() => uiAnimator is not null;

    public override void InitView()
    {
        base.InitView();
        if (uiAnimator is not null)
            return;
        Object.SetActive(false);
        isShow = false;
    }
}
