using System.Numerics;

namespace Orvo.Runtime;

public enum InputKind
{
    PointerMoved, PointerPressed, PointerReleased, Wheel,
    TouchBegan, TouchMoved, TouchEnded, TouchCancelled,
    KeyPressed, KeyReleased, Typed, Composing,
    Resized, Hidden, Shown, CloseRequested,
}

/// <summary>The keys that the program can distinguish; letters are reported only while control is held.</summary>
public enum Key
{
    None, Escape, Enter, Backspace, Delete, Tab, Left, Right, Up, Down, Home, End, PageUp, PageDown, Space, F11, F12,
    A, C, V, X, Z,
}

/// <summary>An input event of the window. Positions are window points from the upper left.</summary>
public readonly record struct InputEvent(InputKind Kind, Vector2 Position = default)
{
    /// <summary>The mouse button, 0 for the main one, or the finger.</summary>
    public long Pointer { get; init; }

    /// <summary>The rotation of the wheel; up is positive.</summary>
    public float Wheel { get; init; }

    public Key Key { get; init; }

    /// <summary>Whether the event is a key repeat.</summary>
    public bool IsRepeat { get; init; }

    public bool Shift { get; init; }
    public bool Control { get; init; }
    public bool Alt { get; init; }

    /// <summary>Typed text, or the unfinished text of an input method.</summary>
    public string? Text { get; init; }
}
