using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>The parameters of the sea chart, which the result of a battle sets.</summary>
public sealed class WorldSceneParam : SceneParam
{
    /// <summary>The kind of battle that was fought.</summary>
    public BattleType rematchType;

    /// <summary>Whether to go on to the town, which then offers fuel to a player who is short of it.</summary>
    public bool checkFuel;

    public PveNextState nextState;
}

/// <summary>
/// The sea chart. The drum is the <see cref="WorldSupervisor"/>'s: the scene has it built, drives it, and labels it.
/// </summary>
public sealed partial class WorldScene : SceneBase
{
    const string audio_world_bgm = "BGM_worldmap";
    const uint LessonStage = 2;

    WorldSceneParam? mParam;
    UI2D_WorldMapNew? mWorldMap2D;

    static WorldSupervisor Chart => Director.worldSupervisor;
    static MyPlayer My => Director.my!;
    static TutorialSupervisor Tutorial => Director.tutorial;
    static UI2D_Resources? ResourceBar => Director.ui.GetUI<UI2D_Resources>("ui_resource");

    public override bool IsNeedLoad => Chart.IsNotBuild;

    public override void InitParam(SceneParam? param) => mParam = param as WorldSceneParam;

    public override IEnumerator Loading()
    {
        yield return Chart.Build();
        Init_3DUI();
        mWorldMap2D = Director.ui.GetUI<UI2D_WorldMapNew>("ui_worldMap");
        mWorldMap2D?.WorldMapInit();
        Director.ui.GetUI<UI2D_Match>("ui_match")?.Rehearse(Chart.FindNotBeenClearedStage());
        Director.cam.SetWorldCam(Director.cam.props.world.postion);
    }

    public override void OnBegin()
    {
        base.OnBegin();
        Chart.Show(true);
        Director.audio.PlayBGM(audio_world_bgm, loop: true);
        Director.cam.SetWorldCam();
        OpenUI();
        Director.ranking.onChangeSeason += OnChangeSeason;
        Director.ranking.onChangeRound += UI2D_SeasonRoundNotice.Announce;
        My.onChangeExp += OnChangeMyExp;
        stageOpenProceed = mIsOpening = ProceedStage();
        if (!stageOpenProceed)
            Chart.WorldMapRotationX(Chart.activateStageID);
        Director.uxNavi.BeginSceneProcess();
        if (!stageOpenProceed)
            OpenRematching(); // else it would hide the opening, which ends with it
        mWorldMap2D?.RefreshPVEReward();
        if (Tutorial is { isPartTutorialState: true, tutorialUseStepId: TutorialSupervisor.TutorialStep.PartStep_PveStage2 })
            OpenPveMatch(LessonStage);
    }

    public override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        Chart.Update(deltaTime);
        Director.ranking.Update(deltaTime);
        Director.uxNavi.Update();
        if (!mIsOpening)
            Director.ui.UpdateAnnouncements();
    }

    public override void OnStartChange()
    {
        Director.ui.CloseAllPopup();
        ResourceBar?.Hide();
        Director.ui.Deactive("ui_worldMap");
        mWorldUiParentObj?.SetActive(false);
        base.OnStartChange();
    }

    public override void OnEnd()
    {
        Director.ranking.onChangeSeason -= OnChangeSeason;
        Director.ranking.onChangeRound -= UI2D_SeasonRoundNotice.Announce;
        My.onChangeExp -= OnChangeMyExp;
        Director.ui.Hide("ui_induceAlram");
        mWorldMap2D?.Hide();
        Chart.Show(false);
        Chart.StageLineDisable();
        base.OnEnd();
    }

    public override void OnRelease()
    {
        mWorldMap2D?.WorldMapRelease();
        Chart.activateStageID = 1;
        Chart.Release(); // the labels go with their islands
    }

    public override void OnClickBackButton()
    {
        if (mWorldMap2D?.CloseInfo() != true && ResourceBar?.animator?.GetBool(PageMotion.openSID) != true)
            Director.ChangeScene(Scenes.Town);
        Director.tooltip.CloseTooltip();
    }

    /// <summary>Shows the stage that the player has chosen on the page of results: the same again, or the next.</summary>
    public void OpenRematching()
    {
        if (mParam is { rematchType: BattleType.Single, nextState: not PveNextState.WorldMap }
            && Director.battle.lastPVEBattleResult is { } result)
            OpenPveMatch(mParam.nextState == PveNextState.NextStage ? result.stageID + 1 : result.stageID);
    }

    public static void OpenPveMatch(uint stageID)
    {
        if (DataHelper.GetWorldmapData(stageID) is { } stage)
            Director.ui.GetUI<UI2D_Match>("ui_match")?.Show(BattleType.Single, stageData: stage);
    }

    void OpenUI()
    {
        mWorldMap2D?.ShowUI(mParam);
        ResourceBar?.Show(firstOpen: false, overlayDefault: true, deactiveGem: false);
        mWorldUiParentObj?.SetActive(true);
        Director.ui.Show("ui_induceAlram");
    }

    static void OnChangeSeason() => UI2D_SeasonInfoPopup.Announce();

    static void OnChangeMyExp(int prev, int now, bool levelUp)
    {
        if (levelUp)
            UI2D_LevelUpPopup.Announce(My.lastLevel, My.level);
    }
}
