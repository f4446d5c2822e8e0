/*
 * Lets the master pick members for a guild war and sends their uids to start the search. Opening
 * the popup builds one SelState per guild member, then builds the list again when the callback of
 * ReqMatchInfo runs. The popup and its rows share these objects: a click on a row flips the flag,
 * then calls back so that the popup counts again. Until OnSelectConfirm sends the uids, a choice
 * exists only in these flags.
 */
using Orvo.Runtime;
using static Orvo.Game.WarDisplay;

namespace Orvo.Game;

/// <summary>The master's selection of members for the next war, by hand or at random, and the start of the search.</summary>
public sealed class UI2D_GuildWarMatch : UIPopupBase
{
    public sealed class SelState(GuildMemberInfo member)
    {
        public readonly GuildMemberInfo info = member;
        public bool selected;
    }

    readonly List<SelState> mTargetMembers = [];

    [Wired] Button _close = null!, _selAuto = null!, _selConfirm = null!;
    [Wired] UIInfiniteScroll _targetMemebers = null!;
    [Wired] Text _selCountValue = null!, _selCountMax = null!;
    [Wired] UIColorGroup _selCountColor = null!;

    Action? mOnClosed;

    IEnumerable<SelState> EntryMembers => mTargetMembers.Where(static state => state.selected);
    /// <summary>
    /// Goes below zero when more are selected than there are places: with 10 places, 12 selected
    /// give -2. Confirming therefore tests for exactly 0.
    /// </summary>
    int OpenPlaces => Constants.CLANWAR_ATTENDEE_COUNT - EntryMembers.Count();

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_close, Hide);
        AddListenerToButton(_selAuto, OnSelectAuto);
        AddListenerToButton(_selConfirm, OnSelectConfirm);
        _targetMemebers.Bind<UI2D_GuildWarMatch_TargetMemberItem>(OnTargetMemberFill);
    }

    public override void Show() => Show(null);

    public void Show(Action? onClosed)
    {
        base.Show();
        mOnClosed = onClosed;
        // Fills the page at once with what is already known; the callback below rebuilds it, which
        // replaces the flags set in between.
        SetSelectPage();
        War.ReqMatchInfo(_ => SetSelectPage());
    }

    public override void Hide()
    {
        // Without this check, a second Hide would run the callback again for the same closing.
        if (!isShow)
            return;
        base.Hide();
        mOnClosed?.Invoke();
    }

    void SetSelectPage()
    {
        mTargetMembers.Clear();
        foreach (var member in Director.my!.guildInfo?.members ?? [])
            mTargetMembers.Add(new SelState(member) { selected = War.CheckEntryMember(member.uid) });
        // The scroll gets only the count; OnTargetMemberFill looks up each entry by index, so the
        // list must be complete first.
        _targetMemebers.InitData(mTargetMembers.Count);
        SetSelectState();
    }

    void SetSelectState()
    {
        (_selCountValue.Value, _selCountMax.Value) = ($"{EntryMembers.Count()}", $"/ {Constants.CLANWAR_ATTENDEE_COUNT}");
        _selCountColor.Apply(OpenPlaces == 0 ? 0 : 1);
        _selConfirm.IsInteractable = OpenPlaces == 0;
    }

    void OnTargetMemberFill(UI2D_GuildWarMatch_TargetMemberItem row, int index) =>
        row.Show(mTargetMembers[index], IsSelectable, OnTargetMemeberSelected);

    /// <summary>
    /// The row has already changed the flag, and the totals are counted from the whole list, so the
    /// argument is not needed.
    /// </summary>
    void OnTargetMemeberSelected(SelState state) => SetSelectState();

    /// <summary>
    /// Whether a member can be selected. If one has no war layout, and so no island to enter with, the master is told.
    /// </summary>
    static bool IsSelectable(SelState state)
    {
        if (!state.info.hasWarMap)
            Director.ui.Tell("GUILDWAR_POPUP_TITLE_REQUIRED_MAP", "GUILDWAR_POPUP_DESC_REQUIRED_MAP", isRefusal: true);
        return state.info.hasWarMap;
    }

    /// <summary>Fills the open places at random: first with members who want to take part, then with the others.</summary>
    void OnSelectAuto()
    {
        var chance = GameContext.Of<RandomSource>();
        // With 3 open places, 2 willing and 4 other members with a layout, the first pass draws 2
        // and the second draws 1. Members already selected by hand stay selected.
        foreach (bool willing in (bool[])[true, false])
        {
            var pool = mTargetMembers.FindAll(state =>
                !state.selected && state.info.hasWarMap && state.info.warParticipation == willing);
            while (OpenPlaces > 0 && pool.Count > 0)
            {
                var drawn = pool[chance.Range(0, pool.Count)];
                drawn.selected = true;
                // FindAll made a separate list, so this leaves mTargetMembers whole. It keeps a
                // member from being drawn twice and lets the loop end when the pool runs out.
                pool.Remove(drawn);
            }
        }
        // Rows read the flag only when they are filled or clicked, so flags set here need a redraw
        // to be seen.
        _targetMemebers.Redraw();
        SetSelectState();
    }

    void OnSelectConfirm()
    {
        if (OpenPlaces != 0 || !War.CanMatchStep())
            return;
        War.ReqMatch([.. EntryMembers.Select(static state => state.info.uid)], null);
        Hide();
    }
}

