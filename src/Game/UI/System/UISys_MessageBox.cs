/*
 * Keeps messages on a stack and displays the top one in a single reused box. Show pushes a message
 * and fills the box; a button or the back key pops it through UpdateMessage, which refills the box
 * from the message below or hides the page when none is left. mCurMessage mirrors the top of the
 * stack and is null when that is empty, so the two must change together.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// OK must stay first: as value 0 it is what a message without a msgType gets, and SystemUI.Tell
/// leaves it unset.
/// </summary>
public enum SystemMessageTypes { OK, OKCANCEL, OKCANCELCLOSE }

/// <summary>
/// One message for the player, with texts that are already translated. An empty label stands for the usual one.
/// </summary>
public sealed class SystemMessageParam
{
    public SystemMessageTypes msgType;
    public string title = "";
    public string desc = "";
    public string okBtnTxt = "";
    public Action? okAction;
    public string cancelBtnTxt = "";
    public Action? cancelAction;

    /// <summary>Whether OK loses something for good, so that its button must warn of that.</summary>
    public bool isLoss;
}

/// <summary>The system's message box. The newest message is shown, the older ones wait below it.</summary>
public sealed class UISys_MessageBox : UIPage, IBackButton
{
    readonly Stack<SystemMessageParam> mMessages = [];
    SystemMessageParam? mCurMessage;

    Animator _Animator = null!;
    [Wired] Text? _title;
    [Wired] Text? _desc;
    [Wired] Button _close = null!;
    [Wired] SceneObject _btn2eaGO = null!;
    [Wired] Button _ok = null!;
    [Wired] Text _okName = null!;
    [Wired] Button _cancel = null!;
    [Wired] Text _cancelName = null!;
    [Wired] Button _confirm = null!;
    [Wired] Text _confirmName = null!;

    protected override void OnInitialize()
    {
        SetActive(true);
        _Animator = Object.Get<Animator>()!;
        AddToListener(_ok, OnOK);
        AddToListener(_confirm, OnOK);
        AddToListener(_cancel, OnCancel);
        AddToListener(_close, OnClose);
    }

    protected override void OnHide() => PageMotion.SetOpen(_Animator, false);

    public void Show(SystemMessageParam param)
    {
        Show();
        Object.MoveToFront();
        mMessages.Push(param);
        SetMessageBox(param);
        PageMotion.SetOpen(_Animator, true);
    }

    public bool Holds(string title) => mMessages.Any(message => message.title == title);

    /// <summary>
    /// Delegates are equal if target and method match, so a method such as SystemUI.GoToTitleScene
    /// is found again, while a lambda written anew may not be.
    /// </summary>
    public bool LeadsTo(Action way) =>
        mMessages.Any(message => message.msgType == SystemMessageTypes.OK && message.okAction == way);

    void SetMessageBox(SystemMessageParam param)
    {
        mCurMessage = param;
        Stage.Parts.Get<Input>().TakeBurstAsOne();
        if (_title is not null)
            _title.Value = param.title;
        if (_desc is not null)
            _desc.Value = param.desc;
        bool asks = param.msgType != SystemMessageTypes.OK;
        _btn2eaGO.SetActive(asks);
        _confirm.Object.SetActive(!asks);
        _close.Object.SetActive(param.msgType == SystemMessageTypes.OKCANCELCLOSE);
        _okName.Value = _confirmName.Value = LocalHelper.OrText(param.okBtnTxt, "COMMON_CONFIRM");
        // Set for each message, since the reused button would otherwise keep the look of the
        // previous one.
        UIHelper.SetWarning(_ok, _okName, param.isLoss);
        _cancelName.Value = LocalHelper.OrText(param.cancelBtnTxt, "COMMON_CANCEL");
    }

    /// <summary>
    /// The action is read from mCurMessage before DoCloseAction pops the message and changes that
    /// field.
    /// </summary>
    void OnOK() => DoCloseAction(mCurMessage?.okAction);

    void OnCancel() => DoCloseAction(mCurMessage?.cancelAction);

    void OnClose() => UpdateMessage();

    /// <summary>Runs an action after its message is closed, so that it can show another one.</summary>
    void DoCloseAction(Action? action)
    {
        // With B above A, OK on B first brings back A, then runs B's action; a message C shown by
        // it lands above A. Popping afterwards would remove C instead of B.
        UpdateMessage();
        action?.Invoke();
    }

    void UpdateMessage()
    {
        mMessages.TryPop(out _);
        if (mMessages.TryPeek(out var below))
            SetMessageBox(below);
        else
            CloseAll();
    }

    public void CloseAll()
    {
        mCurMessage = null;
        mMessages.Clear();
        Hide();
    }

    /// <summary>
    /// For OKCANCELCLOSE the back key runs neither action; without a current message it does
    /// nothing.
    /// </summary>
    public void OnClickBackButton()
    {
        switch (mCurMessage?.msgType)
        {
            case SystemMessageTypes.OK:
                OnOK();
                break;
            case SystemMessageTypes.OKCANCEL:
                OnCancel();
                break;
            case SystemMessageTypes.OKCANCELCLOSE:
                OnClose();
                break;
        }
    }
}
