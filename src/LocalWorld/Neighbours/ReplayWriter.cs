/*
 * Packs a finished raid into gzipped binary JSON. Write describes the two sides through Side, adds
 * the seed and the events that Events derives from the shots, and compresses the whole. The
 * attacker is side 0 and the defender side 1, and the events refer to them by these numbers.
 * Nothing is kept between calls.
 */
using System.IO.Compression;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>Writes a neighbour's raid as the battle would have recorded it. In a replay only recorded events do damage.</summary>
static class ReplayWriter
{
    /// <summary>Seconds: before the first rocket, from a launch to its impact, the most between two launches, after the last.</summary>
    const float Opening = 1, Flight = 2, LongestPause = 1.2f, Closing = 2;

    public static byte[] Write(Bombardment raid)
    {
        var (attacker, defender) = (raid.Attacker, raid.Defender);
        var attack = Side(0, OrvoC.Team.Attack, attacker.Uid, attacker.Name, attacker.Town.PlayerLevel, Lands.BuildingsOf(attacker.Town, 0));
        // The rocket goes first so that Take cannot cut it off when the deck is longer than the
        // formation's slots; Distinct then drops a repetition of it from the deck.
        attack["Arms"] = JSONNode.Array(
            attacker.Deck.Prepend(raid.Rocket).Distinct().Take(attacker.HQ.data.formationSlot),
            arms => JSONNode.Object(("dataID", arms.id), ("level", arms.lv)));
        // These buildings are the copies from before the raid, so the replay starts with an
        // undamaged town and the events bring it down.
        var defence = Side(1, OrvoC.Team.Defense, defender.Uid, defender.Nick, defender.Level(), raid.Buildings);
        defence["Res"] = Numbers(raid.Stock);
        defence["PillagableRes"] = Numbers(raid.Loot);
        defence["Obstacle"] = Numbers(defender.Cleared.ToInts());
        // Events come rocket by rocket, and a later launch can precede an earlier impact: launches
        // at 1 and 2.2 seconds, the first impact at 3. The sort is stable, so hits in the same
        // frame keep their order.
        var record = JSONNode.Object(
            ("BattleType", nameof(OrvoC.BattleType.Plunder)), ("RandomSeed", raid.Seed), ("Players", JSONNode.Array(attack, defence)),
            ("Events", JSONNode.Object(("List", JSONNode.Array(Events(raid).OrderBy(each => each["Frames"].Int), each => each)))));

        using var bytes = new MemoryStream();
        // The block must close before the bytes are read, as only disposal flushes the buffer and
        // finishes the gzip data. ToArray still works on the closed memory stream.
        using (var packed = new BufferedStream(new GZipStream(bytes, CompressionLevel.Fastest)))
            JSONBinary.Write(record, packed);
        return bytes.ToArray();
    }

    static JSONNode Side(int index, OrvoC.Team team, long uid, string nick, int level, List<OwnBuildingInfo> buildings) => JSONNode.Object(
        ("Index", index), ("uid", uid), ("Nickname", nick), ("Level", level), ("Team", team.ToString()),
        ("MapFile", Constants.DEFAULT_STAGE_FILENAME), ("ThemeID", Constants.DEFAULT_THEME_ID),
        ("MaxRes", Numbers(ResHelper.GetStorageCaps(buildings))),
        ("Building", JSONNode.Array(buildings, building => JSONNode.Object(
            ("dataID", building.dataID), ("level", building.level), ("position", building.centerPosition.ToString()),
            ("upgrade time", building.buildStartTime), ("PillagableRes", Numbers(building.pillagableRes))))));

    /// <summary>Buildings are made first, in their order, so their ids in the battle count from 1.</summary>
    static IEnumerable<JSONNode> Events(Bombardment raid)
    {
        // Many rockets shorten the pause, so that the launches span at most 0.8 of the battle
        // time. Time starts one pause early because the loop adds the pause before each launch,
        // which puts the first at Opening. Without shots the division gives infinity, and
        // LongestPause holds.
        float pause = float.Min(LongestPause, 0.8f * Constants.BATTLE_TIME / raid.Shots.Count), time = Opening - pause;
        foreach (var (at, hits) in raid.Shots)
        {
            // Tiles are shifted by 25 on both axes, and the tile's Y becomes the third coordinate:
            // (30, 10) gives "(5.0, 0.0, -15.0)".
            string target = $"({at.X - 25:0.0}, 0.0, {at.Y - 25:0.0})";
            yield return Event(time += pause, 0, "Arms", ("ArmsID", raid.Rocket.id), ("TargetMapIndex", 1), ("TargetPos", target));
            foreach (var (building, damage, isEnd) in hits)
            {
                // The hit that destroys a building is written as Dead alone, without its damage.
                // Hits count buildings from 0 and battle ids from 1, hence the added 1.
                yield return isEnd
                    ? Event(time + Flight, -1, "Dead", ("BattleID", building + 1))
                    : Event(time + Flight, -1, "Damage", ("BattleID", building + 1), ("Damage", damage), ("BySelf", false));
            }
        }
        // One star is enough for the attacker to win. The time is still that of the last launch,
        // so the end follows its impact.
        yield return Event(
            time + Flight + Closing, -1, "EndGame", ("Type", nameof(OrvoC.BattleEndType.GiveUp)), ("WinnerIndex", raid.Stars > 0 ? 0 : 1));
    }

    static JSONNode Event(float time, int player, string message, params ReadOnlySpan<(string, JSONNode)> arguments) =>
        JSONNode.Object(("Frames", (int)(time / Clock.Step)), ("PlayerIndex", player), ("Message", message), ("Args", JSONNode.Object(arguments)));

    static JSONNode Numbers(int[] numbers) => JSONNode.Array(numbers, number => number);
}
