using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The emitter: the time and place of each particle's birth.</summary>
public sealed partial class ParticleSystem
{
    /// <summary>The most births at once, whatever rate a file requests and however long a frame took.</summary>
    const float MostBirthsAtOnce = 100_000;

    const int FirstRoom = 16;

    /// <summary>
    /// Emits the particles of a period that has passed. Each gets the age that it would have if it had appeared in its moment.
    /// </summary>
    void BearAll(float seconds)
    {
        var origin = Object.Position;
        if (!knowsOrigin)
            (lastOrigin, knowsOrigin) = (origin, true);
        float from = time, to = time + seconds, end = loops ? to : float.Min(to, duration);
        if (end > float.Max(from, 0))
        {
            float span = end - float.Max(from, 0);
            owed = float.Min(owed + rate * span + rateByWay * SimMath.Distance(lastOrigin, origin), MostBirthsAtOnce);
            int count = (int)owed;
            owed -= count;
            for (int i = 0; i < count; i++)
                Bear(null, to - end + span * (1 - (i + 0.5f) / count), (lastOrigin - origin) * (1 - (i + 0.5f) / count));
            for (float round = 0; round < end; round += float.Max(duration, 0.01f))
            {
                foreach (var burst in bursts)
                {
                    float at = round + burst.X;
                    for (int i = 0; i < float.Min(burst.Y, MostBirthsAtOnce) && at >= from && at < end; i++)
                        Bear(null, to - at);
                }
            }
        }
        lastOrigin = origin;
        PassTime(seconds);
    }

    void PassTime(float seconds)
    {
        time += seconds;
        if (loops && time >= duration)
            time %= float.Max(duration, 0.01f);
    }

    /// <summary>Emits one particle.</summary>
    /// <param name="birth">The place that code has given; null for the object's own.</param>
    /// <param name="age">The seconds for which the particle has already lived.</param>
    /// <param name="behind">The distance by which the object has moved since then.</param>
    void Bear(ParticleBirth? birth, float age, Vector3 behind = default)
    {
        if (Count >= most)
            return;
        if (Count == items.Length)
            Array.Resize(ref items, int.Clamp(Count * 2, int.Min(FirstRoom, most), most));
        if (Count == 0)
            (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        var (place, direction) = Choose();
        if (birth is { AppliesShape: false })
            place = default;
        float size = Between(width), lifetime = float.Max(Between(life), 0.001f);
        ref var made = ref items[Count];
        made = new Particle
        {
            Position = place,
            Velocity = direction * Between(speed),
            Rotation = tumbles ? InBox() * 360 : new Vector3(0, 0, Between(turn)),
            Turning = Between(turning),
            StartSize = new Vector3(size),
            StartColour = colourTo is { } other ? Colour.Lerp(colour, other, chance.Unit()) : colour,
            StartLifetime = lifetime,
            RemainingLifetime = lifetime,
            Seed = chance.Next(),
        };
        Place(ref made, birth, behind);
        if (age >= lifetime)
            return;
        MoveOne(ref made, age, new Forces(this, age));
        Count++;
    }

    /// <summary>Transforms a particle from the object's own space to the space in which it moves.</summary>
    void Place(ref Particle made, ParticleBirth? birth, Vector3 behind)
    {
        if (space == ParticleSpace.World)
        {
            ref readonly var m = ref Object.LocalToWorld;
            made.Position = Vector3.TransformNormal(made.Position, m) + (birth?.Position ?? Object.Position + behind);
            made.Velocity = Vector3.TransformNormal(made.Velocity, m);
        }
        else if (birth is { } wanted)
        {
            made.Position += Object.ToLocal(wanted.Position);
        }
    }

    /// <summary>Chooses a random position within the shape, and the direction of flight from there.</summary>
    (Vector3 Place, Vector3 Direction) Choose()
    {
        switch (shape)
        {
            case ParticleShape.Ball or ParticleShape.Dome or ParticleShape.Point:
                var inside = chance.InSphere();
                if (shape == ParticleShape.Dome)
                    inside.Y = MathF.Abs(inside.Y);
                var outwards = SimMath.Normalize(inside);
                return (shape == ParticleShape.Point ? default : (isHollow ? outwards : inside) * radius, outwards);
            case ParticleShape.Cone or ParticleShape.Disc:
                var flat = chance.InDisc();
                float length = flat.Length();
                var rim = length > 0 ? flat / length : Vector2.UnitX;
                var place = isHollow ? rim : flat;
                var from = new Vector3(place.X, 0, place.Y) * radius;
                if (shape == ParticleShape.Disc)
                    return (from, new Vector3(rim.X, 0, rim.Y));
                float lean = angle * SimMath.Radians * (isHollow ? 1 : length);
                var aside = rim * SimMath.Sin(lean);
                return (from, new Vector3(aside.X, SimMath.Cos(lean), aside.Y));
            default:
                return (InBox() * extent, Vector3.UnitY);
        }
    }

    Vector3 InBox() => new(chance.Range(-0.5f, 0.5f), chance.Range(-0.5f, 0.5f), chance.Range(-0.5f, 0.5f));

    float Between(Vector2 range) => range.X == range.Y ? range.X : chance.Range(range.X, range.Y);
}
