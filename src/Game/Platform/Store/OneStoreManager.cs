using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Calls the ONE store's plug-in, and converts its text answers to events and messages.</summary>
public sealed class OneStoreManager : Component
{
    public enum CBType { Connected, Disconnected, NeedUpdate, Success, Error, RemoteEx, SecurityEx }

    public const int IAP_API_VERSION = 5;

    /// <summary>The numbers at the beginning of the plug-in's error texts.</summary>
    public const string RESULT_NEED_LOGIN = "10", RESULT_NEED_UPDATE = "11", RESULT_SECURITY_ERROR = "12";

    /// <summary>The prefixes of the plug-in's answers, by <see cref="CBType"/>.</summary>
    static readonly string[] preDefinedStrings =
    [
        "onConnected", "onDisconnected", "onErrorNeedUpdateException", "onSuccess", "onError", "onErrorRemoteException",
        "onErrorSecurityException",
    ];

    public Action<string>? serviceConnectionEvent, isBillingSupportedEvent;
    public Action<PurchaseData>? getPurchaseEvent, buyProductEvent;
    public Action<ProductDetail>? getProductDetailsEvent;

    /// <summary>Called when the last requested purchase has ended without a payment.</summary>
    public Action? buyFailedEvent;

    PretendOneStore iapRequestAdapter = null!;

    public bool isServiceCreated { get; private set; }

    public static string Prefix(CBType type) => preDefinedStrings[(int)type];

    /// <summary>The text after the prefix; empty if the text does not begin with it.</summary>
    public static string findStringAfterCBType(string text, CBType type) => Is(text, type) ? text[Prefix(type).Length..] : "";

    public static bool Is(string text, CBType type) => text.StartsWith(Prefix(type), StringComparison.Ordinal);

    public void Initialize() => iapRequestAdapter = new PretendOneStore(this);

    public void connectService(string publicKey) => iapRequestAdapter.connect(publicKey);

    /// <summary>
    /// Opens the store's update or installation. It works without a connection, because an outdated store offers none.
    /// </summary>
    public void LaunchUpdateOrInstallFlow() => iapRequestAdapter.launchUpdateOrInstallFlow();

    public void getPurchases(string type) => CheckService()?.getPurchase(IAP_API_VERSION, type);

    public void Login() => CheckService()?.launchLoginFlow(IAP_API_VERSION);

    public void isBillingSupported() => CheckServiceToBuy()?.isBillingSupported(IAP_API_VERSION);

    public void buyProduct(string productId, string productType, string payload) =>
        CheckServiceToBuy()?.launchPurchaseFlow(IAP_API_VERSION, productId, productType, payload);

    public void consume(string json) => CheckService()?.consumeItem(IAP_API_VERSION, json);

    public void getProductDetails(IEnumerable<string> products, string type) =>
        CheckService()?.getProductDetails(IAP_API_VERSION, products, type);

    public void destroy()
    {
        iapRequestAdapter.dispose();
        isServiceCreated = false;
    }

    /// <summary>Returns the plug-in. If it is not connected, tells the player and returns null.</summary>
    PretendOneStore? CheckService()
    {
        if (isServiceCreated)
            return iapRequestAdapter;
        Stage.Log.Line("No Service Created");
        AndroidNative.showMessage("Warning!!", "Please Install OneStore or Restart application", "ok");
        return null;
    }

    PretendOneStore? CheckServiceToBuy()
    {
        if (!isServiceCreated)
            buyFailedEvent?.Invoke();
        return CheckService();
    }

    public void ServiceConnectionListener(string answer)
    {
        isServiceCreated = answer.Contains(Prefix(CBType.Connected));
        if (answer.Contains(Prefix(CBType.NeedUpdate)))
            LaunchUpdateOrInstallFlow();
        else
            serviceConnectionEvent?.Invoke(answer);
    }

    public void BillingSupportedListener(string answer) => isBillingSupportedEvent?.Invoke(answer);

    public void QueryPurchaseListener(string answer)
    {
        if (!Is(answer, CBType.Success))
            OnError("getPurchase error", answer);
        else if (Read(answer, ReadPurchase) is { } purchase)
            getPurchaseEvent?.Invoke(purchase);
        else if (!answer.Contains("[]")) // an empty list: nothing is left to consume
            AndroidNative.showMessage("QueryPurchaseListener Exception", answer, "ok");
    }

    public void PurchaseFlowListener(string answer)
    {
        if (Read(answer, ReadPurchase) is { } purchase)
        {
            buyProductEvent?.Invoke(purchase);
            return;
        }
        SystemUI.Waiting(false);
        buyFailedEvent?.Invoke();
        if (Is(answer, CBType.Success))
            AndroidNative.showMessage("PurchaseFlowListener Exception", answer, "ok");
        else
            OnError("getPurchaseIntent error", answer);
    }

    public void QueryProductsListener(string answer)
    {
        if (Read(answer, ProductDetail.FromJson) is { } detail)
            getProductDetailsEvent?.Invoke(detail);
        else
            OnError("queryProducts error", answer);
    }

    public void LoginFlowListener(string answer) => AndroidNative.showMessage("getLoginIntent ", answer, "ok");

    /// <summary>Handles an error. Only the error's own number requests a login, not a "10" somewhere in its text.</summary>
    void OnError(string title, string answer)
    {
        string error = Is(answer, CBType.Error) ? findStringAfterCBType(answer, CBType.Error) : answer;
        string number = string.Concat(error.SkipWhile(letter => !char.IsLetterOrDigit(letter)).TakeWhile(char.IsAsciiDigit));
        if (Is(answer, CBType.Error) && number == RESULT_NEED_LOGIN)
            Login();
        else
            AndroidNative.showMessage(title, error, "ok");
    }

    static PurchaseData ReadPurchase(string json) => PurchaseData.FromJson(Onestore_PurchaseResponse.FromJson(json).purchaseData);

    /// <summary>The record in a successful answer; null for an error or damaged JSON.</summary>
    static T? Read<T>(string answer, Func<string, T> fromJson) where T : class
    {
        try
        {
            return Is(answer, CBType.Success) ? fromJson(findStringAfterCBType(answer, CBType.Success)) : null;
        }
        catch (FormatException)
        {
            return null;
        }
    }
}

/// <summary>The message popup of the ONE store's plug-in. On a desktop it is the game's system message.</summary>
public static class AndroidNative
{
    public static void showMessage(string title, string message, string ok) =>
        SystemUI.MessageBox(new SystemMessageParam { title = title, desc = message, okBtnTxt = ok });
}
