using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The contents of chests, and the drawing of their cards. Drawing needs the table <see cref="RandomboxItemData"/>, which only
/// servers load.
/// </summary>
public static class ChestRules
{
    /// <summary>The text of the letter that brings those contents of a chest for which the answer had no room.</summary>
    public const string Letter = "POST_CHEST";

    /// <summary>One card of a chest: a row of the chest's table, and the number of items.</summary>
    public readonly record struct Card(RandomboxItemData Thing, int Count);

    /// <summary>The number of a chest's cards by grade, from normal to legend.</summary>
    public static int[] CardCounts(RandomboxData chest) =>
        [chest.normalCount, chest.rareCount, chest.epicCount, chest.uniqueCount, chest.legendCount];

    /// <summary>Draws all cards of one chest, the best last. Each is an item of its grade, drawn by weight.</summary>
    public static List<Card> Draw(RandomboxData chest, RandomSource chance) =>
    [
        .. CardCounts(chest).SelectMany((count, grade) => Enumerable.Repeat(DROP_GRADE_TYPE.NORMAL + grade, count))
            .Select(grade => DrawOne(ThingsOf(chest).Where(thing => thing.itemGrade == grade), chance))
            .OfType<Card>(),
    ];

    public static IEnumerable<RandomboxItemData> ThingsOf(RandomboxData chest) =>
        RandomboxItemDataCollection.inst.FirstRows().Where(thing => thing.randomboxId == chest.id);

    /// <summary>Draws one of some items by weight; null if none has any weight.</summary>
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
