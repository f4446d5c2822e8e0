using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>An object in the scene over which signs can float.</summary>
public interface IAnchorObject
{
    Vector3 anchorPos { get; }
}

/// <summary>
/// Holds the signs of one object: follows it, faces the camera and grows with the distance. Signs have priority steps; only those
/// of the lowest step in use are shown, stacked upwards.
/// </summary>
public sealed class TagAnchor : Component
{
    public const int _TIMER_ = 1, _RES_BALLOON_ = 2, _NEW_BALLOON_ = 3, _OBSTACLE_COST_ = 4, _TEXT_BALLOON_ = 5;

    const float Gap = 1;

    readonly SortedList<int, List<UI3DBase>> mStepSet = [];
    TagAnchorManager mManager = null!;
    bool mShown;

    /// <summary>The object that the anchor follows.</summary>
    public IAnchorObject? anchor
    {
        get;
        set
        {
            field = value;
            UpdateTM();
        }
    }

    /// <summary>Whether the anchor is drawn over all others.</summary>
    public bool topMost { get; set; }

    /// <summary>The anchor's distance from the camera when the anchors were last sorted.</summary>
    public float depth { get => topMost ? 0 : field; set; }

    public Vector3 position => Object.Position;

    public void Initialize(TagAnchorManager manager)
    {
        mManager = manager;
        Object.SetParent(manager.TM, keepWorldPlacement: false);
        Object.SetActive(mShown = manager.isShowTags);
        topMost = false;
    }

    public void AddTag(int step, UI3DBase tag)
    {
        if (!mStepSet.TryGetValue(step, out var tags))
            mStepSet[step] = tags = [];
        if (tags.Contains(tag))
            return;
        tags.Add(tag);
        tag.Object.SetParent(Object, keepWorldPlacement: false);
        tag.Object.SetLocalPlacement(Vector3.Zero, Quaternion.Identity, Vector3.One);
        RefreshUI();
    }

    /// <summary>Hands a sign over to another parent, where it stays in its place. An anchor without signs is removed.</summary>
    public void RemoveTag(int step, UI3DBase tag, SceneObject? parent)
    {
        if (!mStepSet.TryGetValue(step, out var tags))
            return;
        tag.Object.SetParent(parent);
        tags.Remove(tag);
        if (IsEmpty())
            mManager.RemoveAnchor(this);
        else
            RefreshUI();
    }

    public bool IsEmpty() => mStepSet.Values.All(static tags => tags.Count == 0);

    public void RefreshUI()
    {
        bool isTaken = false;
        foreach (var tags in mStepSet.Values)
        {
            UIManager.InsertionSort(tags, static (a, b) => a.uiStep.CompareTo(b.uiStep));
            float y = 0;
            foreach (var tag in tags)
            {
                tag.Object.SetActive(!isTaken);
                tag.RTM.AnchoredPosition = new Vector2(0, y);
                y += tag.bound.Height + Gap;
            }
            isTaken |= tags.Count > 0;
        }
    }

    public void Show(bool show)
    {
        if (show == mShown)
            return;
        Object.SetActive(show);
        UpdateTM();
        UpdateUIView(show);
        mShown = show;
    }

    /// <summary>Shows or hides the anchor according to the manager's setting for all anchors.</summary>
    public void Leave() => Show(mManager.isShowTags);

    /// <summary>Forgets the anchor's signs, without touching them.</summary>
    public void Clear()
    {
        mStepSet.Clear();
        mShown = false;
    }

    public void UpdateUIView(bool view)
    {
        foreach (var tags in mStepSet.Values)
        {
            foreach (var tag in tags)
                tag.OnChangeAnchorView(view);
        }
    }

    /// <summary>
    /// Updates the anchor's position, angle and size. Only changes are written, so that signs which stand still are not laid out
    /// again.
    /// </summary>
    public void UpdateTM()
    {
        UpdatePosition();
        UpdateAngle();
        UpdateScale();
    }

    public void UpdatePosition()
    {
        if (anchor?.anchorPos is not { } wanted || wanted.IsEqual(position))
            return;
        Object.Position = wanted;
        mManager.SetDirtyOrder();
    }

    public void UpdateAngle() => UI3DBase.FaceCamera(Object);

    public void UpdateScale()
    {
        if (Director.cam.GetCurrInfo() is not { prop: { } prop } view)
            return;
        float zoom = (view.distance - prop.minDistance) / (prop.maxDistance - prop.minDistance);
        float scale = prop.ui3DMinScale + (prop.ui3DMaxScale - prop.ui3DMinScale) * zoom;
        if (Object.LocalScale.X != scale)
            Object.LocalScale = new Vector3(scale, scale, 1);
    }
}
