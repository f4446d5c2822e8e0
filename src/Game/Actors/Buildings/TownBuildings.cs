using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The headquarters, a lighthouse. It burns once it has lost most of its hit points.</summary>
public sealed class BuildingActorHeadquarter : BuildingActor
{
    const float BurnsFrom = 0.4f;

    FxObject? mDamagedFX;

    public override void Remodeling(BuildingData? newData)
    {
        base.Remodeling(newData);
        Shine();
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Shine();
    }

    protected override void UpdateRender()
    {
        if (mDamagedFX.Exists())
            mDamagedFX.Object.SetActive(isRendered);
        base.UpdateRender();
    }

    protected override void OnChangedHP()
    {
        base.OnChangedHP();
        if (state != OrvoC.ActorState.Battle || isDead || mDamagedFX is not null || hp / maxHP > BurnsFrom)
            return;
        mDamagedFX = PlayFx("Fire", position);
        mDamagedFX?.Object.SetActive(isRendered);
    }

    void Shine() => model?.Object.GetInChildren<LampLight>(inactiveToo: true)?.SetLevel(data.lv);
}

public sealed class BuildingActorLab : BuildingActor;

/// <summary>A storage building, which shows how full it is.</summary>
public sealed class BuildingActorStorage : BuildingActor
{
    public const string ani_amount = "Amount";

    RESOURCE_TYPE mStorageType;
    float mAmount = 1;

    /// <summary>Shows how full the building is, by the amount and the limit of its own resource.</summary>
    public void SetResources(ReadOnlySpan<int> cur, ReadOnlySpan<int> max) =>
        SetResources(cur[(int)mStorageType], max[(int)mStorageType]);

    public void SetResources(int cur, int max)
    {
        mAmount = max == 0 ? 0 : (float)cur / max;
        OnModelChanged();
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        mStorageType = (RESOURCE_TYPE)int.Max(0, Array.FindIndex(buildingData.storageResource, room => room > 0));
    }

    protected override void OnModelChanged() => model?.SetAniFloat(ani_amount, mAmount);
}

/// <summary>An office, the home of one engineer.</summary>
public sealed class BuildingActorOffice : BuildingActor
{
    public const string ani_wait = "Wait";

    UnitActorEngineer? mEngineer;

    /// <summary>The building that the engineer works on.</summary>
    public BuildingActor? target { get; private set; }

    public bool isNotWorking => target is null;

    /// <param name="site">The building that the engineer works on.</param>
    /// <param name="newGenerate">Whether the engineer comes out of the door now, or has been at the site for a while.</param>
    public void StartWork(BuildingActor site, bool newGenerate)
    {
        target = site;
        UpdateWorking();
        mEngineer = Employ(mEngineer, DataHelper.GetActorData(Constants.ENGINEER_UNIT_ID, 1), doorPos);
        mEngineer?.StartWork(this, site, newGenerate);
    }

    public void UpdateWorking() => model?.SetAniBool(ani_wait, isNotWorking);

    public void EndWork()
    {
        target = null;
        UpdateWorking();
        mEngineer?.EndWork();
    }

    protected override void OnPlay()
    {
        base.OnPlay();
        ForgetDoor();
        OnModelChanged();
    }

    protected override void OnModelChanged() => model?.SetAniBool(ani_wait, isNotWorking && state == OrvoC.ActorState.Default);

    protected override void OnDestroyActor()
    {
        base.OnDestroyActor();
        mEngineer?.Dispose();
    }
}

/// <summary>A building that produces a resource, and shows whether it is working.</summary>
public class BuildingActorProduce : BuildingActor
{
    public const string ani_product = "Product";

    public bool producing { get; private set; }

    public virtual void Producing(bool isProducing)
    {
        producing = isProducing;
        OnModelChanged();
    }

    public override void Remodeling(BuildingData? newData)
    {
        base.Remodeling(newData);
        Producing(producing);
    }

    protected override void OnModelChanged() => model?.SetAniBool(ani_product, producing);
}

/// <summary>A house that produces gold and brings one resident to the town.</summary>
public sealed class BuildingActorProduceGold : BuildingActorProduce
{
    UnitActorAttendant? mAttendant;

    public override void Producing(bool isProducing)
    {
        base.Producing(isProducing);
        if (state != OrvoC.ActorState.Default || Director.town.isMapEditMode || mAttendant is { isPlaying: true })
            return; // a harvest does not send its resident elsewhere
        uint[] people = Constants.ATTENDANT_UNIT_ID;
        mAttendant = Employ(mAttendant, DataHelper.GetActorData(people[whim.Range(0, people.Length)], 1), doorPos);
        mAttendant?.StartWork();
    }

    protected override void OnDestroyActor()
    {
        base.OnDestroyActor();
        mAttendant?.Dispose();
    }
}

/// <summary>A sawmill, whose drone fetches the logs.</summary>
public sealed class BuildingActorProduceWood : BuildingActorProduce
{
    AircraftActorMiner? mMiner;

    public override void Producing(bool isProducing)
    {
        base.Producing(isProducing);
        if (state != OrvoC.ActorState.Default)
            return;
        if (mMiner is null)
        {
            mMiner = Employ(mMiner, DataHelper.GetActorData(Constants.ETERNIUM_MINER_ID, 1), position);
            mMiner?.StartWork(this, curMap?.islandModel?.anchorPoints ?? []);
        }
        mMiner?.Working(isProducing);
    }

    protected override void OnDestroyActor()
    {
        base.OnDestroyActor();
        mMiner?.Dispose();
    }
}
