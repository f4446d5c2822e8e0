namespace Orvo.Game;

/// <summary>Helpers that show a guild, or the lack of one, on a page.</summary>
public static partial class GuildHelper
{
    public enum MemberGrade { Normal, Excellent, ViceMaster, Master }

    /// <summary>A change of a member's grade. Delegation hands the guild over.</summary>
    public enum SetGrade { Promotion = 1, Demotion, Delegation }

    public const string emptyGuildMark = "GuildMark_00";

    public static string emptyGuildName => LocalHelper.GetText("UI_CHAT_DESC_CLAN_JOIN");

    public static string GetGuildMark(uint emblemID) => DataHelper.GetGuildMarkData(emblemID)?.sid ?? emptyGuildMark;

    public static string GetGuildName(string? name) => name is null or "" or OrvoC.NULL_STR ? emptyGuildName : name;
}
