/*
 * Fire draws the random values of a flight and puts the icon at its start. Each frame then moves
 * it along a curve to the target's current position, so a moving target is still hit. On arrival
 * the particles stop and the callback runs once; the late frame despawns the icon when the last
 * particle is gone.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// One icon on its way to a counter. After its arrival it stays there until its particles have died, then returns to its pool.
/// </summary>
public sealed class ResObject : Component
{
    // Ranges from which each flight gets its random values.
    [Setting] Vector2 scale = new(0.5f, 0.8f);
    [Setting] Vector2 angle = new(0, 180);
    [Setting] Vector2 angleSpeed = new(-4, 4);
    [Setting] Vector2 moveSpeed = new(0.9f, 1.1f);
    [Setting] ParticleSystem[] mParticleSystems = [];

    SceneObject? mTargetTM;
    OrvoC.CoordSpace mSpace;
    Vector3 mStartPos, mDelta1;
    float mAngle, mAngleSpeed, mMoveSpeed, mAccTime;
    string mEndAudio = "";
    int mTypeIndex;
    Action<int, string>? mReachedAction;
    bool mReached;

    protected override void OnWake()
    {
        if (mParticleSystems.Length == 0)
            mParticleSystems = [.. Object.GetAllInChildren<ParticleSystem>()];
    }

    public void Fire(
        OrvoC.CoordSpace space, Vector3 startPos, SceneObject targetTM, string startAudio, string endAudio, int typeIndex,
        Action<int, string>? onreached)
    {
        var chance = GameContext.Of<RandomSource>();
        (mSpace, mStartPos, mTargetTM, mEndAudio) = (space, startPos, targetTM, endAudio);
        (mTypeIndex, mReachedAction, mAccTime, mReached) = (typeIndex, onreached, 0, false);
        float size = Draw(scale);
        (mAngle, mAngleSpeed, mMoveSpeed) = (Draw(angle), Draw(angleSpeed), Draw(moveSpeed));
        Object.LocalScale = new Vector3(size, size, 1);
        // Needs the space, start and angle set above; the curve's offset below is measured from
        // this position.
        Place(GetStartPos());
        Director.audio.Play(startAudio, Object);
        var scatter = chance.InSphere() with { Z = 0 } * 2 * Director.pixelPerUnit;
        // The curve's control point, relative to the start so that it moves along with it. A
        // target 800 to the right puts it 100 to the right, plus the scatter.
        mDelta1 = (targetTM.Position - Object.Position) / 8 + scatter;

        float Draw(Vector2 range) => chance.Range(range.X, range.Y);
    }

    /// <summary>
    /// The start of the flight on the canvas. A start in the world is converted anew, so it follows the camera.
    /// </summary>
    public Vector3 GetStartPos() => mSpace == OrvoC.CoordSpace.UI ? mStartPos : Director.cam.WorldToUI(mStartPos);

    public void StopFx()
    {
        foreach (var particles in mParticleSystems)
            particles.Stop();
    }

    /// <summary>
    /// True at once for an icon without particles, which then despawns in the frame of its arrival.
    /// </summary>
    public bool IsStopFx() => !Array.Exists(mParticleSystems, static particles => particles.IsAlive);

    protected override void OnEachFrame()
    {
        // Idle before Fire, and after arrival while the particles fade.
        if (mReached || mTargetTM is null)
            return;
        float duration = Constants.RESOURCE_FX_MOVE_DURATION;
        // The cap makes the last step land exactly on the target. A drawn speed of 1.1 shortens
        // the flight to about 91% of the duration.
        mAccTime = float.Min(duration, mAccTime + Stage.Clock.Delta * mMoveSpeed);
        // At a speed of 4, a Delta of 0.02 turns the icon by 8.
        mAngle += Stage.Clock.Delta * mAngleSpeed * 100;
        var start = GetStartPos();
        Place(Math.Bezier(mAccTime / duration, start, start + mDelta1, mTargetTM.Position));
        if (mAccTime < duration)
            return;
        StopFx();
        mReached = true;
        mReachedAction?.Invoke(mTypeIndex, mEndAudio);
    }

    protected override void OnLateFrame()
    {
        if (!mReached || !IsStopFx())
            return;
        (mReached, mTargetTM, mReachedAction) = (false, null, null);
        // The state is cleared first, so the pooled icon holds on to neither target nor callback
        // and stays idle until the next Fire.
        this.Despawn();
    }

    void Place(Vector3 position)
    {
        Object.Position = position with { Z = 0 };
        Object.LocalEulerAngles = new Vector3(0, 0, mAngle);
    }
}
