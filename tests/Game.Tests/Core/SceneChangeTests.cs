using System.Collections;

namespace Orvo.Game.Tests;

public sealed class SceneChangeTests : IDisposable
{
    readonly TestGame game = new();

    public SceneChangeTests()
    {
        game.Add(OrvoC.Scenes.Title);
        game.Settle();
        game.Add(OrvoC.Scenes.Town, loads: true);
        game.Add(OrvoC.Scenes.World);
        game.Add(OrvoC.Scenes.Battle, loads: true);
        game.TakeTold();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_scene_that_loads_comes_after_the_old_one_has_ended()
    {
        Director.ChangeScene(OrvoC.Scenes.Town);
        Director.ChangeScene(OrvoC.Scenes.World); // passed over
        game.Settle();
        Assert.Equal("Title.leave Title.end Town.param Town.load Town.begin Town.shown", game.TakeTold());
        Assert.Equal((OrvoC.Scenes.Town, OrvoC.Scenes.Title), (Director.curSceneKey, Director.preSceneKey));
    }

    [Fact]
    public void Scenes_left_without_release_are_released_later_in_their_order()
    {
        foreach (var key in new[] { OrvoC.Scenes.Town, OrvoC.Scenes.World, OrvoC.Scenes.Town })
        {
            Director.ChangeScene(key);
            game.Settle();
        }
        game.TakeTold();
        Director.ChangeScene(OrvoC.Scenes.Battle, release: true);
        game.Settle();
        Assert.Equal(
            "Town.leave Town.end Title.release Town.release World.release Town.release "
            + "Battle.param Battle.load Battle.begin Battle.shown",
            game.TakeTold());
    }

    [Fact]
    public void A_scene_that_cannot_load_gives_way_to_the_one_before()
    {
        Director.ChangeScene(OrvoC.Scenes.Town);
        game.Settle();
        game.TakeTold();
        var battle = game.Add(OrvoC.Scenes.Battle, loads: true);
        battle.Succeeds = false;
        Director.ChangeScene(OrvoC.Scenes.Battle);
        game.Settle();
        Assert.Equal("Town.leave Town.end Battle.param Battle.load Town.load Town.begin Town.shown", game.TakeTold());
        Assert.Equal((OrvoC.Scenes.Town, OrvoC.Scenes.Battle), (Director.curSceneKey, Director.preSceneKey));
        Assert.True(Director.sceneLoadFail);

        Director.ChangeScene(OrvoC.Scenes.Invalid);
        game.Settle();
        Assert.Equal("", game.TakeTold());
    }

    /// <summary>The player confirms the message about a refused request while the curtain is closed.</summary>
    [Fact]
    public void The_way_to_the_title_follows_a_change_that_runs()
    {
        Director.ChangeScene(OrvoC.Scenes.Town);
        game.Stage.RunUntil(static () => Director.sceneChanging);
        SystemUI.GoToTitleScene();
        game.Settle(); // in the town
        game.Stage.RunFrames(10);
        game.Settle();
        Assert.Equal(OrvoC.Scenes.Title, Director.curSceneKey);
    }

    [Fact]
    public void A_scene_that_breaks_off_can_be_left()
    {
        Director.AddScene(OrvoC.Scenes.World, new BrokenScene());
        Director.ChangeScene(OrvoC.Scenes.World, changer: new Curtain(game.Told));
        game.Settle();
        game.Stage.RunFrames(10);
        Assert.EndsWith("closed Title.end open", game.TakeTold(), StringComparison.Ordinal);
        Assert.NotNull(game.Message);
        Assert.Contains(game.Log, line => line.Contains("No map", StringComparison.Ordinal));
        Director.ChangeScene(OrvoC.Scenes.Title, release: true);
        game.Settle();
        Assert.EndsWith("Title.begin Title.shown", game.TakeTold(), StringComparison.Ordinal);
    }

    sealed class BrokenScene : SceneBase
    {
        public override void InitParam(SceneParam? param) => throw new InvalidDataException("No map");
    }

    [Fact]
    public void The_curtain_covers_all_that_is_not_to_be_seen()
    {
        Director.ChangeCurScene(changer: new Curtain(game.Told));
        game.Settle();
        Assert.Equal("Title.leave closed Title.end Title.param Title.begin open Title.shown", game.TakeTold());
        Assert.Equal(OrvoC.Scenes.Invalid, Director.preSceneKey);
        Director.ChangePreScene();
        game.Settle();
        Assert.Equal("", game.TakeTold());
    }

    sealed class Curtain(List<string> told) : ISceneChanger
    {
        public IEnumerator FadeIn()
        {
            yield return null;
            told.Add("closed");
            Assert.False(Director.canvas2D.TakesPointers);
        }

        public IEnumerator FadeOut()
        {
            yield return null;
            told.Add("open");
        }
    }

    [Fact]
    public void A_message_that_outlives_its_scene_takes_the_back_key_before_the_new_scene()
    {
        using var game = new TestGame();
        game.Add(OrvoC.Scenes.Town);
        SystemUI.QuitApplication(null);
        Director.ChangeScene(OrvoC.Scenes.Town);
        game.Settle();
        game.TakeTold();
        Director.ui.OnClickBackButton();
        Assert.Equal((null, ""), (game.Message, game.TakeTold()));
        Director.ui.OnClickBackButton();
        Assert.Equal("Town.back", game.TakeTold());
    }
}
