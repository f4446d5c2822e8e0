using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>
/// The event tokens of the attribution account: six lower-case letters or digits for each milestone. No real account is behind
/// the defaults, so they are chosen to be readable.
/// </summary>
public sealed class AttributionSettings
{
    public string Login { get; set; } = "signin";
    public string Stage6Clear { get; set; } = "stage6";
    public string CommandLevel6 { get; set; } = "level6";
    public string TutorialHqUpgradeStart { get; set; } = "tuthqu";
    public string NickName { get; set; } = "rename";
    public string Purchase { get; set; } = "bought";
    public string AdClick { get; set; } = "adplay";
    public string AdReward { get; set; } = "adpaid";

    /// <summary>
    /// The tokens for the steps of the intro film, indexed by <see cref="MarketingManager.CinematicEventStep"/>.
    /// </summary>
    public string[] Cinematic { get; } = ["film00", "film01", "film02", "film03"];

    /// <summary>The tokens for the headquarters levels 2 to 20.</summary>
    public string[] HqLevels { get; } = [.. Enumerable.Range(2, 19).Select(level => $"hqlv{level:00}")];

    /// <summary>
    /// The tokens for the steps of the tutorial. Step 0 is missing: it ends with the film, and shares the token of the film's
    /// end.
    /// </summary>
    public Dictionary<TutorialStep, string> TutorialSteps { get; } = Enumerable.Range(1, (int)TutorialStep.NewStep8)
        .Append((int)TutorialStep.PartStep_PveStage2).ToDictionary(step => (TutorialStep)step, step => $"step{step:00}");
}
