/*
 * Takes the player's town through its life as a scene: preloading, building, beginning, updating,
 * leaving and releasing. Loading builds the town and places the camera; OnBegin shows it,
 * subscribes to its events and starts the greetings, which end by setting mReadyToRunTown. That
 * flag and mIsIntro together hold back the fixed updates until the player can act. OnStartChange
 * cancels greetings still pending, OnEnd unsubscribes and hides the town, and OnRelease gives it
 * up.
 */
using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The page or action that the town starts with, as the previous scene has asked.</summary>
public enum TownSceneRequestType { Nothing, BattleMapTest, BattleRecords, Chatting, Rematch }

public sealed class TownSceneParam : SceneParam
{
    /// <summary>
    /// Left unset, this is Nothing, the first value of the enum.
    /// </summary>
    public TownSceneRequestType reqType;

    /// <summary>The kind of battle that a rematch offers again.</summary>
    public OrvoC.BattleType rematchType;

    /// <summary>Whether to offer fuel to a player who is short of it.</summary>
    public bool checkFuel;
}

/// <summary>
/// The scene of the player's own island. The <see cref="TownSupervisor"/> owns the town; the scene has it built, updates it, and
/// displays its events.
/// </summary>
public sealed partial class TownScene : SceneBase
{
    const string audio_town_bgm = "BGM_town";
    const int StepsPerFrame = 4;

    /// <summary>An ambient sound. Each time that its delay runs out, it plays with a chance of one in two.</summary>
    sealed class Ambience(string name, float least, float most)
    {
        /// <summary>
        /// Null until the first update, so the first wait is the least one: 50 for the wind and 10
        /// for the birds.
        /// </summary>
        float? delay;

        public string Name => name;

        public void Update(float deltaTime)
        {
            delay = (delay ?? least) - deltaTime;
            // Zero still counts as waiting; the sound's turn comes once the delay is below zero.
            if (delay >= 0)
                return;
            var chance = GameContext.Of<RandomSource>();
            if (chance.Range(0, 2) == 0)
                Director.audio.Play(name, Vector3.Zero);
            // Drawn whether or not the sound played, so a silent turn costs a full wait too. The
            // overshoot below zero is dropped.
            delay = chance.Range(least, most);
        }
    }

    readonly Ambience wind = new("signature_wind", 50, 60), birds = new("signature_bird", 10, 30);
    TownSceneParam? mParam;
    /// <summary>
    /// Set at the end of the greetings by SetReadyToRunTown; cleared when they start and when the
    /// town is left.
    /// </summary>
    bool mReadyToRunTown;
    /// <summary>
    /// Loading turns it on outside the general tutorial. It goes off together with the camera lock,
    /// when the flight arrives or when the stage tutorial starts instead of the greetings.
    /// </summary>
    bool mIsIntro;

    static TownSupervisor Town => Director.town;
    /// <summary>
    /// The ! only quiets the compiler: without a player, the first member access throws.
    /// </summary>
    static MyPlayer My => Director.my!;
    static TutorialSupervisor Tutorial => Director.tutorial;

    /// <summary>
    /// OnEnd merely hides the town, so a later entry can find it still loaded and use it again.
    /// </summary>
    public override bool IsNeedLoad => !Town.isLoaded;

    /// <summary>Whether time passes in the town: all greetings are over, and the camera has arrived.</summary>
    public bool isRunning => mReadyToRunTown && !mIsIntro;

    /// <summary>
    /// Null or a parameter of another type clears the request of an earlier visit, so that it is
    /// not opened again.
    /// </summary>
    public override void InitParam(SceneParam? param) => mParam = param as TownSceneParam;

