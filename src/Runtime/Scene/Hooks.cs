/*
 * Finds by reflection which hooks a component type overrides, and calls the components listed for
 * one hook in turn. ComponentKind keeps the answer for each type as a bit mask. A HookList stores
 * a component's index in that component's own Slots, so Remove needs no search and only leaves a
 * null gap. Run closes the gaps before a pass once there are enough of them, which rewrites the
 * stored indices.
 */
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Orvo.Runtime;

/// <summary>The hooks of a component. For each of the first six, there is one list of all components that override it.</summary>
enum Hook { EachStep, EachFrame, Animate, LateFrame, Pause, Quit, Start, Wake, Enabled, Disabled, Destroyed }

[InlineArray(Count)]
struct HookSlots
{
    /// <summary>
    /// Hooks index the slots by their enum value, so those that have a list must come first in
    /// Hook.
    /// </summary>
    public const int Count = 6;
    int first;

    public static HookSlots None
    {
        get
        {
            // Zero is a valid index, so -1 marks a component that is not in a list.
            var slots = default(HookSlots);
            ((Span<int>)slots).Fill(-1);
            return slots;
        }
    }
}

/// <summary>The engine's information about a type of component: the hooks that it overrides, and its settings.</summary>
sealed class ComponentKind
{
    static readonly ConcurrentDictionary<Type, ComponentKind> known = new();
    /// <summary>
    /// In the order of Hook, because a name's index here becomes its hook's bit.
    /// </summary>
    static readonly string[] hookNames =
    [
        nameof(Component.OnEachStep), nameof(Component.OnEachFrame), nameof(Component.OnAnimate), nameof(Component.OnLateFrame),
        nameof(Component.OnApplicationPause), nameof(Component.OnApplicationQuit), nameof(Component.OnStart),
        nameof(Component.OnWake), nameof(Component.OnEnabled), nameof(Component.OnDisabled), nameof(Component.OnDestroyed),
    ];

    readonly int overridden;

    public Type Type { get; }
    public Settings Settings { get; }

    ComponentKind(Type type)
    {
        Type = type;
        Settings = Settings.Of(type);
        for (int i = 0; i < hookNames.Length; i++)
        {
            var method = type.GetMethod(hookNames[i], BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public)!;
            // The lookup yields the most derived version, so Component declares it only if nothing
            // overrides it. OnStart, at index 6, sets bit 64.
            if (method.DeclaringType != typeof(Component))
                overridden |= 1 << i;
        }
        // Such a component counts for Animate even if it does not override OnAnimate.
        if (type.IsAssignableTo(typeof(IAdvancing)))
            overridden |= 1 << (int)Hook.Animate;
    }

    public Component Make() => (Component)Activator.CreateInstance(Type, nonPublic: true)!;

    public static ComponentKind Of(Type type) => known.GetOrAdd(type, static type => new ComponentKind(type));

    public bool Overrides(Hook hook) => (overridden & 1 << (int)hook) != 0;
}

/// <summary>
/// The components that override one hook, in the order in which they were enabled. Components that are added during a pass wait
/// for the next one.
/// </summary>
sealed class HookList(Hook hook)
{
    Component?[] items = new Component?[64];
    int count;
    int gaps;
    int rounds;

    public void Add(Component component)
    {
        if (count == items.Length)
            Array.Resize(ref items, count * 2);
        component.Slots[(int)hook] = count;
        items[count++] = component;
    }

    public void Remove(Component component)
    {
        ref int slot = ref component.Slots[(int)hook];
        if (slot < 0)
            return;
        items[slot] = null;
        slot = -1;
        gaps++;
    }

    public void Run(Log log, Action<Component> call)
    {
        // Closing gaps moves items, which would upset the position of an outer pass that is still
        // running. With 100 entries it takes 26 gaps, with 40 it takes 17.
        if (rounds == 0 && gaps > 16 && gaps * 4 > count)
            CloseGaps();
        int end = count;
        int next = 0;
        Component? called = null;
        rounds++;
        while (next < end)
        {
            // One try block serves many calls. After an exception, next is already past the faulty
            // component, so the outer loop resumes with the one after it.
            try
            {
                while (next < end)
                {
                    called = items[next++];
                    if (called is not null)
                        call(called);
                }
            }
            catch (Exception exception)
            {
                log.Fault($"{called!.Object.Path} ({called.GetType().Name}, {hook})", exception);
            }
        }
        rounds--;
    }

    void CloseGaps()
    {
        int to = 0;
        for (int from = 0; from < count; from++)
        {
            // Items keep their order: A, null, B becomes A, B, and B's slot changes from 2 to 1.
            if (items[from] is not { } component)
                continue;
            items[to] = component;
            component.Slots[(int)hook] = to++;
        }
        Array.Clear(items, to, count - to);
        count = to;
        gaps = 0;
    }
}
