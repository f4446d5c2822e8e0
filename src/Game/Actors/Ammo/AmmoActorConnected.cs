using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A beam from a muzzle to a target. It is only visual: the actor that creates it deals the damage and ends it.
/// </summary>
public sealed class AmmoActorConnected : AmmoActor
{
    /// <summary>Seconds in which the beam fades, and their inverse.</summary>
    public const float disappear_speed = 0.5f, inv_disappear = 1 / disappear_speed;

    LineRenderer? mLineRenderer;
    FSMActor mLauncher = null!;
    ActorRef? mTargetRef;
    bool mFlatHeight;
    float mAlpha;
    AudioObject? mAudioObj;

    public FSMActor? target => (FSMActor?)mTargetRef?.actor;

    /// <param name="launcher">The actor from whose muzzle the beam comes.</param>
    /// <param name="to">The actor that the beam hits.</param>
    /// <param name="flatHeight">Whether the beam stays at the muzzle's height.</param>
    public void Play(FSMActor launcher, FSMActor to, bool flatHeight)
    {
        (mLauncher, mTargetRef, mFlatHeight) = (launcher, to.actRef, flatHeight);
        Play(launcher.curMap);
        UpdateLine();
        mAudioObj = PlaySound(ammoData.fireSound, model?.GetMuzzleTM(0));
    }

    protected override void OnInitModel()
    {
        mLineRenderer = Object.GetInChildren<LineRenderer>();
        SetAlpha(1);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        mTargetRef = null;
        mLineRenderer?.SetPoints([position, position]);
    }

    /// <summary>Updates the beam, whose ends follow the displayed actors and not the simulated ones.</summary>
    protected override void OnLerp(float delta) => UpdateLine();

    protected override void OnSimulate(float deltaTime)
    {
        if (isAlive && target is not null)
            return;
        SetAlpha(model is { autoDestructActorByFx: true } ? MathF.Max(0, mAlpha - deltaTime * inv_disappear) : 0);
        if (isAlive) // its target is gone, but whoever drew it still holds it
            Silence();
        else if (mAlpha == 0)
            Dispose();
    }

    protected override void OnDestructed(bool bySelf)
    {
        mTargetRef = null;
        Silence();
    }

    protected override void OnTerminate() => DestructSelf();

    void Silence()
    {
        model?.StopFxAll();
        mAudioObj?.Stop();
        mAudioObj = null;
    }

    void SetAlpha(float alpha)
    {
        mAlpha = alpha;
        mLineRenderer?.StartColour = mLineRenderer.EndColour = Colour.White.WithAlpha(alpha);
    }

    void UpdateLine()
    {
        if (!Stage.HasPicture || target?.model is not { } body || mLauncher.model is not { } source)
            return;
        Vector3 start = source.GetMuzzlePoint(mLauncher.currentMuzzleIndex), end = body.GetBodyPosition();
        if (mFlatHeight)
            end.Y = start.Y;
        if (target.modelSize < SimMath.Distance(start, end))
            end = SimMath.MoveTowards(end, start, target.modelSize);
        mLineRenderer?.SetPoints([start, end]);
        model?.GetMuzzleTM(0)?.Position = end;
    }
}
