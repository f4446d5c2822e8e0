using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class CutSceneTests : IDisposable
{
    readonly TestTown town = new();
    readonly List<string> told = [];

    public void Dispose() => town.Dispose();

    static UI2D_CutScene Page => Director.ui.GetUI<UI2D_CutScene>("ui_tutorialCutScene")!;
    static string Speakers => string.Join(" ", Page.Object.GetAllInChildren<UI2D_CutSceneCharacter>().Select(one => one.objName));

    void Play(uint id) => Director.tutorial.PlayTutorialCutScene(id, () => told.Add($"end of {id}"));

    void Next()
    {
        town.RunUntil(() => Page.awaitsClick);
        Page.Press("bt_next");
    }

    /// <summary>Replaces scene 107 of the story by some lines.</summary>
    static void Write(params CutsceneData[] lines)
    {
        var rows = CutsceneDataCollection.inst.Find(107)!;
        rows.Clear();
        rows.AddRange(lines);
    }

    [Fact]
    public void A_speaker_stays_for_his_lines_and_leaves_before_the_next_comes()
    {
        Play(55);
        Page.Press("bt_next"); // he is still coming in
        Assert.Equal(LocalHelper.GetText("STORY_55_1"), Page.Reads("txt_leftTxt"));
        Next();
        Assert.Equal(LocalHelper.GetText("STORY_55_2"), Page.Reads("txt_leftTxt"));
        Next();
        Next();
        Assert.Equal("master", Speakers);
        Next();
        Assert.Equal(("engineer", LocalHelper.GetText("STORY_55_4")), (Speakers, Page.Reads("txt_rightTxt")));
        Assert.Empty(told);
        town.Run(0.5f);
        Assert.Equal(["end of 55"], told);
        Assert.False(Director.ui.hasPopup);
    }

    [Fact]
    public void Every_line_of_the_story_has_its_speaker_and_face_and_leads_on()
    {
        foreach (var first in CutsceneDataCollection.inst.FirstRows())
        {
            Play(first.id);
            foreach (var line in CutsceneDataCollection.inst.Find(first.id)!)
            {
                town.RunUntil(() => Page.awaitsClick);
                Assert.Equal(line.characterResourceName, Speakers);
                Assert.NotNull(Page.GetUIComponent<Image>($"{Speakers}.face")!.Sprite);
                Next();
            }
            town.RunUntil(() => !Page.isShow);
        }
    }

    [Fact]
    public void Whoever_waits_hears_of_the_end_once_unless_the_scene_is_skipped_or_replaced()
    {
        Play(9999);
        Play(56);
        Director.ui.CloseAllPopup();
        Director.ui.CloseAllPopup();
        Play(57);
        Play(58);
        Director.tutorial.SkipTutorialCutScene();
        town.Run(1);
        Assert.False(Page.isShow);
        Director.tutorial.PlayTutorialCutScene(59, () => Play(60));
        Page.Hide();
        Assert.Equal(60u, Director.tutorial.playingCutScene!.currPlayId);
        Page.Hide();
        Assert.Equal(["end of 9999", "end of 56", "end of 60"], told);
    }

    [Fact]
    public void A_change_of_scene_that_is_queued_behind_the_story_ends_it()
    {
        Director.AddTask(Tasks.Await(end => Director.tutorial.PlayTutorialCutScene(56, end)));
        town.Run(1);
        town.Visit(release: false);
        Assert.False(Page.isShow);
    }

    [Fact]
    public void Moving_pictures_lead_on_by_themselves_and_the_film_goes_on_under_its_first_scene()
    {
        Write(
            new() { sceneTriggerName = "open", backgroundResourceName = "chart" },
            new() { centerImageResourceName = "time", centerImageDirectionType = "open" },
            new() { sceneTriggerName = "scale", backgroundResourceName = "none" },
            new() { characterResourceName = "nobody" });
        Play(107);
        town.Run(1);
        Page.Press("bt_next");
        Assert.NotNull(Page.GetUIComponent<Image>("img_bg")!.Sprite);
        town.Run(1.5f);
        Assert.Empty(told);
        town.Run(1.2f);
        Assert.Equal(["end of 107"], told);
        Next();
        Assert.False(Page.isShow);
        Assert.Single(told);
    }
}
