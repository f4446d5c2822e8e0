using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Plays effects by the names of their templates. Each template is loaded once; its copies come from a pool and return to it when
/// nothing of them is visible any more.
/// </summary>
public sealed class FxManager(PackageManager? packages = null)
{
    /// <summary>The templates by their names in lower case.</summary>
    readonly OrderedDictionary<string, FxObject> mTemplates = [];
    float mTimeScale = 1;

    /// <summary>The speed of all effects, current and future.</summary>
    public float timeScale
    {
        get => mTimeScale;
        set
        {
            mTimeScale = value;
            SetTimeScale(value);
        }
    }

    /// <summary>Changes the speed of the current effects only.</summary>
    public void SetTimeScale(float scale)
    {
        foreach (var template in mTemplates.Values)
        {
            foreach (var instance in ObjectPoolManager.shared.GetObjectPool(template.Object).GetActiveObjects())
                instance.Get<FxObject>()?.SetTimeScale(scale);
        }
    }

    /// <summary>Ends all effects.</summary>
    public void Release()
    {
        foreach (var template in mTemplates.Values)
            template.DespawnAll();
    }

    /// <summary>Plays an effect at a point of the world; null if there is none with that name.</summary>
    public FxObject? Play(string name, Vector3 position)
    {
        if (Play(name) is not { } effect)
            return null;
        effect.Object.Position = position;
        return effect;
    }

    /// <summary>Plays an effect that the caller will position.</summary>
    public FxObject? Play(string name)
    {
        var effect = Spawn(name);
        if (effect is null)
        {
            Create(name);
            effect = Spawn(name);
        }
        effect?.Object.SetActive(true); // its last owner may have hidden it
        effect?.SetTimeScale(mTimeScale);
        return effect;
    }

    public FxObject? Spawn(string name) => mTemplates.GetValueOrDefault(name.ToLowerInvariant())?.Spawn();

    /// <summary>Preloads an effect and creates its pool.</summary>
    public void Create(string assetName)
    {
        string key = assetName.ToLowerInvariant();
        if (mTemplates.ContainsKey(key))
            return;
        if ((packages ?? Kernel.pack).GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_FX, assetName) is not { } asset)
        {
            Stage.Current.Log.Once($"There is no effect \"{assetName}\".");
            return;
        }
        var template = asset.Clone();
        template.Name = asset.Name;
        foreach (var renderer in template.GetAllInChildren<Renderer>())
            renderer.SortingLayer = "Actor";
        template.CreatePool(0);
        var effect = template.Get<FxObject>() ?? template.Add<FxObject>();
        effect.key = key;
        if (effect.autoDestructable)
            template.Add<AutoDestructionFx>();
        mTemplates.Add(key, effect);
    }

    /// <summary>Preloads all effects that the table names for these scenes, at most one a frame.</summary>
    public IEnumerator Initialize(bool town, bool battle, bool worldmap)
    {
        foreach (var rows in EffectDataCollection.inst.collection.Values)
        {
            var row = rows[0];
            foreach (bool isWanted in (bool[])[town && row.town, battle && row.battle, worldmap && row.worldmap])
            {
                if (!isWanted)
                    continue;
                Create(row.name);
                yield return null;
            }
            yield return null;
        }
    }

    public void Initialize()
    {
        foreach (var rows in EffectDataCollection.inst.collection.Values)
            Create(rows[0].name);
    }
}

/// <summary>The names of effects that the code itself plays.</summary>
public static class FXID
{
    public const string FX_Deco = "FX_Deco";
}
