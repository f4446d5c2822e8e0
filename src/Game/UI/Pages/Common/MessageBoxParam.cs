namespace Orvo.Game;

/// <summary>A message for the game's message box, with texts that are already translated.</summary>
public sealed class MessageBoxParam
{
    public string title = "";
    public string subTxt = "";

    /// <summary>The icons of the costs. Without them, an index of <see cref="itemValues"/> is the number of a resource.</summary>
    public string[]? itemIconIDs;

    /// <summary>The costs; null if there are none. Amounts that the player would lose are negative.</summary>
    public int[]? itemValues;

    /// <summary>Whether amounts are shown without their sign, by colour alone.</summary>
    public bool itemValueUnsignedColor;

    public OrvoC.PopupTypes popupType = OrvoC.PopupTypes.OK;

    /// <summary>Whether the message refuses something, so that it opens with the sound of a refusal.</summary>
    public bool isRefusal;

    /// <summary>The labels of OK and of cancel; empty for the usual ones.</summary>
    public string button1Txt = "", button2Txt = "";

    /// <summary>The price on the button of CASHOK, in <see cref="resourceType"/>.</summary>
    public int cashValue;

    /// <summary>Whether OK loses something for good, so that its button must warn of that.</summary>
    public bool isLoss;

    public bool cashFree;
    public RESOURCE_TYPE resourceType = RESOURCE_TYPE.CASH;
    public Action? button1Action, button2Action;

    /// <summary>Called after the close button or the back key.</summary>
    public Action? cancelAction;

    /// <summary>
    /// Polled every frame while the message is shown. Once it returns true, the message closes without any action.
    /// </summary>
    public Func<bool>? isOutdated;
}
