/*
 * Connects the controls of the island editor to a StageTool, which holds the edited island and the
 * choices made for it. Initialize binds the controls to changes of the tool, and Refresh writes
 * the tool's state back into them. BeginTool creates the tool and EndTool releases it. The
 * bindings read the tool field only when they run, so they can be made before it is set. Loading,
 * saving, framing and drawing arrive through overrides that pass them on to the tool or the view.
 */
using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.OrvoE.StageTool;

namespace Orvo.Game.OrvoE;

/// <summary>The window of the island editor: a panel for each mode of the <see cref="StageTool"/>.</summary>
public sealed partial class StageToolPage : EditorPage
{
    [Wired] Button _btnNew = null!, _btnImport = null!, _btnCamera = null!;
    [Wired] Button _btnLevelDown = null!, _btnLevelUp = null!, _btnRemoveBuilding = null!, _btnRemoveDeco = null!;
    /// <summary>
    /// This array and _panels are indexed by the number of a Mode, so their order must follow that
    /// enum.
    /// </summary>
    [Wired] UISet[] _tabModes = [];
    [Wired] SceneObject[] _panels = [];
    [Wired] ToolSelect _theme = null!, _buildType = null!, _decoCategory = null!;
    [Wired] UISet _fact = null!, _obstacle = null!, _build = null!, _deco = null!;
    [Wired] Toggle _useCamera = null!, _paintSection = null!, _randomDeco = null!;
    [Wired] Toggle _viewGrids = null!, _viewBuildTiles = null!, _viewObstacles = null!, _viewBuildings = null!;
    [Wired] Toggle _orthoView = null!;
    [Wired("_sectionPos.value")] InputField _sectionPos = null!;
    [Wired("_sectionID.value")] InputField _sectionID = null!;
    [Wired] Text _txtCamera = null!, _txtBuilding = null!, _txtLevel = null!;
    [Wired] SceneObject _selectedBuilding = null!;
    ItemList<UISet> facts = null!, palette = null!;
    ChoiceList obstacles = null!, decoChoices = null!;
    StageTool tool = null!;

    public override Map? Island => tool.map;

    protected override ToolFolder Folder => ToolFolder.Islands;
    protected override string Noun => "an island";
    protected override string DocumentName => tool.stageName;
    protected override bool OwnsName => tool.ownsName;
    /// <summary>
    /// Opening an island also sets isDirty, so the flag alone would call a freshly loaded one
    /// unsaved. After a save it is false, whatever the base reports.
    /// </summary>
    protected override bool IsUnsaved => tool.isDirty && base.IsUnsaved;

    static List<BUILDING_TYPE> BuildTypes =>
        [.. ActorDataCollection.inst.Rows.OfType<BuildingData>().Select(static row => row.buildingType).Distinct().Order()];

    public override void Initialize()
    {
        base.Initialize();
        (facts, palette) = (new ItemList<UISet>(_fact), new ItemList<UISet>(_build));
        (obstacles, decoChoices) = (new ChoiceList(this, _obstacle), new ChoiceList(this, _deco));
        // A tab that goes off only sets the current mode again, so the order of the two events in
        // a switch does not matter: from Section to Deco, both orders end in Deco.
        foreach (var mode in Enum.GetValues<Mode>())
            Bind(TabOf(mode), on => SetMode(on ? mode : tool.editMode));
        Bind(_btnNew, () => AfterAsking(() => Open(tool.New)));
        Bind(_btnImport, () => AfterAsking(Import));

        Bind(_theme, step => tool.ChangeTheme(ToolSelect.Beside(GetThemeIDs()!, tool.GetCurrThemeID(), step)));
        Bind(_useCamera, on => tool.useCameraPos = on);
        // Taking over the position also turns its use on, because Export writes camera type 0
        // while useCameraPos is false.
        Bind(_btnCamera, () => (tool.useCameraPos, tool.cameraPos) = (true, View.Ground));

        Bind(_paintSection, on => tool.paintSelectedSection = on);
        // Text that is no whole number from 0 upwards, such as -1, throws before SetObstacle runs,
        // so the section keeps its obstacle.
        Bind(_sectionID, text => SetObstacle(
            uint.TryParse(text, out uint id) ? id : throw new ToolException("An obstacle is a number; 0 opens the section.")));

        Bind(_buildType, step => tool.SetEditBuildingType(ToolSelect.Beside(BuildTypes, tool.currentBuildType, step)));
        Bind(_btnLevelDown, () => tool.LevelDownSelectedBuilding());
        Bind(_btnLevelUp, () => tool.LevelUpSelectedBuilding());
        Bind(_btnRemoveBuilding, Remove);

        // The categories form a ring. With 4 of them, a step of -1 from 0 gives (0 - 1 + 4) % 4 =
        // 3, and a step of 1 from 3 gives 8 % 4 = 0. Adding the length keeps a step back from
        // going negative, and Max prevents a division by zero when there are no categories.
        Bind(_decoCategory, step => tool.ChangeCurDecoCategory(
            (tool.curDecoCategory + step + tool.curDecoCategories.Length) % int.Max(1, tool.curDecoCategories.Length)));
        Bind(_randomDeco, on => tool.paintDecoRandomIndex = on);
        Bind(_btnRemoveDeco, Remove);

        Bind(_viewGrids, on => tool.viewGrids = on);
        Bind(_viewBuildTiles, on => tool.viewBuildTiles = on);
        Bind(_viewObstacles, on => tool.viewObstacles = on);
        Bind(_viewBuildings, on => tool.viewBuildings = on);
        Bind(_orthoView, on => View.Frame(Island!, tool.orthoView = on));
    }

