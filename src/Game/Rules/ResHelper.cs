namespace Orvo.Game;

/// <summary>
/// The arithmetic of resources. Costs, gains, stocks and caps are vectors indexed by <see cref="RESOURCE_TYPE"/>; a slot that a
/// vector lacks counts as 0.
/// </summary>
public static partial class ResHelper
{
    public const int GOLD = 0, WOOD = 1, TITANIUM = 2, FUEL = 3, CASH = 4;

    /// <summary>The code of the second premium coin. It has no slot in the vectors.</summary>
    public const int ZEPH_COIN = 100;

    public const int MAX = 5, MAX_RES = 4, MAX_REWARD_RES = 3, MAX_PILLAGE_RES = 3;

    /// <summary>A vector of zeros. It is shared, so nobody may write into it.</summary>
    public static readonly int[] EMPTY = new int[MAX];

    public static int GetArrayValueSafe(ReadOnlySpan<int> value, int index) => (uint)index < value.Length ? value[index] : 0;

    /// <summary>
    /// Whether somebody with this headquarters has a resource. Titanium needs a level; all others are available from the start.
    /// </summary>
    public static bool IsEnableRes(int type, int hqLevel) => type != TITANIUM || hqLevel >= Constants.APPEAR_TITANIUM_HQ_LEVEL;

    public static int[] SubtractSafe(ReadOnlySpan<int> target, ReadOnlySpan<int> subs) => Add(target, subs, -1);

    public static int[] AdditiveSafe(ReadOnlySpan<int> target, ReadOnlySpan<int> adds) => Add(target, adds, 1);

    static int[] Add(ReadOnlySpan<int> target, ReadOnlySpan<int> other, int sign)
    {
        int[] sum = new int[MAX];
        for (int i = 0; i < MAX; i++)
            sum[i] = GetArrayValueSafe(target, i) + sign * GetArrayValueSafe(other, i);
        return sum;
    }

    /// <summary>Makes a vector with an amount of one resource.</summary>
    public static int[] GetResArray(RESOURCE_TYPE type, int value)
    {
        int[] vector = new int[MAX];
        if ((uint)type < MAX)
            vector[(int)type] = value;
        return vector;
    }

    public static int GetTotalValue(ReadOnlySpan<int> values)
    {
        int sum = 0;
        foreach (int value in values)
            sum += value;
        return sum;
    }

    /// <summary>The number of slots that are not 0, negative ones included.</summary>
    public static int GetValidResourceCount(ReadOnlySpan<int> values) => values.Length - values.Count(0);

    public static bool IsValidResource(RESOURCE_TYPE type, ReadOnlySpan<int> values) => GetArrayValueSafe(values, (int)type) > 0;

    /// <summary>The index of the first slot above 0; gold if there is none.</summary>
    public static int GetValidResourceTypeIndex(ReadOnlySpan<int> values) =>
        int.Max(values.IndexOfAnyInRange(1, int.MaxValue), GOLD);

    /// <inheritdoc cref="GetValidResourceTypeIndex"/>
    public static RESOURCE_TYPE GetResourceType(ReadOnlySpan<int> values) => (RESOURCE_TYPE)GetValidResourceTypeIndex(values);

    /// <summary>The indexes of all slots above 0.</summary>
    public static List<int> GetValidResourceTypeIndexes(int[] values) =>
        [.. Enumerable.Range(0, values.Length).Where(i => values[i] > 0)];

    public static string GetResString(int[] values) => $"({string.Join(',', values)})";

    /// <summary>The part of a cost that a stock lacks, in as many slots as the cost has.</summary>
    public static int[] GetLack(ReadOnlySpan<int> cost, ReadOnlySpan<int> stock)
    {
        int[] lack = new int[cost.Length];
        FillLack(cost, stock, lack);
        return lack;
    }

    /// <summary>Writes what a stock lacks of a cost into the caller's vector. Returns whether anything is lacking.</summary>
    public static bool FillLack(ReadOnlySpan<int> cost, ReadOnlySpan<int> stock, Span<int> lack)
    {
        for (int i = 0; i < lack.Length; i++)
            lack[i] = int.Max(GetArrayValueSafe(cost, i) - GetArrayValueSafe(stock, i), 0);
        return lack.ContainsAnyExcept(0);
    }

    public static bool CanPay(ReadOnlySpan<int> cost, ReadOnlySpan<int> stock) => !FillLack(cost, stock, stackalloc int[MAX]);

    /// <summary>The stock after a gain. Gems have no cap; a stock that is above its cap stays as it is.</summary>
    public static int AddCapped(RESOURCE_TYPE type, int stock, int gain, int cap) =>
        (int)long.Max(stock, long.Min((long)stock + gain, type == RESOURCE_TYPE.CASH ? int.MaxValue : cap));

    /// <summary>The storage caps of a town. Every building counts, unless it is being built for the first time.</summary>
    public static int[] GetStorageCaps(IEnumerable<OwnBuildingInfo> buildings)
    {
        int[] caps = new int[MAX];
        foreach (var building in buildings)
        {
            for (int i = 0; building.level != 0 && i < MAX; i++)
                caps[i] += GetArrayValueSafe(building.data.storageResource, i);
        }
        return caps;
    }

    public static bool IsResType(POST_ITEM_TYPE type) => type is >= POST_ITEM_TYPE.GOLD and <= POST_ITEM_TYPE.CASH_NORMAL;

    /// <summary>The resource of a letter's item; gold if the item is not a resource.</summary>
    public static RESOURCE_TYPE PostTypeToResType(POST_ITEM_TYPE type) =>
        IsResType(type) ? (RESOURCE_TYPE)int.Min((int)type - 1, CASH) : RESOURCE_TYPE.GOLD;
}
