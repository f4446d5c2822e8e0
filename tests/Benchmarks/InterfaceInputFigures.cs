/*
 * Measures whole frames of the interface without drawing for two sets of pages, open ones under a
 * moving pointer and closed ones, and then with an empty GPU for a list of 10,000 rows. Each scene
 * has its own stage, which runs two frames before the measurement so that the first layout does
 * not count. The pointer is fed in as an input event just before the frame that handles it.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>Measures pointers, scroll views and layout.</summary>
static class InterfaceInputFigures
{
    public static void Run(Bench bench)
    {
        using (var stage = new Stage())
        {
            var root = MakeCanvas();
            // Thirty pages with 20 rows of five images each, the row's own and four cells, give
            // the 3,000 elements of the name.
            for (int i = 0; i < 30; i++)
                FillPage(root, isOpen: true);
            stage.RunFrames(2);
            var input = stage.Parts.Get<Input>();
            int step = 0;
            bench.Time("interface: frame with a pointer that moves over 3,000 elements", 0.2, 300, () =>
            {
                // The pointer takes 100 different places before it starts again: 700 divided by
                // steps of 7.
                step = (step + 7) % 700;
                input.Feed(new InputEvent(InputKind.PointerMoved, new Vector2(step + 100, step)));
                stage.RunFrame();
            }, mayAllocate: false);
        }
        using (var stage = new Stage())
        {
            var root = MakeCanvas();
            for (int i = 0; i < 60; i++)
                FillPage(root, isOpen: false);
            stage.RunFrames(2);
            bench.Time("interface: frame of sixty closed pages with lists", 0.01, 300, stage.RunFrame, mayAllocate: false);
        }
        // Time asks for each figure too, but only after the rows have been made, which is the
        // costly part.
        if (bench.Wants("interface: 10,000 rows"))
            TimeLongList(bench);
    }

    static void TimeLongList(Bench bench)
    {
        using var stage = new Stage();
        var gpu = new EmptyGpu(1280, 720);
        stage.Drawing += () => stage.Parts.Get<Canvases>().Draw(gpu);
        var page = TemplateReader.Read("""
            <page><scroll size="600 600"><column stretches="yes">
              <row name="row"><image size="40 40"/><text name="label" text="A row" flex="1"/></row>
            </column></scroll></page>
            """)!.Clone(MakeCanvas());
        var row = page.Get<Scope>()!.Find<SceneObject>("row")!;
        // The clones join the row they are made from, so the column has 10,001 rows. Only the
        // clones' labels are kept.
        Text[] labels = [.. Enumerable.Range(0, 10_000).Select(_ => row.Clone(row.Parent).GetInChildren<Text>()!)];
        stage.RunFrames(2);
        int step = 0;
        bench.Time("interface: 10,000 rows, one text changed", 0.2, 100, () =>
        {
            // The index raises the step before the text is chosen. Labels 4, 8 and 0 take turns,
            // and since three is odd, each gets the other text when its turn returns: label 4 has
            // the long one in step 1 and the short one in step 4.
            labels[++step % 3 * 4].Value = step % 2 == 0 ? "Another row" : "A row that has a good deal more to say";
            stage.RunFrame();
        }, mayAllocate: false);
        bench.Time("interface: 10,000 rows, a pointer moves", 0.01, 100, () =>
        {
            // The step goes on from the measurement before; only its remainder matters, which
            // moves the pointer down by one unit a frame.
            stage.Parts.Get<Input>().Feed(new InputEvent(InputKind.PointerMoved, new Vector2(500, 100 + ++step % 500)));
            stage.RunFrame();
        }, mayAllocate: false);
    }

    static SceneObject MakeCanvas()
    {
        var root = new SceneObject("canvas");
        root.Add<UIRect>();
        root.Add<Canvas>();
        return root;
    }

    /// <summary>Fills a page with a list of 20 rows with five elements each.</summary>
    static void FillPage(SceneObject root, bool isOpen)
    {
        var page = Make("page", root, 800);
        // A closed page stays in the scene with all its elements. It is only transparent and lets
        // pointers through, and that state is what the figure is about.
        if (!isOpen)
            page.Add(new CanvasGroup { Alpha = 0, BlocksPointers = false });
        var list = Make("list", page, 700);
        list.Add<VerticalLayoutGroup>();
        // The list must have its UIRect by now, which Make has added.
        page.Add(new ScrollView { Content = list.Get<UIRect>() });
        for (int i = 0; i < 20; i++)
        {
            var row = Make("row", list, 30);
            row.Add<HorizontalLayoutGroup>();
            row.Add<Image>();
            for (int j = 0; j < 4; j++)
                Make("cell", row, 30).Add<Image>();
            row.Add<Button>();
        }
    }

    static SceneObject Make(string name, SceneObject parent, float size)
    {
        var made = new SceneObject(name, parent);
        made.Add<UIRect>().SetSize(new Vector2(size));
        return made;
    }
}
