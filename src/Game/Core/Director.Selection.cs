using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>An object of the scene that can be selected: a building, a map section, an explorer.</summary>
public interface ISelectableObject
{
    void OnSelected();

    void OnDeselect();

    /// <summary>Whether a scene object is the one of this selectable object.</summary>
    bool IsEqual(SceneObject go);

    bool isDragable { get; }

    SceneObject GetSceneObject();

    /// <summary>
    /// Finds the distance at which a pointer's ray meets what is seen of the object, by default its collider. Returns false if
    /// the ray passes by, or if the object cannot be selected now. Only objects with a collider on the ray are asked.
    /// </summary>
    bool IsMet(in Ray ray, out float distance)
    {
        distance = 0;
        return GetSceneObject().GetInChildren<BoxCollider>() is { } collider && ray.Hits(collider.WorldBox, out distance);
    }
}

/// <summary>The game's single selection, and the routing of pointer events from scene objects to the current scene.</summary>
public static partial class Director
{
    sealed class SelectionState
    {
        public ISelectableObject? Selected;
        public bool IsFixed;

        /// <summary>Whether the selected object is being dragged.</summary>
        public bool IsDragging;

        /// <summary>Whether any selectable object is being dragged. Clicks are ignored then.</summary>
        public bool IsDragGesture;
    }

    static SelectionState Choice => GameContext.Of<SelectionState>();

    /// <summary>The current selection. Setting it is ignored while the selection is fixed.</summary>
    public static ISelectableObject? selection
    {
        get => Choice.Selected;
        set
        {
            if (!Choice.IsFixed && value != Choice.Selected)
                SetSelection(value);
        }
    }

    /// <summary>The fixed selection. Setting an object fixes the selection on it; null releases it.</summary>
    public static ISelectableObject? fixSelection
    {
        get => Choice.IsFixed ? Choice.Selected : null;
        set
        {
            Choice.IsFixed = value is not null;
            SetSelection(value);
        }
    }

    public static void ReleaseFixedSelectionState() => Choice.IsFixed = false;

    public static bool IsSelected(ISelectableObject obj) => Choice.Selected == obj;

    public static bool IsFixSelected(ISelectableObject obj) => Choice.IsFixed && IsSelected(obj);

    public static bool IsDragging(ISelectableObject obj) => Choice.IsDragging && IsSelected(obj);

    /// <summary>
    /// Updates the pointers' preference for the selected object. Call it when the object's colliders have changed.
    /// </summary>
    public static void UpdateSelectionPriority(ISelectableObject obj)
    {
        if (IsSelected(obj))
            SetPrioritySelection(obj);
    }

    public static void OnSelectObject(ISelectableObject obj, Type type)
    {
        if (IsSelected(obj))
            Change.Current?.OnSelectObject(obj, type);
    }

    public static void OnDeselectObject(ISelectableObject obj, Type type)
    {
        if (IsSelected(obj))
            Change.Current?.OnDeselectObject(obj, type);
    }

    public static void OnBeginDragObject(ISelectableObject obj, Type type, Vector3 eventPos)
    {
        if (Change.Current is { } scene && IsSelected(obj) && !Choice.IsDragging)
        {
            Choice.IsDragging = true;
            scene.OnBeginDragObject(obj, type, eventPos);
        }
        Choice.IsDragGesture = true;
    }

    public static void OnDragObject(ISelectableObject obj, Type type, Vector3 eventPos)
    {
        if (IsDragging(obj))
            Change.Current?.OnDragObject(obj, type, eventPos);
    }

    public static void OnEndDragObject(ISelectableObject obj, Type type, Vector3 eventPos)
    {
        if (Change.Current is { } scene && IsDragging(obj))
        {
            Choice.IsDragging = false;
            scene.OnEndDragObject(obj, type, eventPos);
        }
        Choice.IsDragGesture = false;
    }

    public static void OnClickObject(ISelectableObject obj, Type type)
    {
        if (!Choice.IsDragGesture)
            Change.Current?.OnClickObject(obj, type);
    }

    /// <summary>Turns pointer input on or off for the scene and the pages. System messages still receive input.</summary>
    public static void EnabledRaycaster(bool enable)
    {
        cam.ctrl.raycasterEnable = enable;
        canvasNotice.TakesPointers = enable;
        canvas2D.TakesPointers = enable;
        canvas3D.TakesPointers = enable;
    }

    static void InitSelector()
    {
        Kernel.input.SetExceptFilter(InputExceptFilter);
        Choice.IsFixed = false;
        Choice.Selected = null;
    }

    static void SetSelection(ISelectableObject? value)
    {
        Choice.Selected?.OnDeselect();
        (Choice.Selected, Choice.IsDragging) = (value, false);
        SetPrioritySelection(value);
        value?.OnSelected();
    }

    /// <summary>Makes pointers prefer the selected object where several are equally near.</summary>
    static void SetPrioritySelection(ISelectableObject? value)
    {
        cam.ctrl.raycaster.prioritySelection = value is null
            ? null
            : [.. value.GetSceneObject().GetAllInChildren<BoxCollider>().Select(collider => collider.Object)];
    }

    /// <summary>Whether a touch on this object drags the selected object instead of the view.</summary>
    static bool InputExceptFilter(SceneObject go) => Choice.Selected is { isDragable: true } selected && selected.IsEqual(go);

    static void OnClick()
    {
        bool isAllowed = Change.Current?.AllowClick() ?? true;
        if (isAllowed && !Choice.IsFixed && Choice.Selected is not null && !Kernel.input.IsClickOverSelected)
            selection = null;
    }

    static void OnGroundClick(Vector3 pos)
    {
        if (!Change.IsChanging && !Kernel.input.IsClickOverSelected)
            Change.Current?.OnGroundClick(pos);
    }
}
