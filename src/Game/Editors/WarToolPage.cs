/*
 * Edits the actions of a raid script that a WarDirectionTool holds; the page itself keeps the
 * document's name, the selected index, the tile under the pointer and whether the next tap sets a
 * target. Initialize binds the buttons and input fields, whose handlers change the tool's list,
 * largely through Add, Shift and Replace. Refresh rebuilds the rows and fields from that list.
 * Input that is refused throws a ToolException before the list changes. The tool exists only from
 * BeginTool on, so nothing that reads it may run earlier.
 */
using System.Globalization;
using System.Numerics;
using Orvo.Runtime;
using WarInfo = Orvo.Game.WarDirectionData.WarInfo;

namespace Orvo.Game.OrvoE;

/// <summary>
/// The window of the script editor: the actions of a staged raid in a list, and the fields of the selected one.
/// </summary>
public sealed class WarToolPage : EditorPage
{
    const string StagedRaid = OrvoPath.BUNDLE_NAME_WARDIRECTION;
    /// <summary>
    /// These are constants because Describe uses them as patterns.
    /// </summary>
    const WarDirectionActionType
        Strike = WarDirectionActionType.Arms, CutScene = WarDirectionActionType.CutScene, Move = WarDirectionActionType.Camera;

    /// <summary>
    /// A field of the selected action: the kinds of action that have it, its text, and a function that changes it.
    /// </summary>
    sealed record Field(
        string Name, WarDirectionActionType[] Kinds, Func<WarInfo, string> Text, Func<WarInfo, string, WarInfo> With);

    /// <summary>
    /// Must stay above the table of fields: static initialisers run in textual order, and the table
    /// would otherwise store null here.
    /// </summary>
    static readonly WarDirectionActionType[] allKinds = [Strike, CutScene, Move];

    /// <summary>
    /// Each name is that of an object in the window, with its input below it as ".value". A field's
    /// text must be accepted again by its own function: the arm is shown by its sid, and ArmsID
    /// takes that or the number. Arm and level both pass through Proved, as they are valid only as
    /// a pair.
    /// </summary>
    static readonly Field[] fields =
    [
        new("_delayTime", allKinds, a => $"{a.delayTime}", (a, text) => a with { delayTime = Number<float>(text) }),
        new("_timeScale", allKinds, a => $"{a.timeScale}", (a, text) => a with { timeScale = Number<float>(text) }),
        new("_comment", allKinds, a => a.comment ?? "", (a, text) => a with { comment = text }),
        new("_targetPos", [Strike, Move], a => Text(a.targetPos), (a, text) => a with { targetPos = Tile(text) }),
        new("_armsID", [Strike], a => ArmsOf(a)?.sid ?? $"{a.armsID}", (a, text) => Proved(a with { armsID = ArmsID(text) })),
        new("_armsLv", [Strike], a => $"{a.armsLv}", (a, text) => Proved(a with { armsLv = Number<int>(text) })),
        new("_cutSceneID", [CutScene], a => $"{a.cutSceneID}", (a, text) => a with { cutSceneID = Scene(text) }),
        new("_cameraDistance", [Move], a => $"{a.cameraDistance}", (a, text) => a with { cameraDistance = Number<float>(text) }),
        new("_cameraDuration", [Move], a => $"{a.cameraDuration}", (a, text) => a with { cameraDuration = Number<float>(text) }),
    ];

    [Wired] Button _btnMap = null!, _btnAddArms = null!, _btnAddCutScene = null!, _btnAddCamera = null!;
    [Wired] Button _btnUp = null!, _btnDown = null!, _btnPick = null!, _btnRemove = null!;
    [Wired] Text _txtMap = null!;
    [Wired] Toggle _replayCover = null!;
    [Wired] ScrollView _scroll = null!;
    [Wired] UISet _action = null!;
    [Wired] SceneObject _details = null!;
    ChoiceList rows = null!;
    WarDirectionTool tool = null!;
    string name = StagedRaid;
    /// <summary>
    /// Not limited to the island, so its users test or refuse a tile outside.
    /// </summary>
    Point2 cursor;
    /// <summary>
    /// Indexes into the tool's list, -1 for none. The second is the selection that Refresh last
    /// handled, which tells it when to scroll.
    /// </summary>
    int chosen = -1, shownChosen = -1;
    bool isPicking;

