using Orvo.Runtime;
using static Orvo.Game.GuildHelper;

namespace Orvo.Game;

/// <summary>The actions that an officer can take on a member: promote, demote, hand the guild over, exclude.</summary>
public sealed class UI2D_TooltipGuildAdmin : UITooltipBase
{
    [Wired] Button _btnEnd = null!, _btnExile = null!, _btnDemotion = null!, _btnPromotion = null!, _btnDelegation = null!;
    UI2D_GuildMember_Item.ItemInfo mItemInfo;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnEnd, Hide);
        AddListenerToButton(_btnPromotion, () => ReqSetGrade(SetGrade.Promotion));
        AddListenerToButton(_btnDemotion, () => ReqSetGrade(SetGrade.Demotion));
        AddListenerToButton(_btnDelegation, () => Director.ui.Ask(
            "GUILD_POPUP_TITLE_DELEGATION_MASTER", LocalHelper.GetText("GUILD_POPUP_DESC_ASK_DELEGATION"),
            "GUILD_INFO_BUTTON_DELEGATION", () => ReqSetGrade(SetGrade.Delegation)));
        AddListenerToButton(_btnExile, () => Director.ui.Ask(
            "GUILD_POPUP_TITLE_KICK_MEMBER", LocalHelper.GetText("GUILD_POPUP_DESC_ASK_KICKOUT_MEMBER"),
            "GUILD_INFO_BUTTON_KICK", ReqExileMember));
    }

    /// <summary>Opens the tooltip, unless the player's grade allows no action.</summary>
    public void Show(Type t, UIRect targetRT, UI2D_GuildMember_Item.ItemInfo itemInfo)
    {
        var actions = Director.my!.guildInfo?.GetMyPowerData() is { } own
            ? GuildRules.ActionsOn((uint)itemInfo.memberGrade, own.id)
            : MemberActions.None;
        if (actions == MemberActions.None)
            return;
        Show();
        mItemInfo = itemInfo;
        _btnExile.Object.SetActive(actions.HasFlag(MemberActions.Exclude));
        _btnDemotion.Object.SetActive(actions.HasFlag(MemberActions.Demote));
        _btnPromotion.Object.SetActive(actions.HasFlag(MemberActions.Promote));
        _btnDelegation.Object.SetActive(actions.HasFlag(MemberActions.HandOver));
        SetTooltip(t, targetRT, centralArrow: false, refreshImgSize: true);
    }

    void ReqExileMember()
    {
        interactable = false;
        Packet.Guild.ReqExileMember.Send(mItemInfo.uid, ans =>
        {
            interactable = true;
            if (ans.result == RESULT_CODE.SUCCESS)
                Announce("GUILD_ONETEXT_KICKOUT_MEMBER", ChatHelper.GeMsg_Guild_KickoutMember(ans.nick));
        });
    }

    /// <summary>
    /// Requests a change of grade. Input is blocked until the answer, because a double click would move the member by two grades.
    /// </summary>
    void ReqSetGrade(SetGrade type)
    {
        interactable = false;
        string nick = mItemInfo.nick;
        Packet.Guild.ReqSetGrade.Send(mItemInfo.uid, (int)type, ans =>
        {
            interactable = true;
            if (ans.result == RESULT_CODE.SUCCESS)
                Announce(ToastOf(type), ChatHelper.GenMsg_Guild_SetGradeMember(ans.t_Grade, nick, type != SetGrade.Demotion));
        });
    }

    static string ToastOf(SetGrade type) => type switch
    {
        SetGrade.Promotion => "GUILD_ONETEXT_PROMOTE_MEMBER",
        SetGrade.Demotion => "GUILD_ONETEXT_DEMOTE_MEMBER",
        _ => "GUILD_ONETEXT_DELEGATION_MEMBER",
    };

    /// <summary>Informs the player and the guild of a change, and updates the list of members.</summary>
    void Announce(string toast, string chatLine)
    {
        Hide();
        Director.ui.Alarm(LocalHelper.GetText(toast), true);
        Director.clientNet.SendGuildChatMessage(chatLine);
        UI2D_GuildMain.Popup.UpdateInformation();
    }
}
