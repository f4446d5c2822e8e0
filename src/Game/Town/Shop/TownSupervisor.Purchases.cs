using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.Packet.Shop;
using VirtualCurrency = Orvo.Game.FirebaseManager.VirtualCurrency;

namespace Orvo.Game;

/// <summary>
/// Buying products. Unlike work on the island, nothing happens before the server has answered. Product and callback travel with
/// each request, so that purchases which overlap cannot take one another's.
/// </summary>
public sealed partial class TownSupervisor
{
    /// <summary>Buys a product for gems or for coins. <paramref name="reqGem"/> is the price that the player has seen.</summary>
    public void ReqPurchaseNormalProduct2(ProductData data, int reqGem, bool exchange, Action<AnsBuyProduct>? buyProductCompleted)
    {
        if (TellIfEnded(data, reqGem))
        {
            buyProductCompleted?.Invoke(new AnsBuyProduct());
            return;
        }
        ReqBuyProduct.Send(data.id, reqGem, exchange, SystemUI.Waiting<AnsBuyProduct>(ans =>
        {
            if (ans.result == RESULT_CODE.SUCCESS && ans.zephCoin - Director.my!.zephCoin is > 0 and int coins)
            {
                VirtualCurrency.Spend(
                    VirtualCurrency.Type.ZEPH_COIN, ans.zephCoin, coins, VirtualCurrency.Content.PRODUCT, data.id);
            }
            PCK_BuyProduct2(ans);
            buyProductCompleted?.Invoke(ans);
        }));
    }

    /// <summary>
    /// Buys a product for real money; a guest is first asked to connect an account. If the offer has ended, the callback gets an
    /// empty answer. It is not called if the purchase ends between that and the store.
    /// </summary>
    public void ReqPurchaseCashProduct2(ProductData data, Action<AnsPurchaseBuy>? purchaseCompleted)
    {
        if (data.productType != PRODUCT_TYPE.PURCHASE || TellIfEnded(data))
            purchaseCompleted?.Invoke(new AnsPurchaseBuy());
        else if (Director.accountPlatform.GetConnectAccountPlatformNames() is not [PLATFORM_TYPE.GUEST])
            GoToStore(data, purchaseCompleted);
        else
        {
            SystemUI.MessageBox(new SystemMessageParam
            {
                msgType = SystemMessageTypes.OKCANCELCLOSE,
                title = LocalHelper.GetText("GAMEPOPUP_PURCHASE_TITLE_GUEST"),
                desc = LocalHelper.GetText("GAMEPOPUP_PURCHASE_DESC_GUEST"),
                okBtnTxt = LocalHelper.GetText("COMMON_CONNECT_GOOGLEPLAY"),
                okAction = static () => Director.accountPlatform.AccountPlatformGoogleConnect(true),
                cancelBtnTxt = LocalHelper.GetText("COMMON_INSTANT_BUY"),
                cancelAction = () => GoToStore(data, purchaseCompleted),
            });
        }
    }

    void GoToStore(ProductData data, Action<AnsPurchaseBuy>? completed)
    {
        if (Director.iap.InAppPurchase is InAppPurchaseOne)
            OnReqPurchaseOneStoreTx(data, completed);
        else
            OnReqPurchaseGoogleTx(data, completed);
    }

    public void OnReqPurchaseGoogleTx(ProductData data, Action<AnsPurchaseBuy>? completed) =>
        OpenTransaction(ReqPurchaseGoogleTx.Send, data, completed);

    public void OnReqPurchaseIosTx(ProductData data, Action<AnsPurchaseBuy>? completed) =>
        OpenTransaction(ReqPurchaseIosTx.Send, data, completed);

    public void OnReqPurchaseOneStoreTx(ProductData data, Action<AnsPurchaseBuy>? completed) =>
        OpenTransaction(ReqPurchaseOneStoreTx.Send, data, completed);

    /// <summary>
    /// Tells the player if an offer has ended or its price has changed, and returns whether it did. A page may still show
    /// yesterday's offer, or the price of filling the stores before they grew; the server would take either for a forgery.
    /// </summary>
    bool TellIfEnded(ProductData data, int? seenGems = null)
    {
        bool isOffered = data.itemType == ITEM_TYPE.SEASON_TICKET
            ? ProductDataToSaleProduct_Seasonpass() is not null
            : !ProductRules.IsOfTheDay(data)
                || ProductDataToSaleProducts(data.shopCategory)?.Exists(entry => entry.id == data.id) == true;
        bool isRepriced = seenGems is not null && data is { itemType: ITEM_TYPE.RESOURCE, productType: PRODUCT_TYPE.CASH }
            && PriceResource(data).Gems != seenGems;
        if (isOffered && !isRepriced && CheckProductData_Date(data))
            return false;
        Director.ui.Refuse(LocalHelper.GetText("ONETEXT_SHOP_OFFER_ENDED"));
        RefreshSaleProducts();
        return true;
    }

