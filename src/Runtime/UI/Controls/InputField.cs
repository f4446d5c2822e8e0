using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// A text field of one or several lines, with mouse, clipboard and input method. Enter ends the input, Shift+Enter begins a line,
/// Tab goes to the next field.
/// </summary>
public class InputField : Selectable, IDrag, ITakesKeys
{
    const double DoubleClick = 0.4;

    [Setting] Text? label;
    [Setting] Graphic? placeholder;
    [Setting] TextMarks? marks;
    [Setting] string text = "";
    [Setting] int limit;
    [Setting] bool hasLines;
    [Setting] bool staysSelected; // whether it keeps the focus after Enter, as in a chat
    readonly TextEditor editor = new();
    string composed = "";
    double lastPress = -1;
    int presses;

    /// <summary>The text of the field. If code really changes it, <see cref="Changed"/> is raised as well.</summary>
    public string Text
    {
        get => text;
        set
        {
            if (value == text)
                return;
            editor.Reset(value ?? "");
            composed = "";
            Follow();
        }
    }

    /// <summary>The element that shows the text. It is moved so that the caret stays visible.</summary>
    public Text? Label { get => label; set => label = value; }

    /// <summary>The element that is shown while there is no text.</summary>
    public Graphic? Placeholder { get => placeholder; set => placeholder = value; }

    /// <summary>The element that draws caret and selection. It has the label's rectangle.</summary>
    public TextMarks? Marks { get => marks; set => marks = value; }

    /// <summary>The largest number of characters; 0 for no limit.</summary>
    public int Limit
    {
        get => limit;
        set => editor.Limit = limit = value;
    }

    /// <summary>Whether the text can have several lines.</summary>
    public bool HasLines
    {
        get => hasLines;
        set => editor.HasLines = hasLines = value;
    }

    /// <summary>Whether the field has the keyboard focus.</summary>
    public bool IsSelected { get; private set; }

    /// <summary>Whether the input was ended with Enter; for <see cref="Ended"/>.</summary>
    public bool IsConfirmed { get; private set; }

    public Action<string>? Changed { get; set; }

    /// <summary>Called when the input has ended, with Enter or because something else was pressed.</summary>
    public Action<string>? Ended { get; set; }

    public Action? Selected { get; set; }

