using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The open popups, their order, and the receivers of the back key.</summary>
public sealed partial class UIManager
{
    readonly List<UIPopupBase> mPopupList = [];
    readonly List<IBackButton> mIBackButtons = [];
    readonly List<IBackButton> mIBackButtonTooltips = [];
    bool mLockBackButton;

    public bool hasPopup => topPopup is not null;
    public bool hasTooltip => mIBackButtonTooltips.Count > 0;

    /// <summary>The topmost open popup, except for the tutorial's arrow, which covers nothing.</summary>
    public UIPopupBase? topPopup => mPopupList.FindLast(static popup => popup is not UI2D_TutorialArrow);

    /// <summary>
    /// Puts an opening popup above those of its order, and all popups above everything else on their canvas except an open
    /// question.
    /// </summary>
    public void OnOpenedPopup(UIPopupBase popup)
    {
        if (mIsUnasked)
            Stage.Current.Parts.Get<Input>().NoteSurprise(popup.Object);
        PutOnTop(popup, mPopupList, static open => open.popOrder);
        RefreshResourcesTM();
    }

    public void OnClosedPopup(UIPopupBase popup)
    {
        mPopupList.Remove(popup);
        RefreshResourcesTM();
        if (!hasPopup && !popup.visibleResource && GetUI("ui_resource") is IResourceBar bar)
            MoveBeside(bar.TM, popup.Object, above: false); // the popup still fades, and the bar lay below it
    }

    /// <summary>Places the resource bar directly above the topmost popup that needs it, else below all popups.</summary>
    public void RefreshResourcesTM()
    {
        if (GetUI("ui_resource") is IResourceBar bar)
            PlaceBar(bar, mPopupList, static popup => popup.visibleResource);
        KeepQuestionOnTop();
    }

    /// <summary>
    /// Puts an open question back above a popup that has just come to the front, and the arrow above it, which may point at its
    /// answer.
    /// </summary>
    public void KeepQuestionOnTop()
    {
        if (!IsShow("ui_gamePopup"))
            return;
        GetUI("ui_gamePopup")!.Object.MoveToFront();
        IsLoaded<UIBase>(ArrowPage)?.Object.MoveToFront();
    }

    /// <summary>Adds a popup to the open ones, and moves all of them to the end of their canvas, by their order.</summary>
    static void PutOnTop<T>(T popup, List<T> open, Func<T, int> orderOf) where T : Component
    {
        popup.Object.MoveToFront();
        int children = popup.Object.Parent?.Children.Count ?? 0;
        open.Remove(popup);
        open.Add(popup);
        InsertionSort(open, (a, b) => orderOf(a).CompareTo(orderOf(b)));
        for (int i = 0; i < open.Count; i++)
            open[i].Object.SiblingIndex = children - open.Count + i;
    }

    static void PlaceBar<T>(IResourceBar bar, List<T> open, Predicate<T> needsBar) where T : Component
    {
        if (open.FindLast(needsBar) is { } topMost)
        {
            MoveBeside(bar.TM, topMost.Object, above: true);
            bar.Overlay();
            return;
        }
        if (open.Count == 0)
            bar.TM.MoveToFront();
        else
            MoveBeside(bar.TM, open[0].Object, above: false);
        bar.Underlay();
    }

    static void MoveBeside(SceneObject thing, SceneObject other, bool above)
    {
        int place = other.SiblingIndex;
        if (thing.SiblingIndex < place)
            place--; // taking the thing out moves the other one down
        thing.SiblingIndex = above ? place + 1 : place;
    }

    public void CloseAllPopup()
    {
        foreach (var popup in mPopupList.ToArray())
            popup.Hide();
        IsLoaded<UI2D_ArmsLvUp>("ui_armsLvUp")?.Hide(); // it covers the popups, but is none of them
        CloseMessageBox();
    }

    /// <summary>
    /// Closes popups that have opened behind the loading screen, such as the message of a late answer, before a scene begins.
    /// They would cover the new scene, which takes the back key away from them.
    /// </summary>
    public void CloseLatePopups()
    {
        if (mPopupList.Count > 0 || IsShow("ui_gamePopup"))
            CloseAllPopup();
    }

    /// <summary>Closes the game's message box with all waiting messages.</summary>
    public void CloseMessageBox() => Hide("ui_gamePopup");

    /// <summary>Sorts a list stably: equal elements keep their order.</summary>
    public static void InsertionSort<T>(IList<T> list, Comparison<T> comparison)
    {
        ArgumentNullException.ThrowIfNull(list);
        ArgumentNullException.ThrowIfNull(comparison);
        for (int i = 1; i < list.Count; i++)
        {
            var item = list[i];
            int j = i;
            for (; j > 0 && comparison(list[j - 1], item) > 0; j--)
                list[j] = list[j - 1];
            list[j] = item;
        }
    }

    /// <summary>Makes an object the next one to get the back key, or the next after an open question.</summary>
    public void AddBackButton(IBackButton b)
    {
        if (!mIBackButtons.Contains(b))
            mIBackButtons.Insert(mIBackButtons.Count - (mIBackButtons is [.., UI2D_MessageBox] ? 1 : 0), b);
    }

    public void RemoveBackButton(IBackButton b) => mIBackButtons.Remove(b);

    public void AddBackButtonTooltip(IBackButton b) => AddOnce(mIBackButtonTooltips, b);

    public void RemoveBackButtonTooltip(IBackButton b) => mIBackButtonTooltips.Remove(b);

    public void ClearBackButtons()
    {
        mIBackButtons.Clear();
        mIBackButtonTooltips.Clear();
    }

    public void LockBackButton(bool lockBack) => mLockBackButton = lockBack;

    /// <summary>
    /// Handles the back key. An open message of the system gets it; otherwise the last receiver does, and every open tooltip
    /// closes.
    /// </summary>
    public void OnClickBackButton()
    {
        if (mLockBackButton || Director.sceneChanging)
            return;
        if (SystemUI.TopMessage is { } message)
        {
            message.OnClickBackButton();
            return;
        }
        if (Director.movie.isActive)
        {
            SystemUI.MovieQuitApplication();
            return;
        }
        if (Director.tutorial.holdsBackKey)
        {
            SystemUI.QuitApplication(null);
            return;
        }
        var tooltips = mIBackButtonTooltips.ToArray(); // one that the receiver opens stays
        if (mIBackButtons.Count > 0)
            mIBackButtons[^1].OnClickBackButton();
        foreach (var tooltip in tooltips)
            tooltip.OnClickBackButton();
    }

    static void AddOnce(List<IBackButton> list, IBackButton b)
    {
        if (!list.Contains(b))
            list.Add(b);
    }
}

/// <summary>The bar with the player's resources, which moves between the popups.</summary>
public interface IResourceBar
{
    SceneObject TM { get; }

    /// <summary>Called when the bar has moved above a popup.</summary>
    void Overlay();

    /// <summary>Called when the bar has moved below all popups.</summary>
    void Underlay();
}