    /// <summary>Preloads the assets of the player's town, one per frame, while the loading screen closes.</summary>
    public static IEnumerator ReadAhead()
    {
        var theme = DataHelper.GetTheme(Constants.DEFAULT_THEME_ID);
        foreach (string? name in (string?[])[theme?.obstacleAsset, theme?.decoAsset, theme?.islandModel])
        {
            yield return null;
            Kernel.pack.GetObject(OrvoPath.BUNDLE_PATH_ENVIRONMENTS, name ?? "");
        }
        uint[] workers = [Constants.ENGINEER_UNIT_ID, Constants.ETERNIUM_MINER_ID, .. Constants.ATTENDANT_UNIT_ID];
        var rows = My.buildings.Select(ActorData? (record) => record.data)
            .Concat(workers.Select(static id => DataHelper.GetActorData(id, 1))).Concat(TownSupervisor.TroopRows());
        // Rows without data drop out, and those sharing a model count once: ten buildings of one
        // model take one step. ToList fixes the list before the first yield, because the loop
        // spans many frames and the player's buildings may change meanwhile.
        foreach (var row in rows.OfType<ActorData>().DistinctBy(static row => row.artResourceModel).ToList())
        {
            yield return null;
            ActorFactory.FindTemplate(ActorFactory.GetAssetBundleName(row), row.artResourceModel);
        }
        Director.audio.LoadClip(audio_town_bgm);
    }

    public override IEnumerator Loading()
    {
        // Signs of an earlier town go first, since their dictionaries are keyed by its building
        // controllers.
        UI_Release();
        yield return Tasks.Hurry(Town.Build(), StepsPerFrame);
        HelpShiftManager.instance?.RefreshCampaignProperties();
        mIsIntro = !Tutorial.isGeneralTutorialState;
        var view = Director.cam.props.town;
        // With a flight ahead, the camera starts at the intro distance, and Intro later moves it
        // to the default distance. In the general tutorial it starts at the default distance.
        Director.cam.SetTownCam(
            Town.GetEnableCenterPos(), mIsIntro ? view.introDistance : view.defaultDistance, Town.map.townBounds);
    }

    public override void OnBegin()
    {
        base.OnBegin();
        MarketingManager.SetFbIntroFirstEvent(MarketingManager.FbFirstEvent.TownEntry);
        Town.Show(true);
        Director.audio.PlayBGM(audio_town_bgm, loop: true);
        Director.audio.Prepare(null, wind.Name, birds.Name);
        Director.cam.SetTownCam();
        Director.cam.camLock = mIsIntro;
        // The order matters: event handlers need the templates, and the greetings may run straight
        // through to SetReadyToRunTown within this call, which already puts up signs.
        UI_Init();
        InitEvents();
        ProceedStartSequence();
    }

    public override void OnStartChange()
    {
        mReadyToRunTown = isGivingGifts = false;
        // Must come before the popups are closed below: their callbacks compare this number with
        // the one they were made with, and would otherwise start the next greeting while the town
        // is being left.
        entry++;
        // RestoreSelection takes this up when the greetings of the next visit are over.
        BackupSelection();
        Town.tagAnchors.Update();
        Town.EndMapEdit();
        Town.tagAnchors.ShowAllTags(false);
        Director.ui.CloseAllPopup();
        Director.ui.DropAnnouncements(Announcement.FuelOffer); // offers and goals belong to the town
        UI_Close();
        base.OnStartChange();
    }

    public override void OnEnd()
    {
        base.OnEnd();
        // The signs stay on the hidden town. If it is shown again without loading, the
        // dictionaries keep them from being added twice.
        Town.Show(false);
        Director.ui.IsLoaded<UI2D_Alarm>("ui_alarm")?.Hide(); // news of the town stay in it
        ClearEvents();
    }

    public override void OnRelease()
    {
        // Signs are removed while the buildings' actors still exist, because removing an arrow or
        // a scaffold changes its actor.
        UI_Release();
        Town.Release();
        Director.selection = null;
    }

    public override void OnUpdate(float deltaTime)
    {
        // The town and the ambient sounds are updated during the greetings and the flight as well;
        // only the guild check and the announcements wait.
        Town.Update(deltaTime);
        if (isRunning)
        {
            Director.guild.ResolveDoubt();
            Director.ui.UpdateAnnouncements();
        }
        wind.Update(deltaTime);
        birds.Update(deltaTime);
    }

