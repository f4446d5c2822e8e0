using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The current state of an animator's layer, and its normalised time: 1 is the clip's end, more is a further loop.
/// </summary>
public readonly record struct AnimatorState(string Name, int Hash, float Time);

/// <summary>
/// Plays a <see cref="Motion"/> on its object and the parts below. Code controls it with triggers, flags and numbers, which take
/// effect after the frame's hooks. An animator at rest costs nothing, and one whose object was deactivated starts over.
/// </summary>
public sealed partial class Animator : Component, IAdvancing
{
    const int MostTransitionsAtOnce = 8; // more in one frame is a circle in the file

    [Setting] Motion? motion;
    [Setting] float speed = 1;
    Layer[] layers = [];
    MovedPart[] moved = [];
    Vector4?[]? inherited; // the rest values of moved parts, in a copy of an object that was in motion
    bool isAtRest;
    int turns; // goes up when a state begins, so that an event can tell that it was left meanwhile

    struct Layer
    {
        public int State;
        public float Time;
        public int Rounds;
        public int NextEvent;

        /// <summary>Whether the parts still have to be moved to where the layer's time puts them.</summary>
        public bool IsPoseDue;
    }

    public Motion? Motion
    {
        get => motion;
        set
        {
            LetGo();
            motion = value;
            layers = [];
            if (IsOn)
                Rebind();
        }
    }

    /// <summary>The playback speed; 0 pauses the animation.</summary>
    public float Speed
    {
        get => speed;
        set
        {
            speed = value;
            isAtRest = false;
        }
    }

    /// <summary>Whether the animator has a state and accepts parameters: only while its object is active.</summary>
    public bool IsInitialized => IsOn && motion is not null;

    public static int HashOf(string name)
    {
        uint hash = 2166136261;
        foreach (char letter in name)
            hash = (hash ^ letter) * 16777619;
        return (int)hash;
    }

    public AnimatorState State(int layer = 0)
    {
        if (!IsInitialized || layer >= layers.Length)
            return new AnimatorState("", 0, 0);
        ref readonly var at = ref layers[layer];
        var state = motion!.Layers[layer].States[at.State];
        return new AnimatorState(state.Name, state.Hash, state.Length == 0 ? 1 : at.Rounds + at.Time / state.Length);
    }

    /// <summary>
    /// Begins a state at once, whatever the parameters are. Does nothing if the layer has no state of that name.
    /// </summary>
    public void Play(string state, int layer = 0, float time = 0)
    {
        if (!IsInitialized || layer >= layers.Length)
            return;
        int index = motion!.Layers[layer].Find(state);
        if (index < 0)
            return;
        Begin(layer, index);
        var begun = motion.Layers[layer].States[index];
        SkipTo(ref layers[layer], begun, time * begun.Length);
        Show(layer);
    }

    /// <summary>Resets parameters, states and all animated parts.</summary>
    public void Rebind()
    {
        if (motion is null || !IsOn)
            return;
        LetGo();
        if (layers.Length == 0)
            Prepare(motion);
        for (int i = 0; i < values.Length; i++)
            values[i] = motion.Parameters[i].Default;
        Array.Clear(setAt);
        Array.Clear(layers);
        for (int i = 0; i < layers.Length; i++)
        {
            var first = motion.Layers[i].States[0];
            foreach (var curve in first.Curves)
                moved[curve.Target].Remember();
            if (motion.Layers[i].BeginsEnded)
                SkipTo(ref layers[i], first, first.Length);
            Show(i);
        }
        turns++;
        isAtRest = false;
    }

    /// <summary>Advances the animation: takes the transitions that are due, moves the parts, calls the events.</summary>
    public void Advance(float seconds)
    {
        if (isAtRest || !IsInitialized)
            return;
        isAtRest = seconds != 0; // without time a clip that plays would look like one that has ended
        for (int i = 0; i < layers.Length && IsInitialized; i++)
        {
            TakeTransitions(i);
            PlayOn(i, seconds * speed);
            if (IsInitialized)
                TakeTransitions(i);
        }
    }

    public void Pose()
    {
        for (int i = 0; i < layers.Length && Pacer is not null; i++)
        {
            if (layers[i].IsPoseDue)
                Show(i);
        }
    }

    protected internal override void OnEnabled() => Rebind();

    protected internal override void OnDisabled()
    {
        if (!Object.IsActiveInHierarchy)
            LetGo();
    }

    private protected override void OnTakeSettings(Component source)
    {
        base.OnTakeSettings(source);
        inherited = [.. ((Animator)source).moved.Select(part => part.IsMoved ? part.Rest : (Vector4?)null)];
    }

    void Prepare(Motion wanted)
    {
        values = new float[wanted.Parameters.Count];
        setAt = new long[values.Length];
        layers = new Layer[wanted.Layers.Length];
        moved = [.. wanted.Targets.Select(target => new MovedPart(target, Object))];
        for (int i = 0; i < moved.Length && i < inherited?.Length; i++)
        {
            if (inherited[i] is { } known)
                moved[i].InheritRest(known);
        }
        inherited = null;
    }

