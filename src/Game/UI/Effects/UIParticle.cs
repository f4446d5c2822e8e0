using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

public enum UiParticleRenderMode { Billboard, StreachedBillboard }

/// <summary>
/// Draws the particle system on its object as a part of the interface: in its order and inside its masks. The system's own
/// renderer only supplies the image.
/// </summary>
public sealed class UIParticle : Graphic
{
    [Setting("renderMode")] UiParticleRenderMode m_RenderMode;

    /// <summary>How much longer a stretched particle is for each unit a second of its speed.</summary>
    [Setting("stretchedSpeedScale")] float m_StretchedSpeedScale = 1;

    [Setting("stretchedLenghScale")] float m_StretchedLenghScale = 1;
    [Setting("ignoreTimescale")] bool m_IgnoreTimescale;
    ParticleSystem? m_ParticleSystem;
    ParticleRenderer? m_ParticleSystemRenderer;
    int mDrawn;
    Pacer? mOwnPace;

    public UIParticle() => IsTarget = false;

    public ParticleSystem? ParticleSystem
    {
        get => m_ParticleSystem;
        set
        {
            if (SetPropertyUtility.SetClass(ref m_ParticleSystem, value))
                MarkChanged();
        }
    }

    public UiParticleRenderMode RenderMode
    {
        get => m_RenderMode;
        set
        {
            if (SetPropertyUtility.SetStruct(ref m_RenderMode, value))
                MarkChanged();
        }
    }

    SpritePicture? Picture => m_ParticleSystemRenderer?.Sprite?.Pictures[^1];

    protected override Texture? MainTexture => Picture?.Texture;

    /// <summary>The area that the particles can reach. It is larger than the element's rectangle, which they leave.</summary>
    protected override Rect Reach => new(-4096, -4096, 8192, 8192);

    protected override void OnWake()
    {
        ParticleSystem = Object.Get<ParticleSystem>();
        m_ParticleSystemRenderer = Object.Get<ParticleRenderer>();
        if (m_ParticleSystemRenderer is { Facing: ParticleFacing.Flight })
            RenderMode = UiParticleRenderMode.StreachedBillboard;
        m_ParticleSystemRenderer?.Enabled = false;
        if (m_IgnoreTimescale)
            mOwnPace = Object.Get<Pacer>() ?? Object.Add<Pacer>();
    }

    protected override void OnLateFrame()
    {
        mOwnPace?.Advance(Stage.Clock.RealDelta);
        if (m_ParticleSystem?.Count > 0 || mDrawn > 0)
            MarkChanged();
    }

    protected override void Fill(UIMesh mesh)
    {
        if (m_ParticleSystem is not { } system)
        {
            mesh.AddQuad(Rect.Rect, Colour);
            return;
        }
        mDrawn = system.Count;
        Span<UIVertex> quad = stackalloc UIVertex[4];
        foreach (ref var particle in system.Particles)
        {
            DrawParticleBillboard(particle, quad);
            mesh.AddQuad(quad, hasTexture: Picture is not null);
        }
    }

    /// <summary>Writes a particle's corners: lower left, upper left, upper right, lower right.</summary>
    public void DrawParticleBillboard(in Particle particle, Span<UIVertex> quad)
    {
        var system = m_ParticleSystem!;
        var place = system.Space == ParticleSpace.World ? Object.ToLocal(particle.Position) : particle.Position;
        var (size, turn) = (system.SizeOf(particle), particle.Rotation);
        if (m_RenderMode == UiParticleRenderMode.StreachedBillboard)
        {
            var velocity = particle.Velocity + system.DriftAt(particle.Age);
            size.Y = size.Y * m_StretchedLenghScale + m_StretchedSpeedScale * velocity.Length();
            turn = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(-velocity.X, velocity.Y)));
        }
        var rotation = Angles.Rotation(turn);
        var whole = Picture?.Whole ?? new Rect(0, 0, 1, 1);
        var part = system.HasSheet ? ParticleSheet.PartOf(system, particle, whole) : whole;
        for (int i = 0; i < 4; i++)
        {
            bool isRight = i >= 2, isTop = i is 1 or 2;
            var corner = new Vector3(isRight ? size.X : -size.X, isTop ? size.Y : -size.Y, 0) / 2;
            quad[i] = new UIVertex
            {
                Position = (place + SimMath.Rotate(rotation, corner)) with { Z = 0 },
                Colour = system.ColourOf(particle) * Colour,
                Uv0 = new Vector2(isRight ? part.Right : part.X, isTop ? part.Y : part.Top), // pictures count downwards
            };
        }
    }
}

/// <summary>Starts and stops particle systems by their number, for motions and buttons.</summary>
public sealed class UIParticlePlayer : Component
{
    [Setting] List<ParticleSystem> _systems = [];

    [ClipEvent]
    public void Play(int index) => At(index)?.Play();

    [ClipEvent]
    public void Stop(int index) => At(index)?.Stop();

    ParticleSystem? At(int index) => (uint)index < (uint)_systems.Count ? _systems[index] : null;
}
