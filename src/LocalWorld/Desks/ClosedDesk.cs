using Orvo.Game;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>
/// For the paths that no desk serves. This world has no guilds, wars, seasons, events or missions: who asks about them hears that
/// there are none, and who wants something of them is refused.
/// </summary>
static class ClosedDesk
{
    static readonly string[] questions =
    [
        "guild/guild_info", "guild/search_guild", "guild/top_rank_list", "guild/user_join_list", "gw/gw_brief_info", "gw/hist",
        "lb/season", "lb/group", "lb/comt/top", "acc/season_round_info", "event/status", "dailymission/get_infos", "wm/regen",
    ];

    /// <summary>By the beginning of the path; the first that fits counts.</summary>
    static readonly (string Path, RESULT_CODE Code)[] refusals =
    [
        ("guild/create", GUILD_POPUP_DESC_ERROR_NOT_AUTHORIZED),
        ("guild/visit_guild", GUILD_POPUP_DESC_ERROR_NOT_FOUND_GUILD),
        ("guild/req_join", GUILD_POPUP_DESC_ERROR_NOT_FOUND_GUILD),
        ("guild/cancel_req_join", GUILD_POPUP_DESC_ERROR_NOT_FOUND_REQ_APPLYINFO),
        ("guild/", GUILD_POPUP_DESC_ERROR_IS_NOT_BELONG_GUILD),
        ("gw", GUILD_POPUP_DESC_ERROR_IS_NOT_BELONG_GUILD),
        ("compvp/match", NOT_FOUND_MATCHING),
        ("compvp/end", EXPIRED_BATTLE),
        ("dailymission/", LACK_DAILY_MISSION_VALUE),
        ("", ERROR),
    ];

    public static PacketAnsWeb Answer(Endpoint endpoint, Account me)
    {
        if (!questions.Contains(Path.ChangeExtension(endpoint.Path, null)))
            throw new Refusal(refusals.First(refusal => endpoint.Path.StartsWith(refusal.Path, StringComparison.Ordinal)).Code);
        var answer = endpoint.NewAnswer(NetTimer.Now);
        if (answer is Packet.Account.AnsSeasonRoundInfo round)
            round.zephCoin = me.Coins; // the client takes it for its balance
        return answer;
    }
}
