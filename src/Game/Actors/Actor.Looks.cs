using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// An actor's model, effects and sounds. None of them is created without a picture, as when the server checks a battle.
/// </summary>
public partial class Actor
{
    public delegate void RenderHandler(Actor actor);

    Model? mModel;
    bool mRenderIsDirty = true;
    bool mVisible = true;
    bool mCovered;

    public event RenderHandler? onChangeRender;

    public Model? model
    {
        get => mModel;
        set
        {
            mModel = value;
            modelSize = (value?.colliderSize ?? 0) * 0.5f;
            OnModelChanged();
        }
    }

    public ModelAddColorFunction? modelColorFn { get; set; }

    /// <summary>The distance from the actor's middle at which shots meet it.</summary>
    public float modelSize { get; private set; }

    public virtual Vector3 anchorPos => (mModel?.tagPoint ?? Object).Position;

    /// <summary>Whether the actor is drawn.</summary>
    public bool isRendered { get; private set; }

    public bool visible
    {
        get => mVisible;
        set
        {
            mVisible = value;
            SetRenderIsDirty();
        }
    }

    /// <summary>Whether the actor stands in the fog.</summary>
    public bool covered
    {
        get => mCovered;
        set
        {
            if (mCovered == value)
                return;
            mCovered = value;
            SetRenderIsDirty();
            OnChangeCover(value);
        }
    }

    public bool uncovered => !mCovered;

    /// <summary>Whether fog hides the actor. It hides only enemies.</summary>
    protected virtual bool isHiddenByFog => mCovered && enemy;

    /// <summary>Random numbers for purely visual choices. The simulation must not use them.</summary>
    [OnlyShows]
    protected static RandomSource whim => GameContext.Of<RandomSource>();

    /// <summary>Whether the model's effects must still fade before the actor is disposed of.</summary>
    protected bool waitsForFx => mModel is { autoDestructActorByFx: true } && mModel.IsFxAlive();

    /// <summary>Marks the display as out of date, so that the next step refreshes it.</summary>
    public void SetRenderIsDirty()
    {
        isRendered = mVisible && !isHiddenByFog;
        mRenderIsDirty = true;
    }

    public void SetRenderIsDirtyImmediately()
    {
        SetRenderIsDirty();
        UpdateRender();
    }

    protected virtual void UpdateRender()
    {
        mModel?.renderable = isRendered;
        onChangeRender?.Invoke(this);
    }

    protected virtual void OnModelChanged() { }

    protected virtual void OnChangeCover(bool cover) { }

    /// <summary>Hides the body and lets the effects fade out. An actor without such effects is disposed of at once.</summary>
    protected void PutOut()
    {
        mModel?.bodyRenderable = false;
        if (mModel is { autoDestructActorByFx: true })
            mModel.StopFxAll();
        else
            Dispose();
    }

    protected internal FxObject? PlayFx(string? name, Vector3 at) =>
        Stage.HasPicture && !string.IsNullOrEmpty(name) ? Director.fx.Play(name, at) : null;

    protected internal AudioObject? PlaySound(string? key, SceneObject? on, bool forced = false) =>
        Stage.HasPicture && !string.IsNullOrEmpty(key) && on is not null ? Director.audio.Play(key, on, forced) : null;

    protected void PlaySound(string? key, Vector3 at)
    {
        if (Stage.HasPicture && !string.IsNullOrEmpty(key))
            Director.audio.Play(key, at);
    }

    /// <summary>Preloads the actor's sounds, so that playing them does not stall a frame.</summary>
    protected void PrepareSounds(params ReadOnlySpan<string?> keys)
    {
        if (Stage.HasPicture)
            Director.audio.Prepare(Object, keys);
    }

    protected void ShakeCamera(Vector3 at)
    {
        if (Stage.HasPicture)
            Director.cam.Shake(at);
    }

    void InitModel()
    {
        if (mModel is null)
            model = Object.GetInChildren<Model>();
        modelColorFn = Object.GetInChildren<ModelAddColorFunction>();
        mModel?.ResetAnimator();
        mModel?.PlayAnimator(); // its last life may have ended in a stun
        OnInitModel();
    }
}
