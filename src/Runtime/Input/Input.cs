using System.Numerics;

namespace Orvo.Runtime;

public enum TouchPhase { Began, Moved, Stationary, Ended, Cancelled }

/// <summary>A finger on the screen in this frame. Its position counts from the lower left, in window points.</summary>
public readonly record struct Touch(long Finger, TouchPhase Phase, Vector2 Position);

/// <summary>
/// The state of mouse, fingers and keys in this frame. The window or a test feeds it events, which it passes on to
/// <see cref="Pointers"/> in order. An event that would overwrite an earlier one of the same frame waits for the next frame, so
/// code that polls sees even a click between two frames.
/// </summary>
public sealed class Input
{
    readonly Stage stage = Stage.Current;
    readonly Display display = Stage.Current.Parts.Get<Display>();
    readonly Queue<InputEvent> waiting = new();
    readonly List<Touch> touches = [];
    readonly HashSet<Key> keys = [];
    readonly HashSet<Key> keysDown = [];
    readonly SteadyHand hand = new(Stage.Current.Clock);

    /// <summary>
    /// The movement for which a dropped press was given back. It has the next frame to itself: code that polls must see where the
    /// drag began, and a movement back in the same frame would make a click of it.
    /// </summary>
    InputEvent? dragStart;

    int buttons;
    int buttonsDown;
    int buttonsUp;
    string clipboard = "";

    public Input() => stage.TakingInput += Take;

    /// <summary>The window, for its size, its clipboard and its input method; null in tests.</summary>
    public Window? Window { get; set; }

    /// <summary>The window's size in points.</summary>
    public Vector2 ScreenSize
    {
        get => display.Size;
        set => display.Resize(value);
    }

    /// <summary>The position of the mouse, in window points from the lower left.</summary>
    public Vector2 Position { get; private set; }

    /// <summary>
    /// The rotation of the wheel towards the user in this frame. A view that adds it to its distance comes nearer when the wheel
    /// is rolled away. For lists, <see cref="PointerEvent.Wheel"/> has the opposite sign.
    /// </summary>
    public float Wheel { get; private set; }

    /// <summary>The touches, in the order in which they began, including those that ended in this frame.</summary>
    public Items<Touch> Touches => new(touches);

    /// <summary>Whether any key or button is held, or was held for less than this frame.</summary>
    public bool IsAnyHeld => (buttons | buttonsDown) != 0 || keys.Count + keysDown.Count > 0;

    /// <summary>Whether a mouse button or a finger is held.</summary>
    public bool IsPressed => buttons != 0 || touches.Count > 0;

    /// <summary>Whether the back key was pressed: Escape, unless a text field has used it.</summary>
    public bool WentBack => WentDown(Key.Escape);

    public string Clipboard
    {
        get => Window?.Clipboard ?? clipboard;
        set
        {
            clipboard = value;
            if (Window is { } window)
                window.Clipboard = value;
        }
    }

    /// <summary>Whether a mouse button is held; 0 is the main one.</summary>
    public bool IsHeld(int button = 0) => (buttons & 1 << button) != 0;

    public bool WentDown(int button = 0) => (buttonsDown & 1 << button) != 0;

    public bool WentUp(int button = 0) => (buttonsUp & 1 << button) != 0;

    public bool WentDown(Key key) => keysDown.Contains(key);

    /// <summary>Emulates touches with the mouse; null when that is off.</summary>
    public MouseFingers? MouseFingers { get; set; }

    /// <summary>Queues an event for the next frame.</summary>
    public void Feed(in InputEvent e)
    {
        if (MouseFingers is { } fingers)
            fingers.Turn(e, ScreenSize, waiting.Enqueue);
        else
            waiting.Enqueue(e);
    }

    /// <summary>Whether a press would now be dropped as unintentional.</summary>
    /// <param name="position">In window points from the lower left.</param>
    public bool WouldDropPress(Vector2 position) => hand.IsAccident(position, stage.Parts.Get<Pointers>());

    /// <summary>
    /// Call it when a click has done something that the next one at the same place would undo, or when a question replaces
    /// another one with the same buttons. All further clicks of the burst then do nothing.
    /// </summary>
    public void TakeBurstAsOne() => hand.TakeBurstAsOne();

    /// <summary>
    /// Call it when a click has done something for which the next one at the same place would pay once more. The second click
    /// of a double click then does nothing, but a third one does: whoever clicks on and on means it.
    /// </summary>
    public void TakeDoubleClickAsOne() => hand.TakeDoubleClickAsOne();

    /// <summary>
    /// Call it when a page opens by itself, so that it does not get a press that was meant for what was there before.
    /// </summary>
    public void NoteSurprise(SceneObject page) => hand.NoteSurprise(page);

