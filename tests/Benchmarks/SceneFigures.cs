using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>Measures the scene without a picture.</summary>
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
            bench.Time("scene: frame of 10,000 objects", 0.16, 300, stage.RunFrame, mayAllocate: false);
        }
        using (new Stage())
        {
            var template = new SceneObject("template", active: false);
            for (int i = 1; i < 100; i++)
                new SceneObject("part", i % 10 == 0 ? template : template.Children.LastOrDefault() ?? template)
                    .Add<BoxCollider>();
            bench.Time("scene: copy of 100 objects", 0.06, 300, () => template.Clone().DestroyNow());
        }
        using (var stage = new Stage())
        {
            TimeCrowd(bench, "colliders off", static thing => thing.Add<BoxCollider>(), static one => one.Enabled = false);
            TimeCrowd(bench, "children destroyed", static thing => thing, static one => one.DestroyNow());
            TimeCrowd(bench, "tasks ended", static thing => thing.Parent!.StartTask(Endless())!, static one => one.Stop());
        }
    }

    /// <summary>
    /// Measures how 10,000 objects of a kind are removed one by one: every other one from the front, then the rest.
    /// </summary>
    static void TimeCrowd<T>(Bench bench, string name, Func<SceneObject, T> make, Action<T> end)
    {
        SceneObject? parent = null;
        bench.TimeOnce($"scene: 10,000 {name}", 0.6, () =>
        {
            parent?.DestroyNow();
            Stage.Current.RunFrame();
            parent = new SceneObject("crowd");
            T[] all = [.. Enumerable.Range(0, 10_000).Select(_ => make(new SceneObject("one", parent)))];
            return () =>
            {
                for (int i = 0; i < all.Length; i++)
                    end(all[i * 2 % all.Length + i * 2 / all.Length]);
            };
        });
    }

    static IEnumerator Endless()
    {
        while (true)
            yield return null;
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
    }
}
