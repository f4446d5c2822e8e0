using System.Globalization;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.Game;

/// <summary>The error messages for the player, and the actions that follow their confirmation.</summary>
public static partial class SystemUI
{
    /// <summary>Shows why the game server refused a request. Codes without a message are left to the caller.</summary>
    public static void ErrorMessage(RESULT_CODE r)
    {
        if (r is UNKNOWN or ERROR && TellWorldTrouble() || MessageOf(r) is not var (title, desc, onOk))
            return;
        if (r == UNKNOWN && Kernel.net.lastError != ErrorCode.Nothing)
            return; // the broken line has a message of its own, which leads to the title too
        if (onOk is not null && IsLeadingTo(onOk))
            return; // requests are refused together, and the second message would lead away from where the first has led
        if (r is UNDER_ATTACK or UNDER_ATTACK_AWAY)
            ShowInvadedMessage(LocalHelper.GetText(title), LocalHelper.GetText(desc), onOk);
        else
            Tell(title, LocalHelper.GetText(desc) + LocalHelper.GetTextFormat("COMMON_ERRORCODE", (int)r), onOk);
    }

    /// <summary>
    /// Whether an open message already leads to the same place, or the answer has come too late, when the game is already at the
    /// title: the next login brings the server's data anyway.
    /// </summary>
    static bool IsLeadingTo(Action way) => HasMessageLeadingTo(way)
        || way == GoToTitleScene && Packet.isAnswerLate && Director.curSceneKey == OrvoC.Scenes.Title;

    public static bool HasMessage(RESULT_CODE code) => MessageOf(code) is not null;

    static (string Title, string Desc, Action? OnOk)? MessageOf(RESULT_CODE code) => code switch
    {
        UNKNOWN => ("SYSTEMPOPUP_TITLE_DISCONNECT", "SYSTEMPOPUP_DESC_DISCONNECT", GoToTitleScene),
        ERROR or NOT_ENOUGH_MONEY or TOO_MANY_BUILDING or NOT_ENOUGH_POWERSTONE or NOT_ENOUGH_OFFICE =>
            ("SYSTEMPOPUP_TITLE_DIFFDATA", "SYSTEMPOPUP_DESC_DIFFDATA", GoToTitleScene),
        TIME_INVALID or NOTYET_BUILD_TIME => ("SYSTEMPOPUP_TITLE_TIMECHANGE", "SYSTEMPOPUP_DESC_TIMECHANGE", GoToTitleScene),

        NO_ACCOUNT => ("ACCOUNT_FAIL_LOGIN_TITLE", "ACCOUNT_FAIL_LOGIN", GoToTitleScene),
        DUP_ID => ("ACCOUNT_FAIL_CREATE_TITLE", "ACCOUNT_FAIL_CREATE", GoToTitleScene),
        WRONG_SESSION or WRONG_COOKIE =>
            ("SYSTEMPOPUP_TITLE_RENEW_GOOGLE", "SYSTEMPOPUP_DESC_RENEW_GOOGLE", Kernel.QuitApplication),
        ACC_STATUS_SANCTION => ("ACCOUNT_TITLE_RESTRICT", "ACCOUNT_DESC_RESTRICT", SignInAgain),
        ACC_STATUS_SLEEP => ("ACCOUNT_TITLE_SLEEP", "ACCOUNT_DESC_SLEEP", SignInAgain),

        UNDER_ATTACK => ("GAMEPOPUP_ENEMYATTACK_TITLE_INGAME", "GAMEPOPUP_ENEMYATTACK_DESC_INGAME", GoToTitleScene),
        UNDER_ATTACK_AWAY => ("GAMEPOPUP_ENEMYATTACK_TITLE_OUTGAME", "GAMEPOPUP_ENEMYATTACK_DESC_OUTGAME", GoToTitleScene),
        EXPIRED_BATTLE or GUILD_POPUP_DESC_ERROR_GWB_EXPIRED_BATTLE =>
            ("SYSTEMPOPUP_TITLE_EXPIRED_BATTLE", "SYSTEMPOPUP_DESC_EXPIRED_BATTLE", GoToTitleScene),
        INCORRECT_FMATCH_GUILD_IDX or ERROR_FMATCH or CAN_NOT_ATTACK_MYSELF =>
            ("ERROR_TITLE_FRIENDLY_BATTLE", code.ToString(), GoToTitleScene),

        GUILD_POPUP_DESC_ERROR_CANCEL_FAIL_NOT_MATCH_STATE =>
            ("GAMEPOPUP_GUILDWAR_TITLE_MATCH_COMPLETE", "GAMEPOPUP_GUILDWAR_DESC_MATCH_COMPLETE", null),
        GUILD_POPUP_DESC_ERROR_ALREADY_ATTACKED =>
            ("GUILD_POPUP_TITLE_ERROR_NOWBATTLE", "GUILD_POPUP_DESC_ERROR_NOWBATTLE", null),
        GUILD_POPUP_DESC_ERROR_ALREADY_COMPLETELY_DESTROYED =>
            ("GUILDPOPUP_TITLE_ERROR_ALLDESTROY", "GUILDPOPUP_DESC_ERROR_ALLDESTROY", null),
        GUILD_POPUP_DESC_ERROR_NOT_FOUND_EXILE_MEMBER =>
            ("GUILD_POPUP_TITLE_NOT_FOUND_USER", code.ToString(), static () => Director.ui.Hide("ui_guildMain")),
        _ => GuildTitleOf(code) is { } title ? (title, code.ToString(), ContradictsGuild(code) ? FetchGuild : null) : null,
    };

