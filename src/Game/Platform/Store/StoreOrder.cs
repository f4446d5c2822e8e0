using System.Security.Cryptography;
using System.Text;

namespace Orvo.Game;

/// <summary>A purchase in the simulated store: the data that the store signs and a server verifies.</summary>
/// <param name="OrderId">The store's id of the purchase.</param>
/// <param name="ProductId">The product's <see cref="ProductData.storePurchaseCode"/>.</param>
/// <param name="Payload">The data from the game: the server's transaction.</param>
public sealed record StoreOrder(string OrderId, string ProductId, string Payload)
{
    /// <summary>
    /// Verifies the fields "PURCHASE" and "SIGNATURE" of a request and returns their order; null unless the store has signed
    /// exactly this data.
    /// </summary>
    public static StoreOrder? Verify(string purchase, string signature)
    {
        try
        {
            string json = Decode(purchase);
            return IsSigned(json, signature) ? FromJson(json) : null;
        }
        catch (FormatException)
        {
            return null;
        }
    }

    /// <summary>
    /// Verifies the field "TID" of a request and returns its order; null unless the store has signed it for this product and
    /// transaction.
    /// </summary>
    public static StoreOrder? VerifyPurchaseId(string purchaseId, string productId, string payload) =>
        purchaseId.Split('.') is [var id, var signature] && new StoreOrder(id, productId, payload) is var order
            && IsSigned(order.ToJson(), signature)
            ? order
            : null;

    /// <exception cref="FormatException">It is no order.</exception>
    public static StoreOrder FromJson(string json)
    {
        var order = JSONNode.Parse(json);
        var payload = JSONNode.Parse(order["developerPayload"].Text);
        return new(order["orderId"].Text, order["productId"].Text, Decode(payload["developerPayload"].Text));
    }

    public string ToJson() => Json(
        ("orderId", OrderId), ("productId", ProductId), ("developerPayload", Json(("developerPayload", Encode(Payload)))));

    /// <summary>The order with its signature, in the form in which the store passes it to the game.</summary>
    public string ToReceipt() => Json(("Payload", Json(("json", ToJson()), ("signature", Sign(ToJson())))));

    /// <summary>The order's id with its signature, because the ONE store's request contains nothing but this id.</summary>
    public string ToPurchaseId() => $"{OrderId}.{Sign(ToJson())}";

    static bool IsSigned(string json, string signature) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(Sign(json)), Encoding.UTF8.GetBytes(signature));

    public static string Sign(string json) => Convert.ToBase64String(
        HMACSHA256.HashData(Encoding.UTF8.GetBytes(GameContext.Of<StoreSettings>().SigningKey), Encoding.UTF8.GetBytes(json)));

    public static string Encode(string text) => Convert.ToBase64String(Encoding.UTF8.GetBytes(text));

    public static string Decode(string base64) => Encoding.UTF8.GetString(Convert.FromBase64String(base64));

    static string Json(params ReadOnlySpan<(string Key, string Text)> members)
    {
        var node = JSONNode.Object();
        foreach (var (key, text) in members)
            node[key] = text;
        return node.ToString();
    }
}
