using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The named elements of a page, or of an item with names of its own, and the callbacks for the events of its motions. Templates
/// add one to every scope.
/// </summary>
public class UISet : Scope
{
    readonly Dictionary<string, Action> mEvents = [];

    /// <summary>The object of an element, or null.</summary>
    public SceneObject? GetObject(string name) => Find<SceneObject>(name);

    /// <summary>A component of an element's object, or null.</summary>
    public T? GetUI<T>(string name) where T : class => Find<T>(name);

    /// <summary>Attaches a component to an element's object; null without such an element.</summary>
    public T? AddComponent<T>(string name) where T : Component, new() => GetObject(name)?.Add<T>();

    /// <summary>Binds a callback to an event of a motion. It replaces an earlier one.</summary>
    public void SetEvent(string key, Action call) => mEvents[key] = call;

    public void ClearEvents() => mEvents.Clear();

    [ClipEvent]
    public virtual void CallEvent(string key)
    {
        if (mEvents.TryGetValue(key, out var call))
            call();
    }
}
