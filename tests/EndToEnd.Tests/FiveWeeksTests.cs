using Orvo.App;
using Orvo.Game;

namespace Orvo.EndToEnd.Tests;

/// <summary>
/// Plays a player's first five weeks from the guided start. Nothing helps but passing time. The weeks begin with a season, and
/// include the change to the next one, the end of one event and the beginning of the next. No outcome of a battle is taken for
/// granted.
/// </summary>
public sealed class FiveWeeksTests : IDisposable
{
    const int Days = 35;

    /// <summary>
    /// The last day on which goals are played. Later ones take days of waiting each, and would pass over the change of the
    /// season. "goals.walk" plays them.
    /// </summary>
    const int LastDayOfGoals = 14;

    static readonly DateTime start = new(2026, 1, 26, 9, 0, 0, DateTimeKind.Utc);

    readonly string folder = Directory.CreateTempSubdirectory("orvo-weeks-").FullName;
    readonly List<string> faults = [];
    readonly SortedSet<string> taken = [];
    readonly Pilot pilot;

    public FiveWeeksTests()
    {
        var host = new GameHost(new HostSettings
        {
            Screen = Screen.HiddenOrNone, DataFolder = Path.Combine(folder, "data"), IsPretended = true, Date = start,
            Begin = Begin,
        });
        host.Stage.Log.Listener = Blame;
        pilot = new Pilot(host, folder);
    }

    static MyPlayer My => Director.my!;
    static GuildSupervisor.WarProcedure War => Director.guild.war;

    DateTime Now => pilot.Host.Stage.Clock.UtcNow;
    int Day => (Now.Date - start.Date).Days + 1;

    static int OffersAtStart =>
        Director.playerPrefs.GetRecorder<PlayerPrefsManager.PopupShopRecorder>(PlayerPrefsManager.popupShop).openCount;

    public void Dispose() => pilot.Host.Dispose();

    [Fact]
    public void CanBeLived()
    {
        try
        {
            Live();
        }
        catch (PilotException fault)
        {
            pilot.SavePicture("failed.png");
            Assert.Fail($"Day {Day}: {faults.FirstOrDefault() ?? fault.Message}\n{folder}");
        }
        Assert.Empty(faults);

        var account = pilot.Host.World!.Look()!;
        Assert.InRange(OffersAtStart, 1, Days / 3);
        Assert.InRange(My.guideQuestCompletedCount, 24, int.MaxValue);
        Assert.InRange(account.Stars.Count, 10, int.MaxValue);
        Assert.InRange(My.guildInfo!.guildWarTotal, 1, int.MaxValue);
        Assert.Equal(2, Director.ranking.curSeasonInfo.season);
        Assert.True(account.LastSeason is { Number: 1, IsClaimed: true });
        Assert.Equal(["awards", "event's boxes", "event's rewards", "guild's chests", "letters", "pass's rewards"], taken);
        Directory.Delete(folder, recursive: true);
    }

    void Live()
    {
        Do("guided; enter; follow; sleep 2; key escape; sleep 2; key escape");
        while (Director.town.GetController(static ctrl => ctrl.buildingType == BUILDING_TYPE.ALLIANCE) is null
            || My.level < Constants.REQUIRED_PVP_USER_LEVEL)
            PlayGoal();
        Do("""click "Attack"; follow; town"""); // the lesson about raids
        JoinGuild();
        FightWar();
        while (Day < Days)
        {
            NextMorning();
            TakeRewards();
            Fight();
            if (Day <= LastDayOfGoals)
                PlayGoal();
        }
        Do("click btnGuild; town; agree");
    }

    void PlayGoal() => pilot.PlayGoals(My.guideQuestCompletedCount + 1);

    void NextMorning()
    {
        pilot.Restart(start.AddDays(Day) - Now);
        Do("town; agree");
        pilot.Collect();
    }

