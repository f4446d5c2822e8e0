using System.Numerics;

namespace Orvo.Game;

/// <summary>
/// A bot that plays the attacker of a battle as a fair player would. It knows only the buildings that are out of the fog, plays
/// the ready card that promises the most for its battle points, and keeps each skill until it has something to work on.
/// </summary>
public sealed partial class Captain(BattleSupervisor battle)
{
    /// <summary>Steps between two decisions.</summary>
    const int Pause = 25;

    /// <summary>The orders in which the captain chooses a deck: troops first, the dearest cards, the cheapest.</summary>
    static readonly Func<ArmsData, int>[] tastes =
    [
        arms => (arms.armsType == ARMS_TYPE.ARMS_GROUND_UNIT ? -100 : 0) - arms.requiredBP,
        arms => -arms.requiredBP,
        arms => arms.requiredBP,
    ];

    int lastAct = -Pause;

    /// <summary>The step from which the captain uses skills.</summary>
    public int SkillsFrom { get; init; }

    BattleProcedure Own => battle.GetProc(0);

    /// <summary>
    /// The decks that the captain would try with a headquarters of this level and under a stage's restrictions, by their cards'
    /// names.
    /// </summary>
    public static IEnumerable<string[]> DecksFor(int hqLevel, WorldmapData? stage)
    {
        var rules = new StageLimiter(stage);
        var allowed = Skirmish.ArmsOf(hqLevel)
            .Where(arms => rules.Check(arms) && arms is not AircraftData { aircraftType: AIRCRAFT_TYPE.RECON });
        return tastes.Select(Choose).Where(Fits).Select(deck => deck.Select(arms => arms.sid!).ToArray())
            .DistinctBy(names => string.Join(' ', names));

        bool Fits(List<ArmsData> deck) => rules.Check(deck) == StageLimiter.CheckResult.NoProblem;

        List<ArmsData> Choose(Func<ArmsData, int> taste)
        {
            var liked = allowed.OrderBy(taste).ToList();
            var demanded = liked.Find(arms => Fits([arms]));
            return [.. liked.OrderBy(arms => arms != demanded).Take(Skirmish.SlotsOf(hqLevel))];
        }
    }

    /// <summary>Makes the captain's next decision, if it is time for one. Call it after each step.</summary>
    public void Act()
    {
        if (!battle.isPlaying || SysMath.Abs(battle.frames - lastAct) < Pause)
            return;
        lastAct = battle.frames;
        Look();
        PlayBestCard();
        if (battle.frames >= SkillsFrom)
            PlaySkill();
    }

    /// <summary>The place where the captain would send something now.</summary>
    public Vector3 Aim(ActorData? what)
    {
        Look();
        return PlanFor(what).Place ?? Shelter(what);
    }

    /// <summary>
    /// Plays the best card. If that is too expensive, the captain saves up for it instead of playing a cheaper one.
    /// </summary>
    void PlayBestCard()
    {
        (ArmsData? Card, Vector3? Place, float Worth) best = default;
        foreach (var stat in Own.armsStats)
        {
            if (stat is not { coolTime: <= 0, limited: false })
                continue;
            var (place, worth) = PlanFor(stat.data);
            if (worth / stat.reqBP > best.Worth)
                best = (stat.data, place, worth / stat.reqBP);
        }
        if (best.Card is { } card && Own.IsUsableArms(card.id))
            battle.UseArms(0, card.id, best.Place ?? Shelter(card));
    }

    void PlaySkill()
    {
        foreach (var stat in Own.skillStats)
        {
            if (stat is not { isUsable: true, equipData: { } skill })
                continue;
            var row = DataHelper.GetActorData(skill.referenceID, skill.referenceLv);
            if (PlanFor(row) is (var place, > 0) && battle.UseSkill(0, skill.id, place ?? Shelter(row)))
                return;
        }
    }
}
