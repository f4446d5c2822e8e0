using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The game's camera. It always looks at a point of the ground from a distance: dragging moves the point, pinching changes the
/// distance, and field of view and pitch follow the distance. Each mode keeps its own view.
/// </summary>
public sealed partial class CameraManager
{
    /// <summary>The view of one mode.</summary>
    public sealed class CameraInfo
    {
        /// <summary>The position of the camera, without the effect of shaking.</summary>
        public Vector3 position;

        public Vector3 origin;

        /// <summary>The point of the ground at which the camera looks, and the one towards which it moves.</summary>
        public Vector3 ground, target;

        public float distance, targetDist;
        public CameraProperty prop = null!;

        /// <summary>The area of the target, which must stay in its inner half.</summary>
        public Box limits;
    }

    readonly CameraProperties mCamProps;
    readonly CameraShaker mShaker;
    readonly Action? mOnClick;
    readonly Action<Vector3>? mOnGroundClick;
    readonly CameraInfo mTownInfo = new(), mBattleInfo = new(), mWorldInfo = new();
    CameraInfo? mCurrInfo;
    Vector3 mMoveDelta;
    Vector3 mDirection = Vector3.UnitZ;
    bool mLock;

    public CameraManager(CameraProperties props, Action? onClick, Action<Vector3>? onGroundClick)
    {
        mCamProps = props;
        mOnClick = onClick;
        mOnGroundClick = onGroundClick;
        ctrl = new CameraController(props.cameraMain, props.camera3DUI) { forward = mDirection };
        ui2D = props.camera2DUI;
        ui3D = props.camera3DUI;
        mShaker = new CameraShaker(props.shakeCurve);
    }

    public CameraController ctrl { get; }
    public CameraProperties props => mCamProps;
    public Camera ui2D { get; set; }
    public Camera ui3D { get; set; }

    /// <summary>Whether a scripted camera move is running.</summary>
    public bool translate { get; private set; }

    public CameraInfo? GetCurrInfo() => mCurrInfo;

    /// <summary>Whether the player's input is ignored. Setting it cancels the current press and ends any gliding.</summary>
    public bool camLock
    {
        get => mLock;
        set
        {
            mLock = value;
            mMoveDelta = Vector3.Zero; // or the next scene's view would go on with the throw of this one
            Kernel.input.Release();
        }
    }

    public void SetTownCam(Vector3 origin, float distance, Box limit)
    {
        SetCamInfo(mCamProps.town, mTownInfo, origin, distance, limit);
        SetTownCam();
    }

    public void SetTownCam() => SwitchTo(mTownInfo, picksActors: true);

    public void SetBattleCam(Vector3 origin, float distance, Box limit)
    {
        SetCamInfo(mCamProps.battle, mBattleInfo, origin, distance, limit);
        SwitchTo(mBattleInfo, picksActors: false);
    }

    public void SetWorldCam(Vector3 origin)
    {
        mWorldInfo.ground = mWorldInfo.origin = mWorldInfo.target = origin;
        mWorldInfo.prop = mCamProps.world;
        SetWorldCam();
    }

    /// <summary>Switches to the sea chart, whose camera stands still: the chart itself turns.</summary>
    public void SetWorldCam()
    {
        mCurrInfo = mWorldInfo;
        UpdateCtrl();
        ctrl.raycasterEnable = true;
        camLock = true;
        var prop = mWorldInfo.prop;
        ctrl.forward = Direction(prop.vAngle, prop.hAngle);
        ctrl.fieldOfView = prop.fieldOfView;
        ctrl.viewportRect = prop.viewportRect;
        SetCtrlPosition(mWorldInfo.position = mWorldInfo.target);
    }

    /// <summary>Ends the gliding of a view that was thrown.</summary>
    public void Rest()
    {
        mMoveDelta = Vector3.Zero;
        mCurrInfo?.target = mCurrInfo.ground;
    }

    /// <summary>Places the camera of the current mode at once.</summary>
    public void SetPosition(Vector3 ground, float distance)
    {
        if (mCurrInfo is not { } info)
            return;
        info.ground = info.target = ground;
        info.distance = info.targetDist = distance;
        UpdateCurve(distance, info.prop.hAngle);
        Place(info);
    }

    /// <summary>Moves to a point and a distance; a task for the caller's runner.</summary>
    public IEnumerator Translate(Vector3 ground, float distance, float duration, Curve? curve) =>
        Move(ground, distance, duration, curve);

    /// <summary>Moves to a point, at the distance that the camera has when the move begins.</summary>
    public IEnumerator Translate(Vector3 ground, float duration, Curve? curve) => Move(ground, null, duration, curve);