    public override Map? Island => tool.map;

    protected override ToolFolder Folder => ToolFolder.Scripts;
    protected override string Noun => "a script";
    protected override string DocumentName => name;
    /// <summary>
    /// False for a new script, which carries the staged raid's name without having been loaded or
    /// saved.
    /// </summary>
    protected override bool OwnsName => tool.mWarDirectionData is not null;

    protected override string Status => $"Tile {Text(cursor)}    " + (isPicking
        ? $"Tap the place of E{chosen}, or press Escape"
        : "tap a marker to choose it, drag to move, right-drag to turn, wheel to zoom");

    List<WarInfo> Actions => tool.WarInfos;
    /// <summary>
    /// The cast turns -1 into 4294967295, so one comparison refuses both a missing selection and an
    /// index past the end.
    /// </summary>
    WarInfo? Chosen => (uint)chosen < Actions.Count ? Actions[chosen] : null;

    static IEnumerable<AircraftData> Aircraft => ActorDataCollection.inst.FirstRows().OfType<AircraftData>();

    public override void Initialize()
    {
        base.Initialize();
        rows = new ChoiceList(this, _action);
        // Exchanges the island alone; the actions and their target tiles stay.
        Bind(_btnMap, () => Files.AskToOpen("Fought on", ToolFolder.Islands, path =>
        {
            tool.MapLoad(path, ToolFolder.NameOf(path));
            FrameIsland();
            Changed();
        }));
        Bind(_replayCover, on => tool.ReplayCover = on);
        Bind(_btnAddArms, () => Add(new WarInfo { actionType = Strike, armsID = Aircraft.First().id, armsLv = 1 }));
        Bind(_btnAddCutScene, () => Add(
            new WarInfo { actionType = CutScene, cutSceneID = (int)CutsceneDataCollection.inst.collection.Keys.First() }));
        Bind(_btnAddCamera, () => Add(new WarInfo { actionType = Move, cameraDistance = 40, cameraDuration = 2 }));
        Bind(_btnUp, () => Shift(-1));
        Bind(_btnDown, () => Shift(1));
        Bind(_btnPick, () => isPicking = !isPicking);
        // The index stays, so the following action becomes selected, or the new last one. Removing
        // E2 of three gives min(2, 1) = 1; removing the only action gives -1.
        Bind(_btnRemove, () =>
        {
            Actions.RemoveAt(chosen);
            Choose(int.Min(chosen, Actions.Count - 1));
        });
        foreach (var field in fields)
        {
            Bind(InputOf(field), text =>
            {
                // Text that equals what is shown is not parsed or checked, so leaving a field
                // untouched can't raise an error.
                if (Chosen is { } action && text != field.Text(action))
                    Replace(field.With(action, text));
            });
        }
    }

    InputField InputOf(Field field) => GetUIComponent<InputField>(field.Name + ".value")!;

    /// <summary>Opens the staged raid. If there is none, a new script begins on the chart's first island.</summary>
    protected override void BeginTool(SceneObject holder)
    {
        tool = holder.Add<WarDirectionTool>();
        name = StagedRaid;
        // An index from an earlier session would not fit the new tool's empty list.
        Choose(-1);
        Workshop.Try(() =>
        {
            tool.Initialize();
            Load(Folder.PathOf(StagedRaid));
        });
        string first = WorldmapDataCollection.inst.FirstRows()[0].mapName!;
        // The name is still empty if no script was loaded. A script whose island is missing has
        // set it, so its name is kept and no other island replaces it.
        if (tool.MapName == "")
            Workshop.Try(() => tool.MapLoad(ToolFolder.Islands.PathOf(first), first));
    }

    protected override void EndTool() => tool.DestroyObjs();

    protected override IJsonSerializable Export() => tool.Export();

    protected override void Load(string path)
    {
        var before = Island;
        tool.Load(path);
        name = ToolFolder.NameOf(path);
        Choose(Actions.Count > 0 ? 0 : -1);
        // The tool builds a new Map for each island that it can read. The same reference therefore
        // means that nothing was built, although the name has already changed to the script's.
        if (Island == before && tool.MapName != "")
            Director.ui.Alarm($"There is no island \"{tool.MapName}\". Choose another one.");
    }

