using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The object pools of one page, for its lists of similar items. It is a component on an object of the page and is destroyed with
/// it; unused items wait inactive below that object.
/// </summary>
public sealed class MiniPool : Component
{
    readonly OrderedDictionary<SceneObject, Pool> pools = [];

    /// <summary>The parent of the items that wait.</summary>
    public SceneObject managerTM => Object;

    /// <summary>Creates a pool. Returns false if the template already has one here.</summary>
    /// <param name="template">The template of the items.</param>
    /// <param name="containOriginal">Whether the template itself is the first item.</param>
    public bool CreatePool(SceneObject template, bool containOriginal)
    {
        if (pools.ContainsKey(template))
            return false;
        pools.Add(template, new Pool(this, template, containOriginal));
        return true;
    }

    public SceneObject Spawn(SceneObject template) =>
        pools.TryGetValue(template, out var pool) ? pool.Spawn() : template.Clone();

    public void Despawn(SceneObject instance)
    {
        if (instance.Get<MiniPoolComponent>()?.pool is { } pool)
            pool.Despawn(instance);
        else
            ObjectHelper.Destroy(instance);
    }

    public void DespawnAll(SceneObject template) => pools.GetValueOrDefault(template)?.DespawnAll();

    public void DestroyAll()
    {
        for (int i = 0; i < pools.Count; i++)
            pools.GetAt(i).Value.DestroyAll();
    }

    public void DestroyAll(SceneObject? template)
    {
        if (template is not null)
            pools.GetValueOrDefault(template)?.DestroyAll();
    }

    /// <summary>Takes an item from the template's own pool, wherever that is; without a pool, makes a plain copy.</summary>
    public static SceneObject SpawnEx(SceneObject template) =>
        ManagerOf(template) is { } manager ? manager.Spawn(template) : template.Clone();

    public static void DespawnEx(SceneObject instance)
    {
        if (ManagerOf(instance) is { } manager)
            manager.Despawn(instance);
        else
            ObjectHelper.Destroy(instance);
    }

    public static void DespawnAllEx(SceneObject template) => ManagerOf(template)?.DespawnAll(template);

    /// <summary>
    /// The pool of an item; null once its page is destroyed, because there is no object left below which items could wait.
    /// </summary>
    static MiniPool? ManagerOf(SceneObject item) =>
        item.Get<MiniPoolComponent>()?.manager is { IsDestroyed: false } manager ? manager : null;

    /// <summary>The items of one template.</summary>
    public sealed class Pool
    {
        readonly MiniPool manager;
        readonly SceneObject template;
        readonly List<SceneObject> pooled = [];
        readonly List<SceneObject> active = [];

        public Pool(MiniPool manager, SceneObject template, bool containOriginal)
        {
            this.manager = manager;
            this.template = template;
            Link(template);
            if (containOriginal)
                pooled.Add(template);
        }

        /// <summary>Activates the item that has waited longest, or a new one. It stays where it is.</summary>
        public SceneObject Spawn()
        {
            SceneObject? item = null;
            while (!item.Exists() && pooled.Count > 0)
            {
                item = pooled[0];
                pooled.RemoveAt(0);
            }
            if (!item.Exists())
                item = CreateInstance();
            item.SetActive(true);
            active.Add(item);
            return item;
        }

        /// <summary>Returns an item to the pool. An item of another origin is destroyed.</summary>
        public void Despawn(SceneObject instance)
        {
            if (active.Remove(instance))
                Keep(instance);
            else
                ObjectHelper.Destroy(instance);
        }

        public void DespawnAll()
        {
            var returned = active.ToArray();
            active.Clear();
            foreach (var item in returned)
                Keep(item);
        }

        /// <summary>Destroys all items except the template.</summary>
        public void DestroyAll()
        {
            DespawnAll();
            var left = pooled.ToArray();
            pooled.Clear();
            foreach (var item in left)
            {
                if (item == template)
                    continue;
                if (item.Get<MiniPoolComponent>() is { } link)
                    link.pool = null;
                ObjectHelper.Destroy(item);
            }
        }

        public void Remove(SceneObject instance)
        {
            if (!active.Remove(instance))
                pooled.Remove(instance);
        }

        public SceneObject CreateInstance()
        {
            var item = template.Clone();
            Link(item);
            return item;
        }

        void Keep(SceneObject item)
        {
            if (!item.Exists())
                return;
            item.SetActive(false);
            item.SetParent(manager.managerTM, keepWorldPlacement: false);
            pooled.Add(item);
        }

        void Link(SceneObject item)
        {
            var link = item.Get<MiniPoolComponent>() ?? item.Add<MiniPoolComponent>();
            (link.manager, link.pool) = (manager, this);
        }
    }

    /// <summary>Links a template and its items to their pool.</summary>
    public sealed class MiniPoolComponent : Component
    {
        public MiniPool? manager { get; set; }

        public Pool? pool { get; set; }

        protected override void OnDestroyed() => pool?.Remove(Object);
    }
}

/// <summary>The pools of a page, as methods of a template or an item, or of a component on it.</summary>
public static class MiniPoolExtensions
{
    public static void CreateMiniPool(this SceneObject template, SceneObject managerTM, bool containOriginal) =>
        (managerTM.Get<MiniPool>() ?? managerTM.Add<MiniPool>()).CreatePool(template, containOriginal);

    public static SceneObject MiniPoolSpawn(this SceneObject template) => MiniPool.SpawnEx(template);

    /// <summary>Takes an item from its pool and moves it below a parent, as the last child.</summary>
    public static SceneObject MiniPoolSpawn(this SceneObject template, SceneObject? parent)
    {
        var item = MiniPool.SpawnEx(template);
        item.SetParent(parent, keepWorldPlacement: false);
        return item;
    }

    public static void MiniPoolDespawn(this SceneObject instance) => MiniPool.DespawnEx(instance);

    public static void MiniPoolDespawnAll(this SceneObject template) => MiniPool.DespawnAllEx(template);

    public static void CreateMiniPool<T>(this T template, SceneObject managerTM, bool containOriginal) where T : Component =>
        template.Object.CreateMiniPool(managerTM, containOriginal);

    public static T MiniPoolSpawn<T>(this T template) where T : Component => template.Object.MiniPoolSpawn().Get<T>()!;

    public static T MiniPoolSpawn<T>(this T template, SceneObject? parent) where T : Component =>
        template.Object.MiniPoolSpawn(parent).Get<T>()!;

    public static void MiniPoolDespawn<T>(this T instance) where T : Component => instance.Object.MiniPoolDespawn();

    public static void MiniPoolDespawnAll<T>(this T template) where T : Component => template.Object.MiniPoolDespawnAll();
}
