using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>One pool for each template object, for all that comes and goes in the scene.</summary>
public sealed class ObjectPoolManager
{
    sealed class Shared
    {
        public ObjectPoolManager? Manager;
    }

    readonly OrderedDictionary<SceneObject, ObjectPool> objectPools = [];

    /// <summary>The newest one that a game makes serves all of it.</summary>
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

    /// <summary>The one that <see cref="ObjectPoolExtensions"/> go to.</summary>
    public static ObjectPoolManager shared =>
        GameContext.Of<Shared>().Manager ?? throw new InvalidOperationException("The kernel has not made the pools yet.");

    /// <summary>Holds the templates.</summary>
    public SceneObject originalTM { get; }

    /// <summary>Holds what is handed out without a parent of its own.</summary>
    public SceneObject activeTM { get; }

    /// <summary>Holds what waits.</summary>
    public SceneObject deactiveTM { get; }

    /// <summary>Makes a pool and hides the template. False, and nothing happens, if it has one already.</summary>
    public bool CreatePool(SceneObject template, int reservedSide)
    {
        if (objectPools.ContainsKey(template))
            return false;
        objectPools.Add(template, new ObjectPool(this, template, reservedSide));
        template.SetParent(originalTM, keepWorldPlacement: false);
        return true;
    }

    /// <summary>The pool of a template that surely has one.</summary>
    public ObjectPool GetObjectPool(SceneObject template) => objectPools[template];

    /// <summary>Hands out a copy. Without a pool it is a plain one, which is destroyed when it is given back.</summary>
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

    /// <summary>Destroys all copies and forgets the pool. The template stays.</summary>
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
