/*
 * Shows the player's resources and gems and keeps the numbers in step with the player's data. Show
 * subscribes to the player's events and fills the counters. From then on a changed amount waits in
 * a queue until FollowChanges, which looks once a frame, hands it to its counter, and the counter
 * glides to it in its own frame update. A changed maximum skips the queue. Arrange decides what is
 * visible from three things: the bar's place relative to the popups, the selection made by
 * ActivePartly, and whether titanium is active.
 */
using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.RESOURCE_TYPE;

namespace Orvo.Game;

/// <summary>
/// The resource bar of the window family. While it is below the popups, it also shows engineers and shield, with the town's own
/// page for them.
/// </summary>
public sealed class UI2D_ResourceMain : UIMain, IResourceBar
{
    /// <summary>
    /// The numbers must match those of UI2D_EtcBt.NOT_RESOURCE_TYPE, because OpenTooltip casts one
    /// to the other.
    /// </summary>
    public enum NOT_RESOURCE_TYPE { BARRIER, ENGINEER, MAX }

    const int GemsAbove = 0, GemsBelow = 1;

    readonly ArrivalQueue<(RESOURCE_TYPE type, int value)> mResQueue = new();
    /// <summary>
    /// Indexed by the number of the RESOURCE_TYPE, so the wired order must follow the enum from
    /// GOLD to FUEL. CASH is looked up in _gems instead.
    /// </summary>
    [Wired] UI2D_ResourceMain_ResItem[] _resources = null!;
    [Wired] UI2D_ResourceMain_GemItem[] _gems = null!;
    [Wired] UI2D_EtcBt _etcObj = null!;
    bool mOverlayDefault, mOverlayState, mActiveTitanium;
    int mActiveGemIndex;

    /// <summary>The counters to show; null for all.</summary>
    RESOURCE_TYPE[]? mPartlyTypes;

    static MyPlayer My => Director.my!;

    public override void Show(UIManager manager) => Show(manager, false, false);

    /// <param name="manager">The manager that shows the bar.</param>
    /// <param name="firstOpen">Whether the numbers count up from 0.</param>
    /// <param name="overlayDefault">Whether the bar looks as it does above a popup, wherever it is.</param>
    public void Show(UIManager manager, bool firstOpen, bool overlayDefault)
    {
        // Comes before InitResItems because Arrange does nothing until the page is shown. The next
        // statement drops any earlier selection, so ActivePartly has to be called after Show, not
        // before.
        base.Show(manager);
        (mOverlayDefault, mOverlayState, mPartlyTypes) = (overlayDefault, overlayDefault, null);
        InitResItems(firstOpen);
        UpdateEngineer();
    }

    public void Overlay() => Arrange(isAbove: true);

    public void Underlay() => Arrange(isAbove: false);

    /// <summary>Shows only some of the counters, or all of them again.</summary>
    public void ActivePartly(bool partly, RESOURCE_TYPE[]? types)
    {
        // With partly true, a null list becomes an empty one, which hides every counter, gems
        // included. With partly false the list is ignored.
        mPartlyTypes = partly ? types ?? [] : null;
        Arrange(mOverlayState);
    }

    public void PlayResourceAnimation(RESOURCE_TYPE type, string audio) => ItemOf(type).PlayGainedAction(audio);

    public SceneObject GetResourceTransform(RESOURCE_TYPE type) => ItemOf(type).TM;

    public void InitResItems(bool firstOpen)
    {
        mActiveTitanium = My.IsActiveTitanium;
        for (var type = GOLD; type <= FUEL; type++)
        {
            _resources[(int)type].Show(this, type, firstOpen ? 0 : My.GetResource(type), My.GetMaxResource((int)type));
            // On a first opening the counter was just set to 0 and now glides up, for example from
            // 0 to 500. Otherwise start and target are equal and nothing moves.
            _resources[(int)type].ChangeValue(My.GetResource(type));
        }
        // Both gem counters get the amount, even the inactive one, so that Arrange can swap them
        // without showing an outdated number.
        foreach (var gems in _gems)
        {
            gems.Show(this, firstOpen ? 0 : My.GetCash());
            gems.ChangeValue(My.GetCash());
        }
        Arrange(mOverlayState);
    }

