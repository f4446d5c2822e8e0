using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class PreviewTests : IDisposable
{
    readonly TestTown town = new(1);

    public void Dispose() => town.Dispose();

    SceneObject Turntable => town.Game.Stage.Roots.Single(root => root.Name == Render3DHelper.stage_go_name);
    SceneObject Model => Assert.Single(Turntable.Find(Render3DHelper.stage_anchor_name)!.Children);

    [Fact]
    public void Pages_share_one_turntable_until_the_last_lets_go()
    {
        var hq = DataHelper.GetActorData(SamplePlayer.HQ, 1)!;
        Options.Graphic = 0;
        Assert.Equal(256, Render3DHelper.CreateRenderTexture(hq, -45).Width);
        var first = Model;
        Options.Graphic = 1;
        Assert.Equal(512, Render3DHelper.CreateRenderTexture(hq, -45).Width);
        Assert.Equal((first, LayerHelper.RENDER_TEXTURE), (Model, first.Children[0].Layer));
        Render3DHelper.ReleaseRenderTexture();
        Assert.True(Turntable.Active);
        Render3DHelper.ReleaseRenderTexture();
        Render3DHelper.ReleaseRenderTexture();
        Assert.False(Turntable.Active);

        foreach (var row in ActorDataCollection.inst.FirstRows()
            .Where(row => row is AircraftData { thumbnailResourceModel: not null }))
        {
            Render3DHelper.CreateRenderTexture(row, 0);
            Assert.NotEqual(first, Model);
            Render3DHelper.ReleaseRenderTexture();
            Assert.False(Turntable.Active);
        }
    }

    [Fact]
    public void A_chest_is_made_once()
    {
        uint id = RandomboxDataCollection.inst.FirstRows().First(box => box.artResourceModel is not null).id;
        var chest = Render3DHelper.CreateChest(id);
        Render3DHelper.ReleaseChest(chest);
        Assert.False(chest!.Active);
        Assert.Same(chest, Render3DHelper.CreateChest(id));
        Assert.Null(Render3DHelper.CreateChest(4711));
    }
}
