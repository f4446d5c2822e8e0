namespace Orvo.Game;

// Conversions between a vector of resources and the record in which the network transfers it.
public static partial class ResHelper
{
    public static int[] Money2Res(Money money) => [money.gold, money.wood, money.titanium, money.fuel, money.cash];

    public static Money Res2Money(ReadOnlySpan<int> res) => new()
    {
        gold = GetArrayValueSafe(res, GOLD),
        wood = GetArrayValueSafe(res, WOOD),
        titanium = GetArrayValueSafe(res, TITANIUM),
        fuel = GetArrayValueSafe(res, FUEL),
        cash = GetArrayValueSafe(res, CASH),
    };

    public static void MoneyToResources(Money money, int[] resources) => Money2Res(money).CopyTo(resources, 0);

    public static Money Subtract(Money target, Money subs) => Res2Money(SubtractSafe(Money2Res(target), Money2Res(subs)));

    public static int GetTotalValue(Money money) => GetTotalValue(Money2Res(money));

    public static int GetValidResourceCount(Money money) => GetValidResourceCount(Money2Res(money));
}