    public IEnumerator Translate(Vector3 g0, float d0, Vector3 g1, float d1, float duration, Curve? curve)
    {
        SetPosition(g0, d0);
        yield return Translate(g1, d1, duration, curve);
    }

    IEnumerator Move(Vector3 ground, float? wantedDistance, float duration, Curve? curve)
    {
        if (mCurrInfo is not { } info)
        {
            Kernel.input.Release();
            yield break;
        }
        translate = true;
        mMoveDelta = Vector3.Zero; // a view that was still gliding would drift away from where the move ends
        var (from, near) = (info.ground, info.distance);
        float distance = wantedDistance ?? near;
        try
        {
            for (float t = 0; t < 1;)
            {
                t = duration > 0 ? SimMath.Clamp01(t + Stage.Current.Clock.Delta / duration) : 1;
                info.distance = SimMath.Lerp(near, distance, curve?.At(t) ?? t);
                UpdateCurve(info.distance, info.prop.hAngle);
                SetCtrlPosition(SimMath.Lerp(from, ground, t) - mDirection * info.distance);
                yield return null;
            }
        }
        finally
        {
            translate = false; // also when the move is stopped, or the player could never move the camera again
        }
        info.ground = info.target = ground;
        info.distance = info.targetDist = distance;
        UpdateCurve(distance, info.prop.hAngle);
        Place(info);
        Kernel.input.Release();
    }

    /// <summary>Shakes the camera for an impact at a position.</summary>
    public void Shake(Vector3 position)
    {
        if (mCurrInfo is { } info)
            mShaker.Shake(Math.ToVector3YFlat(info.ground), Math.ToVector3YFlat(position), 1);
    }

    public void Shake(float time, float amount) => mShaker.Shake(time, amount);

    /// <summary>Converts a point of the world to the plane of the screen canvas.</summary>
    public Vector3 WorldToUI(Vector3 pos) => ui2D.ScreenToWorldPoint(ctrl.main.WorldToScreenPoint(pos)) with { Z = 0 };

    public void Update(float dt)
    {
        mShaker.Update(dt);
        if (Director.mainProps.testWarDirection
            || Director.tutorial.tutorialUseStepId == TutorialSupervisor.TutorialStep.NewStep0)
        {
            if (mCurrInfo is not null)
                SetCtrlPosition(mCurrInfo.position);
            return;
        }
        if (translate || mLock || mCurrInfo is not { } info)
            return;
        var input = Kernel.input;
        if (input.isClick)
            Click(input.position);
        if (!FindGround(info, input.position - input.deltaPos, out var before))
            return;
        if (input.pinching)
            Zoom(info, input.deltaScroll);
        if (!input.pressed)
            Glide(info, dt);
        else if (!Drag(info, before, input.position))
            return;
        if (input.pinching)
            mMoveDelta = Vector3.Zero; // zooming keeps the ground under the pointer; that is no throw
        Place(info);
    }

    void Click(Vector3 position)
    {
        if (ctrl.GetRayPos(position, out var ground))
            mOnGroundClick?.Invoke(ground);
        mOnClick?.Invoke();
    }

    void Zoom(CameraInfo info, float scroll)
    {
        var prop = info.prop;
        float wanted = info.targetDist - scroll * info.targetDist * mCamProps.zoomDistFactor;
        info.targetDist = Clamp(wanted, prop.minDistance - prop.dampDistance, prop.maxDistance + prop.dampDistance);
        SetDistance(info, info.targetDist);
    }

    /// <summary>
    /// Finds the ground under the pointer. During a zoom, it is the ground for the distance to which the camera will spring back;
    /// otherwise each turn of the wheel at the end of the range would push the view aside.
    /// </summary>
    bool FindGround(CameraInfo info, Vector3 position, out Vector3 ground)
    {
        float shown = info.distance, atRest = Clamp(shown, info.prop.minDistance, info.prop.maxDistance);
        if (!Kernel.input.pinching || shown == atRest)
            return ctrl.GetRayPos(position, out ground);
        SetDistance(info, atRest);
        bool isFound = ctrl.GetRayPos(position, out ground);
        SetDistance(info, shown);
        return isFound;
    }

    void SetDistance(CameraInfo info, float distance)
    {
        info.distance = distance;
        UpdateCurve(distance, info.prop.hAngle);
        Place(info);
    }

