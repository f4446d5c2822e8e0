using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A page of the guild popup, or a list within one.</summary>
public class UIGuildPage : UIBase
{
    protected static MyPlayer My => Director.my!;
    protected static GuildSupervisor Guilds => Director.guild;
    protected static UI2D_GuildMain Popup => UI2D_GuildMain.Popup;

    /// <summary>Shows a note if a list is empty. The title is a key.</summary>
    protected static void NoteEmpty(Text note, string title, bool isEmpty)
    {
        note.Object.SetActive(isEmpty);
        note.Value = $"{LocalHelper.GetText(title)} : {LocalHelper.GetText("UI_DETAIL_EMPTY")}";
    }

    /// <summary>
    /// Whether the guild hall is finished; otherwise tells the player. The popup opens earlier, but joining must wait.
    /// </summary>
    protected static bool CheckHall()
    {
        bool hasHall = GuildRules.HasHall(My.buildings);
        if (!hasHall)
            Director.ui.Refuse(LocalHelper.GetText("ONETEXT_REQUIRED_GUILDHOUSE"));
        return hasHall;
    }

    protected static void TellNoGuildFound() =>
        Director.ui.Refuse(LocalHelper.GetText("GUILD_POPUP_DESC_ERROR_NOT_FOUND_GUILD"), true);
}

/// <summary>Converts the data of guilds to texts for their pages.</summary>
static class GuildTexts
{
    public static string JoinType(int joinType) => LocalHelper.GetText(joinType == (int)GUILD_JOIN_TYPE.APPROVAL
        ? "GUILD_CREATE_TITLE_JOIN_TYPE_APPROVAL"
        : "GUILD_CREATE_TITLE_JOIN_TYPE_INSTANT");

    public static string Tier(InvadePVPClassData tier) => $"{LocalHelper.GetText(tier.nameKey)} {tier.valueKey}";

    public static string Region(uint regionID) => LocalHelper.GetText(DataHelper.GetLocationData(regionID)?.nameKey);

    public static string Members(GuildBaseInfo guild) => $"{guild.memberCount}/{Constants.GUILD_MAX_MEMBERS}";

    public static IEnumerable<(string, long)> TierChoices() =>
        InvadePVPClassDataCollection.inst.FirstRows().Select(static tier => (Tier(tier), (long)tier.id));

    public static IEnumerable<(string, long)> JoinTypeChoices() =>
        new[] { GUILD_JOIN_TYPE.INSTANT, GUILD_JOIN_TYPE.APPROVAL }.Select(static type => (JoinType((int)type), (long)type));
}
