using Orvo.App;
using Orvo.Game;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.EndToEnd.Tests;

sealed partial class Monkey
{
    static readonly string[] warHobby =
    [
        "btnGuild", "tabWar", "_ClanWar", "ui_guildWarMain/content", "_resultPage", "ui_guildWarMatch", "_doClanWar", "bt_ok",
        "ui_battleResult", "ui_battleReplayResult", "GuildHall", "ui_guildStorage",
    ];

    /// <summary>
    /// Whether the server may refuse a request of a war with a result. A war moves on between two of the game's polls, so an
    /// action can come too late, and its replays are for members only.
    /// </summary>
    bool IsFairOfWar(string path, RESULT_CODE code) =>
        code is GUILD_POPUP_DESC_ERROR_ALREADY_MATCH_GW_STATE or GUILD_POPUP_DESC_ERROR_CANCEL_FAIL_NOT_MATCH_STATE
            or GUILD_POPUP_DESC_ERROR_INACTIVE_GW_INFO or GUILD_POPUP_DESC_ERROR_NOT_FOUND_GW_MATCH
            or GUILD_POPUP_DESC_ERROR_FAIL_GWB_INACTIVE_GW or GUILD_POPUP_DESC_ERROR_INVALID_GW_MATCH
            or GUILD_POPUP_DESC_ERROR_ALREADY_COMPLETELY_DESTROYED or GUILD_POPUP_DESC_ERROR_FAIL_DISBAND_ACTIVE_GW
        || wasExcluded && path.Contains("download");

    /// <summary>
    /// Moves the war of the monkey's guild on, and goes to look. Only a login tells of a war layout that the order gives.
    /// </summary>
    void StirWar()
    {
        string order = $"war={Pick("search", "prepare", "fight", "fight", "over")}";
        Note($"orders {order}");
        AwaitCalm();
        if (!Pilot.IsInTown || IsBusy || !TryOrder(order)) // the order moves time on
            return;
        pilot.Restart(TimeSpan.FromHours(order == "war=fight" ? Pick(0, 12) : 0));
        pilot.Enter();
        GoHome();
        hobby = warHobby;
        if (!Director.guild.war.InMatchedStep())
            return;
        pilot.OpenPage("ui_guildWarMain");
        if (!Director.guild.war.AtWarStep() || chance.Next(3) == 0)
            return;
        Note("scouts"); // chance alone seldom gets as far as an attack
        pilot.TapWarIsland(mustStand: false);
        pilot.ClickElement("_playerSearch");
        pilot.Sleep(2);
    }

    /// <summary>
    /// Gives an order. The result is false if the monkey has left its guild, or has excluded too many of its crew.
    /// </summary>
    bool TryOrder(string order)
    {
        try
        {
            pilot.SetWorld(null, order);
            return true;
        }
        catch (FormatException)
        {
            return false;
        }
    }
}
