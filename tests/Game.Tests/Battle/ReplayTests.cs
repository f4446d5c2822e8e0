/*
 * Fights random battles without a picture, packs their records, and plays them again with other
 * frame times, viewers and countdowns, partly with a picture. The number of a battle seeds all its
 * choices, so a failing one can be repeated by its number. Both runs write notes of their state
 * through Note, and the two lists must be equal. The work is spread over ten threads, each with
 * its own TestBattle.
 */
using Orvo.Runtime;
using static Orvo.Fixtures.TestBattle;

namespace Orvo.Game.Tests;

/// <summary>Tests that a battle and its replay are the same battle, whoever watches, and at whatever frame rate.</summary>
public sealed class ReplayTests
{
    static readonly OrvoC.BattleType[] types =
    [
        OrvoC.BattleType.Single, OrvoC.BattleType.Plunder, OrvoC.BattleType.Revenge, OrvoC.BattleType.Ranked,
        OrvoC.BattleType.ClanWar,
    ];

    /// <summary>
    /// Seconds for each frame. At 50 steps a second the first two are shorter than a step, while
    /// 0.3 holds about 15 steps.
    /// </summary>
    static readonly double[] frames = [1 / 144.0, 1 / 60.0, 1 / 23.0, 0.3];

    /// <summary>The number of battles. "ORVO_BATTLES=1000" asks for the long proof.</summary>
    internal static int Count => int.TryParse(Environment.GetEnvironmentVariable("ORVO_BATTLES"), out int count) ? count : 10;

    /// <summary>Sets up a random deck against a random island, with taps anywhere.</summary>
    static Action SetUpAny(TestBattle test, string[] islands, uint number)
    {
        // Everything is drawn from this one source, so an added or moved draw changes all later
        // choices and gives another battle for the same number.
        var chance = new RandomSource(number);
        // The query is lazy: the number of cards is drawn here, but levels and order only when the
        // list is spread into the Skirmish below, after the island and its level. Enumerating it
        // twice would give two different decks.
        var arms = Skirmish.ArmsOf(10).Select(row => $"{row.sid}:{chance.Range(1, 11)}").OrderBy(_ => chance.Next())
            .Take(chance.Range(1, 7));
        // The taps draw a skill index from 0 to 2, so three skills must be there.
        var skills = EquipmentDataCollection.inst.FirstRows().Where(row => row.skillType == SKILL_TYPE.SUMMON)
            .Select(row => row.sid!).Distinct().OrderBy(_ => chance.Next()).Take(3);
        var skirmish = new Skirmish(islands[chance.Range(0, islands.Length)], chance.Range(1, 11), [.. arms, .. skills])
        {
            Type = types[chance.Range(0, types.Length)], Seed = chance.Range(0, 1000),
        };
        if (number % 2 == 1)
            Wear(skirmish.Defender, chance);
        test.Build(skirmish.Build());
        int givesUpAt = chance.Range(0, 30_000);
        return () =>
        {
            // The point is drawn at each call, used or not: up to 6 away from any building,
            // standing or fallen. Then a card is tried in one call of 20, and a skill in one of
            // 600 of the rest.
            var point =
                Defence.buildings[chance.Range(0, Defence.buildings.Count)].position + Math.ToVector3YFlat(chance.InDisc() * 6);
            if (Battle.frames == givesUpAt)
                Battle.EndPlaying(OrvoC.BattleEndType.GiveUp);
            else if (chance.Range(0, 20) == 0)
                Battle.UseArms(0, Attack.armsDatas[chance.Range(0, Attack.armsDatas.Length)]!.id, point);
            else if (chance.Range(0, 600) == 0)
                Battle.UseSkill(0, Attack.equipSkillInfo[chance.Range(0, 3)].equipDataID, point);
        };
    }

    /// <summary>
    /// Brings the town into a state in which it may be found: under construction, or attacked by others before.
    /// </summary>
    static void Wear(Player defender, RandomSource chance)
    {
        foreach (var building in defender.buildings)
        {
            building.buildStartTime = chance.Range(0, 6) == 0 ? 1_800_000_000 : 0;
            // The range reaches far below zero so that most buildings stay whole. With 100 hp the
            // draw runs from -400 to 199: about two thirds become 0, a sixth lies between, and a
            // sixth is cut to 100.
            building.damagedHP = int.Clamp(chance.Range(-4 * building.data.hp, 2 * building.data.hp), 0, building.data.hp);
        }
        defender.lostStar = chance.Range(0, 3);
        defender.mapCoverInfo = [.. Enumerable.Range(0, 400).Select(_ => chance.Range(0, 9) == 0 ? (byte)0 : byte.MaxValue)];
    }

    static void Note(List<string> course)
    {
        // Each tenth step keeps the lists short, and the last state is noted whatever its step, so
        // that a different end cannot slip through.
        if (Battle.frames % 10 == 0 || !Battle.isPlaying)
            course.Add(
                $"step {Battle.frames}: {Battle.checksum:X}, {Battle.gainedStarPoint} stars, {Defence.totalPillaged} taken");
    }

    static (List<string> Course, byte[] File) FightAny(TestBattle test, string[] islands, uint number)
    {
        List<string> course = [];
        test.Game.Stage.HasPicture = false;
        var tap = SetUpAny(test, islands, number);
        Skirmish.Fight(() =>
        {
            // The callback can also come when the battle has just ended; a tap then has no place
            // in it.
            if (Battle.isPlaying)
                tap();
            Note(course);
        });
        return (course, ReplayRecord.Pack(Battle.WriteReplay()));
    }

    /// <summary>
    /// Runs work on ten threads, each with a game of its own. If the games had anything in common, no replay would match.
    /// </summary>
    static void OnTenThreads(Action<int> work) => Task.WaitAll(
        Enumerable.Range(0, 10).Select(thread => Task.Factory.StartNew(() => work(thread), TaskCreationOptions.LongRunning)));

    [Fact]
    public void Random_battles_take_the_same_course_again_from_their_records() => OnTenThreads(thread =>
    {
        using var test = new TestBattle();
        string[] islands = Islands;
        // Each thread takes every tenth number from its own, so thread 3 fights battles 3, 13, 23
        // and so on, and none is fought twice.
        for (uint number = (uint)thread; number < Count; number += 10)
        {
            var (live, file) = FightAny(test, islands, number);
            List<string> again = [];
            // The remainders by 7, 4, 3 and 8 combine picture, frame time, viewer and countdown
            // differently from battle to battle.
            test.Game.Stage.HasPicture = number % 7 < 2;
            test.Build(Battle.BuildReplay(ReplayRecord.Unpack(file), viewerUID: number % 3));
            test.Watch(frames[number % frames.Length], countdown: number % 8, () => Note(again));
            // Counts the equal notes at the start, which is the index of the first difference.
            // ElementAtOrDefault in the message copes with a list that ends there.
            int at = live.Zip(again).TakeWhile(pair => pair.First == pair.Second).Count();
            Assert.True(live.SequenceEqual(again),
                $"Battle {number}: {live.ElementAtOrDefault(at)}, but again {again.ElementAtOrDefault(at)}");
            // The replay also compares itself with its record while it runs, and must have found
            // no difference either.
            Assert.True(Battle.replayStrayedAt is null, $"Battle {number} strays at {Battle.replayStrayedAt}");
        }
    });
}
