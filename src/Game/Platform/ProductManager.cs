namespace Orvo.Game;

/// <summary>The shop's catalogue.</summary>
public sealed partial class ProductManager
{
    /// <summary>Builds the catalogue from the product table for this device's store.</summary>
    public void Initialize() { }
}
