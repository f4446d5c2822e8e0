namespace Orvo.Game;

public static partial class SystemUI
{
    /// <summary>There is no connection; all begins anew from the title.</summary>
    public static void ShowConnectErrorMessage() => MessageBox(new SystemMessageParam
    {
        title = LocalHelper.GetText("SYSTEMPOPUP_TITLE_CONNECTERROR"),
        desc = LocalHelper.GetText("SYSTEMPOPUP_DESC_CONNECTERROR"),
        okAction = GoToTitleScene,
    });
}
