using Orvo.Runtime;
using static Orvo.Game.OrvoC.PopupTypes;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>The texts and buttons of a message box, both for the game's own and for that of the window family.</summary>
public sealed class MessageBoxView : Component
{
    [Wired("bt_close")] Button mBtnClose = null!;
    [Wired("txt_title")] Text mTxtTitle = null!;
    [Wired("txt_subTxt")] Text mTxtSub = null!;
    [Wired("lay_resource")] SceneObject mResourceRow = null!;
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

    public SceneObject CostRow => mResourceRow;

    public static bool IsMapEditLesson =>
        Director.tutorial is { isPartTutorialState: true, tutorialUseStepId: TutorialStep.PartStep_MapEdit };

    static bool IsUpgradeLesson => Director.tutorial.tutorialUseStepId == TutorialStep.NewStep4;

    /// <summary>Binds the buttons through the page, which passes clicks on only while it accepts input.</summary>
    public void Listen(Action<Button, Action> addListener, Action ok, Action cancel, Action close)
    {
        addListener(mBtnClose, close);
        foreach (var button in (Button[])[mBtnOk, mBtnCashOk, mBtnCenterOk])
            addListener(button, TrackUpgradeLesson + ok);
        addListener(mBtnCancel, cancel);
    }

    /// <summary>Shows a message, except for the items of its costs, which belong to the page.</summary>
    public void Fill(MessageBoxParam param, bool isCloseable)
    {
        Stage.Parts.Get<Input>().TakeBurstAsOne();
        FollowTutorial(isCloseable);
        mTxtTitle.Value = param.title;
        mTxtSub.Value = param.subTxt;
        mResourceRow.SetActive(param.itemValues is not null);
        ShowButtons(param);
    }

    /// <summary>
    /// The icons and amounts of a message's costs. Costs with their own icons are all shown; resources only if they are not 0.
    /// </summary>
    public static IEnumerable<(string Icon, int Value)> CostsOf(MessageBoxParam param) =>
        param.itemValues is not { } values ? []
        : param.itemIconIDs?.Zip(values)
            ?? values.Select((value, type) => (ResHelper.IconName(type), value)).Where(cost => cost.value != 0);

    /// <summary>Leaves only one way out of the box during two lessons, and points at it.</summary>
    void FollowTutorial(bool isCloseable)
    {
        mBtnClose.Object.SetActive(isCloseable && !IsUpgradeLesson && !IsMapEditLesson);
        mBtnCancel.IsInteractable = !IsMapEditLesson;
        if (IsUpgradeLesson || IsMapEditLesson)
            Director.tutorial.SetTutorialArrow2D(IsUpgradeLesson ? mTutorialPointCash : mTutorialPointOk2, false);
    }

    static void TrackUpgradeLesson()
    {
        if (IsUpgradeLesson)
            MarketingManager.SetEventTutorialHqUpgradeStart();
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
        UIHelper.SetWarning(mBtnOk, mTxtOk, param.isLoss);
        UIHelper.SetWarning(mBtnCenterOk, mTxtCenterOk, param.isLoss);
        mTxtCenterOk.Value = mTxtOk.Value;
        mTxtCancel.Value = LocalHelper.OrText(param.button2Txt, type == YESNO ? "COMMON_NO" : "COMMON_CANCEL");
        if (type != CASHOK)
            return;
        mIconCash.Apply(ResHelper.IconName(param.resourceType));
        mTxtCashOk.Value = param.cashFree ? LocalHelper.GetText("COMMON_FREE") : TextHelper.NumberText(param.cashValue);
    }
}
