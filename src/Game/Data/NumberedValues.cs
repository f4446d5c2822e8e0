namespace Orvo.Game;

/// <summary>Values that are known by their number, from 1. Null is 0 or absent.</summary>
abstract class NumberedValues
{
    public object?[] All = [];

    public T Get<T>(int number) => number <= All.Length && All[number - 1] is T value ? value : default!;
}
