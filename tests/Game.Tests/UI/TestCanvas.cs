using System.Text;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>
/// A stage without the game, for components that templates set up: a canvas of 1280 x 720 and ten frames a second.
/// </summary>
sealed class TestCanvas : IDisposable
{
    readonly GameContext context = new();
    readonly SceneObject canvas;
    int made;

    public TestCanvas(float frame = 0.1f)
    {
        Stage = new Stage(new PretendedClock(frame));
        Stage.Log.Listener = Assert.Fail;
        GameWords.Add(Assets.Current);
        Assets.Current.BuiltIn = AssetPackage.Open(Path.Combine(AppContext.BaseDirectory, "content", "builtin.qzp"));
        canvas = new SceneObject("canvas").Add<Canvas>().Object;
    }

    public Stage Stage { get; }

    /// <summary>Puts a page of some elements on the canvas, and returns the scope of its names.</summary>
    public Scope Show(string elements)
    {
        var (folder, name) = (Stage.Parts.Get<UserFolder>(), $"test{made++}");
        folder.Write($"{name}/page.xml", Encoding.UTF8.GetBytes($"<page name=\"page\">{elements}</page>"));
        var page = AssetPackage.Open(folder.PathOf(name))!.Find<SceneObject>("page")!.Clone(canvas);
        page.SetActive(true);
        return page.Get<Scope>()!;
    }

    public void Dispose()
    {
        Stage.Dispose();
        context.Dispose();
    }
}
