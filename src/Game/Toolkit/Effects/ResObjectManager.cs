using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>A page with counters to which icons fly.</summary>
public interface ICounterPage
{
    /// <summary>The object at which the icons of a resource arrive. A page with one counter ignores the index.</summary>
    SceneObject GetCounter(int typeIndex);

    /// <summary>Called when an icon has arrived.</summary>
    void PlayResourceAnimation(int typeIndex, string audio);
}

/// <summary>The icons that fly to their counters when the player gains something. A burst sends them one by one.</summary>
public sealed class ResObjectManager
{
    public enum Type { Exp, Res, Time, Event }

    public sealed class Info
    {
        public required ResObject template;
        public required SceneObject target;
        public required string fireAudio, reachAudio;
        public int typeIndex;
        public CoordSpace space;
        public Vector3 start;

        /// <summary>The number of icons that have not left yet.</summary>
        public int count;

        public float interval, accTime;
        public Action<int, string>? onReach;
    }

    readonly List<Info> mInfos = [];
    readonly ResObject?[] mResTemplate = new ResObject[ResHelper.MAX];
    ResObject? mExpTemplate, mTimeTemplate, mEventTemplate;

    public void Initialize()
    {
        mExpTemplate ??= Load(OrvoPath.ASSET_EXPOBJ);
        for (int i = 0; i < mResTemplate.Length; i++)
            mResTemplate[i] ??= Load(OrvoPath.ASSET_RESOBJ[i]);
        mTimeTemplate ??= Load(OrvoPath.ASSET_TIMEOBJ);
        mEventTemplate ??= Load("Snow");
    }

    static ResObject? Load(string name)
    {
        if (Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_SPECIALOBJECTS, name + ".prefab")?.Clone() is not { } copy)
            return null;
        var template = copy.Get<ResObject>() ?? copy.Add<ResObject>();
        template.CreatePool(0);
        return template;
    }

    public void FireExp(CoordSpace space, Vector3 start, int value) => FireAt("ui_user", Type.Exp, 0, space, start, value);

    public void FireRes(RESOURCE_TYPE resType, CoordSpace space, Vector3 start, int value) =>
        FireAt("ui_resource", Type.Res, (int)resType, space, start, value);

    public void FireTime(CoordSpace space, Vector3 start, SceneObject target, int value, Action<int, string>? onReach) =>
        Fire(Type.Time, 0, space, start, target, value, onReach);

    public void FireEvent(CoordSpace space, Vector3 start, SceneObject target, Action<int, string>? onReach) =>
        Fire(Type.Event, 0, space, start, target, 1, onReach);

    void FireAt(string pageName, Type type, int index, CoordSpace space, Vector3 start, int value)
    {
        if (Director.ui.GetUI(pageName) is ICounterPage page)
            Fire(type, index, space, start, page.GetCounter(index), value, page.PlayResourceAnimation);
    }

    /// <summary>
    /// Queues a burst of icons; the first one leaves in the next frame. If the icon's template is missing, nothing is shown.
    /// </summary>
    public void Fire(
        Type type, int resIndex, CoordSpace space, Vector3 position, SceneObject target, int value, Action<int, string>? onReach)
    {
        var (template, count) = type switch
        {
            Type.Exp => (mExpTemplate, ResHelper.ClampExpObjCount(value)),
            Type.Res => (mResTemplate[resIndex], ResHelper.ClampResObjCount((RESOURCE_TYPE)resIndex, value)),
            Type.Time => (mTimeTemplate, 1),
            _ => (mEventTemplate, 1),
        };
        if (value == 0 || template is null)
            return;
        float interval = Constants.RESOURCE_FX_BURST_DURATION / count;
        mInfos.Add(new Info
        {
            template = template, typeIndex = resIndex, space = space, start = position, target = target, onReach = onReach,
            count = count, interval = interval, accTime = interval,
            fireAudio = type == Type.Res ? audio_collect_res[resIndex] : audio_collect_xp,
            reachAudio = type == Type.Res ? audio_reach_res[resIndex] : audio_reach_xp,
        });
    }

    /// <summary>Moves the starting point of each waiting burst, in the order in which they were queued.</summary>
    public void FireUpdateStartPos(ReadOnlySpan<Vector3> startPos)
    {
        for (int i = 0; i < mInfos.Count && i < startPos.Length; i++)
            mInfos[i].start = startPos[i];
    }

    public void Update(float deltaTime)
    {
        foreach (var info in mInfos)
        {
            for (info.accTime += deltaTime; info.count > 0 && info.accTime >= info.interval; info.accTime -= info.interval)
            {
                info.count--;
                Fire(info);
            }
        }
        mInfos.RemoveAll(static info => info.count == 0);
    }

    static void Fire(Info info)
    {
        var icon = info.template.Spawn();
        icon.Object.SetParent(Director.canvas2DTM, keepWorldPlacement: false);
        string sound = info.fireAudio + GameContext.Of<RandomSource>().Range(1, audio_collect_count + 1);
        icon.Fire(info.space, info.start, info.target, sound, info.reachAudio, info.typeIndex, info.onReach);
    }
}
