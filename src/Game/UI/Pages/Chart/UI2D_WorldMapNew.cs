using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The page over the sea chart: the way back to the town, the three levels, and the gems for the stars of a level.
/// </summary>
public sealed class UI2D_WorldMapNew : UIMainBase
{
    const string inSID = "in", outSID = "out", event_InEnd = "InEnd";

    [Wired] Button _btnClose = null!, _btnReward = null!, _btnInfo = null!, _btnPopupClose = null!, _btnPopupCloseAll = null!;
    [Wired] SceneObject _rewardGroup = null!, _txtComplete = null!, _rewardPopup = null!;
    [Wired] Text _txtStar = null!, _txtReward = null!;
    [Wired] UI2D_WorldMapRewardNew _rewardItem = null!;
    [Wired] UI2D_WorldMapLevel[] _levelBtns = [];

    /// <summary>The animated wave that covers the change from one level to another.</summary>
    [Wired] Animator _Loading = null!;

    /// <summary>The rewards of the level that are not yet claimed. The first one is the next to claim.</summary>
    ItemList<UI2D_WorldMapRewardNew> mWorldMapRewards = null!;

    WorldSceneParam? mWorldSceneParam;
    int mSelectLevel;

    static WorldSupervisor Chart => Director.worldSupervisor;
    static MyPlayer My => Director.my!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, OnTown);
        AddListenerToButton(_btnReward, OnReward);
        AddListenerToButton(_btnInfo, () => ShowInfo(true));
        AddListenerToButton(_btnPopupClose, () => ShowInfo(false));
        AddListenerToButton(_btnPopupCloseAll, () => ShowInfo(false));
        mWorldMapRewards = new(_rewardItem);
        foreach (var button in _levelBtns)
            button.Initialize();
        _Loading.Object.Get<UIAniEventListener>()!.SetEvent(event_InEnd, OnLevelChangeInEnd);
        Chart.OnResetWorldMap2DUI_LevelBtn ??= SelectCurLevelBtn;
    }

    public void WorldMapInit()
    {
        WorldMapQuestInfoInit();
        for (int level = 0; level < _levelBtns.Length; level++)
            _levelBtns[level].InitLevelInfo(level, OnSelectLevel);
    }

    public void WorldMapRelease() => mWorldMapRewards.Clear();

    public void ShowUI(WorldSceneParam? worldSceneParam)
    {
        mWorldSceneParam = worldSceneParam ?? mWorldSceneParam;
        // The first lesson here allows no way back, and the list of rewards would hide the island at which the arrow points.
        _btnClose.IsInteractable = _btnInfo.IsInteractable =
            Director.tutorial.tutorialUseStepId != TutorialSupervisor.TutorialStep.NewStep6;
        ShowInfo(false);
        Show();
        RefreshPVEReward();
    }

    public void RefreshPVEReward()
    {
        int stars = Chart.totalStarPoint[Chart.worldMapCurLevel];
        var next = mWorldMapRewards.Count > 0 ? mWorldMapRewards[0] : null;
        _rewardGroup.SetActive(next is not null);
        _txtComplete.SetActive(next is null);
        _btnInfo.Object.SetActive(next is not null); // its list would be empty
        _btnReward.IsInteractable = stars >= next?.requiredStarAmount;
        _txtStar.Value = next is null ? TextHelper.NumberText(stars) : TextHelper.ProgressText(stars, next.requiredStarAmount);
        _txtReward.Value = TextHelper.NumberText(next?.rewardGem ?? 0);
    }

    public void SelectCurLevelBtn()
    {
        foreach (var button in _levelBtns)
            button.SetSelectLevelBtn();
    }

    public void LevelBtnAllInteractable(bool interactable)
    {
        foreach (var button in _levelBtns)
            button.SetInteractable(interactable);
    }

    void WorldMapQuestInfoInit()
    {
        mWorldMapRewards.Clear();
        foreach (var quest in DataHelper.GetWorldmapQuestList((DIFFICULTY_TYPE)Chart.worldMapCurLevel))
        {
            if (!My.completeQuestIDs.Contains((int)quest.id))
                mWorldMapRewards.Next().SetRewardData(quest);
        }
        RefreshPVEReward();
    }

    void OnSelectLevel(int level)
    {
        LevelBtnAllInteractable(false);
        mSelectLevel = level;
        _Loading.SetTrigger(inSID);
    }

    /// <summary>Turns the chart to another difficulty at once, with its stars and rewards.</summary>
    public void ShowLevel(int level)
    {
        Chart.WorldMapLevelReSet(level);
        Chart.SetLastOpenStageId();
        Chart.WorldMapRotationX(Chart.activateStageID);
        WorldMapQuestInfoInit();
    }

    void OnLevelChangeInEnd()
    {
        ShowLevel(mSelectLevel);
        _Loading.SetTrigger(outSID);
        LevelBtnAllInteractable(true);
    }

    void OnReward()
    {
        _btnReward.IsInteractable = false;
        Packet.WorldMap.ReqQuest.Send(
            (int)mWorldMapRewards[0].id, SystemUI.Waiting<Packet.WorldMap.AnsQuest>(PCK_WorldMapQuest));
    }

    /// <summary>
    /// Handles the answer to a claimed reward. The list is rebuilt, because the chart may show another level by now.
    /// </summary>
    void PCK_WorldMapQuest(Packet.WorldMap.AnsQuest ans)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        My.completeQuestIDs.Add(ans.qidx);
        My.EarnResource(RESOURCE_TYPE.CASH, ans.reward.cash);
        WorldMapQuestInfoInit();
        Director.resObj.FireRes(RESOURCE_TYPE.CASH, OrvoC.CoordSpace.UI, _txtReward.Object.Position, ans.reward.cash);
    }

    /// <summary>Closes the list of rewards, and returns whether it was open.</summary>
    public bool CloseInfo()
    {
        bool wasOpen = _rewardPopup.Active;
        ShowInfo(false);
        return wasOpen;
    }

    void ShowInfo(bool show)
    {
        _rewardPopup.SetActive(show);
        _btnPopupCloseAll.Object.SetActive(show);
    }

    void OnTown() => Director.ChangeScene(
        OrvoC.Scenes.Town, param: mWorldSceneParam is { checkFuel: true } ? new TownSceneParam { checkFuel = true } : null);
}

