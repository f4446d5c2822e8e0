using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Asks for a new name. If the game or the server refuses it, the reason is shown below the field.</summary>
public sealed class UI2D_Nickname : UIPopupBase
{
    public enum NickNameErrorType { minChar, maxChar, space, specialChar, duplicate, wrong }

    [Wired] Button _btnOK = null!;
    [Wired] Button _btnClose = null!;
    [Wired] InputField _nickName = null!;
    [Wired] Text _txtSubTxt = null!;
    [Wired] Text _txtNotice = null!;
    [Wired] Animator _animator = null!;
    Action? mOnConfirmNickname;

    public override void Initialize()
    {
        base.Initialize();
        popOrder = 1;
        AddListenerToButton(_btnOK, _OnOK);
        AddListenerToButton(_btnClose, OnClose);
        AddListenerToInput(_nickName, _OnChangeValue);
        LetEnterPress(_btnOK, _nickName);
    }

    public void Show(Action? onConfirmNickname)
    {
        Show();
        mOnConfirmNickname = onConfirmNickname;
        _txtNotice.Value = LocalHelper.GetTextFormat("UI_OPTION_DESC_NICKNAMENOTICE", Director.my!.nickMode);
        _OnChangeValue(_nickName.Text);
        Stage.Parts.Get<Pointers>().Select(_nickName.Object);
    }

    public override void OnBackButton() => OnClose();

    /// <summary>The first fault in a name; null for a valid one.</summary>
    public static NickNameErrorType? FindError(string nickName) =>
        ProhibitedWordFilter.CheckingSpecialText(nickName) || NameRules.HasUnfitSigns(nickName) ? NickNameErrorType.specialChar
        : nickName.Contains(' ') ? NickNameErrorType.space
        : nickName.Length < Constants.NICKNAME_MIN_CHARACTER_NUMBER ? NickNameErrorType.minChar
        : nickName.Length > Constants.NICKNAME_MAX_CHARACTER_NUMBER ? NickNameErrorType.maxChar
        : ProhibitedWordFilter.CheckingNickProhibitedWord(nickName, out _) ? NickNameErrorType.wrong
        : null;

    public bool CheckNickName(string nickName)
    {
        if (FindError(nickName) is not { } error)
            return true;
        ShowErrorMessage(error);
        return false;
    }

    void _OnChangeValue(string text)
    {
        _btnOK.IsInteractable = text.Length > 0;
        SetSubTxt("");
    }

    void _OnOK()
    {
        if (!CheckNickName(_nickName.Text))
            return;
        _nickName.IsInteractable = _btnOK.IsInteractable = false;
        Packet.Account.ReqChangeNickname.Send(
            _nickName.Text, SystemUI.Waiting<Packet.Account.AnsChangeNickname>(Net_ChangeNickname));
    }

    void Net_ChangeNickname(Packet.Account.AnsChangeNickname answer)
    {
        _nickName.IsInteractable = _btnOK.IsInteractable = true;
        if (answer.result is RESULT_CODE.WRONG_NICK or RESULT_CODE.DUP_NICK)
            ShowErrorMessage(answer.result == RESULT_CODE.DUP_NICK ? NickNameErrorType.duplicate : NickNameErrorType.wrong);
        if (answer.result != RESULT_CODE.SUCCESS)
            return;
        var my = Director.my!;
        (my.nickName, my.nickMode) = (answer.nick ?? "", answer.nick_mod);
        if (my.nickMode == 1)
            MarketingManager.SetEventNickName();
        mOnConfirmNickname?.Invoke();
        OnClose();
    }

    void ShowErrorMessage(NickNameErrorType type)
    {
        _animator.SetTrigger("error");
        SetSubTxt(LocalHelper.GetText(type switch
        {
            NickNameErrorType.minChar => "UI_NICKNAME_DESC_ERRORCHARACTERMIN",
            NickNameErrorType.maxChar => "UI_NICKNAME_DESC_ERRORCHARACTERMAX",
            NickNameErrorType.space => "UI_NICKNAME_DESC_ERRORSPACE",
            NickNameErrorType.specialChar => "UI_NICKNAME_DESC_ERRORSPECIALCHARACTER",
            NickNameErrorType.duplicate => "UI_NICKNAME_DESC_ERRORDUP",
            _ => "UI_NICKNAME_DESC_ERRORWRONG",
        }));
    }

    void SetSubTxt(string txt)
    {
        _txtSubTxt.Value = txt.Length == 0 ? "" : UIHelper.ColorHashCode(txt, OrvoC.ST_RED);
        _nickName.Object.GetInChildren<FieldFrame>(inactiveToo: true)?.HasFault = txt.Length > 0;
    }

    void OnClose()
    {
        _nickName.Text = "";
        SetSubTxt("");
        Hide();
    }
}
