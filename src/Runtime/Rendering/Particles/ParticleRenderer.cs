using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The orientation of flat particles.</summary>
public enum ParticleFacing
{
    Camera,

    /// <summary>Flat on the ground.</summary>
    Ground,

    /// <summary>Towards the camera, stretched along their flight; solid particles fly with their front ahead.</summary>
    Flight,
}

/// <summary>Draws the particles of the system on its object, either as images or as small lit meshes.</summary>
public sealed class ParticleRenderer : Renderer
{
    [Setting] Sprite? sprite;

    /// <summary>The object whose mesh each particle has. Its parts in the side's colour take the particle's colour.</summary>
    [Setting] SceneObject? form;

    [Setting] ParticleFacing facing;

    /// <summary>How much longer a flying image is for each unit a second of its speed.</summary>
    [Setting] float stretch;

    /// <summary>Whether the particles add their light to what is behind them.</summary>
    [Setting] bool glows;

    Crowd? crowd;
    bool isShown;

    public Sprite? Sprite { get => sprite; set => sprite = value; }
    public SceneObject? Form { get => form; set => form = value; }

    internal ParticleSystem System => field ??= Object.Get<ParticleSystem>()!;

    public ParticleFacing Facing { get => facing; set => facing = value; }

    private protected override Material DefaultMaterial
    {
        get
        {
            var known = Stage.Parts.Get<BuiltInMaterials>();
            return form is not null ? known.Solid : glows ? known.Glow : known.Sheet;
        }
    }

    private protected override Vector4 Sphere => System.Sphere;

    /// <summary>Adds the renderer to the picture while there are particles, and removes it otherwise.</summary>
    internal void Follow()
    {
        if (isShown == (IsOn && System.Count > 0))
            return;
        if (isShown)
            Hide();
        else
            Show();
    }

    private protected override void Show()
    {
        if (isShown || System is not { Count: > 0 })
            return;
        isShown = true;
        if (form?.Get<MeshRenderer>()?.Mesh is not { } mesh)
        {
            base.Show();
            return;
        }
        crowd = Picture.CrowdOf(mesh);
        crowd.Swarms.Add(this);
    }

    private protected override void Hide()
    {
        isShown = false;
        base.Hide();
        crowd?.Swarms.Remove(this);
        crowd = null;
    }

    /// <summary>Writes one instance for each particle.</summary>
    internal void Write(Span<Instance> things)
    {
        var system = System;
        var particles = system.Particles;
        bool isLocal = system.Space == ParticleSpace.Local;
        float scale = ParticleSystem.ScaleOf(Object);
        var around = isLocal ? Object.Rotation : Quaternion.Identity;
        ref readonly var world = ref Object.LocalToWorld;
        for (int i = 0; i < particles.Length; i++)
        {
            ref readonly var particle = ref particles[i];
            var place = isLocal ? Vector3.Transform(particle.Position, world) : particle.Position;
            var turn = TurnOf(particle);
            if (isLocal)
                turn = around * turn;
            var (size, colour) = system.LookOf(particle);
            things[i] = new Instance(place, turn, size * scale, Colour.Pack(colour), (particle.Seed & 255) / 255f - 0.5f);
        }
    }

    Quaternion TurnOf(in Particle particle)
    {
        if (facing == ParticleFacing.Flight && particle.Velocity != default)
            return Angles.Look(particle.Velocity);
        var radians = particle.Rotation * SimMath.Radians;
        return radians == default ? Quaternion.Identity : Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }

    private protected override void Draw(SheetPen pen)
    {
        var system = System;
        var particles = system.Particles;
        var picture = sprite?.Pictures[^1];
        var corners = pen.AddQuads(SharedMaterial, picture?.Texture, particles.Length);
        var whole = picture?.Whole ?? new Rect(0, 0, 1, 1);
        bool isLocal = system.Space == ParticleSpace.Local, hasSheet = system.HasSheet;
        float scale = ParticleSystem.ScaleOf(Object) / 2;
        var tint = SharedMaterial.Tint.Parts;
        ref readonly var world = ref Object.LocalToWorld;
        for (int i = 0; i < particles.Length; i++)
        {
            ref readonly var particle = ref particles[i];
            var place = isLocal ? Vector3.Transform(particle.Position, world) : particle.Position;
            var (size, colour) = system.LookOf(particle);
            size *= scale;
            var (right, up) = Axes(pen, particle, place, ref size, isLocal);
            place = facing == ParticleFacing.Ground ? pen.Lift(place) : pen.Lift(place, size.X);
            var part = hasSheet ? ParticleSheet.PartOf(system, particle, whole) : whole;
            corners.Slice(i * 4, 4).WriteQuad(place, right * size.X, up * size.Y, Colour.Pack(colour * tint), part);
        }
    }

    (Vector3 Right, Vector3 Up) Axes(SheetPen pen, in Particle particle, Vector3 place, ref Vector3 size, bool isLocal)
    {
        var (right, up) = facing == ParticleFacing.Ground ? (Vector3.UnitX, Vector3.UnitZ) : (pen.Right, pen.Up);
        if (facing == ParticleFacing.Flight)
        {
            var flight = particle.Velocity + System.DriftAt(particle.Age);
            if (isLocal)
                flight = Vector3.TransformNormal(flight, Object.LocalToWorld);
            float speed = flight.Length();
            if (speed < 0.001f)
                return (right, up);
            size.Y += speed * stretch / 2;
            up = flight / speed;
            return (SimMath.Normalize(SimMath.Cross(up, place - pen.Eye)), up);
        }
        if (particle.Rotation.Z == 0)
            return (right, up);
        var (sin, cos) = MathF.SinCos(particle.Rotation.Z * SimMath.Radians);
        return (right * cos - up * sin, up * cos + right * sin); // clockwise, as headings
    }
}

/// <summary>Chooses the part of a sprite sheet that a particle shows.</summary>
public static class ParticleSheet
{
    /// <summary>The index of the particle's picture, counted along the rows from the upper left.</summary>
    public static int FrameOf(ParticleSystem system, in Particle particle)
    {
        int across = system.TilesAcross, down = system.TilesDown;
        float cycle = particle.StartLifetime / system.Cycles;
        float at = system.Frames.AtShare((particle.StartLifetime - particle.RemainingLifetime) % cycle / cycle);
        if (system.Rows == SheetRows.All)
            return int.Clamp((int)(at * across * down), 0, across * down - 1);
        int row = system.Rows == SheetRows.One ? system.SheetRow : (int)(particle.Seed % (uint)down);
        return int.Clamp((int)(at * across), 0, across - 1) + row * across;
    }

    public static Rect PartOf(ParticleSystem system, in Particle particle, Rect whole)
    {
        int frame = FrameOf(system, particle), across = system.TilesAcross;
        float width = whole.Width / across, height = whole.Height / system.TilesDown;
        return new Rect(whole.X + frame % across * width, whole.Y + frame / across * height, width, height);
    }
}
