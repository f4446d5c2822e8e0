using System.Collections;
using System.Numerics;

namespace Orvo.Runtime;

/// <summary>A toggle with a knob, which slides to one side for on and to the other for off.</summary>
public sealed class Switch : Toggle
{
    const float SlideTime = 0.12f;
    const float Inset = 2;

    [Setting] UIRect? knob;
    [Setting] SceneObject? check;
    float side; // of the knob, from 0 for off to 1 for on
    SceneTask? sliding;

    public UIRect? Knob { get => knob; set => knob = value; }

    /// <summary>The element on the knob that is shown only while the switch is on.</summary>
    public SceneObject? Check { get => check; set => check = value; }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Place(On ? 1 : 0);
    }

    protected override void ShowOn()
    {
        base.ShowOn();
        check?.SetActive(On);
        sliding?.Stop();
        if (IsOn)
            sliding = StartTask(Slide(On ? 1 : 0));
    }

    IEnumerator Slide(float to)
    {
        while (side != to)
        {
            Place(SimMath.MoveTowards(side, to, Stage.Clock.RealDelta / SlideTime));
            yield return null;
        }
    }

    void Place(float wanted)
    {
        side = wanted;
        if (!knob.Exists())
            return;
        knob.AnchorMin = knob.AnchorMax = knob.Pivot = new Vector2(side, 0.5f);
        knob.AnchoredPosition = new Vector2(Inset - 2 * Inset * side, 0);
    }
}
