using System.Globalization;
using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>A developer's order that the game server carries out once, such as "gold=5000". docs/servers.md lists them.</summary>
public sealed class Order
{
    Order()
    {
    }

    /// <summary>Carries out an order about the server; null for others.</summary>
    internal Action<Switches>? OfWorld { get; private init; }

    /// <summary>Carries out an order about the player; null for others.</summary>
    internal Action<Account, Switches>? OfPlayer { get; private init; }

    /// <summary>For the order of a feature: reads it again, with the feature of the world that carries it out.</summary>
    Func<Realm, Order>? Reread { get; init; }

    /// <summary>Whether a line is meant as an order, and not as one of the <see cref="Conditions"/>.</summary>
    public static bool IsOne(string line) => kinds.ContainsKey(line.Split('=', 2)[0].Trim());

    /// <exception cref="FormatException">The line is not a valid order.</exception>
    public static Order Read(string line)
    {
        string[] parts = line.Split('=', 2, StringSplitOptions.TrimEntries);
        return kinds.TryGetValue(parts[0], out var read)
            ? read(parts.ElementAtOrDefault(1) ?? "")
            : throw new FormatException($"\"{line}\": there are {string.Join(", ", kinds.Keys)}.");
    }

    internal Order In(Realm realm) => Reread?.Invoke(realm) ?? this;

    static readonly OrderedDictionary<string, Func<string, Order>> kinds = WithThoseOfFeatures(new()
    {
        ["gold"] = Resource(RESOURCE_TYPE.GOLD),
        ["wood"] = Resource(RESOURCE_TYPE.WOOD),
        ["titanium"] = Resource(RESOURCE_TYPE.TITANIUM),
        ["fuel"] = Resource(RESOURCE_TYPE.FUEL),
        ["gems"] = Resource(RESOURCE_TYPE.CASH),
        ["coins"] = Player(Number, (me, _, coins) => me.Coins = coins),
        ["level"] = Player(Number, (me, _, level) =>
            me.Exp = (UserLevelHelper.GetLevelData(level) ?? throw None("level")).totalExp),
        ["lighthouse"] = Player(Number, (me, _, level) =>
        {
            int before = me.HQ().level;
            me.HQ().level = (DataHelper.GetBuildingData(me.HQ().dataID, level) ?? throw None("level")).lv;
            me.UnlockArms();
            me.MailLevelChest(before, NetTimer.Now);
        }),
        ["material"] = Player(Stack, (me, _, stack) =>
            me.Materials.Put((DataHelper.GetMateriaData(stack.Id) ?? throw None("material")).id, stack.Count)),
        ["item"] = Player(Stack, (me, _, stack) =>
            me.Items.Put((DataHelper.GetEquipmentData(stack.Id) ?? throw None("item")).id, stack.Count)),
        ["stages"] = Player(Number, (me, _, last) =>
            me.Stars = DataHelper.GetWorldmapDataList().Where(stage => stage.id <= last).ToDictionary(stage => stage.id, _ => 3)),
        ["luck"] = Player(Number, (me, _, seed) => me.Luck = (uint)seed),
        ["tutorial"] = Player(Number, (me, _, steps) => me.Tutorial = steps),
        ["town"] = Player(name => name, (me, world, name) => world.Copy(name, me)),
        ["raid"] = Player(name => name, (me, world, name) => world.Raid(name, me)),
        ["ban"] = Player(text => text == "ever" ? long.MaxValue : Seconds(text), (me, _, seconds) =>
            me.BannedUntil = seconds == long.MaxValue ? seconds : NetTimer.Now + seconds),
        ["status"] = Player(Conditions.Word<STATUS>, (me, _, status) => (me.Status, me.DeletedAt) = (status, long.MaxValue)),
        ["elsewhere"] = Player(text => text, (me, _, _) => me.Session.Begin(me.Uid)),
        ["look"] = Player(text => text, (me, world, _) => world.Show(me)),
        ["as"] = World(name => name, (world, name) => world.Choose(name)),
        ["skip"] = World(text => text is "round" or "season" ? text : $"{Seconds(text)}", (world, span) => world.Skip(span)),
        ["date"] = World(Date, (world, time) => world.Realm.Time.SkipTo(time)),
        ["fought"] = World(text => text, (world, _) => world.Realm.Raiders.Await(NetTimer.Now)),
        ["notice"] = World(Seconds, (world, seconds) => world.Announce(seconds)),
        ["fail"] = World(Failure, (world, failure) => world.Failures.Add(failure)),
    });

    static OrderedDictionary<string, Func<string, Order>> WithThoseOfFeatures(OrderedDictionary<string, Func<string, Order>> own)
    {
        foreach (var (word, read) in Feature.MakeAll(realm: null).SelectMany(feature => feature.Orders))
        {
            own.Add(word, text =>
            {
                read(text); // a wrong value is told at once
                return new Order
                {
                    Reread = realm => realm.Features.SelectMany(each => each.Orders).First(each => each.Word == word).Read(text),
                };
            });
        }
        return own;
    }

    /// <summary>An order about the player, whose value is read by the first function.</summary>
    internal static Func<string, Order> Player<T>(Func<string, T> read, Action<Account, Switches, T> change) => text =>
    {
        var value = read(text);
        return new Order { OfPlayer = (me, world) => change(me, world, value) };
    };

    /// <summary>An order about the server.</summary>
    internal static Func<string, Order> World<T>(Func<string, T> read, Action<Switches, T> change) => text =>
    {
        var value = read(text);
        return new Order { OfWorld = world => change(world, value) };
    };

    static Func<string, Order> Resource(RESOURCE_TYPE type) => Player(Number, (me, _, amount) => me.Stock[(int)type] = amount);

    internal static FormatException None(string what) => new($"There is no such {what}.");

    internal static int Number(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int number)
            ? number
            : throw new FormatException($"\"{text}\" is no number.");

    /// <summary>Reads a date such as "2035-06-15" as seconds.</summary>
    static long Date(string text) =>
        DateTime.TryParseExact(text, "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var date)
            ? NetTimer.ToSec(date)
            : throw new FormatException($"\"{text}\" is no date such as 2035-06-15.");

    /// <summary>Reads an id and a count, such as "202:5". Without a count it is 1.</summary>
    static (uint Id, int Count) Stack(string text) =>
        text.Split(':') is [var id, var count] ? ((uint)Number(id), Number(count)) : ((uint)Number(text), 1);

    /// <summary>Reads a time such as "90", "20m", "2h" or "3d" as seconds.</summary>
    public static long Seconds(string text) => "smhd".IndexOf(text.LastOrDefault()) is var unit and >= 0
        ? Number(text[..^1]) * new long[] { 1, 60, 3600, 86400 }[unit]
        : Number(text);

    /// <summary>Reads a failure: "ERROR" for the next request, or "ERROR:bd/" for the next one whose path begins so.</summary>
    static (RESULT_CODE, string) Failure(string text) =>
        (Conditions.Word<RESULT_CODE>(text.Split(':')[0]), text.Split(':').ElementAtOrDefault(1) ?? "");
}
