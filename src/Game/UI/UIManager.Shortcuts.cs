namespace Orvo.Game;

/// <summary>The messages that many screens need. Each method does nothing if its page is missing.</summary>
public sealed partial class UIManager
{
    public void MessageBox(MessageBoxParam param)
    {
        if (param.isRefusal)
            SoundRefusal();
        GetUI<UI2D_MessageBox>("ui_gamePopup")?.Show(param);
    }

    /// <summary>Shows a message with one button. Title and text are keys.</summary>
    public void Tell(string title, string text, Action? onOk = null, bool isRefusal = false) => MessageBox(new MessageBoxParam
    {
        title = LocalHelper.GetText(title),
        subTxt = LocalHelper.GetText(text),
        popupType = OrvoC.PopupTypes.OK,
        isRefusal = isRefusal,
        button1Action = onOk,
    });

    /// <summary>Asks whether to continue. The title and the label of OK are keys, the text is already translated.</summary>
    public void Ask(string title, string text, string ok, Action? onOk) => MessageBox(new MessageBoxParam
    {
        title = LocalHelper.GetText(title),
        subTxt = text,
        button1Txt = LocalHelper.GetText(ok),
        popupType = OrvoC.PopupTypes.OKCANCEL,
        button1Action = onOk,
    });

    /// <summary>
    /// Asks whether to continue, if OK loses something for good. Both buttons have labels that say what they do.
    /// </summary>
    public void Warn(string title, string text, string ok, string cancel, Action onOk, Func<bool>? isOutdated = null) =>
        MessageBox(new MessageBoxParam
        {
            title = LocalHelper.GetText(title),
            subTxt = text,
            button1Txt = LocalHelper.GetText(ok),
            button2Txt = LocalHelper.GetText(cancel),
            popupType = OrvoC.PopupTypes.OKCANCEL,
            isLoss = true,
            button1Action = onOk,
            isOutdated = isOutdated,
        });

    /// <summary>Tells the player that gems are missing, and leads to the shop that sells them.</summary>
    public void MBCashShop(Action? onCloseShop = null, Action? onClicked = null) => MessageBox(new MessageBoxParam
    {
        title = LocalHelper.GetText("GAMEPOPUP_RESOURCE_TITLE_LACKCASH"),
        subTxt = LocalHelper.GetText("GAMEPOPUP_RESOURCE_DESC_LACKCASH"),
        button1Txt = LocalHelper.GetText("COMMON_GOTOSHOP"),
        isRefusal = true,
        button1Action = () =>
        {
            onClicked?.Invoke();
            GetUI<UI2D_Shop2>("ui_shop2")?.ShowOnly(SHOP_CATEGORY.RESOURCE, onCloseShop);
        },
    });

    /// <summary>Continues if the player has enough gems; otherwise leads to the shop.</summary>
    public void WithGems(int price, Action proceed, Action? onCloseShop = null)
    {
        if (Director.my!.IsEnoughCash(price))
            proceed();
        else
            MBCashShop(onCloseShop);
    }

    /// <summary>Offers the missing resources for gems, at the usual price.</summary>
    public void MBResourceByCash(int[] lackRes, Action? okAction, Action? cancelAction = null) =>
        ShowCreateMaterialByGemPopup(lackRes, ResHelper.GetRequiredGem(lackRes), okAction, cancelAction);

    /// <summary>Offers the missing resources for gems, at a price of the caller's choice.</summary>
    public void ShowCreateMaterialByGemPopup(int[] lackRes, int reqCash, Action? okAction, Action? cancelAction = null) =>
        MessageBox(new MessageBoxParam
        {
            title = LocalHelper.GetText("GAMEPOPUP_RESOURCE_TITLE_BUYRESOURCE"),
            subTxt = LocalHelper.GetText("GAMEPOPUP_RESOURCE_DESC_LACKRESOURCE"),
            itemValues = lackRes,
            cashValue = reqCash,
            popupType = OrvoC.PopupTypes.CASHOK,
            isRefusal = true,
            button1Action = okAction,
            button2Action = cancelAction,
        });

    /// <summary>Opens the player's profile, inventory or post box.</summary>
    public void OpenUserInfos(UI2D_UserInfos.Page page, Action? onClose = null, long limitTime = 0) =>
        GetUI<UI2D_UserInfos>("ui_userInfos")?.Show(page, onClose, limitTime);

    /// <summary>Shows the rewards that the player has received, if there are any. The callback runs in any case.</summary>
    public void ShowRewards(RewardInfo[] rewards, Action? closed = null)
    {
        if (rewards.Length > 0 && GetUI<UI2D_ReceivePopup>("ui_receivePopup") is { } popup)
            popup.Show(rewards, closed);
        else
            closed?.Invoke();
    }

    /// <summary>Tells the player that a reward was refused, unless the result has a message of its own.</summary>
    /// <returns>Whether the player was told.</returns>
    public bool AlarmRefusal(RESULT_CODE result)
    {
        if (SystemUI.HasMessage(result))
            return false;
        Refuse(LocalHelper.GetText("ONETEXT_REWARD_REFUSED"));
        return true;
    }

    public void ShowTempDevNowPopup() => MessageBox(new MessageBoxParam { subTxt = LocalHelper.GetText("UI_NOTICE_DEV") });

    /// <summary>Shows a short notice why something is impossible, with the sound of a refusal.</summary>
    public void Refuse(string msg, bool psuhSysMsg = false)
    {
        SoundRefusal();
        Alarm(msg, psuhSysMsg);
    }

    /// <summary>Shows a short notice that disappears by itself, and on request adds it to the general chat.</summary>
    public void Alarm(string msg, bool psuhSysMsg = false)
    {
        GetUI<UI2D_Alarm>("ui_alarm")?.Notice(msg);
        if (psuhSysMsg)
            Director.generalChat.PushSystemMessage(ChatHelper.GenMsg_General_MySystem(msg));
    }
}
