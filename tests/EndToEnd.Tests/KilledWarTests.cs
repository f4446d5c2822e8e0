using System.Diagnostics;
using Orvo.Game;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;
using static Orvo.Game.Packet.GuildWar;

namespace Orvo.EndToEnd.Tests;

/// <summary>Kills the process of a server while it fights the battles of a guild war.</summary>
public sealed class KilledWarTests : IDisposable
{
    readonly string folder;
    string guestId = "";

    public KilledWarTests()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "The threads of a process are listed in the way of Linux.");
        folder = Directory.CreateTempSubdirectory("orvo-").FullName;
    }

    string Spared => Path.Combine(folder, "spared");
    string Killed => Path.Combine(folder, "killed");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task A_server_killed_on_the_war_day_ends_the_war_as_one_that_was_not()
    {
        BeginWarDay(Spared);
        foreach (string file in Directory.GetFiles(Path.Combine(Spared, "world")))
            File.Copy(file, Path.Combine(WorldIn(Killed), Path.GetFileName(file)));
        var (expected, duration) = EndWar(Spared);

        // Half a day's battles are due each time. One kill comes as the first is set up, the other in their midst.
        foreach (var delay in new[] { TimeSpan.Zero, duration / 4 })
        {
            using var server = new ServerProcess(Killed);
            using var caller = new Caller(server.Endpoint) { GuestId = guestId };
            caller.LogIn();
            Order(Killed, "skip=11h");
            var login = Task.Run(() => Record.Exception(caller.LogIn)); // it fails, unless it outruns the kill
            SpinWait.SpinUntil(() => login.IsCompleted || server.HasThread("Arena"));
            Thread.Sleep(delay);
            server.Kill();
            await login;
        }

        Assert.Equal(expected, EndWar(Killed).Outcome);
    }

    static string WorldIn(string data) => Directory.CreateDirectory(Path.Combine(data, "world")).FullName;

    static void Order(string data, params string[] orders) =>
        File.WriteAllLines(Path.Combine(WorldIn(data), "orders.txt"), orders);

    /// <summary>Has the player's own attack leave half an island in ruins, and kills the server.</summary>
    void BeginWarDay(string data)
    {
        Order(data, "town=Dagny", "guild=own");
        using var server = new ServerProcess(data);
        using var caller = new Caller(server.Endpoint);
        caller.LogIn();
        Order(data, "war=fight");
        string war = caller.LogIn().gwSessionkey;
        long enemy = caller.Do(new ReqMapInfo()).m_list[0]!.Value.uid;
        var island = caller.Do(new ReqBattleMatch { GW_SESSION_KEY = war, UID = enemy }).t_bd!;
        long[] ruins = [.. island.Take(island.Length / 2).Select(building => building.bid)];
        string key = caller.Do(new ReqBattleStart { UID = enemy }).battle_session_key;
        caller.Do(new ReqBattleEnd
        {
            UID = enemy, BATTLE_SESSION_KEY = key, BIDS = ruins, HPS = new int[ruins.Length], FOG = "",
        });
        guestId = caller.GuestId;
    }

    /// <returns>All that the player can see of the ended war, and how long the server took for the rest of the day.</returns>
    (List<object?> Outcome, TimeSpan Duration) EndWar(string data)
    {
        using var server = new ServerProcess(data);
        using var caller = new Caller(server.Endpoint) { GuestId = guestId };
        var before = caller.LogIn();
        Assert.Equal(START_GW, before.gwState);
        Order(data, $"skip={before.nextStepDate - caller.Now + 1}");
        var watch = Stopwatch.StartNew();
        var end = caller.LogIn();
        watch.Stop();
        Assert.Equal(END_GW, end.gwState);

        var guild = caller.Do(new Packet.Guild.ReqGuildInfo()).guildInfo!.Value;
        List<object?> outcome = [end.myGuildWarInfo, end.oppGuildWarInfo, end.gwReward, guild.gwWin, guild.gwLose, guild.gwDraw];
        foreach (var member in Enumerable.Range(0, 2).SelectMany(side => caller.Do(new ReqMapInfo { gt = side }).m_list))
        {
            var battles = caller.Do(new ReqTargetInfo { GW_SESSION_KEY = end.gwSessionkey, UID = member!.Value.uid });
            outcome.AddRange(member, battles.attHist);
        }
        return (outcome, watch.Elapsed);
    }
}
