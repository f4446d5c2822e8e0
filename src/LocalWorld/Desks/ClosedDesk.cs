using Orvo.Game;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>
/// For the paths that no desk serves. This world has no guilds, wars, seasons, events or missions: who asks about them hears that
/// there are none, and who wants something of them is refused.
/// </summary>
static class ClosedDesk
{
    /// <summary>A test keeps this equal to the paths without a desk, so that none is left out by mistake.</summary>
    public static readonly string[] Paths =
    [
        // No client sends these.
        "fc/sp_fb", "fc/take_fb", "wm/harv", "wm/open_area", "wm/open_area_cash", "wm/regen",

        // Seasons
        "lb/season", "lb/reward", "lb/group", "lb/comt/top", "acc/season_round_info", "acc/season_mission_reward",
        "acc/season_mission_reward_all", "acc/season_mission_jump", "compvp/match", "compvp/match_cash", "compvp/start",
        "compvp/start_cash", "compvp/end2",
    ];

    static readonly string[] questions =
    [
        "lb/season", "lb/group", "lb/comt/top", "acc/season_round_info", "wm/regen",
    ];

    /// <summary>By the beginning of the path; the first that fits counts.</summary>
    static readonly (string Path, RESULT_CODE Code)[] refusals =
    [
        ("compvp/match", NOT_FOUND_MATCHING),
        ("compvp/end", EXPIRED_BATTLE),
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
