using System.Collections.Immutable;
using Orvo.Runtime;

namespace Orvo.Game;

public static class Const
{
    public static readonly ImmutableArray<AFFECT_STATE> STATE_TYPE_LIST = [.. Enum.GetValues<AFFECT_STATE>()];
    public static readonly int STATE_TYPE_COUNT = STATE_TYPE_LIST.Length;
}

/// <summary>All effects on one actor, and the values that result from them. Changes count from the next step on.</summary>
public class AffectModule
{
    readonly List<Affect> mAffects = [];
    readonly float[] mAffectProps = new float[Const.STATE_TYPE_COUNT];
    readonly float[] mResultProps = new float[Const.STATE_TYPE_COUNT];
    readonly Action? mOnChanged;
    bool mIsDirty;

    protected readonly FSMActor mActor;
    protected readonly float[] mDefaultProps = new float[Const.STATE_TYPE_COUNT];

    public AffectModule(FSMActor actor, Action? onChanged)
    {
        (mActor, mOnChanged) = (actor, onChanged);
        InitProps();
        Invalidate();
    }

    /// <summary>Whether the actor is stunned.</summary>
    public bool isPause { get; private set; }

    public Items<Affect> affects => new(mAffects);
    public int affectCount => mAffects.Count;

    public float GetStateValue(AFFECT_STATE type) => mResultProps[(int)type];

    /// <summary>The factor that the effects make of a value, without the value itself.</summary>
    public float GetAffectValue(AFFECT_STATE type) => mAffectProps[(int)type];

    /// <summary>Adds an effect. Effects of the same row do not stack: the new one replaces the old one.</summary>
    public void Add(AffectData data, int group, bool visible, bool lifeAffect, float lifeTime)
    {
        RemoveAt(mAffects.FindIndex(affect => affect.data == data));
        mAffects.Add(new Affect(mActor, data, group, visible, lifeAffect, lifeTime));
        mIsDirty = true;
    }

    public void Remove(AffectData data, int group) =>
        RemoveAt(mAffects.FindIndex(affect => affect.data == data && affect.group == group));

    public void Clear()
    {
        foreach (var affect in mAffects)
            affect.Destroyed();
        mAffects.Clear();
        mIsDirty = true;
    }

    public void Update(float dt)
    {
        for (int i = 0; i < mAffects.Count; i++)
        {
            if (!mAffects[i].Update(dt) && i < mAffects.Count)
                RemoveAt(i--);
        }
        if (!mIsDirty)
            return;
        mIsDirty = false;
        Invalidate();
        mOnChanged?.Invoke();
    }

    public void SetVisible(bool visible)
    {
        foreach (var affect in mAffects)
            affect.SetVisible(visible);
    }

    /// <summary>Fills in the actor's values without any effect.</summary>
    protected virtual void InitProps() { }

    protected void InitProps(Func<AFFECT_STATE, float> value)
    {
        foreach (var type in Const.STATE_TYPE_LIST)
            mDefaultProps[(int)type] = value(type);
    }

    void RemoveAt(int index)
    {
        if (index < 0)
            return;
        mAffects[index].StopAndDestroyed();
        mAffects.RemoveAt(index);
        mIsDirty = true;
    }

    void Invalidate()
    {
        Array.Fill(mAffectProps, 1);
        isPause = false;
        foreach (var affect in mAffects)
        {
            affect.CalcProperties(mAffectProps);
            isPause |= affect.hasStunAffect;
        }
        for (int i = 0; i < mResultProps.Length; i++)
            mResultProps[i] = mDefaultProps[i] * mAffectProps[i];
    }
}

public sealed class BuildingAffectModule(FSMActor actor, Action? onChanged) : AffectModule(actor, onChanged)
{
    protected override void InitProps() => InitProps(type => AffectHelper.GetBuildingValue(type, (BuildingData)mActor.data));
}

public sealed class UnitAffectModule(FSMActor actor, Action? onChanged) : AffectModule(actor, onChanged)
{
    protected override void InitProps() => InitProps(type => AffectHelper.GetUnitValue(type, (UnitData)mActor.data));
}

public sealed class AircraftAffectModule(FSMActor actor, Action? onChanged) : AffectModule(actor, onChanged)
{
    protected override void InitProps() => InitProps(type => AffectHelper.GetAircraftValue(type, (AircraftData)mActor.data));
}

/// <summary>The values of an actor's row that effects can change.</summary>
public static class AffectHelper
{
    public static AffectModule? CreateAffectModule(FSMActor actor, Action? onChanged) => actor.data switch
    {
        BuildingData => new BuildingAffectModule(actor, onChanged),
        UnitData => new UnitAffectModule(actor, onChanged),
        AircraftData => new AircraftAffectModule(actor, onChanged),
        _ => null,
    };

    public static float GetValue(ActorData data, AFFECT_STATE type) => data switch
    {
        BuildingData building => GetBuildingValue(type, building),
        UnitData unit => GetUnitValue(type, unit),
        AircraftData aircraft => GetAircraftValue(type, aircraft),
        _ => 0,
    };

    public static float GetBuildingValue(AFFECT_STATE type, BuildingData data) => Choose(type, data.turningSpeed);

    public static float GetUnitValue(AFFECT_STATE type, UnitData data) => Choose(type, data.movementSpeed);

    public static float GetAircraftValue(AFFECT_STATE type, AircraftData data) => Choose(type, data.moveSpeed);

    static float Choose(AFFECT_STATE type, float speed) => type switch
    {
        AFFECT_STATE.MOVEMENTSPEED => speed,
        AFFECT_STATE.CHARGESPEED => 1,
        _ => 0,
    };
}
