using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// An actor's visible model. The actor knows none of its parts: it turns the model, hides it, and asks it for points.
/// </summary>
public sealed partial class Model : ModelBase
{
    /// <summary>The rotation of the node above a turning part, which lets the part turn around its own z axis.</summary>
    public const float ANGULAR_PART_ROTATION_X = 270;

    [Setting] SceneObject?[] mHAngularPart = [];
    [Setting] SceneObject?[] mVAngularPart = [];
    [Setting] SceneObject? mBodyPart;
    [Setting] float mBodySize;
    [Setting] float mColliderSize;
    [Setting] SceneObject[] mMuzzlePoint = [];
    [Setting] SceneObject[] mShownMuzzle = [];
    [Setting] SceneObject? mTagPoint;

    (Renderer, bool)[] mBodyRenderers = [];
    bool mBodyRenderable = true;
    Vector2 mAngle;
    bool mIsTurned; // until then it stands as the template has it
    FxController[] mParticleController = [];
    Material[]? mOwnMaterials;

    public SceneObject? bodyPart => mBodyPart;
    public float bodySize => mBodySize;
    public IReadOnlyList<SceneObject> muzzlePoint => mMuzzlePoint;
    public int muzzlePointCount => mMuzzlePoint.Length;

    /// <summary>The object from which signs hang.</summary>
    public SceneObject tagPoint => mTagPoint ?? Object;

    /// <summary>The point around which the barrels turn up and down.</summary>
    public Vector3 pivot => (mVAngularPart is [{ } part, ..] ? part : Object).Position;

    /// <summary>The width of the body that shots hit; 0 if nothing can hit the model.</summary>
    public float colliderSize { get => mColliderSize; set => mColliderSize = value; }

    public IReadOnlyList<Shadow> shadows { get; private set; } = [];

    public override bool renderable
    {
        get => base.renderable;
        set
        {
            base.renderable = value;
            bodyRenderable = value;
        }
    }

    /// <summary>Whether the body is drawn. Hiding it leaves the effects visible while they fade.</summary>
    public bool bodyRenderable
    {
        get => mBodyRenderable;
        set
        {
            if (mBodyRenderable == value)
                return;
            mBodyRenderable = value;
            Switch(mBodyRenderers, value && renderable);
        }
    }

    /// <summary>Pitch and heading: those of the head and barrels if the model has such parts, else of the whole model.</summary>
    public Vector2 angle
    {
        get => mAngle;
        set
        {
            if (mIsTurned && mAngle == value)
                return;
            (mAngle, mIsTurned) = (value, true);
            if (!isAngular)
                Object.LocalRotation = Angles.Rotation(value.X, value.Y, 0);
            foreach (var part in mHAngularPart)
                part?.LocalRotation = Angles.Rotation(0, 0, value.Y);
            foreach (var part in mVAngularPart)
                part?.LocalRotation = Angles.Rotation(value.X, 0, 0);
        }
    }

    /// <summary>The heading. Setting it resets the pitch of a model that turns as a whole.</summary>
    public float angleH
    {
        get => mAngle.Y;
        set => angle = new Vector2(isAngular ? mAngle.X : 0, value);
    }

    /// <summary>The pitch. Setting it resets the heading of a model that turns as a whole.</summary>
    public float angleV
    {
        get => mAngle.X;
        set => angle = new Vector2(value, isAngular ? mAngle.Y : 0);
    }

    bool isAngular => mHAngularPart.Length + mVAngularPart.Length > 0;

    public Vector3 GetBodyPosition() => (mBodyPart ?? Object).Position;

    public SceneObject? GetMuzzleTM(int index) => (uint)index < mMuzzlePoint.Length ? mMuzzlePoint[index] : null;

    public Vector3 GetMuzzlePoint(int index) => (GetMuzzleTM(index) ?? Object).Position;

    /// <summary>The point where a shot of this muzzle is seen to begin: the mouth of a barrel may lie elsewhere.</summary>
    [OnlyShows]
    public Vector3 GetShownMuzzle(int index) =>
        (uint)index < mShownMuzzle.Length ? mShownMuzzle[index].Position : GetMuzzlePoint(index);

    public Vector3 GetMuzzleDir(int index) => (GetMuzzleTM(index) ?? Object).Forward;

    public void PlayFxAll() => Array.ForEach(mParticleController, static fx => fx.Play());

    public void StopFxAll() => Array.ForEach(mParticleController, static fx => fx.Stop());

    public bool IsFxPlaying() => Array.Exists(mParticleController, static fx => fx.IsPlaying());

    public bool IsFxAlive() => Array.Exists(mParticleController, static fx => fx.IsAlive());

    public void PlayShadowUpdates(Map? map)
    {
        for (int i = 0; i < shadows.Count; i++)
            shadows[i].PlayUpdates(map, this);
    }

    public void StopShadowUpdates()
    {
        for (int i = 0; i < shadows.Count; i++)
            shadows[i].StopUpdates();
    }

    /// <summary>Replaces the material of all meshes until <see cref="ResetMaterial"/>.</summary>
    public void SetMaterial(Func<Material, Material> setter)
    {
        mOwnMaterials ??= [.. mRenderers.Select(entry => entry.Renderer.SharedMaterial)];
        for (int i = 0; i < mRenderers.Length; i++)
        {
            if (mRenderers[i].Renderer is MeshRenderer mesh)
                mesh.SharedMaterial = setter(mOwnMaterials[i]);
        }
    }

    public void ResetMaterial()
    {
        if (mOwnMaterials is not null)
            SetMaterial(static own => own);
    }

    protected override void OnWake()
    {
        if (mBodyPart is not null)
            mBodyRenderers = RenderersOf(mBodyPart);
        base.OnWake();
        InitAnimator();
        mParticleController = [.. Object.GetAllInChildren<FxController>(inactiveToo: true)];
        if (mParticleController.Length == 0)
            mParticleController = [Object.Add<FxController>()];
        shadows = Object.GetAllInChildren<Shadow>(inactiveToo: true);
    }
}
