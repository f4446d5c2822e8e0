using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The anchors of the town's signs: one for each object that has signs, the nearer drawn over the farther.</summary>
public sealed class TagAnchorManager
{
    readonly OrderedDictionary<IAnchorObject, TagAnchor> mTagAnchors = [];
    readonly List<TagAnchor> mDels = [];
    readonly List<TagAnchor> byDepth = [];
    TagAnchor? mTagAnchorPrefab;
    bool mDirtyOrder;

    /// <summary>The parent of all anchors.</summary>
    public SceneObject TM { get; private set; } = null!;

    public bool isShowTags { get; private set; } = true;

    public void Initialize()
    {
        if (mTagAnchorPrefab is not null)
            return;
        TM = MakeNode("Tag Anchor Group", Director.canvas3DTM);
        mTagAnchorPrefab = MakeNode("Tag Anchor", TM).Add<TagAnchor>();
        mTagAnchorPrefab.CreatePool(0);
    }

    static SceneObject MakeNode(string name, SceneObject parent) => new SceneObject(name, parent).Add<UIRect>().Object;

    public void Release()
    {
        if (mTagAnchorPrefab is null)
            return;
        foreach (var anchor in mTagAnchors.Values)
            anchor.Clear();
        mDels.Clear();
        mTagAnchors.Clear();
        mTagAnchorPrefab.DespawnAll();
    }

    /// <summary>The anchor of an object. It is made if the object has none, and shown or hidden as all others are.</summary>
    public TagAnchor? GetAnchor(IAnchorObject? obj)
    {
        if (obj is null)
            return null;
        if (!mTagAnchors.TryGetValue(obj, out var anchor))
        {
            mTagAnchors.Add(obj, anchor = CreateTagAnchor());
            anchor.anchor = obj;
            SetDirtyOrder();
        }
        mDels.Remove(anchor);
        anchor.Show(isShowTags);
        return anchor;
    }

    public TagAnchor CreateTagAnchor()
    {
        var anchor = mTagAnchorPrefab!.Spawn();
        anchor.Initialize(this);
        return anchor;
    }

    /// <summary>Removes an anchor at the next <see cref="Update"/>, unless it is asked for again before.</summary>
    public void RemoveAnchor(TagAnchor anchor)
    {
        if (!mDels.Contains(anchor))
            mDels.Add(anchor);
    }

    public void ShowAllTags(bool show)
    {
        isShowTags = show;
        foreach (var anchor in mTagAnchors.Values)
            anchor.Show(show);
    }

    public void SetDirtyOrder() => mDirtyOrder = true;

    public void Update()
    {
        foreach (var anchor in mDels)
        {
            if (!anchor.IsEmpty())
                continue; // whoever held it has given it a sign since
            mTagAnchors.Remove(anchor.anchor!);
            anchor.Despawn();
        }
        mDels.Clear();
        foreach (var anchor in mTagAnchors.Values)
            anchor.UpdateTM();
        if (mDirtyOrder)
            PutInOrder();
    }

    void PutInOrder()
    {
        byDepth.Clear();
        foreach (var anchor in mTagAnchors.Values)
        {
            anchor.depth = Director.cam.ctrl.main.WorldToScreenPoint(anchor.position).Z;
            byDepth.Add(anchor);
        }
        UIManager.InsertionSort(byDepth, static (a, b) => b.depth.CompareTo(a.depth));
        for (int i = 0; i < byDepth.Count; i++)
        {
            if (byDepth[i].Object.SiblingIndex != i)
                byDepth[i].Object.SiblingIndex = i;
        }
        mDirtyOrder = false;
    }
}
