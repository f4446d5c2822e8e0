using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>
/// All that the server knows of a player. Its fields are what is stored, under their names: add some, rename none. Times are
/// server seconds.
/// </summary>
public sealed partial class Account
{
    public long Uid;
    public string Nick = "";
    public int NickChanges = 2;
    public STATUS Status;
    public long Registered, Seen, BannedUntil, DeletedAt;
    public Session Session = new();
    public int Tutorial;
    public PUSH_ALARM_TYPE Push = PUSH_ALARM_TYPE.ALWAYS;
    public INGAME_ALARM_TYPE InGame = INGAME_ALARM_TYPE.ALWAYS;
    public string Language = "en";

    /// <summary>The version of replays that the player's program can show.</summary>
    public int ReplayVersion;

    /// <summary>The seed of the account's next random draw.</summary>
    public uint Luck;

    public int[] Stock = new int[ResHelper.MAX];
    public int Coins, Exp, TierPoints;
    public long ShieldEnd;

    public List<OwnBuildingInfo> Buildings = [];
    public long LastBuildingUid;
    public HashSet<uint> Cleared = [];

    /// <summary>The saved layouts by their slot. The town itself is the layout of <see cref="LiveSlot"/>.</summary>
    public Dictionary<int, Layout> Layouts = [];

    public int LiveSlot = 1, GuildSlot = -1;

    /// <summary>Levels of arms, and counts of materials and items, by their ids.</summary>
    public Dictionary<uint, int> Arms = [], Materials = [], Items = [];

    public Dictionary<int, uint[]> Decks = [], SkillDecks = [];
    public List<Buff> Buffs = [];

    /// <summary>The counts for achievements and guide quests, by kind and object.</summary>
    public Dictionary<string, long> Counts = [];

    /// <summary>The last step whose reward was taken, for each group of achievements.</summary>
    public Dictionary<uint, int> Achieved = [];

    public HashSet<uint> QuestsDone = [], StarQuestsDone = [];

    public List<Letter> Post = [];
    public long LastLetterUid;
    public HashSet<string> Coupons = [];
    public Dictionary<uint, Tally> Bought = [];
    public Dictionary<AD_TYPE, Tally> Ads = [];
    public Tally FirstWeek = new(), Month = new();

    /// <summary>The most stars that the player has won on each stage, by its id.</summary>
    public Dictionary<uint, int> Stars = [];

    /// <summary>The neighbour whom the last search has found.</summary>
    public long Target;

    public OpenBattle? Battle;

    /// <summary>The fuel of the last raid, if it was lost: an advertisement gives it back.</summary>
    public int Refund;

    /// <summary>The battle history, newest first.</summary>
    public List<PastBattle> History = [];

    public int AttacksWon, AttacksLost, DefencesWon, DefencesLost;

    /// <summary>The raids between the player and each neighbour, by the neighbour's uid.</summary>
    public Dictionary<long, Feud> Feuds = [];

    /// <summary>The damage of the last raid, until the player has seen it.</summary>
    public Damage? Damage;
}

/// <summary>
/// A layout of a town: the places of its buildings, by their uids, and the obstacles that are cleared. Buildings may be left out.
/// </summary>
public sealed record Layout(Dictionary<long, Point2> Places, HashSet<uint> Cleared);

/// <param name="Text">Id of a <see cref="PostDescData"/>.</param>
/// <param name="Item">Id of a <see cref="PostItemData"/>.</param>
public sealed record Letter(long Uid, long Sent, long Expires, uint Text, uint Item, int Count);

/// <param name="PaidUntil">For a daily reward, the beginning of the first day that was not paid yet.</param>
public sealed record Buff(uint Id, long Start, long End, long PaidUntil = 0)
{
    /// <summary>The id of the buff that a product or an item gives.</summary>
    public static uint IdOf(REFER_TABLE table, uint id) =>
        BuffDataCollection.inst.FirstRows().First(row => row.referTable == table && row.referId == id).id;

    public BuffData? Row() => DataHelper.GetBuffData(Id);
}

/// <summary>How often the player has done something, and when last.</summary>
public sealed record Tally(int Count = 0, long Last = 0, int HQLevel = 0)
{
    public bool IsOfDay(long time) => Last / (long)NetTimer.DAY2SEC == time / (long)NetTimer.DAY2SEC;

    public int CountOfDay(long time) => IsOfDay(time) ? Count : 0;
}

/// <summary>A battle that was paid for and not reported yet.</summary>
/// <param name="Enemy">The id of the stage, or the uid of the neighbour.</param>
/// <param name="IsRevenge">Whether it is a revenge, for which no search was paid.</param>
public sealed record OpenBattle(string Key, OrvoC.BattleType Type, long Enemy, long Began, int Fuel, bool IsRevenge = false);

/// <summary>An entry of the battle history.</summary>
/// <param name="Side">"A", "D" or "F": the player attacked, defended, or fought a friend.</param>
/// <param name="Stars">The attacker's stars.</param>
public sealed record PastBattle(
    string Key, long End, string Side, OrvoC.BattleType Type, long Enemy, int Level, int Stars, int[] Loot)
{
    /// <summary>The version of the battle's replay; -1 if there is none.</summary>
    public int ReplayVersion { get; set; } = -1;

    public int Views { get; set; }
    public bool IsAvenged { get; set; }
}

/// <summary>The state of the raids between a player and one neighbour.</summary>
/// <param name="RaidedAt">When the player last took something.</param>
/// <param name="StrikesAt">
/// The earliest time for the neighbour's raid, which also needs the player to be away; 0 if none is planned.
/// </param>
public sealed record Feud(long RaidedAt, long StrikesAt);

/// <summary>The damage of the last raid.</summary>
/// <param name="HitPoints">What is left of the buildings that were hit, by their uids.</param>
/// <param name="Marks">
/// Four numbers for each place of landings or impacts: the kind, the section's x and y, and the count.
/// </param>
public sealed record Damage(string Key, Dictionary<long, int> HitPoints, int[] Marks);