    void Bind(ToolSelect select, Action<int> leaf) => select.Listen(this, step => Editing(() => leaf(step))());

    Toggle TabOf(Mode mode) => _tabModes[(int)mode].GetUI<Toggle>("tab")!;

    protected override void BeginTool(SceneObject holder)
    {
        tool = holder.Add<StageTool>();
        // Initialize clears the build type and the map, so it must come before both are set below.
        // LoadDefaults marks the tables as loaded even if one of them fails; until then
        // GetThemeIDs returns null.
        tool.Initialize();
        Workshop.Try(LoadDefaults);
        tool.paintSelectedSection = true;
        tool.SetEditBuildingType(BUILDING_TYPE.HQ);
        tool.New();
    }

    protected override void EndTool() => tool.Release();

    protected override IJsonSerializable Export() => tool.Export();

    protected override void Load(string path) => tool.Load(path);

    protected override void Save(string path) => tool.Save(path);

    protected override void FrameIsland() => View.Frame(Island!, tool.orthoView);

    protected override void DrawMarkers() => tool.DrawMarkers();

    /// <summary>
    /// The second question is asked from the answer to the first, and the island is replaced only
    /// after both, so closing either dialog keeps the current one. If no level file is chosen,
    /// level is an empty path.
    /// </summary>
    void Import() => Files.AskToOpen("Old map file", ToolFolder.OldMaps, map => Files.AskToOpen(
        "Its level file, or none", ToolFolder.OldLevels, level => Open(() => tool.Load(map, level), isSaved: false),
        mayBeNone: true));

    void SetMode(Mode mode)
    {
        (tool.selectedBuilding, tool.selectedDeco) = (null, null);
        tool.editMode = mode;
    }

    /// <summary>
    /// Controls are set without events, since an event would run the binding and change the tool
    /// again. Only the panel of the current mode is filled, as the others are hidden.
    /// </summary>
    protected override void Refresh()
    {
        TabOf(tool.editMode).SetWithoutEvent(true);
        for (int i = 0; i < _panels.Length; i++)
            _panels[i].SetActive(i == (int)tool.editMode);
        _viewGrids.SetWithoutEvent(tool.viewGrids);
        _viewBuildTiles.SetWithoutEvent(tool.viewBuildTiles);
        _viewObstacles.SetWithoutEvent(tool.viewObstacles);
        _viewBuildings.SetWithoutEvent(tool.viewBuildings);
        _orthoView.SetWithoutEvent(tool.orthoView);
        switch (tool.editMode)
        {
            case Mode.Information:
                RefreshFacts(Island!);
                break;
            case Mode.Section:
                RefreshSection(Island!);
                break;
            case Mode.Building:
                RefreshBuildings();
                break;
            case Mode.Deco:
                RefreshDecos();
                break;
        }
    }

