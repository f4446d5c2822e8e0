/*
 * Measures the drawing of the interface in two scenes, each with a hidden window and a stage of
 * its own. The first has lists full of panels and texts, a tenth of which change in each frame;
 * the second has sixty pages that are fully transparent. Drawing hangs on the stage's event, so
 * that one RunFrame covers both the update and the drawing, and neither scene may allocate.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>Measures the interface: a full page of which a part changes all the time, and pages that are closed.</summary>
static class InterfaceFigures
{
    /// <summary>
    /// These numbers make up the figure's name: 20 lists of 150 panels are 3,000 quads, and 20
    /// lists of 5 texts with 20 letters are 2,000 glyphs. Whoever changes one must change the name
    /// too.
    /// </summary>
    const int Lists = 20;
    const int PanelsEach = 150;
    const int TextsEach = 5;
    /// <summary>
    /// Both texts have exactly twenty letters, so that the number of glyphs stays the same when
    /// they alternate.
    /// </summary>
    const string Even = "Twenty letters even.", Odd = "Twenty letters odd..";

    public static void Run(Bench bench)
    {
        if (!bench.Wants("interface"))
            return;
        using (var window = new Window("figures", 1280, 720, hidden: true))
        using (var stage = new Stage())
        {
            var canvases = stage.Parts.Get<Canvases>();
            var (panels, texts) = FillPage(new SceneObject("canvas").Add<Canvas>().Object);
            stage.Drawing += () => canvases.Draw(window.Gpu);
            int frame = 0;
            bench.Time("interface: 3,000 quads, 2,000 glyphs, 1/10 new", 0.2, 300, () =>
            {
                frame++;
                // The start moves on by one in each frame, so that each panel and text has its
                // turn once in ten frames: frame 13 changes numbers 3, 13, 23 and so on, which is
                // 300 panels and 10 texts.
                for (int i = frame % 10; i < panels.Length; i += 10)
                    panels[i].Colour = new Colour(1, 1, frame % 256 / 255f);
                // The text depends on the tens of the frame number, so a text gets the other value
                // at its next turn. Number 3 is even in frame 3 and odd in frame 13. With the
                // plain frame number it would get the same value each time, and nothing would
                // change.
                for (int i = frame % 10; i < texts.Length; i += 10)
                    texts[i].Value = frame / 10 % 2 == 0 ? Even : Odd;
                stage.RunFrame();
            }, mayAllocate: false);
        }
        using (var window = new Window("figures", 1280, 720, hidden: true))
        using (var stage = new Stage())
        {
            var canvases = stage.Parts.Get<Canvases>();
            var root = new SceneObject("canvas").Add<Canvas>().Object;
            for (int i = 0; i < 60; i++)
            {
                var page = new SceneObject("page", root);
                page.Add<UIRect>().Fill();
                page.Add<CanvasGroup>().Alpha = 0;
                for (int part = 0; part < 100; part++)
                    new SceneObject("part", page).Add<Image>();
            }
            stage.Drawing += () => canvases.Draw(window.Gpu);
            bench.Time("interface: sixty closed pages", 0.01, 300, stage.RunFrame, mayAllocate: false);
        }
    }

    /// <summary>Fills a page with lists that have masks, each with some texts of twenty letters.</summary>
    static (Image[] Panels, Text[] Texts) FillPage(SceneObject root)
    {
        var panels = new List<Image>();
        var texts = new List<Text>();
        for (int i = 0; i < Lists; i++)
        {
            var list = new SceneObject("list", root);
            list.Add<Mask>().Radius = 8;
            var area = list.Get<UIRect>()!;
            area.SetSize(new Vector2(240, 160));
            // Five lists in a row, four rows: list 7 lies at 0, -90.
            area.AnchoredPosition = new Vector2(i % 5 * 250 - 500, i / 5 * 170 - 260);
            for (int j = 0; j < PanelsEach + TextsEach; j++)
            {
                var part = new SceneObject("part", list);
                var place = part.Add<UIRect>();
                // Twelve parts in a row, and each is two units smaller than its step, so they do
                // not overlap. The texts come last, as parts 150 to 154.
                place.AnchoredPosition = new Vector2(j % 12 * 20 - 110, j / 12 * 12 - 70);
                place.SetSize(new Vector2(18, 10));
                if (j < PanelsEach)
                {
                    var panel = part.Add<Image>();
                    panel.Skin = j % 2 == 0 ? "quiet" : "";
                    panels.Add(panel);
                    continue;
                }
                var text = part.Add<Text>();
                (text.Value, text.Size, text.Fits, text.Wraps) = (Even, 16, false, false);
                texts.Add(text);
            }
        }
        return ([.. panels], [.. texts]);
    }
}
