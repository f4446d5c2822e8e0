namespace Orvo.Runtime;

/// <summary>Lets the lamp on its object flare up and fade each time that it is activated.</summary>
public sealed class Flare : Component, IAdvancing
{
    /// <summary>The lamp's strength over the duration, from 0 to 1.</summary>
    [Setting] Curve strength = new(new CurveKey(0, 1), new CurveKey(1, 0));

    [Setting] float seconds = 0.3f;

    /// <summary>Whether the flare starts again at its end, for flickering fires.</summary>
    [Setting] bool loops;

    PointLight? lamp;
    float time;

    protected internal override void OnEnabled()
    {
        time = 0;
        lamp = Object.Get<PointLight>();
        Shine();
    }

    public void Advance(float passed)
    {
        if (time >= seconds && !loops)
            return;
        time += passed;
        if (loops)
            time %= seconds;
        Shine();
    }

    void Shine()
    {
        if (lamp is null)
            return;
        lamp.Strength = strength.AtShare(time / seconds);
        lamp.Enabled = loops || time < seconds; // only so many lamps are drawn: one that is out takes nobody's place
    }
}
