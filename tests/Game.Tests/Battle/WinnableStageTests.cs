using static Orvo.Fixtures.TestBattle;

namespace Orvo.Game.Tests;

/// <summary>
/// Tests that every stage can be won. No change of arms, defences or islands may leave one that stops every player.
/// </summary>
public sealed class WinnableStageTests
{
    const int HighestLevel = 10;

    [Fact]
    public void The_best_town_takes_all_stars_of_every_stage_within_its_rules()
    {
        using var test = new TestBattle();
        Assert.Empty(WorldmapDataCollection.inst.FirstRows()
            .Where(stage => !Captain.DecksFor(HighestLevel, stage).Any(deck => Wins(stage, deck))).Select(stage => stage.id));

        bool Wins(WorldmapData stage, string[] deck)
        {
            var attacker = new Skirmish(stage.mapName!, HighestLevel, deck).Attacker;
            test.Build(Battle.BuildTrial(OrvoC.BattleType.Single, attacker, EnemyHelper.Create(stage), stage, seed: 0));
            Skirmish.Fight(new Captain(Battle).Act);
            return Battle.gainedStarPoint == OrvoC.MAX_STARPOINT;
        }
    }
}
