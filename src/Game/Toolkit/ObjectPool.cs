using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The copies of one template. A returned copy keeps its state and its own active flag, and only waits below an inactive object.
/// So whoever takes it resets what is needed.
/// </summary>
public sealed class ObjectPool
{
    readonly ObjectPoolManager manager;
    readonly SceneObject original;
    readonly string name;
    readonly Vector3 originalPosition;
    readonly Quaternion originalRotation;
    readonly List<SceneObject> pooled = [];
    readonly List<SceneObject> active = [];

    public ObjectPool(ObjectPoolManager manager, SceneObject template, int reservedSize)
    {
        this.manager = manager;
        original = template;
        name = $"{template.Name}(Pool)";
        (originalPosition, originalRotation) = (template.Position, template.Rotation);
        for (int i = 0; i < reservedSize; i++)
            Pooling(CreateInstance());
    }

    public int CountAvailable() => pooled.Count;

    public int CountActive() => active.Count;

    public int CountAll() => pooled.Count + active.Count;

    /// <summary>A copy of the list of objects that are in use.</summary>
    public SceneObject[] GetActiveObjects() => [.. active];

    public SceneObject CreateInstance()
    {
        var instance = original.Clone(manager.deactiveTM);
        instance.Name = name;
        instance.SetLocalPlacement(originalPosition, originalRotation, instance.LocalScale);
        instance.SetParent(null, keepWorldPlacement: false); // wakes it in its place
        instance.Add(new ObjectPoolComponent { pool = this });
        return instance;
    }

    /// <summary>Puts an object below the inactive parent until it is needed again.</summary>
    public void Pooling(SceneObject? instance)
    {
        if (!instance.Exists())
            return;
        instance.SetParent(manager.deactiveTM, keepWorldPlacement: false);
        pooled.Add(instance);
    }

    public SceneObject Spawn(SceneObject? parent) => Spawn(parent, originalPosition);

    public SceneObject Spawn(SceneObject? parent, Vector3 position) => Spawn(parent, position, originalRotation);

    /// <summary>Activates the object that has waited longest, or a new one. Its position is local to its parent.</summary>
    public SceneObject Spawn(SceneObject? parent, Vector3 position, Quaternion rotation)
    {
        var instance = TakeWaiting() ?? CreateInstance();
        InitTM(instance, parent, position, rotation);
        active.Add(instance);
        return instance;
    }

    public void InitTM(SceneObject instance, SceneObject? parent, Vector3 position, Quaternion rotation)
    {
        instance.SetLocalPlacement(position, rotation, instance.LocalScale);
        instance.SetParent(parent.Exists() ? parent : manager.activeTM, keepWorldPlacement: false);
    }

    /// <summary>Returns an object to the pool. An object of another origin is destroyed.</summary>
    public void Despawn(SceneObject instance)
    {
        if (active.Remove(instance))
            Pooling(instance);
        else
            ObjectHelper.Destroy(instance);
    }

    public void DespawnAll()
    {
        var returned = GetActiveObjects();
        active.Clear();
        foreach (var instance in returned)
            Pooling(instance);
    }

    /// <summary>Destroys all copies. The pool then goes on with new ones.</summary>
    public void DestroyAll()
    {
        DespawnAll();
        var left = pooled.ToArray();
        pooled.Clear();
        foreach (var instance in left)
        {
            if (instance.Get<ObjectPoolComponent>() is { } link)
                link.pool = null;
            ObjectHelper.Destroy(instance);
        }
    }

    public void Remove(SceneObject instance)
    {
        if (!active.Remove(instance))
            pooled.Remove(instance);
    }

    SceneObject? TakeWaiting()
    {
        while (pooled.Count > 0)
        {
            var instance = pooled[0];
            pooled.RemoveAt(0);
            if (instance.Exists())
                return instance;
        }
        return null;
    }
}

/// <summary>Links a copy to its pool.</summary>
public sealed class ObjectPoolComponent : Component
{
    public ObjectPool? pool { get; set; }

    protected override void OnDestroyed() => pool?.Remove(Object);
}
