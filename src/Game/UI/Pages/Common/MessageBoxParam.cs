namespace Orvo.Game;

/// <summary>One question or notice for the game's message box, with texts that were looked up already.</summary>
public sealed class MessageBoxParam
{
    public string title = "";
    public string subTxt = "";

    /// <summary>The icons of the costs. Without them the place in <see cref="itemValues"/> is the resource.</summary>
    public string[]? itemIconIDs;

    /// <summary>The costs; null for no row of them. What would be lost is negative.</summary>
    public int[]? itemValues;

    /// <summary>Whether amounts tell their sign by their colour alone.</summary>
    public bool itemValueUnsignedColor;

    public OrvoC.PopupTypes popupType = OrvoC.PopupTypes.OK;

    /// <summary>Whether it tells why something cannot be done: it sounds like it.</summary>
    public bool isRefusal;

    /// <summary>The labels of OK and of cancel; empty for the usual ones.</summary>
    public string button1Txt = "", button2Txt = "";

    /// <summary>The price on the button of CASHOK, in <see cref="resourceType"/>.</summary>
    public int cashValue;

    /// <summary>Whether OK loses something for good. Its button warns of that.</summary>
    public bool isLoss;

    public bool cashFree;
    public RESOURCE_TYPE resourceType = RESOURCE_TYPE.CASH;
    public Action? button1Action, button2Action;

    /// <summary>Runs after the close button or the back key.</summary>
    public Action? cancelAction;

    /// <summary>
    /// Polled every frame while the message is shown. Once it returns true, the message closes without any action.
    /// </summary>
    public Func<bool>? isOutdated;
}
