using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Shows the reward of one event box: points of a section, or gems once all sections are full.</summary>
public sealed class UI2D_EventBoxReward : UIPopupBase
{
    const uint defaultEventRewardId = EventRules.ConsolationRewards;

    [Wired] Text _txtTitle = null!, _txtReward = null!, _txtValue = null!;
    [Wired] IconSet _iconResource = null!, _iconEvent = null!;
    [Wired] Button _btnOK = null!;
    Action? Close;

    public override void Initialize()
    {
        base.Initialize();
        popOrder = 1; // that of the event page, which it must cover
        AddListenerToButton(_btnOK, Hide);
    }

    public void Show(uint eventId, uint sectionId, int value, Action? action)
    {
        Close = action;
        Object.SetActive(true);
        Show();
        SetItem(eventId, sectionId, value);
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        base.Hide();
        Object.SetActive(false);
        Close?.Invoke();
    }

    void SetItem(uint eventId, uint sectionId, int value)
    {
        var section = UserEventSupervisor.GetEventSectionData(sectionId);
        _txtTitle.Value = LocalHelper.GetText(Director.userEvent.GetCurEventInfo(eventId)?.data.event_Box_name);
        _iconEvent.Activate(section is not null);
        _iconResource.Activate(section is null);
        if (section is not null)
        {
            _iconEvent.Apply(section.sid);
            (_txtReward.Value, _txtValue.Value) = (LocalHelper.GetText(section.sid), TextHelper.NumberText(value));
        }
        else if (UserEventSupervisor.GetEventRewardDatas(defaultEventRewardId) is [var gems, ..])
        {
            _iconResource.Apply(UserEventSupervisor.GetRewardIconKey(gems.rewardType, gems.rewardId));
            (_txtReward.Value, _txtValue.Value) = (LocalHelper.GetText("COMMON_CASH"), TextHelper.NumberText(gems.rewardValue));
        }
    }
}
