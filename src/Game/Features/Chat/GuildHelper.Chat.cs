using static Orvo.Game.ChatHelper;

namespace Orvo.Game;

public static partial class GuildHelper
{
    /// <summary>The text key of the notice that a member was given this grade; empty for an unknown grade.</summary>
    public static string GetAdminLocale(int grade, bool isPromotion) => (MemberGrade)grade switch
    {
        MemberGrade.Normal => SID.GUILD_DEMOTE_NORMAL_MEMBER,
        MemberGrade.Excellent => isPromotion ? SID.GUILD_PROMOTE_EXCELLENT_MEMBER : SID.GUILD_DEMOTE_EXCELLENT_MEMBER,
        MemberGrade.ViceMaster => SID.GUILD_PROMOTE_VICEMASTER_MEMBER,
        MemberGrade.Master => SID.GUILD_DELEGATION_MASTER_MEMBER,
        _ => "",
    };
}
