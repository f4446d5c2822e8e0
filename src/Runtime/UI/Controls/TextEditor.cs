using System.Globalization;

namespace Orvo.Runtime;

/// <summary>The editing state of a text: caret, selection and undo. It never splits a character.</summary>
sealed class TextEditor
{
    const int MostSteps = 100;
    readonly List<(string Text, int Caret)> steps = [];
    bool isTyping;

    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    /// <summary>The beginning of the selection; equal to the caret if there is none.</summary>
    public int Anchor { get; private set; }

    /// <summary>The largest length of the text; 0 for no limit.</summary>
    public int Limit { get; set; }

    /// <summary>Whether no further letter fits.</summary>
    public bool IsFull => Limit > 0 && Text.Length >= Limit;

    public bool HasLines { get; set; }

    public int Start => int.Min(Caret, Anchor);
    public int End => int.Max(Caret, Anchor);
    public string Selected => Text[Start..End];

    /// <summary>Replaces the text from outside, with the caret at its end.</summary>
    public void Reset(string text)
    {
        Text = Cut(Clean(text), Limit);
        Caret = Anchor = Text.Length;
        steps.Clear();
        isTyping = false;
    }

    public void Move(int to, bool isSelecting)
    {
        Caret = int.Clamp(to, 0, Text.Length);
        if (!isSelecting)
            Anchor = Caret;
        isTyping = false;
    }

    public void SelectAll()
    {
        Anchor = 0;
        Move(Text.Length, isSelecting: true);
    }

    public void SelectWord(int at)
    {
        int start = int.Clamp(at, 0, Text.Length), end = start; // what is shown is longer while letters are being composed
        while (start > 0 && IsWord(Text[start - 1]))
            start--;
        while (end < Text.Length && IsWord(Text[end]))
            end++;
        Anchor = start;
        Move(end, isSelecting: true);
    }

    /// <summary>Replaces the selection by a text. Everything beyond the limit is left out.</summary>
    public void Insert(string inserted)
    {
        inserted = Clean(inserted);
        if (Limit > 0)
            inserted = Cut(inserted, int.Max(1, Limit - (Text.Length - (End - Start)))) is var cut
                && Text.Length - (End - Start) + cut.Length <= Limit ? cut : "";
        if (inserted == "")
            return;
        Keep(isTyped: inserted.Length == 1 && inserted != " " && Start == End);
        int start = Start;
        Text = Text[..start] + inserted + Text[End..];
        Caret = Anchor = start + inserted.Length;
    }

    /// <summary>Deletes the selection, or else a character or a word.</summary>
    public void Delete(bool isForward, bool isWord)
    {
        if (Start == End)
            Anchor = isForward ? Next(Caret, isWord) : Before(Caret, isWord);
        if (Start == End)
            return;
        Keep(isTyped: false);
        int start = Start;
        Text = Text[..start] + Text[End..];
        Caret = Anchor = start;
    }

    public void Undo()
    {
        if (steps.Count == 0)
            return;
        (Text, Caret) = steps[^1];
        Anchor = Caret;
        steps.RemoveAt(steps.Count - 1);
        isTyping = false;
    }

    public int Next(int from, bool isWord)
    {
        if (!isWord)
            return from < Text.Length ? from + StringInfo.GetNextTextElementLength(Text.AsSpan(from)) : from;
        while (from < Text.Length && IsWord(Text[from]))
            from++;
        while (from < Text.Length && !IsWord(Text[from]))
            from++;
        return from;
    }

    public int Before(int from, bool isWord)
    {
        if (isWord)
        {
            while (from > 0 && !IsWord(Text[from - 1]))
                from--;
            while (from > 0 && IsWord(Text[from - 1]))
                from--;
            return from;
        }
        int at = 0;
        for (int next = 0; next < from; next = Next(next, isWord: false))
            at = next;
        return at;
    }

    /// <summary>Stores the current text for undo. Letters typed in a row are one step.</summary>
    void Keep(bool isTyped)
    {
        if (!isTyped || !isTyping)
            steps.Add((Text, Caret));
        if (steps.Count > MostSteps)
            steps.RemoveAt(0);
        isTyping = isTyped;
    }

    string Clean(string text)
    {
        text = text.Replace("\r\n", "\n").Replace('\r', '\n').Replace('\t', ' ');
        if (!HasLines)
            text = text.Replace('\n', ' ');
        return text.AsSpan().ContainsAnyInRange('\0', '\t') || text.AsSpan().ContainsAnyInRange('\v', '\u001f')
            || text.Contains('\u007f')
            ? string.Concat(text.Where(static letter => letter == '\n' || !char.IsControl(letter)))
            : text;
    }

    /// <summary>The beginning of a text up to a limit, without splitting a character.</summary>
    static string Cut(string text, int most)
    {
        if (most <= 0 || text.Length <= most)
            return text;
        int end = 0;
        while (end + StringInfo.GetNextTextElementLength(text.AsSpan(end)) is var next && next <= most)
            end = next;
        return text[..end];
    }

    static bool IsWord(char letter) => char.IsLetterOrDigit(letter) || char.IsSurrogate(letter) || letter == '_';
}
