namespace Orvo.Game;

/// <summary>Which decks a player has, and what fits into one.</summary>
public static class DeckRules
{
    /// <summary>The first deck is everybody's; the armory opens the second, the season pass the third.</summary>
    public static bool IsOpen(int index, int? armoryLevel, bool hasSeasonPass) => index switch
    {
        0 => true,
        1 => armoryLevel >= Constants.MULTIDECK_LIMIT_LEVEL,
        2 => hasSeasonPass,
        _ => false,
    };

    /// <summary>Gives a deck's list one id for each slot: what is too much is left out, an empty slot is 0.</summary>
    public static void Fill(List<uint> list, ReadOnlySpan<uint> ids, int slots)
    {
        list.Clear();
        for (int i = 0; i < slots; i++)
            list.Add(i < ids.Length ? ids[i] : 0);
    }
}
