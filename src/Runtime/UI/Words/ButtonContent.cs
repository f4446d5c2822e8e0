using System.Collections;
using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The contents of a button. They move down with it when it is pressed, and their texts fade while it cannot be used. Their own
/// colours come back afterwards, unless a page has given them new ones.
/// </summary>
public sealed class ButtonContent : Component, IShowsState
{
    const float DownTime = 0.05f;
    const float UpTime = 0.1f;

    [Setting] float depth = 4; // how far the content sinks while the button is pressed
    [Setting] Colour disabledText = Colour.Black;
    readonly List<(Text Text, Colour Colour)> faded = [];
    bool isFaded;
    Vector2? home;
    SceneTask? moving;

    public Colour DisabledText { get => disabledText; set => disabledText = value; }

    public void ShowState(SelectionState state, bool instant)
    {
        var rect = Object.Rect!;
        home ??= rect.AnchoredPosition;
        var wanted = state == SelectionState.Pressed ? home.Value - new Vector2(0, depth) : home.Value;
        moving?.Stop();
        if (instant)
            rect.AnchoredPosition = wanted;
        else if (rect.AnchoredPosition != wanted)
            moving = StartTask(Move(rect, wanted, state == SelectionState.Pressed ? DownTime : UpTime));
        if (state == SelectionState.Disabled != isFaded)
            Fade();
    }

    IEnumerator Move(UIRect rect, Vector2 to, float seconds)
    {
        var from = rect.AnchoredPosition;
        for (float time = Stage.Clock.Delta; time < seconds; time += Stage.Clock.Delta)
        {
            rect.AnchoredPosition = Vector2.Lerp(from, to, time / seconds);
            yield return null;
        }
        rect.AnchoredPosition = to;
    }

    void Fade()
    {
        isFaded = !isFaded;
        foreach (var (text, colour) in faded)
        {
            if (text.Colour == disabledText) // otherwise a page has coloured it in the meantime
                text.Colour = colour;
        }
        faded.Clear();
        if (!isFaded)
            return;
        foreach (var text in Object.GetAllInChildren<Text>(inactiveToo: true))
        {
            if (text.Object.Parent?.Get<Image>()?.Skin == "badge")
                continue; // its background does not change either
            faded.Add((text, text.Colour));
            text.Colour = disabledText;
        }
    }
}
