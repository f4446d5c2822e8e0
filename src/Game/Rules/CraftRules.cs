namespace Orvo.Game;

/// <summary>What the laboratory asks for its materials.</summary>
public static class CraftRules
{
    /// <summary>The cost of a batch: the pieces that the stock covers are paid from it, each of the others with gems.</summary>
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
