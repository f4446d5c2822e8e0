using Orvo.Runtime;

namespace Orvo.Game;

public enum OptionType { OPTION_NONE = -1, OPTION_SETTING, OPTION_LANGUAGE, OPTION_ACCOUNT, OPTION_SUPPORT, OPTION_MAX }

/// <summary>One of the panels of the options.</summary>
public abstract class OptionPanel : UIBase
{
    public void Show(bool isOn)
    {
        if (isOn)
            Refresh();
        SetView(isOn);
    }

    /// <summary>Updates the panel. Called each time before it is shown.</summary>
    protected abstract void Refresh();
}

/// <summary>The options, with four tabs, of which the first is selected at every opening.</summary>
public sealed class UI2D_Option : UIPopupBase
{
    static readonly System.Collections.Immutable.ImmutableArray<string> txt_tabs =
        ["UI_OPTION_TITLE_OPTION", "UI_OPTION_BT_LANGUAGE", "UI_OPTION_BT_ACCOUNT", "UI_OPTION_BT_SUPPORT"];

    readonly List<Text> mTxtTabs = [];
    [Wired("bt_close")] Button mBtnClose = null!;
    [Wired("tgl_tab")] Toggle mTglTab = null!;
    UI2D_Option_Setting mOptionSetting = null!;
    UI2D_Option_Account mOptionAccount = null!;
    OptionPanel[] mPanels = [];
    OptionType mCurrent = OptionType.OPTION_NONE;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(mBtnClose, Hide);
        mTglTab.Object.Get<UISet>()!.GetObject("img_alram")!.SetActive(false);
        Action<bool>[] handlers = [OnToggleSettingTab, OnToggLanguageTab, OnToggleAccountTab, OnToggleSupportTab];
        foreach (var handler in handlers)
        {
            var tab = mTxtTabs.Count == 0 ? mTglTab : mTglTab.Object.Clone(mTglTab.Object.Parent).Get<Toggle>()!;
            AddListenerToToggle(tab, handler);
            mTxtTabs.Add(tab.Object.Get<UISet>()!.GetUI<Text>("txt_title")!);
        }
        mPanels =
        [
            mOptionSetting = AddUIComponent<UI2D_Option_Setting>("setting")!,
            AddUIComponent<UI2D_Option_Language>("language")!,
            mOptionAccount = AddUIComponent<UI2D_Option_Account>("account")!,
            AddUIComponent<UI2D_Option_Credit>("support")!,
        ];
        foreach (var panel in mPanels)
            panel.Initialize();
    }

    public override void Show()
    {
        base.Show();
        OnOption();
    }

    public void Show(Action? action) => Show();

    public override void Hide()
    {
        mCurrent = OptionType.OPTION_NONE;
        base.Hide();
    }

    public void AccountOptionRefresh() => mOptionAccount.RefreshPlatformInfo();

    void OnOption()
    {
        mOptionSetting.RefreshPush();
        for (int i = 0; i < mTxtTabs.Count; i++)
            mTxtTabs[i].Value = LocalHelper.GetText(txt_tabs[i]);
        mTglTab.On = true;
        ShowTabObj(OptionType.OPTION_SETTING);
    }

    void OnToggleSettingTab(bool isOn) => OnToggleTab(isOn, OptionType.OPTION_SETTING);

    void OnToggLanguageTab(bool isOn) => OnToggleTab(isOn, OptionType.OPTION_LANGUAGE);

    void OnToggleAccountTab(bool isOn) => OnToggleTab(isOn, OptionType.OPTION_ACCOUNT);

    void OnToggleSupportTab(bool isOn) => OnToggleTab(isOn, OptionType.OPTION_SUPPORT);

    void OnToggleTab(bool isOn, OptionType type)
    {
        if (isOn)
            ShowTabObj(type);
    }

    void ShowTabObj(OptionType type)
    {
        if (mCurrent == type)
            return;
        mCurrent = type;
        for (int i = 0; i < mPanels.Length; i++)
            mPanels[i].Show(i == (int)type);
    }
}
