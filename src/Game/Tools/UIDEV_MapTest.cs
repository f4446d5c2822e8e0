/*
 * Lists saved islands with chart stages, or replay files, and turns the chosen entry into a battle
 * or a replay scene. ShowBody opens and closes the panel's body and fills the list anew on each
 * opening; switching the mode fills it as well. Both lists draw pooled toggles from one prefab
 * into one toggle group, and the Item on the chosen toggle is what the start button reads.
 * Initialize has to run first, since it makes the pool and the listeners. Refusals travel as
 * ToolException to Workshop.Try, which shows them as a message.
 */
using Orvo.Game.OrvoE;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The developers' test panel at the town's edge: fights a saved island, a stage of the chart or the player's own town without
/// the server, and plays or deletes the replay files of this device.
/// </summary>
public sealed class UIDEV_MapTest : UIBase, IBackButton
{
    public enum SelType { pve, replay }

    /// <summary>An entry of the list: a stage of the chart, or the file of a saved island or of a replay.</summary>
    public sealed class Item : Component
    {
        /// <summary>
        /// CreateItem fills one of data and fileInfo and leaves the other null, so a stage is known
        /// by its data and an island or replay by its file.
        /// </summary>
        public Toggle toggle = null!;
        public WorldmapData? data;
        public FileInfo? fileInfo;
    }

    [Wired("OpenToggle")] Toggle mOpenToggle = null!;
    [Wired("Body")] SceneObject mBody = null!;
    [Wired("ui_ready_scroll_enemyGrid")] ToggleGroup mStageGroup = null!;
    [Wired("ui_ready_scroll_bt_list")] Toggle mMapItemPrefab = null!;
    [Wired("ui_ready_tgl_mirror")] Toggle? mMirrorBattle = null;
    [Wired("ui_ready_scroll_enemyList")] ScrollView mScrollRect = null!;
    [Wired] Text _txtEmpty = null!;
    /// <summary>
    /// Starts as pve, the enum's zero value, and outlives closing the panel, so reopening shows the
    /// mode used last.
    /// </summary>
    SelType mSelType;

    Item? Selected => mStageGroup.Chosen?.Object.Get<Item>();

    /// <summary>The replay files. Downloaded ones are in a folder of their own; others can be put beside the packages.</summary>
    static IEnumerable<FileInfo> ReplayFiles =>
        ToolFolder.Files(PathHelper.NAME_DATA, PathHelper.REP).Concat(ToolFolder.Files(OrvoPath.NAME_REPLAY, PathHelper.REP));

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToToggle(mOpenToggle, ShowBody);
        BindMode("ui_tgl_pve", SelType.pve);
        BindMode("ui_tgl_replay", SelType.replay);
        Bind("ui_ready_bt_start", OnStartTest);
        Bind("ui_ready_bt_mapTest", OnMapTest);
        Bind("ui_ready_bt_delRep", OnDeleteReplays);
        Bind("ui_ready_bt_first", () => mScrollRect.NormalizedX = 0);
        Bind("ui_ready_bt_last", () => mScrollRect.NormalizedX = 1);
        Bind("_btnMore", OnMore);
        mMapItemPrefab.CreateMiniPool(mMapItemPrefab.Object.Parent!, containOriginal: false);
        mMirrorBattle?.On = false;

        void Bind(string button, Action action) => AddListenerToButton(GetUIComponent<Button>(button), action);

