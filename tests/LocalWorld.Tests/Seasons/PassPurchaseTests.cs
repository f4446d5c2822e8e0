/*
 * Buys the season pass through the shop's own windows, then signs in again to see that the account
 * has kept it.
 */
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

public sealed class PassPurchaseTests
{
    [Fact]
    public void The_pass_is_bought_once_and_opens_the_third_deck()
    {
        using var game = PlayedGame.SignedIn("town=Dagny");
        Director.town.RefreshSaleProducts();
        var offer = Director.ui.GetUI<UI2D_PopupShop>("ui_popupShop")!;
        offer.Show(Director.town.GetSaleProduct_Seasonpass()!);
        offer.Object.GetInChildren<UI2D_Shop_SeasonPassItem>()!.OnClick();
        // The purchase goes on from the button named "_cancel"; PlayedGame.Confirm would press
        // "_ok" or "_confirm" instead.
        SystemUI.canvas.Object.GetInChildren<UISys_MessageBox>()!.Object.Get<Scope>()!.Find<Button>("_cancel")!.Clicked!();
        game.RunUntil(() => game.Shows("STORE_TITLE"));
        game.Confirm();
        game.RunUntil(() => !offer.isShow);
        Assert.True(Director.my!.GetDeckEnable(2));
        Assert.Null(Director.town.ProductDataToSaleProduct_Seasonpass());

        // A new start from the title loads the town again, so the deck cannot be open merely from
        // the purchase before.
        game.StartAgain();
        Assert.True(Director.my.GetDeckEnable(2));
    }
}
