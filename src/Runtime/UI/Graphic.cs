using System.Numerics;

namespace Orvo.Runtime;

/// <summary>What is seen of an element: a text, a picture. Its canvas asks it for its triangles when something has changed.</summary>
public abstract class Graphic : Component
{
    [Setting] Color color = Color.White;
    [Setting] bool isTarget = true;

    public Color Color
    {
        get => color;
        set
        {
            if (color == value)
                return;
            color = value;
            MarkChanged();
        }
    }

    /// <summary>Whether pointers find it. What only adorns lets them through.</summary>
    public bool IsTarget { get => isTarget; set => isTarget = value; }

    public UIRect Rect => Object.Rect!;

    /// <summary>Has its triangles built anew before the next drawing.</summary>
    public virtual void MarkChanged()
    {
    }

    /// <summary>Whether a pointer at a point of its own space touches it; its whole rectangle unless a type knows better.</summary>
    public virtual bool Contains(Vector2 point) => Rect.Rect.Contains(point);
}
