namespace Orvo.Runtime;

/// <summary>
/// Sees to it that letters which an input method composes come before whatever interrupts them, and once. An input method itself
/// sends them late, twice or never when the player clicks or leaves the window behind a Korean syllable.
/// </summary>
/// <param name="reset">Lets the input method forget the letters that it composes.</param>
public sealed class Composer(Action reset)
{
    string composed = "";
    string withdrawn = ""; // what the input method has cleared without sending it
    int age; // of that, in rounds
    bool isNext; // whether the withdrawn letter follows one that is still to be sent: Wine clears both first
    string taken = ""; // letters that were taken from the input method, which may still send them

    /// <summary>Call it before the events of each frame.</summary>
    public void BeginRound()
    {
        isNext = false;
        if (++age > 3) // Wine clears the letters of a lost window up to this many frames before it tells of the loss
            withdrawn = "";
    }

    /// <summary>Adds an event, and before it the letters that it interrupts.</summary>
    public void Take(in InputEvent e, List<InputEvent> events)
    {
        switch (e.Kind)
        {
            case InputKind.Composing when string.IsNullOrEmpty(e.Text):
                if (composed == "")
                    return;
                (withdrawn, composed, age) = (composed, "", 0);
                break;
            case InputKind.Composing:
                isNext |= withdrawn != "" && age == 0;
                composed = e.Text;
                withdrawn = taken = "";
                break;
            case InputKind.Typed:
                bool isKnown = e.Text == taken;
                composed = isNext && withdrawn != e.Text ? withdrawn : "";
                withdrawn = taken = "";
                isNext = false;
                if (!isKnown)
                    events.Add(e);
                if (composed != "")
                    events.Add(new InputEvent(InputKind.Composing) { Text = composed });
                return;
            case InputKind.PointerPressed or InputKind.TouchBegan:
            case InputKind.KeyPressed when e.Key != Key.None: // others, such as Shift, belong to the letter
                Add(Finish(), events);
                break;
        }
        events.Add(e);
    }

    /// <summary>Ends the composing and returns the letters that were unfinished.</summary>
    public string Finish()
    {
        string last = composed;
        if (last == "")
            return "";
        reset();
        composed = "";
        return taken = last;
    }

    /// <summary>Adds the letters of a window that has lost the keyboard. Its input method has forgotten them.</summary>
    public void LoseFocus(List<InputEvent> events)
    {
        taken = composed == "" ? withdrawn : composed;
        composed = withdrawn = "";
        Add(taken, events);
    }

    static void Add(string letters, List<InputEvent> events)
    {
        if (letters != "")
            events.Add(new InputEvent(InputKind.Typed) { Text = letters });
    }
}
