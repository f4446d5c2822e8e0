using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>One building on an island, in the town or in a battle: its place, its levels, its damage and its ruin.</summary>
public partial class BuildingActor : FSMActor
{
    const float BlinkSeconds = 0.2f, UnveilingSeconds = 0.5f;

    /// <summary>The building's scaffold and markers, which are shown and hidden with it.</summary>
    readonly List<ModelBase> mBodyModels = [];

    [Setting] NavObstacle? mNavObs;
    Animator? mDamagedFxAni;
    Point2 mPreCenterPt = Point2.invalid;
    TileM? mDoorTile;

    /// <summary>
    /// Whether the building is uncovered, but the clouds over it have still to open. Only <see cref="Map.UncoverAllFx"/> takes so
    /// long.
    /// </summary>
    bool mIsInClouds;

    public BuildingData buildingData => (BuildingData)data;

    /// <summary>The server's id of the building. Set only in a battle.</summary>
    public long uid { get; set; }

    /// <summary>Whether the building's current place is valid.</summary>
    public bool isStabled { get; set; }

    public Point2 centerPoint { get; set; }
    public Point2[] groundPoints { get; set; } = [];
    public RectInt groundRect { get; set; }

    /// <summary>The tiles at the corners of the building, to which attackers measure their way.</summary>
    public TileM?[] cornerMoveTiles { get; set; } = [];

    /// <summary>Whether the building is under construction. In a battle it then does nothing.</summary>
    public bool construction { get; set; }

    public Square battleBounds { get; private set; }

    /// <summary>The amount of each resource that could be plundered when the battle began.</summary>
    public int[] originPillageValues { get; set; } = [];

    /// <summary>The part of <see cref="originPillageValues"/> that is left: exactly, and in whole pieces.</summary>
    public float[] remainPillagePersistent { get; set; } = [];

    public int[] remainPillageValues { get; set; } = [];

    /// <summary>The amount of each resource that is lost with one hit point.</summary>
    public float[] pillageFactor { get; set; } = [];

    public NavObstacle? navObs { get => mNavObs; set => mNavObs = value; }

    public ModelBase? ruinModel
    {
        get;
        set
        {
            field = value;
            VisibleRuin(isDead);
        }
    }

    /// <summary>The fires of a building that was raided.</summary>
    public SceneObject? damagedFx
    {
        get;
        set
        {
            field = value;
            mDamagedFxAni = value?.Get<Animator>();
            RefreshDamagedFx();
        }
    }

    public override bool isActiveActor => !construction && base.isActiveActor;
    protected override bool isHiddenByFog => mIsInClouds || base.isHiddenByFog;

    /// <summary>Changes the building's level, restores its hit points and plays the pop-up animation.</summary>
    public virtual void Remodeling(BuildingData? newData)
    {
        if (newData is not null)
        {
            if (!ActorFactory.SameModel(data, newData, enemy))
                ChangeModel(newData);
            data = newData;
            RefreshHP();
        }
        model?.SetAniTrigger("Construct");
        if (Director.IsSelected(this))
            modelColorFn?.PlayBlink(true, BlinkSeconds);
    }

    public void AddBodyModel(ModelBase body)
    {
        mBodyModels.Add(body);
        body.renderable = isRendered;
    }

    public void RemoveBodyModel(ModelBase body) => mBodyModels.Remove(body);

    /// <summary>
    /// Finds the distance at which a ray meets what is seen of the building: its body, its ruin, a scaffold. Returns false if it
    /// passes by.
    /// </summary>
    /// <param name="ray">The ray.</param>
    /// <param name="distance">The distance.</param>
    /// <param name="isStill">Whether to pass over the movements of its parts: <see cref="ModelBase.IsHitStill"/>.</param>
    [OnlyShows]
    public bool IsHit(in Ray ray, out float distance, bool isStill = false)
    {
        distance = float.MaxValue;
        ModelBase.Meet(model, ray, ref distance, isStill);
        ModelBase.Meet(ruinModel, ray, ref distance, isStill);
        foreach (var body in mBodyModels)
            ModelBase.Meet(body, ray, ref distance, isStill);
        return distance < float.MaxValue;
    }

    /// <param name="factor">The share of hit points that is left: 0 for a ruin, 1 for an undamaged building.</param>
    public void SetDamagedFxFactor(float factor)
    {
        if (mDamagedFxAni.Exists())
            mDamagedFxAni.SetFloat("Blend", factor);
    }

    public void VisibleRuin(bool show) => ruinModel?.Object.SetActive(show);

    /// <summary>Sets whether the building is an obstacle for walkers.</summary>
    public void NavEnable(bool enable)
    {
        mNavObs?.Enabled = enable;
        curMap?.SetBlockMoveTileFromBuildPoints(groundPoints, enable);
    }

    public void InitNav() => NavEnable(true);

    /// <summary>
    /// Finds the free place nearest to a point of the building, a little off its wall. If there is none, returns false and the
    /// point itself.
    /// </summary>
    public bool FindNavPosition(Vector3 target, out Vector3 pos)
    {
        var found = Stage.Parts.Get<Navigation>().FindNearest(target, buildingData.gridSize);
        pos = found is { } free ? free + SimMath.Normalize(free - target) * 0.2f : target;
        return found is not null;
    }

