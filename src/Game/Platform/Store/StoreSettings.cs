namespace Orvo.Game;

/// <summary>The behaviour of the simulated store, which replaces the device's store and takes no money.</summary>
public enum StoreManner
{
    /// <summary>Asks the player whether to buy, and delivers.</summary>
    Asks,

    /// <summary>Delivers half a minute after the player has agreed.</summary>
    Late,

    /// <summary>Takes no payment.</summary>
    Refuses,

    /// <summary>Takes the payment and does not answer any more in this run.</summary>
    Dies,

    /// <summary>Does not start.</summary>
    Closed,
}

/// <summary>The store through which the game sells. Catalogue and login are the same for both.</summary>
public enum StoreMarket { Google, One }

public sealed class StoreSettings
{
    public StoreMarket Market { get; set; }

    /// <summary>
    /// The game's licence key at the ONE store: an RSA public key, DER in Base64. The simulated store needs none.
    /// </summary>
    public string base64EncodedPublicKey { get; set; } = "";

    public StoreManner Manner { get; set; }

    /// <summary>
    /// The key that signs receipts. The simulated store and the local world must have the same one; it protects no money.
    /// </summary>
    public string SigningKey { get; set; } = "Orvo?pretend-till:7";
}
