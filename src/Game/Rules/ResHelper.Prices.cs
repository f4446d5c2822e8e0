using Orvo.Runtime;

namespace Orvo.Game;

// Prices in gems. Client and server must agree to the last gem: single precision, the same bits on every machine, rounded up.
public static partial class ResHelper
{
    /// <summary>The price in gems of all missing resources; the amounts' signs do not matter.</summary>
    public static int GetRequiredGem(ReadOnlySpan<int> resources)
    {
        int gems = 0;
        for (int i = 0; i < resources.Length; i++)
        {
            if (resources[i] != 0)
                gems += GetRequiredGem(MathF.Abs(resources[i]), (RESOURCE_TYPE)i);
        }
        return gems;
    }

    /// <summary>
    /// The price in gems of an amount of one resource. Except for fuel, a unit gets cheaper the more are bought.
    /// </summary>
    public static int GetRequiredGem(float purchaseQuantity, RESOURCE_TYPE resourceType)
    {
        if (resourceType == RESOURCE_TYPE.FUEL)
            return (int)MathF.Ceiling(Constants.FUEL_PRICE_PER_CASH * purchaseQuantity);
        float unit = UnitPrice(
            purchaseQuantity, Constants.CASH_VALUE_RESOURCE, Constants.SALE_DECREASE_RATE_RESOURCE,
            Constants.GRAPH_VARIABLE_RESOURCE, Constants.MOVE_GRAPH_X_RESOURCE);
        return (int)MathF.Ceiling(unit * purchaseQuantity * GetAbsoluteValue(resourceType));
    }

    /// <summary>The price in gems of remaining seconds.</summary>
    public static int GetRequiredGem(long sec)
    {
        if (sec < 1)
            return 0;
        float unit = UnitPrice(
            sec, Constants.CASH_VALUE_TIME, Constants.SALE_DECREASE_RATE_TIME, Constants.GRAPH_VARIABLE_TIME,
            Constants.MOVE_GRAPH_X_TIME);
        return (int)MathF.Ceiling(unit * sec);
    }

    static float UnitPrice(float quantity, float first, float discount, float exponent, float floor) =>
        first * SimMath.Pow(1 - discount, SimMath.Pow(quantity, exponent) - 1) + floor;

    /// <summary>The weight of a resource in its price.</summary>
    public static float GetAbsoluteValue(RESOURCE_TYPE type) => type switch
    {
        RESOURCE_TYPE.GOLD => Constants.ABSOLUTE_VALUE_GOLD,
        RESOURCE_TYPE.WOOD => Constants.ABSOLUTE_VALUE_WOOD,
        RESOURCE_TYPE.TITANIUM => Constants.ABSOLUTE_VALUE_TITANIUM,
        _ => 1,
    };

    /// <summary>The payment when gems buy the part of a cost that is lacking. They replace the cost's own gems.</summary>
    public static int[] GetDeductRes(ReadOnlySpan<int> required, ReadOnlySpan<int> lacked)
    {
        int[] paid = SubtractSafe(required, lacked);
        if (GetValidResourceCount(lacked) > 0)
            paid[CASH] = GetRequiredGem(lacked);
        return paid;
    }

    /// <summary>The refund for a cancelled construction.</summary>
    public static int[] GetRefund(ReadOnlySpan<int> buildCost)
    {
        int[] refund = new int[MAX];
        for (int i = 0; i < MAX; i++)
            refund[i] = int.Max(GetArrayValueSafe(buildCost, i), 0) / 2;
        return refund;
    }
}
