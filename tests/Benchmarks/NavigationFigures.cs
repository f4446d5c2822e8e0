using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>Measures walkers in a town of a hundred houses in rows, where many ways are equally long.</summary>
static class NavigationFigures
{
    public static void Run(Bench bench)
    {
        if (!bench.Wants("navigation"))
            return;
        using var stage = new Stage();
        var navigation = stage.Parts.Get<Navigation>();
        navigation.Ground = new Rect(0, 0, 60, 60);
        var houses = new NavObstacle[100];
        for (int i = 0; i < houses.Length; i++)
        {
            int size = 3 + i % 2;
            var house = new SceneObject("house") { Position = new Vector3(5 + i % 10 * 5, 0, 5 + i / 10 * 5) };
            houses[i] = house.Add(new NavObstacle { Size = new Vector3(size - 1.2f, 5, size - 1.2f) });
        }
        var corners = new List<Vector3>();
        int step = 0;
        bench.Time("navigation: a way through a town", 0.06, 500, Walk, mayAllocate: false);
        bench.Time("navigation: the same after a house has gone", 0.1, 50, () =>
        {
            houses[step % 100].Enabled = !houses[step % 100].Enabled;
            Walk();
        });

        var chance = new RandomSource();
        chance.Restart(7);
        for (int i = 0; i < 400; i++)
            new SceneObject("shed") { Position = new Vector3(chance.Unit(), 0, chance.Unit()) * 60 }.Add<NavObstacle>();
        bench.Time("navigation: one of 500 scattered houses moves", 0.35, 50, () =>
        {
            houses[44].Object.Position += new Vector3(++step % 2 - 0.5f); // to and fro
            navigation.FindNearest(default, 1);
        }, mayAllocate: false);

        void Walk()
        {
            step++;
            var from = new Vector3(step * 7 % 60, 0, step * 13 % 2 * 59.5f);
            navigation.FindPath(from, new Vector3(step * 11 % 60, 0, 2.5f + step * 5 % 55), corners);
        }
    }
}
