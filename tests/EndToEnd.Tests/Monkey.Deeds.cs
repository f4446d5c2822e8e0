/*
 * Holds the random deeds of the monkey. Choose draws one by weight, depending on the scene, popups
 * and selection, and the deed notes what it does and carries it out through the pilot. Press
 * remembers which controls it saw and how often it pressed them, and Appeal turns that memory and
 * the current hobby into weights. A drag that changes the player's resources is reported in the
 * queue of faults.
 */
using System.Numerics;
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.EndToEnd.Tests;

sealed partial class Monkey
{
    /// <summary>The monkey leaves a popup whose controls together appeal to it less than this.</summary>
    const double Boredom = 2;

    /// <summary>
    /// Names of controls that the monkey presses again and again for a while: chance alone seldom gets far into anything.
    /// </summary>
    static readonly string[][] hobbies =
    [
        [],
        ["ui_buildSelect", "bt_upgrade", "ani/row/bt_cash", "TimeReduction", "Canvas3D", "bt_ok", "ui_quest"],
        ["btnBuildingShop", "ui_shopBuilding/content", "ui_buildSelect", "Canvas3D", "bt_ok"],
        ["btnBattle", "ui_battleMode", "_doAttack", "_doSearch", "WorldMap3DUI", "bt_ok", "ui_battleResult"],
        ["btnBattle", "_toggles[0]", "_modes[0]", "_doRanked", "ui_rankGuide", "ui_battleResult", "ui_season"],
        ["btnSeasonPass", "ui_seasonPass", "bt_ok"],
        ["btnMeta", "btnActionRecord", "ui_battleRecord", "ui_invadedPopup", "_doAttack", "bt_ok"],
        ["btnMeta", "btnPostBox", "btnInventory", "ui_userInfos/content", "ui_rewardPopup", "_btnTown", "bt_ok"],
        ["btnDailyMission", "_rewardReceive", "btnEvent", "ui_event", "btnAttendance", "btnMeta", "btnAchievement", "_btnGet"],
        ["btnGuild", "ui_guildMain/content", "ui_tooltipGuildAdmin", "_btnConfirm", "_doFriendly", "bt_ok"],
        ["Armory", "Lab", "ui_buildSelect", "ui_arm", "ui_materialLab", "bt_ok"],
    ];

    /// <summary>
    /// Parts of control paths or building names that are preferred now. Empty means no preference.
    /// Errands set it too.
    /// </summary>
    string[] hobby = [];
    readonly Dictionary<string, int> presses = [];
    /// <summary>
    /// The newcomers stay until something appears that the last look did not show. After {A, B}, a
    /// look at {A, B, C} makes C the newcomer, and it remains so when only {A, B} is left.
    /// </summary>
    HashSet<string> lastSeen = [], newcomers = [];

    static bool IsIslandFree => Pilot.IsInTown && !Director.ui.hasPopup && !SystemUI.HasMessages;
    static bool IsFighting => Director.curSceneKey == OrvoC.Scenes.Battle && Director.battle.isPlaying;

    /// <summary>
    /// The weights are relative and need not add up to 100. A weight of 0 rules a deed out, which
    /// also guards deeds that rely on a certain state, such as DragSelected.
    /// </summary>
    Action Choose() => Weighted<Action>(
    [
        (Press, 60), (TapAnywhere, IsFighting ? 46 : 6), (Drag, 6), (Wheel, 2), (Escape, 4), (Idle, 3), (ChangeHobby, 1.5),
        (Type, pilot.Host.Stage.Parts.Get<Pointers>().Selected?.Get<ITakesKeys>() is null ? 0 : 60),
        (TapBuilding, IsIslandFree && Director.selection is null ? 70 : 0),
        (DragSelected, IsIslandFree && Director.selection is BuildingActor ? 15 : 0),
        (Fight, IsFighting && !Director.ui.hasPopup && !SystemUI.HasMessages ? 20 : 0),
        (RunErrand, Pilot.IsInTown && !Pilot.IsInLesson ? 2.5 : 0),
        (StirGuild, CanStirGuild ? 1 : 0), (StirWar, CanStirGuild ? 0.8 : 0),
        (SkipTime, Pilot.IsInTown ? 1.5 : 0), (Minimise, 0.3), (GoHome, Pilot.IsInLesson ? 0 : 1), (Restart, 0.4),
    ]);

