using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

// The panel with information about the selected arm or skill.
public sealed partial class UI2D_Armory
{
    public sealed class PassiveItem
    {
        [Wired] public SceneObject body = null!;
        [Wired] public Button button = null!;
        [Wired] public IconSet icon = null!;
    }

    [Wired] SceneObject _objArmsInfo = null!, _armsLvObj = null!, _armsStateTM = null!, _objItemInfo = null!;
    [Wired] RawImage _imgArmsPortrait = null!;
    [Wired] Text _armsName = null!, _armsLv = null!, _ItemName = null!, _ItemCount = null!, _ItemDesc = null!;
    [Wired] Button _armsInfoButton = null!, _armsUpgradeButton = null!;
    [Wired] UIRect _armsInfoButtonRTM = null!;
    [Wired] PassiveItem[] _armsPassives = [];
    [Wired] UI2D_Armory_ArmsState _stateItem = null!;
    [Wired] IconSet _icnItem = null!;

    ArmsPortrait mPortrait = null!;
    ItemList<UI2D_Armory_ArmsState> mStates = null!;

    /// <summary>Whether the arm's own page is open above and uses the shared 3D preview.</summary>
    bool mIsCovered;

    ArmsInfo? SelectedArm => mSelectedItem?.itemInfo.armsInfo;

    void InitializeInfo()
    {
        mPortrait = new(_imgArmsPortrait);
        mStates = new(_stateItem, _armsStateTM);
        AddListenerToButton(_armsInfoButton, OnClickArmsInfo);
        AddListenerToButton(_armsUpgradeButton, OnClickArmsUpgrade);
        foreach (var (index, passive) in _armsPassives.Index())
            AddListenerToButton(passive.button, () => OnClickArmsPassiveInfo(index));
    }

    /// <summary>Shows an arm in the panel; null hides the panel.</summary>
    void SetArmsInfo(ArmsInfo? info)
    {
        _objArmsInfo.SetActive(info is not null);
        if (info is null)
        {
            mPortrait.Hide();
            return;
        }
        if (!mIsCovered)
            mPortrait.Show(info);
        _armsName.Value = LocalHelper.GetText(info.curData.nameKey);
        _armsLvObj.SetActive(info.isUnlocked);
        _armsLv.Value = LocalHelper.GetTextFormat("COMMON_LEVEL", TextHelper.GetArmsLevel(info));
        _armsUpgradeButton.Object.SetActive(info is { isUnlocked: true, isMaxLevel: false });
        _armsUpgradeButton.IsInteractable = _armsInfoButton.IsInteractable = Lesson != TutorialStep.NewStep5;
        foreach (var (index, passive) in _armsPassives.Index())
        {
            string icon = info.curData.armsPassiveSid?.ElementAtOrDefault(index) ?? "";
            passive.body.SetActive(icon != "");
            passive.icon.Apply(icon);
        }
        mStates.Clear();
        foreach (var state in ArmsHelper.GetInfoStates(info.curData as AircraftData))
            mStates.Next().InitShow(state);
        if (Lesson != TutorialStep.NewStep7 || Director.tutorial.IsTutorialCompletionIdCheck((int)Lesson))
            return;
        Director.tutorial.SetTutorialArrow2D(_armsUpgradeButton.Object, false);
        Director.tutorial.ReqTutorialInfo((int)Lesson, 0, 0);
    }

    /// <summary>Shows a skill in the panel; null hides the panel.</summary>
    void SetItemInfo(EquipmentData? data, int count)
    {
        _objItemInfo.SetActive(data is not null);
        if (data is null)
            return;
        _icnItem.Apply(data.sid!);
        _ItemCount.Value = TextHelper.NumberText(count);
        _ItemName.Value = DataHelper.GetEquipmentName(data);
        _ItemDesc.Value = DataHelper.GetEquipmentDesc(data);
    }

    void OnClickArmsInfo()
    {
        ResetBehavior(deselect: false);
        if (SelectedArm?.curData is { } data)
            Explain(_armsInfoButtonRTM, data.nameKey, data.descKey);
    }

    void OnClickArmsPassiveInfo(int index)
    {
        if (SelectedArm?.curData.armsPassiveDescKey?.ElementAtOrDefault(index) is { } key)
            Explain(_armsPassives[index].body.Get<UIRect>()!, null, key);
    }

    static void Explain(UIRect at, string? titleKey, string? textKey) => Director.tooltip.GetTooltip()?.Show(
        UITooltipBase.Type.VerticalLowFirst, at, LocalHelper.GetText(titleKey), LocalHelper.GetText(textKey));

    void OnClickArmsUpgrade()
    {
        ResetBehavior(deselect: false);
        if (SelectedArm is not null)
            OpenArmsPage(mSelectedItem!);
    }

    UI2D_Arms? OpenArmsPage(Item card)
    {
        if (Director.ui.GetUI<UI2D_Arms>("ui_arms") is not { } page)
            return null;
        (interactable, mIsCovered) = (false, true);
        mPortrait.Hide();
        var arm = card.itemInfo.armsInfo!;
        page.Show(arm, card.itemInfo.slotType == SlotType.Formation, arm.isUnlocked ? OnArmsUseButton : null, OnCloseArmsInfo);
        return page;
    }

    void OnCloseArmsInfo()
    {
        (interactable, mIsCovered) = (true, false);
        if (SelectedArm is { } arm)
            mPortrait.Show(arm, keepsAngle: true);
        if (IsLesson && SelectedArm?.curData.lv == 1)
            Director.tutorial.SetTutorialArrow2D(_armsUpgradeButton.Object, false);
    }
}

/// <summary>One statistic of the selected arm.</summary>
public sealed class UI2D_Armory_ArmsState : UIBase
{
    [Wired] IconSet _icon = null!;
    [Wired] Text _title = null!, _value = null!;

    public void InitShow(ArmsHelper.StateValue state)
    {
        _icon.Apply(state.title);
        _title.Value = LocalHelper.GetText(state.title);
        _value.Value = TextHelper.NumberText(state.Cut(state.value));
    }
}
