using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>
/// A captain whom the computer plays. The town never grows, and everything else follows from <see cref="Fortune"/> and the clock,
/// so a captain costs nothing while nobody asks.
/// </summary>
abstract class ComputerCaptain : Islander
{
    /// <summary>The end of every name that the computer owns. Players cannot type brackets into a name.</summary>
    public const string Mark = " (AI)";

    protected ComputerCaptain(long uid, string name, NeighbourTown town)
    {
        (Uid, Name, Town) = (uid, name + Mark, town);
        Lighthouse = town.buildings.First(each => RowOf(each).buildingType == BUILDING_TYPE.HQ).level;
        Skill = Fortune.Of("skill", uid).Range(0.4f, 1f);
    }

    public override long Uid { get; }
    public override string Name { get; }
    public override int Level => Town.PlayerLevel;
    public override int Lighthouse { get; }

    /// <summary>The town of the content from which the captain's own is made.</summary>
    public NeighbourTown Town { get; }

    /// <summary>How well and how often the captain fights, from 0.4 to 1.</summary>
    public float Skill { get; }

    /// <summary>The strongest arms that the headquarters has unlocked, at half of their highest level.</summary>
    public override IReadOnlyList<ArmsData> Deck => field ??=
        [.. Skirmish.DeckOf(Lighthouse).Select(best => DataHelper.GetActorData<ArmsData>(best.id, (best.lv + 1) / 2)!)];

    /// <summary>The second of each day at which the captain plays.</summary>
    public long Habit => HabitOf(Uid);

    public static long HabitOf(long uid) => Fortune.Of("habit", uid).Range(0, (int)Calendar.Day);

    /// <summary>
    /// The captain's tier points: half of his goal for the season when it opens, rising to all of it on the last day.
    /// </summary>
    public override int TierPoints(Calendar calendar, long now)
    {
        const int lastDay = (int)(Calendar.SeasonLength / Calendar.Day) - 1;
        var season = calendar.SeasonAt(now);
        float form = Fortune.Of("form", Uid, season.Number).Range(0.85f, 1.15f);
        long day = (now - season.Opens) / Calendar.Day;
        return (int)(50 * Lighthouse * Lighthouse * Skill * form * (lastDay + day) / (2 * lastDay));
    }

    public override long LastSeen(long now) => Calendar.DayOf(now - Habit) + Habit;

    protected static BuildingData RowOf(StageAsset.Building building) =>
        DataHelper.GetBuildingData(building.dataID, building.level)!;
}

/// <summary>One of the captains who fill guilds, wars and leaderboards. The town is a neighbour's, mirrored and turned.</summary>
/// <param name="crew">The number of the crew, from 0.</param>
/// <param name="place">Which of the crew's towns it is, from 0.</param>
sealed class CrewCaptain(int crew, int place, string name, NeighbourTown town, StageAsset land)
    : ComputerCaptain(FirstUid + Roster.CrewSize * crew + place, name, town)
{
    public const long FirstUid = 101;

    readonly Turn turn = new((crew + place) % Turn.Ways);

    public override IReadOnlyList<OwnBuildingInfo> Buildings => field ??= turn.BuildingsOf(Town, land, harvestedAt: 0);

    public override uint[] Cleared => field ??= turn.ClearedOf(Town, land);
}
