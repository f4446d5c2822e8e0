using Orvo.App;

namespace Orvo.EndToEnd.Tests;

/// <summary>Tests two games on one served world. They run in real time, and wait for each other's messages.</summary>
public class TwoGamesTests
{
    const string Founding = """
        town
        click btnGuild
        click "New guild"
        click _inputFieldGuildName
        type "Salt Foxes"
        click "Start the guild"
        wait "Disband"
        """;

    const string Ann = """
        town
        click btnChat
        click _inputMessage
        type "Who dares a duel?"
        key enter
        wait "결투!" 60
        wait "Your turn" 60
        click "Watch"
        result
        wait "Captain1002"
        click "Done"
        wait "Your turn" 30
        click _inputMessage
        type "Seen it!"
        key enter
        wait "Seen it!"
        """;

    const string Bo = """
        town
        click btnChat
        click "Guild"
        click "Find a guild"
        click _inputFieldGuildName
        type "Salt"
        click _btnSearch
        sleep 2
        click "Visit"
        click "Join"
        wait "Leave"
        town
        click btnChat
        wait "Who dares a duel?"
        click _inputMessage
        type "결투!"
        key enter
        town
        click btnGuild
        click "Duel"
        click _doFriendlyBtn
        battle
        give-up
        result
        click _btnPre
        town
        click btnMeta
        click "Battles"
        click "Duels"
        wait "Captain1001"
        click bt_share
        click _inputField
        type "Your turn"
        click _btnConfirm
        town
        wait "Seen it!" 60
        """;

    [Fact]
    public async Task They_meet_in_a_guild_talk_duel_and_watch_the_shared_replay()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "The server is started by a shell.");
        string folder = Directory.CreateTempSubdirectory("orvo-two-").FullName;
        using var failed = new CancellationTokenSource();
        using (var server = new ServerProcess(folder))
        {
            // These orders apply to the first who signs in. Her tier keeps her at the head of the guild's list when captains
            // join.
            Order("town=Nerea", "gold=100000", "tier=9000");
            await Play("ann", Founding);
            await Play("bo", "enter");
            Order("town=Nerea");
            await Task.WhenAll(Play("ann", Ann), Play("bo", Bo));

            void Order(params string[] orders) =>
                File.WriteAllLines(Path.Combine(Directory.CreateDirectory(folder + "/world").FullName, "orders.txt"), orders);

            Task Play(string player, string steps) => Task.Factory.StartNew(
                () => Follow(new Walk(player, $"server {server.Endpoint}\n{steps}"), Path.Combine(folder, player), failed),
                TaskCreationOptions.LongRunning);
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Follows a walk. If a game fails, this stops the other one, which would wait for it for minutes. Only the first failure is
    /// reported.
    /// </summary>
    static void Follow(Walk walk, string folder, CancellationTokenSource failed)
    {
        try
        {
            if (walk.Run(folder, failed.Token) is { } fault && !failed.IsCancellationRequested)
                Assert.Fail(fault);
        }
        catch
        {
            failed.Cancel();
            throw;
        }
    }
}