    public override void OnFixedUpdate(float deltaTime)
    {
        // Rankings, guided steps, user events and the guild war stand still along with the town
        // until the scene is running.
        if (!isRunning)
            return;
        Town.FixedUpdate(deltaTime);
        Director.ranking.Update(deltaTime);
        Director.uxNavi.Update();
        Director.userEvent.Update();
        UpdateGuildWarState();
    }

    public override void OnAlways(float deltaTime) => Town.OnAlways(deltaTime);

    /// <summary>Polls the guild war, more often while the page of battles is open. The war's own page polls by itself.</summary>
    static void UpdateGuildWarState()
    {
        // Tested first, so an open war page stops the polling here even if the page of battles is
        // also open.
        if (Director.ui.IsShow("ui_guildWarMain"))
            return;
        if (Director.ui.IsShow("ui_battleMode"))
            Director.guild.war.UpdateState();
        else
            Director.guild.war.UpdateStateLazy();
    }

    void InitEvents()
    {
        // Each subscription needs its counterpart in ClearEvents. One forgotten there would
        // survive OnEnd, and its handler would run twice per event after the next OnBegin.
        My.onChangeResource += OnChangeResource;
        My.onChangeMaxResources += OnChangeMaxResources;
        My.onChangeEquipment += OnChangeEquipment;
        Town.onBuildingConstructionStart += OnBuildingConstructionStart;
        Town.onBuildingConstructionCancel += OnBuildingConstructionCancel;
        Town.onBuildingConstructionComplete += OnBuildingConstructionComplete;
        Town.onBuildingConstructionChange += OnBuildingConstructionChange;
        Town.onBuildingChangeHarvestable += OnBuildingChangeHarvestable;
        Town.onBuildingHarvested += OnBuildingHarvested;
        Town.onBuildingRepaired += OnBuildingRepaired;
        Town.onChangeArmoryState += OnChangeArmoryState;
        Town.onChangeMapEditMode += OnChangeMapEditMode;
        Town.onBuildingChangeUpgradable += OnBuildingChangeUpgradable;
        Town.onSelectBuilding += OnSelectBuilding;
        Town.onDeselectBuilding += OnDeselectBuilding;
        Director.ranking.onChangeSeason += OnChangeSeason;
        Director.ranking.onChangeRound += UI2D_SeasonRoundNotice.Announce;
        Director.guild.RefreshBalloon += UpdateTextOnlyBalloon;
    }

    void ClearEvents()
    {
        // Removing a handler that is not subscribed does nothing. The player is read afresh here,
        // so it must be the same object that InitEvents subscribed to.
        My.onChangeResource -= OnChangeResource;
        My.onChangeMaxResources -= OnChangeMaxResources;
        My.onChangeEquipment -= OnChangeEquipment;
        Town.onBuildingConstructionStart -= OnBuildingConstructionStart;
        Town.onBuildingConstructionCancel -= OnBuildingConstructionCancel;
        Town.onBuildingConstructionComplete -= OnBuildingConstructionComplete;
        Town.onBuildingConstructionChange -= OnBuildingConstructionChange;
        Town.onBuildingChangeHarvestable -= OnBuildingChangeHarvestable;
        Town.onBuildingHarvested -= OnBuildingHarvested;
        Town.onBuildingRepaired -= OnBuildingRepaired;
        Town.onChangeArmoryState -= OnChangeArmoryState;
        Town.onChangeMapEditMode -= OnChangeMapEditMode;
        Town.onBuildingChangeUpgradable -= OnBuildingChangeUpgradable;
        Town.onSelectBuilding -= OnSelectBuilding;
        Town.onDeselectBuilding -= OnDeselectBuilding;
        Director.ranking.onChangeSeason -= OnChangeSeason;
        Director.ranking.onChangeRound -= UI2D_SeasonRoundNotice.Announce;
        Director.guild.RefreshBalloon -= UpdateTextOnlyBalloon;
    }
}