    void RefreshFacts(Map island)
    {
        var theme = DataHelper.GetTheme(island.themeID);
        _theme.Name = $"{island.themeID}  {theme?.obstacleAsset}";
        facts.Clear();
        Tell("Size", $"{island.size.x} x {island.size.y}");
        Tell("Closed sections", $"{island.innerSections.Count(static one => one.isClosed)} of {island.innerSections.Count}");
        Tell("Buildings", $"{tool.buildings.Count}");
        Tell("Scenery", $"{tool.decos.Count}");
        Tell("Kept, but not shown", $"{tool.unshownCount}");
        _useCamera.SetWithoutEvent(tool.useCameraPos);
        var tile = island.Position_To_BuildPoint(tool.cameraPos, GridSpace.World);
        _txtCamera.Value = tool.useCameraPos ? $"At tile {tile.x}, {tile.y}" : "Over the open land";

        void Tell(string title, string value)
        {
            var fact = facts.Next();
            (fact.GetUI<Text>("title")!.Value, fact.GetUI<Text>("value")!.Value) = (title, value);
        }
    }

    void RefreshSection(Map island)
    {
        var at = tool.selectedSectionPos;
        // SelectSection stores a position before it looks for the section, so a position alone
        // does not prove that there is one.
        bool isSelected = island.GetMapSection(at.x, at.y) is not null;
        _paintSection.SetWithoutEvent(tool.paintSelectedSection);
        _sectionPos.Text = isSelected ? $"{at.x}, {at.y}" : "";
        ShowIn(_sectionID, $"{tool.selectedSectionID}", isSelected);
        obstacles.Clear();
        Offer(0, "Open ground");
        foreach (var row in ObstacleDataCollection.inst.FirstRows())
            Offer(row.id, $"Woods, cleared from level {row.requiredPlayerLevel}");

        void Offer(uint id, string title)
        {
            // selectedSectionID is 0 for an open section and also in a new island where none is
            // selected. Without isSelected, open ground would then appear as chosen.
            var row = obstacles.Add(title, isSelected && id == tool.selectedSectionID, Editing(() => SetObstacle(id)));
            row.GetUI<Text>("id")!.Value = $"{id}";
        }
    }

    void SetObstacle(uint id)
    {
        // Closing is refused where a building stands, as in CanPaint, but opening with 0 is
        // allowed there. Choosing the obstacle that the section already has leaves the tool
        // untouched.
        if (id != 0 && IsBuiltOn(tool.selectedSectionPos))
            throw new ToolException("A building stands in this section.");
        if (id != tool.selectedSectionID)
            tool.SetSelectedSectionID(id);
    }

    void RefreshBuildings()
    {
        _buildType.Name = $"{tool.currentBuildType}";
        palette.Clear();
        foreach (var (_, row, _) in tool.currentBuildInfos)
        {
            var tile = palette.Next();
            tile.GetUI<Image>("icon")!.Sprite = iconList.GetValueOrDefault(row.sid ?? "");
            tile.GetUI<Text>("title")!.Value = LocalHelper.GetText(row.nameKey);
            Bind(tile.GetUI<Button>("body")!, () => tool.BuildBuilding(row));
        }
        _selectedBuilding.SetActive(tool.selectedBuilding is not null);
        if (tool.selectedBuilding is not { } building)
            return;
        int highest = DataHelper.GetMaxLevelActorData(building.data)!.lv;
        _txtBuilding.Value = $"{LocalHelper.GetText(building.data.nameKey)} at {building.center.x}, {building.center.y}";
        // The level buttons stop at both ends: with a highest level of 5, level 1 can only go up
        // and level 5 only down.
        _txtLevel.Value = $"Level {building.level} of {highest}";
        (_btnLevelDown.IsInteractable, _btnLevelUp.IsInteractable) = (building.level > 1, building.level < highest);
    }

    void RefreshDecos()
    {
        _decoCategory.Name = tool.curDecoCategories.ElementAtOrDefault(tool.curDecoCategory) ?? "";
        _randomDeco.SetWithoutEvent(tool.paintDecoRandomIndex);
        // Without a selection, Remove takes the decoration below the pointer. The button is off in
        // that case, which leaves this fallback to the Delete key.
        _btnRemoveDeco.IsInteractable = tool.selectedDeco is not null;
        decoChoices.Clear();
        // With foreach each closure gets its own index; the variable of a for loop would be shared
        // and hold curDecoCount by the time of a click. Labels count from 1, indices from 0.
        foreach (int index in Enumerable.Range(0, tool.curDecoCount))
            decoChoices.Add($"{index + 1}", index == tool.curDecoIndex, Editing(() => tool.ChangeCurDecoIndex(index)));
    }
}
