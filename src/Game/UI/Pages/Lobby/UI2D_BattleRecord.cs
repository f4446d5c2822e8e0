using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The history of the last days' battles: raids on the own island, the own raids, and friendly battles within the guild.
/// </summary>
public sealed partial class UI2D_BattleRecord : UIPopupBase
{
    public enum Focus { Defense, Attack, Friendly }

    /// <summary>A tab with its list, and the note that is shown if the list is empty.</summary>
    sealed record Tab(Toggle Toggle, UIInfiniteScroll List, SceneObject Nothing, Func<List<BattleRecord>> Records);

    [Wired] Button bt_close = null!;
    [Wired] Toggle tgl_defence = null!, tgl_attack = null!, tgl_guild = null!;
    [Wired] UIInfiniteScroll scroll_defenceList = null!, scroll_attackList = null!, scroll_guildList = null!;
    [Wired] SceneObject no_defenseRecord = null!, no_attackRecord = null!, no_guildRecord = null!;
    readonly List<Tab> tabs = [];
    Focus mFocus;

    static MyPlayer My => Director.my!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(bt_close, Hide);
        AddTab<DefItem>(new(tgl_defence, scroll_defenceList, no_defenseRecord, static () => My.defRecords));
        AddTab<AtkItem>(new(tgl_attack, scroll_attackList, no_attackRecord, static () => My.atkRecords));
        AddTab<FrdItem>(new(tgl_guild, scroll_guildList, no_guildRecord, static () => My.frdRecords));
        scroll_defenceList.Reserve(static row => Attached<DefItem>(row));
    }

    /// <summary>Shows the known battles at once, and updates them if the server has more.</summary>
    public override void Show()
    {
        base.Show();
        mFocus = Focus.Defense;
        InvokeToggleWithoutAction(tgl_defence, true);
        tgl_guild.Object.SetActive(My.joinedGuild);
        Refresh();
        Director.town.RequestBattleRecords(changed =>
        {
            if (changed)
                Refresh();
        });
    }

    void AddTab<TRow>(Tab tab) where TRow : Item, new()
    {
        var focus = (Focus)tabs.Count;
        tabs.Add(tab);
        AddListenerToToggle(tab.Toggle, on => OnChangeTab(focus, on));
        tab.List.FillItem += (index, row) =>
        {
            if (index < tab.Records().Count) // a list that is not seen may know of more than there are now
                Attached<TRow>(row).Show(tab.Records()[index]);
        };
    }

    void OnChangeTab(Focus focus, bool on)
    {
        if (!on)
            return;
        mFocus = focus;
        Refresh();
    }

    void Refresh()
    {
        foreach (var tab in tabs)
        {
            var (isFocused, count) = (tab == tabs[(int)mFocus], tab.Records().Count);
            tab.Nothing.SetActive(isFocused && count == 0);
            tab.List.Object.SetActive(isFocused && count > 0);
            if (isFocused && count > 0)
                tab.List.InitData(count);
        }
    }

    /// <summary>The component of a row or a cell, which is added on first use.</summary>
    static T Attached<T>(SceneObject thing) where T : UIBase, new()
    {
        if (thing.Get<T>() is { } known)
            return known;
        var made = thing.Add<T>();
        made.Initialize();
        return made;
    }
}
