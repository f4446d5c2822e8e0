using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// An actor's position and rotation. The displayed pose lags a little behind the simulated one. A step that needs a point of the
/// model moves the model to the simulated pose, and the next frame restores the displayed one.
/// </summary>
public partial class Actor
{
    Vector3 mPosition;
    Vector2 mAngle;
    bool mFixMove, mFixRot; // the scene has not caught up yet
    Vector3? mShownPosition;
    Vector2? mShownAngle;
    Vector3 mAside;
    float mTilt;

    public SceneObject TM => Object;

    public Vector3 position
    {
        get => mPosition;
        set => (mPosition, mFixMove) = (value, true);
    }

    /// <summary>
    /// The offset from its position at which the actor is displayed, so that no two soldiers stand inside one another, and no
    /// aircraft flies through a building.
    /// </summary>
    [OnlyShows]
    public Vector3 aside
    {
        get => mAside;
        set
        {
            if (mAside != value)
                (mAside, mFixMove) = (value, true);
        }
    }

    /// <summary>The degrees by which the displayed pitch differs from the simulated one.</summary>
    [OnlyShows]
    protected float tilt
    {
        get => mTilt;
        set
        {
            if (mTilt != value)
                (mTilt, mFixRot) = (value, true);
        }
    }

    /// <summary>Where the actor and its effects are to be displayed after the current step.</summary>
    [OnlyShows]
    public Vector3 shownPosition => mPosition + mAside;

    /// <summary>Pitch and heading, in degrees.</summary>
    public Vector2 angle
    {
        get => mAngle;
        set => (mAngle, mFixRot) = (value, true);
    }

    public float angleV
    {
        get => mAngle.X;
        set => angle = mAngle with { X = value };
    }

    public float angleH
    {
        get => mAngle.Y;
        set => angle = mAngle with { Y = value };
    }

    /// <summary>The actor's radius for ranges and hits.</summary>
    public float bodySize { get; protected set; }

    /// <summary>The point of the actor that others aim at.</summary>
    public Vector3 bodyPos => mModel?.bodyPart is null ? mPosition : posedModel!.GetBodyPosition();

    /// <summary>The model in its simulated pose, for a step that needs one of its points.</summary>
    protected Model? posedModel
    {
        get
        {
            if (isShownElsewhere)
                TakePosition(mPosition);
            if ((mFixRot || mTilt != 0) && mModel is not null)
            {
                mShownAngle ??= mModel.angle;
                mModel.angle = mAngle;
            }
            mPacer.Pose();
            return mModel;
        }
    }

    /// <summary>The model as it is displayed at present.</summary>
    [OnlyShows]
    protected Model? shownModel
    {
        get
        {
            PutShownPoseBack();
            return mModel;
        }
    }

    public static Vector3 MoveTowards(Vector3 p0, Vector3 p1, float delta) => SimMath.Lerp(p0, p1, delta);

    public static Vector2 RotTowards(Vector2 a0, Vector2 a1, float delta) =>
        new(Angles.Lerp(a0.X, a1.X, delta), Angles.Lerp(a0.Y, a1.Y, delta));

    /// <summary>Moves the displayed pose towards the simulated one.</summary>
    /// <param name="update">Whether to interpolate; otherwise the displayed pose jumps to the simulated one.</param>
    /// <param name="delta">The share of the remaining way that the displayed pose moves.</param>
    public void Lerp(bool update, float delta)
    {
        if (actRef.isDestroyed)
            return;
        PutShownPoseBack();
        if (!update)
        {
            ShowPosition();
            ShowAngle();
        }
        if (mFixMove)
            Show(MoveTowards(Object.Position, shownPosition, delta));
        if (mFixRot && mModel is not null)
            mModel.angle = RotTowards(mModel.angle, shownAngle, delta);
        OnLerp(delta);
    }

    /// <summary>Shows the actor at its simulated position at once.</summary>
    public virtual void ApplyPosition() => ShowPosition();

    public virtual void ApplyRotation() => ShowAngle();

    /// <summary>Moves the actor at once, without interpolation.</summary>
    public void Place(Vector3 at)
    {
        position = at;
        ApplyPosition();
    }

    protected virtual void OnLerp(float delta) { }

    /// <summary>Turns the actor to look along a direction.</summary>
    protected void Face(Vector3 direction) => angle = Math.AngleVH(Vector3.UnitZ, direction);

    protected void TurnTowards(Vector3 point) => angleH = Math.AngleFromForward(point - mPosition);

    /// <summary>Lets the display lag behind a movement of the model's clip as it does behind the actor's own.</summary>
    [OnlyShows]
    protected void LagBehind(Vector3 clipStep)
    {
        mShownPosition = (mShownPosition ?? Object.Position) - clipStep;
        mFixMove = true;
    }

    void InitPlacement()
    {
        (mShownPosition, mShownAngle, mFixMove, mFixRot, mAside, mTilt) = (null, null, false, false, default, 0);
        (mPosition, mAngle) = (Object.Position, default); // nothing of an earlier life may count in a battle
    }

    void ShowPosition()
    {
        if (mFixMove)
            Show(shownPosition);
        (mFixMove, mShownPosition) = (false, null);
    }

    void ShowAngle()
    {
        if (mFixRot && mModel is not null)
            mModel.angle = shownAngle;
        (mFixRot, mShownAngle) = (false, null);
    }

    void Show(Vector3 at)
    {
        if (Object.Position != at)
            Object.Position = at;
    }

    Vector2 shownAngle => mAngle with { X = mAngle.X + mTilt };

    bool isShownElsewhere => mFixMove || mAside != default;

    /// <summary>Moves the model until the next frame, which puts it back.</summary>
    void TakePosition(Vector3 at)
    {
        mShownPosition ??= Object.Position;
        Show(at);
    }

    void PutShownPoseBack()
    {
        if (mShownPosition is { } at)
            Show(at);
        if (mShownAngle is { } turned)
            mModel!.angle = turned;
        (mShownPosition, mShownAngle) = (null, null);
    }
}
