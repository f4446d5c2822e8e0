/*
 * Fights one genuine battle for each test, packs its record, and then plays altered copies of it.
 * Forge unpacks the file, changes the tree and packs it again; Play unpacks the result, builds the
 * replay and fights it to the end. A refusal must come as an InvalidDataException before the fight
 * begins, and its message is what the tests compare. Any other exception fails the test.
 */
using System.IO.Compression;
using Orvo.Runtime;
using static Orvo.Fixtures.TestBattle;

namespace Orvo.Game.Tests;

/// <summary>Tests records that another player has forged: each is refused with a reason, or it plays to an end.</summary>
public sealed class ForgedRecordTests : IDisposable
{
    readonly TestBattle test = new();
    readonly byte[] file;

    /// <summary>
    /// The battle has to leave at least one Arms, DropUnit, Damage and EndGame event in the record,
    /// because the forgeries look these up and change them. A change to this course can therefore
    /// break tests that seem unrelated.
    /// </summary>
    public ForgedRecordTests()
    {
        test.Begin("Riflemen:3 Rocket:3 RainSkill", ("HQ", 0, 0), ("Tower", 5, 0), ("Mine", 0, -4));
        Battle.UseArms(0, Attack.armsDatas[0]!.id, At(0, -9));
        Battle.UseArms(0, Attack.armsDatas[1]!.id, At(5, 0));
        Run(8);
        Use(0, -5);
        Run(4);
        Battle.EndPlaying(OrvoC.BattleEndType.GiveUp);
        file = ReplayRecord.Pack(Battle.WriteReplay());
    }

    public void Dispose() => test.Dispose();

    /// <summary>
    /// Returns the node inside the record, so setting a member on it changes the record. It throws
    /// if there is no such event.
    /// </summary>
    static JSONNode First(JSONNode record, string message) =>
        record["Events"]["List"].Items.First(item => item["Message"].Text == message);

    static void Set(JSONNode node, string key, JSONNode value) => node[key] = value;

    /// <summary>
    /// Replaces the whole list of events with copies of one, all at the same frame. EndGame is kept
    /// at the end, or the record would be refused for having no end instead of for the repetition.
    /// </summary>
    static void Repeat(JSONNode record, string message, int times) => Set(
        record["Events"], "List",
            JSONNode.Array([.. Enumerable.Repeat(First(record, message), times), First(record, "EndGame")]));

    /// <summary>
    /// Walks the tree to any depth. {"A": {"B": 1}} yields the root with A, then the inner node
    /// with B. Items of an array have no key, so they are not yielded themselves, but their members
    /// are.
    /// </summary>
    static IEnumerable<(JSONNode Owner, string Key)> Members(JSONNode node) =>
        node.Members.SelectMany(member => Members(member.Value).Prepend((node, member.Key)))
            .Concat(node.Items.SelectMany(Members));

    byte[] Forge(Action<JSONNode> change)
    {
        // Unpacking anew gives each forgery its own tree, so no change leaks into the next one.
        var record = ReplayRecord.Unpack(file);
        change(record);
        return ReplayRecord.Pack(record);
    }

    /// <summary>Plays a record, and returns why it is refused; null if it has played to its end.</summary>
    string? Play(byte[] upload)
    {
        try
        {
            test.Build(Battle.BuildReplay(ReplayRecord.Unpack(upload), viewerUID: 1));
        }
        catch (InvalidDataException refusal)
        {
            return refusal.Message;
        }
        // The fight lies outside the try block: once a record is accepted, an exception while it
        // plays is a failure and not a refusal. The limit on frames turns an endless battle into a
        // failed assertion.
        Skirmish.Fight(() => Assert.True(Battle.frames <= ReplayRecord.MostFrames));
        return null;
    }

