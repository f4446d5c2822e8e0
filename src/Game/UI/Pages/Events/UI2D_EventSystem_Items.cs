using Orvo.Runtime;
using static Orvo.Game.UserEventSupervisor;
using AnsRewards = Orvo.Game.Packet.EventSystem.AnsRewards;

namespace Orvo.Game;

/// <summary>One reward of an event or a section, with a mark when it was claimed.</summary>
public sealed class UI2D_EventSystem_Slot : Component
{
    [Wired] IconSet _icon = null!;
    [Wired] Text _value = null!;
    [Wired] SceneObject? _taken;

    /// <summary>Shows a reward in each slot and hides the slots that are left over.</summary>
    public static void Fill(UI2D_EventSystem_Slot[] slots, List<EventRewardData> rewards, bool isTaken)
    {
        foreach (var (index, slot) in slots.Index())
        {
            slot.Object.SetActive(index < rewards.Count);
            if (rewards.ElementAtOrDefault(index) is not { } reward)
                continue;
            slot._icon.Apply(GetRewardIconKey(reward.rewardType, reward.rewardId));
            slot._value.Value = TextHelper.NumberText(reward.rewardValue);
            slot._taken?.SetActive(isTaken);
        }
    }
}

/// <summary>The summary of an event: its description, the progress of its groups, and the reward at its end.</summary>
public sealed class UI2D_EventSystem_SummaryItem : UIBase
{
    [Wired] Text _txtTitle = null!, _txtDesc = null!, _txtTime = null!, _txtReward = null!, _txtNotice = null!;
    [Wired] UI2D_EventSystem_Slot[] _slots = [];
    [Wired] UI2D_EventSystem_ProgressItem _progressItem = null!;
    [Wired] Button _btnReward = null!, _btnTooltip = null!;
    [Wired] SceneObject _rewardNote = null!;
    ItemList<UI2D_EventSystem_ProgressItem> mProgressItems = null!;
    CurEventInfo mCurEventInfo;
    Action? mOnRewarded;

    /// <summary>The number of groups that still count for the reward.</summary>
    int mRewardAmount;

    public override void Initialize()
    {
        base.Initialize();
        mProgressItems = new(_progressItem);
        AddListenerToButton(_btnReward, ReqEventReward);
        AddListenerToButton(_btnTooltip, ShowTooltip);
    }

    /// <summary>Formats two dates of the tables as a period on the device's clock.</summary>
    public static string PeriodText(string from, string until) =>
        $"{Local(from):yyyy/MM/dd HH:mm} ~ {Local(until):yyyy/MM/dd HH:mm}";

    static DateTime Local(string date) => NetTimer.ConvertDateTimeByTimeZone(NetTimer.ToDate(date));

    public void Show(int index, Action? onRewarded)
    {
        Show();
        (mCurEventInfo, mOnRewarded) = (Director.userEvent.CurEventInfos[index], onRewarded);
        SetItem();
    }

    void SetItem()
    {
        var (data, groups) = (mCurEventInfo.data, mCurEventInfo.curGroupInfos);
        bool isTaken = mCurEventInfo.eventInfo?.rw ?? false;
        _txtTitle.Value = LocalHelper.GetText(data.titleSid);
        _txtTime.Value = PeriodText(data.startDate, data.endDate);
        _txtDesc.Value = LocalHelper.GetText(data.descSid);
        _txtNotice.Value = LocalHelper.GetText(
            mCurEventInfo.IsEventEnd ? "EVENT_DESC_ENDED" : mCurEventInfo.IsEventStart ? data.event_Notice : "EVENT_DESC_COMING");
        mProgressItems.Clear();
        foreach (var group in mCurEventInfo.IsEventStart ? groups : [])
            mProgressItems.Next().Show(group);
        mRewardAmount = groups.Count(static group => group.IsGroupValid);
        _txtReward.Value = LocalHelper.GetTextFormat(data.sectionRewardInfo, mRewardAmount);
        UI2D_EventSystem_Slot.Fill(_slots, EventRules.TotalRewards(data, mRewardAmount), isTaken);
        _rewardNote.SetActive(!mCurEventInfo.IsEventEnd);
        _btnReward.Object.SetActive(mCurEventInfo.IsTotalRewardable);
    }

    void ReqEventReward() => Director.userEvent.ReqEventReward(mCurEventInfo.data.id, ShowRewardDisplay);

    void ShowRewardDisplay(AnsRewards ans) =>
        Director.ui.ShowRewards(RewardInfo.Of(ans.bill, ans.equipments, ans.ps), mOnRewarded);

    void ShowTooltip() => Director.tooltip.GetTooltipEventSystem()
        ?.Show(UITooltipBase.Type.HorizonFirst, _btnTooltip.Object.Get<UIRect>()!, mRewardAmount, mCurEventInfo, true);
}

/// <summary>The progress bar of one group of sections.</summary>
public sealed class UI2D_EventSystem_ProgressItem : UIBase
{
    [Wired] Slider _slider = null!;
    [Wired] Text _txtTitle = null!;
    [Wired] SceneObject _complete = null!, _fail = null!;

    public void Show(CurGroupInfo groupInfo)
    {
        Show();
        _slider.Value = groupInfo.IsReachGoalPts ? 1 : (float)groupInfo.curPts / groupInfo.goalPts;
        _txtTitle.Value = LocalHelper.GetText(groupInfo.data.groupSid);
        _complete.SetActive(groupInfo.IsReachGoalPts);
        _fail.SetActive(groupInfo.IsGroupEnd && !groupInfo.IsReachGoalPts);
    }
}