    /// <summary>Lets the player write into a text field.</summary>
    /// <param name="area">The place of the next letter, in window points from the lower left.</param>
    public void TakeText(Rect area) => Window?.TakeText(
        new PixelRect((int)area.X, (int)(ScreenSize.Y - area.Top), (int)area.Width, (int)area.Height));

    /// <summary>Ends the writing.</summary>
    public void EndText() => Window?.EndText();

    void Take()
    {
        BeginFrame();
        var pointers = stage.Parts.Get<Pointers>();
        if (dragStart is { } start)
        {
            dragStart = null;
            Take(start, pointers);
        }
        else
        {
            while (dragStart is null && waiting.TryPeek(out var e) && !WouldHideAnother(e))
            {
                waiting.Dequeue();
                if (IsMove(e) && waiting.TryPeek(out var next) && next.Kind == e.Kind && next.Pointer == e.Pointer)
                    continue; // only where it ends matters
                Take(e, pointers);
            }
        }
        pointers.EndInput();
    }

    void Take(in InputEvent e, Pointers pointers)
    {
        var position = e.Position with { Y = ScreenSize.Y - e.Position.Y };
        if (hand.GiveBack(e, position, pointers) is var (press, place))
        {
            Note(press, place);
            pointers.Take(press, place);
            dragStart = e;
            return;
        }
        if (hand.Take(e, position, pointers) is not { } steady)
            return;
        Note(e, steady);
        bool isUsed = pointers.Take(e, position);
        if (isUsed && e.Kind == InputKind.KeyPressed)
            keysDown.Remove(e.Key);
    }

    void BeginFrame()
    {
        if (Window is { } window)
            display.Follow(window);
        Wheel = 0;
        buttonsDown = 0;
        buttonsUp = 0;
        keysDown.Clear();
        touches.RemoveAll(static touch => touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled);
        for (int i = 0; i < touches.Count; i++)
            touches[i] = touches[i] with { Phase = TouchPhase.Stationary };
    }

    static bool IsMove(in InputEvent e) => e.Kind is InputKind.PointerMoved or InputKind.TouchMoved;

    /// <summary>
    /// Whether an event would overwrite another one of this frame. A frame has room for one press and one later release of a
    /// button, and for one phase of a touch.
    /// </summary>
    bool WouldHideAnother(in InputEvent e) => e.Kind switch
    {
        InputKind.PointerPressed => ((buttonsDown | buttonsUp) & 1 << (int)e.Pointer) != 0,
        InputKind.KeyPressed => e.Key != Key.None && keysDown.Contains(e.Key) && !keys.Contains(e.Key),
        InputKind.TouchEnded or InputKind.TouchCancelled or InputKind.TouchMoved or InputKind.TouchBegan =>
            FindTouch(e.Pointer) is >= 0 and var at && touches[at].Phase is not (TouchPhase.Stationary or TouchPhase.Moved),
        _ => false,
    };

    void Note(in InputEvent e, Vector2 position)
    {
        switch (e.Kind)
        {
            case InputKind.PointerMoved:
                Position = position;
                break;
            case InputKind.PointerPressed:
                Position = position;
                buttons |= 1 << (int)e.Pointer;
                buttonsDown |= 1 << (int)e.Pointer;
                break;
            case InputKind.PointerReleased:
                Position = position;
                buttons &= ~(1 << (int)e.Pointer);
                buttonsUp |= 1 << (int)e.Pointer;
                break;
            case InputKind.Wheel:
                Wheel -= e.Wheel;
                break;
            case InputKind.KeyPressed:
                if (keys.Add(e.Key))
                    keysDown.Add(e.Key);
                break;
            case InputKind.KeyReleased:
                keys.Remove(e.Key);
                break;
            case InputKind.TouchBegan:
                touches.Add(new Touch(e.Pointer, TouchPhase.Began, position));
                break;
            case InputKind.Hidden: // releases are not reported while the window is hidden
                buttonsUp |= buttons;
                buttons = 0;
                keys.Clear();
                for (int i = 0; i < touches.Count; i++)
                    touches[i] = touches[i] with { Phase = TouchPhase.Cancelled };
                break;
            case InputKind.TouchMoved or InputKind.TouchEnded or InputKind.TouchCancelled:
                if (FindTouch(e.Pointer) is >= 0 and var at)
                    touches[at] = new Touch(e.Pointer, PhaseOf(e.Kind), position);
                break;
        }
    }

    int FindTouch(long finger)
    {
        for (int i = 0; i < touches.Count; i++)
        {
            if (touches[i].Finger == finger)
                return i;
        }
        return -1;
    }

    static TouchPhase PhaseOf(InputKind kind) => kind switch
    {
        InputKind.TouchMoved => TouchPhase.Moved,
        InputKind.TouchEnded => TouchPhase.Ended,
        _ => TouchPhase.Cancelled,
    };
}
