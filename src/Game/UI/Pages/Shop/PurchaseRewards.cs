/*
 * Shows what a purchase or a watched advertisement has brought, once the answer to it is there.
 * Resources, and packs without chests, become a list of rewards for the receive popup, while packs
 * with chests go to the page that opens them. The methods share no state and need no order among
 * themselves.
 */
using static Orvo.Game.Packet.Shop;

namespace Orvo.Game;

/// <summary>Shows the goods of a purchase, which the player already has.</summary>
static class PurchaseRewards
{
    /// <summary>
    /// The shop is hidden first, and only if it is loaded. A purchase can thus end with the shop
    /// closed, which is why UI2D_Shop2.OnPurchased checks isShow.
    /// </summary>
    public static void ShowSeasonPass()
    {
        Director.ui.IsLoaded<UIBase>("ui_shop2")?.Hide();
        Director.ui.Show("ui_seasonPassUpgrade");
        Director.ui.Alarm(LocalHelper.GetText("GAMEPOPUP_MULTIDECK_PASS"), true);
    }

    public static void ShowResources(Money resources) => Receive(RewardInfo.Of(resources));

    /// <summary>
    /// Shows nothing unless the request succeeded and the answer holds a valid chest.
    /// </summary>
    public static void ShowFreechest(Packet.Advertising.AnsRewards ans)
    {
        if (ans.result == RESULT_CODE.SUCCESS && ans.rbox.isValid)
            GiftChest.Open(ans.rbox, ans.now, null, freechestReward: true);
    }

    /// <summary>Thanks the player for a purchase that has no goods to show.</summary>
    public static void ShowThanks() => Director.ui.Alarm(LocalHelper.GetText("ONETEXT_SHOP_BUYCOMPLETE"), true);

    public static void ShowPackage(ProductData data, AnsBuyProduct ans)
    {
        // Without chests the totals are exactly what is to be shown, so they go on one list:
        // materials, equipment, then resources.
        if (ans.rboxes.Length == 0)
        {
            Receive(
            [
                .. ans.materia.Select(materia => new RewardInfo(RewardType.Materia, materia.idx, materia.cnt)),
                .. ans.equipments.Select(item => new RewardInfo(RewardType.Equipment, item.idx, item.cnt)),
                .. RewardInfo.Of(ans.bill),
            ]);
            return;
        }

        // The answer's totals include the chests' contents, which are to be shown only when the chests open.
        var (resources, materias, equipments) = (ans.bill, ans.materia.ToArray(), ans.equipments.ToArray());
        // A chest is taken off one total only: resources, else its material, else its equipment.
        // With 30 of a material and chests holding 10 and 5 of it, 15 remain for the cards. A
        // count that falls to 0 gets no card, since UI2D_HqPackageGet.Show skips it.
        foreach (var box in ans.rboxes)
        {
            if (ResHelper.GetValidResourceCount(box.resource) > 0)
                resources = ResHelper.Subtract(resources, box.resource);
            else if (box.materia.isValid && Array.FindIndex(materias, total => total.idx == box.materia.idx) is >= 0 and var part)
                materias[part].cnt -= box.materia.cnt;
            else if (box.item.isValid && Array.FindIndex(equipments, total => total.idx == box.item.idx) is >= 0 and var item)
                equipments[item].cnt -= box.item.cnt;
        }
        Director.ui.GetUI<UI2D_HqPackageGet>("ui_hqPackage")
            ?.Show(ResHelper.Money2Res(resources), ans.rboxes, materias, equipments, LocalHelper.GetText(data.nameKey));
    }

    static void Receive(RewardInfo[] rewards) => Director.ui.GetUI<UI2D_ReceivePopup>("ui_receivePopup")?.Show(rewards, null);
}
