using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>What the scene costs without a picture.</summary>
static class SceneFigures
{
    sealed class Ticker : Component
    {
        int count;

        protected override void OnEachFrame() => count++;
    }

    sealed class Mover : Component
    {
        protected override void OnEachFrame()
        {
            Object.LocalPosition += new Vector3(0, 0, 0.01f);
            if (Object.LocalToWorld.M43 < 0)
                throw new InvalidOperationException("It went the wrong way.");
        }
    }

    public static void Run(Bench bench)
    {
        using (var stage = new Stage())
        {
            Fill(stage);
            bench.Time("scene: frame of 10,000 objects", 0.4, 300, stage.RunFrame, mayAllocate: false);
        }
        using (new Stage())
        {
            var template = new SceneObject("template", active: false);
            for (int i = 1; i < 100; i++)
                new SceneObject("part", i % 10 == 0 ? template : template.Children.LastOrDefault() ?? template).Add<BoxCollider>();
            bench.Time("scene: copy of 100 objects", 0.1, 300, () => template.Clone().DestroyNow());
        }
    }

    static void Fill(Stage stage)
    {
        var parent = new SceneObject("parent");
        for (int i = 0; i < 10_000; i++)
        {
            if (i % 20 == 0)
                parent = new SceneObject("group");
            var thing = new SceneObject("thing", parent);
            if (i % 5 == 0)
                thing.Add<Ticker>();
            else if (i % 5 == 1)
                thing.Add<Mover>();
            if (i % 20 == 0)
                thing.StartTask(Endless());
        }

        static IEnumerator Endless()
        {
            while (true)
                yield return null;
        }
    }
}
