/*
 * Draws the selected deck and handles taps on its tabs, arms and skills. The deck itself lives in
 * the player's data, and this code only reads it and asks My.formation to select another. Each
 * change, whether from a tab or from the armory, ends in OnChangeArmsInfo, which redraws the
 * limits, the deck and the buttons from that data.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The deck: the tabs of the decks, and the arms and skills of the selected one.</summary>
public sealed partial class UI2D_Match
{
    [Wired] Toggle[] _formationTabs = [];
    [Wired] SceneObject[] _formationTabLabels = [], _formationTabLocks = [];
    [Wired] SceneObject _armsTM = null!, _skilllessBattleAlarm = null!;
    [Wired] UI2D_Match_Arms _armsPrefab = null!;
    [Wired] UI2D_Match_Skill[] _skills = [];

    /// <summary>
    /// Created on first use, since the prefab and its parent are wired only after construction.
    /// </summary>
    ItemList<UI2D_Match_Arms> Cards => field ??= new(_armsPrefab, _armsTM);

    /// <summary>
    /// Leaves out empty slots, which SetArms in contrast requests and draws.
    /// </summary>
    static List<ArmsData> DeckRows() => My.Get_ArmsInfoFromDeck().ConvertAll(static arms => arms.data);

    void InitializeDeck()
    {
        foreach (var (index, tab) in _formationTabs.Index())
            tab.Changed += on => OnChangeFormation(index, on);
        foreach (var skill in _skills)
            skill.Initialize();
    }

    void SetDeck()
    {
        SetArmsDeckTabs();
        SetArms();
        SetSkills();
    }

    void SetArmsDeckTabs()
    {
        foreach (var (index, tab) in _formationTabs.Index())
        {
            // Set without an event, as the tab would otherwise call OnChangeFormation in the
            // middle of redrawing.
            tab.SetWithoutEvent(index == My.curDeckIndex);
            _formationTabLabels[index].SetActive(My.GetDeckEnable(index));
            _formationTabLocks[index].SetActive(!My.GetDeckEnable(index));
        }
    }

    void SetArms()
    {
        Cards.Clear();
        foreach (var slot in My.Get_ArmsInfoFromDeckIncludeEmpty())
            Cards.Next().Show(slot, CheckArmsEnable(slot), OnClickArms);
    }

    /// <summary>
    /// An empty slot breaks no limit, so it counts as enabled.
    /// </summary>
    bool CheckArmsEnable(OwnArmsInfo? info) => info is null || mStageLimiter.Check(info.data);

    void SetSkills()
    {
        bool usable = BattleHelper.IsSkillUsableBattle(mBattleType);
        // Without headquarters there are 0 slots, and all skills appear locked.
        int slots = My.hqInfo?.data.formationSkillSlot ?? 0;
        _skilllessBattleAlarm.SetActive(!usable);
        foreach (var (index, item) in _skills.Index())
        {
            // The id 0 stands for no skill. With 2 slots and one chosen skill, the first item
            // shows it, the second is open but empty, and the third is locked.
            uint id = index < slots ? My.curDeck.skillIDs.ElementAtOrDefault(index) : 0;
            if (usable)
                item.Show(index >= slots, DataHelper.GetEquipmentData(id), My.GetEquipmentCount(id), OnClickSkill);
            else
                item.Hide();
        }
    }

    /// <summary>
    /// Handles a tap on a deck's tab, even while the page accepts no input: the tab has then switched by itself, and must be put
    /// back.
    /// </summary>
    void OnChangeFormation(int index, bool on)
    {
        // Ignores the tab that is being switched off, and a tap on the deck that is already
        // selected.
        if (!on || index == My.curDeckIndex)
            return;
        if (interactable && My.GetDeckEnable(index))
            My.formation.SelectDeck(index);
        else if (interactable)
            UI2D_Armory.TellWhyLocked(index);
        // Runs even if no deck was selected, because SetArmsDeckTabs then switches the tabs back
        // to curDeckIndex.
        OnChangeArmsInfo();
    }

    void OnClickArms(UI2D_Match_Arms item) =>
        Explain(item, item.info?.data is { } row ? (LocalHelper.GetText(row.nameKey), LocalHelper.GetText(row.descKey)) : null);

    void OnClickSkill(UI2D_Match_Skill item) =>
        Explain(item, item.data is { } row ? (DataHelper.GetEquipmentName(row), DataHelper.GetEquipmentDesc(row)) : null);

    /// <summary>Explains a slot in a tooltip. An empty slot leads directly to the armory.</summary>
    void Explain(UIBase item, (string Title, string Text)? words)
    {
        // The first battle is fought with the given deck, so neither the tooltip nor the way to
        // the armory is open there.
        if (!interactable || IsFirstBattle)
            return;
        if (words is var (title, text))
        {
            Director.tooltip.GetTooltip()?.Show(
                UITooltipBase.Type.VerticalFirst, item.RTM, title, text, null, ShowFormation,
                LocalHelper.GetText("COMMON_CHANGE"));
        }
        else
            ShowFormation();
    }

    void ShowFormation() => Director.ui.GetUI<UI2D_Armory>("ui_armory")?.Show(OnChangeArmsInfo, LimitTime);

    void OnChangeArmsInfo()
    {
        // Comes before SetDeck, whose cards are checked against mStageLimiter.
        SetStageLimit();
        SetDeck();
        SetButtons();
    }
}
