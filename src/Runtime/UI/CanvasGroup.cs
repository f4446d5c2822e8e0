namespace Orvo.Runtime;

/// <summary>Fades, blocks or silences all elements below.</summary>
public sealed class CanvasGroup : Component
{
    [Setting] float alpha = 1;
    [Setting] bool isInteractable = true;
    [Setting] bool blocksPointers = true;

    public float Alpha { get => alpha; set => alpha = value; }

    /// <summary>Whether the controls below can be used.</summary>
    public bool IsInteractable { get => isInteractable; set => isInteractable = value; }

    /// <summary>Whether pointers find anything below; else they go through.</summary>
    public bool BlocksPointers { get => blocksPointers; set => blocksPointers = value; }
}
