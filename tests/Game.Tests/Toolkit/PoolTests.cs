using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class PoolTests : IDisposable
{
    readonly Stage stage = new();
    readonly GameContext context = new();
    readonly ObjectPoolManager pools = new(null);

    public void Dispose()
    {
        context.Dispose();
        stage.Dispose();
    }

    (int Waiting, int HandedOut) Counts(SceneObject template) => (template.CountAvailable(), template.CountActive());

    [Fact]
    public void Copies_go_out_and_come_back_in_turn()
    {
        var template = new SceneObject("Tank") { LocalPosition = new Vector3(1, 2, 3) };
        template.CreatePool(3);
        Assert.Equal((3, 0), Counts(template));
        Assert.False(pools.CreatePool(template, 9));
        Assert.False(template.IsActiveInHierarchy);

        var parent = new SceneObject("parent") { LocalPosition = new Vector3(10, 0, 0) };
        var first = template.Spawn(parent, new Vector3(0, 5, 0));
        Assert.Equal(("Tank(Pool)", new Vector3(10, 5, 0), true), (first.Name, first.Position, first.IsActiveInHierarchy));
        Assert.Equal((2, 1), Counts(template));
        first.SetActive(false);
        first.Despawn();
        Assert.Equal((3, 0), Counts(template));

        var next = Enumerable.Range(0, 4).Select(_ => template.Spawn()).ToArray();
        Assert.Same(first, next[2]);
        Assert.False(first.Active, "A returned copy keeps its state.");
        Assert.Same(pools.activeTM, next[3].Parent);
        parent.DestroyNow();
        next[3].Despawn();
        Assert.Same(pools.activeTM, template.Spawn(parent).Parent);
        Assert.Equal((0, 4), Counts(template));

        template.DespawnAll();
        next[0].DestroyNow();
        Assert.Equal((3, 0), Counts(template));
        next[1].Despawn();
        stage.RunFrame();
        Assert.True(next[1].IsDestroyed, "A second return destroys.");
        Assert.Equal((2, 0), Counts(template));
    }

    [Fact]
    public void Without_its_pool_a_template_gives_plain_copies()
    {
        var template = new SceneObject("Tank");
        template.CreatePool(1);
        var old = template.Spawn();
        template.DestroyAll();
        Assert.Equal((0, 0), Counts(template));
        Assert.Equal("Tank(Pool)", template.Spawn().Name);
        pools.DestroyPool(template);
        var plain = template.Spawn(null, Vector3.One);
        Assert.Equal(("Tank", Vector3.One), (plain.Name, plain.Position));
        plain.Despawn();
        stage.RunFrame();
        Assert.True(plain.IsDestroyed && old.IsDestroyed && !template.IsDestroyed);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_screen_reuses_the_items_of_its_lists(bool containOriginal)
    {
        var page = new SceneObject("page");
        var list = new SceneObject("list", page);
        var template = new SceneObject("item", page, active: false);
        template.CreateMiniPool(page, containOriginal);
        var shown = Enumerable.Range(0, 3).Select(_ => template.MiniPoolSpawn(list)).ToArray();
        Assert.Equal(containOriginal, shown[0] == template);
        Assert.All(shown, item => Assert.True(item.IsActiveInHierarchy));
        Assert.Equal(shown, list.Children);

        template.MiniPoolDespawnAll();
        Assert.Empty(list.Children);
        Assert.All(shown, item => Assert.True(!item.Active && item.Parent == page));
        Assert.Equal(shown, Enumerable.Range(0, 3).Select(_ => template.MiniPoolSpawn(list)));

        shown[1].MiniPoolDespawn();
        shown[1].MiniPoolDespawn();
        page.Get<MiniPool>()!.DestroyAll();
        stage.RunFrame();
        Assert.True(shown[1].IsDestroyed && shown[2].IsDestroyed && !template.IsDestroyed);
    }
}