/// <summary>The button of a level, with the number of its open stages that are not won.</summary>
public sealed class UI2D_WorldMapLevel : UIBase
{
    [Wired] Button _btnLevel = null!;
    [Wired] Text _txtLevel = null!, _txtAlarmCnt = null!;
    [Wired] SceneObject _imgAlarm = null!, _imgSelect = null!;
    int mLevel;
    Action<int>? mOnSelectLevel;

    static WorldSupervisor Chart => Director.worldSupervisor;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnLevel, OnLevel);
    }

    public void InitLevelInfo(int level, Action<int> onSelectLevel)
    {
        Show();
        (mLevel, mOnSelectLevel) = (level, onSelectLevel);
        _txtLevel.Value = LocalHelper.GetText($"UI_WORLDMAP_DIFFICULTY_{(DIFFICULTY_TYPE)level}");
        int waiting = Chart.LevelStageOpenCnt(level);
        _txtAlarmCnt.Value = waiting.ToString();
        _imgAlarm.SetActive(waiting > 0);
        SetSelectLevelBtn();
    }

    public void SetInteractable(bool interactable) => _btnLevel.IsInteractable = interactable;

    public void SetSelectLevelBtn() => _imgSelect.SetActive(mLevel == Chart.worldMapCurLevel);

    void OnLevel()
    {
        if (mLevel != Chart.worldMapCurLevel && !Chart.isWorldRotationAni && !Director.tutorial.isGeneralTutorialState)
            mOnSelectLevel?.Invoke(mLevel);
    }
}

/// <summary>A reward: the number of stars, and the gems for them.</summary>
public sealed class UI2D_WorldMapRewardNew : UIBase
{
    [Wired] Text _txtStar = null!, _txtReward = null!;

    public uint id { get; private set; }
    public int requiredStarAmount { get; private set; }
    public int rewardGem { get; private set; }

    public void SetRewardData(WorldmapQuestData data)
    {
        (id, requiredStarAmount, rewardGem) = (data.id, data.requiredStarAmount, data.rewardGem);
        (_txtStar.Value, _txtReward.Value) = (requiredStarAmount.ToString(), TextHelper.NumberText(rewardGem));
    }
}
