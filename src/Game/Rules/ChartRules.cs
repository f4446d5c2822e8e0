namespace Orvo.Game;

/// <summary>The rules for the stages of the sea chart: which are open, what they pay, and where the story continues.</summary>
public static class ChartRules
{
    /// <summary>Whether the player may attack a stage.</summary>
    /// <param name="stage">The stage in question.</param>
    /// <param name="starsOf">Returns the player's best result by a stage's id; null if there is no record of it.</param>
    public static bool IsOpen(WorldmapData stage, Func<uint, int?> starsOf) =>
        stage.id == 1 || starsOf(stage.id) is not null || stage.requiredStageId.Any(id => starsOf(id) >= 1);

    /// <summary>
    /// The loot on a stage's island, and so the reward of a victory, for a player with that best result. There is no titanium for
    /// one whose headquarters is too low to keep it.
    /// </summary>
    public static int[] Loot(WorldmapData stage, int bestStars, int hqLevel) =>
    [
        .. (bestStars >= 3 ? stage.rewardValue : stage.reward2)
            .Select((amount, type) => ResHelper.IsEnableRes(type, hqLevel) ? amount : 0),
    ];

    /// <summary>The cut scene that plays at a moment of a stage, or 0. The story is told once, on the easy islands.</summary>
    public static uint CutsceneAt(WorldmapData stage, CUTSCENE_SCREEN_TYPE moment, int bestStars) =>
        bestStars > 0 || stage.difficultyType != DIFFICULTY_TYPE.EASY ? 0
        : stage.cutscene1ScreenType == moment ? stage.cutscene1Id
        : stage.cutscene2ScreenType == moment ? stage.cutscene2Id
        : 0;
}