    /// <summary>
    /// Moves the view so that the same point of the ground stays under the finger. Returns false if the finger is above the
    /// horizon.
    /// </summary>
    bool Drag(CameraInfo info, Vector3 before, Vector3 position)
    {
        if (!FindGround(info, position, out var now))
            return false;
        mMoveDelta = before - now;
        info.ground = info.target = CheckBoundsLimit(info.limits, info.target, info.target + mMoveDelta);
        return true;
    }

    /// <summary>Lets the view glide on after the finger was lifted, and spring back into its range.</summary>
    void Glide(CameraInfo info, float dt)
    {
        info.targetDist = Clamp(info.targetDist, info.prop.minDistance, info.prop.maxDistance);
        info.distance = MathF.Abs(info.targetDist - info.distance) < 1
            ? info.targetDist
            : SimMath.Lerp(info.distance, info.targetDist, dt * 5);
        UpdateCurve(info.distance, info.prop.hAngle);
        if (mMoveDelta != Vector3.Zero)
        {
            float power = mMoveDelta.Length();
            if (power < mCamProps.movePowerThreshold)
                mMoveDelta = Vector3.Zero;
            else if (power > mCamProps.moveMaxPower)
                mMoveDelta *= mCamProps.moveMaxPower / power;
            mMoveDelta = SimMath.Lerp(mMoveDelta, Vector3.Zero, mCamProps.moveAccelDecrease * dt);
            info.target = CheckBoundsLimit(info.limits, info.target, info.target + mMoveDelta);
        }
        info.ground = SimMath.MoveTowards(info.ground, info.target, dt * 100);
    }

    void SetCamInfo(CameraProperty prop, CameraInfo info, Vector3 origin, float distance, Box limit)
    {
        info.ground = info.origin = info.target = origin;
        info.position = origin - mDirection * distance;
        info.distance = info.targetDist = distance;
        info.limits = limit;
        info.prop = prop;
    }

    void SwitchTo(CameraInfo info, bool picksActors)
    {
        mCurrInfo = info;
        UpdateCtrl();
        ctrl.raycasterEnable = picksActors;
        camLock = false;
        UpdateCurve(info.distance, info.prop.hAngle);
        ctrl.viewportRect = info.prop.viewportRect;
        Place(info);
    }

    void UpdateCtrl()
    {
        if (mCurrInfo is not { } info)
            return;
        ctrl.main.Clear = CameraClear.Sky;
        ctrl.nearClip = info.prop.nearClipPlane;
        ctrl.farClip = info.prop.farClipPlane;
    }

    void UpdateCurve(float distance, float hAngle)
    {
        if (mCamProps.fieldOfViewCurve is { } fieldOfView)
            ctrl.fieldOfView = fieldOfView.Get(distance);
        if (mCamProps.verticalAngleCurve is { } pitch)
            ctrl.forward = mDirection = Direction(pitch.Get(distance), hAngle);
    }

    void Place(CameraInfo info) => SetCtrlPosition(info.position = info.ground - mDirection * info.distance);

    void SetCtrlPosition(Vector3 position) => ctrl.position = position + mShaker.dizzyPos;

    /// <summary>
    /// Keeps a target within the inner half of a box, seen from above. One that a scripted move has taken out of it gets no
    /// further out, but is not pulled back either: the view would jump at the next press, and the click would miss.
    /// </summary>
    static Vector3 CheckBoundsLimit(in Box box, Vector3 from, Vector3 to)
    {
        var half = box.Extents / 2;
        var (low, high) = (Vector3.Min(box.Center - half, from), Vector3.Max(box.Center + half, from));
        return Vector3.Clamp(to, low, high) with { Y = to.Y };
    }

    static float Clamp(float value, float min, float max) => MathF.Max(min, MathF.Min(max, value));

    static Vector3 Direction(float pitch, float yaw) => SimMath.Rotate(Angles.Rotation(pitch, yaw, 0), Vector3.UnitZ);
}

/// <summary>Keeps its object at the main camera's position.</summary>
public sealed class CameraFollower : Component
{
    protected override void OnEachFrame()
    {
        Object.Position = Director.cam.ctrl.position;
        Object.Rotation = Director.cam.ctrl.rotation;
    }
}

/// <summary>
/// Keeps its object on the ground at which the camera looks, facing the same way. Sounds are heard from there, so one on the
/// right of the picture comes from the right.
/// </summary>
public sealed class CameraListener : Component
{
    protected override void OnEachFrame()
    {
        if (Director.cam.GetCurrInfo() is { } info)
            (Object.Position, Object.Rotation) = (info.ground, Angles.Rotation(0, info.prop.hAngle, 0));
    }
}
