using System.Collections;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>
/// A node of the scene: a name, a parent, ordered children, an active flag, a layer, components, and a placement
/// (<c>SceneObject.Placement.cs</c>).
/// </summary>
public sealed partial class SceneObject : Thing, IEnrolled
{
    readonly Roster<SceneObject> children = new();
    readonly List<Component> components = [];
    Roster<SceneTask>? tasks;
    SceneObject? parent;
    int changes;
    bool isLoose;
    internal SceneObject? Copy;

    /// <summary>Creates an object on this thread's stage, or below the given parent in its layer.</summary>
    public SceneObject(string name = "New Object", SceneObject? parent = null, bool active = true)
    {
        Name = name;
        Active = active;
        Stage = parent?.Stage ?? Stage.Current;
        if (!parent.Exists())
        {
            Stage.AddRoot(this);
            IsActiveInHierarchy = active;
            return;
        }
        Layer = parent.Layer;
        this.parent = parent;
        parent.children.Add(this);
        parent.changes++;
        IsActiveInHierarchy = active && parent.IsActiveInHierarchy;
    }

    /// <summary>
    /// Creates an object that has no place in the scene yet and stays inactive until it gets one, for trees that are being built.
    /// </summary>
    internal SceneObject(Stage stage, string name, bool active)
    {
        Name = name;
        Active = active;
        Stage = stage;
        isLoose = true;
    }

    public string Name { get; set; }
    public Stage Stage { get; }
    public SceneObject? Parent => parent;
    public Roster<SceneObject> Children => children;
    public Items<Component> Components => new(components);

    /// <summary>The children for loops within a frame, which must not allocate. None may be added or removed meanwhile.</summary>
    internal ReadOnlySpan<SceneObject> ChildSpan => children.Span;

    internal ReadOnlySpan<Component> ComponentSpan => CollectionsMarshal.AsSpan(components);

    int IEnrolled.Slot { get; set; }

    /// <summary>The rectangle that determines the object's position; null if the object is not part of the interface.</summary>
    internal UIRect? Rect { get; set; }

    internal Pacer? OwnPacer { get; private set; }

    /// <summary>The object's layer, by which cameras and pointers choose what they see.</summary>
    public int Layer
    {
        get;
        set
        {
            field = value;
            TellWatchers();
        }
    }

    /// <summary>Whether the object itself is active; see also <see cref="IsActiveInHierarchy"/>.</summary>
    public bool Active { get; private set; }

    /// <summary>Whether the object and all its ancestors are active.</summary>
    public bool IsActiveInHierarchy { get; private set; }

    /// <summary>The names from the root to the object, each after a slash.</summary>
    public string Path => parent is null ? "/" + Name : parent.Path + "/" + Name;

    /// <summary>The index among the siblings. Later ones are drawn on top.</summary>
    public int SiblingIndex
    {
        get => parent?.children.IndexOf(this) ?? 0;
        set
        {
            if (parent is null)
                return;
            parent.children.Move(this, value);
            parent.changes++;
            Rect?.NoteWantedSize();
            Rect?.NoteOrder();
        }
    }

    public void MoveToFront() => SiblingIndex = int.MaxValue;

    public void SetActive(bool active)
    {
        if (Active == active)
            return;
        Active = active;
        Rect?.NoteWantedSize();
        FollowState();
    }

    /// <summary>Makes the object the last child of another parent; a null or destroyed parent makes it a root.</summary>
    /// <param name="newParent">The new parent.</param>
    /// <param name="keepWorldPlacement">Whether to keep the transform in the world, and not the local one.</param>
    public void SetParent(SceneObject? newParent, bool keepWorldPlacement = true)
    {
        if (IsDestroyed)
            return;
        if (!newParent.Exists())
            newParent = null;
        for (var above = newParent; above is not null; above = above.parent)
        {
            if (above == this)
                throw new InvalidOperationException($"{Path} cannot move below itself.");
        }
        var (position, rotation, scale) = keepWorldPlacement ? (Position, Rotation, LossyScale) : default;
        var anchored = Rect?.AnchoredPosition ?? default;
        bool changesPace = IsActiveInHierarchy && OwnPacer is null && Pacer.Of(parent) != Pacer.Of(newParent);
        Rect?.NoteOrder();
        Detach();
        parent = newParent;
        if (newParent is null)
        {
            Stage.AddRoot(this);
        }
        else
        {
            newParent.children.Add(this);
            newParent.changes++;
        }
        NoteMove();
        if (keepWorldPlacement)
            SetWorldPlacement(position, rotation, scale);
        Rect?.FollowNewParent(keepWorldPlacement ? null : anchored);
        Rect?.NoteOrder();
        FollowState();
        if (changesPace)
            FollowPacer();
    }

    /// <summary>Updates the pacer of all animated components here and below.</summary>
    internal void FollowPacer()
    {
        foreach (var component in components)
        {
            if (component is not IAdvancing || !component.IsOn)
                continue;
            Stage.Leave(component);
            Stage.Join(component, started: true);
        }
        foreach (var child in children)
            child.FollowPacer();
    }

    /// <summary>Sets the layer of the object and everything below it.</summary>
    public void SetLayer(int layer)
    {
        Layer = layer;
        foreach (var child in children.Span)
            child.SetLayer(layer);
    }

    /// <summary>The descendant at a path, whose names are separated by slashes.</summary>
    public SceneObject? Find(string path)
    {
        int slash = path.IndexOf('/');
        var name = slash < 0 ? path.AsSpan() : path.AsSpan(0, slash);
        foreach (var child in children.Span)
        {
            if (!name.SequenceEqual(child.Name))
                continue;
            var found = slash < 0 ? child : child.Find(path[(slash + 1)..]);
            if (found is not null)
                return found;
        }
        return null;
    }

