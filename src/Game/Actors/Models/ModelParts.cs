using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Animates a texture by showing its cells one after the other, row by row.</summary>
public sealed class TexOffsetAnimation : Component, IAdvancing
{
    [Setting] public Renderer? aniRenderer;
    [Setting] public bool offsetAni;

    /// <summary>Whether the animation runs backwards after its end, instead of starting over.</summary>
    [Setting] public bool pingpong;

    /// <summary>Seconds for which one cell shows.</summary>
    [Setting] public float animationSpeed;

    /// <summary>The number of columns and rows of cells.</summary>
    [Setting] public Vector2 animationCount = Vector2.One;

    Material? mAniMaterial;
    float mAniTime;

    public float aniScale { get; set; } = 1;
    public int aniIndex { get; set; }

    public void Advance(float seconds)
    {
        if (!offsetAni || animationSpeed == 0 || mAniMaterial is null)
            return;
        mAniTime += Pacer is null ? seconds * aniScale : seconds;
        if (mAniTime <= animationSpeed)
            return;
        mAniTime %= animationSpeed;
        int columns = int.Max(1, (int)animationCount.X), frames = int.Max(1, (int)(animationCount.X * animationCount.Y));
        aniIndex = (aniIndex + 1) % (pingpong ? 2 * frames : frames);
        int cell = aniIndex < frames ? aniIndex : 2 * frames - 1 - aniIndex;
        mAniMaterial.TextureOffset = mAniMaterial.TextureScale * new Vector2(cell % columns, cell / columns);
    }

    protected override void OnWake()
    {
        mAniMaterial = aniRenderer?.Material;
        mAniMaterial?.TextureScale = Vector2.One / animationCount;
    }
}

/// <summary>The light of a lighthouse. It is off at the first level, and reaches further with each later one.</summary>
public sealed class LampLight : Component
{
    const float LeastReach = 0.4f, ReachPerLevel = 0.06f;

    public void SetLevel(int level)
    {
        Object.LocalScale = new Vector3(LeastReach + ReachPerLevel * level);
        Object.SetActive(level > 1);
    }
}

/// <summary>Rotates a model that a page shows.</summary>
[OnlyShows]
public sealed class AutoRotate : Component
{
    public const float rotateSpeed = 30;

    bool mRotate;

    public void SetRotate(bool rot) => mRotate = rot;

    protected override void OnLateFrame()
    {
        if (mRotate)
            Object.LocalRotation = SimMath.Multiply(Object.LocalRotation, Angles.Rotation(0, rotateSpeed * Stage.Clock.Delta, 0));
    }
}

/// <summary>The particles of a walker's footsteps.</summary>
public sealed class FootStepController : Component
{
    public ParticleSystem[] particleSystems => field ??= [.. Object.GetAllInChildren<ParticleSystem>(inactiveToo: true)];

    public void Play() => Array.ForEach(particleSystems, static system => system.Play());

    public void Stop() => Array.ForEach(particleSystems, static system => system.Stop());

    public void SetAngle(float angle)
    {
        foreach (var system in particleSystems)
            system.StartRotation = angle * SimMath.Radians;
    }
}

/// <summary>The muzzle points of a launcher.</summary>
public sealed class LauncherObject : Component
{
    [Setting] SceneObject[] mFirePoint = [];

    public IReadOnlyList<SceneObject> firePoint => mFirePoint;
    public int firePointCount => mFirePoint.Length;

    public Vector3 GetMuzzlePoint(int index) => ((uint)index < mFirePoint.Length ? mFirePoint[index] : Object).Position;
}
