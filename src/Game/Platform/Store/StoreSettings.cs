namespace Orvo.Game;

/// <summary>How the pretend store treats a player. It stands in for the device's store, and takes no money.</summary>
public enum StoreManner
{
    /// <summary>Asks whether to buy, and delivers.</summary>
    Asks,

    /// <summary>Delivers half a minute after the player has agreed.</summary>
    Late,

    /// <summary>Takes no payment.</summary>
    Refuses,

    /// <summary>Takes the payment and is never heard of again in this run.</summary>
    Dies,

    /// <summary>Does not start.</summary>
    Closed,
}

/// <summary>The store that the game sells through. Catalogue and login are the same for both.</summary>
public enum StoreMarket { Google, One }

public sealed class StoreSettings
{
    public StoreMarket Market { get; set; }

    /// <summary>The game's licence key at the ONE store: an RSA public key, DER in Base64. The pretend one needs none.</summary>
    public string base64EncodedPublicKey { get; set; } = "";

    public StoreManner Manner { get; set; }

    /// <summary>Signs receipts. The pretend store and the local world must have the same; no money rests on it.</summary>
    public string SigningKey { get; set; } = "Orvo?pretend-till:7";
}
