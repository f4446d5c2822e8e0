using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The page of one arm: its statistics, what its next level adds and costs, and the upgrade's animation.</summary>
public sealed class UI2D_Arms : UIPopupBase
{
    const string ani_lvup = "lvup", evt_upFx = "upgradeFx";
    const float time_stateUp = 0.5f;
    const int CostsInARow = 3;

    /// <summary>Seconds for which the tutorial shows the new level before it continues.</summary>
    const float LessonDelay = 2.8f;

    [Wired] Button _btnClose = null!, _btnUpgrade = null!;
    [Wired] Animator _aniPopup = null!;
    [Wired] UIAniEventListener _aniListener = null!;
    [Wired] Text _txtTitle = null!, _txtLevel = null!, _txtExp = null!, _txtNotice = null!;
    [Wired] SceneObject _level = null!, _exp = null!, _notice = null!, _resourceGroup = null!, _secondRow = null!;
    [Wired] RawImage _portrait = null!;
    [Wired] UIRect _scrollContent = null!;
    [Wired] UI2D_Arms_StateGroup _stateGroupTemplate = null!;
    [Wired] UI2D_Arms_State _stateTemplate = null!;
    [Wired] UI2D_Arms_Res _resTemplate = null!;

    ArmsPortrait mPortrait = null!;
    UI2D_Arms_StateGroup mStates = null!;
    ItemList<UI2D_Arms_Res> mCosts = null!, mMoreCosts = null!;
    ArmsInfo mArmsInfo = null!;
    Action? mOnClose;

    /// <summary>Whether the statistics are still counting up from the previous level.</summary>
    bool mIsCounting;

    public SceneObject upgradePointTM => _btnUpgrade.Object;

    public override void Initialize()
    {
        base.Initialize();
        mPortrait = new(_portrait);
        mStates = new ItemList<UI2D_Arms_StateGroup>(_stateGroupTemplate, _scrollContent.Object).Next();
        mCosts = new(_resTemplate, _resourceGroup);
        mMoreCosts = new(_resTemplate, _secondRow);
        AddListenerToButton(_btnClose, Hide);
        AddListenerToButton(_btnUpgrade, OnUpgrade);
        _aniListener.SetEvent(evt_upFx, OnUpgradeFx);
    }

    /// <summary>Opens the page. Of the armory's arguments it uses only the arm and the close callback.</summary>
    public void Show(ArmsInfo info, bool equipped, Action<ArmsInfo>? on_use, Action? on_close)
    {
        if (!isShow)
        {
            Director.town.onArmsUpgrade += OnArmsUpgrade;
            Director.town.onChangeArmsInfo += OnChangeArmsInfo;
        }
        Show();
        (mArmsInfo, mOnClose) = (info, on_close);
        _scrollContent.AnchoredPosition *= Vector2.UnitX;
        Refresh();
        if (Director.tutorial.isGeneralTutorialState)
            Director.tutorial.SetTutorialArrow2D(upgradePointTM, false);
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        Director.town.onArmsUpgrade -= OnArmsUpgrade;
        Director.town.onChangeArmsInfo -= OnChangeArmsInfo;
        mPortrait.Hide();
        mOnClose?.Invoke();
        base.Hide();
        Director.town.isFromMatLab = false;
    }

    public void Refresh()
    {
        SetTitle();
        SetStates();
        SetButtons();
    }

    void SetTitle()
    {
        _txtTitle.Value = LocalHelper.GetText(mArmsInfo.curData.nameKey);
        _level.SetActive(mArmsInfo.isUnlocked);
        _txtLevel.Value = LocalHelper.GetTextFormat("COMMON_LEVEL", TextHelper.GetArmsLevel(mArmsInfo));
        mPortrait.Show(mArmsInfo);
    }

    void SetStates()
    {
        var cur = mArmsInfo.curData as AircraftData;
        var next = mArmsInfo.isUnlocked ? mArmsInfo.nxtData as AircraftData : null;
        _exp.SetActive(next is not null);
        _txtExp.Value = TextHelper.NumberText(next?.xpGain ?? 0);
        mStates.Show(_stateTemplate, next is null ? ArmsHelper.GetInfoStates(cur) : ArmsHelper.GetUpgradeStates(cur!, next));
        mIsCounting = false;
    }

