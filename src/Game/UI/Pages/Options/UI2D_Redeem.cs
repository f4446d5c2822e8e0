using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Asks for the code of a coupon. The popup closes at once; the answer comes in a message box.</summary>
public sealed class UI2D_Redeem : UIPopupBase
{
    const string errorTitleTemplate = "COUPON_RESULT_TITLE_", errorDescTemplate = "COUPON_RESULT_DESC_";

    [Wired] InputField _input = null!;
    [Wired] Button _btnOK = null!;
    [Wired] Button _btnClose = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnOK, OnConfirm);
        LetEnterPress(_btnOK, _input);
        AddListenerToButton(_btnClose, Hide);
    }

    void OnConfirm()
    {
        if (_input.Text.Length == 0)
            return;
        Packet.Redeem.ReqRedeem.Send(NetTimer.Now, _input.Text, PCK_Redeem);
        Hide();
    }

    void PCK_Redeem(Packet.Redeem.AnsRedeem answer)
    {
        string code = answer.result == RESULT_CODE.SUCCESS ? answer.resultCode : "SERVER";
        Director.ui.MessageBox(new MessageBoxParam
        {
            title = LocalHelper.GetText(errorTitleTemplate + code),
            subTxt = LocalHelper.GetText(errorDescTemplate + code),
            button1Action = Hide,
        });
    }
}
