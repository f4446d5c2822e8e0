using System.Numerics;
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures pages in a running town: the longest frame of each one's first opening, what it costs at rest, and a very long list.
/// </summary>
static class TownPageFigures
{
    static readonly string[] pages =
    [
        "ui_buildSelect", "ui_building", "ui_buildingTimeReduction", "ui_gamePopup", "ui_tooltipTop", "ui_optionN", "ui_nickname",
        "ui_credit", "ui_review", "ui_rewardPopup", "ui_lvUpPopup", "ui_unlockArms", "ui_receivePopup", "ui_alarm",
        "ui_support", "ui_tutorialCutScene",
    ];

    public static void Run(Bench bench)
    {
        if (bench.Wants("opening"))
            OpenPages(bench);
        if (bench.Wants("list"))
            Scroll(bench);
    }

    static void OpenPages(Bench bench) => InTown(host =>
    {
        double allocated = 0;
        var target = Director.ui.GetUI("ui_townMain")!.GetUIObject("btnBattle")!;
        bench.Print(
            "opening: the lessons' arrow", LongestFrame(host, () => Director.ui.ShowArrow(target, false, true, null)), "ms", 10);
        Director.ui.Hide("ui_tutorialArrow");
        foreach (string page in pages)
        {
            bench.Print($"opening: {page}", LongestFrame(host, () => PageSamples.Open(page)), "ms", 25);
            allocated = double.Max(allocated, AllocatedAtRest(host));
            Director.ui.Hide(page);
            host.Run(30);
        }
        bench.Print("opening: a usual frame at rest, allocated", allocated, "bytes", 0);
    });

    /// <summary>Measures something in a grown town that is drawn, in a program of its own.</summary>
    public static void InTown(Action<GameHost> measure)
    {
        string folder = Directory.CreateTempSubdirectory("orvo-pages-").FullName;
        using (var host = new GameHost(new HostSettings
        {
            Screen = Screen.Hidden, DataFolder = folder, IsPretended = true, Begin = FirstScene.Begin,
        }))
        {
            new Walk("town", "world town=Dagny\ntown").Follow(new Pilot(host));
            host.IsDrawing = true;
            host.Run(120);
            measure(host);
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>The longest frame from an action until the server has answered and the page is open.</summary>
    public static double LongestFrame(GameHost host, Action open)
    {
        GC.Collect(1); // the garbage of earlier figures is not this page's
        double start = Bench.OwnTime, longest = 0;
        open();
        for (int frame = 0; frame < 12; frame = Kernel.net.isSending ? 0 : frame + 1, start = Bench.OwnTime)
        {
            host.RunFrame();
            longest = double.Max(longest, Bench.OwnTime - start);
        }
        return longest;
    }

    /// <summary>The bytes that a usual frame allocates: the town's people live on behind the page.</summary>
    public static double AllocatedAtRest(GameHost host)
    {
        host.Run(300);
        return Bench.Median([.. Enumerable.Range(0, 31).Select(_ => AllocatedInFrame(host))]);
    }

    static double AllocatedInFrame(GameHost host)
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        host.RunFrame();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    static void Scroll(Bench bench)
    {
        SceneObject page = null!;
        using var host = new GameHost(new HostSettings
        {
            Screen = Screen.Hidden,
            IsPretended = true,
            Begin = _ =>
            {
                Content.LoadTables();
                page = Content.OpenPage("ui_guildLocation");
            },
        });
        host.Run(30);
        string[] names = [.. Enumerable.Range(0, 10_000).Select(row => $"Island {row}")];
        var list = page.GetInChildren<UIInfiniteScroll>()!;
        list.FillItem += (row, item) => item.GetInChildren<Text>()!.Value = names[row];
        list.InitData(names.Length);
        var content = list.Object.Get<ScrollView>()!.Content!;
        float scrolled = 0;
        bench.Time("list: 10,000 rows, a frame at 30 units", 0.2, 2000, () =>
        {
            content.AnchoredPosition = new Vector2(0, scrolled = (scrolled + 30) % (content.Size.Y - 1000));
            host.RunFrame();
        }, mayAllocate: false);
        bench.Print("list: row objects", content.Object.Children.Count, "", 12);
    }
}
