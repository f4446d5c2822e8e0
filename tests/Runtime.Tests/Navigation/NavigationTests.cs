using System.Numerics;

namespace Orvo.Runtime.Tests;

public sealed class NavigationTests : IDisposable
{
    readonly Stage stage = new();
    readonly Navigation navigation;
    readonly List<Vector3> corners = [];

    public NavigationTests()
    {
        navigation = stage.Parts.Get<Navigation>();
        navigation.Ground = new Rect(0, 0, 40, 40);
    }

    public void Dispose() => stage.Dispose();

    static NavObstacle Block(float x, float z, float width, float depth)
    {
        var thing = new SceneObject("block") { Position = new Vector3(x + width / 2, 0, z + depth / 2) };
        return thing.Add(new NavObstacle { Size = new Vector3(width - 0.2f, 5, depth - 0.2f) });
    }

    string Find(float x, float z, float toX, float toZ)
    {
        var status = navigation.FindPath(new Vector3(x, 1, z), new Vector3(toX, 0, toZ), corners);
        return string.Join(
            " ", corners.Select(corner => FormattableString.Invariant($"{corner.X:0.##},{corner.Z:0.##}")).Prepend($"{status}:"));
    }

    [Fact]
    public void Ways_lead_round_obstacles_as_they_stand_now()
    {
        Assert.Equal("Complete: 5,5 15,5", Find(5, 5, 15, 5));
        var house = Block(8, 2, 4, 4);
        Assert.Equal("Complete: 5,5 8,6 12,6 15,5", Find(5, 5, 15, 5));
        house.Object.Position += new Vector3(0, 0, 2);
        Assert.Equal("Complete: 5,5 8,4 12,4 15,5", Find(5, 5, 15, 5));
        house.Size = new Vector3(3.8f, 5, 0.8f);
        Assert.Equal("Complete: 5,5 15,5", Find(5, 5, 15, 5));
        house.Size = new Vector3(3.8f, 5, 3.8f);
        house.Enabled = false;
        Assert.Equal("Complete: 5,5 15,5", Find(5, 5, 15, 5));
    }

    [Fact]
    public void Blocks_that_only_touch_leave_no_gap()
    {
        Block(10, 0, 5, 20);
        Block(15, 20, 5, 20); // their corners meet at 15, 20
        Assert.Equal("Partial: 5,5 10,5", Find(5, 5, 30, 5));
        Assert.Equal("Invalid:", Find(12, 5, 30, 5));
        Assert.Equal(new Vector3(10, 2, 5), navigation.FindNearest(new Vector3(11, 2, 5), 6));
        Assert.Null(navigation.FindNearest(new Vector3(12.5f, 0, 5), 2));
    }

    [Fact]
    public void Start_and_two_corners_can_stand_in_one_line()
    {
        navigation.Ground = new Rect(-5, 10, 20, 30);
        Block(-5, 25, 5, 5);
        Block(5, 15, 5, 25);
        Assert.Equal("Complete: -3.25,39.75 0,30 5,15 10,15 11.25,29.75", Find(-3.25f, 39.75f, 11.25f, 29.75f));
    }

    [Fact]
    public void Ways_are_the_shortest_there_are()
    {
        var random = new RandomSource(7);
        for (int world = 0; world < 60; world++)
        {
            var holes = new List<Rect>();
            var blocks = new List<NavObstacle>();
            for (int i = random.Range(1, 30); i > 0; i--)
            {
                var hole = new Rect(random.Range(-2f, 38), random.Range(-2f, 38), random.Range(0.5f, 9), random.Range(0.5f, 9));
                blocks.Add(Block(hole.X, hole.Y, hole.Width, hole.Height));
                holes.Add(hole);
            }
            for (int i = 0; i < 20; i++)
            {
                Vector2 from = new(random.Range(0f, 40), random.Range(0f, 40)),
                to = new(random.Range(0f, 40), random.Range(0f, 40));
                if (holes.Exists(hole => Near(hole, from) || Near(hole, to)))
                    continue;
                var status = navigation.FindPath(new Vector3(from.X, 0, from.Y), new Vector3(to.X, 0, to.Y), corners);
                float expected = ShortestBySight(from, to, holes), length = 0;
                Assert.Equal(float.IsInfinity(expected) ? PathStatus.Partial : PathStatus.Complete, status);
                for (int corner = 1; corner < corners.Count; corner++)
                {
                    Assert.True(IsFree(Flat(corners[corner - 1]), Flat(corners[corner]), holes, 0.01f));
                    length += Vector3.Distance(corners[corner - 1], corners[corner]);
                }
                if (status == PathStatus.Complete)
                    Assert.Equal(expected, length, 0.05f);
            }
            foreach (var block in blocks)
                block.Object.DestroyNow();
        }

        static bool Near(Rect hole, Vector2 point) =>
            point.X > hole.X - 0.02f && point.X < hole.Right + 0.02f && point.Y > hole.Y - 0.02f && point.Y < hole.Top + 0.02f;

        static Vector2 Flat(Vector3 corner) => new(corner.X, corner.Z);
    }

    /// <summary>
    /// Finds the length of the shortest way in the plain manner: over all corners that see each other, each a hair outside of its
    /// hole.
    /// </summary>
    static float ShortestBySight(Vector2 from, Vector2 to, List<Rect> holes)
    {
        var points = new List<Vector2> { from, to };
        const float hair = 0.002f;
        foreach (var hole in holes)
        {
            float left = hole.X - hair, right = hole.Right + hair, low = hole.Y - hair, high = hole.Top + hair;
            points.AddRange([new(left, low), new(left, high), new(right, low), new(right, high)]);
        }
        points.RemoveAll(point => point.X < 0 || point.Y < 0 || point.X > 40 || point.Y > 40);
        float[] ways = new float[points.Count];
        bool[] isDone = new bool[points.Count];
        Array.Fill(ways, float.PositiveInfinity, 1, ways.Length - 1);
        while (true)
        {
            int next = -1;
            for (int i = 0; i < ways.Length; i++)
            {
                if (!isDone[i] && !float.IsInfinity(ways[i]) && (next < 0 || ways[i] < ways[next]))
                    next = i;
            }
            if (next is -1 or 1)
                return ways[1];
            isDone[next] = true;
            for (int i = 0; i < ways.Length; i++)
            {
                float way = ways[next] + Vector2.Distance(points[next], points[i]);
                if (way < ways[i] && IsFree(points[next], points[i], holes, edge: 0))
                    ways[i] = way;
            }
        }
    }

    static bool IsFree(Vector2 from, Vector2 to, List<Rect> holes, float edge) => !holes.Exists(hole =>
    {
        var (enter, leave) = (0f, 1f);
        for (int axis = 0; axis < 2; axis++)
        {
            float way = to[axis] - from[axis], low = hole.Min[axis] + edge - from[axis],
            high = hole.Max[axis] - edge - from[axis];
            if (way == 0 && (low >= 0 || high <= 0))
                return false;
            if (way == 0)
                continue;
            enter = float.Max(enter, float.Min(low / way, high / way));
            leave = float.Min(leave, float.Max(low / way, high / way));
        }
        return enter < leave;
    });
}
