using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The pools of all objects that come and go in the scene, one for each template.</summary>
public sealed class ObjectPoolManager
{
    sealed class Shared
    {
        public ObjectPoolManager? Manager;
    }

    readonly OrderedDictionary<SceneObject, ObjectPool> objectPools = [];

    /// <summary>Creates a manager. The newest one of a game becomes <see cref="shared"/>.</summary>
    public ObjectPoolManager(SceneObject? parent)
    {
        GameContext.Of<Shared>().Manager = this;
        var main = CreateTM(parent, "Object Pool Manager");
        originalTM = CreateTM(main, "Original");
        originalTM.SetActive(false);
        activeTM = CreateTM(main, "Active");
        deactiveTM = CreateTM(main, "Deactive");
        deactiveTM.SetActive(false);
    }

    /// <summary>The manager that <see cref="ObjectPoolExtensions"/> use.</summary>
    public static ObjectPoolManager shared =>
        GameContext.Of<Shared>().Manager ?? throw new InvalidOperationException("The kernel has not made the pools yet.");

    /// <summary>The parent of the templates.</summary>
    public SceneObject originalTM { get; }

    /// <summary>The parent of the objects in use that have none of their own.</summary>
    public SceneObject activeTM { get; }

    /// <summary>The parent of the objects that wait.</summary>
    public SceneObject deactiveTM { get; }

    /// <summary>Creates a pool and hides the template. Returns false and does nothing if it already has one.</summary>
    public bool CreatePool(SceneObject template, int reservedSide)
    {
        if (objectPools.ContainsKey(template))
            return false;
        objectPools.Add(template, new ObjectPool(this, template, reservedSide));
        template.SetParent(originalTM, keepWorldPlacement: false);
        return true;
    }

    /// <summary>The pool of a template, which must have one.</summary>
    public ObjectPool GetObjectPool(SceneObject template) => objectPools[template];

    /// <summary>
    /// Takes a copy from the template's pool. Without a pool it is a plain copy, which is destroyed when it is returned.
    /// </summary>
    public SceneObject Spawn(SceneObject template, SceneObject? parent, Vector3 position)
    {
        if (objectPools.TryGetValue(template, out var pool))
            return pool.Spawn(parent, position);
        var copy = template.Clone(deactiveTM);
        copy.SetLocalPlacement(position, template.Rotation, copy.LocalScale);
        copy.SetParent(parent.Exists() ? parent : null, keepWorldPlacement: false); // wakes it in its place
        return copy;
    }

    public void Despawn(SceneObject instance)
    {
        if (instance.Get<ObjectPoolComponent>()?.pool is { } pool)
            pool.Despawn(instance);
        else
            ObjectHelper.Destroy(instance);
    }

    public void DespawnAll(SceneObject template) => Find(template)?.DespawnAll();

    public void DestroyAll(SceneObject? template) => Find(template)?.DestroyAll();

    /// <summary>Destroys all copies and removes the pool. The template stays.</summary>
    public void DestroyPool(SceneObject? template)
    {
        if (Find(template) is not { } pool)
            return;
        pool.DestroyAll();
        objectPools.Remove(template!);
    }

    public void DespawnAll()
    {
        for (int i = 0; i < objectPools.Count; i++)
            objectPools.GetAt(i).Value.DespawnAll();
    }

    public void DestroyAll()
    {
        for (int i = 0; i < objectPools.Count; i++)
            objectPools.GetAt(i).Value.DestroyAll();
    }

    public int CountAvailable(SceneObject template) => Find(template)?.CountAvailable() ?? 0;

    public int CountActive(SceneObject template) => Find(template)?.CountActive() ?? 0;

    public int CountAll(SceneObject template) => Find(template)?.CountAll() ?? 0;

    ObjectPool? Find(SceneObject? template) => template is null ? null : objectPools.GetValueOrDefault(template);

    static SceneObject CreateTM(SceneObject? parent, string name)
    {
        var root = ObjectHelper.CreateObject(parent, name);
        ObjectHelper.DontDestroyOnLoad(root);
        return root;
    }
}
