using System.Text.Json;
using System.Text.Json.Serialization;
using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;

namespace Orvo.LocalWorld;

/// <summary>
/// A war between the guild that called it and a guild of the computer. Its fields are what is stored, under their names: add
/// some, rename none. Times are server seconds.
/// </summary>
sealed class War
{
    [JsonIgnore] public long Id;

    public long Called;

    /// <summary>The current step; none once the war is only history.</summary>
    public GUILD_WAR_STATE_TYPE Step;

    public long StepEnd;

    /// <summary>The end of the war day; 0 until then.</summary>
    public long Ended;

    /// <summary>The two sides. The rival has no guild and no members while the search runs.</summary>
    public WarSide Caller = new(), Rival = new();

    /// <summary>The attacks of both sides, oldest first.</summary>
    public List<WarAttack> Attacks = [];

    /// <summary>The war's id in requests and answers. The keys of the computer's battles begin with it.</summary>
    public string Key => $"{Caller.Guild}-{Called}";

    public bool IsMatched => Step is PREPARATORY_GW or START_GW or END_GW;
    public IEnumerable<WarMember> Members => Caller.Members.Concat(Rival.Members);

    /// <summary>The computer captain who attacks next; null when none is left.</summary>
    public WarMember? NextSailor => Members.Where(member => member.SailsAt > 0).MinBy(member => member.SailsAt);

    /// <summary>The time at which something happens next in the war; null for never.</summary>
    public long? Due => Step == none ? null : NextSailor?.SailsAt ?? StepEnd;

    public bool HasAttackDue(long time) => Caller.HasAttackDue(time) || Rival.HasAttackDue(time);

    public static War Read(long id, byte[] bytes)
    {
        var war = JsonSerializer.Deserialize(bytes, WarJson.Default.War)!;
        war.Id = id;
        return war;
    }

    public byte[] Write() => JsonSerializer.SerializeToUtf8Bytes(this, WarJson.Default.War);

    public WarSide SideOf(WarMember member) => Caller.Members.Contains(member) ? Caller : Rival;

    public WarSide Against(WarSide side) => side == Caller ? Rival : Caller;

    public WarMember? Find(long uid) => Members.FirstOrDefault(member => member.Uid == uid);

    /// <summary>A member's place in the line-up of his side, from 1.</summary>
    public int PlaceOf(WarMember member) => SideOf(member).Members.IndexOf(member) + 1;

    /// <summary>A member's one attack, or null before it is made.</summary>
    public WarAttack? AttackOf(WarMember member) => Attacks.Find(attack => attack.Attacker == member.Uid);

    public List<WarAttack> AttacksOn(WarMember member) => Attacks.FindAll(attack => attack.Defender == member.Uid);

    /// <summary>
    /// The island that a captain attacks: that of his opposite number, or else the free one with the most stars left.
    /// </summary>
    public WarMember? TargetOf(WarMember captain, long time)
    {
        var enemies = Against(SideOf(captain)).Members;
        var free = enemies.FindAll(enemy => !enemy.Island.IsDestroyed && enemy.HolderAt(time) is null);
        var opposite = enemies.ElementAtOrDefault(PlaceOf(captain) - 1);
        return free.Find(enemy => enemy == opposite) ?? free.MinBy(enemy => enemy.Island.Stars);
    }

    /// <summary>Lets all captains attack who are due. One who finds no free island stays at home.</summary>
    /// <param name="fight">Fights a battle and returns its damage; null if the battle has failed.</param>
    /// <returns>The attacks.</returns>
    public List<WarAttack> Sail(long until, Func<WarMember, WarMember, WarDamage?> fight)
    {
        List<WarAttack> attacks = [];
        while (NextSailor is { } captain && captain.SailsAt <= until)
        {
            long time = captain.SailsAt;
            captain.SailsAt = 0;
            if (TargetOf(captain, time) is { } target)
                attacks.Add(Book($"{Key}-{captain.Uid}", captain, target, fight(captain, target), time));
        }
        return attacks;
    }

    /// <summary>Random numbers for a captain in this war. They are the same each time for the same purpose.</summary>
    public RandomSource DiceFor(string purpose, WarMember captain) => Fortune.Of(purpose, Caller.Guild, Called, captain.Uid);

    /// <summary>Spends a member's attack, and adds its damage to the island.</summary>
    /// <param name="damage">The damage of the attack; null for none.</param>
    public WarAttack Book(string key, WarMember attacker, WarMember defender, WarDamage? damage, long time)
    {
        var island = defender.Island;
        var (stars, ruins) = (island.Stars, island.Ruins);
        if (damage is not null)
            island.Suffer(damage);
        Release(attacker);
        Attacks.Add(new(key, attacker.Uid, defender.Uid, time, stars, island.Stars - stars, ruins, island.Ruins - ruins));
        return Attacks[^1];
    }

