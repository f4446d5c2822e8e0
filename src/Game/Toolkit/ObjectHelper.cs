using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Creates, copies, finds and destroys scene objects in the way that the whole game does.</summary>
public static class ObjectHelper
{
    public static SceneObject CreateObject(string name = "New Object") => new(name);

    /// <summary>
    /// Creates an object below a parent. It is placed at the world's origin, wherever the parent is, and gets the parent's layer.
    /// </summary>
    public static SceneObject CreateObject(SceneObject? parent, string name = "New Object")
    {
        var created = new SceneObject(name);
        if (!parent.Exists())
            return created;
        created.SetParent(parent);
        created.Layer = parent.Layer;
        return created;
    }

    public static SceneObject CreateObject<T>() where T : Component, new() => CreateObject<T>("New " + typeof(T).Name);

    public static SceneObject CreateObject<T>(string name) where T : Component, new() => CreateObject<T>(null, name);

    public static SceneObject CreateObject<T>(SceneObject? parent) where T : Component, new() =>
        CreateObject<T>(parent, "New " + typeof(T).Name);

    public static SceneObject CreateObject<T>(SceneObject? parent, string name) where T : Component, new()
    {
        var created = CreateObject(parent, name);
        created.Add<T>();
        return created;
    }

    public static SceneObject? Instantiate(SceneObject? template, SceneObject? parent, bool worldPositionStays)
    {
        if (!template.Exists())
            return null;
        var copy = template.Clone();
        if (parent.Exists())
            copy.SetParent(parent, worldPositionStays);
        return copy;
    }

    /// <summary>Copies a template and adds a new component, even if the template has one of that type already.</summary>
    public static T? Instantiate<T>(SceneObject? template) where T : Component, new() => Instantiate<T>(template, null, false);

    public static T? Instantiate<T>(SceneObject? template, SceneObject? parent, bool worldPositionStays)
        where T : Component, new() =>
        Instantiate(template, parent, worldPositionStays)?.Add<T>();

    /// <summary>
    /// Does nothing. There is one stage as long as the program runs, so every object outlives a change of scene.
    /// </summary>
    public static void DontDestroyOnLoad(Thing target)
    {
    }

    /// <summary>
    /// Destroys an object or component at the end of the frame. An object is removed from its parent's children at once.
    /// </summary>
    public static void Destroy(Thing? target)
    {
        if (!target.Exists())
            return;
        if (target is SceneObject sceneObject)
        {
            Detach(sceneObject);
            sceneObject.Destroy();
        }
        else if (target is Component component)
        {
            component.Destroy();
        }
    }

    public static void DestroyImmediate(Thing? target)
    {
        if (target is SceneObject sceneObject)
            sceneObject.DestroyNow();
        else if (target is Component component)
            component.DestroyNow();
    }

    /// <summary>The descendant at a path, whose names are separated by slashes.</summary>
    public static SceneObject? FindChild(SceneObject parent, string childName) => parent.Find(childName);

    public static SceneObject? FindChild(SceneObject parent, int index) =>
        parent.Children.Count == 0 ? null : parent.Children[index];

    public static T? FindComponentInChild<T>(SceneObject obj, string child) where T : class => FindChild(obj, child)?.Get<T>();

    public static T? FindComponentInChildren<T>(SceneObject obj, string child) where T : class =>
        FindChild(obj, child)?.GetInChildren<T>();

    /// <summary>All components of a type whose objects are active.</summary>
    public static T[] FindAllActive<T>() where T : class
    {
        var found = new List<T>();
        foreach (var root in Stage.Current.Roots)
            root.Collect(found);
        return [.. found];
    }

    public static void SetActive(SceneObject? obj, bool active) => obj?.SetActive(active);

    public static void SetActive(Component? component, bool active) => component?.Object.SetActive(active);

    /// <summary>
    /// Removes an object from its parent. An object below an inactive parent must not become active for its last moments.
    /// </summary>
    static void Detach(SceneObject target)
    {
        if (target.Parent is null)
            return;
        if (!target.IsActiveInHierarchy)
            target.SetActive(false);
        target.SetParent(null);
    }
}
