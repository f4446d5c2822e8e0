using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// What a chest promises, and the drawing of its cards. Drawing needs the table <see cref="RandomboxItemData"/>, which only
/// servers load.
/// </summary>
public static class ChestRules
{
    /// <summary>The text of the letters with what was in a chest and found no room in the answer.</summary>
    public const string Letter = "POST_CHEST";

    /// <summary>One card: a row of the chest's table, and how many of its thing.</summary>
    public readonly record struct Card(RandomboxItemData Thing, int Count);

    /// <summary>Its cards by the index of their grade, from normal to legend.</summary>
    public static int[] CardCounts(RandomboxData chest) =>
        [chest.normalCount, chest.rareCount, chest.epicCount, chest.uniqueCount, chest.legendCount];

    /// <summary>All cards of one chest, the best last. Each is one of the things of its grade, drawn by their weights.</summary>
    public static List<Card> Draw(RandomboxData chest, RandomSource chance) =>
    [
        .. CardCounts(chest).SelectMany((count, grade) => Enumerable.Repeat(DROP_GRADE_TYPE.NORMAL + grade, count))
            .Select(grade => DrawOne(ThingsOf(chest).Where(thing => thing.itemGrade == grade), chance))
            .OfType<Card>(),
    ];

    public static IEnumerable<RandomboxItemData> ThingsOf(RandomboxData chest) =>
        RandomboxItemDataCollection.inst.FirstRows().Where(thing => thing.randomboxId == chest.id);

    /// <summary>One of some things by their weights; null where none has any.</summary>
    public static Card? DrawOne(IEnumerable<RandomboxItemData> things, RandomSource chance)
    {
        RandomboxItemData[] all = [.. things];
        int lot = chance.Range(0, all.Sum(thing => thing.rate));
        foreach (var thing in all)
        {
            if ((lot -= thing.rate) < 0)
                return new Card(thing, chance.Range(thing.minCnt, thing.maxCnt + 1));
        }
        return null;
    }
}
