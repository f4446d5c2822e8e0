using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// An area that can be clicked although its graphic lets pointers through, so that the element behind it gets the click as well.
/// It reacts only while no other part of the interface covers it.
/// </summary>
public sealed class UIRaypassButton : Component, IArea
{
    readonly List<PointerHit> hits = [];
    [Setting] Graphic? _targetGraphic;
    [Setting] bool _blockRaycast;
    bool _checkClick;

    public Action? onClick { get; set; }

    /// <summary>Whether the area's graphic blocks pointers.</summary>
    public bool blockRaycast
    {
        get => _blockRaycast;
        set
        {
            _blockRaycast = value;
            ChangeBlockRaycast(value);
        }
    }

    protected override void OnWake()
    {
        if (Object.Get<BoxCollider>() is null)
            Object.Add<BoxCollider>();
        Object.Get<BoxCollider>()!.IsTrigger = true;
    }

    protected override void OnStart()
    {
        _targetGraphic ??= Object.GetInChildren<Graphic>(inactiveToo: true);
        ChangeBlockRaycast(_blockRaycast);
    }

    /// <summary>Adjusts the clickable area to the rectangle, which changes with the window's size.</summary>
    protected override void OnEachFrame()
    {
        var (area, rect) = (Object.Get<BoxCollider>()!, Object.Get<UIRect>()!.Rect);
        (area.Center, area.Size) = (new Vector3(rect.Center, 0), new Vector3(rect.Size, 1));
    }

    public void ChangeBlockRaycast(bool block)
    {
        if (_targetGraphic is not null)
            _targetGraphic.IsTarget = block;
    }

    public void OnAreaPressed(PointerEvent e) => _checkClick = CheckTopMost(e);

    public void OnAreaReleased(PointerEvent e)
    {
        if (_checkClick)
            onClick?.Invoke();
    }

    /// <summary>Whether no graphic covers the area, either on a higher canvas or drawn later on its own.</summary>
    bool CheckTopMost(PointerEvent e)
    {
        if (_targetGraphic?.Canvas is not { } own)
            return false;
        Stage.Parts.Get<Pointers>().FindAll(e, hits);
        foreach (var hit in hits)
        {
            if (hit.Graphic is not { Canvas: { } other } graphic)
                continue;
            if (other == own ? graphic.Depth > _targetGraphic.Depth : other.Order > own.Order)
                return false;
        }
        return true;
    }
}
