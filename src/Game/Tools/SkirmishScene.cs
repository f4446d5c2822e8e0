/*
 * Runs one battle after another as a scene registered under the title's key. Loading fetches the
 * content and lets SetUp prepare either a fresh skirmish or a replay; OnBegin then opens the page
 * and starts play, or shows why the set-up was refused. Each step and frame is passed on to the
 * shared battle supervisor, and the page's buttons steer it. When a battle ends, KeepRecord stores
 * its record, which the replay button can play through Begin. OnRelease drops the page and its
 * slots, but the record, the mode and the captain stay in their fields.
 */
using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A battle for developers, in place of the game: played by hand or by the <see cref="Captain"/>, or from a record. Each one that
/// ends leaves its record in the folder of replays.
/// </summary>
/// <param name="what">The name of an island, or the file of a record.</param>
/// <param name="hqLevel">The level of the headquarters in the attacker's town.</param>
/// <param name="cards">The attacker's deck, in the form that <see cref="Skirmish"/> takes.</param>
public sealed class SkirmishScene(string what, int hqLevel, string[] cards) : SceneBase
{
    const string RecordName = "skirmish";

    readonly List<(Button Button, Func<bool> IsReady)> slots = [];
    UISys_TitleMain? curtain;
    UIBase? page;
    Captain? captain;
    /// <summary>
    /// The bytes of the last record, either read from the file by SetUp or packed by KeepRecord.
    /// SetUp prefers them to reading the file.
    /// </summary>
    byte[]? record;
    /// <summary>
    /// Starts from the ending of the name, in lower case only; later Begin sets it for each round.
    /// </summary>
    bool replays = what.EndsWith(".rep", StringComparison.Ordinal);
    string? fault;

    public override bool IsNeedLoad => true;
    public override bool IsCheckKickOut => false;

    static BattleSupervisor Battle => Director.battle;

    public void Install()
    {
        Director.tutorial.SetServerTutorialId(0x1FF);
        Director.AddScene(OrvoC.Scenes.Title, this);
    }

    /// <summary>Loads the battle. The title covers the island until the camera is in place.</summary>
    public override IEnumerator Loading()
    {
        curtain = SystemUI.ShowTitle();
        // Skipped in later rounds, when the interface package is already there.
        if (Kernel.pack.FindPackage(OrvoPath.BUNDLE_PATH_UI) is null)
            yield return Skirmish.LoadContent();
        yield return Director.fx.Initialize(town: false, battle: true, worldmap: false);
        // Null means that the set-up was refused: loading ends normally and OnBegin shows the
        // reason.
        if (SetUp() is { } setUp)
            yield return setUp;
    }

    public override void OnBegin()
    {
        base.OnBegin();
        // Returns before the page is made and play starts; OnUpdate then finds no page and writes
        // no state.
        if (fault is not null)
        {
            SystemUI.ErrorMessage(fault);
            return;
        }
        curtain?.Hide();
        OpenPage();
        Battle.InitCamera();
        Director.PlayTask(Battle.IntroCamera());
        Battle.StartPlaying(_ => KeepRecord(), null);
    }

    public override void OnFixedUpdate(float deltaTime)
    {
        Battle.FixedUpdate(deltaTime);
        // Comes after the battle's step, as Act expects. In a replay the moves come from the
        // record, so the captain must not add its own.
        if (!replays)
            captain?.Act();
    }

    public override void OnUpdate(float deltaTime)
    {
        Battle.Update(deltaTime);
        if (page is null)
            return;
        var (own, foe) = (Battle.GetProc(0), Battle.GetProc(1));
        string phase = !Battle.isPlaying ? "Over" : replays ? "Replay" : "Battle";
        page.GetUIComponent<Text>("_state")!.Value = $"{phase}   {Battle.remainPlayTime:0} s   {(int)own.battlePoint} points   "
            + $"{foe.destroyedBuildingCount} of {foe.totalBuildingCount} down   "
            + $"{Battle.gainedStarPoint} stars   x{Battle.timeScale}"
            + (Battle.replayStrayedAt is { } step ? $"   untrue from step {step}" : "");
        // Asked anew in each frame, since what can be used changes during play; in a replay all
        // slots stay locked.
        foreach (var (button, isReady) in slots)
            button.IsInteractable = !replays && isReady();
    }

