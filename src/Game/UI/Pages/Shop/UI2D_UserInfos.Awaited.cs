namespace Orvo.Game;

public sealed partial class UI2D_UserInfos : UIPopupBase
{
    public enum Page { PROFILE, INVENTORY, POSTBOX }

    public void Show(Page page, Action? onClose = null, long limitTime = 0) => onClose?.Invoke();
}