/// <summary>A member who could be entered for the next war. A click selects or deselects the member.</summary>
public sealed class UI2D_GuildWarMatch_TargetMemberItem : UIBase
{
    [Wired] Button _body = null!;
    [Wired] Text _no = null!, _level = null!, _name = null!, _grade = null!, _joinTime = null!;
    [Wired] Text _condition = null!, _stateText = null!;
    [Wired] IconSet _tier = null!;
    [Wired] ImageSet _mapNotice = null!;
    [Wired] UIColorGroup _stateColor = null!;

    /// <summary>
    /// The popup's own object, not a copy: a change made here is what the popup counts.
    /// </summary>
    UI2D_GuildWarMatch.SelState mState = null!;
    Predicate<UI2D_GuildWarMatch.SelState> mSelectable = null!;
    Action<UI2D_GuildWarMatch.SelState> mOnSelected = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_body, OnClick);
    }

    public void Show(
        UI2D_GuildWarMatch.SelState state, Predicate<UI2D_GuildWarMatch.SelState> selectable,
        Action<UI2D_GuildWarMatch.SelState> onSelected)
    {
        Show();
        (mState, mSelectable, mOnSelected) = (state, selectable, onSelected);
        var member = state.info;
        (_no.Value, _level.Value, _name.Value) = ($"{member.index}", $"{member.lv}", Text.WithoutTags(member.nickName));
        if (DataHelper.GetTierData(member.tier) is { } tier)
            _tier.Apply(tier.sid);
        _grade.Value = LocalHelper.GetText(member.powerData?.nameKey);
        RunningText.Run(_joinTime, () => TextHelper.Ago(member.loginTime));
        _mapNotice.Apply(member.hasWarMap ? 1 : 0);
        _condition.Value = Attendance(member.warParticipation);
        SetState();
    }

    static string Attendance(bool takesPart) => takesPart
        ? LocalHelper.GetText("GUILD_POPUP_BT_PREPER_PARTCIPATION")
        : LocalHelper.GetText("GUILD_POPUP_BT_PREPER_ABSENCE");

    void SetState()
    {
        _stateColor.Apply(mState.selected ? 0 : 1);
        _stateText.Value = Attendance(mState.selected);
    }

    void OnClick()
    {
        // Deselecting skips the check, so a member without a war layout can still be taken out.
        // The check also shows the refusal message, so it runs only on an attempt to select.
        if (mState.selected || mSelectable(mState))
        {
            mState.selected = !mState.selected;
            SetState();
        }
        mOnSelected(mState);
    }
}
