namespace Orvo.Game;

/// <summary>Values that are identified by their number, from 1. Null stands for 0 or an absent value.</summary>
abstract class NumberedValues
{
    public object?[] All = [];

    public T Get<T>(int number) => number <= All.Length && All[number - 1] is T value ? value : default!;
}
