using Orvo.Runtime;
using static Orvo.Game.ResHelper;

namespace Orvo.Game;

/// <summary>
/// The bar with the player's resources. A change is shown when its icons have arrived, and the number then glides to its new
/// value. In the shop for coins the bar shows only those.
/// </summary>
public sealed partial class UI2D_Resources : UIMainBase, IResourceBar, ICounterPage
{
    readonly ArrivalQueue<(int type, int value)> mResQueue = new();
    readonly GlidingNumber mCash = new(), mZephCoin = new();
    [Wired("obj_zephCoin")] SceneObject mObjZephCoin = null!;
    [Wired("txt_zephCoin")] Text mTxtZephCoin = null!;
    Slot[] mSlots = [];

    /// <summary>The counters of gems: the one that is shown above popups, and the one below them in the town.</summary>
    GemCell mTopGems = null!, mTownGems = null!;

    /// <summary>The player whose resources the bar shows; null while it shows fixed amounts.</summary>
    MyPlayer? mFollowed;

    bool mOverlayDefault, mOverlayState, mDeactiveGem, mDeactiveOthers;

    public Animator? animator => uiAnimator;
    static MyPlayer My => Director.my!;

    public override void Initialize()
    {
        base.Initialize();
        mSlots = [new(this, GOLD, "gold"), new(this, WOOD, "wood"), new(this, TITANIUM, "stone"), new(this, FUEL, "gas")];
        (mTopGems, mTownGems) = (new(this, "cash"), new(this, "cashTown"));
    }

    public override void Show() => Show(false, false, false);

    /// <summary>Shows the bar.</summary>
    /// <param name="firstOpen">Whether the numbers count up from 0.</param>
    /// <param name="overlayDefault">Whether the gems look as they do above a popup, wherever the bar is.</param>
    /// <param name="deactiveGem">Whether to hide the gems.</param>
    public void Show(bool firstOpen, bool overlayDefault, bool deactiveGem)
    {
        Open(My);
        ShowAmounts(My.resources, firstOpen);
        (mOverlayDefault, mDeactiveGem) = (overlayDefault, deactiveGem);
        Arrange(overlayDefault);
    }

    /// <summary>
    /// Shows gold, wood and titanium as they were before a battle. They change only by <see cref="ChangeRes"/>.
    /// </summary>
    public void Show(int[] resources)
    {
        Open(null);
        ShowAmounts(resources, fromNothing: false);
        mSlots[FUEL].Button.Object.SetActive(false);
        mOverlayDefault = mDeactiveGem = true;
        Overlay();
    }

    public void ShowZephCoin()
    {
        Open(My);
        (mOverlayDefault, mDeactiveGem, mDeactiveOthers) = (false, true, true);
        foreach (var slot in mSlots)
            slot.Button.Object.SetActive(false);
        Arrange(mOverlayState);
        mObjZephCoin.SetActive(true);
        mZephCoin.Set(My.zephCoin, My.zephCoin);
    }

    /// <summary>Returns from the coins to the player's resources.</summary>
    public void RestoreDefault()
    {
        Follow(My);
        ShowAmounts(My.resources, fromNothing: false);
        mOverlayDefault = mDeactiveGem = false;
        Overlay();
    }

    public override void Hide()
    {
        Follow(null);
        base.Hide();
    }

    public void Overlay() => Arrange(true);

    public void Underlay() => Arrange(false);

    public void ChangeRes(RESOURCE_TYPE type, int now) => mResQueue.Add(((int)type, now));

    public SceneObject GetResourceTransform(RESOURCE_TYPE type) => type != RESOURCE_TYPE.CASH
        ? mSlots[(int)type].Icon.Object
        : (mOverlayDefault || mOverlayState ? mTopGems : mTownGems).Icon.Object;

    SceneObject ICounterPage.GetCounter(int typeIndex) => GetResourceTransform((RESOURCE_TYPE)typeIndex);

    public void PlayResourceAnimation(int type, string audio)
    {
        var icon = type != CASH ? mSlots[type].Icon : mTopGems.Icon.IsOn ? mTopGems.Icon : mTownGems.Icon;
        if (!icon.IsOn)
            return;
        icon.SetTrigger(PageMotion.openSID);
        Director.audio.Play(audio, icon.Object);
    }