    [Fact]
    public void Forgeries_are_refused_in_words()
    {
        (string Words, Action<JSONNode> Change)[] forgeries =
        [
            ("no two sides", record => record.Remove("Players")),
            ("no attacker", record => Set(record["Players"][0], "Team", "Defense")),
            ("another version", record => Set(record["Players"][1], "MapFile", "../../Atlantis")),
            ("another version", record => Set(record["Players"][1]["Building"][0], "level", 99)),
            ("another version", record => Set(record["Players"][0]["Arms"][0], "dataID", 7)),
            ("in the sea", record => Set(record["Players"][1]["Building"][0], "position", new Point2(-4, 900).ToString())),
            ("more buildings", record => Set(record["Players"][1], "Building",
                JSONNode.Array([.. Enumerable.Repeat(record["Players"][1]["Building"][0], 5000)]))),
            ("no end", record => Set(First(record, "EndGame"), "Message", "Dead")),
            ("no end", record => Set(First(record, "EndGame"), "Frames", int.MaxValue)),
            ("order of time", record => Set(First(record, "Damage"), "Frames", -1)),
            ("no number", record => Set(First(record, "Damage")["Args"], "Damage", "NaN")),
            ("no soldier", record => Set(First(record, "DropUnit")["Args"], "UnitID", Row<UnitData>("Engineer").id)),
            ("pay for", record => Repeat(record, "Arms", 10_000)),
            ("pay for", record => Repeat(record, "DropUnit", 10_000)),
            ("at once", record => Repeat(record, "Damage", ReplayRecord.MostEventsASecond + 1)),
            ("not the attacker", record => Set(First(record, "DropUnit"), "PlayerIndex", 1)),
            ("a name", record => Set(record["Players"][0], "Nickname", new string('W', 100_000))),
            ("too many parts", record => Set(record, "Ballast", JSONNode.Array(new int[2_000_000], _ => JSONNode.Array()))),
        ];
        // The untouched file must play without straying first; otherwise the refusals below could
        // have a cause other than the change.
        Assert.Null(Play(file));
        Assert.Null(Battle.replayStrayedAt);
        // Play returns null for a forgery that is accepted, and Contains fails on null, so this
        // also proves that each one is refused.
        Assert.All(forgeries, forgery => Assert.Contains(forgery.Words, Play(Forge(forgery.Change))));
    }

    [Fact]
    public void Cut_files_and_bombs_are_refused()
    {
        const int checkAtTheEnd = 9; // without it a file still holds all
        // Starts with an empty file and cuts at each thirteenth byte, which samples the header and
        // the body without playing every length.
        for (int length = 0; length < file.Length - checkAtTheEnd; length += 13)
            Assert.NotNull(Play(file[..length]));

        using var bomb = new MemoryStream();
        // The inner using closes the stream before the bytes are taken, since GZipStream writes
        // its last block only then. The zeros pack into a small upload that unfolds to four times
        // the limit.
        using (var zip = new GZipStream(bomb, CompressionLevel.Fastest))
            zip.Write(new byte[4 * ReplayRecord.MostBytes]);
        Assert.Contains("too large", Play(bomb.ToArray()));
    }

    [Fact]
    public void A_better_result_than_was_fought_is_shown_but_known_to_be_untrue()
    {
        // The wrong damage is no reason to refuse. The replay notices at the frame of that event
        // that its own course differs, and keeps the frame in replayStrayedAt.
        Assert.Null(Play(Forge(record => Set(First(record, "Damage")["Args"], "Damage", 9999))));
        Assert.Equal(First(ReplayRecord.Unpack(file), "Damage")["Frames"].Int, Battle.replayStrayedAt);
    }

    /// <summary>"ORVO_FORGERIES=5000" asks for the long proof.</summary>
    [Fact]
    public void Any_value_in_any_place_is_refused_or_played()
    {
        string[] values = ["", "0", "-1", "1", "2", "49", "2001", "4002", "6002", "350", "2147483647", "-2147483648", "1e38",
            "NaN", "x", "Dead"];
        int count = int.TryParse(Environment.GetEnvironmentVariable("ORVO_FORGERIES"), out int wanted) ? wanted : 40;
        // The fixed seed makes the same forgeries in each run, so a failure can be repeated.
        var chance = new RandomSource(1);
        for (int i = 0; i < count; i++)
        {
            // The result is dropped on purpose: a refusal and a full battle are both right, and
            // only another exception or a battle without end fails.
            Play(Forge(record =>
            {
                // Places are grouped by key so that a key is drawn first and then one of its
                // places. Otherwise keys repeated in many events would crowd out those that occur
                // once.
                var places = Members(record).GroupBy(place => place.Key).Select(same => same.ToArray()).ToArray();
                // The upper bound is exclusive, so one to three values change.
                for (int changes = chance.Range(1, 4); changes > 0; changes--)
                {
                    var (owner, key) = Any(Any(places));
                    string value = Any(values);
                    // An array becomes an array of three, so that forged values get past a check
                    // of the shape and reach the code that reads the items.
                    owner[key] = owner[key].IsArray ? JSONNode.Array(value, value, value) : value;
                }
            }));
        }
        test.Game.Log.RemoveAll(line => line.StartsWith("There is no theme")); // another one stands in

        T Any<T>(T[] all) => all[chance.Range(0, all.Length)];
    }

    [Fact]
    public void The_greatest_army_that_is_taken_plays()
    {
        Assert.Null(Play(Forge(record =>
        {
            // The drops all fall at one frame; moving the end to frame 1000 gives the whole army
            // time to act.
            Repeat(record, "DropUnit", ReplayRecord.MostDrops);
            Set(First(record, "EndGame"), "Frames", 1000);
        })));
    }
}