/// <summary>One section of an event: its progress, its rewards and the button that claims them.</summary>
public sealed class UI2D_EventSystem_Item : UIBase
{
    [Wired] IconSet _icon = null!;
    [Wired] Text[] _txtPeriods = [];
    [Wired] Text _txtTitle = null!, _txtDesc = null!, _txtStatus = null!;
    [Wired] UI2D_EventSystem_Slot[] _slots = [];
    [Wired] Slider _slider = null!;
    [Wired] SceneObject _fail = null!, _done = null!;
    [Wired] Button _btnReward = null!;
    CurGroupInfo mCurGroupInfo;
    CurSectionInfo mCurSectionInfo;
    Action? mOnRewarded;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnReward, ReqSectionReward);
    }

    public void Show(CurGroupInfo groupInfo, CurSectionInfo sectionInfo, Action? onRewarded)
    {
        Show();
        (mCurGroupInfo, mCurSectionInfo, mOnRewarded) = (groupInfo, sectionInfo, onRewarded);
        SetItem();
    }

    void SetItem()
    {
        var (section, data, group) = (mCurSectionInfo, mCurSectionInfo.data, mCurGroupInfo.data);
        bool isTaken = section.sectionInfo?.rw ?? false;
        _icon.Apply(data.sid);
        _txtPeriods[0].Value = LocalHelper.GetText(data.titleSid);
        _txtPeriods[1].Value = string.IsNullOrEmpty(data.titleSid)
            ? ""
            : $"({UI2D_EventSystem_SummaryItem.PeriodText(group.startDate, group.endDate)})";
        _txtTitle.Value = LocalHelper.GetText(data.sid);
        _txtDesc.Value = LocalHelper.GetText(data.descSid);
        UI2D_EventSystem_Slot.Fill(_slots, GetEventRewardDatas(data.eventRewardId), isTaken);
        _slider.Value = section.IsReachGoalPts ? 1 : (float)section.curPt / section.goalPt;
        _txtStatus.Value = TextHelper.ProgressText(section.curPt, section.goalPt, " / ");
        _done.SetActive(isTaken);
        _btnReward.Object.SetActive(!isTaken);
        _btnReward.IsInteractable = section.IsReachGoalPts;
        _fail.SetActive(!section.IsReachGoalPts && mCurGroupInfo.IsGroupEnd);
    }

    void ReqSectionReward() => Director.userEvent.ReqSectionReward(
        mCurGroupInfo.data.eventDataId, mCurGroupInfo.data.id, mCurSectionInfo.data.id, ShowRewardDisplay);

    void ShowRewardDisplay(AnsRewards ans) => Director.ui.ShowRewards(
        [.. RewardInfo.Of(ans.bill), .. RewardInfo.Of(ans.ps), .. RewardInfo.Of(ans.equipments)], mOnRewarded);
}

/// <summary>The event's box: the player's points, the price of a box, and the buttons that open one or all.</summary>
public sealed class UI2D_EventSystem_RewardItem : UIBase
{
    [Wired] Text _txtTitle = null!, _txtPoint = null!, _txtRequired = null!, _txtOpenAll = null!;
    [Wired] IconSet _icon = null!;
    [Wired] UIColorGroup _colorGroup = null!;
    [Wired] Button _btnOpen = null!, _btnOpenAll = null!;
    CurEventInfo mCurEventInfo;
    Action? mOnRewarded;

    int Points => mCurEventInfo.eventInfo?.pt ?? 0;
    int Boxes => EventRules.BoxesFor(mCurEventInfo.data, Points);

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnOpen, OpenEventBox);
        AddListenerToButton(_btnOpenAll, OpenEventBoxAll);
    }

    public void Show(int index, Action? onRewarded)
    {
        Show();
        (mCurEventInfo, mOnRewarded) = (Director.userEvent.CurEventInfos[index], onRewarded);
        var data = mCurEventInfo.data;
        _txtTitle.Value = LocalHelper.GetText(data.event_Box_name);
        _icon.Apply(data.eventBuildingPointResource);
        _txtPoint.Value = TextHelper.NumberText(Points);
        _txtRequired.Value = $"/ {TextHelper.NumberText(data.requiredPointForBox)}";
        _colorGroup.Apply(Boxes > 0 ? 0 : 1);
        _btnOpen.IsInteractable = _btnOpenAll.IsInteractable = Boxes > 0 && mCurEventInfo.IsEventPeriod();
        _txtOpenAll.Value = LocalHelper.GetTextFormat("EVENT_BT_OPEN_BOX_ALL", Boxes);
    }

    public void OpenEventBox()
    {
        if (Boxes > 0)
            Director.userEvent.ReqOpenEventBox(mCurEventInfo.data.id, 1, ShowEventBoxDisplay, null);
    }

    public void OpenEventBoxAll()
    {
        if (Boxes > 1)
            Director.userEvent.ReqOpenEventBox(mCurEventInfo.data.id, Boxes, null, ShowEventBoxDisplayAll);
        else
            OpenEventBox();
    }

    void ShowEventBoxDisplay(uint eventId, uint sectionId, int value) =>
        Director.ui.GetUI<UI2D_EventBoxReward>("ui_eventBoxReward")?.Show(eventId, sectionId, value, mOnRewarded);

    /// <summary>Shows the points that each section has gained, and the gems of the boxes that were left over.</summary>
    void ShowEventBoxDisplayAll(AnsRewards ans)
    {
        var points = ans.incrEventPointInfos.OfType<IncrEventPointInfo>()
            .Select(static gain => new RewardInfo(RewardType.EventSection, gain.idx, gain.incr));
        Director.ui.ShowRewards([.. points, .. RewardInfo.Of(ans.bill, ans.equipments, ans.ps)], mOnRewarded);
    }
}
