using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The languages of the game. A change must be confirmed, and returns to the title.</summary>
public sealed class UI2D_Option_Language : OptionPanel
{
    readonly List<UI2D_Option_Language_Item> mLangItems = [];
    [Wired("bt_language")] SceneObject mTglLanguage = null!;

    public override void Initialize()
    {
        base.Initialize();
        mTglLanguage.SetActive(false);
        var items = new ItemList<UI2D_Option_Language_Item>(mTglLanguage.Add<UI2D_Option_Language_Item>());
        foreach (var row in LanguageDataCollection.inst.FirstRows())
        {
            if (!row.enable || row.sid == "Unknown")
                continue;
            mLangItems.Add(items.Next());
            mLangItems[^1].SetLanguageItem(row, ReFreshTglIsOn);
        }
    }

    protected override void Refresh() => ReFreshTglIsOn();

    /// <summary>Selects the current language in the list.</summary>
    public void ReFreshTglIsOn()
    {
        foreach (var item in mLangItems)
            item.Refresh();
    }
}

public sealed class UI2D_Option_Language_Item : UIBase
{
    [Wired("txt_language")] Text mTxtLanguage = null!;
    Action mLanguageReFresh = null!;

    public LanguageData lagnguageData { get; private set; } = null!;
    Toggle Toggle => Object.Get<Toggle>()!;

    /// <summary>
    /// Whether this is the current language. On a device whose own language is missing, that is English under another id.
    /// </summary>
    bool IsInUse => LocalHelper.GetTextFilename(lagnguageData.sid) == LocalHelper.GetTextFilename(Options.language);

    public void SetLanguageItem(LanguageData languageData, Action languageReFresh)
    {
        (lagnguageData, mLanguageReFresh) = (languageData, languageReFresh);
        AddListenerToToggle(Toggle, OnLanguage);
    }

    public void Refresh()
    {
        mTxtLanguage.Value = LocalHelper.GetText(lagnguageData.nameSID);
        Toggle.On = IsInUse;
    }

    void OnLanguage(bool isOn)
    {
        if (isOn && !IsInUse)
            SystemUI.LanguageChange(mLanguageReFresh, lagnguageData.sid);
    }
}