        void BindMode(string name, SelType mode)
        {
            var toggle = GetUIComponent<Toggle>(name);
            toggle?.SetWithoutEvent(mode == mSelType);
            AddListenerToToggle(toggle, on =>
            {
                // The toggle that goes off may report as well; acting on it would put the old mode
                // back.
                if (!on)
                    return;
                mSelType = mode;
                FillList();
            });
        }
    }

    public void Open()
    {
        Show();
        ShowBody(false);
    }

    public override void Hide()
    {
        ShowBody(false);
        base.Hide();
    }

    public void OnClickBackButton() => ShowBody(false);

    void ShowBody(bool show)
    {
        // ShowBody is itself the listener of this toggle, so the state is set without an event to
        // keep it from being called again.
        mOpenToggle.SetWithoutEvent(show);
        mBody.SetActive(show);
        if (!show)
        {
            Director.ui.RemoveBackButton(this);
            return;
        }
        Object.MoveToFront();
        Director.ui.AddBackButton(this);
        FillList();
    }

    public void FillList()
    {
        if (mSelType == SelType.replay)
            CreateReplayList();
        else
            CreateEnemyList();
        GetUIComponent<Button>("ui_ready_bt_delRep")?.IsInteractable = mSelType == SelType.replay;
        mScrollRect.NormalizedX = 0;
    }

    /// <summary>Lists the saved islands, the last saved first and selected, then the stages of the chart.</summary>
    public void CreateEnemyList()
    {
        Release();
        // The spread runs CreateItem for each row at once and in order, saved islands before
        // stages. With no saved island the first stage gets selected; with neither, nothing is,
        // and the empty text stays.
        List<Item> items =
            [.. ToolFolder.Islands.Saved().Select(CreateItem), .. WorldmapDataCollection.inst.FirstRows().Select(CreateItem)];
        items.FirstOrDefault()?.toggle.On = true;
    }

    public void CreateReplayList()
    {
        Release();
        foreach (var file in ReplayFiles)
            CreateItem(file);
    }

    public void ReleaseReplayList()
    {
        Release();
        try
        {
            foreach (var file in ReplayFiles)
                file.Delete();
        }
        catch (Exception fault) when (ToolFolder.IsOfDisk(fault))
        {
            // Some files may be gone and others left, so the list is built again from what the
            // folders still hold before the refusal is passed on.
            CreateReplayList();
            throw new ToolException("Some replays cannot be deleted.");
        }
        finally
        {
            // Runs after success and failure alike, because even a failed run may have deleted
            // some files.
            Director.replayCache.Initialize();
        }
    }

    public void Release()
    {
        // Turned off before the toggles return to the pool, so Selected no longer points at an
        // entry of the old list.
        mStageGroup.Chosen?.On = false;
        mMapItemPrefab.MiniPoolDespawnAll();
        _txtEmpty.Object.SetActive(true);
    }

    public Item CreateItem(WorldmapData stage) =>
        CreateItem($"{stage.id}.{stage.nameSid}\n{stage.mapName} (Lv{stage.level})", stage, null);

    public Item CreateItem(FileInfo file) => CreateItem($"{file.Name}\n{file.LastWriteTime:yyyy-MM-dd HH:mm:ss}", null, file);

    Item CreateItem(string label, WorldmapData? stage, FileInfo? file)
    {
        var toggle = mMapItemPrefab.MiniPoolSpawn(mStageGroup.Object);
        // A reused toggle may still have its old place among its siblings; moving each one keeps
        // the entries in the order of creation.
        toggle.Object.MoveToFront();
        toggle.Group = mStageGroup;
        toggle.Object.GetInChildren<Text>(inactiveToo: true)!.Value = label;
        // A toggle from the pool may carry the Item of an earlier entry. It is reused, and all its
        // fields are overwritten so that no old stage or file remains.
        var item = toggle.Object.Get<Item>() ?? toggle.Object.Add<Item>();
        (item.toggle, item.data, item.fileInfo) = (toggle, stage, file);
        _txtEmpty.Object.SetActive(false);
        return item;
    }

    public WorldmapData? GetSelectedStage() => Selected?.data;

    /// <summary>
    /// Islands carry a fileInfo too, so the mode decides whether the file is a replay. In pve this
    /// is null, and OnStartTest goes on to its other cases.
    /// </summary>
    public FileInfo? GetSelectedReplay() => mSelType == SelType.replay ? Selected?.fileInfo : null;

    void OnStartTest()
    {
        Workshop.Try(() =>
        {
            if (GetSelectedReplay() is { } replay)
                Watch(replay);
            else if (GetSelectedStage() is { } stage)
                Fight(stage);
            else if (Selected?.fileInfo is { } island)
                Workshop.StartTrial(Drafts.CreateEnemy(ToolFolder.NameOf(island.Name)));
        });
        // Reached after a refusal and with nothing selected as well, so the panel closes in those
        // cases too.
        ShowBody(false);
    }

    /// <summary>Starts a battle at a stage. An island that was saved under the name of the stage's layout replaces it.</summary>
    static void Fight(WorldmapData stage)
    {
        var enemy = Drafts.CreateEnemy(stage.mapName!);
        (enemy.nickName, enemy.level) = (LocalHelper.GetText(stage.nameSid), stage.level);
        Workshop.StartTrial(enemy, stage);
    }

    static void Watch(FileInfo file)
    {
        try
        {
            var record = ReplayRecord.Unpack(ToolFolder.ReadFile(file.FullName, ReplayRecord.MostBytes));
            Director.ChangeScene(
                OrvoC.Scenes.Replay, release: true, new ReplaySceneParam { unofficial = true, unofficialReplayData = record });
        }
        catch (InvalidDataException)
        {
            throw new ToolException($"\"{file.Name}\" is damaged, or no replay of this version.");
        }
    }

    void OnMapTest()
    {
        ShowBody(false);
        Workshop.StartTrial(Director.my!);
    }

    void OnDeleteReplays()
    {
        // The answer comes after this method has returned, so the deletion gets a Try of its own
        // to show a refusal.
        if (mSelType == SelType.replay && ReplayFiles.Any())
            Workshop.Ask("Replays", "Delete all replay files of this device?", "Delete", () => Workshop.Try(ReleaseReplayList));
    }

    void OnMore()
    {
        ShowBody(false);
        Workshop.Page<MorePage>("ui_workshopMore").Show();
    }
}