    /// <summary>
    /// The second half of using a card or skill: its slot button has chosen it, and this click
    /// gives the place.
    /// </summary>
    public override void OnGroundClick(Vector3 pos) => Battle.OnClickPos(BattleAim.FindPlace(pos));

    public override void OnStartChange() => Battle.Terminate();

    public override void OnRelease()
    {
        page?.Object.Destroy();
        page = null;
        // The buttons are clones from the page destroyed above, so they must not be asked again.
        slots.Clear();
        Battle.Release();
    }

    IEnumerator? SetUp()
    {
        // Covers reading, unpacking and the calls themselves. What the returned steps throw when
        // they run later is not caught here.
        try
        {
            return replays
                ? Battle.BuildReplay(ReplayRecord.Unpack(record ??= File.ReadAllBytes(what)), viewerUID: 1)
                : new Skirmish(what, hqLevel, cards) { Seed = GameContext.Of<RandomSource>().Range(0, 1000) }.Build();
        }
        catch (Exception refusal) when (refusal is ArgumentException or InvalidDataException or IOException)
        {
            fault = refusal.Message;
            return null;
        }
    }

    void OpenPage()
    {
        page = Workshop.MakePage("ui_workshopBattle");
        Bind("_captain", () => captain = captain is null ? new Captain(Battle) : null);
        // Doubles up to 8, then starts again at a quarter: 1, 2, 4, 8, 0.25, 0.5, 1.
        Bind("_speed", static () => Battle.timeScale = Battle.timeScale >= 8 ? 0.25f : Battle.timeScale * 2);
        Bind("_giveUp", static () => Battle.EndPlaying(OrvoC.BattleEndType.GiveUp));
        Bind("_again", () => Begin(replay: what.EndsWith(".rep", StringComparison.Ordinal)));
        // Without a record yet, this starts a fresh battle instead.
        Bind("_replay", () => Begin(replay: record is not null));
        page?.Show();
        var own = Battle.GetProc(0);
        // Empty places in the deck are null, and OfType leaves them out.
        foreach (var arms in own.armsDatas.OfType<ArmsData>())
            AddSlot($"{arms.sid} {arms.requiredBP}", BattleSupervisor.UseActiveType.Arms, arms.id, own.IsUsableArms);
        foreach (var skill in own.equipSkillInfo)
            AddSlot(skill.equipData?.sid, BattleSupervisor.UseActiveType.Skill, skill.equipDataID, own.IsUsableSkill);
        // Hidden only after the slots are cloned from it, as AddSlot doesn't switch its copies on.
        page?.GetUIComponent<Button>("_card")!.Object.SetActive(false);

        void Bind(string button, Action action) => page?.AddListenerToButton(page.GetUIComponent<Button>(button), action);
    }

    void AddSlot(string? name, BattleSupervisor.UseActiveType type, uint id, Predicate<uint> isUsable)
    {
        if (page?.GetUIComponent<Button>("_card")?.Object is not { } template)
            return;
        var button = template.Clone(template.Parent).Get<Button>()!;
        button.Object.GetInChildren<Text>()!.Value = name ?? "";
        button.Clicked = () => Battle.SetActiveData(type, id);
        slots.Add((button, () => isUsable(id)));
    }

    void Begin(bool replay)
    {
        // Set before the change of scene, because SetUp reads it when the next round loads.
        replays = replay;
        Director.ChangeCurScene(release: true);
    }

    void KeepRecord()
    {
        Director.cam.camLock = false;
        // A replay is not recorded again. The assignment inside the call keeps the same bytes in
        // memory that go to the file, ready for the replay button.
        if (!Battle.isReplaying)
            FileHelper.WriteFile(OrvoPath.GetReplayFile(RecordName)!, record = ReplayRecord.Pack(Battle.WriteReplay()));
    }
}
