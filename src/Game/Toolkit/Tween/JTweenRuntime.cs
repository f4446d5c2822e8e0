using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Plays a list of tweens on its object: once, looping, or back and forth.</summary>
public class JTweenRuntime : Component
{
    public enum PlayType { Deful, One, Loop, PingPong }

    [Setting] public PlayType playType;

    /// <summary>The length of one cycle in seconds.</summary>
    [Setting] public float animationTime = 1;

    [Setting] public bool enablePlay;
    [Setting] public bool awakePlay = true;

    /// <summary>Whether the tweens follow scaled game time, which is the opposite of the name.</summary>
    [Setting] public bool lgnoreTimeScale = true;

    [Setting] public bool randomStartValue;

    /// <summary>The share of the first cycle that is skipped.</summary>
    [Setting] public float startValue;

    /// <summary>Whether the current cycle runs from 0 to 1, and not back.</summary>
    [Setting] public bool isPing = true;

    [Setting] public List<JTween> tweens = [];
    Action? m_onFinish;
    double playTimeNote;
    bool _isRewind;

    public bool isPlaying { get; private set; }
    public JTween? firstTween => GetTween(0);
    double Now => lgnoreTimeScale ? Stage.Clock.Time : Stage.Clock.RealTime;

    /// <summary>The current position in the cycle, from 0 to 1. Reading it at the end of a cycle ends the cycle.</summary>
    public float currentTimeValue
    {
        get
        {
            if (!isPlaying)
                return 0;
            float passed = animationTime > 0 ? (float)((Now - playTimeNote) / animationTime) : 1;
            float value = isPing ? passed : 1 - passed;
            if (passed >= 1)
                StopPlay();
            return float.Clamp(_isRewind ? 1 - value : value, 0, 1);
        }
    }

    /// <summary>For tools: shows the tweens at one moment.</summary>
    public float previewValue
    {
        get;
        set
        {
            if (value == field)
                return;
            if (field == 0)
            {
                Init();
                Play();
            }
            field = value;
            PlayAtTime(value);
        }
    }

    protected override void OnWake()
    {
        Init();
        if (awakePlay)
            Play();
    }

    protected override void OnEnabled()
    {
        if (enablePlay)
            Play();
    }

    protected override void OnEachFrame()
    {
        if (isPlaying)
            PlayAtTime(currentTimeValue);
    }

    public void Init()
    {
        foreach (var tween in tweens)
            tween.Init(Object);
        if (randomStartValue)
            startValue = GameContext.Of<RandomSource>().Unit();
    }

    public void Play() => Begin(rewinds: false, startValue);

    public void Rewind() => Begin(rewinds: true, startValue);

    /// <summary>Plays a whole cycle, in the current direction.</summary>
    public void PlayAnimation() => Begin(_isRewind, 0);

    void Begin(bool rewinds, float skipped)
    {
        Enabled = true; // first: being switched on may begin a play of its own
        (isPlaying, _isRewind) = (true, rewinds);
        playTimeNote = Now - animationTime * skipped;
    }

    /// <summary>Ends a cycle: stops, or begins the next one.</summary>
    public virtual void StopPlay()
    {
        if (playType is PlayType.Loop or PlayType.PingPong)
        {
            NoteTime();
            isPing ^= playType == PlayType.PingPong;
            return;
        }
        isPlaying = Enabled = false;
        m_onFinish?.Invoke();
    }

    public void NoteTime() => playTimeNote = Now;

    /// <summary>Shows all tweens whose window contains a moment at that moment; the others stay as they are.</summary>
    public void PlayAtTime(float curveValue)
    {
        foreach (var tween in tweens)
        {
            var (min, max) = (tween.minAnimationTime, tween.maxAnimationTime);
            if (curveValue >= min && curveValue <= max)
                tween.PlayAtTime(max > min ? (curveValue - min) / (max - min) : 1);
        }
    }

    public JTween? GetTween(int index) => (uint)index < (uint)tweens.Count ? tweens[index] : null;

    public void SetFirstTweenValue(Vector3 from, Vector3 to) => firstTween?.SetValue(from, to);

    public void SetFirstTweenValue(Colour from, Colour to) => firstTween?.SetValue(from, to);

    public void SetFirstTweenValue(float from, float to) => firstTween?.SetValue(from, to);

    public void SetTweenValue(int index, Vector3 from, Vector3 to) => GetTween(index)?.SetValue(from, to);

    public void SetTweenValue(int index, Colour from, Colour to) => GetTween(index)?.SetValue(from, to);

    public void SetTweenValue(int index, float from, float to) => GetTween(index)?.SetValue(from, to);

    public void AddOnFinished(Action call) => m_onFinish += call;

    public void ClearOnFinished() => m_onFinish = null;
}