    /// <summary>Enables or disables the counters. Disabled ones keep their colours, since they must stay readable.</summary>
    public void SetInteractable(bool on)
    {
        foreach (var slot in mSlots)
            slot.Button.Enabled = on;
        mTopGems.Button.Enabled = mTopGems.Add.IsInteractable = on;
        mTownGems.Button.Enabled = mTownGems.Add.IsInteractable = on;
    }

    public void SetActiveCashLink(bool active)
    {
        mTopGems.Add.Object.SetActive(active);
        mTownGems.Add.Object.SetActive(active);
    }

    protected override void OnEachFrame()
    {
        if (!isShow)
            return;
        if (!Director.town.isMapEditMode)
            mSlots[TITANIUM].Button.Object.SetActive(!mDeactiveOthers && My.IsActiveTitanium);
        if (mResQueue.TryTake(out var change))
            Apply(change.type, change.value);
        float seconds = Stage.Clock.Delta;
        foreach (var slot in mSlots)
        {
            if (slot.Stock.Cap != 0)
                slot.Stock.Advance(seconds);
        }
        if (mCash.Advance(seconds))
            mTopGems.Value.Value = mTownGems.Value.Value = TextHelper.NumberText(mCash.Whole);
        if (mZephCoin.Advance(seconds))
            mTxtZephCoin.Value = TextHelper.NumberText(mZephCoin.Whole);
    }

    void Apply(int type, int value)
    {
        if (type < MAX_RES)
            mSlots[type].Stock.GlideTo(value);
        else
            (type == ZEPH_COIN ? mZephCoin : mCash).GlideTo(value);
    }

    void Open(MyPlayer? followed)
    {
        base.Show();
        Object.MoveToFront();
        Director.ui.KeepQuestionOnTop();
        Follow(followed);
    }

    void ShowAmounts(int[] amounts, bool fromNothing)
    {
        mDeactiveOthers = false;
        mObjZephCoin.SetActive(false);
        for (int type = 0; type < MAX_RES; type++)
        {
            int amount = GetArrayValueSafe(amounts, type);
            mSlots[type].Button.Object.SetActive(type != TITANIUM || My.IsActiveTitanium);
            mSlots[type].Stock.Set(fromNothing ? 0 : amount, amount, My.GetMaxResource(type));
        }
        mCash.Set(fromNothing ? 0 : My.GetCash(), My.GetCash());
    }

    void Arrange(bool isAbove)
    {
        mOverlayState = isAbove;
        bool usesTop = isAbove || mOverlayDefault;
        mTopGems.Button.Object.SetActive(usesTop && !mDeactiveGem);
        if (usesTop || mDeactiveGem || Director.tutorial.tutorialUseStepId != TutorialSupervisor.TutorialStep.PartStep_MapEdit)
            mTownGems.Button.Object.SetActive(!usesTop && !mDeactiveGem);
    }

    /// <summary>Follows the changes of one player or of none, and drops those that are waiting.</summary>
    void Follow(MyPlayer? player)
    {
        mResQueue.Clear();
        mFollowed?.onChangeResource -= OnChangeResource;
        mFollowed?.onChangeMaxResources -= OnChangeMaxResources;
        mFollowed?.onChangeZephCoin -= OnChangeZephCoin;
        mFollowed = player;
        player?.onChangeResource += OnChangeResource;
        player?.onChangeMaxResources += OnChangeMaxResources;
        player?.onChangeZephCoin += OnChangeZephCoin;
    }

    void OnChangeResource(RESOURCE_TYPE type, int prev, int now)
    {
        if (!mDeactiveOthers)
            ChangeRes(type, now);
    }

    void OnChangeZephCoin(int prev, int now)
    {
        if (mDeactiveOthers)
            mResQueue.Add((ZEPH_COIN, now));
    }

    void OnChangeMaxResources()
    {
        for (int type = 0; type < MAX_RES; type++)
            mSlots[type].Stock.SetCap(My.GetMaxResource(type));
    }
}
