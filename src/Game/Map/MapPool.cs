/*
 * Hands out the objects that islands are built from and takes them back. A spawn call looks up its
 * pool by template or by name, makes the pool on first use through MakePool or SpawnBare, and
 * places an instance below the given parent. All pools hang on one shared State: obstacle pieces
 * and decorations are keyed by theme template and dropped when another set arrives, while
 * everything else stays in Named. Objects spawned here go back through Despawn, whereas
 * GetEconomyObject and GetEventObject return plain clones that belong to no pool.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The pools of the objects from which islands are built. They last until the program ends; those of a theme last until another
/// theme is used.
/// </summary>
public static class MapPool
{
    /// <summary>
    /// Indexed by the numeric value of RESOURCE_TYPE, so the order must follow that enum: value 1
    /// gives "Resource_Wood", and value 3 lies past the end and gives null.
    /// </summary>
    static readonly string[] mEconomyIndicateNames = ["Resource_Gold", "Resource_Wood", "Resource_Stone"];

    /// <summary>The pools for the templates of one theme's set. Sides that show the same template share one.</summary>
    sealed class ThemePools<T> where T : DecoObject, new()
    {
        /// <summary>
        /// Maps the package's template to the copy that owns the pool.
        /// </summary>
        readonly Dictionary<SceneObject, SceneObject> pooled = [];
        Asset? set;

        public T? Spawn(SceneObject parent, Asset? from, SceneObject? template, Action<SceneObject>? prepare = null)
        {
            // Checked before the sets are compared, so a side or index without a template leaves
            // the current pools alone.
            if (template is null)
                return null;
            // Only one set is held at a time. Going from set A to B and back to A builds A's pools
            // anew.
            if (from != set)
                Destroy();
            set = from;
            if (!pooled.TryGetValue(template, out var own))
            {
                own = pooled[template] = MakePool(template, copy =>
                {
                    // Runs once per template, not per spawn, so its changes show in every
                    // instance. The two model components go on before T because DecoObject looks
                    // them up when it wakes.
                    prepare?.Invoke(copy);
                    copy.Add<ModelBase>();
                    copy.Add<ModelAddColorFunction>();
                    copy.Add<T>();
                });
            }
            return own.Spawn(parent).Get<T>();
        }

        void Destroy()
        {
            // The values are the copies made here; the keys belong to the package and must not be
            // destroyed.
            foreach (var template in pooled.Values)
            {
                ObjectPoolManager.shared.DestroyPool(template);
                ObjectHelper.Destroy(template);
            }
            pooled.Clear();
        }
    }

    sealed class State
    {
        public readonly ThemePools<ObstacleObject> Pieces = new();
        public readonly ThemePools<DecoObject> Decos = new();

        /// <summary>All other pool templates, by name.</summary>
        public readonly Dictionary<string, SceneObject> Named = [];
    }

    static State Pools => GameContext.Of<State>();

    /// <summary>The template of the scaffolds; null until it was prepared, like that of the upgrade signs below.</summary>
    public static ConstructObject? constructObjectPrefab =>
        Pools.Named.GetValueOrDefault(OrvoPath.ASSET_CONSTRUCT)?.Get<ConstructObject>();
    public static SceneObject? upgradeSignPrefab => Pools.Named.GetValueOrDefault(OrvoPath.ASSET_LEVELUP);

    public static T? LoadAsset<T>(string bundleName, string assetName) where T : Thing =>
        Kernel.pack.GetObject<T>($"packages/{bundleName}.qzp", assetName);

    internal static SceneObject? LoadSpecial(string name) => LoadAsset<SceneObject>(OrvoPath.BUNDLE_NAME_SPECIALOBJECTS, name);

    /// <summary>
    /// MakeRoom gets the side that first asks for a template; other sides with the same template
    /// reuse that result.
    /// </summary>
    public static ObstacleObject? SpawnObstacleObject(SceneObject parent, ObstacleTileSet? tileSet, TileSides side) =>
        Pools.Pieces.Spawn(parent, tileSet, tileSet?.Get(side), piece => IslandWoods.MakeRoom(piece, side));

    public static DecoObject? SpawnDecoObject(SceneObject parent, DecoSet? decoSet, int category, int index) =>
        Pools.Decos.Spawn(parent, decoSet, decoSet?.Get(category, index));

    public static MapSectionObject SpawnMapSectionObject(SceneObject parent) => SpawnBare<MapSectionObject>("SectionObj", parent);

    public static NavObstacle SpawnMapNavMesh(SceneObject parent) => SpawnBare<NavObstacle>("NavMesh", parent);

    public static SceneObject? SpawnMapObstacleRestorable(SceneObject parent) =>
        SpawnMark(OrvoPath.ASSET_OBSTACLE_ENABLE, parent);

    public static SceneObject? SpawnMapObstacleUnrestorable(SceneObject parent) =>
        SpawnMark(OrvoPath.ASSET_OBSTACLE_DISABLE, parent);

    public static SceneObject? SpawnMapObstacleRemovable(SceneObject parent) =>
        SpawnMark(OrvoPath.ASSET_OBSTACLE_REMOVE, parent);

    public static SceneObject? SpawnMapObstacleChosen(SceneObject parent) =>
        Special(OrvoPath.ASSET_OBSTACLE_CHOSEN)?.Spawn(parent);

    public static void Despawn(Component? instance) => Despawn(instance?.Object);

    public static void Despawn(SceneObject? instance)
    {
        if (!instance.Exists())
            return;
        // Stops the pulse and restores the scale, so that the next user of the pooled object does
        // not get it swollen.
        instance.Get<DecoObject>()?.PlayDeselected(); // a section is cleared while it blinks
        instance.Despawn();
    }

    public static void CreateConstructObjectPrefab() =>
        Special(OrvoPath.ASSET_CONSTRUCT, static copy => copy.Add<ConstructObject>());

    public static void CreateUpgradeSignPrefab() => Special(OrvoPath.ASSET_LEVELUP);

    /// <summary>Creates a sign for gold, wood or titanium; null for any other resource.</summary>
    public static SceneObject? GetEconomyObject(RESOURCE_TYPE type) =>
        mEconomyIndicateNames.ElementAtOrDefault((int)type) is { } name ? LoadSpecial(name)?.Clone() : null;

    /// <summary>Creates a copy of an event's object.</summary>
    public static SceneObject? GetEventObject(string name) => Required(name)?.Clone();

    static SceneObject? Required(string name)
    {
        var template = LoadSpecial(name);
        if (template is null)
            Stage.Current.Log.Line($"{OrvoPath.BUNDLE_PATH_SPECIALOBJECTS} has no template \"{name}\".");
        return template;
    }

    /// <summary>
    /// The first request for a name decides how its template is prepared; later ones ignore their
    /// argument. A missing template is not remembered, so each request searches and logs again.
    /// </summary>
    static SceneObject? Special(string name, Action<SceneObject>? prepare = null) =>
        Pools.Named.TryGetValue(name, out var known) ? known
        : Required(name) is { } template ? Pools.Named[name] = MakePool(template, prepare)
        : null;

    static SceneObject? SpawnMark(string name, SceneObject parent) =>
        Special(name, static copy => copy.Add<ModelBase>())?.Spawn(parent);

    static T SpawnBare<T>(string name, SceneObject parent) where T : Component, new()
    {
        if (!Pools.Named.TryGetValue(name, out var template))
        {
            // Built in code from an empty object, so this cannot fail for want of an asset. The
            // name shares Named with the asset templates and must differ from theirs.
            template = Pools.Named[name] = new SceneObject(name, ObjectPoolManager.shared.originalTM);
            template.Add<T>().CreatePool(0);
        }
        return template.Spawn(parent).Get<T>()!;
    }

    /// <summary>Makes a pool of a template's copy, so that the package keeps its template as it is.</summary>
    static SceneObject MakePool(SceneObject template, Action<SceneObject>? prepare)
    {
        var copy = template.Clone(ObjectPoolManager.shared.originalTM);
        // Must come before the pool is created, so that instances carry the added components.
        prepare?.Invoke(copy);
        copy.CreatePool(0);
        return copy;
    }
}
