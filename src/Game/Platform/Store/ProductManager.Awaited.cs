/*
 * Accepts product infos without reading them, so a call changes no state.
 */
namespace Orvo.Game;

public sealed partial class ProductManager
{
    public void RefreshProductData(ProductInfo[] products) { }
}
