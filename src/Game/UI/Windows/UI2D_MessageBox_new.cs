using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A message for the windows' message box, with texts that are already translated.</summary>
public sealed class MessageBoxParam2
{
    public string title = "", subTxt = "";

    /// <summary>The icons of the costs. Without them, an index of <see cref="itemValues"/> is the number of a resource.</summary>
    public string[]? itemIconIDs;

    /// <summary>The costs; null if there are none.</summary>
    public int[]? itemValues;

    public OrvoC.PopupTypes popupType = OrvoC.PopupTypes.OK;

    /// <summary>The labels of OK and of cancel; empty for the usual ones.</summary>
    public string button1Txt = "", button2Txt = "";

    public Action? button1Action, button2Action;

    /// <summary>Whether the message has a close button.</summary>
    public bool closeable = true;

    /// <summary>The price on the button of CASHOK.</summary>
    public RESOURCE_TYPE resType = RESOURCE_TYPE.CASH;

    public int resValue;
    public bool resFree;
}

/// <summary>
/// The message box of the window family. An action runs before its message is closed; closing the message runs none.
/// </summary>
public sealed class UI2D_MessageBox_new : UIPopup
{
    /// <summary>The messages that are open. The last one is shown.</summary>
    readonly List<MessageBoxParam2> mMessages = [];

    [Wired] UIPS_ResourceItem _resItem = null!;
    MessageBoxView mView = null!;
    ItemList<UIPS_ResourceItem> mResItems = null!;

    public void Show(UIManager manager, MessageBoxParam2 param)
    {
        Show(manager);
        mMessages.Add(param);
        SetMessage(param);
    }

    public override void OnClickBackButton() => Answer(static _ => null);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        mView = Object.Get<MessageBoxView>()!;
        mResItems = new(_resItem, mView.CostRow);
        mView.Listen(AddToListener, OnOK, OnCancel, OnClickBackButton);
    }

    /// <summary>Closes all messages when the box is hidden from outside.</summary>
    protected override void OnHide()
    {
        base.OnHide();
        mMessages.Clear();
        PageMotion.SetOpen(Object.Get<Animator>()!, false);
    }

    void OnOK() => Answer(static message => message.button1Action);

    void OnCancel() => Answer(static message => message.button2Action);

    /// <summary>
    /// Runs the action of the current message, and then closes that one, not the top one: the action may have opened another.
    /// </summary>
    void Answer(Func<MessageBoxParam2, Action?> actionOf)
    {
        if (mMessages is [.., var answered])
        {
            actionOf(answered)?.Invoke();
            mMessages.Remove(answered);
        }
        if (mMessages is [.., var next])
            SetMessage(next);
        else
            Hide();
    }

    void SetMessage(MessageBoxParam2 param)
    {
        var message = new MessageBoxParam
        {
            title = param.title, subTxt = param.subTxt, itemIconIDs = param.itemIconIDs, itemValues = param.itemValues,
            popupType = param.popupType, button1Txt = param.button1Txt, button2Txt = param.button2Txt,
            resourceType = param.resType, cashValue = param.resValue, cashFree = param.resFree,
        };
        mView.Fill(message, param.closeable);
        mResItems.Clear();
        foreach (var (icon, value) in MessageBoxView.CostsOf(message))
            mResItems.Next().Show(icon, value);
        PageMotion.SetOpen(Object.Get<Animator>()!, true);
    }
}