    void SetButtons()
    {
        var arm = mArmsInfo;
        bool canRise = arm is { isUnlocked: true, isSatisfyBuilding: true, isMaxLevel: false };
        _btnUpgrade.Object.SetActive(canRise);
        _notice.SetActive(!canRise);
        _txtNotice.Value = arm is { isUnlocked: true, isMaxLevel: true } ? "" : LocalHelper.GetTextFormat(
            arm.isUnlocked ? "COMMON_LEEDLV_L_UPGRADE" : "COMMON_LEEDLV_L_UNLOCK",
            arm.reqBuildingLv, LocalHelper.GetText(DataHelper.GetActorData(arm.reqBuildingID, 1)?.nameKey));
        mCosts.Clear();
        mMoreCosts.Clear();
        if (!canRise)
            return;
        foreach (var (i, id) in arm.reqMateriaIDs.Index())
        {
            if (arm.reqMaterias[i] > 0)
                mCosts.Next().Show(DataHelper.GetMateriaData(id)!, arm.deductMaterias[i], arm.reqMaterias[i]);
        }
        int[] cost = arm.nxtData!.buildCost;
        var row = mCosts.Count + ResHelper.GetValidResourceCount(cost) <= CostsInARow ? mCosts : mMoreCosts;
        _secondRow.SetActive(row == mMoreCosts);
        foreach (int type in ResHelper.GetValidResourceTypeIndexes(cost))
            row.Next().Show(type, Director.my!.GetResource(type), cost[type]);
    }

    void OnUpgrade()
    {
        if (!mArmsInfo.isSatisfyBuilding)
            return;
        if (mArmsInfo.isLackMateria)
            TellOfMissingMaterial(mArmsInfo.lackMaterias.IndexOfAnyExcept(0));
        else if (mArmsInfo.isLackRes)
            Director.ui.MBResourceByCash(mArmsInfo.lackRes, PayWithGems);
        else
            ConfirmUpgrade();
    }

    void TellOfMissingMaterial(int index) => Director.ui.MessageBox(new MessageBoxParam
    {
        popupType = OrvoC.PopupTypes.OKCANCEL,
        isRefusal = true,
        title = LocalHelper.GetText("GAMEPOPUP_TITLE_REQUIRED_GEMS"),
        subTxt = $"{LocalHelper.GetText("GAMEPOPUP_DESC_REQUIRED_GEMS")} {LocalHelper.GetText("GAMEPOPUP_DESC_MISSING_PART")}",
        itemIconIDs = [DataHelper.GetMateriaData(mArmsInfo.reqMateriaIDs[index])!.sid!],
        itemValues = [mArmsInfo.lackMaterias[index]],
        button1Txt = LocalHelper.GetText("COMMON_GOTOSHOP"),
        button1Action = () =>
        {
            Director.ui.CloseAllPopup();
            Director.ui.GetUI<UI2D_Shop2>("ui_shop2")?.Show(SHOP_CATEGORY.BOX, null);
        },
        button2Txt = LocalHelper.GetText("COMMON_GOTOBATTLE"),
        button2Action = () =>
        {
            Director.ui.CloseAllPopup();
            Director.ui.Show("ui_battleMode");
        },
    });

    void PayWithGems() => Director.ui.WithGems(ResHelper.GetRequiredGem(mArmsInfo.lackRes), ConfirmUpgrade, RefreshIfShown);

    void RefreshIfShown()
    {
        if (isShow)
            Refresh();
    }

    void ConfirmUpgrade()
    {
        // The next upgrade counts up from this level, however quickly it follows.
        OnUpgradeFx();
        Director.town.UpgradeArms(mArmsInfo.dataID);
        if (Director.tutorial.isGeneralTutorialState)
            StartTask(EndLesson());
    }

    IEnumerator EndLesson()
    {
        interactable = false; // a second level would lack parts, and lead to the shop
        Director.tutorial.HideTutorialArrow2D();
        yield return Wait.Seconds(LessonDelay);
        Hide();
        Director.ui.Hide("ui_armory");
    }

    /// <summary>Follows the shop, to which the bar above the page leads, and buildings that are completed meanwhile.</summary>
    void OnChangeArmsInfo()
    {
        if (_level.Active == mArmsInfo.isUnlocked)
            SetButtons();
        else
            Refresh(); // the arm has just been unlocked
    }

    void OnArmsUpgrade(uint dataID)
    {
        Stage.Parts.Get<Input>().TakeDoubleClickAsOne();
        SetTitle();
        SetButtons();
        mIsCounting = true;
        mStates.PlayLvUp(time_stateUp);
        _aniPopup.SetTrigger(ani_lvup);
        Director.audio.Play("amory_arms_upgrade", Object, forced: true);
        if (mArmsInfo.curData.lvGrade > DataHelper.GetPrevLevelActorData(mArmsInfo.curData)?.lvGrade)
            Director.ui.GetUI<UI2D_ArmsLvUp>("ui_armsLvUp")?.Show(mArmsInfo);
    }

    void OnUpgradeFx()
    {
        if (mIsCounting)
            SetStates();
    }
}
