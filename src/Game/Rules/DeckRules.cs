namespace Orvo.Game;

/// <summary>The rules for decks: which ones a player has, and how many cards fit into one.</summary>
public static class DeckRules
{
    /// <summary>
    /// Whether a player has a deck. The first one is everybody's; the armory opens the second, the season pass the third.
    /// </summary>
    public static bool IsOpen(int index, int? armoryLevel, bool hasSeasonPass) => index switch
    {
        0 => true,
        1 => armoryLevel >= Constants.MULTIDECK_LIMIT_LEVEL,
        2 => hasSeasonPass,
        _ => false,
    };

    /// <summary>Fills a deck's list with one id for each slot. Surplus ids are left out, and an empty slot is 0.</summary>
    public static void Fill(List<uint> list, ReadOnlySpan<uint> ids, int slots)
    {
        list.Clear();
        for (int i = 0; i < slots; i++)
            list.Add(i < ids.Length ? ids[i] : 0);
    }
}
