/*
 * Pins down how the map turns positions into tiles and in which order its searches return them.
 * Most expectations are written as text through TestIsland.Text, so a changed order fails as
 * surely as a wrong tile. Build tiles are 1 wide, move tiles half that and sections 5, and their
 * numbering starts at the lower left corner, 25 from the middle of the island.
 */
using System.Numerics;
using static Orvo.Game.Tests.TestIsland;

namespace Orvo.Game.Tests;

/// <summary>Coordinates, footprints and searches, on an island of 50 x 50 open tiles.</summary>
public sealed class GridTests : IDisposable
{
    readonly TestIsland test = new();
    readonly Map map = Build(new StageAsset()).Map;

    public void Dispose() => test.Dispose();

    [Fact]
    public void Positions_fall_into_tiles()
    {
        // Each row gives the build, move and section point. Points outside are not clamped: 25
        // gives 50, 100 and 10, one past the last. Just left of the edge, build and move points
        // become -1 while the section point is still 0.
        foreach (var (x, z, points) in new[]
        {
            (-25f, -25f, "0,0 0,0 0,0"), (-25f, -24.5f, "0,0 0,1 0,0"), (-25.01f, 0f, "-1,25 -1,50 0,5"),
            (24.99f, 24.99f, "49,49 99,99 9,9"), (25f, 25f, "50,50 100,100 10,10"),
        })
        {
            var own = new Vector3(x, 7, z);
            var world = own + map.position;
            Assert.Equal(points, Text([
                map.Position_To_BuildPoint(own, GridSpace.Self), map.Position_To_MovePoint(world),
                map.Position_To_SectionPoint(world, GridSpace.World)]));
        }
        Assert.Equal(new Vector3(0, 0, SV.DistanceBetweenIsland / 2), map.position);
        Assert.Equal(map.position, map.World2Local(map.position));
        Assert.Equal(map.position + new Vector3(-24.5f, 0, 24.5f), map.GetBuildTilePosition(0, 49));
        Assert.Equal(map.position + new Vector3(24.75f, 0, -24.75f), map.GetMoveTile(99, 0).position);
    }

    [Fact]
    public void Footprints_block_all_but_their_rim()
    {
        // A footprint is 2 * size move tiles wide and leaves a rim of one open, so (2 * size - 2)
        // squared are blocked: 16 for size 3. An even size reaches one tile further up and right
        // than down and left.
        foreach (var (size, corner, blocked) in new[] { (1, 10, 0), (2, 10, 4), (3, 9, 16), (4, 9, 36), (5, 8, 64) })
        {
            var points = map.GetBuildPoints(new Point2(10, 10), size, out var rect);
            Assert.Equal(new RectInt(corner, corner, size - 1, size - 1), rect);
            Assert.Equal(map.CalcBuildPointsToCenterPosition(points, GridSpace.World),
                map.BuildPoint_To_Position(10, 10, size, GridSpace.World));
            map.BuildMark(points, null, true);
            Assert.Equal(blocked, map.moveTiles.Cast<TileM>().Count(tile => !tile.enable));
            Assert.All(map.GetCornerMoveTileFromBuildRect(rect), tile => Assert.True(tile!.enable));
            // The second argument lists tiles whose marks are ignored, so a building does not
            // stand in its own way.
            Assert.True(!map.IsBuildable(points) && map.IsBuildable(points, points));
            map.BuildMark(points, null, false);
            Assert.True(map.IsBuildable(new Point2(10, 10), size));
        }
        Assert.Equal("10,10 11,10 10,11 11,11", Text(map.GetBuildPoints(new Point2(10, 10), 2)));
        Assert.Equal("20,20 23,20 20,23 23,23", Text(map.GetCornerMoveTileFromBuildRect(new RectInt(10, 10, 1, 1))));
        // Size 3 around (0, 0) reaches to -1, and ignoring marks does not make tiles outside the
        // island buildable.
        var beyond = map.GetBuildPoints(Point2.zero, 3);
        Assert.False(map.IsBuildable(beyond, beyond));
    }

    [Fact]
    public void Room_is_searched_ring_by_ring_from_the_lower_left()
    {
        var found = new List<Point2>();
        // Marking each find pushes the next search on: first the centre, then the ring of 8
        // counterclockwise from its lower left, then the lower left of the second ring.
        while (found.Count < 10 && map.FindBuildableCenterPoint(new Point2(5, 5), 1, out var center))
        {
            found.Add(center);
            map.BuildMark([center], null, true);
        }
        Assert.Equal("5,5 4,4 5,4 6,4 6,5 6,6 5,6 4,6 4,5 3,3", Text(found));
        Assert.False(map.FindBuildableCenterPoint(new Point2(25, 25), 51, out _));
    }

    [Fact]
    public void Searches_keep_their_order()
    {
        // The radius is in world units, so 1 means 2 move tiles. Points off the island are kept
        // here, unlike in GetBuildPointsInRadius below.
        Assert.Equal("2,0 0,2 -2,0 0,-2 1,1 -1,1 -1,-1 1,-1", Text(map.GetCirclePoints(Point2.zero, 1)));
        Assert.Equal("0,0", Text(map.GetCirclePoints(Point2.zero, 0.4f)));
        var wide = map.GetCirclePoints(Point2.zero, 9.5f);
        Assert.Equal(wide.Count, wide.Distinct().Count());
        Assert.Equal("0,0 1,0 0,1", Text(map.GetBuildPointsInRadius(Point2.zero, 1.2f)));

        var target = map.GetMoveTile(20, 20).position;
        Assert.Equal("20,19 19,20 20,20", Text(map.GetMoveTilesInRange(target, 0.5f, false))); // the window is shorter above
        Assert.Equal("19,19 20,19 19,20 20,20", Text(map.GetInnerRectMoveTile(target, 1, true)));
        // At the island's corner the square is moved inside instead of being cut, so it still has
        // 4 tiles.
        Assert.Equal("0,0 1,0 0,1 1,1", Text(map.GetInnerRectMoveTile(map.GetMoveTile(0, 0).position, 1, true)));
        var east = target + Vector3.UnitX * 9;
        Assert.Equal(new Point2(22, 20), map.GetApproachingMoveTile(east, target, 1, true)!.point);
        // The point off the island is ignored. The other one blocks the best tile, which also
        // leaves 7 of the 8 tiles around the target.
        map.SetBlockMoveTiles([new Point2(22, 20), new Point2(-3, 0)], true);
        Assert.Equal(new Point2(21, 21), map.GetApproachingMoveTile(east, target, 1, true)!.point); // the first of two as near
        Assert.Equal(7, map.GetAroundMoveTile(target, 1, false).Length);
    }

    [Fact]
    public void Sections_that_were_hit_most_come_first()
    {
        const OrvoC.PointOfImpactType landing = OrvoC.PointOfImpactType.UnitLanding;
        // Tiles 7 and 8 share section 1, whose hits add up to 5. That ties with section 2, and the
        // lower section comes first. Tile 70 is off the island and does not count.
        foreach (var (x, value) in new[] { (12, 5), (0, 3), (7, 2), (8, 3), (70, 9) })
            map.AddPointOfImpact(map.BuildPoint_To_Position(x, 0, GridSpace.World), landing, value);
        Assert.Equal("1,0 2,0 0,0", Text(map.GetPointOfImpactRank(landing).Select(section => section.sectPos)));
        Assert.Empty(map.GetPointOfImpactRank(OrvoC.PointOfImpactType.MissileImpact));
    }
}
