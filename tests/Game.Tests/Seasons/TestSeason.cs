using Orvo.Game.Net.Struct;
using static Orvo.Game.Packet.Account;

namespace Orvo.Game.Tests;

/// <summary>A town in season 3. Round 2 ends in an hour, the season in two, and season 4 opens in three.</summary>
static class TestSeason
{
    public const int Hour = 3600;

    public static RankingSupervisor Ranking => Director.ranking;

    /// <summary>Makes the record of a round. The player was third in the first one.</summary>
    public static SeasonRoundInfo Round(int round, long closesIn = Hour) =>
        new() { seasonRound = round, closeTime = NetTimer.Now + closesIn, roundRank = [2, -1, -1, -1] };

    /// <param name="change">Changes the login answer further.</param>
    /// <param name="isKnown">Whether the season and the round were announced on this device before.</param>
    public static TestTown Town(Action<AnsUserInfo>? change = null, bool isKnown = true) => new(5, ans =>
    {
        Open(ans, Round(2));
        change?.Invoke(ans);
        if (isKnown)
            MakeKnown(ans);
    });

    /// <summary>Adds the season to a login.</summary>
    public static void Open(AnsUserInfo ans, SeasonRoundInfo round)
    {
        long now = NetTimer.Now;
        ans.curr_season = new() { season = 3, name = "3", openTime = now - Hour, closeTime = now + 2 * Hour };
        ans.next_season = new() { season = 4, name = "4", openTime = now + 3 * Hour, closeTime = now + 99 * Hour };
        (ans.roundInfo, ans.curr_stier) = (round, new() { tierPoint = 460 });
    }

    /// <summary>Notes the season and the round of a login as announced, so that no popup tells of them.</summary>
    public static void MakeKnown(AnsUserInfo ans)
    {
        Options.UserUID = ans.account.uid; // or the login would wipe the record
        var record = Director.playerPrefs.GetRecorder<PlayerPrefsManager.Ranking>(PlayerPrefsManager.ranking);
        record.seasonOpenTime = ans.curr_season.openTime;
        (record.seasonIndex, record.roundIndex) = (ans.curr_season.season, ans.roundInfo.seasonRound);
    }

    public static UIBase Page(string name) => Director.ui.GetUI(name)!;
}
