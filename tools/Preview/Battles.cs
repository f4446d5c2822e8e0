/*
 * Fights one skirmish per deck on a single hidden host and copies pictures taken at even intervals
 * into one sheet, a row for each deck. Draw has Begin set up the battle and play it up to the
 * moment worth showing, then takes turns between a picture and Play. Play moves the battle, the
 * captain and the host forward by the same step, so the rows depend on game time and not on the
 * machine's speed.
 */
using System.Numerics;
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Preview;

/// <summary>Draws film strips of battles that the captain plays: a row of moments for each deck.</summary>
static class Battles
{
    const int Moments = 5, Width = 400, Height = 300;

    /// <summary>The distance from its target at which the card that is shown must be before the strip begins.</summary>
    const float Near = 7;

    public static int Draw(string island, string file, Arguments arguments)
    {
        var (width, height) = arguments.Has("size") ? arguments.Size("size") : (Width, Height);
        using var host = Skirmishes.Start(new HostSettings { Screen = Screen.Hidden, Width = width, Height = height });
        int exitCode = 0;
        // Any logged line makes the exit code 1, but the sheet is still drawn and written.
        host.Stage.Log.Listener = line =>
        {
            Console.Error.WriteLine(line);
            exitCode = 1;
        };
        host.Stage.Parts.Get<ScenePicture>().Renderer!.Quality = Quality.Full;
        // Slashes part the decks and commas their cards: "A,B/C" gives two rows. Without the
        // option there is one row, with no cards named.
        string[] decks = (arguments.Text("deck") ?? "").Split('/');
        int moments = (int)arguments.Number("moments", Moments);
        var sheet = new Pixels(width * moments, height * decks.Length);
        for (int row = 0; row < decks.Length; row++)
        {
            string[] cards = decks[row].Split(',', StringSplitOptions.RemoveEmptyEntries);
            var captain = Begin(host, SetUp(island, (int)arguments.Number("hq", 5), cards), arguments);
            for (int i = 0; i < moments; i++)
            {
                var picture = host.TakePicture();
                for (int y = 0; y < height; y++)
                    picture.Row(y).CopyTo(sheet.Row(row * height + y)[(i * width * 4)..]);
                Play(host, captain, arguments.Number("every", 0.5));
            }
        }
        File.WriteAllBytes(file, Png.Write(sheet, opaque: true));
        return exitCode;
    }

    static Skirmish SetUp(string island, int hqLevel, string[] cards)
    {
        try
        {
            return new Skirmish(island, hqLevel, cards);
        }
        catch (ArgumentException fault)
        {
            throw new UsageException(fault.Message);
        }
    }

    /// <summary>Plays until the last card of the deck comes into sight, and points the camera there.</summary>
    static Captain Begin(GameHost host, Skirmish skirmish, Arguments arguments)
    {
        var battle = Director.battle;
        // All rows share this battle object, so it is released before the next skirmish is built.
        battle.Release();
        host.RunFrame();
        Skirmish.Finish(skirmish.Build());
        if (!arguments.Has("fog"))
            battle.UncoverAll();
        battle.StartPlaying(null, null);
        var captain = new Captain(battle) { SkillsFrom = 450 };
        // A skill takes precedence over the arms, wherever it stood in the deck.
        uint last = battle.GetProc(0) is { skillStats: [.., var skill] }
            ? skill.equipData!.referenceID
            : battle.GetProc(0).armsDatas[^1]!.id;
        Vector3? place = null;
        // If the battle ends before the card is near its goal, place stays null and the camera
        // turns to the centre of the bounds.
        while (battle.isPlaying
            && (place = battle.actors.Where(actor => actor.data.id == last).Select(Goal).FirstOrDefault()) is null)
            Play(host, captain, Clock.Step);
        var target = (place ?? battle.bounds.Center) with { Y = 0 };
        Director.cam.SetBattleCam(target, (float)arguments.Number("distance", 22), new Box(target, Vector3.One));
        Play(host, captain, arguments.Number("time", Clock.Step));
        return captain;
    }

    /// <summary>
    /// Null means "not yet" and keeps Begin playing. Flight height is added because the distance is
    /// measured in three dimensions: at a height of 10, an aircraft counts as near within 17.
    /// </summary>
    static Vector3? Goal(Actor actor) => actor is not AircraftActor aircraft ? actor.position
        : aircraft is AircraftActorRecon ? aircraft.position.Z > aircraft.targetPos.Z - 2 * Near ? aircraft.targetPos : null
        : Vector3.Distance(aircraft.position, aircraft.targetPos) < Near + aircraft.aircraftData.flightHeight ? aircraft.targetPos
        : null;

    /// <summary>
    /// Time is rounded to whole steps, so less than half a step plays nothing.
    /// </summary>
    static void Play(GameHost host, Captain captain, double seconds)
    {
        ((PretendedClock)host.Stage.Clock).FrameLength = Clock.Step;
        for (int i = 0; i < System.Math.Round(seconds / Clock.Step); i++)
        {
            Director.battle.FixedUpdate(Clock.Step);
            captain.Act();
            Director.battle.Update(Clock.Step);
            host.RunFrame();
        }
    }
}
