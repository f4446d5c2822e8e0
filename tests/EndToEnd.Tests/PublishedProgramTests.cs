using System.Diagnostics;
using System.Text.Json;
using Microsoft.Data.Sqlite;
using Orvo.LocalWorld;

namespace Orvo.EndToEnd.Tests;

/// <summary>
/// Tests the published program from outside, as players get it: only by its window, the mouse and its files. The variable
/// ORVO_PUBLISHED names its folder; .ci/run publishes one.
/// </summary>
public sealed class PublishedProgramTests
{
    const int Width = 1280, Height = 720;

    static string? Folder => Environment.GetEnvironmentVariable("ORVO_PUBLISHED");

    [Fact]
    public Task Is_played_from_its_start_into_the_town()
    {
        Assert.SkipWhen(Folder is null, "ORVO_PUBLISHED names no published program.");
        return VirtualScreen.Run(nameof(Clicking_the_yellow_buttons_leads_into_the_town), Width, Height);
    }

    [Fact(Explicit = true)]
    public void Clicking_the_yellow_buttons_leads_into_the_town()
    {
        Assert.Equal(3, Directory.GetFiles(Folder!, "THIRD-PARTY-NOTICES*").Length); // our own, and those of two runtimes
        string data = Directory.CreateTempSubdirectory("orvo-").FullName;
        using var game = Process.Start(new ProcessStartInfo(
            Path.Combine(Folder!, "Orvo.App"), ["--data", data, "--language", "English", "--country", "GB"])
        {
            RedirectStandardError = true,
        })!;
        try
        {
            for (var time = Stopwatch.StartNew(); !HasArrived(data); Thread.Sleep(1000))
            {
                Assert.False(game.HasExited, "The program has ended.");
                Assert.True(time.Elapsed.TotalMinutes < 4, "The town does not come.");
                var (x, y) = FindYellowButton(VirtualScreen.Look(Width, Height)) ?? (20, 20); // a click ends the film
                VirtualScreen.Do($"mousemove {x} {y} sleep 0.2 click 1");
            }
            Process.Start("sh", ["-c", $"kill -TERM {game.Id}"]).Dispose();
            Assert.True(game.WaitForExit(TimeSpan.FromMinutes(1)));
            Assert.Equal((0, ""), (game.ExitCode, game.StandardError.ReadToEnd()));
        }
        finally
        {
            game.Kill();
            game.WaitForExit();
            Directory.Delete(data, recursive: true);
        }
    }

    /// <summary>Whether the player has arrived in the town, which the first run reports as its second step.</summary>
    static bool HasArrived(string data)
    {
        if (!File.Exists(Path.Combine(data, "world", "guest.key")))
            return false;
        string file = Path.Combine(data, "world", "accounts.db");
        using var accounts = new SqliteConnection($"Data Source=file:{file}?immutable=1;Pooling=False"); // the game has locked it
        try
        {
            accounts.Open();
            using var query = new SqliteCommand("SELECT state FROM accounts", accounts);
            return (Account.Read((byte[])query.ExecuteScalar()!).Tutorial & 0b10) != 0;
        }
        catch (Exception fault) when (fault is SqliteException or JsonException)
        {
            return false; // it was just saving
        }
    }

    /// <summary>Finds a point on a main button, which is known by its yellow upper and left edges.</summary>
    static (int X, int Y)? FindYellowButton(byte[] screen)
    {
        const int wide = 100, high = 36;
        for (int y = 0; y < Height - high; y += 2)
        {
            for (int x = 0; x < Width - wide; x += 2)
            {
                if (Enumerable.Range(x, wide).All(at => IsYellow(at, y)) && Enumerable.Range(y, high).All(at => IsYellow(x, at)))
                    return (x + wide / 2, y + high / 2);
            }
        }
        return null;

        bool IsYellow(int x, int y) => screen.AsSpan((y * Width + x) * 4, 3) is [< 120, > 160 and < 215, > 240];
    }
}
