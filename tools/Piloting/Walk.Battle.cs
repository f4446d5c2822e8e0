using Orvo.Game;

namespace Orvo.Piloting;

/// <summary>
/// The steps of a battle. Cards go by their name in the tables.
/// <code>
/// chart                        from the town to the sea chart, and waits until that rests; "island 7" drags it there and taps
/// war-island worst             on the map of a guild war, the one with most ruins; "standing" passes over those that are razed
/// attack 3                     that stage, past all pages; also: attack raid; attack revenge
/// replay attack                the last one; also: replay defence
/// battle                       waits until its clock runs
/// card Riflemen                chooses it, also in the armoury; "send Riflemen" waits until it is ready, and taps a good place
/// fight                        plays on to the end; "fight 20" for so many seconds; "give-up" asks and confirms
/// result                       waits until the result has told all, and opens its chest; "stars 3" must be so
/// stars attack                 as many as the log says of the last attack; also: stars defence
/// </code>
/// </summary>
public sealed partial class Walk
{
    /// <summary>Parses a battle step; null if the words are not one.</summary>
    static Action<Pilot>? BattleStep(string[] words, Func<int, float> number)
    {
        return words switch
        {
            ["chart"] => static pilot => pilot.OpenChart(),
            ["island", _] => With(static (pilot, stage) => pilot.TapStage((uint)stage)),
            ["war-island", "worst" or "standing"] => pilot => pilot.TapWarIsland(words[1] == "standing"),
            ["attack", "raid"] => static pilot => pilot.SetOut(Sortie.Raid),
            ["attack", "revenge"] => static pilot => pilot.SetOut(Sortie.Revenge),
            ["attack", _] => With(static (pilot, stage) => pilot.SetOut(() => Sortie.Stage((uint)stage))),
            ["replay", "attack" or "defence"] => pilot => pilot.SetOut(() => Sortie.Watch(words[1] == "defence")),
            ["battle"] => static pilot => pilot.AwaitBattle(),
            ["card", var name] => pilot => pilot.Choose(name),
            ["send", var name] => pilot => pilot.Send(name),
            ["fight"] => static pilot => pilot.Fight(),
            ["fight", _] => With(static (pilot, seconds) => pilot.Fight(seconds)),
            ["give-up"] => static pilot => pilot.GiveUp(),
            ["result"] => static pilot => pilot.AwaitResult(),
            ["stars", "attack"] => static pilot => pilot.ExpectStars(Director.my!.atkRecords[0].star),
            ["stars", "defence"] => static pilot => pilot.ExpectStars(Director.my!.defRecords[0].star),
            ["stars", _] => With(static (pilot, stars) => pilot.ExpectStars((int)stars)),
            _ => null,
        };

        Action<Pilot> With(Action<Pilot, float> step)
        {
            float value = number(1);
            return pilot => step(pilot, value);
        }
    }
}
