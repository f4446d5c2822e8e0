using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor;
using BuildingController = Orvo.Game.TownSupervisor.BuildingController;

namespace Orvo.Game;

/// <summary>
/// The popup of a building: its function, and the gains, requirements and costs of its next level. The town carries out the
/// actions.
/// </summary>
public sealed partial class UI2D_Building : UIPopupBase
{
    const float def_angle = -45;
    const float InfoHeight = 540, OfferHeight = 608;
    const float InfoListHeight = 316, OfferListHeight = 338;

    [Wired("bt_close")] Button mBtnClose = null!;
    [Wired("txt_title")] Text mTxtTitle = null!;
    [Wired("txt_subTxt")] Text mTxtDesc = null!;
    [Wired("panel")] UIRect mPanel = null!;
    [Wired("img_about")] SceneObject mObjAbout = null!;
    [Wired("txt_about")] Text mTxtAbout = null!;
    [Wired("txt_lv")] Text mTxtLv = null!;
    [Wired("img_lvNext")] SceneObject mObjLvNext = null!;
    [Wired("txt_lvNext")] Text mTxtLvNext = null!;
    [Wired("img_build")] RawImage mImgBuild = null!;
    [Wired("scroll_state")] ScrollView mScrollState = null!;
    [Wired("scroll_state")] UIRect mScrollRect = null!;
    [Wired("img_upgradeExp")] SceneObject mObjUpgradeExp = null!;
    [Wired("txt_exp")] Text mTxtUpgradeExp = null!;
    [Wired("img_next")] SceneObject mObjNext = null!;
    [Wired("img_nextIcon")] ImageSet mNextIcon = null!;
    [Wired("txt_nextLevel")] Text mTxtNextLevel = null!;
    [Wired("txt_nextState")] Text mTxtNextState = null!;
    [Wired("hqAllows")] SceneObject mObjAllows = null!;
    [Wired("requires")] SceneObject mObjRequire = null!;
    [Wired("hqUnlocks")] SceneObject mObjUnlock = null!;
    [Wired("bt_upgrade")] Button mBtnUpgrade = null!;
    [Wired("bt_cash")] Button mBtnCash = null!;
    [Wired("txt_cashNum")] Text mTxtCashNum = null!;
    [Wired("img_noUpgrade")] SceneObject mObjNoUpgrade = null!;
    [Wired("txt_noUpgrade")] Text mTxtNoUpgrade = null!;
    [Wired("tutorialPoint_upgradeBt")] SceneObject mTutorialPointUpgradeBt = null!;
    ItemList<StatItem> mStateList = null!;
    ItemList<Resource> mResList = null!;
    ItemList<RequireItem> mRequireList = null!;
    ItemList<UnlockItem> mUnlockList = null!, mAllowedList = null!;
    BuildingController mSelectedCtrl = null!;
    bool mIsUpgrade;
    float mPortraitAngle, mPortraitGrabX;

    /// <summary>Called when the popup closes during the lesson about upgrades.</summary>
    public Action? OnTutorialPointInstant;

