using Orvo.App;
using Orvo.Game;
using Orvo.LocalWorld;
using Orvo.Runtime;

namespace Orvo.EndToEnd.Tests;

/// <summary>The first run, cut off wherever it can be. The walks "first-run" go through it in one piece.</summary>
public sealed class FirstRunTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("orvo-lessons-").FullName;
    readonly List<string> log = [];
    readonly Pilot pilot;

    public FirstRunTests()
    {
        pilot = new Pilot(new GameHost(new HostSettings
        {
            Screen = Screen.None, DataFolder = folder, IsPretended = true, Begin = FirstScene.Begin,
        }));
        pilot.Host.Stage.Log.Listener = log.Add;
        pilot.SetWorld(new Conditions { Lessons = Lessons.On });
        pilot.Enter();
    }

    public void Dispose()
    {
        pilot.Host.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void GoesOnAfterARestartAtEveryStep() => CutOffEverywhere(() => pilot.Restart(TimeSpan.Zero));

    [Fact]
    public void LeavesNothingOverTheTitleAndGoesOnAfterALogin() => CutOffEverywhere(() =>
    {
        SystemUI.GoToTitleScene();
        do
            pilot.Sleep(0.1);
        while (Director.sceneChanging);
        Assert.Equal(OrvoC.Scenes.Title, Director.curSceneKey);
        Assert.Null(Director.tutorial.playingCutScene);
        Assert.Null(pilot.FindArrow());
        pilot.ExpectNot(LocalHelper.GetText("TUTORIAL_FREE_ATTACK"));
    });

    [Theory]
    [InlineData(TutorialSupervisor.TutorialStep.NewStep3)]
    [InlineData(TutorialSupervisor.TutorialStep.NewStep5, "deck/set")] // the skill is saved, the arms are not
    [InlineData(TutorialSupervisor.TutorialStep.NewStep6)]
    [InlineData(TutorialSupervisor.TutorialStep.NewStep8)]
    [InlineData(TutorialSupervisor.TutorialStep.PartStep_PveStage2)]
    public void GoesOnAfterARefusal(TutorialSupervisor.TutorialStep step, string path = "acc/update_tutorial")
    {
        pilot.FollowLessons(until: step);
        pilot.SetWorld(null, $"fail=ERROR:{path}");
        FollowUntil(() => SystemUI.HasMessages);
        pilot.ClickElement("_confirm");
        FollowUntil(() => Director.curSceneKey == OrvoC.Scenes.Title);
        pilot.Enter();
        pilot.FollowLessons();
        ExpectFreedom();
    }

    [Theory]
    [InlineData(4)] // before the first troops have shown the house
    [InlineData(9)] // with the lighthouse standing
    [InlineData(10)] // before the scene about its fall
    public void BattleThatEndsEarlyStillLeadsHome(int subStep)
    {
        pilot.FollowLessons(until: TutorialSupervisor.TutorialStep.NewStep6);
        FollowUntil(() => Director.tutorial.subStepCurr == subStep && Director.battle.timeScale > 0);
        Director.battle.EndPlaying(OrvoC.BattleEndType.TimeOver);
        pilot.FollowLessons();
        ExpectFreedom();
    }

    /// <summary>Cuts the run off at each sub-step at which the player is first shown something.</summary>
    void CutOffEverywhere(Action cutOff)
    {
        HashSet<(TutorialSupervisor.TutorialStep, int)> met = [];
        FollowUntil(() =>
        {
            var tutorial = Director.tutorial;
            bool isShown = tutorial.playingCutScene is not null || pilot.FindArrow() is not null;
            if (Pilot.IsInLesson && isShown && !Director.sceneChanging
                && met.Add((tutorial.tutorialUseStepId, tutorial.subStepCurr)))
            {
                cutOff();
                pilot.Enter();
            }
            return !Pilot.IsInLesson;
        });
        Assert.Equal(8, met.DistinctBy(moment => moment.Item1).Count());
        ExpectFreedom();
    }

    void FollowUntil(Func<bool> isReached)
    {
        for (int glances = 0; !isReached(); glances++)
        {
            if (glances == 5000)
                Assert.Fail($"{Director.tutorial.tutorialUseStepId}, {Director.tutorial.subStepCurr}: {pilot.Describe()}");
            pilot.FollowHint();
            pilot.Sleep(0.3);
        }
    }

    void ExpectFreedom()
    {
        pilot.Sleep(3);
        while (!Pilot.IsInTown)
        {
            pilot.Press(Key.Escape);
            pilot.Sleep(1);
        }
        pilot.SettleInTown();
        pilot.ExpectAgreement();
        Assert.Equal(0x41FF, pilot.Host.World!.Look()!.Tutorial & 0x41FF);
        Assert.All(
            (string[])["btnQuest", "btnBuildingShop", "btnBattle", "bt_gold"],
            name => Assert.Contains(pilot.FindControls(), found => found.Control.Name == name));
        Assert.Empty(log);
    }
}
