/*
 * Adds a layout setting and a ShowOnly that runs closeAction at once.
 */
namespace Orvo.Game;

public sealed partial class UI2D_Shop2 : UIPopupBase
{
    [Runtime.Setting] public Runtime.Component? commonItemGridLayout;

    public void ShowOnly(SHOP_CATEGORY showCategory, Action? closeAction) => closeAction?.Invoke();
}
