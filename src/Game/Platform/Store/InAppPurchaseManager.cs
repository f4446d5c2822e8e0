namespace Orvo.Game;

/// <summary>Purchases in the store.</summary>
public sealed partial class InAppPurchaseManager
{
    public void Initialize(ProductManager productManager) { }
}
