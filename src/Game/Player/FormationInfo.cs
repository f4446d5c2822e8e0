namespace Orvo.Game;

/// <summary>
/// The arms and skills that go into battle, with one id for each slot; 0 stands for an empty one. Copies share the two lists.
/// </summary>
public struct ArmsDeck(int index)
{
    public int index = index;
    public List<uint> armsIDs = [];
    public List<uint> skillIDs = [];
}

/// <summary>The player's decks, and the selected one. The device remembers the selection.</summary>
public sealed class FormationInfo
{
    readonly OrderedDictionary<int, ArmsDeck> mDecks = [];

    public int selectedDeckIndex { get; private set; }

    static PlayerPrefsManager.DeckIndexRecorder Record =>
        Director.playerPrefs.GetRecorder<PlayerPrefsManager.DeckIndexRecorder>(PlayerPrefsManager.deckIndex);

    public void Init(Deck[] decks, SkillDeck[] skills)
    {
        Clear();
        foreach (var deck in decks)
            SetDeck(deck.deckIdx, new ArmsDeck(deck.deckIdx) { armsIDs = [.. deck.arms] });
        foreach (var deck in skills)
            GetDeck(deck.skillsIdx).skillIDs.AddRange(deck.skills);
        LoadSelection();
    }

    /// <summary>Selects the deck that the device remembers.</summary>
    public void LoadSelection() => selectedDeckIndex = Record.GetIndex();

    public ArmsDeck SelectDeck(int deckIndex)
    {
        selectedDeckIndex = deckIndex;
        Record.SetIndex(deckIndex);
        return GetDeck(deckIndex);
    }

    /// <summary>The deck at an index. A deck that was never filled is empty.</summary>
    public ArmsDeck GetDeck(int deckIndex)
    {
        if (!mDecks.TryGetValue(deckIndex, out var deck))
            mDecks.Add(deckIndex, deck = new ArmsDeck(deckIndex));
        return deck;
    }

    public ArmsDeck GetCurDeck() => GetDeck(selectedDeckIndex);

    public void SetDeck(int deckIndex, ArmsDeck deck) => mDecks[deckIndex] = deck;

    public void SetCurDeck(ArmsDeck deck) => SetDeck(selectedDeckIndex, deck);

    public void Clear() => mDecks.Clear();
}
