namespace Orvo.Runtime;

/// <summary>
/// Sets alpha, interactability and pointer blocking for all elements below. At alpha 0 nothing is drawn or hit, and it costs no
/// time.
/// </summary>
public sealed class CanvasGroup : Component
{
    [Setting] float alpha = 1;
    [Setting] bool isInteractable = true;
    [Setting] bool blocksPointers = true;

    public float Alpha
    {
        get => alpha;
        set
        {
            if (alpha == value)
                return;
            alpha = value;
            NoteChange();
        }
    }

    /// <summary>Whether the controls below the group can be used.</summary>
    public bool IsInteractable
    {
        get => isInteractable;
        set
        {
            if (isInteractable == value)
                return;
            isInteractable = value;
            if (Object is not null)
                Selectable.RefreshAll(Object);
        }
    }

    /// <summary>Whether pointers find the elements below the group, and do not pass through them.</summary>
    public bool BlocksPointers
    {
        get => blocksPointers;
        set
        {
            if (blocksPointers == value)
                return;
            blocksPointers = value;
            NoteChange();
        }
    }

    protected internal override void OnEnabled() => NoteChange();

    protected internal override void OnDisabled() => NoteChange();

    void NoteChange()
    {
        if (Object is not null)
            Canvas.Above(Object)?.Mesh.MarkOrder();
    }
}
