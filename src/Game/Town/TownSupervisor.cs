using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The player's town: its buildings, and what happens to them over time. It is set up after every login, built whenever the town
/// scene loads, and driven by that scene. Each of its duties has a file of its own.
/// </summary>
public sealed partial class TownSupervisor
{
    const int MarkedLevel = 6;

    MyPlayer mPlayer = null!;
    Region? mRegion;
    Map mMap = null!;

    /// <summary>The simulated time that has not been displayed yet.</summary>
    float mFixedTime;

    public bool isLoaded { get; private set; }
    public bool IsNotBuild => !isLoaded;
    public Map map => mMap;
    public TagAnchorManager tagAnchors { get; } = new();

    /// <summary>Starts over with the player's data from a new login.</summary>
    public void Initialize(MyPlayer player)
    {
        mPlayer = player;
        mPlayer.UpdateMaxResources();
        InitEvents();
        InitAllInfo();
        InitShop_BuildingDatas();
        mNeedShowPopupShop = true;

        // Player and supervisors outlast a login: taking the handlers away first leaves one of each.
        mPlayer.onChangeResource -= OnChangeResource;
        mPlayer.onChangeResource += OnChangeResource;
        mPlayer.onChangeMateria -= OnChangeMateria;
        mPlayer.onChangeMateria += OnChangeMateria;
        mPlayer.onChangeExp -= OnChangeExp;
        mPlayer.onChangeExp += OnChangeExp;
        Director.userEvent.onChangeBuffs -= OnChangeBuffs;
        Director.userEvent.onChangeBuffs += OnChangeBuffs;
    }

    /// <summary>Removes the listeners of the previous town.</summary>
    void InitEvents()
    {
        onRefreshShopInfo = null;
        mArmoryState = ArmoryState.Disable;
        onChangeArmoryState = null;
        onChangeArmsInfo = null;
        onBuildingConstructionStart = onBuildingConstructionCancel = onBuildingConstructionChange = null;
        onBuildingChangeHarvestable = onBuildingChangeUpgradable = onBuildingRepaired = null;
        onBuildingConstructionComplete = null;
        onBuildingHarvested = null;
        onChangeMapEditMode = null;
        onChangeMapEditInventory = null;
        onSelectBuilding = onDeselectBuilding = onBeginDragBuilding = null;
        onDragBuilding = null;
    }

    /// <summary>Builds the island and everything on it, unless that was done.</summary>
    public IEnumerator Build()
    {
        if (isLoaded)
            yield break;
        mPlayer = Director.my!;
        EndSlotTest();
        mPlayer.UpdateMaxResources();
        mRegion ??= new SceneObject("Region").Add<Region>();
        mMap = new SceneObject("Map").Add<Map>();
        mRegion.SetMap(mMap);
        mPlayer.stageAsset = StageHelper.Load(mPlayer.stageAssetName);
        yield return mMap.Build(
            OrvoC.MapType.Town, 0, OrvoC.Team.Neutral, mPlayer.stageAsset, Constants.DEFAULT_THEME_ID, mPlayer.openObstacleIDs);

        var area = Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_SPECIALOBJECTS, OrvoPath.ASSET_BUILDABLE_TILE);
        if (area?.Get<BuildableArea>() is { } template)
            mMap.CreateBuildingArea(template);
        InitEvents();
        InitBuildingCtrls();
        InitPointOfImpact();
        RefreshTown();
        foreach (var ctrl in mBuildingCtrls)
            ctrl.actor.Play(mMap);
        CheckEngineers();
        CheckPointOfImpact();
        GenerateDynamicArms();
        mMap.Stage.Parts.Get<Navigation>().Prepare();
        tagAnchors.Initialize();
        tagAnchors.ShowAllTags(false);
        mFixedTime = 0;
        mIsMapEditMode = false;
        mHQPt = Point2.invalid;
        isLoaded = true;
        yield return null;
    }

    public void Show(bool show)
    {
        mRegion?.Object.SetActive(show);
        if (!show)
        {
            RepairBuildingAll();
            EndMapEdit();
            PauseWorkers();
            return;
        }
        RefreshAllInfo();
        RefreshBuildingCtrls();
        ResumeWorkers();
        UpdateEngineers();
    }

    /// <summary>Shows the signs and the marks of the last raid, once the player has control of the town.</summary>
    public void Play()
    {
        tagAnchors.ShowAllTags(true);
        RestorePointOfImpact();
    }

    public void Update(float deltaTime)
    {
        UpdatePost();
        UpdateSaleProducts();
        UpdatePurchaseBuildingData(deltaTime);
        for (int i = 0; i < mActors.Count; i++)
            mActors[i].Frame(deltaTime);
        if (mFixedTime <= deltaTime)
            return;
        for (int i = 0; i < mActors.Count; i++)
            mActors[i].Lerp(true, deltaTime / mFixedTime);
        mFixedTime -= deltaTime;
    }

    public void FixedUpdate(float deltaTime)
    {
        mFixedTime += deltaTime;
        UpdateBuildingCtrls(deltaTime);
        for (int i = 0; i < mActors.Count; i++)
            mActors[i].Simulate(deltaTime);
        DropEndedActors();
    }

    /// <summary>Updates the signs in every frame, also during a scene change.</summary>
    public void OnAlways(float deltaTime) => tagAnchors.Update();

    public void Release()
    {
        if (isLoaded)
        {
            InitEvents();
            ReleasePointOfImpact();
            PurchaseBuildingData_Cancel();
            (lastSelection, lastSelectionFixed, mBuildingPreMoveState) = (null, false, null);
            ReleaseDynamicArms();
            ReleaseActors();
            mBuildingCtrls.Clear();
            RefreshSpecialCtrls();
            mRegion!.ReleaseMap();
            ObjectHelper.Destroy(mRegion.Object);
            mRegion = null;
        }
        tagAnchors.Release();
        isLoaded = false;
    }

    void OnChangeResource(RESOURCE_TYPE type, int prev, int now)
    {
        RefreshBuildingResInfo();
        RefreshArmsResInfo();
        RefreshStorageCtrls();
        RefreshBuildingUpgradeInfos();
    }

    void OnChangeExp(int prev, int now, bool levelUp)
    {
        if (!levelUp)
            return;
        RefreshBuildingUpgradeInfos(); // the lighthouse may have waited for this level
        MarketingManager.SetFbCommandLevelEvent(mPlayer.level);
        if (mPlayer.level == MarkedLevel)
            MarketingManager.SetEventCommandLevel6();
    }

    void OnChangeBuffs() => RefreshSaleProducts();
}
