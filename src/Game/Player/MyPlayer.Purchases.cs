/*
 * Holds purchase records by product id: login rebuilds the list from the server's history, and an
 * update overwrites the product's record or adds one.
 */
namespace Orvo.Game;

/// <summary>The number and the time of the player's purchases of a product.</summary>
public sealed class PurchaseInfo
{
    public uint dataID;
    public long lastPurchasedTime;
    public int purchasedCount;

    /// <summary>Level of the headquarters at the last purchase.</summary>
    public int purchasedHQLevel;
}

public sealed partial class MyPlayer
{
    public List<PurchaseInfo> productPurchaseInfos { get; } = [];

    public void InitProductPurchaseInfo(ProductCoolTimeInfo[] history)
    {
        // Records left from an earlier login would otherwise survive for products missing in this
        // history.
        productPurchaseInfos.Clear();
        foreach (var product in history)
            UpdateProductPurchaseInfo(product);
    }

    public void UpdateProductPurchaseInfo(ProductCoolTimeInfo product)
    {
        // The values replace the old ones and are not added up: a count of 2 that receives 3
        // becomes 3, not 5.
        if (GetProductPurchaseInfo(product.idx) is not { } info)
            productPurchaseInfos.Add(info = new PurchaseInfo { dataID = product.idx });
        (info.lastPurchasedTime, info.purchasedCount, info.purchasedHQLevel) = (product.last, product.cnt, product.hq);
    }

    /// <summary>
    /// Returns the stored object itself, so changes to it show in the list; null if the product has
    /// no record.
    /// </summary>
    public PurchaseInfo? GetProductPurchaseInfo(uint dataID)
    {
        foreach (var info in productPurchaseInfos)
        {
            if (info.dataID == dataID)
                return info;
        }
        return null;
    }
}
