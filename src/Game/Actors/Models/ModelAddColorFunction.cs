using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Tints a model: red for a hit, white for a selection. It is only visual, so it runs on frame time.</summary>
[OnlyShows]
public sealed class ModelAddColorFunction : Component
{
    public const string ADD_COLOR_PROPERTY = Material.AddColourProperty;
    public const float HALF_PI = MathF.PI / 2;
    public static readonly Colour BLINK_COLOR = Colour.White, Hit_COLOR = new(1, 0, 0);

    static readonly Colour WarningColour = new(0.85f, 0, 0, 0.88f);

    /// <summary>The material of the meshes that are tinted; without one, that of the first solid mesh.</summary>
    [Setting] public Material? sharedMaterial;

    MeshRenderer[] mRenderers = [];
    SceneTask? mRoutine;
    bool mActivate;
    bool mLooping;
    float mDuration;
    float mAddTime;
    Colour mTarget;

    /// <summary>Whether to show a steady red instead of the blink, for as long as the blink runs.</summary>
    public bool isWarning { get; set; }

    public void PlayHit(float duration) => Play(Hit_COLOR, false, duration);

    public void PlayBlink(bool loop, float duration) => Play(BLINK_COLOR, loop, duration);

    /// <summary>Lets the model come out of a battle's clouds: first it has their colour, then its own.</summary>
    public void PlayUnveiling(float duration)
    {
        if (IsOn && Stage.HasPicture)
            StartTask(Unveil(duration));
    }

    public void Stop() => mActivate = false;

    /// <summary>Advances the tint by this frame, and returns whether it is still running.</summary>
    public bool IsWorking()
    {
        mAddTime += Stage.Clock.Delta;
        return mActivate && (mLooping || mAddTime < mDuration);
    }

    /// <summary>
    /// Sets the tint on each mesh and not on the material, so that models of a kind are still drawn in one batch.
    /// </summary>
    public void SetAddMaterialColor(Colour color)
    {
        foreach (var renderer in mRenderers)
            renderer.AddColour = color;
    }

    /// <summary>Shows the model in another material until the next tint is over.</summary>
    public void SetSharedMaterial(Material material)
    {
        foreach (var renderer in mRenderers)
            renderer.SharedMaterial = material;
    }

    public void ResetMaterial()
    {
        SetAddMaterialColor(Colour.Clear);
        if (sharedMaterial is not null)
            SetSharedMaterial(sharedMaterial);
    }

    protected override void OnWake()
    {
        var meshes = Object.GetAllInChildren<MeshRenderer>(inactiveToo: true);
        sharedMaterial ??= meshes.Find(mesh => mesh.SharedMaterial.Surface == Surface.Solid)?.SharedMaterial;
        mRenderers = [.. meshes.Where(mesh => mesh.SharedMaterial == sharedMaterial)];
    }

    protected override void OnEnabled()
    {
        ResetMaterial();
        SetVeil(Colour.Clear);
    }

    protected override void OnDisabled()
    {
        mRoutine?.Stop();
        (mRoutine, mActivate, mLooping, isWarning) = (null, false, false, false);
    }

    void Play(Colour colour, bool loop, float duration)
    {
        if (!IsOn || !Stage.HasPicture && !loop)
            return;
        (mTarget, mLooping, mDuration, mAddTime, mActivate) = (colour, loop, duration, 0, true);
        if (mRoutine is not null)
            return;
        var routine = StartTask(UpdateBlink());
        mRoutine = mActivate ? routine : null;
    }

    IEnumerator Unveil(float duration)
    {
        var mood = Stage.Parts.Get<ScenePicture>().Mood;
        var cloud = Colour.Lerp(mood.CloudShade, mood.Cloud, 0.6f);
        for (float time = 0; time < duration; time += Stage.Clock.Delta)
        {
            SetVeil(cloud.WithAlpha(1 - time / duration));
            yield return null;
        }
        SetVeil(Colour.Clear);
    }

    void SetVeil(Colour colour)
    {
        foreach (var renderer in mRenderers)
            renderer.Veil = colour;
    }

    IEnumerator UpdateBlink()
    {
        while (IsWorking())
        {
            float strength = (SimMath.Cos(mAddTime / mDuration * HALF_PI) + 1) * 0.25f;
            SetAddMaterialColor(isWarning ? WarningColour : mTarget.WithAlpha(strength));
            yield return null;
        }
        (mRoutine, mActivate) = (null, false);
        ResetMaterial();
    }
}

/// <summary>The methods that a model's animation events can call.</summary>
public sealed class ModelDirectionalFunction : Component
{
    [ClipEvent]
    public void CameraShake(float factor)
    {
        if (Stage.HasPicture)
            Director.cam.Shake(factor, factor);
    }

    [ClipEvent]
    public void PlayAudio(string key)
    {
        if (Stage.HasPicture)
            Director.audio.Play(key, Object.Position);
    }
}
