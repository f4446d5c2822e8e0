using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>Measures animators: those of closed pages should cost next to nothing, those in motion little.</summary>
static class MotionFigures
{
    public static void Run(Bench bench)
    {
        const int pages = 60;
        string file = Path.Combine(AppContext.BaseDirectory, "content", "builtin");
        using var stage = new Stage();
        var motion = AssetPackage.Open(file + ".qzp")?.Find<Motion>("popup") ?? AssetPackage.Open(file)!.Find<Motion>("popup")!;
        var animators = new List<Animator>();
        for (int i = 0; i < pages; i++)
        {
            var page = new SceneObject("page");
            page.Add<UIRect>();
            new SceneObject("panel", page).Add<UIRect>();
            animators.Add(page.Add(new Animator { Motion = motion }));
        }
        bench.Time("motion: frame with 60 closed pages", 0.01, 1000, stage.RunFrame, mayAllocate: false);

        bool opens = false;
        bench.Time("motion: frame with 60 pages in motion", 0.02, 1000, () =>
        {
            if (stage.Clock.Frame % 6 == 0)
            {
                opens = !opens;
                foreach (var animator in animators)
                    animator.SetTrigger(opens ? "open" : "close");
            }
            stage.RunFrame();
        }, mayAllocate: false);
    }
}
