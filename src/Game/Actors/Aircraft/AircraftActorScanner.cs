/*
 * Times a scanner's pulses by one clock, mDetectAccTime, which starts below zero on arrival.
 * OnReaching advances it: the first pulse ends at zero, and after that each full tick lifts the
 * fog at the next radius of detectRadiusByTic. BeginPulse sets the rings, animation and sound for
 * the pulse to come, and OnSimulate moves the rings between these changes. After the last radius
 * the scanner destructs itself, and both rings shrink to nothing.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A scanner that comes straight down onto its target point and lifts the fog in widening pulses. One ring shows how far the next
/// pulse will reach, the other one grows until that pulse is due.
/// </summary>
public sealed class AircraftActorScanner : AircraftActor
{
    /// <summary>Seconds of the first, short pulse, and of each change of the guiding ring.</summary>
    public const float time_guideScan = 0.5f;

    public const string
        ScanAniSID = "Scan",
        sound_arrived = "unit_scanner_arrived", sound_scanning = "unit_scanner_loop_laser",
        sound_extend = "unit_scanner_extend", sound_leave = "unit_scanner_leave";

    /// <summary>A ring that grows or shrinks from one radius to another.</summary>
    public sealed class ScanInfo
    {
        /// <summary>
        /// The ring's height as the model has it, read once at construction; StayBelow always
        /// counts from it, so lifts do not add up.
        /// </summary>
        readonly float height;
        float startRadius, targetRadius, elapsedTime, duration;

        public ScanInfo(SceneObject? ring)
        {
            (TM, height) = (ring, ring?.LocalPosition.Y ?? 0);
            Show(0);
        }

        public SceneObject? TM { get; }

        /// <summary>
        /// The right side is read before anything is assigned, so the ring starts from its previous
        /// target, even if it had not got there yet. From 3 to 5 in 2 seconds, it shows 4 after one
        /// second.
        /// </summary>
        public void Change(float radius, float seconds) =>
            (startRadius, targetRadius, elapsedTime, duration) = (targetRadius, radius, 0, seconds);

        public void Update(float dt)
        {
            // A finished ring is left alone, and a duration of 0 never gets to the division.
            if (elapsedTime < duration)
                Show(SimMath.Lerp(startRadius, targetRadius, (elapsedTime += dt) / duration));
        }

        /// <summary>Leaves the ring on the ground while the scanner is displayed above a roof.</summary>
        [OnlyShows]
        public void StayBelow(float lift) => TM?.LocalPosition = TM.LocalPosition with { Y = height - lift };

        /// <summary>
        /// The scale takes the diameter, so a radius of 4 gives 8.
        /// </summary>
        void Show(float radius) => TM?.LocalScale = new Vector3(2 * radius, 1, 2 * radius);
    }

    ScanInfo mScanning = null!, mGuided = null!;
    bool mPreDetecting;
    float mDetectAccTime;
    int mDetectIndex;

    public override float workingRadius => aircraftData.detectRadius;
    /// <summary>
    /// The clock is negative during the first pulse; clamping keeps the amount at 1 until the
    /// pulses proper begin.
    /// </summary>
    public override float lifeTimeAmount => hasLifeTime ? 1 - SimMath.Clamp01(mDetectAccTime / data.lifeTime) : 0;

    float[] pulses => aircraftData.detectRadiusByTic ?? [];
    /// <summary>
    /// Seconds per pulse: a lifeTime of 6 with three radii gives 2, so pulses fall due at 2, 4 and
    /// 6. Only meaningful if there are radii, which EndFirstPulse checks before BeginPulse uses it.
    /// </summary>
    float tick => data.lifeTime / pulses.Length;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        mDetectAccTime = 0;
        // Has to run before the new ScanInfos are made, because they take the ring's present
        // height as their base. There are no old ones in the first life.
        mScanning?.StayBelow(0); // the last life may have ended above a roof
        mGuided?.StayBelow(0);
        (mScanning, mGuided) = (new ScanInfo(model?.GetMuzzleTM(0)), new ScanInfo(model?.GetMuzzleTM(1)));
    }

    protected override Vector3 GenStartPos(Vector3 target) => target with { Y = Constants.MISSILE_CREATE_LINE_POSITION_Y };

    protected override Movements InitMovements(MOVE_TYPE type, Vector3 start, Vector3 target, float speed) =>
        new EaseOutBackMovements(start, target, speed);

    protected override void OnMoving(Vector3 currPos, Vector3 nextPos) { }

    protected override void OnSimulate(float deltaTime)
    {
        base.OnSimulate(deltaTime);
        mScanning.Update(deltaTime);
        mGuided.Update(deltaTime);
    }

    protected override void OnLerp(float delta)
    {
        // The rings hang on the model, so they are lowered by as much as it is raised: with a
        // height of 0.1 and a lift of 2, they go to -1.9.
        mScanning.StayBelow(aside.Y);
        mGuided.StayBelow(aside.Y);
    }

    protected override void OnReached()
    {
        TellReached();
        LogSuccess();
        (mPreDetecting, mDetectAccTime, mDetectIndex) = (true, -time_guideScan, 0);
        ChangeRings(workingRadius, time_guideScan);
        PlaySound(sound_arrived, mScanning.TM);
    }

    protected override void OnReaching(float deltaTime)
    {
        mDetectAccTime += deltaTime;
        if (mPreDetecting)
        {
            if (mDetectAccTime >= 0)
                EndFirstPulse();
            // Time beyond zero stays on the clock and counts towards the first tick.
            return;
        }
        // The last pulse only raises the index to the end; the scanner leaves on the following
        // call.
        if (mDetectIndex >= pulses.Length)
        {
            DestructSelf();
            return;
        }
        int passed = mDetectIndex;
        // A long step may pass several ticks at once. Only the last one passed then lifts the fog,
        // and the index still keeps up with the clock.
        while (mDetectIndex < pulses.Length && mDetectAccTime >= tick * (mDetectIndex + 1))
            mDetectIndex++;
        if (mDetectIndex == passed)
            return;
        LookAround(pulses[mDetectIndex - 1]);
        if (mDetectIndex < pulses.Length)
            BeginPulse();
    }

    protected override void OnDestructed(bool bySelf)
    {
        // BeginPulse may have changed the speed to fit the tick, and the departure should not play
        // at that pace.
        model?.aniSpeed = 1;
        base.OnDestructed(bySelf);
        ChangeRings(0, time_guideScan);
        PlaySound(sound_leave, mScanning.TM);
    }

    protected override void OnTerminate()
    {
        base.OnTerminate();
        Dispose();
    }

    void EndFirstPulse()
    {
        mPreDetecting = false;
        LookAround(workingRadius);
        // With one radius or none, the first pulse at workingRadius is the only one.
        if (pulses.Length <= 1)
        {
            DestructSelf();
            return;
        }
        BeginPulse();
        PlaySound(sound_scanning, mScanning.TM, forced: true);
    }

    void BeginPulse()
    {
        // Stretches a one-second animation over the whole tick: a tick of 2 gives speed 0.5.
        model?.aniSpeed = tick > 0 ? 1 / tick : 1;
        model?.SetAniTrigger(ScanAniSID);
        ChangeRings(pulses[mDetectIndex], tick);
        PlaySound(sound_extend, mGuided.TM);
    }

    void ChangeRings(float radius, float scanSeconds)
    {
        // The guiding ring goes to the new radius in half a second and waits there, while the
        // scanning ring takes scanSeconds and so arrives when the pulse is due.
        mGuided.Change(radius, time_guideScan);
        mScanning.Change(radius, scanSeconds);
    }
}