    public T Add<T>() where T : Component, new() => Add(new T());

    /// <summary>
    /// Adds a component, binds its wired fields, and wakes it if the object is active. An object has only one control: if it has
    /// one of this type already, that is returned; one of a base type hands over its settings and is removed.
    /// </summary>
    public T Add<T>(T component) where T : Component
    {
        if (component is IControl && Get<IControl>() is Component present)
        {
            if (component.GetType().IsInstanceOfType(present))
                return (T)present;
            if (present.GetType().IsInstanceOfType(component))
            {
                Copier.CopyFields(present.Kind.Settings, present, component);
                present.DestroyNow();
            }
        }
        Attach(component);
        Wiring.Bind(component);
        component.FollowState();
        return component;
    }

    /// <summary>Adds a component without waking it: for trees that are still being built.</summary>
    internal void Attach(Component component)
    {
        if (component.Object is not null)
            throw new InvalidOperationException($"{component.GetType().Name} already belongs to {component.Object.Path}.");
        component.Object = this;
        components.Add(component);
        if (component is UIRect rect)
            Rect = rect;
        OwnPacer ??= component as Pacer;
        changes++;
    }

    /// <summary>Adds a child that has no place in the scene yet, without waking it.</summary>
    internal void Adopt(SceneObject child)
    {
        child.isLoose = false;
        child.parent = this;
        children.Add(child);
        changes++;
    }

    /// <summary>The first component with a type, a base type or an interface.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T wanted)
                return wanted;
        }
        return null;
    }

    /// <summary>The first such component here or below, depth first.</summary>
    public T? GetInChildren<T>(bool inactiveToo = false) where T : class =>
        inactiveToo || IsActiveInHierarchy ? FindBelow<T>(inactiveToo) : null;

    /// <summary>
    /// Finds a component below the object. Parents wake before their children, so below an active object each one's own flag
    /// counts.
    /// </summary>
    T? FindBelow<T>(bool inactiveToo) where T : class
    {
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children.Span)
        {
            if ((inactiveToo || child.Active) && child.FindBelow<T>(inactiveToo) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>The first such component here or above.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (var at = this; at is not null; at = at.parent)
        {
            if (at.Get<T>() is { } found)
                return found;
        }
        return null;
    }

    /// <summary>All components of a type here and below, depth first.</summary>
    public List<T> GetAllInChildren<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        Collect(found, inactiveToo);
        return found;
    }

    /// <summary>Adds all components of a type here and below to a list, depth first.</summary>
    public void Collect<T>(List<T> found, bool inactiveToo = false) where T : class
    {
        if (inactiveToo || IsActiveInHierarchy)
            CollectBelow(found, inactiveToo);
    }

    void CollectBelow<T>(List<T> found, bool inactiveToo) where T : class
    {
        foreach (var component in components)
        {
            if (component is T wanted)
                found.Add(wanted);
        }
        foreach (var child in children.Span)
        {
            if (inactiveToo || child.Active)
                child.CollectBelow(found, inactiveToo);
        }
    }

    /// <summary>Starts a task, which ends with this object. Null if the object is inactive.</summary>
    public SceneTask? StartTask(IEnumerator steps) => Stage.Tasks.Start(steps, this, null);

    /// <summary>Stops every task that runs on this object.</summary>
    public void StopAllTasks() => StopTasks(null);

    /// <summary>
    /// Copies the object with everything below it, as a child of the given parent; see <see cref="Copier"/> for what is copied.
    /// </summary>
    public SceneObject Clone(SceneObject? newParent = null, bool keepWorldPlacement = false) =>
        Copier.Copy(this, newParent, keepWorldPlacement);

    /// <summary>Destroys the object and everything below it at the end of the frame.</summary>
    public void Destroy() => Stage.DestroyLater(this);

    public void DestroyNow()
    {
        if (IsDestroyed)
            return;
        Detach();
        End();
    }

    void End()
    {
        StopAllTasks();
        while (components.Count > 0)
        {
            var component = components[0];
            component.End();
            components.Remove(component);
        }
        while (children.Count > 0)
        {
            var child = children[0];
            child.End();
            children.Remove(child);
        }
        parent = null;
        IsActiveInHierarchy = false;
        IsDestroyed = true;
    }

    void Detach()
    {
        Rect?.NoteWantedSize();
        if (parent is null)
        {
            if (!isLoose)
                Stage.RemoveRoot(this);
            isLoose = false;
            return;
        }
        parent.children.Remove(this);
        parent.changes++;
        parent = null;
    }

    /// <summary>
    /// Updates the tree below to the active flags. Hooks may change the tree meanwhile, so this is repeated until nothing has
    /// changed.
    /// </summary>
    internal void FollowState()
    {
        if (IsDestroyed)
            return;
        bool active = Active && (parent?.IsActiveInHierarchy ?? !isLoose);
        if (active == IsActiveInHierarchy)
            return;
        IsActiveInHierarchy = active;
        if (!active)
            StopAllTasks();
        int seen;
        do
        {
            seen = changes;
            for (int i = 0; i < components.Count; i++)
                components[i].FollowState();
            for (int i = 0; i < children.Count; i++)
                children[i].FollowState();
        }
        while (seen != changes);
    }

    internal void Remove(Component component)
    {
        components.Remove(component);
        changes++;
    }

    internal void Keep(SceneTask task) => (tasks ??= new()).Add(task);

    internal void Forget(SceneTask task) => tasks?.Remove(task);

    internal void StopTasks(Component? owner) => tasks?.ForEachBackwards(owner, static (task, owner) =>
    {
        if (owner is null || task.Owner == owner)
            task.Stop();
    });
}