    void PlayOn(int index, float seconds)
    {
        ref var layer = ref layers[index];
        var state = motion!.Layers[index].States[layer.State];
        if (state.Length == 0)
            return;
        if (state.SpeedParameter >= 0)
            seconds *= values[state.SpeedParameter];
        if (state.TimeParameter >= 0)
            layer.Time = SimMath.Clamp01(values[state.TimeParameter]) * state.Length;
        else
            layer.Time += seconds;
        bool hasEnded = layer.Time >= state.Length;
        if (hasEnded && !state.Loops)
            layer.Time = state.Length;
        if (seconds != 0 && (!hasEnded || state.Loops) && state.TimeParameter < 0)
            isAtRest = false;
        int turn = turns;
        if (hasEnded && state.Loops)
        {
            if (!CallEvents(index, state, state.Length, turn))
                return;
            layer.NextEvent = 0;
            layer.Rounds += (int)(layer.Time / state.Length);
            layer.Time %= state.Length;
        }
        if (Pacer is null)
            Show(index);
        else
            Switch(index, state);
        CallEvents(index, state, layer.Time, turn);
    }

    /// <summary>Calls the events up to a time. Returns false if one of them has led out of the state.</summary>
    bool CallEvents(int index, MotionState state, float time, int turn)
    {
        while (layers[index].NextEvent < state.Events.Length && state.Events[layers[index].NextEvent].At <= time)
        {
            ref readonly var call = ref state.Events[layers[index].NextEvent++];
            try
            {
                if (!ClipEvents.Call(Object, call.Method, call.Argument))
                    Stage.Log.Once(
                        $"{Object.Path}: nothing here takes {call.Method}, which {motion!.Name} calls in {state.Name}.");
            }
            catch (Exception exception)
            {
                Stage.Log.Fault($"{Object.Path} ({call.Method}, called by {motion!.Name})", exception);
            }
            if (turn != turns || !IsInitialized)
                return false;
        }
        return true;
    }

    void TakeTransitions(int index)
    {
        var layer = motion!.Layers[index];
        for (int i = 0; i < MostTransitionsAtOnce; i++)
        {
            var transition = FindTransition(index, layer.FromAny)
                ?? FindTransition(index, layer.States[layers[index].State].Transitions);
            if (transition is null)
                return;
            if (transition.Trigger >= 0)
            {
                foreach (int other in transition.Overrides)
                {
                    if (setAt[other] < setAt[transition.Trigger])
                        setAt[other] = 0;
                }
                setAt[transition.Trigger] = 0;
            }
            Begin(index, transition.To);
        }
        Stage.Log.Once($"{Object.Path}: {motion.Name} goes round in circles at {State(index).Name}.");
    }

    MotionTransition? FindTransition(int index, MotionTransition[] transitions)
    {
        foreach (var transition in transitions)
        {
            bool isCalled = transition.Trigger < 0 ? transition.To != layers[index].State : setAt[transition.Trigger] != 0;
            if (isCalled && HasPlayed(index, transition.After) && AllHold(transition.Conditions))
                return transition;
        }
        return null;
    }

    bool HasPlayed(int index, float share)
    {
        ref readonly var layer = ref layers[index];
        return share == 0 || layer.Rounds > 0 || layer.Time >= motion!.Layers[index].States[layer.State].Length * share;
    }

    bool AllHold(MotionCondition[] conditions)
    {
        foreach (var condition in conditions)
        {
            if (!condition.Holds(values[condition.Parameter]))
                return false;
        }
        return true;
    }

    /// <summary>Begins a state. Parts that only the previous state has moved return to their rest values.</summary>
    void Begin(int index, int next)
    {
        if (layers[index].IsPoseDue)
            Show(index);
        var states = motion!.Layers[index].States;
        foreach (var curve in states[layers[index].State].Curves)
        {
            if (!states[next].Moves(curve.Target))
                moved[curve.Target].Release();
        }
        foreach (var curve in states[next].Curves)
            moved[curve.Target].Remember();
        layers[index] = new Layer { State = next };
        turns++;
        isAtRest = false;
        Show(index);
    }

    /// <summary>Moves a state to a time of its clip without calling the events before it.</summary>
    static void SkipTo(ref Layer layer, MotionState state, float time)
    {
        layer.Time = time;
        while (layer.NextEvent < state.Events.Length && (state.Events[layer.NextEvent].At < time || time >= state.Length))
            layer.NextEvent++;
    }

    /// <summary>Moves all parts that the layer's state animates to where they belong now.</summary>
    void Show(int index)
    {
        ref var layer = ref layers[index];
        layer.IsPoseDue = false;
        foreach (var curve in motion!.Layers[index].States[layer.State].Curves)
            moved[curve.Target].Show(curve, layer.Time);
    }

    /// <summary>
    /// Activates and deactivates parts at the right time; positions, rotations and sizes can wait until they are needed.
    /// </summary>
    void Switch(int index, MotionState state)
    {
        layers[index].IsPoseDue = true;
        foreach (var curve in state.Curves)
        {
            if (motion!.Targets[curve.Target].Part == MotionPart.Active)
                moved[curve.Target].Show(curve, layers[index].Time);
        }
    }

    void LetGo()
    {
        foreach (var part in moved)
            part.Release();
    }
}