    /// <summary>Joins a guild. Its computer master calls a war as soon as somebody with a war layout wants one.</summary>
    void JoinGuild()
    {
        Do("""click btnGuild; click _inputFieldGuildName; type "Puffins"; key enter; sleep 1; click "Visit"; click "Join" """);
        Do("""wait "Welcome aboard!"; town; click btnMapEditor; arrow; follow; click bt_town; sleep 1""");
        Do("""click "Copy"; sleep 1; click 680 250; sleep 1; click _btnClanTown; town""");
        Do("""click btnGuild; click "Sitting out"; click bt_ok; town; agree""");
    }

    void FightWar()
    {
        while (!War.AtWarStep())
            NextMorning();
        Do("""click "Attack"; click "Guild war"; click "To the war"; wait "War day"; sleep 1; war-island standing""");
        Do("""click "Scout"; click _doClanWarBtn; fight; result; click "To the war map"; town; agree""");
    }

    void TakeRewards()
    {
        Take("guild's chests", "click btnGuild; click tabMissions", "_btnOpen");
        Take("pass's rewards", "click btnSeasonPass", "_btnGet");
        if (Offers("btnEvent"))
        {
            Take("event's boxes", "click btnEvent", "_btnOpenAll");
            Take("event's rewards", "click btnEvent", "_btnReward");
        }
        if (Day % 7 == 0)
        {
            TakeAll("letters", "btnPostBox", static () => My.hasTakeablePost);
            TakeAll("awards", "btnAchievement", static () => My.achvCount > 0);
        }
        Do("click btnDailyMission; click-each _rewardReceive; point 640 500; wheel -30; sleep 8");
        if (Offers("_rewardReceive"))
            pilot.ClickEach("_rewardReceive");
        Do("town");
        if (Day % 7 == 0) // this player leaves the later goals and the free chest
            faults.AddRange(pilot.FindRedDots().Except(["btnQuest", "btnShop"]).Select(button => $"{button} keeps its red dot."));
        Do("agree");
    }

    /// <summary>
    /// Visits a page of the menu again and again while something is left there: a chest that opens ends a visit.
    /// </summary>
    void TakeAll(string what, string page, Func<bool> isLeft)
    {
        for (int visits = 0; isLeft() && visits < 20; visits++)
            Take(what, Offers(page) ? $"click {page}; sleep 2" : $"click btnMeta; click {page}; sleep 2", "_btnGet");
    }

    /// <summary>Fights a ranked battle every day, and a raid on every other.</summary>
    void Fight()
    {
        Do("""click "Attack"; click "Ranked battle"; click _start; click _doRankedBtn; fight; result; click _btnPre; town""");
        if (Day % 2 == 0 && My.GetLackResource(RESOURCE_TYPE.FUEL, My.GetLevelData().pvpAttackCost) == 0)
            Do("attack raid; fight; result; click _btnPre; town");
        Do("agree");
    }

    bool Offers(string control) => pilot.FindControls().Exists(found => found.Control.Name == control);

    /// <summary>Presses all buttons of a kind on a page, if there are any, and goes back to the town.</summary>
    void Take(string what, string way, string button)
    {
        Do($"{way}; sleep 1");
        if (Offers(button))
        {
            pilot.ClickEach(button);
            taken.Add(what);
        }
        Do("town");
    }

    /// <param name="steps">The steps of a walk, between semicolons.</param>
    void Do(string steps)
    {
        if ((new Walk("steps", steps.Replace(';', '\n')).Follow(pilot) ?? faults.FirstOrDefault()) is { } fault)
            throw new PilotException(fault);
    }

    void Begin(GameHost host)
    {
        FirstScene.Begin(host);
        host.World!.Refused += (path, code, _) =>
        {
            if (code != RESULT_CODE.NO_ACCOUNT)
                Blame($"The server refuses {path} with {code}.");
        };
    }

    void Blame(string fault)
    {
        lock (faults)
            faults.Add(fault);
    }
}