    /// <summary>Whether a refusal shows that a guild has accepted or excluded the player without the game knowing.</summary>
    static bool ContradictsGuild(RESULT_CODE code) => code == (Director.my is { joinedGuild: true }
        ? GUILD_POPUP_DESC_ERROR_IS_NOT_BELONG_GUILD
        : GUILD_POPUP_DESC_ERROR_ALREADY_JOIN_CREATE_GUILD);

    static void FetchGuild() => Director.guild.ReqGuildInfo(null);

    /// <summary>The title key for a guild's error message, whose text key is the name of its code.</summary>
    static string? GuildTitleOf(RESULT_CODE code) => code switch
    {
        GUILD_POPUP_DESC_ERROR_GUILD_MEMBER_FULL or GUILD_POPUP_DESC_ERROR_NOT_FOUND_GUILD
            or >= GUILD_POPUP_DESC_ERROR_ALREADY_JOIN_REQUST_JOIN and <= GUILD_POPUP_DESC_ERROR_GUILD_NAME_OVER =>
            "GUILD_POPUP_TITLE_JOIN_ERROR",
        GUILD_POPUP_DESC_ERROR_ALREADY_JOIN_CREATE_GUILD => "GUILD_POPUP_TITLE_CREATE_ERROR",
        GUILD_POPUP_DESC_ERROR_BREAK_UP_REMAIN_MEMBER => "GUILD_POPUP_TITLE_BREACKUP_ERROR",
        GUILD_POPUP_DESC_ERROR_CAN_NOT_PROMOTION or GUILD_POPUP_DESC_ERROR_NOT_AUTHORIZED
            or GUILD_POPUP_DESC_ERROR_CAN_NOT_CHANGE_GRADE_MYSELF
            or >= GUILD_POPUP_DESC_ERROR_NOT_SELF_EXILED and <= GUILD_POPUP_DESC_ERROR_NO_MORE_PROMOTION =>
            "GUILD_POPUP_TITLE_NO_POWER",
        >= GUILD_POPUP_DESC_ERROR_ALREADY_REWARD_LATEST_DM and <= GUILD_POPUP_DESC_ERROR_ALREADY_REWARD_WM =>
            "GUILD_POPUP_TITLE_MISSION_ERROR",
        GUILD_POPUP_DESC_ERROR_USER_WITHDRAWAL or GUILD_POPUP_DESC_ERROR_NOT_FOUND_REQ_APPLYINFO =>
            "GUILD_POPUP_TITLE_NOT_FOUND_USER",
        GUILD_POPUP_DESC_ERROR_WRONG_GUILD_TAG => "GUILD_POPUP_TITLE_SEARCH_ERROR",
        GUILD_POPUP_DESC_ERROR_DISSOLUTION_GUILD or GUILD_POPUP_DESC_ERROR_IS_NOT_BELONG_GUILD
            or GUILD_POPUP_DESC_ERROR_INACTIVE_GUILD_MAP or GUILD_POPUP_DESC_ERROR_ALREADY_CANCEL_GW_STATE
            or GUILD_POPUP_DESC_ERROR_WRONG_MEMBER_CNT or GUILD_POPUP_DESC_ERROR_INACTIVE_GW_INFO
            or GUILD_POPUP_DESC_ERROR_NOT_FOUND_GW_MATCH or GUILD_POPUP_DESC_ERROR_NOT_ENOUGH_ATTACKCNT
            or GUILD_POPUP_DESC_ERROR_SAME_GUILD or GUILD_POPUP_DESC_ERROR_WRONG_DES_DB_INFO
            or GUILD_POPUP_DESC_ERROR_GW_EMPTY_REWARD or GUILD_POPUP_DESC_ERROR_FAIL_DISBAND_ACTIVE_GW =>
            "GUILD_POPUP_TITLE_GUILD_ERROR",
        _ => null,
    };

