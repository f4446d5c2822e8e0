using Orvo.Game;
using Orvo.LocalWorld;
using Orvo.LocalWorld.Tests;
using static Orvo.Game.OrvoC;

/// <summary>The whole game raids a neighbour on the local world, and the line dies at the worst moments.</summary>
public sealed class BattleLineTests : IDisposable
{
    readonly PlayedGame game = PlayedGame.SignedIn("town=Dagny", "gold=1000", "wood=0", "fuel=100", "item=103:2");

    static BattleSupervisor Battle => Director.battle;
    static MyPlayer My => Director.my!;
    static bool HasResult => Director.ui.IsShow("ui_battleResultInfo");

    LineState Line { set => game.World.Conditions.Now = new Conditions { Line = value }; }

    [Theory]
    [InlineData(LineState.Down)] // the server hears nothing
    [InlineData(LineState.Breaking)] // it books each time that it hears, but its answers are cut off
    [InlineData(LineState.Garbled)]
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
    public void ReportThatNeverGetsThroughLeavesAtTheNextLogin(LineState line)
    {
        var won = Win(before: () => Line = line);
        game.RunUntil(() => game.Shows("SYSTEMPOPUP_TITLE_DISCONNECT"));
        SignInAgain();
        AssertBookedOnce(won);
    }

    [Fact]
    public void ReplayThatIsCutOffBehindItsReportLeavesAtTheNextLogin()
    {
        var won = Win(before: () => My.onChangeResource += CutTheLine);
        game.RunUntil(() => game.Shows("SYSTEMPOPUP_TITLE_DISCONNECT"));
        My.onChangeResource -= CutTheLine;
        SignInAgain();
        AssertBookedOnce(won);

        void CutTheLine(RESOURCE_TYPE type, int before, int now) => Line = LineState.Down;
    }

    [Fact]
    public void RefusedReportLeadsToTheTitleAndIsNotSentAgain()
    {
        Win(before: () => game.World.Order("fail=EXPIRED_BATTLE:invpvp/end"));
        game.RunUntil(() => game.Shows("SYSTEMPOPUP_TITLE_EXPIRED_BATTLE"));
        SignInAgain();
        Assert.Equal((0, 0, 2), (My.atkRecords.Count, My.GetResource(RESOURCE_TYPE.WOOD), My.GetEquipmentCount(103)));
        Assert.Empty(Directory.GetFiles(OrvoPath.GetOutboxPath()));
    }

    [Fact]
    public void ReplayThatCannotBeFetchedIsToldOfInTheTown()
    {
        Director.ChangeScene(Scenes.Replay, release: true, new ReplaySceneParam { replaySession = "unknown" });
        game.RunUntil(() => Director.ui.IsShow("ui_gamePopup"));
        Assert.Equal(Scenes.Town, Director.curSceneKey);
    }

    /// <summary>Raids with one skill and three stars, and tells the wood that this is worth.</summary>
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
        Assert.Equal((wood, 1, 1), (account.Stock[ResHelper.WOOD], account.AttacksWon, account.Items[103]));
        Assert.Equal((wood, 1), (My.GetResource(RESOURCE_TYPE.WOOD), My.GetEquipmentCount(103)));
        Assert.Empty(Directory.GetFiles(OrvoPath.GetOutboxPath()));

        bool? hasReplay = null;
        Director.replayCache.GetReplay(false, account.History.Single().Key, 0, 0, (_, record) => hasReplay = !record.IsNone);
        game.RunUntil(() => hasReplay is not null);
        Assert.True(hasReplay);
    }

    public void Dispose() => game.Dispose();
}