    /// <summary>Lets the building blink once; a selected one goes on blinking.</summary>
    public void PlayAppearAni() => modelColorFn?.PlayBlink(mIsSelected, BlinkSeconds);

    /// <summary>The tile where people leave and enter the building; null if that lies beyond the island.</summary>
    public TileM? GetDoorTile()
    {
        if (centerPoint != mPreCenterPt)
        {
            mPreCenterPt = centerPoint;
            mDoorTile =
                curMap?.GetMoveTile(FindNavPosition(GetMuzzlePoint(), out var door) ? door : position - Vector3.UnitZ * bodySize);
        }
        return mDoorTile;
    }

    protected Vector3 doorPos => GetDoorTile()?.position ?? position;

    protected void ForgetDoor() => mPreCenterPt = Point2.invalid;

    /// <summary>
    /// Starts one of the building's workers at a position. The worker is created once and reused after it has gone home.
    /// </summary>
    protected T? Employ<T>(T? worker, ActorData? row, Vector3 at) where T : Actor
    {
        if (!worker.Exists() || worker.isPlaying && worker.actRef.isDestroyed) // gone home, but still in its creator's lists
            worker = creator.CreateActor(true, row, 1, OrvoC.Team.Attack, 0, at, false) as T;
        if (worker is null || worker.isPlaying)
            return worker;
        worker.Object.SetActive(true);
        worker.Object.Position = at;
        worker.Initialize(OrvoC.ActorState.Default, creator, 0, worker.data, OrvoC.Team.Attack, 0, false, 1);
        worker.Play(curMap);
        return worker;
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        bodySize = buildingData.gridSize * 0.5f;
        SetInClouds(false);
        VisibleRuin(false);
        RefreshDamagedFx();
    }

    protected override void OnPlay()
    {
        base.OnPlay();
        NavEnable(isAlive);
        if (state == OrvoC.ActorState.Default)
            model?.SetAniTrigger("Town");
        if (curMap is not null)
            battleBounds = new Square(Math.ToVector2YFlat(position), buildingData.gridSize);
        ApplyPosition();
    }

    protected override void UpdateRender()
    {
        RefreshDamagedFx();
        base.UpdateRender();
        ShowModels();
    }

    protected override void OnChangeCover(bool cover)
    {
        if (cover || state != OrvoC.ActorState.Battle)
            return;
        PlayAppearAni();
        if (enemy && Stage.HasPicture)
            StartTask(ComeOutOfClouds());
    }

    /// <summary>Shows the building when the clouds leave it.</summary>
    [OnlyShows]
    IEnumerator ComeOutOfClouds()
    {
        SetInClouds(true);
        while (curMap is { } map && map.IsInClouds(position))
            yield return null;
        SetInClouds(false);
        ShowModels(); // the next step would do it, but a paused replay takes none
        modelColorFn?.PlayUnveiling(UnveilingSeconds);
        foreach (var body in mBodyModels)
            body.Object.Get<ModelAddColorFunction>()?.PlayUnveiling(UnveilingSeconds);
    }

    /// <summary>Marks the display only: those who hear of its changes are hunters too, and must do so in a step.</summary>
    void SetInClouds(bool value)
    {
        mIsInClouds = value;
        SetRenderIsDirty();
    }

    void ShowModels()
    {
        model?.renderable = isRendered;
        foreach (var body in mBodyModels)
            body.renderable = isRendered;
    }

    protected override void OnChangedHP()
    {
        base.OnChangedHP();
        RefreshDamagedFx();
        if (isAlive && hp < preHP)
            PlayFx("Chip_mid", position);
    }

    protected override void OnDestructed(bool bySelf)
    {
        base.OnDestructed(bySelf);
        NavEnable(false);
        SetDestructionState(bySelf, buildingData.destroyFxResName);
    }

    protected override void OnRestored()
    {
        visible = true;
        VisibleRuin(false);
        NavEnable(true);
        model?.ResetAnimator();
        OnModelChanged();
        PlayAppearAni();
    }

    /// <summary>Replaces the building by its ruin.</summary>
    protected void SetDestructionState(bool silently, string? effect)
    {
        visible = false;
        VisibleRuin(true);
        if (silently)
            return;
        PlayFx(effect, position);
        PlaySound(buildingData.destroySound, position);
        ShakeCamera(position);
    }

    void RefreshDamagedFx() => SetDamagedFxFactor(hp / maxHP);

    void ChangeModel(BuildingData newData)
    {
        model?.Object.DestroyNow();
        model = ActorFactory.CreateModel(Object, newData, enemy) ?? ActorFactory.CreateDummyModel(Object, newData);
        modelColorFn = model?.Object.GetInChildren<ModelAddColorFunction>();
        Object.SetLayer(LayerHelper.DEFAULT);
        SetRenderIsDirty();
        Director.UpdateSelectionPriority(this);
    }
}