    /// <summary>
    /// Has the server open a transaction, and passes it to the store. Input is blocked meanwhile. If the store answers only in a
    /// later scene, the purchase is booked, but the callback is not called: the page that would present it is gone.
    /// </summary>
    void OpenTransaction(Action<uint, Action<AnsPurchaseTx>> send, ProductData data, Action<AnsPurchaseBuy>? completed) =>
        send(data.id, SystemUI.Waiting<AnsPurchaseTx>(opened =>
        {
            if (opened.result != RESULT_CODE.SUCCESS)
                return;
            int scene = Director.sceneCount;
            var endWaiting = SystemUI.Waiting<AnsPurchaseBuy?>(null);
            var silence = Director.PlayTask(EndSilence(scene, endWaiting));
            Director.iap.Purchase(data.storePurchaseCode ?? "", opened.purchase_tx_idx.ToString(), ans =>
            {
                silence?.Stop();
                endWaiting(ans);
                PCK_PurchaseBuy2(ans);
                if (scene == Director.sceneCount)
                    completed?.Invoke(ans);
            });
        }));

    /// <summary>
    /// Unblocks input after the store has been silent for as long as a request may take, or when the scene ends. The time in
    /// which the player answers a message does not count, nor do requests, which have their own timeout.
    /// </summary>
    static IEnumerator EndSilence(int scene, Action<AnsPurchaseBuy?> endWaiting)
    {
        for (float silent = 0; silent < W3Wrapper.DEF_TIME_OUT && scene == Director.sceneCount;)
        {
            yield return null;
            if (!SystemUI.HasMessages && !Kernel.net.isSending)
                silent += Stage.Current.Clock.Delta;
        }
        endWaiting(null);
        if (scene == Director.sceneCount)
            SystemUI.Tell("STORE_TITLE", "STORE_DESC_SILENT");
    }

    /// <summary>Books a completed purchase from the store, also one that was begun in an earlier run.</summary>
    public void PCK_PurchaseBuy2(AnsPurchaseBuy ans) => PCK_BuyProduct2(ans);

    void PCK_BuyProduct2(AnsBuyProduct ans)
    {
        if (ans.result == RESULT_CODE.SUCCESS)
        {
            var my = Director.my!;
            my.SetResources(ans.money);
            my.SetBarrierEndTime(ans.barrier_end);
            my.SetZephCoin(ans.zephCoin);
            my.UpdateProductPurchaseInfo(ans.cooltime);
            if (ans.materia.Length > 0)
                my.EarnMateria(ans.materia);
            my.UpdateSeasonPass(ans.season_pass);
            if (ans.equipments.Length > 0)
                my.EarnEquipment(ans.equipments);
            Director.userEvent.UpdateUnpaidBuffs(ans.buffs);
            Director.userEvent.AddDailyMissionValue(DAILYMISSION_TYPE.CHESTOPEN, ans.rboxes.Length > 0 ? 1 : 0);
        }
        RefreshSaleProducts();
    }

    /// <summary>
    /// For developers: shows the pages that follow a purchase, without server or store. The player receives nothing.
    /// </summary>
    public void ReqTestPurchaseCashProduct2(ProductData data, Action<AnsPurchaseBuy>? purchaseCompleted)
    {
        Randombox[] boxes =
        [
            .. Enumerable.Range(0, data.randomboxId == 0 ? 0 : data.randomboxIdValue).Select(i => new Randombox
            {
                idx = data.randomboxId,
                materia = new Materia { idx = 51100 + (uint)int.Min(i, 2), cnt = i + 1 },
            }),
        ];
        var ans = new AnsPurchaseBuy
        {
            result = RESULT_CODE.SUCCESS,
            bill = ResHelper.Res2Money(data.itemCountValue),
            rboxes = boxes,
            materia =
            [
                .. boxes.Select(box => box.materia).Append(new Materia { idx = data.materialId, cnt = data.materialValue })
                    .Where(materia => materia.idx != 0)
                    .GroupBy(materia => materia.idx,
                        (id, same) => new Materia { idx = id, cnt = same.Sum(materia => materia.cnt) }),
            ],
            equipments = data.equipmentId == 0 ? [] : [new Equipment { idx = data.equipmentId, cnt = data.equipmentValue }],
        };
        if (!Director.mainProps.testShopPackageShowOnly)
        {
            var my = Director.my!;
            if (data.itemType == ITEM_TYPE.SEASON_TICKET)
                my.UpdateSeasonPass(my.seasonPassInfo with { pass = true });
            int before = my.GetProductPurchaseInfo(data.id)?.purchasedCount ?? 0;
            my.UpdateProductPurchaseInfo(
                new ProductCoolTimeInfo { idx = data.id, last = NetTimer.Now, cnt = before + 1, hq = my.hqLevel });
        }
        RefreshSaleProducts();
        purchaseCompleted?.Invoke(ans);
    }

    public void CheckGameCenter()
    {
        if (!Director.accountPlatform.isGamecenterOneAuthenticateCheck || GameContext.Of<SignInServices>().GameCenter.IsSignedIn)
            Director.accountPlatform.AccountPlatformGameCenterConnect(true);
        else
            SystemUI.GameCenterLogoutState(true);
    }
}
