using System.Numerics;
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.EndToEnd.Tests;

public class CoverTests
{
    /// <summary>
    /// Looks for panels and backgrounds through which a click goes to another page or the island.
    /// </summary>
    [Fact]
    public void NothingOpaqueLetsAClickThrough() => SearchAllPages(static pilot => FindLeaks(pilot.Host.Stage));

    /// <summary>
    /// Notices once lay on "Take all" in the post, on "Send" in the chat and on "Copy" of the plans. Where several find no room,
    /// they may lie on the rows of a list, but on nothing else.
    /// </summary>
    [Fact]
    public void NoticesCoverNoControls() => SearchAllPages(static pilot =>
    {
        if (Director.ui.topPopup is null)
            return [];
        var covered = Notice("A notice of the usual length");
        Notice("A notice that is longer than most others, and wider than some pages");
        covered.AddRange(Notice("One more").Where(control => control.GetInParents<ScrollView>() is null));
        Director.ui.Hide("ui_alarm");
        return covered.Select(control => control.Path);

        List<SceneObject> Notice(string text)
        {
            Director.ui.Alarm(text);
            pilot.Sleep(0.5);
            return [.. FindCovered(pilot.Host.Stage, Director.ui.GetUI("ui_alarm")!)];
        }
    });

    /// <summary>"Buy what is missing?" once showed "40,…".</summary>
    [Fact]
    public void NoPageCutsATextShort() => SearchAllPages(static pilot =>
        from text in pilot.Host.Stage.Roots.SelectMany(static root => root.GetAllInChildren<Text>())
        where text.Object.IsActiveInHierarchy && text.Shown.Contains('…') && !text.Value.Contains('…')
        select $"{text.Object.Path}: {text.Shown}");

    /// <summary>Opens every page in a town. The search returns the faults that it finds there.</summary>
    static void SearchAllPages(Func<Pilot, IEnumerable<string>> search)
    {
        string folder = Directory.CreateTempSubdirectory("orvo-pages-").FullName;
        using (var host = new GameHost(new HostSettings
        {
            Screen = Screen.None, DataFolder = folder, IsPretended = true, Begin = FirstScene.Begin,
        }))
        {
            var pilot = new Pilot(host);
            Assert.Null(new Walk("town", "world town=Dagny guild=own\ntown").Follow(pilot));
            HashSet<string> faults = [];
            foreach (string page in UIElementData.All.Select(row => row.templateName))
            {
                if (!PageSamples.Open(page))
                    continue;
                pilot.Sleep(1);
                faults.UnionWith(search(pilot));
                Director.ui.CloseAllPopup();
                Director.ui.Hide(page);
                pilot.Sleep(0.5);
            }
            Assert.True(faults.Count == 0, string.Join('\n', faults));
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>The controls under the plates of notices, except for cards, and for areas that close a popup.</summary>
    static IEnumerable<SceneObject> FindCovered(Stage stage, UIBase notices)
    {
        const int across = 40, down = 5, card = 150;
        var pointers = stage.Parts.Get<Pointers>();
        List<PointerHit> hits = [];
        foreach (var notice in notices.Object.GetAllInChildren<UI2D_Alarm_Item>())
        {
            var area = UIManager.GetRectFromRT(notice.RTM);
            for (int i = 0; i <= across * down; i++)
            {
                float x = area.X + area.Width * (i % across) / across, y = area.Y + area.Height * (i / across) / down;
                pointers.FindAll(pointers.MakeEvent(new Vector2(x, Device.ScreenSize.Y - y)), hits);
                if (hits.Count == 0 || !IsNotice(hits[0]))
                    continue;
                var below = hits.Find(hit => !IsNotice(hit)).Object;
                var control = Pointers.FindControl(below)?.Get<Selectable>();
                if (control is { IsUsable: true } and not ScrollBar && IsLow(control.Object) && IsLow(below!))
                    yield return control.Object;
            }
        }

        static bool IsLow(SceneObject element) => element.Get<UIRect>()!.Size.Y < card;
        static bool IsNotice(PointerHit hit) => hit.Object?.GetInParents<UI2D_Alarm>() is not null;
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