    public SceneObject upgradePointTM => mTutorialPointUpgradeBt;
    static bool IsUpgradeLesson => Director.tutorial.tutorialUseStepId == TutorialStep.NewStep4;
    static MyPlayer My => Director.my!;
    BuildingController.UpgradeInfo Upgrade => mSelectedCtrl.upgradeInfo;
    int InstantPrice => ResHelper.GetRequiredGem(Upgrade.reqTime) + ResHelper.GetRequiredGem(Upgrade.reqReses);

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(mBtnClose, OnClose);
        AddListenerToButton(mBtnUpgrade, OnUpgrade);
        AddListenerToButton(mBtnCash, OnInstant);
        mImgBuild.Object.Add<UIDragController>().AddListener(at => mPortraitGrabX = at.X, OnPortraitDrag, null);
        mStateList = new(AddUIComponent<StatItem>("stateGroup")!);
        mResList = new(AddUIComponent<Resource>("lay_resource")!);
        mRequireList = new(AddUIComponent<RequireItem>("requiresItem")!);
        mUnlockList = new(AddUIComponent<UnlockItem>("img_unlocks")!);
        mAllowedList = new(AddUIComponent<UnlockItem>("img_allowed")!);
    }

    public void Show(BuildingController ctrl, bool isUpgrade)
    {
        Hide();
        if (IsUpgradeLesson)
        {
            ShowTutorial();
            Director.tutorial.SetTutorialArrow2D(upgradePointTM, false);
        }
        else
        {
            Show();
        }
        (mSelectedCtrl, mIsUpgrade, mPortraitAngle) = (ctrl, isUpgrade && !ctrl.isConstruction, def_angle);
        mImgBuild.Texture = Render3DHelper.CreateRenderTexture(ctrl.info.data, def_angle);
        Refresh();
        Director.town.onBuildingConstructionComplete += OnBuildingConstructionComplete;
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        Director.town.onBuildingConstructionComplete -= OnBuildingConstructionComplete;
        Render3DHelper.ReleaseRenderTexture();
        base.Hide();
    }

    public void Refresh()
    {
        var (current, next) = (mSelectedCtrl.info.data, mIsUpgrade ? Upgrade.nextData : null);
        SetBase(current, next);
        SetButtons(next is not null);
        SetStates(current, next);
    }

    void SetBase(BuildingData current, BuildingData? next)
    {
        mTxtTitle.Value = LocalHelper.GetText(current.nameKey);
        SetDescription(LocalHelper.GetText(current.descKey), isMain: next is null);
        mTxtLv.Value = BuildingTexts.Level(current.lv);
        mObjLvNext.SetActive(next is not null);
        mTxtLvNext.Value = $"{next?.lv}";
    }

    void SetStates(BuildingData current, BuildingData? next)
    {
        mStateList.Clear();
        foreach (var figure in BuildingFigures.Of(current, next))
            mStateList.Next().Show(figure, hasGains: next is not null);
        SetNextLevel(isTold: next is null);
        SetAllowed(isTold: next is null && current.buildingType == BUILDING_TYPE.HQ);
        SetHQReqBuildings(current.buildingType == BUILDING_TYPE.HQ && next is not null);
        SetHQUnlocks(current.buildingType == BUILDING_TYPE.HQ ? next : null);
        mObjUpgradeExp.SetActive(next is not null);
        mTxtUpgradeExp.Value = TextHelper.NonZeroSignedNumberText(next?.xpGain ?? 0);
        mScrollState.NormalizedY = 1;
    }

    /// <summary>
    /// Shows the description. If no upgrade is offered, the text is beside the picture, and the frame is lower.
    /// </summary>
    void SetDescription(string text, bool isMain)
    {
        mTxtDesc.Value = mTxtAbout.Value = text;
        mTxtDesc.Object.SetActive(!isMain);
        mObjAbout.SetActive(isMain);
        mPanel.SetHeight(isMain ? InfoHeight : OfferHeight);
        mScrollRect.SetHeight(isMain ? InfoListHeight : OfferListHeight);
    }

    /// <summary>Shows whether there is a next level, and what it requires, if no upgrade is offered here.</summary>
    void SetNextLevel(bool isTold)
    {
        mObjNext.SetActive(isTold);
        if (!isTold)
            return;
        var next = mSelectedCtrl.GetNextData();
        bool isOpen = mSelectedCtrl.isConstruction || Upgrade.isEnableOrLackRes;
        mNextIcon.Apply(next is null ? 2 : isOpen ? 0 : 1);
        mTxtNextLevel.Value = next is null ? "" : BuildingTexts.Level(next.lv);
        mTxtNextState.Value = next is null ? LocalHelper.GetText("BUILDING_TOP_LEVEL")
            : mSelectedCtrl.isConstruction ? LocalHelper.GetText("BUILDING_UNDER_WAY")
            : isOpen ? LocalHelper.GetText("BUILDING_CAN_RISE")
            : BuildingTexts.WhyNoUpgrade(mSelectedCtrl);
    }

    /// <summary>
    /// Shows how many of each kind of building the headquarters allows at its level. Offices are several kinds with the same
    /// name.
    /// </summary>
    void SetAllowed(bool isTold)
    {
        mObjAllows.SetActive(isTold);
        mAllowedList.Clear();
        if (!isTold)
            return;
        var kinds = Director.town.buildingInfos.Values
            .Where(static kind => kind.maxCount > 0)
            .Select(static kind => (Row: DataHelper.GetActorData(kind.dataID, 1)!, kind.maxCount));
        foreach (var kind in kinds.GroupBy(static kind => kind.Row.nameKey))
            mAllowedList.Next().InitShow(kind.First().Row, kind.Sum(static each => each.maxCount));
    }

    void SetHQReqBuildings(bool isWanted)
    {
        mRequireList.Clear();
        for (int i = 0; isWanted && i < Upgrade.reqBuildingInfos.Length; i++)
        {
            if (Upgrade.reqBuildingStates[i] != RequiredBuildingState.Nothing)
                mRequireList.Next().InitShow(Upgrade.reqBuildingInfos[i], Upgrade.reqBuildingStates[i]);
        }
        mObjRequire.SetActive(mRequireList.Count > 0);
    }

    void SetHQUnlocks(BuildingData? next)
    {
        mUnlockList.Clear();
        for (int i = 0; i < next?.unlockedId?.Length; i++)
        {
            if (DataHelper.GetActorData(next.unlockedId[i], 1) is { } row)
                mUnlockList.Next().InitShow(row, ResHelper.GetArrayValueSafe(next.unlockedCount, i));
        }
        mObjUnlock.SetActive(mUnlockList.Count > 0);
    }

    void SetButtons(bool offersUpgrade)
    {
        bool isAllowed = offersUpgrade && Upgrade.isEnableOrLackRes;
        mBtnUpgrade.Object.SetActive(isAllowed);
        mBtnCash.Object.SetActive(isAllowed && !IsUpgradeLesson);
        mObjNoUpgrade.SetActive(offersUpgrade && !isAllowed);
        mResList.Clear();
        if (mObjNoUpgrade.Active)
            mTxtNoUpgrade.Value = BuildingTexts.WhyNoUpgrade(mSelectedCtrl);
        if (!isAllowed)
            return;
        var colour = Object.Get<ColorSet>()![My.IsEnoughCash(InstantPrice) ? 0 : 1];
        mTxtCashNum.Value = UIHelper.ColorHashCode(TextHelper.NumberText(InstantPrice), colour);
        for (int type = 0; type < ResHelper.MAX_RES; type++)
        {
            if (Upgrade.reqReses[type] > 0)
                mResList.Next().InitShow(type, My.GetResource(type), Upgrade.reqReses[type]);
        }
        mResList.Next().InitShow(Upgrade.reqTime);
    }

    void OnBuildingConstructionComplete(BuildingController controller, bool isBuildUp)
    {
        if (controller == mSelectedCtrl) // its new level may have another model
        {
            Render3DHelper.ReleaseRenderTexture();
            mImgBuild.Texture = Render3DHelper.CreateRenderTexture(controller.info.data, mPortraitAngle);
        }
        Refresh();
    }

    void OnPortraitDrag(Vector3 at)
    {
        Render3DHelper.SetRotate(mPortraitAngle += mPortraitGrabX - at.X);
        mPortraitGrabX = at.X;
    }

    void OnClose()
    {
        Hide();
        if (IsUpgradeLesson)
            OnTutorialPointInstant?.Invoke();
    }
}
