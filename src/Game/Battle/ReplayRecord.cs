using System.IO.Compression;
using Orvo.Runtime;
using static Orvo.Game.BattleSupervisor;

namespace Orvo.Game;

/// <summary>
/// The file format of a replay. Files are other players' uploads, so they are validated: anything that no battle can have
/// produced throws an <see cref="InvalidDataException"/> that says why.
/// </summary>
public static class ReplayRecord
{
    /// <summary>The limits of a replay: about twice what the longest and fullest battle needs.</summary>
    public const int
        MostBytes = 12 << 20, MostFrames = 60_000, MostBuildings = 400, MostCards = 32, MostUses = 600, MostDrops = 1500;

    /// <summary>The most events in a second. Each hit has its effect, so a flood of them would stall the picture.</summary>
    public const int MostEventsASecond = 2000;

    /// <summary>The most nodes that a record may have. A genuine one takes some thirteen bytes for each node.</summary>
    const int MostNodes = MostBytes / 10;

    const int LongestName = 100;
    const float FarthestAim = 200;

    public static byte[] Pack(JSONNode record)
    {
        using var plain = new MemoryStream();
        JSONBinary.Write(record, plain);
        using var packed = new MemoryStream();
        using (var zip = new GZipStream(packed, CompressionLevel.Optimal))
            plain.WriteTo(zip);
        return packed.ToArray();
    }

    /// <summary>Unpacks the record of a file, ready for <see cref="BattleSupervisor.BuildReplay"/>.</summary>
    public static JSONNode Unpack(byte[] file)
    {
        JSONNode record;
        try
        {
            record = JSONBinary.Read(Inflate(file), MostNodes);
        }
        catch (Exception fault) when (fault is IOException or FormatException)
        {
            throw new InvalidDataException($"The record is cut short or damaged: {fault.Message}", fault);
        }
        Read(record, 0);
        return record;
    }

    public static (BattleProcedure[] Sides, List<EventItem> Events) Read(JSONNode record, long viewerUID)
    {
        var players = record["Players"].Items;
        Demand(players.Count == 2, "has no two sides");
        try
        {
            BattleProcedure[] sides = [.. players.Select(side => new ReplayBattleProcedure(side, side["uid"].Long != viewerUID))];
            List<EventItem> events =
                [.. record["Events"]["List"].Items.Where(item => item.IsObject).Select(EventItem.Deserialize)];
            Check(sides[0], 0, OrvoC.Team.Attack);
            Check(sides[1], 1, OrvoC.Team.Defense);
            CheckIsland(sides[1]);
            Check(events);
            return (sides, events);
        }
        catch (Exception fault) when (fault is FormatException or OverflowException)
        {
            throw new InvalidDataException($"The record holds a text that cannot be read: {fault.Message}", fault);
        }
    }

    static MemoryStream Inflate(byte[] file)
    {
        using var zip = new GZipStream(new MemoryStream(file), CompressionMode.Decompress);
        var plain = new MemoryStream();
        byte[] piece = new byte[16384];
        for (int count; (count = zip.Read(piece)) > 0;)
        {
            Demand(plain.Length + count <= MostBytes, "is too large");
            plain.Write(piece, 0, count);
        }
        plain.Position = 0;
        return plain;
    }

    static void Check(BattleProcedure side, int index, OrvoC.Team team)
    {
        Demand(side.playerIndex == index && side.team == team, "has no attacker and no defender");
        Demand(side.buildingInfo.Count <= MostBuildings && side.armsInfo.Count + side.equipSkillInfo.Count <= MostCards,
            "has more buildings or cards than anybody owns");
        Demand(side.buildingInfo.TrueForAll(building => building.data is not null)
            && side.armsInfo.TrueForAll(arms => arms is null || arms.data is not null),
            "is of another version of the game: it has buildings or arms that this one does not know");
        Demand($"{side.nickName}{side.guildName}".Length <= 2 * LongestName, "has a name that nobody can have");
        Demand(side.lostStar is >= 0 and <= 3, "begins with stars that there are not");
    }

    static void CheckIsland(BattleProcedure defender)
    {
        var stage = StageHelper.Load(defender.stageAsset);
        Demand(stage is not null, "is of another version of the game: it has an island that this one does not know");
        var size = stage!.mapSize;
        foreach (var at in defender.buildingInfo.Select(building => building.centerPosition))
            Demand((uint)at.x < size.x && (uint)at.y < size.y, "has buildings in the sea");
    }

    static void Check(List<EventItem> events)
    {
        int end = events.FindIndex(item => item.arg is EndGameEventArg);
        Demand(end >= 0 && events[end].frames <= MostFrames, "has no end");
        Demand(events[0].frames >= 0 && events[^1].frames <= MostFrames
            && events.Zip(events.Skip(1)).All(pair => pair.First.frames <= pair.Second.frames),
            "is not in the order of time");
        Demand(events.Count(item => item.arg is ArmsEventArg or SkillEventArg) <= MostUses
            && events.Count(item => item.arg is DropUnitEventArg) <= MostDrops, "sends more than anybody can pay for");
        Demand(events.Zip(events.Skip(MostEventsASecond)).All(pair => (pair.Second.frames - pair.First.frames) * Clock.Step >= 1),
            "lets more happen at once than any battle can");
        foreach (var (_, playerIndex, _, arg) in events)
        {
            if (arg is PlacedEventArg { targetPos: var at })
            {
                Demand(playerIndex == 0, "lets somebody send who is not the attacker");
                Demand(SimMath.Length(at) <= FarthestAim, "aims at the open sea");
            }
            if (arg is DamageEventArg hit)
                Demand(float.IsFinite(hit.damage), "has a damage that is no number");
            if (arg is DropUnitEventArg drop)
                Demand(DataHelper.GetActorData(drop.unitID, drop.unitLv) is UnitData { ammoId: not 0 },
                    "lands somebody who is no soldier");
        }
    }

    static void Demand(bool isSound, string fault)
    {
        if (!isSound)
            throw new InvalidDataException($"The record {fault}.");
    }
}