    /// <summary>Shows a text that is not translated.</summary>
    public static void ErrorMessage(string msg) =>
        MessageBox(new SystemMessageParam { title = "Error", desc = msg, okAction = GoToTitleScene });

    /// <summary>Says that the servers cannot be reached, unless an open message already leads to the title.</summary>
    public static void ShowConnectErrorMessage()
    {
        if (!HasMessageLeadingTo(GoToTitleScene))
            Tell("SYSTEMPOPUP_TITLE_CONNECTERROR", "SYSTEMPOPUP_DESC_CONNECTERROR", GoToTitleScene);
    }

    public static void ConnectionFailed()
    {
        if (!TellWorldTrouble())
            Tell("SYSTEMPOPUP_TITLE_DISCONNECT", "SYSTEMPOPUP_DESC_DISCONNECT", GoToTitleScene);
    }

    /// <summary>Tells the player that the game's own data is damaged, and ends the game.</summary>
    public static void ShowDataErrorMessage() =>
        Tell("SYSTEMPOPUP_TITLE_DATAERROR", "SYSTEMPOPUP_DESC_DATAERROR", Kernel.QuitApplication);

    public static void ShowDataErrorMessage(string e) =>
        Tell("SYSTEMPOPUP_TITLE_DATAERROR", $"{LocalHelper.GetText("SYSTEMPOPUP_DESC_DATAERROR")} ({e})", Kernel.QuitApplication);

    /// <summary>Tells that the account is banned, and until when on this device's clock.</summary>
    public static void ShowBanMsg(Packet.Account.AnsLogin ans)
    {
        if (ans.result == ACC_FULLBAN)
            Tell("SYSTEMPOPUP_TITLE_PERMBAN", "ACC_FULLBAN", RestartBanAppAction);
        else if (ans.result == ACC_BAN)
        {
            var end = NetTimer.ConvertDateTimeByTimeZone(NetTimer.ToDate(ans.s_endtime));
            string text = end.ToString("MM\\/dd\\/yyyy HH:mm", CultureInfo.InvariantCulture);
            Tell("SYSTEMPOPUP_TITLE_DAYBAN", LocalHelper.GetTextFormat("ACC_BAN", text),
                static () => LogOut(ofServicesToo: true, keepsGuest: true)); // the ban ends, and the town must still be there
        }
    }

    /// <summary>Forgets how the banned player signed in, so that another one can.</summary>
    public static void RestartBanAppAction() => LogOut(ofServicesToo: true);
}