    /// <summary>Moves the text so that the caret is visible, for a field that has changed its size.</summary>
    public void ShowCaret() => Show();

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (!IsUsable || label is null)
            return;
        e.HasThreshold = false;
        double now = Stage.Clock.RealTime;
        presses = now - lastPress < DoubleClick ? presses + 1 : 1;
        lastPress = now;
        int at = label.IndexAt(e.On(label.Rect));
        if (presses == 1)
            editor.Move(at, isSelecting: false);
        else if (presses == 2)
            editor.SelectWord(at);
        else
            editor.SelectAll();
        Show();
    }

    public void OnBeginDrag(PointerEvent e)
    {
    }

    /// <summary>Extends the selection to the pointer.</summary>
    public void OnDrag(PointerEvent e)
    {
        if (!IsSelected || label is null || presses > 1)
            return;
        editor.Move(label.IndexAt(e.On(label.Rect)), isSelecting: true);
        Show();
    }

    public void OnEndDrag(PointerEvent e)
    {
    }

    public override void OnSelect()
    {
        if (!IsUsable)
            return;
        IsSelected = true;
        IsConfirmed = false;
        Show();
        Selected?.Invoke();
    }

    public override void OnDeselect()
    {
        if (!IsSelected)
            return;
        IsSelected = false;
        if (Object.Rect.Exists()) // a field that is being destroyed has no page left to tell
            editor.Insert(composed); // the page has closed behind an unfinished Korean syllable
        composed = "";
        Follow();
        Stage.Parts.Get<Input>().EndText();
        Ended?.Invoke(text);
    }

    /// <summary>
    /// Handles a key or typed text. Returns false for keys that have no effect here, so that other objects can use them.
    /// </summary>
    public bool OnKey(in InputEvent e)
    {
        if (!IsUsable)
            return false;
        switch (e.Kind)
        {
            case InputKind.Composing:
                composed = e.Text ?? "";
                if (composed != "" && editor.Start != editor.End)
                    editor.Delete(isForward: false, isWord: false); // the new letters replace the selection
                if (composed != "" && editor.IsFull)
                {
                    composed = "";
                    Stage.Parts.Get<Input>().EndText(); // the input method forgets the letter; Show lets it begin anew
                }
                break;
            case InputKind.Typed:
                composed = "";
                editor.Insert(e.Text ?? "");
                break;
            default:
                if (!PressKey(e))
                    return false;
                break;
        }
        Follow();
        return true;
    }

    protected internal override void OnWake()
    {
        (editor.Limit, editor.HasLines) = (limit, hasLines);
        editor.Reset(text);
        text = editor.Text;
        Show();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        if (IsSelected)
            Stage.Parts.Get<Pointers>().Select(null);
    }

    bool PressKey(in InputEvent e)
    {
        switch (e.Key)
        {
            case Key.Backspace or Key.Delete:
                editor.Delete(isForward: e.Key == Key.Delete, isWord: e.Control);
                return true;
            case Key.Left or Key.Right when !e.Shift && !e.Control && editor.Start != editor.End:
                editor.Move(e.Key == Key.Left ? editor.Start : editor.End, isSelecting: false);
                return true;
            case Key.Left:
                editor.Move(editor.Before(editor.Caret, e.Control), e.Shift);
                return true;
            case Key.Right:
                editor.Move(editor.Next(editor.Caret, e.Control), e.Shift);
                return true;
            case Key.Up or Key.Down or Key.Home or Key.End:
                editor.Move(IndexBeside(e.Key), e.Shift);
                return true;
            case Key.A when e.Control:
                editor.SelectAll();
                return true;
            case Key.C or Key.X when e.Control:
                if (editor.Selected != "")
                    Stage.Parts.Get<Input>().Clipboard = editor.Selected;
                if (e.Key == Key.X && editor.Selected != "")
                    editor.Delete(isForward: false, isWord: false);
                return true;
            case Key.V when e.Control:
                editor.Insert(Stage.Parts.Get<Input>().Clipboard);
                return true;
            case Key.Z when e.Control:
                editor.Undo();
                return true;
            case Key.Enter when e.Shift && hasLines:
                editor.Insert("\n");
                return true;
            case Key.Enter or Key.Escape when composed == "":
                End(isConfirmed: e.Key == Key.Enter);
                return true;
            case Key.Tab when composed == "":
                GoToNextField(isBackwards: e.Shift);
                return true;
            default:
                return false;
        }
    }

    void End(bool isConfirmed)
    {
        IsConfirmed = isConfirmed;
        if (isConfirmed && staysSelected)
            Ended?.Invoke(text);
        else
            Stage.Parts.Get<Pointers>().Select(null);
        IsConfirmed = false;
    }

    /// <summary>Selects the next field that a pointer could reach, which excludes pages behind a dialog.</summary>
    void GoToNextField(bool isBackwards)
    {
        if (Canvas.Above(Object) is not { IsInWorld: false } canvas)
            return;
        var fields = canvas.Object.GetAllInChildren<InputField>();
        int step = isBackwards ? fields.Count - 1 : 1;
        for (int at = (fields.IndexOf(this) + step) % fields.Count; fields[at] != this; at = (at + step) % fields.Count)
        {
            if (!fields[at].CanBePressed(canvas))
                continue;
            Stage.Parts.Get<Pointers>().Select(fields[at].Object);
            fields[at].editor.SelectAll();
            fields[at].Show();
            return;
        }
    }

    bool CanBePressed(Canvas canvas)
    {
        var middle = canvas.Object.ToLocal(Object.ToWorld(new Vector3(Object.Rect!.Rect.Center, 0)));
        var press = Stage.Parts.Get<Pointers>().MakeEvent(canvas.ToScreen(new Vector2(middle.X, middle.Y)));
        return IsUsable && Pointers.FindTaker(press.Hit.Object, PointerMoment.Down) == Object;
    }

    /// <summary>The position to which a key moves the caret, within the visible lines.</summary>
    int IndexBeside(Key key)
    {
        if (label is null || !hasLines)
            return key is Key.Up or Key.Home ? 0 : text.Length;
        var caret = label.CaretAt(editor.Caret);
        var point = key switch
        {
            Key.Up => caret.Center + new Vector2(0, caret.Height),
            Key.Down => caret.Center - new Vector2(0, caret.Height),
            Key.Home => caret.Center with { X = -1e5f },
            _ => caret.Center with { X = 1e5f },
        };
        return label.IndexAt(point);
    }

    /// <summary>Updates the field from the editor, and reports a new text.</summary>
    void Follow()
    {
        bool isNew = editor.Text != text;
        text = editor.Text;
        Show();
        if (isNew)
            Changed?.Invoke(text);
    }

    void Show()
    {
        if (!label.Exists())
            return;
        label.Value = composed == "" ? text : text.Insert(editor.Caret, composed);
        if (placeholder.Exists())
            placeholder.Enabled = label.Value == "";
        if (!IsSelected)
            label.Rect.AnchoredPosition = default;
        int caret = editor.Caret + composed.Length;
        if (marks.Exists())
            marks.Show(label, IsSelected, caret, composed == "" ? editor.Anchor : editor.Caret, isUnfinished: composed != "");
        if (!IsSelected || !label.IsOn)
            return;
        KeepInSight(label, label.CaretAt(caret));
        if (marks.Exists())
            marks.Rect.AnchoredPosition = label.Rect.AnchoredPosition;
        AskForText(label, label.CaretAt(caret));
    }

    /// <summary>
    /// Moves the text within its parent so that the caret is visible, and back when the text has become shorter: never farther
    /// than its first or last letter needs.
    /// </summary>
    static void KeepInSight(Text shown, Rect caret)
    {
        if (shown.Object.Parent?.Rect is not { } view)
            return;
        var seen = view.Rect;
        var moved = shown.Rect.AnchoredPosition;
        var rest = shown.Object.LocalPosition.AsVector2() - moved;
        var (first, last) = (MoveFor(shown.CaretAt(0), rest), MoveFor(shown.CaretAt(shown.Value.Length), rest));
        shown.Rect.AnchoredPosition = Vector2.Clamp(
            moved + MoveFor(caret, rest + moved),
            Vector2.Min(Vector2.Min(first, last), Vector2.Zero), Vector2.Max(Vector2.Max(first, last), Vector2.Zero));

        Vector2 MoveFor(Rect part, Vector2 at)
        {
            var move = Vector2.Max(seen.Min - part.Min - at, Vector2.Zero) - Vector2.Max(part.Max + at - seen.Max, Vector2.Zero);
            return part.Height > seen.Height ? move with { Y = 0 } : move;
        }
    }

    /// <summary>Starts the input method, with its candidates at the caret.</summary>
    void AskForText(Text shown, Rect caret)
    {
        if (Canvas.Above(Object) is not { IsInWorld: false } canvas)
            return;
        var (low, high) = (OnCanvas(caret.Min), OnCanvas(caret.Max));
        Stage.Parts.Get<Input>().TakeText(new Rect(low.X, low.Y, 1, high.Y - low.Y));

        Vector2 OnCanvas(Vector2 point)
        {
            var there = canvas.Object.ToLocal(shown.Object.ToWorld(new Vector3(point, 0)));
            return canvas.ToScreen(new Vector2(there.X, there.Y));
        }
    }
}

