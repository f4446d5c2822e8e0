/*
 * Shows the daily missions as rows, with a countdown to the reset. Show and Hide add and remove
 * Refresh as the handler for mission changes, and Refresh rebuilds the rows and the time text. A
 * row either leads to the place where its mission is played or asks for its reward, after a
 * question if the stores would overflow. The answer to that request ends in OnRewarded, which
 * shows the rewards or a refusal.
 */
using Orvo.Runtime;
using static Orvo.Game.DAILYMISSION_TYPE;

namespace Orvo.Game;

/// <summary>The daily missions, and the time until the next ones. Closing the page marks them as seen.</summary>
public sealed class UI2D_DailyMission : UIPopupBase
{
    [Wired] Button _close = null!;
    [Wired] Text _desc = null!;
    [Wired] SceneObject _itemTM = null!;
    [Wired] UI2D_DailyMission_Item _itemPrefab = null!;
    ItemList<UI2D_DailyMission_Item> mItems = null!;
    /// <summary>
    /// The minute count in the current text. OnEachFrame compares it with the time left, so the
    /// text is built again when the minute changes and not in each frame.
    /// </summary>
    long mShownMinutes;

    /// <summary>
    /// Held at 0 once the reset time has passed, so the countdown doesn't turn negative while the
    /// page waits for new missions.
    /// </summary>
    static long SecondsLeft => long.Max(Director.userEvent.dailyMissionResetTime - NetTimer.Now, 0);

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_close, Hide);
        mItems = new(_itemPrefab, _itemTM);
    }

    public override void Show()
    {
        if (!isShow)
            Director.userEvent.onChangeDailyMission += Refresh;
        base.Show();
        Refresh();
    }

    public override void Hide()
    {
        // Without this return, hiding a closed page would mark the missions as seen although the
        // player hadn't opened it.
        if (!isShow)
            return;
        // Removed before the missions are marked, so a change event raised by that call would not
        // rebuild the rows of a page that is closing.
        Director.userEvent.onChangeDailyMission -= Refresh;
        Director.userEvent.CheckedNewDailyMission();
        base.Hide();
    }

    public void Refresh()
    {
        mItems.Clear();
        foreach (var mission in Director.userEvent.dailyMissionInfos)
            mItems.Next().Show(mission);
        ShowTime();
    }

    protected override void OnEachFrame()
    {
        if (isShow && mShownMinutes != SecondsLeft / 60)
            ShowTime();
    }

    void ShowTime()
    {
        // Whole minutes: 3599 seconds give 59, and 3600 give 60.
        mShownMinutes = SecondsLeft / 60;
        _desc.Value = LocalHelper.GetTextFormat("DAILYMISSION_DESC_HELP", TextHelper.GetMinuteTime(SecondsLeft, false));
    }
}

/// <summary>One mission, with a button that leads to it, a button for its reward, or a mark that it is done.</summary>
public sealed class UI2D_DailyMission_Item : UIBase
{
    [Wired] Text _title = null!, _count = null!, _rewardValue = null!;
    [Wired] IconSet _rewardIcon = null!;
    [Wired] Button _rewardReceive = null!, _link = null!;
    [Wired] SceneObject _completed = null!;
    UserEventSupervisor.DailyMissionInfo mInfo = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_rewardReceive, OnRewardReceive);
        AddListenerToButton(_link, OnLink);
    }

    public void Show(UserEventSupervisor.DailyMissionInfo info)
    {
        Show();
        mInfo = info;
        _title.Value = LocalHelper.GetText(info.data.nameKey);
        _count.Value = $"({TextHelper.ProgressText(info.value, info.data.dailyMissionValue)})";
        _rewardIcon.Apply(GoalRules.RewardOf(info.data)?.Icon ?? "");
        _rewardValue.Value = TextHelper.NumberText(info.data.rewardValue);
        _rewardReceive.Object.SetActive(info.isRewardable);
        // TOWN is the fallback of GetNaviType for types without a place of their own, so such a
        // mission gets no link button.
        bool leadsAway = GetNaviType(info.data.dailyMissionType) != UXNaviType.TOWN;
        _link.Object.SetActive(!info.isComplete && leadsAway);
        _completed.SetActive(info.isRewarded);
    }

    public static UXNaviType GetNaviType(DAILYMISSION_TYPE type) => type switch
    {
        PVPPLAY or SEASONSCOREAQUIRE or RESOURCERAID => UXNaviType.BATTLE_PVP,
        CHESTOPEN => UXNaviType.SHOP_CHEST,
        ITEMUSE => UXNaviType.ITEM_USE,
        _ => UXNaviType.TOWN,
    };

    public void OnLink() =>
        Director.uxNavi.Go(new UXNaviInfo { type = GetNaviType(mInfo.data.dailyMissionType), showArrow = false });

    public void OnRewardReceive()
    {
        uint id = mInfo.dataID; // this row may show another mission by the time the question is answered
        CheckResourceOverflow(mInfo, () => Director.userEvent.ReqDailyMissionReward(id, OnRewarded));
    }

    /// <summary>Asks for confirmation if a part of the reward has no room in the stores.</summary>
    static void CheckResourceOverflow(UserEventSupervisor.DailyMissionInfo info, Action onOK)
    {
        // Two cases need no question: the reward is missing or isn't a resource, or nothing would
        // overflow. The player's stores are looked up just for resource rewards, because the
        // second test runs only if the first pattern has matched and set resource and amount.
        if (GoalRules.RewardOf(info.data) is not (RewardType.Resource, var resource, var amount)
            || Director.my!.GetOverflowResource((int)resource, amount) is not (> 0 and var overflow))
        {
            onOK();
            return;
        }
        // The request is sent from button1Action alone; no action is set for the cancel button, so
        // declining leaves the reward unclaimed. The overflow is passed as a negative number: if
        // 200 don't fit, -200 is shown as the loss.
        Director.ui.MessageBox(new MessageBoxParam
        {
            title = LocalHelper.GetText("SYSTEMPOPUP_TITLE_OVER_RESOURCE"),
            subTxt = LocalHelper.GetText("GAMEPOPUP_RESOURCE_DESC_OVERFLOW"),
            itemValues = ResHelper.GetResArray((RESOURCE_TYPE)resource, -overflow),
            itemValueUnsignedColor = true,
            popupType = OrvoC.PopupTypes.OKCANCEL,
            button1Action = onOK,
        });
    }

    /// <summary>
    /// Works from the answer alone and touches no row, since the list may have been rebuilt by the
    /// time it arrives.
    /// </summary>
    static void OnRewarded(Packet.DailyMission.AnsReward ans)
    {
        if (ans.result == RESULT_CODE.ALREADY_TAKE_DAILY_MISSION_REWARD)
            Director.ui.Refuse(LocalHelper.GetText("DAILYMISSION_DESC_TAKEN"));
        else if (ans.result == RESULT_CODE.LACK_DAILY_MISSION_VALUE)
            Director.ui.Refuse(LocalHelper.GetText("DAILYMISSION_DESC_NOT_DONE"));
        else
            Director.ui.ShowRewards([.. RewardInfo.Of(ans.bill), .. RewardInfo.Of(ans.materia), .. RewardInfo.Of(ans.equipment)]);
    }
}
