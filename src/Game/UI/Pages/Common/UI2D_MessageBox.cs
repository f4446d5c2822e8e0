using Orvo.Runtime;
using static Orvo.Game.OrvoC.PopupTypes;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>The game's message box. The newest message is on show; those below come back when it has gone.</summary>
public sealed class UI2D_MessageBox : UIToolBase, IBackButton
{
    /// <summary>One cost: an icon and an amount.</summary>
    public sealed class ResItem : UIBase
    {
        const int Plain = 0, More = 1, Less = 2;

        [Wired("item_resource")] UIColorGroup mColors = null!;
        [Wired("img_icon")] IconSet mIcon = null!;
        [Wired("txt_resource")] Text mValue = null!;

        public void InitShow(RESOURCE_TYPE type, int value, bool unsignedColor) =>
            InitShow(ResHelper.IconName(type), value, unsignedColor);

        public void InitShow(string iconID, int value, bool unsignedColor)
        {
            Show();
            mIcon.Apply(iconID);
            mValue.Value = TextHelper.NumberText(unsignedColor ? long.Abs(value) : value);
            mColors.Apply(value < 0 ? Less : unsignedColor ? More : Plain);
        }
    }

    readonly Stack<MessageBoxParam> mMessages = [];
    MessageBoxParam? mCurParam;
    ItemList<ResItem> mResItems = null!;

    [Wired("bt_close")] Button mBtnClose = null!;
    [Wired("txt_title")] Text mTxtTitle = null!;
    [Wired("txt_subTxt")] Text mTxtSub = null!;
    [Wired("lay_resource")] SceneObject mResourceRow = null!;
    [Wired("img_resource")] SceneObject mResItemTemplate = null!;
    [Wired("bt1ea")] SceneObject mSingleRow = null!;
    [Wired("bt2ea")] SceneObject mDoubleRow = null!;
    [Wired("bt_ok")] Button mBtnOk = null!;
    [Wired("txt_ok")] Text mTxtOk = null!;
    [Wired("bt_cancel")] Button mBtnCancel = null!;
    [Wired("txt_cancel")] Text mTxtCancel = null!;
    [Wired("bt_cashOk")] Button mBtnCashOk = null!;
    [Wired("icon_cash")] IconSet mIconCash = null!;
    [Wired("txt_cashOk")] Text mTxtCashOk = null!;
    [Wired("bt_centerOk")] Button mBtnCenterOk = null!;
    [Wired("txt_centerOk")] Text mTxtCenterOk = null!;
    [Wired("tutorialPoint_cash")] SceneObject mTutorialPointCash = null!;
    [Wired("tutorialPoint_ok2")] SceneObject mTutorialPointOk2 = null!;

    static bool IsMapEditLesson =>
        Director.tutorial is { isPartTutorialState: true, tutorialUseStepId: TutorialStep.PartStep_MapEdit };

    public override void Initialize()
    {
        base.Initialize();
        mResItems = new(mResItemTemplate.Add<ResItem>());
        AddListenerToButton(mBtnClose, OnClickBackButton);
        AddListenerToButton(mBtnOk, _OnOK);
        AddListenerToButton(mBtnCashOk, _OnOK);
        AddListenerToButton(mBtnCenterOk, _OnOK);
        AddListenerToButton(mBtnCancel, _OnCancel);
    }

    public void Show(MessageBoxParam param)
    {
        Object.MoveToFront();
        Director.ui.AddBackButton(this);
        mMessages.Push(param);
        OpenMessage(param);
    }

    /// <summary>Closes the box and drops all that waits in it, without any of their actions.</summary>
    public override void Hide()
    {
        if (isShow && IsMapEditLesson)
            Director.tutorial.PartTutorialStart();
        Director.ui.RemoveBackButton(this);
        mMessages.Clear();
        mCurParam = null;
        base.Hide();
    }

    public void OnClickBackButton() => DoCloseAction(mCurParam?.cancelAction);

    /// <summary>An action runs after its message has gone, so that it can show another one.</summary>
    public void DoCloseAction(Action? action)
    {
        CloseMessage();
        action?.Invoke();
    }

    void _OnOK()
    {
        if (Director.tutorial.tutorialUseStepId == TutorialStep.NewStep4)
            MarketingManager.SetEventTutorialHqUpgradeStart();
        DoCloseAction(mCurParam?.button1Action);
    }

    void _OnCancel() => DoCloseAction(mCurParam?.button2Action);

    void CloseMessage()
    {
        mMessages.TryPop(out _);
        if (!mMessages.TryPeek(out var below))
        {
            Hide();
            return;
        }
        base.Hide();
        OpenMessage(below);
    }

    void OpenMessage(MessageBoxParam param)
    {
        FollowTutorial();
        mCurParam = param;
        mTxtTitle.Value = param.title;
        mTxtSub.Value = param.subTxt;
        ShowCosts(param);
        ShowButtons(param);
        Show();
    }

    /// <summary>Two lessons leave only one way out of the box, and point at it.</summary>
    void FollowTutorial()
    {
        bool isUpgradeLesson = Director.tutorial.tutorialUseStepId == TutorialStep.NewStep4;
        mBtnClose.Object.SetActive(!isUpgradeLesson && !IsMapEditLesson);
        mBtnCancel.IsInteractable = !IsMapEditLesson;
        if (isUpgradeLesson || IsMapEditLesson)
            Director.tutorial.SetTutorialArrow2D(isUpgradeLesson ? mTutorialPointCash : mTutorialPointOk2, false);
    }

    void ShowCosts(MessageBoxParam param)
    {
        mResourceRow.SetActive(param.itemValues is not null);
        if (param.itemValues is not { } values)
            return;
        mResItems.Clear();
        for (int i = 0; i < (param.itemIconIDs?.Length ?? values.Length); i++)
        {
            if (param.itemIconIDs is { } icons)
                mResItems.Next().InitShow(icons[i], values[i], param.itemValueUnsignedColor);
            else if (values[i] != 0)
                mResItems.Next().InitShow((RESOURCE_TYPE)i, values[i], param.itemValueUnsignedColor);
        }
    }

    void ShowButtons(MessageBoxParam param)
    {
        var type = param.popupType;
        if (type > YESNO)
            return;
        mSingleRow.SetActive(type < OKCANCEL);
        mDoubleRow.SetActive(type >= OKCANCEL);
        mBtnCashOk.Object.SetActive(type == CASHOK);
        mBtnCenterOk.Object.SetActive(type != CASHOK);
        mTxtOk.Value = LocalHelper.OrText(param.button1Txt, type == YESNO ? "COMMON_YES" : "COMMON_CONFIRM");
        mTxtCenterOk.Value = mTxtOk.Value;
        mTxtCancel.Value = LocalHelper.OrText(param.button2Txt, type == YESNO ? "COMMON_NO" : "COMMON_CANCEL");
        if (type != CASHOK)
            return;
        mIconCash.Apply(ResHelper.IconName(param.resourceType));
        mTxtCashOk.Value = param.cashFree ? LocalHelper.GetText("COMMON_FREE") : TextHelper.NumberText(param.cashValue);
    }
}
