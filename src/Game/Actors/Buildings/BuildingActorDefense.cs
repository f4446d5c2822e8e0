using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A building that shoots. Its range shows while it is selected in the town, and for a moment with each shot in a battle.
/// </summary>
public class BuildingActorDefense : BuildingActor, IDefenseNotify
{
    /// <summary>The share of the range's ring that fades in a second.</summary>
    public const float AREA_DISAPPEAR_TIME = 0.5f;

    protected const float AlphaOfShot = 0.5f;

    readonly List<AreaModel> mDefensiveAreaModels = [];
    bool mRenderDefensiveAreas = true;
    float mRenderDefensiveAreaAlpha;
    BattleSupervisor.SearchFSMItem? mSearch;

    public AmmoData? ammoData { get; private set; }
    public DefenseRange defenseRange { get; private set; } = null!;
    public virtual bool defensible => isAlive && ammoData is not null;

    bool fights => state == OrvoC.ActorState.Battle;

    public bool isRenderDefensiveAreas
    {
        get => mRenderDefensiveAreas;
        set
        {
            mRenderDefensiveAreas = value;
            SetRenderIsDirty();
            RenderAreas(); // one that is still being placed takes no steps
        }
    }

    public virtual void Defense(AircraftActor aircraft) { }

    public override void ApplyPosition()
    {
        base.ApplyPosition();
        RefreshDefenseArea();
    }

    public virtual void RefreshDefenseArea() => defenseRange.Rebuild(position);

    public void AddDefensiveAreaAlpha(float a) => mRenderDefensiveAreaAlpha = float.Clamp(mRenderDefensiveAreaAlpha + a, 0, 1);

    public void SetDefensiveAreaAlpha(float alpha, bool immediately)
    {
        mRenderDefensiveAreaAlpha = alpha;
        if (!immediately)
            return;
        foreach (var area in mDefensiveAreaModels)
            area.alpha = alpha;
    }

    public override void OnSelected()
    {
        base.OnSelected();
        isRenderDefensiveAreas = true;
    }

    public override void OnDeselect()
    {
        base.OnDeselect();
        isRenderDefensiveAreas = false;
    }

    protected virtual void OnInitDefense() { }

    protected virtual void OnUpdateDefense(float dt) { }

    protected virtual void OnInitHome() { }

    protected virtual void OnHome(float dt) { }

    /// <summary>Receives the targets that <see cref="Search"/> has found.</summary>
    protected virtual void SearchProcedure(List<FSMActor>? found) { }

    protected virtual bool SearchFilter(FSMActor other) =>
        defenseRange.Contains(other.position) && other.canBeTargeted && IsFoe(other)
        && BattleHelper.IsTarget(buildingData.targetingObjectType, buildingData.targetMobilityType, other);

    /// <summary>Asks the battle for all targets that the building could shoot at now.</summary>
    protected void Search() =>
        battle!.RegisterSearchQueue(mSearch ??= new() { team = team, filter = SearchFilter, listProcedure = SearchProcedure });

    /// <summary>Fires a shot from a muzzle.</summary>
    protected void Shoot(FSMActor target, Vector3 muzzle, Vector3 direction, Vector3 aim)
    {
        var shot = Order(ammoData, muzzle, aim, buildingData.damage, target.actRef);
        shot.muzzleDir = direction;
        if (Stage.HasPicture && shownModel is { } shown)
            shot.aside = shown.GetShownMuzzle(currentMuzzleIndex) - muzzle;
        battle!.FireAmmo(shot);
        model?.SetAniTrigger("Fire");
        OnFire();
    }

    protected virtual void OnFire()
    {
        if (buildingData.isExposed && covered)
            battle!.Uncover(curMap, this);
        SetDefensiveAreaAlpha(AlphaOfShot, false);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        ammoData = DataHelper.GetActorData(buildingData.ammoId, 1) as AmmoData;
        mSearch = null;
        InitDefensiveArea();
    }

    /// <summary>Creates the building's range. The row's distances count from its wall.</summary>
    protected virtual void InitDefensiveArea()
    {
        float[] reach = buildingData.attackRange;
        defenseRange = new DefenseRange(reach[0] == 0 ? 0 : reach[0] + bodySize, reach[1] + bodySize, buildingData.attackAngle);
        mDefensiveAreaModels.ForEach(area => area.Object.DestroyNow());
        mDefensiveAreaModels.Clear();
        AddArea(defenseRange.minRadius, true);
        AddArea(defenseRange.maxRadius, false);
        isRenderDefensiveAreas = false;
    }

    protected override void OnPlay()
    {
        base.OnPlay();
        if (fights)
            SetDefensiveAreaAlpha(0, true);
        TakeUpDuty(showsRange: fights && isAlive && enemy);
    }

    protected override void OnSimulate(float deltaTime)
    {
        base.OnSimulate(deltaTime);
        UpdateDefensiveArea(deltaTime);
    }

    protected virtual void UpdateDefensiveArea(float dt)
    {
        if (mRenderDefensiveAreaAlpha > 0)
            SetDefensiveAreaAlpha(MathF.Max(0, mRenderDefensiveAreaAlpha - AREA_DISAPPEAR_TIME * dt), Stage.HasPicture);
    }

    protected override void UpdateRender()
    {
        base.UpdateRender();
        RenderAreas();
    }

    protected override void OnRestored()
    {
        base.OnRestored();
        TakeUpDuty(showsRange: fights ? enemy : isRenderDefensiveAreas); // in the town it may be selected
    }

    protected override void OnDestructed(bool bySelf)
    {
        base.OnDestructed(bySelf);
        TakeUpDuty(showsRange: false);
    }

    void TakeUpDuty(bool showsRange)
    {
        isRenderDefensiveAreas = showsRange;
        ClearStates();
        if (isAlive)
            SetState(fights ? IdleState() : HomeState());
    }

    IEnumerator HomeState()
    {
        OnInitHome();
        while (true)
        {
            OnHome(fsmDeltaTime);
            yield return null;
        }
    }

    IEnumerator IdleState()
    {
        OnInitDefense();
        while (true)
        {
            if (battle!.isPlaying) // a countdown of any length must leave it the same
                OnUpdateDefense(fsmDeltaTime);
            yield return null;
        }
    }

    void AddArea(float radius, bool isInner)
    {
        if (radius <= 0 || ActorFactory.CreateRangeModel(Object, radius, defenseRange.angle, isInner) is not { } area)
            return;
        area.SetColor(enemy ? MeshRenderer.Coral : MeshRenderer.Amber);
        mDefensiveAreaModels.Add(area);
    }

    void RenderAreas()
    {
        foreach (var area in mDefensiveAreaModels)
            area.renderable = mRenderDefensiveAreas && !isHiddenByFog;
    }
}
