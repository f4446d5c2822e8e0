/*
 * Lists the keys of texts or images that match a search, and shows the chosen one in several
 * samples. Changes of the tables go through Speak: it runs a loader, refreshes images and screens,
 * and calls FindKeys, which updates keys and ends in Choose. The tables are shared with the
 * screens behind the page, so Show loads them for browsing and Hide has to restore them.
 */
using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>
/// Browses the game's texts and images in any of its languages. The screens behind the page use that language too, until it
/// closes.
/// </summary>
public sealed class TextsToolPage : UIPopupBase
{
    enum Kind { Texts, SystemTexts, Pictures }

    [Wired] Button _btnClose = null!, _btnRefresh = null!;
    [Wired] InputField _search = null!;
    [Wired] UISet _language = null!;
    [Wired] UISet[] _tabKinds = [];
    [Wired] UIInfiniteScroll _scroll = null!;
    [Wired] Text _txtCount = null!, _txtKey = null!, _txtText = null!;
    [Wired] Text _txtButton = null!, _txtTab = null!, _txtRow = null!, _txtTooltip = null!;
    [Wired] SceneObject _samples = null!;
    [Wired] Image _picture = null!;
    ItemList<UISet> languages = null!;
    string[] keys = [];
    string chosen = MainEditor.NoKey;

    /// <summary>
    /// The tabs must stand in the order of Kind. If none is on, FindIndex gives -1, which FindKeys
    /// treats like Texts.
    /// </summary>
    Kind Shown => (Kind)Array.FindIndex(_tabKinds, static tab => tab.GetUI<Toggle>("tab")!.On);
    bool ShowsPictures => Shown == Kind.Pictures;

    public override void Initialize()
    {
        base.Initialize();
        languages = new ItemList<UISet>(_language);
        _scroll.FillItem += FillRow;
        AddListenerToButton(_btnClose, Hide);
        AddListenerToButton(_btnRefresh, () => Speak(MainEditor.LoadDataTable_Localization));
        AddListenerToInput(_search, _ => FindKeys());
        foreach (var tab in _tabKinds)
            WhenChosen(tab, FindKeys);
    }

    void WhenChosen(UISet tab, Action action) => AddListenerToToggle(tab.GetUI<Toggle>("tab"), on =>
    {
        // A toggle also reports going off. Without this test, a switch would run the action of the
        // tab being left as well.
        if (on)
            action();
    });

    public override void Show()
    {
        base.Show();
        MainEditor.curLanguage = Options.language;
        Speak(MainEditor.LoadDataTable_Localization);
        languages.Clear();
        // Languages that share a text file get one tab. The mark below compares file names too,
        // because the current language may be one of those left out here.
        foreach (string language in (MainEditor.languageList ?? []).DistinctBy(LocalHelper.GetTextFilename))
        {
            var tab = languages.Next();
            tab.GetUI<Text>("label")!.Value = language;
            tab.GetUI<Toggle>("tab")!.SetWithoutEvent(
                LocalHelper.GetTextFilename(language) == LocalHelper.GetTextFilename(Options.language));
            WhenChosen(tab, () => Speak(() => MainEditor.ChangeLanguage(language)));
        }
    }

    public override void Hide()
    {
        if (isShow)
            Speak(MainEditor.RestoreTables);
        base.Hide();
    }

    /// <summary>Loads the tables of another language and refreshes all screens.</summary>
    void Speak(Action load)
    {
        Workshop.Try(load);
        MainEditor.LoadLocalImages();
        MainEditor.RefreshAllLocalData();
        FindKeys();
    }

    /// <summary>
    /// Lists the keys that match the search. The list keeps its position while it has the same keys, as after a change of
    /// language.
    /// </summary>
    void FindKeys()
    {
        string sought = _search.Text.Trim();
        string[] found = Shown switch
        {
            Kind.Pictures => MainEditor.MakeLocalArtSIDs(sought),
            Kind.SystemTexts => MainEditor.MakeSystemTextSIDs(sought),
            _ => MainEditor.MakeLocalTextSIDs(sought),
        };
        // keys is replaced before InitData runs, because FillRow reads it by index.
        if (!found.SequenceEqual(keys))
            _scroll.InitData((keys = found).Length);
        // Entry 0 is not counted, so two entries make 1 key and a single entry makes 0.
        _txtCount.Value = keys.Length == 2 ? "1 key" : $"{keys.Length - 1:N0} keys";
        // If the chosen key is no longer listed, entry 1 takes its place, or entry 0 if there is
        // no other. The list must therefore have at least one entry.
        Choose(chosen != MainEditor.NoKey && keys.Contains(chosen) ? chosen : keys[int.Min(1, keys.Length - 1)]);
    }

    void FillRow(int index, SceneObject row)
    {
        string key = keys[index];
        var toggle = row.Get<Toggle>()!;
        row.Get<UISet>()!.GetUI<Text>("title")!.Value = key;
        // An event here would call Choose, which redraws the list in turn.
        toggle.SetWithoutEvent(key == chosen);
        AddListenerToToggle(toggle, _ => Choose(key));
    }

    void Choose(string key)
    {
        chosen = key;
        bool isText = key != MainEditor.NoKey && !ShowsPictures;
        _txtKey.Value = key;
        _txtText.Value = _txtButton.Value = _txtTab.Value = _txtRow.Value = _txtTooltip.Value =
            isText ? LocalHelper.GetText(key) : "";
        _samples.SetActive(isText);
        _picture.Sprite = ShowsPictures ? MainEditor.GetSprite(key) : null;
        _picture.Object.SetActive(_picture.Sprite is not null);
        // FillRow marks a row by comparing its key with chosen, so the rows must be drawn again to
        // move the mark.
        _scroll.Redraw();
    }

    /// <summary>Browses the list with the arrow keys.</summary>
    protected override void OnEachFrame()
    {
        if (!interactable)
            return;
        var input = Stage.Parts.Get<Input>();
        int step = input.WentDown(Key.Down) ? 1 : input.WentDown(Key.Up) ? -1 : 0;
        if (step == 0)
            return;
        // The selection stops at the ends: with 10 keys, Down at index 9 gives 10, which is cut
        // back to 9.
        int index = int.Clamp(Array.IndexOf(keys, chosen) + step, 0, keys.Length - 1);
        _scroll.Object.Get<ScrollView>()!.Reveal(index, keys.Length);
        Choose(keys[index]);
    }
}
