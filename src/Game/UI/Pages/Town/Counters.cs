using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The changes of a counter that wait until the icons that fly to it have arrived.</summary>
public sealed class ArrivalQueue<T>
{
    readonly Queue<(double Time, T Change)> waiting = [];

    public void Add(T change) => waiting.Enqueue((Stage.Current.Clock.Time, change));

    public void Clear() => waiting.Clear();

    /// <summary>Takes the oldest change, if it is due.</summary>
    public bool TryTake(out T change)
    {
        bool isDue = waiting.TryPeek(out var oldest)
            && Stage.Current.Clock.Time - oldest.Time > Constants.RESOURCE_FX_MOVE_DURATION;
        change = isDue ? waiting.Dequeue().Change : default!;
        return isDue;
    }
}

/// <summary>A number that glides to its new value, fast at first.</summary>
/// <param name="speed">The share of the remaining way that is covered in a second; by default that of the resource bar.</param>
public sealed class GlidingNumber(float? speed = null)
{
    public double Shown { get; private set; }
    public int Target { get; private set; }

    /// <summary>Whether the number must be drawn again.</summary>
    public bool IsChanging { get; private set; }

    /// <summary>The number to display: the nearest integer, with halves rounded up.</summary>
    public int Whole => Math.RoundToInt(Shown);

    public void Set(int shown, int target) => (Shown, Target, IsChanging) = (shown, target, true);

    public void GlideTo(int target) => (Target, IsChanging) = (target, true);

    /// <summary>Moves the number towards its new value.</summary>
    /// <returns>False if it has not changed, and needs no drawing.</returns>
    public bool Advance(float seconds)
    {
        if (!IsChanging)
            return false;
        Shown += (Target - Shown) * float.Clamp(seconds * (speed ?? Constants.RESOURCE_FX_PROGRESS_DURATION), 0, 1);
        if (Whole == Target)
            (Shown, IsChanging) = (Target, false);
        return true;
    }
}

/// <summary>
/// The display of a resource with a store: a gliding number, a mark for "full", and two gauges, of which the pale one shows the
/// larger amount while they differ.
/// </summary>
public sealed class StockGauge(Text value, Slider gauge, Slider rising, SceneObject full)
{
    readonly GlidingNumber amount = new();

    /// <summary>The capacity of the store. Without one the gauges do not move.</summary>
    public int Cap { get; private set; }

    public void Set(int shown, int target, int max)
    {
        amount.Set(shown, target);
        Cap = max;
        value.Value = TextHelper.NumberText(shown);
        MarkFull(false);
    }

    public void SetCap(int max)
    {
        Cap = max;
        GlideTo(amount.Target);
    }

    public void GlideTo(int target)
    {
        amount.GlideTo(target);
        if (target < Cap)
            MarkFull(false);
    }

    public void Advance(float seconds)
    {
        if (!amount.Advance(seconds))
            return;
        value.Value = TextHelper.NumberText(amount.Whole);
        if (Cap == 0)
            return;
        gauge.Value = (float)(double.Min(amount.Shown, amount.Target) / Cap);
        rising.Value = (float)(double.Max(amount.Shown, amount.Target) / Cap);
        if (!amount.IsChanging)
            MarkFull(amount.Target >= Cap);
    }

    void MarkFull(bool isFull)
    {
        full.SetActive(isFull);
        value.Colour = CV.Table![isFull ? "common_yellow" : OrvoC.ST_WHITE];
    }
}
