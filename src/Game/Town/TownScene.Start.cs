using System.Collections;
using static Orvo.Game.Packet.Attendance;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>
/// The start of the town scene: one greeting after the other, each of which may have nothing to say, then the pages and the
/// camera's flight.
/// </summary>
public sealed partial class TownScene
{
    /// <summary>Days of the monthly calendar from one offer to the next.</summary>
    const int DaysBetweenOffers = 3;

    /// <summary>Counts the visits to the town; incremented whenever the town is left.</summary>
    int entry;

    /// <summary>
    /// Whether an offer follows the greetings. Set when the calendar gives a gift, which happens only at a day's first start.
    /// </summary>
    bool mIsOfferDue;

    /// <summary>Whether the calendars are being asked for or shown.</summary>
    public bool isGivingGifts { get; private set; }

    /// <summary>
    /// Wraps a later step of this visit. It is skipped if the town was left meanwhile, so that closing the popups does not
    /// continue the sequence.
    /// </summary>
    Action Later(Action step)
    {
        int own = entry;
        return () =>
        {
            if (own == entry)
                step();
        };
    }

    Action<T> Later<T>(Action<T> step)
    {
        int own = entry;
        return value =>
        {
            if (own == entry)
                step(value);
        };
    }

    void ProceedStartSequence()
    {
        mReadyToRunTown = false;
        if (Tutorial.isGeneralTutorialState)
        {
            SetReadyToRunTown(true);
            Tutorial.TownUI_Active(false);
            Tutorial.GeneralTutorialStart();
        }
        else if (Tutorial.IsTutorialCompletionIdCheck((int)TutorialStep.PartStep_PveStage2)
            || Tutorial.IsPartTutorialPveStage2ClearCheck())
        {
            isGivingGifts = true;
            My.attendanceNew.Check(Later<AnsAttendance?>(CheckAttendanceNew));
        }
        else
        {
            mIsIntro = Director.cam.camLock = false;
            SetReadyToRunTown(true);
            Tutorial.TownAllBtnInteractable(false);
            Tutorial.PartTutorialPveStage2Start();
        }
    }

    void CheckAttendanceNew(AnsAttendance? answer)
    {
        if (answer is { reward: >= 1 } && Director.ui.GetUI<UI2D_AttendanceNew>("ui_attendance") is { } page)
            Director.ui.ShowUnasked(() => page.Show(answer, Later(ProceedStartSequence1)));
        else
            ProceedStartSequence1();
    }

    void ProceedStartSequence1() =>
        My.attendanceMonthly.Check(Later<AnsAttendance?>(CheckAttendanceMonthly));

    void CheckAttendanceMonthly(AnsAttendance? answer)
    {
        mIsOfferDue |= answer is { reward: >= 1 and var day } && day % DaysBetweenOffers == 0;
        if (answer is { reward: >= 1 } && Director.ui.GetUI<UI2D_AttendanceMonthly>("ui_attendance_monthly") is { } page)
            Director.ui.ShowUnasked(() => page.Show(answer, Later(ProceedStartSequence2)));
        else
            ProceedStartSequence2();
    }

    void ProceedStartSequence2()
    {
        isGivingGifts = false;
        var next = Later(CheckBuffRewards);
        if (Director.userEvent.needUpdateBuff)
            Director.userEvent.ReqPlayerBuffs(_ => next());
        else
            ProceedStartSequence3();
    }

    void CheckBuffRewards()
    {
        var events = Director.userEvent;
        if (!events.buffRewardable || Director.ui.GetUI<UI2D_ReceivePopup>("ui_receivePopup") is not { } page)
        {
            ProceedStartSequence3();
            return;
        }
        page.Show(LocalHelper.GetText("GAMEPOPUP_FLAT_DESC_PAY"), [.. events.buffRewards], Later(ProceedStartSequence3));
        events.ConsumeBuffRewards();
    }

    void ProceedStartSequence3()
    {
        if (My.NeedCheckInvaded() && Director.ui.GetUI<UI2D_InvadedRecord>("ui_invadedPopup") is { } raid)
            Director.ui.ShowUnasked(() => raid.Show(Later<bool>(SetReadyToRunTown)));
        else if (NeedShowReview() && Director.ui.GetUI<UI2D_Review>("ui_review") is { } review)
            Director.ui.ShowUnasked(() => review.Show(Later<bool>(SetReadyToRunTown)));
        else
            SetReadyToRunTown(true);
        Tutorial.IsPartTutorialMaterialCheck();
    }

    /// <summary>
    /// Whether to ask for a rating: after a victory, if the player has fought enough battles since last saying no.
    /// </summary>
    static bool NeedShowReview()
    {
        var record = Director.playerPrefs.GetRecorder<PlayerPrefsManager.ReviewNoticeRecorder>(PlayerPrefsManager.reviewNotice);
        if (!My.winLastBattle || record.IsIncluded(OrvoC.reviewed) || !record.IsRemindMeLaterTimePassed())
            return false;
        int stage = record.IsIncluded(OrvoC.remindMeLater) ? 2 : record.IsIncluded(OrvoC.everPlayed) ? 1 : 0;
        return My.battlePlayedCount >= Constants.REVIEW_REQUIRED_BATTLE_COUNT[stage];
    }

    void SetReadyToRunTown(bool value)
    {
        Director.userEvent.ReqDailyMissionInfo(null);
        if (mIsIntro)
            PlayIntro();
        Town.Play();
        RestoreSelection();
        InitBuildingControllerIndicates();
        UI_Open();
        if (mParam is not null)
            OpenRequested(mParam);
        if (Director.userEvent.IsEventPeriod())
            Director.userEvent.ReqStatus(null);
        Director.clientNet.KeepOpen();
        Director.uxNavi.BeginSceneProcess();
        mReadyToRunTown = value;
    }

    /// <summary>Starts the camera's flight, even while the loading screen is still opening.</summary>
    void PlayIntro()
    {
        if (Tutorial.isGeneralTutorialState && (Tutorial.tutorialUseStepId == TutorialStep.NewStep2 || IsLedToBuilding))
            return;
        if (Director.sceneChanging)
            Director.PlayTask(Intro(isArriving: true));
        else
            Director.AddTask(Intro(isArriving: false));
    }

    IEnumerator Intro(bool isArriving)
    {
        var prop = Director.cam.props.town;
        var end = Later(OnEndIntro);
        Director.PlayTask(UnloadLoot());
        yield return Director.cam.Translate(Town.GetEnableCenterPos(), prop.defaultDistance, prop.introTime, prop.introCurve);
        mIsIntro = Director.cam.camLock = false;
        while (isArriving && Director.sceneChanging) // or the arrival would be taken for a departure
            yield return null;
        end();
    }

    void OnEndIntro()
    {
        Town.RefreshSaleProducts();
        // An offer waits for the next entry if the player is on the way to a battle or a replay.
        bool isSettingOut = Director.sceneChanging || Director.ui.IsShow("ui_battleMode") || Director.ui.IsShow("ui_match");
        if (!isSettingOut && mIsOfferDue)
            Director.ui.Announce(Announcement.Offer, OfferPack);
    }

    void OfferPack()
    {
        mIsOfferDue = false;
        if (Town.NeedShowPopupShop(out var product))
            Director.ui.GetUI<UI2D_PopupShop>("ui_popupShop")?.Show(product);
    }
}