/// <summary>
/// Draws the caret of a text field, which blinks, and marks the selection or the text that is still being composed.
/// </summary>
public sealed class TextMarks : Graphic
{
    const float Blink = 0.5f;
    const float LineWidth = 2;
    const float LineUp = 2;

    [Setting] Colour selection = new(0.11f, 0.49f, 0.55f, 0.3f); // the colour behind selected text
    Text? text;
    bool isWriting;
    bool isUnfinished;
    bool isCaretSeen;
    int caret;
    int anchor;
    float time;

    /// <summary>Shows the caret and the marked text.</summary>
    /// <param name="label">The label of the field.</param>
    /// <param name="writes">Whether the field is being edited.</param>
    /// <param name="at">The position of the caret.</param>
    /// <param name="from">The other end of the marked text.</param>
    /// <param name="isUnfinished">Whether an input method is still composing that text: it is then underlined, not
    /// selected.</param>
    internal void Show(Text label, bool writes, int at, int from, bool isUnfinished)
    {
        (text, isWriting, caret, anchor, time) = (label, writes, at, from, 0);
        this.isUnfinished = isUnfinished;
        isCaretSeen = writes;
        Enabled = writes;
        MarkChanged();
    }

    protected internal override void OnEachFrame()
    {
        time += Stage.Clock.RealDelta;
        bool isSeen = isWriting && time % (2 * Blink) < Blink;
        if (isSeen == isCaretSeen)
            return;
        isCaretSeen = isSeen;
        MarkChanged();
    }

    protected internal override void Fill(UIMesh mesh)
    {
        if (!isWriting || !text.Exists())
            return;
        for (int at = int.Min(caret, anchor), end = int.Max(caret, anchor); at < end;)
        {
            var first = text.CaretAt(at);
            var last = first;
            int start = at;
            while (at < end && text.CaretAt(at + 1) is var next && next.Y == first.Y)
            {
                last = next;
                at++;
            }
            if (at == start)
                at++; // the line's last character ends on the next line
            var part = first with { Width = float.Max(last.X - first.X, 4) };
            if (isUnfinished)
                mesh.AddQuad(mesh.Snap(part with { Y = part.Y + LineUp, Height = LineWidth }), Colour);
            else
                mesh.AddQuad(part, selection);
        }
        var place = text.CaretAt(caret);
        if (isCaretSeen && (caret == anchor || isUnfinished))
            mesh.AddQuad(mesh.Snap(place), Colour);
    }
}
