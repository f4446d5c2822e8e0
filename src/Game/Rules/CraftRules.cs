namespace Orvo.Game;

/// <summary>The prices of the laboratory's materials.</summary>
public static class CraftRules
{
    /// <summary>
    /// The cost of a batch of materials. The stock of resources pays for as many pieces as it covers, and gems for the others.
    /// </summary>
    public static int[] Cost(MaterialData material, int count, ReadOnlySpan<int> stock)
    {
        int each = material.requiredResourceCost;
        int covered = each <= 0 ? count : int.Min(count, stock[(int)material.requiredResourceType] / each);
        int[] cost = ResHelper.GetResArray(material.requiredResourceType, each * covered);
        if (covered < count)
            cost[ResHelper.CASH] = ResHelper.GetRequiredGem(each, RESOURCE_TYPE.GOLD) * (count - covered);
        return cost;
    }
}
