using Orvo.Runtime;
using CurEventInfo = Orvo.Game.UserEventSupervisor.CurEventInfo;

namespace Orvo.Game;

/// <summary>The listed events, one on each tab: its box at the left, its summary and sections at the right.</summary>
public sealed class UI2D_EventSystem : UIPopupBase
{
    const int unClicked = 0, clicked = 1;

    /// <summary>The backgrounds that have been shown, by the name of their template.</summary>
    readonly Dictionary<string, SceneObject?> mBackDecos = [];

    [Wired] SceneObject _leftPanel = null!, _backDecoParent = null!;
    [Wired] ScrollView _rightScroll = null!;
    [Wired] VerticalLayoutGroup _rightContent = null!;
    [Wired] Toggle _tab = null!;
    [Wired] UI2D_EventSystem_RewardItem _rewardItem = null!;
    [Wired] UI2D_EventSystem_SummaryItem _summaryItem = null!;
    [Wired] UI2D_EventSystem_Item _item = null!;
    [Wired] Button _btnClose = null!;
    ItemList<Toggle> mTgls = null!;
    ItemList<UI2D_EventSystem_Item> mSectionRows = null!;
    int mCurIndex;

    static List<CurEventInfo> Events => Director.userEvent.CurEventInfos;
    UIRect Content => _rightScroll.Content!;

    public override void Initialize()
    {
        base.Initialize();
        popOrder = 1;
        AddListenerToButton(_btnClose, Hide);
        _rewardItem.Initialize();
        _summaryItem.Initialize();
        (mTgls, mSectionRows) = (new(_tab), new(_item));
    }

    public override void Show()
    {
        if (!isShow)
            Director.userEvent.onChangeEvents += Refresh;
        base.Show();
        _rightScroll.Rewind();
        Refresh();
    }

    public override void Hide()
    {
        Director.userEvent.onChangeEvents -= Refresh;
        Director.tooltip.CloseTooltipEventSystem();
        base.Hide();
    }

    /// <summary>Fills the page from the current records. It closes when no event is listed any more.</summary>
    public void Refresh()
    {
        if (!isShow)
            return;
        if (Events.Count == 0)
        {
            Hide();
            return;
        }
        mCurIndex = int.Min(mCurIndex, Events.Count - 1);
        SetToggles();
        SetCurrentToggle(mCurIndex);
    }

    void SetToggles()
    {
        mTgls.Clear();
        foreach (var (index, info) in Events.Index())
        {
            var tab = mTgls.Next();
            tab.Object.GetInChildren<Text>()!.Value = LocalHelper.GetText(info.data.titleSid);
            AddListenerToToggle(tab, isOn => SelectToggle(index, isOn));
        }
    }

    public void SelectToggle(int index, bool isOn)
    {
        if (!isOn || index == mCurIndex)
            return;
        _rightScroll.Rewind();
        SetCurrentToggle(index);
    }

    public void SetCurrentToggle(int index)
    {
        mCurIndex = index;
        mTgls[index].SetWithoutEvent(true);
        for (int i = 0; i < mTgls.Count; i++)
            mTgls[i].Object.Get<UIColorGroup>()!.Apply(i == index ? clicked : unClicked);
        SetRewardItem(index);
        _summaryItem.Show(index, Refresh);
        SetEventItem(index);
        SetContentHeight(index);
        SetBackDeco(index);
    }

    void SetRewardItem(int index)
    {
        _leftPanel.SetActive(Events[index].IsEventStart);
        if (_leftPanel.Active)
            _rewardItem.Show(index, Refresh);
    }

    void SetEventItem(int index)
    {
        mSectionRows.Clear();
        foreach (var group in Events[index].IsEventStart ? Events[index].curGroupInfos : [])
        {
            foreach (var section in group.curSectionInfos)
                mSectionRows.Next().Show(group, section, Refresh);
        }
    }

    void SetContentHeight(int index)
    {
        float rows = _summaryItem.RTM.Size.Y + mSectionRows.Count * _item.RTM.Size.Y;
        Content.SizeDelta = Content.SizeDelta with { Y = 2 * _rightContent.Spacing + rows };
        _rightScroll.Enabled = Events[index].IsEventStart;
        _rightScroll.VerticalBar?.Object.SetActive(_rightScroll.Enabled);
    }

    void SetBackDeco(int index)
    {
        string wanted = Events[index].data.event_Background_Preset + ".prefab";
        if (!mBackDecos.ContainsKey(wanted))
            mBackDecos[wanted] = Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_UI, wanted)?.Clone(_backDecoParent);
        foreach (var (name, background) in mBackDecos)
            background?.SetActive(name == wanted);
    }
}
