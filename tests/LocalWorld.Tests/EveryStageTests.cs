/*
 * Plays stages through the client against a local world: the world scene is loaded, the stage's
 * island is pressed, a sortie starts the battle, a computer captain fights it in steps driven by
 * hand, and the result popup is awaited. The stages of a level share one signed-in game, so the
 * stocks of client and server are compared once, after the last battle, and cover the whole run.
 */
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

public class EveryStageTests
{
    static BattleSupervisor Battle => Director.battle;

    /// <summary>
    /// Each stage is shown on the chart and in its popup, built in its scene, fought to its end, and booked by the server.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void All_stages_of_a_level_can_be_entered_and_come_to_an_end(int level)
    {
        using var played = PlayedGame.SignedIn("town=Nerea", "stages=180", "fuel=100000");
        played.Game.Stage.HasPicture = false;
        var chart = Director.worldSupervisor;
        chart.worldMapCurLevel = level;
        foreach (var stage in chart.GetWorldStageDataList(level).Select(place => place.data))
        {
            Director.ResetKickOut();
            Director.ChangeScene(OrvoC.Scenes.World, release: true);
            Await(OrvoC.Scenes.World);
            chart.WorldMapRotationX(stage.id);
            ((WorldScene)Director.FindScene(OrvoC.Scenes.World)!).FindWorldMap3DUI(stage.id)!.OnBtnIsland();
            Assert.True(Director.ui.IsShow("ui_match"));

            Sortie.Stage(stage.id); // whatever rule it has for the deck
            Await(OrvoC.Scenes.Battle);
            played.RunUntil(() => Battle.isPlaying);
            var captain = new Captain(Battle) { SkillsFrom = int.MaxValue };
            for (int step = 0; Battle.isPlaying; step++)
            {
                // This counts battle time, not real time: once the steps times Clock.Step reach
                // 600, a battle that would go on forever fails with its stage named.
                Assert.True(step * Clock.Step < 600, $"Stage {stage.id} does not end.");
                Battle.FixedUpdate(Clock.Step);
                captain.Act();
            }
            played.RunUntil(() => Director.ui.IsShow("ui_battleResultInfo"));
            Assert.Equal(stage.id, Battle.lastPVEBattleResult!.stageID);
        }
        Assert.Equal(played.World.Look()!.Stock, Director.my!.resources);
        // The double negation lets lines about an unknown component pass and fails on any other
        // line.
        Assert.DoesNotContain(played.Game.Log, static line => !line.Contains("unknown component"));

        void Await(OrvoC.Scenes scene) => played.RunUntil(() => Director.curSceneKey == scene && !Director.sceneChanging);
    }
}
