namespace Orvo.Runtime;

/// <summary>
/// A component that moves by itself: an animator, particles, a trail, a wheel. Frames advance it, unless there is a
/// <see cref="Pacer"/> above it.
/// </summary>
public interface IAdvancing
{
    /// <summary>Advances the component's time, with everything for which other code may be waiting.</summary>
    void Advance(float seconds);

    /// <summary>Moves the animated parts to their current places. Called only when they are needed.</summary>
    void Pose()
    {
    }
}

/// <summary>
/// Advances all animators, particles and trails at and below its object when its owner calls it, instead of every frame. Parts
/// that are added or enabled later follow it too, so a simulation cannot come to depend on the frame rate through a forgotten
/// one.
/// </summary>
public sealed class Pacer : Component
{
    readonly List<IAdvancing?> parts = [];
    bool hasGaps;
    bool isPoseDue;

    /// <summary>Whether frames advance the parts, until the owner takes over.</summary>
    public bool FollowsFrames { get; set; }

    /// <summary>The random seed of the particle systems that start from now on.</summary>
    public uint Seed { get; set; }

    public void Advance(float seconds)
    {
        if (hasGaps)
            parts.RemoveAll(static part => part is null);
        hasGaps = false;
        for (int i = 0; i < parts.Count; i++)
        {
            isPoseDue = true; // an event of a clip may ask for the poses meanwhile
            parts[i]?.Advance(seconds);
        }
        isPoseDue = true;
    }

    /// <summary>
    /// Applies the animators' poses. Call it before a simulation step reads the position of an animated part; a drawn frame does
    /// it by itself.
    /// </summary>
    public void Pose()
    {
        if (!isPoseDue)
            return;
        isPoseDue = false;
        for (int i = 0; i < parts.Count; i++)
            parts[i]?.Pose();
    }

    protected internal override void OnWake() => Object.FollowPacer();

    protected internal override void OnAnimate()
    {
        if (FollowsFrames)
            Advance(Stage.Clock.Delta);
        if (Stage is { IsSeen: true, HasPicture: true })
            Pose();
    }

    /// <summary>The nearest pacer at or above an object.</summary>
    internal static Pacer? Of(SceneObject? thing)
    {
        while (thing is { OwnPacer: null })
            thing = thing.Parent;
        return thing?.OwnPacer;
    }

    internal uint NextSeed() => Seed = Seed * 1664525 + 1013904223;

    internal void Add(IAdvancing part)
    {
        parts.Add(part);
        isPoseDue = true;
    }

    internal void Remove(IAdvancing part)
    {
        parts[parts.IndexOf(part)] = null;
        hasGaps = true;
    }
}
