/*
 * Keeps a flat shadow under a model's body, and turns billboards to a direction. PlayUpdates hands
 * over the map and the model and starts the following; each late frame then lays the shadow below
 * the body and, in fine mode, fades and widens it with height. Lay reads the model unchecked, so
 * it must not run before PlayUpdates has set one. StopUpdates leaves the shadow at its lowest
 * height. The billboard shares no state with the shadow and turns only when SetDir is called.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The shadow on the ground below something that flies or falls: the higher that is, the wider and paler the shadow.
/// </summary>
public sealed class Shadow : Component
{
    public const float distance_range_min = 2, distance_range_max = 20, scale_factor = 2;
    public const float distance_factor = 1 / (distance_range_max - distance_range_min);

    Renderer? mRenderer;
    Material? mMaterial;
    Map? mMap;
    Model? mModel;
    Vector3 mOriginLocalScale;
    float mAlpha = 1;
    bool mIsFine;
    bool mFollows;

    public void PlayUpdates(Map? map, Model model)
    {
        (mMap, mModel, mFollows) = (map, model, true);
        // Read only here, so a changed graphics option takes effect at the next PlayUpdates.
        mIsFine = Stage.HasPicture && Options.Graphic == Options.On;
        if (mIsFine)
        {
            mMaterial ??= mRenderer?.Material;
            // Pretends full opacity, so that SetAlpha(0) passes its threshold and really writes to
            // the material.
            mAlpha = 1;
            SetAlpha(0);
        }
        Lay(ActorFactory.SHADOW_HIGH);
    }

    public void StopUpdates()
    {
        mFollows = false;
        if (mModel is not null)
            Lay(ActorFactory.SHADOW_HIGH);
    }

    protected override void OnWake() => (mRenderer, mOriginLocalScale) = (Object.Get<Renderer>(), Object.LocalScale);

    protected override void OnDisabled() => mFollows = false;

    protected override void OnLateFrame()
    {
        if (!mFollows || !Stage.HasPicture)
            return;
        var body = mModel!.GetBodyPosition();
        float height = 0;
        bool hasGround = mMap.Exists() && mMap.GetHeight(body, out height) && mModel.bodyRenderable;
        // Over ground higher than the body, the shadow stays at the body's height; SHADOW_HIGH is
        // the lower limit in either case.
        float y = MathF.Max(ActorFactory.SHADOW_HIGH, hasGround ? MathF.Min(body.Y, height) : 0);
        Lay(y);
        if (!mIsFine)
        {
            mRenderer?.Enabled = hasGround;
            return;
        }
        // With the body 11 above the shadow, far is (11 - 2) / 18 = 0.5: half opacity and twice
        // the original size.
        float far = SimMath.Clamp01((body.Y - y - distance_range_min) * distance_factor);
        SetAlpha(hasGround ? 1 - far : 0);
        Object.LocalScale = mOriginLocalScale * (1 + scale_factor * far);
    }

    void Lay(float y)
    {
        Object.Position = mModel!.GetBodyPosition() with { Y = y };
        Object.Rotation = Angles.Rotation(90, 0, 270 - mModel.angleH);
    }

    void SetAlpha(float alpha)
    {
        // Compares with the last written value, so slow changes add up until they pass the
        // threshold.
        if (MathF.Abs(alpha - mAlpha) <= 0.01f)
            return;
        mAlpha = alpha;
        mMaterial?.SetFloat(Material.AlphaProperty, alpha);
    }
}

/// <summary>A flat part of a model that is turned to show a direction.</summary>
public sealed class DirectionalBillboard : Component
{
    public enum Type { Facing, Direction, Direction3D }

    [Setting] public Type type;
    [Setting] float mFacingAngle = 45;

    public void SetDir(Vector3 dir)
    {
        // A direction along +X gives 0 degrees around, one along +Z gives -90.
        float around = SimMath.Atan2(-dir.Z, dir.X) * SimMath.Degrees, up = Elevation(dir);
        if (type == Type.Facing)
            Object.LocalRotation = Angles.Rotation(mFacingAngle, 0, up);
        else if (type == Type.Direction)
            Object.LocalRotation = Angles.Rotation(0, around, up);
        else
            Object.Rotation = Angles.Rotation(0, around, up);
    }

    /// <summary>The angle at which the camera looks down on the billboard, in degrees.</summary>
    public float RollBillboardAngle(Vector3 right) => Elevation(Director.cam.ctrl.main.Object.Position - Object.Position);

    static float Elevation(Vector3 dir) => SimMath.Atan2(dir.Y, Math.Distance(dir.X, dir.Z)) * SimMath.Degrees;
}
