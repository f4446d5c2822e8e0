namespace Orvo.Game.Tests;

public sealed class StagedRaidTests : IDisposable
{
    readonly TestTown town = new();

    public void Dispose() => town.Dispose();

    static bool IsInTown => Director.curSceneKey == OrvoC.Scenes.Town && !Director.sceneChanging;

    void Begin(StagedRaidParam? raid = null)
    {
        Director.mainProps.testWarDirection = true;
        Director.ChangeScene(OrvoC.Scenes.TutorialDefense, release: true, raid);
        town.Run();
        town.RunUntil(() => !Director.sceneChanging);
        town.TakeSent();
    }

    /// <summary>If this fails after a change of arms or defences, adjust levels and waits in content/stages/raid.txt.</summary>
    [Fact]
    public void The_lighthouse_falls_between_the_last_two_scenes_and_no_server_hears_of_it()
    {
        Begin();
        var lighthouse = Director.battle.GetProc(OrvoC.Team.Defense)!.buildings
            .Single(building => building.data is BuildingData { buildingType: BUILDING_TYPE.HQ });
        var told = new List<string>();
        for (int i = 0; i < 900 && Director.curSceneKey == OrvoC.Scenes.TutorialDefense; i++)
        {
            if (Director.tutorial.playingCutScene is { awaitsClick: true } scene)
            {
                told.Add($"{scene.currPlayId} {(lighthouse.hp > 0 ? "stands" : "fallen")}");
                scene.OnNext();
            }
            town.Run();
        }
        Assert.Equal(["110 stands", "111 stands", "112 fallen"], told);
        Assert.Equal("", town.TakePaths());
        town.RunUntil(() => IsInTown);
    }

    [Theory]
    [InlineData(0.5f)] // before the camera flies in
    [InlineData(3)] // while it does
    [InlineData(9)] // in the first scene
    public void The_back_key_leads_to_a_town_whose_camera_is_the_players(float seconds)
    {
        Begin();
        town.Run(seconds);
        Director.ui.OnClickBackButton();
        town.Run(0.5f);
        Assert.False(Director.cam.translate);
        town.RunUntil(() => IsInTown);
        town.Run(10);
        Assert.Equal((true, false, null), (IsInTown, Director.mainProps.testWarDirection, Director.tutorial.playingCutScene));
    }

    [Fact]
    public void A_script_without_an_island_leaves_the_player_in_the_town()
    {
        Begin(new(new WarDirectionData(), new EnemyPlayer()));
        Assert.Equal((true, false), (IsInTown, Director.mainProps.testWarDirection));
        Assert.Contains("no script", Assert.Single(town.Game.Log));
        town.Game.Log.Clear();
    }

    [Fact]
    public void A_film_that_cannot_be_played_says_so_and_lets_the_player_go_on()
    {
        Director.ChangeScene(OrvoC.Scenes.TutorialDefense, release: true);
        town.RunUntil(() => Director.movie.isActive);
        Director.movie.videoPlayer!.Address = "missing.mp4";
        Director.movie.videoPlayer.Prepare();
        town.Run();
        Assert.Equal(LocalHelper.GetText("GAMEPOPUP_TITLE_SKIP_TUTORIAL_CINEMATIC"), town.Game.Message?.Title);
        town.Game.Log.Clear();
        Director.ui.OnClickBackButton();
        town.RunUntil(() => IsInTown);
        Assert.False(Director.movie.isActive);
    }
}