    /// <summary>
    /// Presses a control. The monkey prefers what came up last, and what it has seldom pressed. All rows of a list count as one.
    /// </summary>
    void Press()
    {
        var kinds = pilot.FindControls().GroupBy(found => found.Control.Path).ToList();
        if (kinds.Count == 0)
            return;
        HashSet<string> seen = [.. kinds.Select(kind => kind.Key)];
        if (!seen.IsSubsetOf(lastSeen))
            newcomers = [.. seen.Except(lastSeen)];
        lastSeen = seen;
        // The chance to leave is Boredom divided by the total appeal: one in four at a total of 8,
        // and certain at 2 or less. A popup therefore loses its hold as its controls are pressed.
        if (Director.ui.hasPopup && chance.NextDouble() * kinds.Sum(kind => Appeal(kind.Key)) < Boredom)
        {
            Escape();
            return;
        }
        var kind = Weighted([.. kinds.Select(kind => (kind, Appeal(kind.Key)))]);
        // The kind is drawn first and one of its controls second, so a long list is no likelier
        // than a single button.
        var point = Pick([.. kind]).Point;
        presses[kind.Key] = presses.GetValueOrDefault(kind.Key) + 1;
        Tap(point, kind.Key);
        // The second tap goes to the same point, whatever the first one has opened there.
        if (chance.Next(12) == 0)
            Tap(point, "again");
    }

    void ChangeHobby() => hobby = Pick(hobbies);

    /// <summary>
    /// The comparison is by part and minds upper and lower case.
    /// </summary>
    bool IsHobby(string name) => Array.Exists(hobby, name.Contains);

    /// <summary>
    /// A newcomer that was never pressed weighs 20, or 2 if it closes something. An old control
    /// pressed three times weighs 1/4. A hobby keeps its factor of 4 however often it was pressed.
    /// </summary>
    double Appeal(string control) => (newcomers.Contains(control) ? 20.0 : 1)
        * (IsHobby(control) ? 4 : 1.0 / (1 + presses.GetValueOrDefault(control)))
        * (control.Contains("close", StringComparison.OrdinalIgnoreCase) || control.Contains("ui_resource") ? 0.1 : 1);

    void TapAnywhere() => Tap(Anywhere(), "anywhere");

    void TapBuilding()
    {
        // Clamping leaves a point unchanged only if it lies in the window, so buildings out of
        // view drop out. Grouping by name keeps a kind with many buildings from crowding out the
        // rest.
        var kinds = Director.town.buildingCtrls
            .Select(ctrl => (Name: ctrl.info.data.sid!, Point: pilot.ToWindow(ctrl.actor.Object.Position)))
            .Where(building => building.Point == Vector2.Clamp(building.Point, default, pilot.WindowSize))
            .Append((Name: "the ground", Point: Anywhere())).GroupBy(building => building.Name);
        var (name, point) = Pick([.. Weighted([.. kinds.Select(kind => (kind, IsHobby(kind.Key) ? 30.0 : 1))])]);
        Tap(point, name);
    }

    void Tap(Vector2 point, string what)
    {
        bool isTwice = chance.Next(8) == 0;
        Note($"taps {what} {point:0}{(isTwice ? " twice" : "")}");
        if (isTwice)
            pilot.DoubleClick(point);
        else
            pilot.Click(point);
    }

