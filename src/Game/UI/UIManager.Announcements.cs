using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The popups that open by themselves, in the order in which they take their turns.</summary>
public enum Announcement { NewArms, LevelUp, Season, Round, Exclusion, FuelOffer, Offer, Goal }

/// <summary>Announcements: popups that open by themselves, one at a time, and only while the player is not busy.</summary>
public sealed partial class UIManager
{
    /// <summary>
    /// Seconds for which the screen must be free before the next announcement. In that time a page fades, the button of a goal
    /// opens its own page, and the first steps of a scene find out what is due.
    /// </summary>
    const double AnnouncementPause = 0.3;

    readonly Action?[] mAnnouncements = new Action?[(int)Announcement.Goal + 1];
    double mBusyUntil;
    long mAnnouncementFrame;
    bool mIsUnasked;

    /// <summary>Whether any announcement is waiting.</summary>
    public bool hasAnnouncement => NextAnnouncement >= 0;

    int NextAnnouncement => Array.FindIndex(mAnnouncements, static show => show is not null);

    /// <summary>
    /// Whether announcements must wait. The goal's panel does not count, because it closes for them; a lesson counts unless it
    /// waits for a click on a building.
    /// </summary>
    bool IsPlayerBusy =>
        mPopupList.Exists(static popup => popup is not (UI2D_Quest or UI2D_TutorialArrow { target: null }))
        || IsShow("ui_gamePopup") || IsShow("ui_receivePopup") || SystemUI.IsShowMessage() || SystemUI.isWaiting
        || Director.sceneChanging || Stage.Current.Parts.Get<Input>().IsPressed
        || Director.fixSelection is not null || Director.selection is { } held && Director.IsDragging(held)
        || Director.town.isMapEditMode
        || Director.tutorial is { holdsBackKey: true, awaitsBuilding: false };

    /// <summary>Queues a popup to open when its turn comes. It replaces a waiting one of the same kind.</summary>
    public void Announce(Announcement kind, Action show) => mAnnouncements[(int)kind] = show;

    /// <summary>Drops the waiting announcements, from a kind on.</summary>
    public void DropAnnouncements(Announcement first = default) => mAnnouncements.AsSpan((int)first).Clear();

    /// <summary>
    /// Opens the next announcement if it is time. The town and the sea chart call it every frame in which they run.
    /// </summary>
    public void UpdateAnnouncements()
    {
        var clock = Stage.Current.Clock;
        bool hasJustBegun = clock.Frame > mAnnouncementFrame + 1;
        mAnnouncementFrame = clock.Frame;
        if (hasJustBegun || IsPlayerBusy)
            mBusyUntil = clock.RealTime + AnnouncementPause;
        int next = NextAnnouncement;
        var kind = (Announcement)next;
        if (next < 0 || clock.RealTime < mBusyUntil || MayBePreceded(kind))
            return;
        var show = mAnnouncements[next]!;
        mAnnouncements[next] = null;
        ShowUnasked(show);
        if (kind != Announcement.Goal && IsPlayerBusy && IsShow("ui_quest"))
            GetUI<UI2D_Quest>("ui_quest")!.GiveWay();
    }

    /// <summary>
    /// Opens a page for which the player has not asked. In its first moment it takes no press, which would be meant for what was
    /// there before.
    /// </summary>
    public void ShowUnasked(Action show)
    {
        mIsUnasked = true;
        try
        {
            show();
        }
        finally
        {
            mIsUnasked = false;
        }
    }

    /// <summary>
    /// Whether an announcement with an earlier turn may still come: with an answer, or with experience that is still flying to
    /// the player's bar.
    /// </summary>
    bool MayBePreceded(Announcement kind) =>
        Kernel.net.isSending || kind > Announcement.LevelUp && IsLoaded<UI2D_User>("ui_user") is { isRising: true };
}
