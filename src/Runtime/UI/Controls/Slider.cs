namespace Orvo.Runtime;

/// <summary>
/// A control for a value in a range, with a filled bar and a knob. As a gauge it has no knob and cannot be used. Its callback is
/// called only when the value really changes, whether by a person or by code.
/// </summary>
public class Slider : Selectable, IDrag
{
    [Setting] float min;
    [Setting] float max = 1;
    [Setting] float value;
    [Setting] bool isWhole;
    [Setting] UIRect? fill;
    [Setting] UIRect? knob;
    float grip;

    public Action<float>? Changed { get; set; }

    public float Min
    {
        get => min;
        set
        {
            min = value;
            Follow();
        }
    }

    public float Max
    {
        get => max;
        set
        {
            max = value;
            Follow();
        }
    }

    public float Value { get => value; set => Set(value, withEvent: true); }

    /// <summary>Whether the value is always an integer.</summary>
    public bool IsWhole
    {
        get => isWhole;
        set
        {
            isWhole = value;
            Follow();
        }
    }

    /// <summary>The value as a fraction of the range, 0 to 1.</summary>
    public float Fraction
    {
        get => max > min ? (value - min) / (max - min) : 0;
        set => Value = min + (max - min) * value;
    }

    /// <summary>
    /// The element that extends from the left end of its parent to the value. Without it, a gauge on the same object is filled.
    /// </summary>
    public UIRect? Fill { get => fill; set => fill = value; }

    /// <summary>The element that is positioned at the value, within the width of its parent.</summary>
    public UIRect? Knob { get => knob; set => knob = value; }

    public void SetWithoutEvent(float wanted) => Set(wanted, withEvent: false);

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (!IsUsable)
            return;
        e.HasThreshold = false;
        grip = 0;
        if (knob is not null && knob.Rect.Contains(e.On(knob)))
            grip = e.On(knob).X - knob.Rect.Center.X; // taken by the knob, it does not jump
        else
            FollowPointer(e);
    }

    public void OnBeginDrag(PointerEvent e)
    {
    }

    public void OnDrag(PointerEvent e)
    {
        if (IsUsable)
            FollowPointer(e);
    }

    public void OnEndDrag(PointerEvent e)
    {
    }

    protected internal override void OnWake() => Show();

    void FollowPointer(PointerEvent e)
    {
        if ((knob ?? fill)?.Object.Parent?.Rect is not { } track || track.Size.X <= 0)
            return;
        Fraction = float.Clamp((e.On(track).X - grip - track.Rect.X) / track.Size.X, 0, 1);
    }

    void Follow()
    {
        Set(value, withEvent: true);
        Show();
    }

    void Set(float wanted, bool withEvent)
    {
        if (float.IsNaN(wanted))
            return;
        if (isWhole)
            wanted = MathF.Round(wanted);
        wanted = float.Max(min, float.Min(wanted, max));
        if (wanted == value)
            return;
        value = wanted;
        Show();
        if (withEvent)
            Changed?.Invoke(value);
    }

    void Show()
    {
        float fraction = Fraction;
        if (fill.Exists())
        {
            fill.AnchorMin = fill.AnchorMin with { X = 0 };
            fill.AnchorMax = fill.AnchorMax with { X = fraction };
        }
        else if (Object?.Get<Image>() is { FillMode: not FillMode.All } gauge)
        {
            gauge.FillAmount = fraction;
        }
        if (knob.Exists())
        {
            knob.AnchorMin = knob.AnchorMin with { X = fraction };
            knob.AnchorMax = knob.AnchorMax with { X = fraction };
        }
    }
}
