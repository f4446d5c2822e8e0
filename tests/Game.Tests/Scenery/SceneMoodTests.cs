using Orvo.Runtime;

namespace Orvo.Game.Tests;

public class SceneMoodTests
{
    [Fact]
    public void The_light_of_one_sea_gives_way_to_that_of_the_next_and_then_to_the_day()
    {
        using var stage = new Stage();
        GameWords.Add(Assets.Current);
        var seas = TemplateReader.Read("""
            <template><node><SceneMood haze="0.1"/></node><node active="no"><SceneMood night="1"/></node></template>
            """)!.Clone();
        var picture = stage.Parts.Get<ScenePicture>();
        seas.SetActive(true);
        Assert.Equal(0.1f, picture.Mood.Haze);
        seas.Children[1].SetActive(true);
        seas.Children[0].SetActive(false);
        Assert.Equal(1, picture.Mood.Night);
        seas.SetActive(false);
        Assert.Equal(Mood.Day, picture.Mood);
    }
}
