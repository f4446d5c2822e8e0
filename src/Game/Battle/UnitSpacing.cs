using System.Numerics;

namespace Orvo.Game;

/// <summary>
/// Displays units apart that stand or walk closer together than they are wide, and keeps them off the walls that they brush.
/// Their simulated positions decide the battle and stay as they are. The spacing advances with the battle's steps, so it is the
/// same at every frame rate.
/// </summary>
[OnlyShows]
public sealed class UnitSpacing
{
    /// <summary>The space that a unit takes up, and how far it gives way to others, in tiles.</summary>
    const float Room = 1.05f, Farthest = 0.6f;

    /// <summary>The distance that a unit keeps from walls and woods. Between two buildings there may be a single tile.</summary>
    const float WallDistance = 0.45f;

    /// <summary>The share of the missing distance that a step corrects.</summary>
    const float Share = 0.08f;

    /// <summary>The share of its offset that a walking unit gives up with each step.</summary>
    const float Return = 0.03f;

    /// <summary>
    /// The longest movement in a step: 1.2 and 3 tiles a second. A movement shorter than the last value is skipped, so that all
    /// units come to rest.
    /// </summary>
    const float FastestStanding = 0.024f, FastestWalking = 0.06f, Shortest = 0.0005f;

    struct Place
    {
        public Vector2 Simulated, Shown, Push;
        public bool IsWalking;
    }

    Place[] places = [];

    public void Step(List<UnitActor> units, Map map)
    {
        if (places.Length < units.Count)
            places = new Place[units.Count * 2];
        var all = places.AsSpan(0, units.Count);
        for (int i = 0; i < all.Length; i++)
        {
            all[i] = new Place
            {
                Simulated = Math.ToVector2YFlat(units[i].position), Shown = Math.ToVector2YFlat(units[i].shownPosition),
                IsWalking = units[i].isMoving,
            };
        }
        PushApart(all);
        for (int i = 0; i < all.Length; i++)
        {
            var next = Next(all[i], OwnOffset(units[i]), map);
            if ((next - all[i].Shown).LengthSquared() > Shortest * Shortest)
                units[i].aside = Math.ToVector3YFlat(next - all[i].Simulated);
        }
    }

    static void PushApart(Span<Place> all)
    {
        for (int i = 1; i < all.Length; i++)
        {
            ref var one = ref all[i];
            for (int j = 0; j < i; j++)
            {
                ref var other = ref all[j];
                var way = one.Shown - other.Shown;
                float distance = way.LengthSquared();
                if (distance is >= Room * Room or 0)
                    continue;
                distance = MathF.Sqrt(distance);
                way *= (Room - distance) / distance;
                if (one.IsWalking || !other.IsWalking) // who stands does not give way to those who pass
                    one.Push += way;
                if (other.IsWalking || !one.IsWalking)
                    other.Push -= way;
            }
        }
    }

    static Vector2 Next(in Place place, Vector2 ownOffset, Map map)
    {
        var home = KeepOffWalls(place.Simulated, map) + ownOffset;
        var goal = place.Shown + place.Push * Share;
        if (place.IsWalking)
            goal += (home - goal) * Return;
        goal = home + AtMost(KeepOffWalls(goal, map) - home, Farthest);
        return place.Shown + AtMost(goal - place.Shown, place.IsWalking ? FastestWalking : FastestStanding);
    }

    /// <summary>
    /// A small offset with a different direction for each unit. Without it, units in an exact row would only push one another
    /// along the row.
    /// </summary>
    static Vector2 OwnOffset(UnitActor unit)
    {
        const float length = 0.1f, goldenAngle = 2.4f;
        var (sine, cosine) = MathF.SinCos(unit.actRef.battleID * goldenAngle);
        return new Vector2(sine, cosine) * length;
    }

    static Vector2 AtMost(Vector2 way, float length) =>
        way.LengthSquared() > length * length ? Vector2.Normalize(way) * length : way;

    /// <summary>Moves a point away from the closed move tiles around it.</summary>
    static Vector2 KeepOffWalls(Vector2 at, Map map)
    {
        var grid = (at - map.rect.Min) * Map.Pos2Move;
        var tile = new Point2((int)MathF.Floor(grid.X), (int)MathF.Floor(grid.Y));
        var low = map.rect.Min + new Vector2(tile.x, tile.y) * Map.Move2Pos;
        var high = low + new Vector2(Map.Move2Pos);
        if (IsClosed(0, 0)) // only just: whoever walks along a wall is on its border
        {
            var way = at - (low + high) / 2;
            return MathF.Abs(way.X) > MathF.Abs(way.Y)
                ? at with { X = way.X < 0 ? low.X - WallDistance : high.X + WallDistance }
                : at with { Y = way.Y < 0 ? low.Y - WallDistance : high.Y + WallDistance };
        }
        bool left = IsClosed(-1, 0), right = IsClosed(1, 0), below = IsClosed(0, -1), above = IsClosed(0, 1);
        at = new Vector2(KeepBetween(at.X, low.X, left, high.X, right), KeepBetween(at.Y, low.Y, below, high.Y, above));
        if (!left && !below && IsClosed(-1, -1))
            at = KeepOff(at, low);
        if (!right && !above && IsClosed(1, 1))
            at = KeepOff(at, high);
        if (!left && !above && IsClosed(-1, 1))
            at = KeepOff(at, new Vector2(low.X, high.Y));
        if (!right && !below && IsClosed(1, -1))
            at = KeepOff(at, new Vector2(high.X, low.Y));
        return at;

        bool IsClosed(int x, int y) => map.GetMoveTile(tile + new Point2(x, y)) is not { enable: true };
    }

    static float KeepBetween(float at, float low, bool isLowClosed, float high, bool isHighClosed) =>
        isLowClosed && isHighClosed ? (low + high) / 2
        : isLowClosed ? MathF.Max(at, low + WallDistance)
        : isHighClosed ? MathF.Min(at, high - WallDistance)
        : at;

    static Vector2 KeepOff(Vector2 at, Vector2 corner)
    {
        var way = at - corner;
        float distance = way.Length();
        return distance is 0 or >= WallDistance ? at : corner + way * (WallDistance / distance);
    }
}