    public void UpdateEngineer() => _etcObj.UpdateEngineer();

    public void OpenTooltip(NOT_RESOURCE_TYPE type) => _etcObj.OpenTooltip((UI2D_EtcBt.NOT_RESOURCE_TYPE)type);

    /// <summary>Passes the oldest change to its counter once its icons have arrived.</summary>
    public void UpdateResQueue()
    {
        // At most one change is taken per call. Each holds the new total rather than a difference,
        // so the counter ends on whichever is delivered last.
        if (!mResQueue.TryTake(out var change))
            return;
        if (change.type == CASH)
            Array.ForEach(_gems, gems => gems.ChangeValue(change.value));
        else
            _resources[(int)change.type].ChangeValue(change.value);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        _etcObj.Initialize();
        _etcObj.InitView();
    }

    protected override void OnShow()
    {
        base.OnShow();
        My.onChangeResource += OnChangeResource;
        My.onChangeMaxResource += OnChangeMaxResource;
        My.onChangeMaxResources += OnChangeMaxResources;
        StartPageTask(FollowChanges());
        Object.Get<Animator>()!.SetTrigger(PageMotion.openSID);
    }

    protected override void OnHide()
    {
        // Waiting changes can be dropped, because the next Show reads the totals from the player
        // again.
        mResQueue.Clear();
        My.onChangeResource -= OnChangeResource;
        My.onChangeMaxResource -= OnChangeMaxResource;
        My.onChangeMaxResources -= OnChangeMaxResources;
        _etcObj.Hide();
        Object.Get<Animator>()!.SetTrigger(PageMotion.closeSID);
    }

    IEnumerator FollowChanges()
    {
        while (true)
        {
            UpdateResQueue();
            yield return null;
        }
    }

    ResourceBarItem ItemOf(RESOURCE_TYPE type) => type == CASH ? _gems[mActiveGemIndex] : _resources[(int)type];

    void Arrange(bool isAbove)
    {
        mOverlayState = isAbove;
        // A hidden bar is left as it is; Show comes back here through InitResItems.
        if (!isShow)
            return;
        // The whole bar needs all three conditions. After ActivePartly(true, [GOLD]) below the
        // popups this is false, so only gold stays: CASH is not in the list, and the second gem
        // counter and the engineer view belong to the whole bar.
        bool isWhole = !isAbove && !mOverlayDefault && mPartlyTypes is null;
        // PlayResourceAnimation and GetResourceTransform reach the gems through this index, so it
        // must name the gem counter that this arrangement uses.
        mActiveGemIndex = isWhole ? GemsBelow : GemsAbove;
        for (var type = GOLD; type <= FUEL; type++)
            _resources[(int)type].SetActive(IsWanted(type) && (type != TITANIUM || mActiveTitanium));
        _gems[GemsAbove].SetActive(!isWhole && IsWanted(CASH));
        // Needs no IsWanted, since isWhole already implies that there is no selection.
        _gems[GemsBelow].SetActive(isWhole);
        _etcObj.SetView(isWhole);

        bool IsWanted(RESOURCE_TYPE type) => mPartlyTypes?.Contains(type) ?? true;
    }

    void OnChangeResource(RESOURCE_TYPE type, int prev, int now) => mResQueue.Add((type, now));

    void OnChangeMaxResource(RESOURCE_TYPE type, int prev, int now)
    {
        // Gems have no gauge and no place in _resources, so a maximum for them is passed over.
        if (type != CASH)
            _resources[(int)type].ChangeMax(now);
    }

