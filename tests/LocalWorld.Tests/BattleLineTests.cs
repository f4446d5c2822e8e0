/*
 * Drives the played game against a local world and checks that a raid is booked just once, however
 * the line fails. Win fights a raid, calls the test's action right before the last blow, and
 * returns the wood to expect; the action often sets Line, so that the report meets a broken
 * connection. The test then waits for the result or for the disconnect message. After that message
 * SignInAgain restores the line and logs in, and AssertBookedOnce compares the server's account,
 * the client's player and the outbox.
 */
using Orvo.Game;
using Orvo.LocalWorld;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.LocalWorld.Tests;

/// <summary>
/// Tests raids of the whole game on a neighbour of the local world, with a connection that breaks at the worst moments.
/// </summary>
public sealed class BattleLineTests : IDisposable
{
    readonly PlayedGame game = PlayedGame.SignedIn("town=Dagny", "gold=1000", "wood=0", "fuel=100", "item=103:2");

    static BattleSupervisor Battle => Director.battle;
    static MyPlayer My => Director.my!;
    static bool HasResult => Director.ui.IsShow("ui_battleResultInfo");

    static int Fuel => My.GetResource(RESOURCE_TYPE.FUEL);

    LineState Line
    {
        set
        {
            // Conditions is replaced as a whole, so nothing set on it earlier is carried over.
            // Patience drops from 50 seconds to half a second for a silent line, where giving up
            // is the way out of the wait.
            game.World.Conditions.Now = new Conditions { Line = value };
            game.Game.Stage.Parts.Get<OutsideWork>().Patience = TimeSpan.FromSeconds(value == LineState.Silent ? 0.5 : 50);
        }
    }

    [Theory]
    [InlineData(LineState.Down)]
    [InlineData(LineState.Breaking)]
    [InlineData(LineState.Silent)]
    public void StartThatIsNeverAnsweredCostsNothingInTheEnd(LineState line)
    {
        game.Flush();
        // One attack is taken off before the failed start. After the second start, which succeeds,
        // client and server must both show this number, so the first attempt has cost nothing even
        // where the server heard it.
        int left = Fuel - DataHelper.GetWorldmapData(1)!.pveAttackCost;
        Attack(before: () => Line = line);
        game.RunUntil(() => game.Shows("SYSTEMPOPUP_TITLE_DISCONNECT"));
        SignInAgain();
        Assert.False(Director.ui.IsShow("ui_match"));

        Attack(before: null);
        game.RunUntil(() => Battle.isPlaying);
        Assert.Equal((left, left), (Fuel, game.World.Look()!.Stock[ResHelper.FUEL]));

        void Attack(Action? before)
        {
            WorldScene.OpenPveMatch(1);
            Run(1);
            game.Flush();
            before?.Invoke();
            Director.ui.GetUI("ui_match")!.Press("_doAttackBtn");
        }
    }

    [Fact]
    public void FriendlyBattleIsRememberedWithItsReplay()
    {
        game.World.Order("guild=Puffins");
        Director.ui.GetUI<UI2D_Match>("ui_match")!.Show(BattleType.Friendly, enemyUID: CrewCaptain.FirstUid);
        Run(3);
        Director.ui.GetUI("ui_match")!.Press("_doFriendlyBtn");
        game.RunUntil(() => Battle.isPlaying);
        Battle.GetProc(1).buildings.ForEach(building => Battle.Damage(building, float.MaxValue));
        game.RunUntil(() => HasResult);
        game.Flush();
        var battle = game.World.Look()!.History.Single();
        Assert.Equal((BattleType.Friendly, 3, Kernel.version.replayVersion), (battle.Type, battle.Stars, battle.ReplayVersion));
    }

    [Theory]
    [InlineData(LineState.Down)] // the server hears nothing
    [InlineData(LineState.Breaking)] // it books each time that it hears, but its answers are cut off
    [InlineData(LineState.Garbled)]
    [InlineData(LineState.Silent)]
    public void ReportIsRepeatedUntilTheLineIsBack(LineState line)
    {
        var won = Win(before: () => Line = line);
        Run(12);
        Assert.False(HasResult);
        Line = LineState.Steady;
        game.RunUntil(() => HasResult);
        game.Flush();
        Assert.Null(game.Game.Message);
        AssertBookedOnce(won);
    }

    [Theory]
    [InlineData(LineState.Down)]
    [InlineData(LineState.Breaking)]
    [InlineData(LineState.Silent)]
    public void ReportThatNeverGetsThroughLeavesAtTheNextLogin(LineState line)
    {
        var won = Win(before: () => Line = line);
        game.RunUntil(() => game.Shows("SYSTEMPOPUP_TITLE_DISCONNECT"));
        SignInAgain();
        AssertBookedOnce(won);
    }

    [Fact]
    public void ReportThatGetsNoAnswerAtALoginWaitsForTheNextOne()
    {
        var won = Win(before: () => Line = LineState.Down);
        game.RunUntil(() => game.Shows("SYSTEMPOPUP_TITLE_DISCONNECT"));
        // Sends while the line is still down, and 60 seconds of game time let the attempt run out.
        // The report must outlast this failure too, since the next sign-in has to book it.
        Outbox.SendAgain();
        Run(60);
        SignInAgain();
        AssertBookedOnce(won);
    }

    [Fact]
    public void BattleThatEndsWithTheProgramIsKeptForTheNextLogin()
    {
        Win(before: static () => { });
        Director.SendAllThatWaits();
        var kept = Directory.GetFiles(OrvoPath.GetOutboxPath()).Select(Path.GetFileName);
        // GetFiles promises no order, so the names are sorted before they are compared.
        Assert.Equal(["Replay.json", "Report.json"], kept.Order());
    }

