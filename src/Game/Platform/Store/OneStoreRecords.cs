namespace Orvo.Game;

/// <summary>A purchase in the form of the ONE store's plug-in.</summary>
public sealed record PurchaseData(
    string orderId, string packageName, string productId, long purchaseTime, string purchaseId, string developerPayload,
    int purchaseState = 0, int recurringState = 0)
{
    /// <exception cref="FormatException">It is no purchase.</exception>
    public static PurchaseData FromJson(string json) => JSONNode.Parse(json) is { IsObject: true } node
        ? new(
            node[nameof(orderId)].Text, node[nameof(packageName)].Text, node[nameof(productId)].Text,
            node[nameof(purchaseTime)].Long, node[nameof(purchaseId)].Text, node[nameof(developerPayload)].Text,
            node[nameof(purchaseState)].Int, node[nameof(recurringState)].Int)
        : throw new FormatException("A purchase is a JSON object.");

    public string ToJson() => JSONNode.Object(
        (nameof(orderId), orderId), (nameof(packageName), packageName), (nameof(productId), productId),
        (nameof(purchaseTime), purchaseTime), (nameof(purchaseId), purchaseId), (nameof(developerPayload), developerPayload),
        (nameof(purchaseState), purchaseState), (nameof(recurringState), recurringState)).ToString();
}

/// <summary>The plug-in's answer about a purchase; <paramref name="purchaseData"/> is JSON text itself.</summary>
public sealed record Onestore_PurchaseResponse(string productType, string purchaseData, string signature)
{
    /// <exception cref="FormatException">It is no JSON.</exception>
    public static Onestore_PurchaseResponse FromJson(string json)
    {
        var node = JSONNode.Parse(json);
        return new(node[nameof(productType)].Text, node[nameof(purchaseData)].Text, node[nameof(signature)].Text);
    }

    public string ToJson() => JSONNode.Object(
        (nameof(productType), productType), (nameof(purchaseData), purchaseData), (nameof(signature), signature)).ToString();
}

/// <summary>A product of the ONE store. Its price is a text for the player, such as "$4.99".</summary>
public sealed record ProductDetail(string productId, string type, string price, string title)
{
    /// <exception cref="FormatException">It is no JSON.</exception>
    public static ProductDetail FromJson(string json)
    {
        var node = JSONNode.Parse(json);
        return new(node[nameof(productId)].Text, node[nameof(type)].Text, node[nameof(price)].Text, node[nameof(title)].Text);
    }

    public string ToJson() => JSONNode.Object(
        (nameof(productId), productId), (nameof(type), type), (nameof(price), price), (nameof(title), title)).ToString();
}
