using Orvo.Runtime;
using CurEventInfo = Orvo.Game.UserEventSupervisor.CurEventInfo;

namespace Orvo.Game;

/// <summary>The final rewards of an event for each number of completed groups, the highest first.</summary>
public sealed class UI2D_TooltipEventSystem : UITooltipBase
{
    [Wired] UI2D_TooltipEventSystem_Item _item = null!;
    [Wired] Button _btnClose = null!;
    ItemList<UI2D_TooltipEventSystem_Item> mRows = null!;
    bool mIgnoreBehindButton;

    public override void Initialize()
    {
        base.Initialize();
        mRows = new(_item);
        AddListenerToButton(_btnClose, _OnClose);
    }

    public void Show(Type t, UIRect target, int rewardAmount, CurEventInfo curEventInfo, bool ignoreBehindButton)
    {
        Show();
        mIgnoreBehindButton = ignoreBehindButton;
        mRows.Clear();
        for (int i = 0; i < curEventInfo.curGroupInfos.Count; i++)
            mRows.Next().SetItem(UserEventSupervisor.GetEventRewardDatas(curEventInfo.data.eventRewardId[i]), i, curEventInfo);
        SetTooltip(t, target, centralArrow: false, refreshImgSize: true);
    }

    public void _OnClose()
    {
        Hide();
        if (!mIgnoreBehindButton)
            ClickBehindButton(_btnClose);
    }
}

/// <summary>The rewards for one number of completed groups.</summary>
public sealed class UI2D_TooltipEventSystem_Item : UIBase
{
    [Wired] Text _txtTitle = null!;
    [Wired] UI2D_EventSystem_Slot[] _slots = [];
    [Wired] SceneObject _line = null!;

    public void SetItem(List<EventRewardData> rewards, int index, CurEventInfo curEventInfo)
    {
        int groups = curEventInfo.curGroupInfos.Count - index;
        _txtTitle.Value = LocalHelper.GetTextFormat(curEventInfo.data.sectionRewardInfo, groups);
        UI2D_EventSystem_Slot.Fill(_slots, rewards, isTaken: false);
        _line.SetActive(groups > 1);
    }
}