    protected override void Save(string path)
    {
        tool.Save(path);
        // Reached only if the tool has saved; a failure throws and the document keeps its former
        // name.
        name = ToolFolder.NameOf(path);
    }

    /// <summary>
    /// Ends picking too, so that a pending tap can't move the target of another action.
    /// </summary>
    void Choose(int index) => (chosen, isPicking) = (index, false);

    /// <summary>
    /// Adds an action after the selected one, aimed at the tile of the island that is nearest to the middle of the view, and
    /// waits for a tap on its target.
    /// </summary>
    void Add(WarInfo action)
    {
        if (Actions.Count == Drafts.MostActions)
            throw new ToolException($"A script has at most {Drafts.MostActions} actions.");
        if (action.actionType != CutScene && Island is { } island)
        {
            // The middle of the view may lie beside the island. On one 30 tiles wide the last
            // column is 29, so a view at 35 gives 29 and one at -4 gives 0.
            var (tile, last) = (island.Position_To_BuildPoint(View.Ground, GridSpace.World), island.size - new Point2(1, 1));
            action.targetPos = new Point2(int.Clamp(tile.x, 0, last.x), int.Clamp(tile.y, 0, last.y));
        }
        // With three actions and E0 selected the new one becomes E1; with no selection it goes to
        // the end, as Insert accepts an index equal to the count.
        Choose(Chosen is null ? Actions.Count : chosen + 1);
        Actions.Insert(chosen, action with { delayTime = 1, timeScale = 1, comment = "" });
        // Must follow Choose, which clears it.
        isPicking = action.actionType != CutScene;
    }

    /// <summary>
    /// Needs a neighbour on that side, which is why Refresh disables the buttons at the ends. The
    /// selection moves along with its action, and picking goes on.
    /// </summary>
    void Shift(int step)
    {
        (Actions[chosen], Actions[chosen + step]) = (Actions[chosen + step], Actions[chosen]);
        chosen += step;
    }

    void Replace(WarInfo action)
    {
        // Only a changed target is tested, so an action that lies outside a newly chosen island
        // can still have its other fields edited. Without an island the comparison with false
        // fails and any tile passes.
        if (action.targetPos != Actions[chosen].targetPos && Island?.InBuildTileArea(action.targetPos) == false)
            throw new ToolException("That tile is not on the island.");
        Actions[chosen] = Drafts.IsPlayable(action) ? action : throw new ToolException("That number is too small or too large.");
    }

    protected override void Refresh()
    {
        _txtMap.Value = tool.MapName;
        // Set without an event, or showing the value would run the handler as if the user had
        // switched it.
        _replayCover.SetWithoutEvent(tool.ReplayCover);
        (_btnUp.IsInteractable, _btnDown.IsInteractable) = (chosen > 0, chosen >= 0 && chosen < Actions.Count - 1);
        rows.Clear();
        foreach (var (index, action) in Actions.Index())
        {
            var row = rows.Add(Describe(action), index == chosen, Editing(() => Choose(index)));
            (row.GetUI<Text>("index")!.Value, row.GetUI<Text>("delay")!.Value) = ($"E{index}", $"{action.delayTime:0.0} s");
            // The number of the action's kind selects the image, so the icon's images must keep
            // the order of the enumeration.
            row.GetUI<ImageSet>("icon")!.Apply((int)action.actionType);
        }
        // Stores the selection while testing it, so the list scrolls only when the selection has
        // changed and not on each refresh. Storing -1 as well lets the same row be revealed when
        // it is selected again.
        if (chosen != shownChosen && (shownChosen = chosen) >= 0)
            _scroll.Reveal(chosen, Actions.Count);
        _details.SetActive(Chosen is not null);
        if (Chosen is not { } shown)
            return;
        foreach (var field in fields)
        {
            GetUIObject(field.Name)!.SetActive(field.Kinds.Contains(shown.actionType));
            ShowIn(InputOf(field), field.Text(shown));
        }
        _btnPick.Object.SetActive(shown.actionType != CutScene);
    }