    /// <summary>
    /// Drags, often from a control: a card, a row of a list, or a sign, which must take the drag for one of the view.
    /// </summary>
    void Drag()
    {
        if (chance.Next(3) == 0 || pilot.FindControls() is not [_, ..] controls)
        {
            Drag(Anywhere());
            return;
        }
        var (control, point) = Pick(controls);
        // While the game is busy, an answer could change the resources too, so the drag is not
        // judged then.
        bool isSign = control.Path.StartsWith("/Canvas3D/", StringComparison.Ordinal) && !IsBusy;
        // The spread makes a copy, which later changes to the player's array cannot reach.
        int[] before = [.. Director.my?.resources ?? []];
        if (Drag(point) > 50 && isSign && !before.SequenceEqual(Director.my!.resources))
            faults.Enqueue($"A drag has pressed {control.Path}.");
    }

    void DragSelected() => Drag(pilot.ToWindow(((BuildingActor)Director.selection!).Object.Position));

    /// <returns>The distance in window points.</returns>
    float Drag(Vector2 from)
    {
        // The end lies at a random part of the way to a random point, so short drags occur as well
        // as long ones.
        var to = Vector2.Lerp(from, Anywhere(), chance.NextSingle());
        Note($"drags {from:0} to {to:0}");
        pilot.Drag(from, to);
        return Vector2.Distance(from, to);
    }

    void Wheel()
    {
        Note("turns the wheel");
        pilot.Move(Anywhere());
        // The upper bound is exclusive: the turn is from -4 to 4, and may be 0.
        pilot.Wheel(chance.Next(-4, 5));
    }

    void Escape()
    {
        Note("presses Escape");
        pilot.Press(Key.Escape);
    }

    void Type()
    {
        // Among the words are another script, a tag, a lone space and a format item, which
        // careless handling of text would not show as typed.
        string words = Pick("Amber", "항구", "AHOY", "<b>", " ", "{0}", "a very long name for a captain");
        Note($"types \"{words}\"");
        pilot.Type(words);
    }

    void Idle()
    {
        // The 1 stands twice to make it twice as likely.
        int seconds = Pick(1, 1, 2, 3, 5, 35);
        Note($"waits {seconds} s");
        pilot.Sleep(seconds);
    }

    void Fight()
    {
        Note("fights");
        pilot.Fight(15);
    }

    void Minimise()
    {
        Note("minimises the window");
        // Shown comes last, so the window is never left hidden for the next deed.
        foreach (var kind in (InputKind[])[InputKind.Hidden, InputKind.Shown])
        {
            pilot.Host.Take(new InputEvent(kind));
            pilot.Sleep(0.5);
        }
    }

    /// <summary>Lets time pass. No request may be under way meanwhile: it would be hours late.</summary>
    void SkipTime()
    {
        string time = Pick("1m", "10m", "2h", "1d", "round");
        Note($"skips {time}");
        AwaitCalm();
        if (Pilot.IsInTown && !IsBusy) // a battle that has begun meanwhile would expire
            pilot.SetWorld(null, $"skip={time}", "skip=5"); // in its last second a round is not over yet
    }

    void Restart()
    {
        // These are minutes; the longest absence is 66 hours and 40 minutes.
        var away = TimeSpan.FromMinutes(Pick(0, 5, 600, 4000));
        Note($"starts again after {away}");
        pilot.Restart(away);
        pilot.Enter();
    }

    Vector2 Anywhere() => new Vector2(chance.NextSingle(), chance.NextSingle()) * pilot.WindowSize;

    /// <summary>
    /// Draws a number below the sum and takes weights off it until it falls below zero. With
    /// weights 60, 6 and 6 a draw of 63 leaves 3, then -3, and so gives the second choice. At least
    /// one weight must be above zero, or First finds nothing and throws.
    /// </summary>
    T Weighted<T>(List<(T Choice, double Weight)> choices)
    {
        double left = chance.NextDouble() * choices.Sum(choice => choice.Weight);
        return choices.First(choice => (left -= choice.Weight) < 0).Choice;
    }
}
