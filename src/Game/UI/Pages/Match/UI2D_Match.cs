using Orvo.Runtime;
using static Orvo.Game.OrvoC;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>
/// The page before every battle that the player starts. It finds the target and holds it, shows the loot and the deck, and
/// continues to the battle scene. It accepts no input while a request is running.
/// </summary>
public sealed partial class UI2D_Match : UIPopupBase
{
    public const string audio_battle = "battle_loading", audio_search = "enemy_search";

    [Wired] Button _close = null!;
    [Wired] Text _modeName = null!;
    [Wired] SceneObject _modeHelp = null!, _attackNotice = null!;

    BattleType mBattleType;

    /// <summary>Whether the next search pays with gems for the gold that is missing.</summary>
    bool mReqPlunderByCash;

    long mEnemyUID;
    string mRevengeSession = "";
    WorldmapData? mStageData;
    StageLimiter mStageLimiter = new(null);

    static MyPlayer My => Director.my!;
    static WorldSupervisor World => Director.worldSupervisor;
    static GuildSupervisor.WarProcedure War => Director.guild.war;

    /// <summary>
    /// Whether this is the tutorial's first battle, which is free, and during which nothing else can be selected.
    /// </summary>
    static bool IsFirstBattle => Director.tutorial.tutorialUseStepId == TutorialStep.NewStep6;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_close, Hide);
        AddListenerToButton(_singleMode.randomBoxButton, OnRandomBoxTooltip);
        AddListenerToButton(_boostInfo.button, OnBoostInfo);
        AddListenerToButton(_boostInfo.inventory, ShowInventory);
        InitializeMinimap();
        InitializeDeck();
        InitializeButtons();
    }

    /// <summary>Opens the page.</summary>
    /// <param name="battleType">The kind of battle, which determines the arguments that are used.</param>
    /// <param name="reqPlunderByCash">Whether the first search for a raid may use gems.</param>
    /// <param name="enemyUID">The target of a revenge, a guild war or a friendly battle.</param>
    /// <param name="revengeSessionKey">The raid for which the player takes revenge.</param>
    /// <param name="stageData">The stage of the sea chart.</param>
    public void Show(
        BattleType battleType, bool reqPlunderByCash = false, long enemyUID = -1, string? revengeSessionKey = null,
        WorldmapData? stageData = null)
    {
        Show();
        (mBattleType, mReqPlunderByCash, mEnemyUID) = (battleType, reqPlunderByCash, enemyUID);
        (mRevengeSession, mStageData, mStageLimiter) = (revengeSessionKey ?? "", stageData, new(stageData));
        _modeName.Value = BattleHelper.GetTypename(battleType);
        _modeHelp.SetActive(false);
        _attackNotice.SetActive(false);
        Director.tutorial.HideTutorialArrow2D();
        SetDeck();
        LockTutorialElements(false);
        if (battleType == BattleType.Single)
            SetSingleMode(stageData!);
        else
            Search();
        Unsubscribe();
        My.onChangeExp += OnChangeExp;
        My.onChangeResource += OnChangeResource;
        My.onChangeEquipment += SetSkills;
        Director.town.onChangeArmsInfo += SetDeck; // also raised when a building is completed, which may open slots
        War.onChangeInfo += OnChangeWar;
        Director.ranking.onChangeRound += OnChangeRound;
    }

    public override void Hide()
    {
        Unsubscribe();
        mTargetHoldUpdateRoutine?.Stop();
        mBoostRoutine?.Stop();
        Director.tutorial.HideTutorialArrow2D();
        base.Hide();
    }

    void Unsubscribe()
    {
        Director.my?.onChangeExp -= OnChangeExp;
        Director.my?.onChangeResource -= OnChangeResource;
        Director.my?.onChangeEquipment -= SetSkills;
        Director.town.onChangeArmsInfo -= SetDeck;
        War.onChangeInfo -= OnChangeWar;
        Director.ranking.onChangeRound -= OnChangeRound;
    }

    void OnChangeExp(int prev, int now, bool levelUp)
    {
        if (levelUp)
            SetButtons();
    }

    void OnChangeRound(int round, int tierPoint, int coins)
    {
        SetRoundRewards();
        SetButtons();
    }

    /// <summary>
    /// Updates the buttons when the player's resources change, which can happen here because the resource bar leads to the shop.
    /// </summary>
    void OnChangeResource(RESOURCE_TYPE type, int prev, int now) => SetButtons();

    public void LockTutorialElements(bool locked)
    {
        _close.IsInteractable = _boostInfo.inventory.IsInteractable = !locked;
        foreach (var tab in _formationTabs)
            tab.IsInteractable = !locked;
        foreach (var skill in _skills)
            skill.interactable = !locked;
    }
}
