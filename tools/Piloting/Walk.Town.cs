using System.Numerics;
using Orvo.Game;
using Orvo.LocalWorld;

namespace Orvo.Piloting;

/// <summary>
/// The steps that play in the town. Buildings go by their name in the tables; a number picks a later one of the kind.
/// <code>
/// enter                        from the start to the town; "town" also closes all popups and waits until it runs
/// arrive                       as "enter", but stops at the calendars with today's gifts
/// greeting "Season 1"          as "town", but stops at the popup that shows this text
/// click-each _btnGet           as long as one of that name can be clicked, at least once
/// click _link "Fight on"       the one in the row with this text
/// scroll "Fight on"            turns the wheel over a list until this text can be read
/// drag Riflemen 250 140        a card of the armoury; "card Riflemen" clicks it
/// tap GoldMill 2               tap woods 9        collect Sawmill        move 3 -2: the selected building, by tiles
/// level HQ 2                   level GoldMill 2 3
/// dots btnQuest btnShop        the town's buttons with a red dot; "dots" alone: none has one
/// guided                       before the account is made: it gets the first run and the later lessons
/// follow                       clicks where the arrows point and reads every scene until no lesson runs; follow 6: until step 6
/// arrow                        clicks where one arrow points        picture-lessons: saves every line and arrow from now on
/// goals                        plays all goals, letting time pass; goals 12: until so many are paid
/// story                        waits for a scene of the story, and reads it to its end; story 206: plays that one
/// listen                       waits until all that the chat server has said so far has arrived
/// agree                        with the server's account
/// store refuses                ads empty: how the pretend store and advertiser behave, until a restart
/// restart 8h                   same: the island shows what it showed before
/// </code>
/// </summary>
public sealed partial class Walk
{
    /// <summary>Parses a town step; null if the words are not one.</summary>
    Action<Pilot>? TownStep(string[] words, Func<int, float> number, int line)
    {
        switch (words)
        {
            case ["arrive"]:
                return static pilot => pilot.Enter();
            case ["enter"]:
                return static pilot =>
                {
                    pilot.Enter();
                    pilot.TakeGifts();
                };
            case ["click-each", var element]:
                return pilot => pilot.ClickEach(element);
            case ["click", var element, var row]:
                return pilot => pilot.ClickInRow(element, row);
            case ["scroll", var text]:
                return pilot => pilot.ScrollTo(text);
            case ["drag", var card, _, _]:
                var place = new Vector2(number(2), number(3));
                return pilot => pilot.DragCard(card, place);
            case ["town"]:
                return static pilot => pilot.SettleInTown();
            case ["listen"]:
                return static pilot => pilot.Listen();
            case ["greeting", var text]:
                return pilot => pilot.AwaitGreeting(text);
            case ["tap", "woods", _]:
                uint obstacle = (uint)number(2);
                return pilot => pilot.TapWoods(obstacle);
            case ["tap" or "collect", var building, ..] when words.Length <= 3:
                int which = words.Length == 3 ? (int)number(2) : 1;
                return words[0] == "tap" ? pilot => pilot.Tap(building, which) : pilot => pilot.Collect(building, which);
            case ["move", _, _]:
                var tiles = new Vector2(number(1), number(2));
                return pilot => pilot.MoveSelected(tiles);
            case ["level", var building, _, ..] when words.Length <= 4:
                var (one, level) = (words.Length == 4 ? (int)number(2) : 1, (int)number(words.Length - 1));
                return pilot => pilot.ExpectLevel(building, one, level);
            case ["dots", .. var buttons]:
                return pilot => pilot.ExpectRedDots(buttons);
            case ["store", var word] when Enum.TryParse(word, ignoreCase: true, out StoreManner store):
                return _ => GameContext.Of<StoreSettings>().Manner = store;
            case ["ads", var word] when Enum.TryParse(word, ignoreCase: true, out AdManner ads):
                return _ => GameContext.Of<AdSettings>().Manner = ads;
            case ["story"]:
                return static pilot => pilot.ReadStory();
            case ["story", _]:
                uint scene = (uint)number(1);
                return pilot => pilot.ReadStory(scene);
            case ["follow"]:
                return static pilot => pilot.FollowLessons();
            case ["follow", _]:
                var step = (TutorialSupervisor.TutorialStep)number(1);
                return pilot => pilot.FollowLessons(step);
            case ["goals"]:
                return static pilot => pilot.PlayGoals();
            case ["goals", _]:
                int paid = (int)number(1);
                return pilot => pilot.PlayGoals(paid);
            case ["arrow"]:
                return static pilot => pilot.ClickArrow();
            case ["guided"]:
                return static pilot => pilot.SetWorld(new Conditions { Lessons = Lessons.On });
            case ["picture-lessons"]:
                return static pilot => pilot.PicturesLessons = true;
            case ["agree"]:
                return static pilot => pilot.ExpectAgreement();
            case ["same"]:
                return static pilot => pilot.ExpectSameTown();
            case ["restart", ..] when words.Length <= 2:
                var away = TimeOf(words.ElementAtOrDefault(1) ?? "0", line);
                return pilot => pilot.Restart(away);
            default:
                return null;
        }
    }

    TimeSpan TimeOf(string text, int line)
    {
        try
        {
            return TimeSpan.FromSeconds(Order.Seconds(text));
        }
        catch (FormatException)
        {
            throw Fault(line, $"\"{text}\" is no time");
        }
    }
}
