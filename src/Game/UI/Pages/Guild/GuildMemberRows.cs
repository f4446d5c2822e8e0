/*
 * Fills the rows of guild members and applicants and sends what the player decides in them.
 * GuildMemberRow writes the texts that both kinds of row share, from an ItemInfo that can be built
 * from a member or from an applicant. UI2D_GuildMember_Item then switches its parts on or off by
 * view type and handles approval, duels and the tooltip. UI2D_GuildMember_MyItem adds a notice
 * about the war map and the choice to take part in wars, and its buttons change when the request
 * calls SetAttend back.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The common part of the rows for members and applicants.</summary>
public abstract class GuildMemberRow : UIBase
{
    [Wired] protected Text _no = null!, _joinTime = null!;
    [Wired] Text _level = null!, _name = null!, _grade = null!;
    [Wired] IconSet _tier = null!;

    protected static MyPlayer My => Director.my!;

    protected void SetItem(UI2D_GuildMember_Item.ItemInfo info)
    {
        (_no.Value, _level.Value, _name.Value) = ($"{info.order}", $"{info.lv}", info.nick);
        _tier.Apply(DataHelper.GetTierData(info.tier)?.sid);
        _grade.Value = LocalHelper.GetText(DataHelper.GetGuildMemberPowerData((uint)info.memberGrade)?.nameKey);
        // The text is handed over as a function, so that the elapsed time can be worked out again
        // while the row stays visible.
        RunningText.Run(_joinTime, () => TextHelper.Ago(info.loginTm));
    }
}

/// <summary>
/// The row of a member with a button for a duel, of an applicant with two answers, or of a member with mission points.
/// </summary>
public sealed class UI2D_GuildMember_Item : GuildMemberRow
{
    public enum VIEW_TYPE { Normal, Application, Mission }

    public readonly record struct ItemInfo(
        long uid, uint tier, int lv, string nick, long loginTm, int order = 0, int memberGrade = 0, int dailyMissionPoint = 0,
        int weeklyMissionPoint = 0, bool canFriendlyBattle = false)
    {
        /// <summary>
        /// An applicant has no place, grade or points yet, so those keep their defaults of 0, and
        /// canFriendlyBattle stays false.
        /// </summary>
        public ItemInfo(GuildMemberBaseInfo applicant)
            : this(applicant.uid, applicant.tier, applicant.lv, applicant.nickName, applicant.loginTime) { }

        public ItemInfo(GuildMemberInfo member, bool canFriendlyBattle)
            : this(
                member.uid, member.tier, member.lv, member.nickName, member.loginTime, member.index, member.grade,
                member.dailyMissionPoint, member.weeklyMissionPoint, canFriendlyBattle)
        { }
    }

    [Wired] Image _imgDailyPoint = null!, _imgWeeklyPoint = null!;
    [Wired] Text _txtDailyPoint = null!, _txtWeeklyPoint = null!;
    [Wired] Button _btnApproval = null!, _btnReject = null!, _btnFriendlyBattle = null!, _btnMemberItem = null!;
    [Wired] UIRect _tooltipRt = null!;
    [Wired] SceneObject _own = null!, _ownGrade = null!;
    ItemInfo mItemInfo;
    VIEW_TYPE mViewType;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnApproval, () => ReqDecision(1));
        AddListenerToButton(_btnReject, () => ReqDecision(0));
        AddListenerToButton(_btnFriendlyBattle, ReqFriendlyBattle);
        AddListenerToButton(_btnMemberItem, ShowTooltip);
    }

    /// <summary>
    /// Fills the row for one view. Each part that depends on the view is set to either state, so a
    /// row that showed another view before keeps nothing from it. In the Mission view, for example,
    /// the points take the place of the login time.
    /// </summary>
    public void Show(VIEW_TYPE viewType, ItemInfo info)
    {
        Show();
        (mViewType, mItemInfo) = (viewType, info);
        SetItem(info);
        _own.SetActive(info.uid == My.uid);
        _ownGrade.SetActive(info.uid == My.uid);
        _txtDailyPoint.Value = TextHelper.NumberText(info.dailyMissionPoint);
        _txtWeeklyPoint.Value = TextHelper.NumberText(info.weeklyMissionPoint);
        SetActive(viewType != VIEW_TYPE.Application, _no);
        SetActive(viewType == VIEW_TYPE.Application, _btnApproval, _btnReject);
        SetActive(viewType != VIEW_TYPE.Mission, _joinTime);
        SetActive(viewType == VIEW_TYPE.Mission, _imgDailyPoint, _txtDailyPoint, _imgWeeklyPoint, _txtWeeklyPoint);
        // Needs both the Normal view and the caller's permission; a member in the Mission view
        // gets no duel button even with canFriendlyBattle set.
        SetActive(viewType == VIEW_TYPE.Normal && info.canFriendlyBattle, _btnFriendlyBattle);
    }

    static void SetActive(bool active, params ReadOnlySpan<Component> parts)
    {
        foreach (var part in parts)
            part.Object.SetActive(active);
    }

    void ReqFriendlyBattle() =>
        Director.ui.GetUI<UI2D_Match>("ui_match")?.Show(OrvoC.BattleType.Friendly, enemyUID: mItemInfo.uid);

    /// <summary>
    /// Sends 1 to approve or 0 to reject. The row is locked until the answer arrives, so that the
    /// player can't send a second decision for the same applicant meanwhile.
    /// </summary>
    void ReqDecision(int decision)
    {
        interactable = false;
        Packet.Guild.ReqDecisionReqJoin.Send(decision, mItemInfo.uid, PCK_DecisionReqJoin);
    }

    void PCK_DecisionReqJoin(Packet.Guild.AnsDecisionReqJoin ans)
    {
        // Unlocked before the result is examined, so the player can try again after a failure.
        interactable = true;
        // An application that can't be found counts as settled too: it is gone from the server, so
        // the displayed list is out of date just as after a success.
        bool isSettled = ans.result is RESULT_CODE.SUCCESS or RESULT_CODE.GUILD_POPUP_DESC_ERROR_NOT_FOUND_REQ_APPLYINFO;
        if (isSettled && UI2D_GuildMain.Popup.isShow)
            UI2D_GuildMain.Popup.UpdateInformation();
    }

    /// <summary>
    /// Membership is looked up at the moment of the click, because mItemInfo is a copy from when
    /// the row was filled. Members of another guild, or a player without a guild, get no tooltip.
    /// </summary>
    bool CheckShowTooltip() =>
        mViewType == VIEW_TYPE.Normal && mItemInfo.uid != My.uid && My.guildInfo?.GetMember(mItemInfo.uid) is not null;

    void ShowTooltip()
    {
        if (CheckShowTooltip())
            Director.tooltip.GetTooltipGuildAdmin()?.Show(UITooltipBase.Type.HorizonFirst, _tooltipRt, mItemInfo);
    }
}

/// <summary>The player's own row, with the choice to take part in wars or not.</summary>
public sealed class UI2D_GuildMember_MyItem : GuildMemberRow
{
    /// <summary>
    /// Positions in the image set of the notice.
    /// </summary>
    const int NoLayout = 0, BuildingsMissing = 1;

    [Wired] ImageSet _imsClanMapNotice = null!;
    [Wired] Button _btnAttend = null!, _btnAbsent = null!;
    GuildMemberInfo mInfo = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnAttend, OnReqChangeParticipation);
        AddListenerToButton(_btnAbsent, OnReqChangeParticipation);
    }

    public void Show(GuildMemberInfo info)
    {
        Show();
        mInfo = info;
        SetItem(new(info, canFriendlyBattle: false));
        // A missing layout is tested first, so the saved slot is examined only when there is one.
        // With a layout and 3 buildings still to place, the notice appears with BuildingsMissing;
        // with 0 it is hidden.
        _imsClanMapNotice.Object.SetActive(
            My.notSetGuildMapYet || Director.town.GetMapSlotRemainBuildingCnt(My.saveGuildMapSlotIndex) > 0);
        _imsClanMapNotice.Apply(My.notSetGuildMapYet ? NoLayout : BuildingsMissing);
        SetAttend(info.warParticipation);
    }

    /// <summary>Updates the two buttons to the player's choice. Both open the same question.</summary>
    void SetAttend(bool participation)
    {
        _btnAttend.Object.SetActive(participation);
        _btnAbsent.Object.SetActive(!participation);
    }

    /// <summary>
    /// Asks whether to take part. Refusing is sent at once, while agreeing goes through
    /// ReqParticipation, which first checks for a war map.
    /// </summary>
    void OnReqChangeParticipation() => Director.ui.MessageBox(new MessageBoxParam
    {
        title = LocalHelper.GetText("GUILD_POPUP_TITLE_PREPER_PARTICIPATION"),
        subTxt = LocalHelper.GetText("GUILD_POPUP_DESC_PREPER_PARTICIPATION"),
        popupType = OrvoC.PopupTypes.YESNO,
        button1Txt = LocalHelper.GetText("GUILD_POPUP_BT_PREPER_PARTCIPATION"),
        button2Txt = LocalHelper.GetText("GUILD_POPUP_BT_PREPER_ABSENCE"),
        button1Action = ReqParticipation,
        button2Action = () => Director.guild.war.ReqChangeParticipation(false, SetAttend),
    });

    void ReqParticipation()
    {
        // Uses the member data from the last Show. Without a war map nothing is sent, and the
        // player is told that one is required.
        if (mInfo.hasWarMap)
            Director.guild.war.ReqChangeParticipation(true, SetAttend);
        else
            Director.ui.Tell("GUILD_POPUP_TITLE_REQUIRED_MAP", "GUILD_POPUP_DESC_REQUIRED_MAP", isRefusal: true);
    }
}