    [Fact]
    public void ReplayThatIsCutOffBehindItsReportLeavesAtTheNextLogin()
    {
        // The change of resources marks the moment when the report has been answered and the
        // replay has still to go, so the line is dropped there. The handler comes off before
        // SignInAgain, because a further change would cut the restored line again.
        var won = Win(before: () => My.onChangeResource += CutTheLine);
        game.RunUntil(() => game.Shows("SYSTEMPOPUP_TITLE_DISCONNECT"));
        My.onChangeResource -= CutTheLine;
        SignInAgain();
        AssertBookedOnce(won);

        void CutTheLine(RESOURCE_TYPE type, int before, int now) => Line = LineState.Down;
    }

    [Fact]
    public void BattleGoesOnWhereItStoodAfterTheComputerHasSleptAndCounts()
    {
        var won = Win(before: () =>
        {
            game.Flush();
            var clock = (PretendedClock)game.Game.Stage.Clock;
            var (date, frame, left) = (clock.UtcNow, clock.FrameLength, Battle.remainPlayTime);
            // One frame of three days stands for the sleep, and the loop ends once the date is
            // more than two days on. The battle may lose about a second of its time, not the days;
            // the usual frame length is put back before it goes on.
            clock.FrameLength = TimeSpan.FromDays(3).TotalSeconds;
            game.RunUntil(() => clock.UtcNow > date.AddDays(2));
            clock.FrameLength = frame;
            Assert.InRange(left - Battle.remainPlayTime, 0, 1.01f);
        });
        game.RunUntil(() => HasResult);
        game.Flush();
        AssertBookedOnce(won);
    }

    [Fact]
    public void RefusedReportLeadsToTheTitleAndIsNotSentAgain()
    {
        Win(before: () => game.World.Order("fail=EXPIRED_BATTLE:invpvp/end"));
        game.RunUntil(() => game.Shows("SYSTEMPOPUP_TITLE_EXPIRED_BATTLE"));
        SignInAgain();
        // A refused raid leaves no trace with the player: no attack record, no wood, and still the
        // two items 103 from the start, although one was used in the battle.
        Assert.Equal((0, 0, 2), (My.atkRecords.Count, My.GetResource(RESOURCE_TYPE.WOOD), My.GetEquipmentCount(103)));
        AssertNothingWaits();
    }

    [Fact]
    public void ReplayOnASilentLineLeavesNobodyBehindTheCurtain()
    {
        game.Flush();
        Line = LineState.Silent;
        Director.ChangeScene(Scenes.Replay, release: true, new ReplaySceneParam { replaySession = "unknown" });
        game.RunUntil(() => game.Shows("SYSTEMPOPUP_TITLE_DISCONNECT"));
        SignInAgain();
    }

    [Fact]
    public void ReplayThatCannotBeFetchedIsToldOfInTheTown()
    {
        Director.ChangeScene(Scenes.Replay, release: true, new ReplaySceneParam { replaySession = "unknown" });
        game.RunUntil(() => Director.ui.IsShow("ui_gamePopup"));
        Assert.Equal(Scenes.Town, Director.curSceneKey);
    }

    /// <summary>Raids with one skill and three stars, and returns the wood that this is worth.</summary>
    int Win(Action before)
    {
        My.curDeck.skillIDs.Insert(0, 103);
        Sortie.Raid();
        game.RunUntil(() => Battle.isPlaying);
        var enemy = Battle.GetProc(1);
        Assert.True(Battle.UseSkill(0, 103, enemy.buildings[0].position));
        before();
        enemy.buildings.ForEach(building => Battle.Damage(building, float.MaxValue));
        Assert.Equal((false, 3), (Battle.isPlaying, Battle.gainedStarPoint));
        // Index 2 is the rate for three stars, and the bonus is cut to a whole number: 101 wood at
        // a rate of 0.25 would give 101 + 25 = 126. The world starts with wood=0, so the sum is
        // also the whole stock after the raid.
        int wood = enemy.pillaged[ResHelper.WOOD];
        return wood + (int)(wood * Constants.PLUNDER_STAR_REWARD[2]);
    }

    void Run(float seconds)
    {
        double end = game.Game.Stage.Clock.Time + seconds;
        game.RunUntil(() => game.Game.Stage.Clock.Time >= end);
    }

    void SignInAgain()
    {
        game.RunUntil(() => !Kernel.net.isSending); // what has gone into a silent line must not time out in the next session
        Line = LineState.Steady;
        while (game.Game.Message is not null)
            game.Confirm();
        game.RunUntil(() => Director.curSceneKey == Scenes.Title);
        game.SignIn();
        Assert.False(HasResult);
    }

    void AssertBookedOnce(int wood)
    {
        var account = game.World.Look()!;
        // The start was no wood and two items 103. A raid booked twice would show up as too much
        // wood, two wins or no item left.
        Assert.Equal((wood, 1, 1), (account.Stock[ResHelper.WOOD], account.AttacksWon, account.Items[103]));
        Assert.Equal((wood, 1), (My.GetResource(RESOURCE_TYPE.WOOD), My.GetEquipmentCount(103)));
        AssertNothingWaits();

        // Stays null until the callback has run, so that the loop can tell an answer that is still
        // out from a replay that is not there.
        bool? hasReplay = null;
        Director.replayCache.GetReplay(false, account.History.Single().Key, 0, 0, (_, record) => hasReplay = !record.IsNone);
        game.RunUntil(() => hasReplay is not null);
        Assert.True(hasReplay);
    }

    static void AssertNothingWaits()
    {
        Outbox.Settle();
        Assert.Empty(Directory.GetFiles(OrvoPath.GetOutboxPath()));
    }

    public void Dispose() => game.Dispose();
}
