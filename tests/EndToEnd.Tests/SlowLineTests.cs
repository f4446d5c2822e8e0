using System.Collections;
using Orvo.App;
using Orvo.Game;

namespace Orvo.EndToEnd.Tests;

/// <summary>Tests that a slow connection changes nothing.</summary>
public sealed class SlowLineTests : IDisposable
{
    const string Account =
        "world town=Dagny gems=900 passpoints=60 pass letters=40 guild=own guildpoints=900 mission=PVPPLAY:3 luck=1";

    /// <summary>The request that is answered between the two presses.</summary>
    const string BetweenThem = "acc/buffs.orvo";

    readonly string folder = Directory.CreateTempSubdirectory("orvo-slow-").FullName;
    readonly List<string> sent = [], refused = [];
    readonly Pilot pilot;

    /// <summary>Seconds of game time by which the answers to new requests are late.</summary>
    float lag;

    public SlowLineTests() => pilot = new Pilot(new GameHost(new HostSettings
    {
        Screen = Screen.None,
        DataFolder = folder,
        IsPretended = true,
        Begin = host =>
        {
            FirstScene.Begin(host);
            host.World!.Refused += (path, code, _) => refused.Add($"{path}: {code}");
            Packet.detour = (url, form, take) =>
            {
                sent.Add(url);
                float late = lag;
                Packet.SendWeb(url, form, answer => Director.PlayTask(Deliver(late, () => take(answer))));
            };
        },
    }));

    static IEnumerator Deliver(float late, Action answer)
    {
        yield return Runtime.Wait.Seconds(late);
        answer();
    }

    public void Dispose()
    {
        pilot.Host.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    void Follow(string steps) => Assert.Null(new Walk("steps", steps.Replace("; ", "\n")).Follow(pilot));

    [Fact]
    public void Announcements_come_in_their_order()
    {
        lag = 0.8f;
        Follow("world town=Dagny gems=400 luck=1 attended=5; greeting \"Season 1 is open!\"");
        Follow("wait \"You set out from this tier\"; click _btnConfirm");
        Follow("wait \"Round 1 begins!\"; expect-not \"Level 5 pack\"; wait \"Level 5 pack\"");
    }

    /// <summary>Between the two presses another request is answered, for which the player had to wait as well.</summary>
    [Fact]
    public void Buttons_that_are_pressed_twice_book_nothing_twice_and_nothing_is_refused()
    {
        (string Way, string Button, string Sent)[] presses =
        [
            ("click btnDailyMission", "_rewardReceive", "dailymission/take"),
            ("click btnSeasonPass", "_btnGet", "acc/season_mission_reward"),
            ("click btnSeasonPass", "_btnGetAll", "acc/season_mission_reward_all"),
            ("click btnSeasonPass; click \"Jump\"", "bt_cashOk", "acc/season_mission_jump"),
            // An achievement pays at once, so the second press takes the next step.
            ("click btnMeta; click btnAchievement", "_btnGet", "achv/take_achievement_reward achv/take_achievement_reward"),
            ("click btnPostBox; click \"Gems\"", "_btnGet", "post/take"),
            ("click btnGuild; click \"Missions\"", "\"Open\"", "guild/reward_guild_mission"),
            ("click btnShop; click \"Chests\"; click \"Pearl chest\"", "_btnPrice", "shop/buy_cashprod"),
            ("click btnQuest", "_btnRecive", "achv/take_gquest_reward"),
        ];
        Follow($"{Account}; town");
        foreach (var (way, button, expected) in presses)
        {
            Follow($"{way}; sleep 1");
            sent.Clear();
            PressTwice(button);
            Assert.Equal(expected, string.Join(' ', sent.Where(url => url != BetweenThem)).Replace(".orvo", ""));
            Follow("sleep 3; town");
        }
        Assert.Empty(refused);
        Follow("agree");
    }

    void PressTwice(string button)
    {
        lag = 2;
        Follow($"click {button}");
        lag = 0.2f;
        Director.userEvent.ReqPlayerBuffs(null);
        pilot.Sleep(1);
        lag = 0;
        pilot.ClickAgain();
    }
}