    void OnChangeMaxResources()
    {
        // Read again so that the titanium counter can appear or vanish while the bar is open; side
        // and selection stay as they were.
        mActiveTitanium = My.IsActiveTitanium;
        Arrange(mOverlayState);
    }
}

/// <summary>The base of the counters in the windows' resource bar: an icon that jumps, a number that glides, a tooltip.</summary>
public abstract class ResourceBarItem : UIPage
{
    const string ani_GainRes = PageMotion.openSID;

    [Wired("value")] protected Text _value = null!;
    [Wired("icon")] Animator _iconAni = null!;

    /// <summary>
    /// The gem counter relies on the default. The other counters set their type in Show, and the
    /// tooltip depends on it.
    /// </summary>
    protected RESOURCE_TYPE mResType { get; set; } = CASH;

    public abstract void ChangeValue(int value);

    public abstract void ChangeValueImmediately(int value);

    /// <summary>Moves the number towards its target. Called every frame.</summary>
    public abstract void UpdateRes();

    public void PlayGainedAction(string audio)
    {
        _iconAni.SetTrigger(ani_GainRes);
        Director.audio.Play(audio, _iconAni.Object);
    }

    public void OnOpenTooltip() =>
        UI2D_Resources.OpenTooltip(RTM, mResType, UI2D_Resources.GetProduceInfo(mResType, MidpointRounding.ToEven));

    protected override void OnInitialize() => AddToListener(Object.Get<Button>()!, OnOpenTooltip);

    protected override void OnEachFrame()
    {
        if (isShow)
            UpdateRes();
    }
}

/// <summary>The counter of gold, wood, titanium or fuel.</summary>
public sealed class UI2D_ResourceMain_ResItem : ResourceBarItem
{
    [Wired("gauge")] Slider _resSlider = null!;
    [Wired("rising")] Slider _resSliderUp = null!;
    [Wired("full")] SceneObject _fullAlarm = null!;

    /// <summary>
    /// Built on first use, because an initializer cannot refer to the wired fields, which are still
    /// null during construction.
    /// </summary>
    StockGauge Stock => field ??= new(_value, _resSlider, _resSliderUp, _fullAlarm);

    public void Show(UIPage parent, RESOURCE_TYPE type, int value, int max)
    {
        Show(parent);
        mResType = type;
        _resSlider.Value = _resSliderUp.Value = 0;
        // The amount is passed twice, as start and as target, so nothing glides until ChangeValue
        // sets another target.
        Stock.Set(value, value, max);
    }

    public override void ChangeValue(int value) => Stock.GlideTo(value);

    public override void ChangeValueImmediately(int value) => Stock.Set(value, value, Stock.Cap);

    public void ChangeMax(int max) => Stock.SetCap(max);

    public override void UpdateRes() => Stock.Advance(Stage.Clock.Delta);
}

/// <summary>The counter of the gems, with a button that opens their shop.</summary>
public sealed class UI2D_ResourceMain_GemItem : ResourceBarItem
{
    readonly GlidingNumber mAmount = new();
    [Wired("add")] Button _goShop = null!;

    public void Show(UIPage parent, int value)
    {
        Show(parent);
        ChangeValueImmediately(value);
    }

    public override void ChangeValue(int value) => mAmount.GlideTo(value);

    /// <summary>
    /// Only the number is set here. The text follows at the next UpdateRes at the earliest, when
    /// Advance reports a change.
    /// </summary>
    public override void ChangeValueImmediately(int value) => mAmount.Set(value, value);

    public override void UpdateRes()
    {
        if (mAmount.Advance(Stage.Clock.Delta))
            _value.Value = TextHelper.NumberText(mAmount.Whole);
    }

    public void OnOpenGemShop() => UI2D_Resources.OpenCashShop();

    protected override void OnInitialize()
    {
        // The base connects the tooltip button; without this call only the shop button would
        // respond.
        base.OnInitialize();
        AddToListener(_goShop, OnOpenGemShop);
    }
}
