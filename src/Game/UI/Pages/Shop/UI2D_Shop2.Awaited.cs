namespace Orvo.Game;

public sealed partial class UI2D_Shop2 : UIPopupBase
{
    public void ShowOnly(SHOP_CATEGORY showCategory, Action? closeAction) => closeAction?.Invoke();
}
