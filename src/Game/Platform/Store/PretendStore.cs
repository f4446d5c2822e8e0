using System.Collections;
using System.Globalization;
using Orvo.Runtime;

namespace Orvo.Game;

public enum PurchaseFailureReason { UserCancelled, PaymentDeclined, DuplicateTransaction }

/// <summary>Receives a store's events.</summary>
public interface IStoreListener
{
    /// <summary>Called when a product is paid. It stays among the unconfirmed purchases until it is confirmed.</summary>
    void OnPurchaseDelivered(StoreProduct product);

    void OnPurchaseFailed(StoreProduct product, PurchaseFailureReason reason);
}

/// <summary>A product of the store, with its price in the player's country.</summary>
public sealed record StoreProduct(string id, decimal localizedPrice, string isoCurrencyCode, string localizedPriceString)
{
    /// <summary>The purchase of the product that is paid and not confirmed.</summary>
    internal StoreOrder? Pending { get; set; }

    public string? receipt => Pending?.ToReceipt();
    public string transactionID => Pending?.OrderId ?? "";
}

/// <summary>
/// Simulates the device's store: it asks the player, signs and stores purchases like a real one, and says that it takes no money.
/// <see cref="StoreSettings"/> can make it misbehave.
/// </summary>
public sealed class PretendStore
{
    const float Lateness = 30;

    readonly IStoreListener listener;
    readonly Dictionary<string, StoreProduct> products;

    /// <summary>The orders that are paid and not confirmed. They belong to the device, not to an account.</summary>
    readonly NoticeRecorder unconfirmed;

    PretendStore(IStoreListener listener, IEnumerable<string> codes, string shelf)
    {
        this.listener = listener;
        products = codes.ToDictionary(code => code, Price);
        unconfirmed = new NoticeRecorder(shelf);
        foreach (var order in unconfirmed.GetRecords().Select(Read).OfType<StoreOrder>())
            WithID(order.ProductId)?.Pending = order;
    }

    /// <summary>Whether the store itself tells the player why a purchase has failed, before it calls its listener.</summary>
    public bool ExplainsFailures { get; set; }

    /// <summary>The products that are paid and not confirmed, in this run or an earlier one.</summary>
    public List<StoreProduct> Unconfirmed => [.. products.Values.Where(product => product.Pending is not null)];

    static StoreManner Manner => GameContext.Of<StoreSettings>().Manner;

    /// <summary>Opens the store; null if it does not start.</summary>
    /// <param name="listener">Receives the outcome of purchases.</param>
    /// <param name="codes">The products that the store sells.</param>
    /// <param name="shelf">The key under which the store keeps unconfirmed purchases. Each store has its own.</param>
    public static PretendStore? Open(IStoreListener listener, IEnumerable<string> codes, string shelf) =>
        Manner == StoreManner.Closed ? null : new PretendStore(listener, codes, shelf);

    /// <summary>The key of the text that explains a failure.</summary>
    public static string TextOf(PurchaseFailureReason reason) => reason switch
    {
        PurchaseFailureReason.UserCancelled => "STORE_DESC_CANCELLED",
        PurchaseFailureReason.DuplicateTransaction => "STORE_DESC_DUPLICATE",
        _ => "STORE_DESC_DECLINED",
    };

    static StoreOrder? Read(string record) =>
        record.Split(' ') is [var id, var product, var payload] ? new(id, product, payload) : null;

    static string Write(StoreOrder order) => $"{order.OrderId} {order.ProductId} {order.Payload}";

    static StoreProduct Price(string code)
    {
        var row = ProductDataCollection.inst.FirstRows().First(row => row.storePurchaseCode == code);
        var (price, currency, format) = PluginDevice.countryCode == "KR"
            ? ((decimal)row.purchasePriceKr, "KRW", "₩#,0")
            : ((decimal)row.purchasePriceEn, "USD", "$#,0.00");
        return new StoreProduct(code, price, currency, price.ToString(format, CultureInfo.InvariantCulture));
    }

    public StoreProduct? WithID(string? code) => products.GetValueOrDefault(code ?? "");

    public void InitiatePurchase(StoreProduct product, string payload)
    {
        if (product.Pending is not null)
        {
            Refuse(product, PurchaseFailureReason.DuplicateTransaction);
            return;
        }
        Director.ui.LockBackButton(false); // the game waits, but this question is the store's and can be declined
        SystemUI.Ask(
            "STORE_TITLE", LocalHelper.GetTextFormat("STORE_DESC_PAY", product.localizedPriceString),
            () => Pay(product, payload),
            () => listener.OnPurchaseFailed(product, PurchaseFailureReason.UserCancelled), "STORE_BT_PAY");
    }

    public void ConfirmPendingPurchase(StoreProduct product)
    {
        if (product.Pending is { } order)
            unconfirmed.DelRecord(Write(order));
        product.Pending = null;
    }

    void Pay(StoreProduct product, string payload)
    {
        if (Manner is StoreManner.Refuses or StoreManner.Closed)
        {
            Refuse(product, PurchaseFailureReason.PaymentDeclined);
            return;
        }
        Director.ui.LockBackButton(true);
        product.Pending = new StoreOrder(Guid.NewGuid().ToString("N"), product.id, payload);
        unconfirmed.AddRecord(Write(product.Pending));
        Stage.Current.Parts.Get<Preferences>().Save(); // paid is paid, even if the program ends in this frame
        if (Manner != StoreManner.Dies)
            Director.PlayTask(Deliver(product, Manner == StoreManner.Late ? Lateness : 0));
    }

    IEnumerator Deliver(StoreProduct product, float seconds)
    {
        yield return Wait.Seconds(seconds);
        listener.OnPurchaseDelivered(product);
    }

    void Refuse(StoreProduct product, PurchaseFailureReason reason)
    {
        if (ExplainsFailures)
            SystemUI.Tell("STORE_TITLE", TextOf(reason), () => listener.OnPurchaseFailed(product, reason));
        else
            listener.OnPurchaseFailed(product, reason);
    }
}
