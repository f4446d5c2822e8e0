using Orvo.Runtime;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;

namespace Orvo.Game;

/// <summary>Displays that the pages of a guild war share.</summary>
static class WarDisplay
{
    public static GuildSupervisor.WarProcedure War => Director.guild.war;

    /// <summary>The current step of the war; null for a player without a guild.</summary>
    public static GUILD_WAR_STATE_TYPE? Step => Director.my!.joinedGuild ? War.step : null;

    /// <summary>Whether the player is the guild's master, who alone can start a search or cancel it.</summary>
    public static bool IsMaster => Director.my?.guildInfo?.GetMyGrade() == (int)GuildHelper.MemberGrade.Master;

    /// <summary>The resources that a war can bring. Titanium is left out for a player who has not unlocked it.</summary>
    public static IEnumerable<RESOURCE_TYPE> Prizes =>
        Enumerable.Range(0, ResHelper.MAX_REWARD_RES).Where(Director.my!.IsEnableRes).Select(static type => (RESOURCE_TYPE)type);

    public static string Percent(float value) => $"{value:0.00} %";

    public static void ShowStars(ImageSet[] stars, int count)
    {
        for (int i = 0; i < stars.Length; i++)
            stars[i].Apply(i < count ? 1 : 0);
    }

    public static void ShowGuild(GuildSupervisor.WarGuildInfo? guild, IconSet mark, Text name)
    {
        mark.Apply(guild?.markData?.sid ?? GuildHelper.emptyGuildMark);
        name.Value = Text.WithoutTags(guild?.name ?? "");
    }

    /// <summary>Shows a short summary of the war, for the tabs that lead to it. An empty text is hidden.</summary>
    public static void ShowSummary(Text message, Text state, Text timeLeft)
    {
        Say(message, LocalHelper.GetText(Step switch
        {
            null => "GUILDWAR_MODE_DESC_REQUIRED_JOIN",
            none => IsMaster ? "GUILDWAR_MODE_DESC_DEFAULT" : "GUILDWAR_MODE_DESC_NO_HISTORY",
            END_GW => "GUILDWAR_MODE_DESC_RESULT",
            _ => null,
        }));
        Say(state, Step switch
        {
            CANCEL_MATCH => LocalHelper.GetText("GUILDWAR_DESC_MATCHCANCEL"),
            PREPARATORY_GW or START_GW => War.GetWarStepText(),
            _ => "",
        });
        RunningText.Run(timeLeft, static () =>
            LocalHelper.GetTextFormat("COMMON_REMAIN", TextHelper.GetTimeText2Digit(War.nextStepLeftTime, false)));

        static void Say(Text label, string words)
        {
            label.Object.SetActive(words != "");
            label.Value = words;
        }
    }

    /// <summary>
    /// Opens the war room, or the guild search for a player without a guild; otherwise tells the player why it cannot.
    /// </summary>
    /// <returns>Whether a page was opened.</returns>
    public static bool GoToWar()
    {
        if (Director.tutorial.tutorialUseStepId == TutorialSupervisor.TutorialStep.NewStep6)
            return false;
        var (page, mayGo, whyNot) = Director.my!.joinedGuild
            ? ("ui_guildWarMain", IsMaster || War.InMatchedStep(), "ONETEXT_GUILDWAR_DESC_REQUIRED_MATCH")
            : ("ui_guildMain", Director.town.allianceController is not null, "ONETEXT_REQUIRED_GUILDHOUSE");
        if (mayGo)
            Director.ui.Show(page);
        else
            Director.ui.Refuse(LocalHelper.GetText(whyNot), true);
        return mayGo;
    }
}

/// <summary>A guild's mark, name and stars on a tab that leads to the war.</summary>
public class WarGuildScore
{
    [Wired] IconSet _emblem = null!;
    [Wired] Text _name = null!, _starCount = null!;

    public void Apply(GuildSupervisor.WarGuildInfo? info)
    {
        WarDisplay.ShowGuild(info, _emblem, _name);
        _starCount.Value = $"{info?.gainedStar ?? 0}";
    }
}
