using System.Numerics;
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.EndToEnd.Tests;

public class CoverTests
{
    /// <summary>
    /// Opens every page in a town and looks for panels and backgrounds through which a click goes to another page or the island.
    /// </summary>
    [Fact]
    public void NothingOpaqueLetsAClickThrough()
    {
        string folder = Directory.CreateTempSubdirectory("orvo-pages-").FullName;
        using (var host = new GameHost(new HostSettings
        {
            Screen = Screen.None, DataFolder = folder, IsPretended = true, Begin = FirstScene.Begin,
        }))
        {
            var pilot = new Pilot(host);
            Assert.Null(new Walk("town", "world town=Dagny guild=own\ntown").Follow(pilot));
            HashSet<string> leaks = [];
            foreach (string page in UIElementData.All.Select(row => row.templateName))
            {
                if (!PageSamples.Open(page))
                    continue;
                pilot.Sleep(1);
                leaks.UnionWith(FindLeaks(host.Stage));
                Director.ui.CloseAllPopup();
                Director.ui.Hide(page);
                pilot.Sleep(0.5);
            }
            Assert.True(leaks.Count == 0, string.Join('\n', leaks));
        }
        Directory.Delete(folder, recursive: true);
    }

    static IEnumerable<string> FindLeaks(Stage stage)
    {
        var pointers = stage.Parts.Get<Pointers>();
        foreach (var canvas in stage.Parts.Get<Canvases>().All.ToArray())
        {
            foreach (var image in canvas.Graphics.OfType<Image>().ToArray())
            {
                var middle = image.Object.ToWorld(new Vector3(image.Rect.Rect.Center, 0));
                var point = canvas.ToScreen(canvas.Object.ToLocal(middle).AsVector2());
                if (canvas.IsInWorld || !IsOpaque(image, canvas.SeenAt(image, canvas.FromScreen(point))))
                    continue;
                var hit = pointers.MakeEvent(point).Hit;
                if (PageOf(hit.Object) != PageOf(image.Object) && !IsAbove(hit.Graphic, image, canvas))
                    yield return $"{image.Object.Path} -> {hit.Object?.Path}";
            }
        }
    }

    static bool IsAbove(Graphic? graphic, Image image, Canvas canvas) =>
        graphic?.Canvas is { IsInWorld: false } other
        && (other == canvas ? graphic.Depth > image.Depth : other.Order > canvas.Order);

    static bool IsOpaque(Image image, float seen)
    {
        const float opaque = 0.85f;
        if (image.Colour.A * seen <= opaque)
            return false;
        if (image.Skin != "")
            return image.Stage.Parts.Get<Styles>().Skin(image.Skin, image.Stage.Log).FaceTop.A > opaque;
        if (image.Sprite?.ReadPixels() is not { } pixels)
            return true;
        return pixels.Row(pixels.Height / 2)[pixels.Width / 2 * 4 + 3] > opaque * byte.MaxValue;
    }

    /// <summary>The page, the sign or the thing of the island to which an object belongs.</summary>
    static SceneObject? PageOf(SceneObject? thing)
    {
        while (thing?.Parent is { } parent && parent.Get<Canvas>() is null)
            thing = parent;
        return thing;
    }
}
