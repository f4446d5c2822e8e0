using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Opens and closes pages with a motion. Such a page stays active while it is closed: its motion makes it invisible and lets
/// pointers through.
/// </summary>
static class PageMotion
{
    public const string openSID = "open";
    public const string openTriggerSID = "openTrigger";
    public const string closeSID = "close";
    public const string tutorial = "tutorial";

    /// <summary>Opens or closes a motion that is controlled by a flag, and not by triggers alone.</summary>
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

    /// <summary>Whether the page's motion is controlled by a flag, and not by triggers alone.</summary>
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

/// <summary>A dialog. It has a position in the order of the open popups and handles the back key.</summary>
public class UIPopupBase : UIMotionBase, IBackButton
{
    /// <summary>The popup's order. Popups with a higher one are above others, whenever they were opened.</summary>
    public int popOrder { get; set; }

    /// <summary>Whether the popup's motion is controlled by a flag, and not by triggers alone.</summary>
    public bool popupAniType1 { get => Lasts; set => Lasts = value; }

    /// <summary>Whether the popup opens and closes without a sound, because it is no page to the player.</summary>
    protected virtual bool IsSilent => false;

    /// <summary>Whether the popup has to be watched or clicked through to its end.</summary>
    public virtual bool ignoresBackKey => false;

    /// <summary>Opens the popup, unless an answer that was requested in an earlier scene is trying to.</summary>
    public override void Show()
    {
        if (isShow || Packet.isAnswerLate)
            return;
        base.Show();
        Director.ui.OnOpenedPopup(this);
        Director.ui.AddBackButton(this);
        PlayPageSound("page_open");
    }

    /// <summary>Shows the popup for the tutorial: the back key does not close it.</summary>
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
        LeaveTextField();
        base.Hide();
        Director.ui.RemoveBackButton(this);
        Director.ui.OnClosedPopup(this);
        PlayPageSound("page_close");
    }

    /// <summary>Takes the keyboard from the popup's text field, which stays active after the popup has closed.</summary>
    void LeaveTextField()
    {
        var pointers = Stage.Parts.Get<Pointers>();
        if (pointers.Selected?.Get<InputField>()?.Object.GetInParents<UIPopupBase>() == this)
            pointers.Select(null);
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

    /// <summary>Handles the back key. By default it closes the popup.</summary>
    public virtual void OnBackButton() => Hide();
}

/// <summary>A full-screen page that stays below all popups.</summary>
public class UIMainBase : UIMotionBase
{
    public void ShowTutorial()
    {
        if (uiAnimator is not null)
            Open(PageMotion.tutorial);
    }
}

/// <summary>An element that covers a part of the screen for a while: message box, building bar, tooltip.</summary>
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