    /// <summary>
    /// The time scale and comment are appended to the text of each kind, as in "View 24, 31 from
    /// 40, 2 s, time x 0.5: Intro".
    /// </summary>
    static string Describe(WarInfo action) => action.actionType switch
    {
        Strike => $"{LocalHelper.GetText(ArmsOf(action)?.nameKey ?? "Unknown")} {action.armsLv} at {Text(action.targetPos)}",
        CutScene => $"Scene {action.cutSceneID}",
        _ => $"View {Text(action.targetPos)} from {action.cameraDistance}, {action.cameraDuration} s",
    }
        + (action.timeScale == 1 ? "" : $", time x {action.timeScale}")
        + (string.IsNullOrEmpty(action.comment) ? "" : $": {action.comment}");

    protected override void DrawMarkers()
    {
        tool.DrawMarkers(chosen);
        if (Island is { } island && island.InBuildTileArea(cursor))
            EGizmo.Box2D(island.BuildPoint_To_Position(cursor, GridSpace.World), 1, isPicking ? EGizmo.Yellow : Colour.White);
    }

    public override void Point(Vector3 ground)
    {
        // Moves within one tile end here, so Pointed runs only when the tile changes.
        if (Island?.Position_To_BuildPoint(ground, GridSpace.World) is not { } tile || tile == cursor)
            return;
        cursor = tile;
        Pointed();
    }

    public override void Tap() => Editing(() =>
    {
        if (isPicking)
        {
            // Replace throws for a tile off the island; picking then remains on and the user can
            // tap again.
            Replace(Actions[chosen] with { targetPos = cursor });
            isPicking = false;
        }
        else if (Actions.FindIndex(IsAtCursor) is >= 0 and var at)
        {
            Choose(at);
        }
    })();

    /// <summary>
    /// A tap on the tile next to the target still counts. Where targets lie close together, the
    /// search in Tap takes the lowest index.
    /// </summary>
    bool IsAtCursor(WarInfo action) => action.actionType != CutScene && action.targetPos.Distance(cursor) < 2;

    public override void OnBack()
    {
        // Going back first cancels picking and leaves the target as it was; only without picking
        // does it reach the base page.
        if (isPicking)
            Editing(() => isPicking = false)();
        else
            base.OnBack();
    }

    static string Text(Point2 tile) => $"{tile.x}, {tile.y}";

    /// <summary>
    /// The invariant culture makes "0.5" mean the same on every system.
    /// </summary>
    static T Number<T>(string text) where T : IParsable<T> => T.TryParse(text, CultureInfo.InvariantCulture, out var number)
        ? number
        : throw new ToolException($"\"{text}\" is no number for this field.");

    /// <summary>
    /// Empty parts are dropped, so "24, 31", "24,31" and "24 31" all give the same tile; one or
    /// three numbers are refused.
    /// </summary>
    static Point2 Tile(string text) => text.Split([',', ' '], StringSplitOptions.RemoveEmptyEntries) is [var x, var y]
        ? new Point2(Number<int>(x), Number<int>(y))
        : throw new ToolException("A place is two numbers, such as 24, 31.");

    /// <summary>
    /// Parsing as unsigned for the lookup refuses negative numbers, and parsing as signed refuses
    /// those too large for the action's field.
    /// </summary>
    static int Scene(string text) => CutsceneDataCollection.inst.Find(Number<uint>(text)) is not null
        ? Number<int>(text)
        : throw new ToolException($"The story has no scene {text}.");

    static ActorData? ArmsOf(WarInfo action) => ActorDataCollection.inst.First(action.armsID);

    /// <summary>Finds the id of an arm by its name in the tables or by the id itself.</summary>
    static uint ArmsID(string text) =>
        Aircraft.FirstOrDefault(row => text.Equals(row.sid, StringComparison.OrdinalIgnoreCase) || text == $"{row.id}")?.id
        ?? throw new ToolException(
            $"A strike takes one of: {string.Join(", ", Aircraft.Select(static row => row.sid).Distinct())}.");

    /// <summary>
    /// Also refuses a change of arm if the new one lacks the current level.
    /// </summary>
    static WarInfo Proved(WarInfo strike) => DataHelper.GetActorData(strike.armsID, strike.armsLv) is not null
        ? strike
        : throw new ToolException($"{ArmsOf(strike)?.sid} has no level {strike.armsLv}.");
}
