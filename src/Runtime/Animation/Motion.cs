using System.Numerics;

namespace Orvo.Runtime;

public enum ParameterKind { Trigger, Bool, Float, Integer }

/// <summary>A parameter of an animator: a trigger, a flag or a number.</summary>
public readonly record struct MotionParameter(string Name, ParameterKind Kind, float Default = 0);

/// <summary>
/// An animation state machine: layers of states with curves and events, and the transitions between them. Read from a file in
/// <c>content/motions</c> and shared by all animators that use it.
/// </summary>
public sealed class Motion : Thing
{
    public required string Name { get; init; }
    public required IReadOnlyList<MotionParameter> Parameters { get; init; }

    /// <summary>The states that have a clip, in the order of the file.</summary>
    public required IReadOnlyList<MotionState> Clips { get; init; }

    /// <summary>The parts and properties that the states animate, each once.</summary>
    internal MotionTarget[] Targets { get; init; } = [];

    internal MotionLayer[] Layers { get; init; } = [];

    /// <summary>The methods that the motion's events call. The content check verifies that they exist.</summary>
    public IEnumerable<string> CalledMethods =>
        Layers.SelectMany(layer => layer.States).SelectMany(state => state.Events).Select(call => call.Method).Distinct();

    /// <summary>Reads a motion; throws a <see cref="FormatException"/> with the line of the fault.</summary>
    public static Motion Read(string name, string xml) => new MotionReader(name).Read(xml);

    internal int Find(string parameter, ParameterKind kind)
    {
        for (int i = 0; i < Parameters.Count; i++)
        {
            if (Parameters[i].Kind == kind && Parameters[i].Name == parameter)
                return i;
        }
        return -1;
    }
}

/// <summary>One layer of a motion: one of its states is current at a time. Later layers override earlier ones.</summary>
sealed class MotionLayer
{
    public required MotionState[] States { get; init; }

    /// <summary>The transitions that can be taken from any state.</summary>
    public required MotionTransition[] FromAny { get; init; }

    /// <summary>Whether the layer's first state begins at its end, for objects that are closed when they are created.</summary>
    public bool BeginsEnded { get; init; }

    public int Find(string state) => Array.FindIndex(States, known => known.Name == state);
}

/// <summary>A state of a motion with the clip that plays in it.</summary>
public sealed class MotionState
{
    public required string Name { get; init; }

    /// <summary>A hash of the state's name.</summary>
    public required int Hash { get; init; }

    /// <summary>The length of the state's clip in seconds; 0 if nothing moves.</summary>
    public required float Length { get; init; }

    public required bool Loops { get; init; }

    internal MotionCurve[] Curves { get; init; } = [];
    internal MotionEvent[] Events { get; init; } = [];
    internal MotionTransition[] Transitions { get; init; } = [];

    /// <summary>The parameter that sets the position in the clip, and the one that sets its speed; -1 for none.</summary>
    internal int TimeParameter { get; init; } = -1;

    internal int SpeedParameter { get; init; } = -1;

    internal bool Moves(int target)
    {
        foreach (var curve in Curves)
        {
            if (curve.Target == target)
                return true;
        }
        return false;
    }
}

/// <summary>A transition between two states. It is taken when all its conditions are met.</summary>
sealed class MotionTransition
{
    public required int To { get; init; }
    public int Trigger { get; init; } = -1;

    /// <summary>The triggers that this transition resets, if they were set before its own.</summary>
    public int[] Overrides { get; init; } = [];

    public MotionCondition[] Conditions { get; init; } = [];

    /// <summary>The part of the clip that must have played before the transition, 1 for all of it.</summary>
    public float After { get; init; }
}

enum Comparison { Is, IsNot, Above, Below }

readonly record struct MotionCondition(int Parameter, Comparison Comparison, float Value)
{
    public bool Holds(float value) => Comparison switch
    {
        Comparison.Is => value == Value,
        Comparison.IsNot => value != Value,
        Comparison.Above => value > Value,
        _ => value < Value,
    };
}

readonly record struct MotionEvent(float At, string Method, string Argument);

/// <summary>The properties that a motion can animate. The first four are relative to the part's rest pose.</summary>
enum MotionPart { Place, Scale, Turn, Size, Alpha, Colour, Pointers, Active }

/// <summary>The target of a curve: a part, by its path below the animator, and one of its properties.</summary>
readonly record struct MotionTarget(string Path, MotionPart Part);

/// <summary>The interpolation from one key to the next.</summary>
enum Ease { Even, Arriving, Leaving, Smooth, Step }

/// <summary>The source of a key's value: the file, the part's value when the state begins, or its rest pose.</summary>
enum KeyValue { Given, Now, Rest }

readonly record struct MotionKey(float Time, KeyValue Kind, Vector4 Value = default);

/// <summary>The keys of one target within a state.</summary>
sealed class MotionCurve(int target, Ease ease, MotionKey[] keys)
{
    public int Target => target;
    public float Length => keys[^1].Time;

    public Vector4 At(float time, Vector4 now, Vector4 rest)
    {
        int next = 0;
        while (next < keys.Length && keys[next].Time <= time)
            next++;
        var from = Value(int.Max(next - 1, 0));
        if (next == 0 || next == keys.Length)
            return from;
        float passed = (time - keys[next - 1].Time) / (keys[next].Time - keys[next - 1].Time);
        return from + (Value(next) - from) * Share(passed);

        Vector4 Value(int key) => keys[key].Kind switch { KeyValue.Now => now, KeyValue.Rest => rest, _ => keys[key].Value };
    }

    float Share(float t) => ease switch
    {
        Ease.Arriving => 1 - (1 - t) * (1 - t) * (1 - t),
        Ease.Leaving => t * t * t,
        Ease.Smooth => t * t * (3 - 2 * t),
        Ease.Step => 0,
        _ => t,
    };
}
