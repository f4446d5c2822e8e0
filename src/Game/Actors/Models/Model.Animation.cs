using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The model's animations. An actor controls them by the names of parameters, any of which a model may lack.</summary>
public sealed partial class Model
{
    public delegate void CallActionEvent(string action);

    /// <summary>Sits on the animator's object and receives the events of its clips.</summary>
    public sealed class AnimatorActionEventDelegate : Component
    {
        public Action<string>? listener;

        [ClipEvent]
        public void CallAction(string action) => listener?.Invoke(action);
    }

    /// <summary>Tracks the animation state that a trigger leads to.</summary>
    public sealed class AniRequest(Animator animator, string trigger)
    {
        int mAniStateHash = animator.State().Hash;
        bool mCheckStateComplete = trigger.Length == 0;

        /// <summary>Returns true until that state was reached and has ended or was left.</summary>
        public bool Update(float delta)
        {
            var now = animator.State();
            if (!mCheckStateComplete)
            {
                if (now.Hash == mAniStateHash)
                    return true;
                (mAniStateHash, mCheckStateComplete) = (now.Hash, true);
            }
            return now.Time < 1 && now.Hash == mAniStateHash;
        }
    }

    float mOriginalAniSpeed = 1;
    float mAniSpeed = 1;
    float mTimeScale = 1;

    /// <summary>Raised by a clip's event that the actor waits for, such as the moment of a shot.</summary>
    public event CallActionEvent? onCallAction;

    public Animator? animator { get; private set; }

    public float aniSpeed
    {
        get => mAniSpeed;
        set
        {
            mAniSpeed = value;
            PlayAnimator();
        }
    }

    public void OnCallAction(string action) => onCallAction?.Invoke(action);

    public void RemoveAllCallActions() => onCallAction = null;

    public bool ExistAniParam(string id) => animator is { IsInitialized: true } && animator.HasParameter(id);

    public void SetAniTrigger(string id) => Taking(id)?.SetTrigger(id);

    public void ResetAniTrigger(string id) => Taking(id)?.ResetTrigger(id);

    public void SetAniFloat(string id, float value) => Taking(id)?.SetFloat(id, value);

    public void SetAniBool(string id, bool value) => Taking(id)?.SetBool(id, value);

    public void SetAniInteger(string id, int value) => Taking(id)?.SetInteger(id, value);

    public void SetAniState(string state, int layer) => animator?.Play(state, layer);

    /// <summary>Plays the animation of a trigger; null if the model has no such trigger.</summary>
    public AniRequest? PlayAniByTrigger(string id)
    {
        if (Taking(id) is not { } taker)
            return null;
        var request = new AniRequest(taker, id);
        taker.SetTrigger(id);
        return request;
    }

    public void SetOriginalAniSpeed() => mAniSpeed = mOriginalAniSpeed;

    public void PauseAnimator() => animator?.Speed = 0;

    public void PlayAnimator() => animator?.Speed = mAniSpeed * mTimeScale;

    public void ResetAnimator() => animator?.Rebind();

    /// <summary>
    /// Sets the speed of animations and effects. A model that is driven by simulation steps ignores it, because a faster battle
    /// already takes more steps.
    /// </summary>
    public void SetTimeScale(float scale)
    {
        if (Object.GetInParents<Pacer>() is not null)
            return;
        mTimeScale = scale;
        PlayAnimator();
        foreach (var fx in mParticleController)
            fx.SetTimeScale(scale);
    }

    Animator? Taking(string id) => ExistAniParam(id) ? animator : null;

    void InitAnimator()
    {
        if (Object.GetInChildren<Animator>() is not { Motion: not null } found)
            return;
        animator = found;
        mAniSpeed = mOriginalAniSpeed = found.Speed;
        var taker = found.Object.Get<AnimatorActionEventDelegate>() ?? found.Object.Add<AnimatorActionEventDelegate>();
        taker.listener = OnCallAction;
    }
}