    /// <summary>Frees the island that a player holds.</summary>
    public void Release(WarMember player)
    {
        foreach (var member in Members.Where(member => member.Hold?.By == player.Uid))
            member.Hold = null;
    }

    public GUILD_WAR_RESULT_TYPE ResultOf(WarSide side) => BattleRules.WarResult(Against(side).Losses.Score, side.Losses.Score);

    /// <summary>
    /// The winnings of each player on a side: the prizes of the islands where it has a star; less after a defeat.
    /// </summary>
    public int[] WinningsOf(WarSide side)
    {
        float share = Ended > 0 && ResultOf(side) == GUILD_WAR_RESULT_TYPE.lose ? Constants.CLANWAR_DEFEAT_BONUS_RATIO : 1;
        int[] sum = Against(side).Members.Where(enemy => enemy.Island.Stars > 0)
            .Aggregate(new int[ResHelper.MAX], (won, enemy) => ResHelper.AdditiveSafe(won, enemy.Island.Prize));
        return [.. sum.Select(amount => (int)MathF.Round(amount * share))];
    }

    /// <summary>Drops all of a finished war but its result.</summary>
    public void Close()
    {
        foreach (var side in (WarSide[])[Caller, Rival])
            (side.FinalLosses, side.Members) = (side.Losses, []);
        (Step, Attacks) = (none, []);
    }
}

/// <summary>One guild in a war, as it was when it entered: the war outlasts a guild that ends.</summary>
sealed class WarSide
{
    public long Guild;
    public string Name = "", Tag = "";
    public uint Emblem;
    public int Level;

    /// <summary>The members of the line-up, strongest first.</summary>
    public List<WarMember> Members = [];

    /// <summary>The side's losses, which are stored when its members are dropped.</summary>
    public WarLosses? FinalLosses;

    public WarLosses Losses => FinalLosses ?? new(
        Members.Sum(member => member.Island.Stars), Members.Sum(member => member.Island.Ruins),
        Members.Sum(member => member.Island.Total));

    public bool HasAttackDue(long time) => Members.Exists(member => member.SailsAt > 0 && member.SailsAt <= time);

    /// <summary>Cancels the attacks that the side's captains have planned.</summary>
    public void StayAtHome() => Members.ForEach(member => member.SailsAt = 0);

    public void LineUp() => Members = [.. Members.OrderByDescending(member => (member.Island.Lighthouse.level, member.Level))];
}

/// <summary>The damage that the other side has done to a side's islands.</summary>
/// <param name="Buildings">The number of all buildings that count, ruins included.</param>
sealed record WarLosses(int Stars, int Ruins, int Buildings)
{
    public (int Stars, float Ruins) Score => (Stars, BattleRules.RuinPercent(Ruins, Buildings));
}

/// <summary>A player or a computer captain in a line-up.</summary>
sealed class WarMember
{
    public long Uid;
    public string Name = "";
    public int Level;
    public WarIsland Island = new();

    /// <summary>When a computer captain attacks; 0 before the war day, afterwards, and for players.</summary>
    public long SailsAt;

    /// <summary>Whether the player gets no winnings from this war, having entered a later one.</summary>
    public bool IsUnpaid;

    /// <summary>The player who has started a battle on his island.</summary>
    public WarHold? Hold;

    public bool IsComputer => Roster.IsComputer(Uid);

    public long? HolderAt(long time) => Hold?.Until > time ? Hold.By : null;
}

sealed record WarHold(long By, long Until);

/// <param name="Key">The key of the battle, and of its replay.</param>
/// <param name="Stars">The stars that this attack added; <paramref name="Ruins"/> likewise.</param>
sealed record WarAttack(
    string Key, long Attacker, long Defender, long End, int StarsBefore, int Stars, int RuinsBefore, int Ruins)
{
    public bool HasReplay { get; set; }

    /// <summary>
    /// The replay's version, for a player's attack. The computer's replays have none: they count as the reader's version.
    /// </summary>
    public int? ReplayVersion { get; set; }
}

[JsonSerializable(typeof(War))]
[JsonSourceGenerationOptions(
    IncludeFields = true, IgnoreReadOnlyProperties = true, UseStringEnumConverter = true, Converters = [typeof(BuildingJson)])]
sealed partial class WarJson : JsonSerializerContext;
