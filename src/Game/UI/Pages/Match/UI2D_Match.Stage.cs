/*
 * Shows a stage as the target, with its number, restrictions, loot and stars, all filled in
 * without waiting for an answer. Show calls SetSingleMode, which clears the page, lets SetStage
 * create the enemy and fill the panels, and then starts a tutorial lesson if one is due. Rehearse
 * runs the same filling on the closed page and clears it again. mStageLimiter has to be set before
 * either path, because the restrictions are read from it.
 */
using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>A stage of the sea chart as the target. It needs no search, and may restrict the deck.</summary>
public sealed partial class UI2D_Match
{
    const int FirstBattleCutScene = 199;

    public sealed class StageInfo
    {
        [Wired] public SceneObject body = null!, limit = null!, limitTM = null!;
        [Wired] public Text num = null!, name = null!;
        [Wired] public UI2D_Match_StageLimit limitPrefab = null!;
    }

    public sealed class SingleModeInfo : LootInfo
    {
        [Wired] public Text title = null!, desc = null!;
        [Wired] public SceneObject[] rewards = [], rewardsHeader = [], completes = [];
        [Wired] public Button randomBoxButton = null!;
        [Wired] public UIRect randomBoxRT = null!;

        /// <summary>
        /// The elements that are shown until the stage has three stars: the row of stars, the chest and its caption.
        /// </summary>
        public SceneObject[] untilThreeStars => [rewards[0], rewards[2], rewardsHeader[1]];

        /// <summary>
        /// Stage loot is written as a plain number, not in the signed form of the base class.
        /// </summary>
        protected override string Write(int amount) => TextHelper.NumberText(amount);
    }

    [Wired] StageInfo _stageInfo = null!;
    [Wired] SingleModeInfo _singleMode = null!;
    [Wired] SceneObject _doAttackTutorialPoint = null!;

    /// <summary>
    /// Created on first use, because the wired prefab and its parent are not yet available when the
    /// page is constructed.
    /// </summary>
    ItemList<UI2D_Match_StageLimit> Limits => field ??= new(_stageInfo.limitPrefab, _stageInfo.limitTM);

    /// <summary>
    /// Fills the closed page once during a loading screen, because the first run of this code takes longer than a frame.
    /// </summary>
    public void Rehearse(WorldmapData stage)
    {
        // On an open page this would replace the target that the player is looking at.
        if (isShow)
            return;
        (mBattleType, mStageData, mStageLimiter) = (OrvoC.BattleType.Single, stage, new(stage));
        SetDeck();
        SetStage(stage);
        // Drops the enemy and hides the panels again. The battle type, stage and limiter stay set,
        // but Show overwrites them before it uses them.
        ClearTargetInfo(null);
    }

    void SetSingleMode(WorldmapData stage)
    {
        // Must come before SetStage, since it would otherwise remove the new enemy and hide the
        // panels just filled.
        ClearTargetInfo(null);
        SetStage(stage);
        SetButtons();
        SetLesson();
    }

    void SetStage(WorldmapData stage)
    {
        // Must come before SetStageInfo, which shows the restrictions only if there is a target.
        // SetTarget is not used, because a stage has no player info to show.
        mEnemyPlayer = EnemyHelper.Create(stage);
        SetStageInfo(stage);
        SetMinimap(mEnemyPlayer, DataHelper.GetTheme(stage.themeId));
        SetStageRewards(stage, mEnemyPlayer.pillagableRes);
        SetBoostInfo();
    }

    void SetStageInfo(WorldmapData stage)
    {
        _stageInfo.body.SetActive(true);
        _stageInfo.num.Value = $"{stage.level}";
        _stageInfo.name.Value = LocalHelper.GetText(stage.nameSid);
        SetStageLimit();
    }

    void SetStageLimit()
    {
        _stageInfo.limit.SetActive(mEnemyPlayer is not null && mStageLimiter.items.Count > 0);
        // Empties the list first, so that a repeated call does not add the same restrictions
        // twice.
        Limits.Clear();
        foreach (var limit in mStageLimiter.items)
            Limits.Next().Show(limit, DeckRows());
    }

    void SetStageRewards(WorldmapData stage, int[] loot)
    {
        // A stage without a record counts as zero stars.
        int stars = My.FindStageInfo(stage.id)?.bestStar ?? 0;
        bool isRepeat = stars == OrvoC.MAX_STARPOINT;
        _singleMode.Show(loot);
        _singleMode.title.Value =
            LocalHelper.GetText(isRepeat ? "UI_WORLDMAP_PVE_REWARD_REPEAT" : "UI_WORLDMAP_PVE_REWARD_FIRST");
        _singleMode.desc.Value = LocalHelper.GetText(stage.descSid);
        foreach (var element in _singleMode.untilThreeStars)
            element.SetActive(!isRepeat);
        // With two stars, the elements at index 0 and 1 are shown and the one at index 2 is
        // hidden.
        foreach (var (index, star) in _singleMode.completes.Index())
            star.SetActive(index < stars);
    }

    void SetLesson()
    {
        var tutorial = Director.tutorial;
        if (IsFirstBattle)
        {
            // Show has unlocked these elements just before, so the lock has to come after that.
            // StartTutorialSingleMode lifts it when the battle starts.
            LockTutorialElements(true);
            tutorial.SetTutorialArrow2D(_doAttackTutorialPoint, is3D: false);
            tutorial.PlayTutorialCutScene(FirstBattleCutScene, null);
        }
        else if (tutorial.tutorialUseStepId == TutorialStep.PartStep_PveStage2)
        {
            tutorial.SetTutorialArrow2D(_doAttackTutorialPoint, is3D: false);
            tutorial.PartTutorialStart();
        }
    }

    void OnRandomBoxTooltip()
    {
        // mStageData is set here, because the button belongs to the panel that only a stage opens.
        // If there is no data for the chest, the tap does nothing.
        if (DataHelper.GetRandomboxData(mStageData!.rewardBox3) is { } chest)
        {
            Director.ui.GetUI<UI2D_TooltipRandomBox>("ui_tooltipRandomBox")
                ?.Show(UITooltipBase.Type.VerticalFirst, _singleMode.randomBoxRT, chest);
        }
    }
}
