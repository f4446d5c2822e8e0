using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>One effect at work on one actor. An effect cannot take the actor's last hit point.</summary>
public sealed class Affect
{
    /// <summary>One of the changes that an effect makes.</summary>
    public abstract class Subject
    {
        public virtual void Reset() { }

        public virtual void DoAffect(Actor actor) { }

        public virtual void CalcProperties(float[] props) { }

        protected static float Spare(Actor actor, float change) =>
            change < 0 ? MathF.Max(change, MathF.Min(0, 1 - actor.hp)) : change;
    }

    /// <summary>
    /// Changes the hit points by a fixed amount. If that was once reduced to spare the last hit point, it stays reduced.
    /// </summary>
    public sealed class HPConstSubject(float value) : Subject
    {
        public override void DoAffect(Actor actor)
        {
            value = Spare(actor, value);
            actor.battle?.Damage(actor, -value);
        }
    }

    /// <summary>Changes the hit points by a share of the maximum.</summary>
    public sealed class HPRateSubject(float value) : Subject
    {
        public override void DoAffect(Actor actor) => actor.battle?.Damage(actor, -Spare(actor, actor.maxHP * value));
    }

    /// <summary>
    /// Multiplies one of the actor's values. Several such factors add up their differences from 1: 0.8 and 0.7 make 0.5.
    /// </summary>
    public sealed class StateSubject(AFFECT_STATE state, float value) : Subject
    {
        public override void CalcProperties(float[] props)
        {
            if (state != AFFECT_STATE.UNKNOWN)
                props[(int)state] += value - 1;
        }
    }

    readonly Actor mActor;
    readonly List<Subject> mSubjects = [];
    readonly bool mLifeAffect;
    readonly float mTickDelta;
    float mLifeTime;
    float mTickTimer;
    FxObject? mFx;

    /// <param name="actor">The actor that the effect works on.</param>
    /// <param name="data">The effect's row.</param>
    /// <param name="group">The group of the actor that gave the effect.</param>
    /// <param name="visible">Whether the effect shows its sign.</param>
    /// <param name="lifeAffect">Whether the effect ends by itself.</param>
    /// <param name="lifeTime">Seconds until it does.</param>
    public Affect(Actor actor, AffectData data, int group, bool visible, bool lifeAffect, float lifeTime)
    {
        (mActor, this.data, this.group, mLifeAffect, mLifeTime) = (actor, data, group, lifeAffect, lifeTime);
        mTickDelta = IsInstant(data) ? 0 : 1f / data.affectPerSecond;
        hasStunAffect = data.affectTypes.Contains(AFFECT_TYPE.STUN);
        ReadSubjects();
        if (IsInstant(data))
            DoAffects();
        ShowSign(visible);
        actor.PlaySound(data.applySound, actor.Object);
    }

    public AffectData data { get; }
    public int group { get; }
    public bool hasStunAffect { get; }

    public static bool IsInstant(AffectData data) => data.affectPerSecond == 0;

    public bool Equals(uint affectID, int affectLv) => data.id == affectID && data.lv == affectLv;

    /// <summary>Advances the effect. Returns false once it is over.</summary>
    public bool Update(float dt)
    {
        if (!IsInstant(data))
        {
            mTickTimer += dt;
            for (int ticks = (int)(mTickTimer / mTickDelta); ticks > 0; ticks--)
            {
                DoAffects();
                mTickTimer -= mTickDelta;
            }
        }
        return !mLifeAffect || (mLifeTime -= dt) > 0;
    }

    public void CalcProperties(float[] props)
    {
        foreach (var subject in mSubjects)
            subject.CalcProperties(props);
    }

    public void SetVisible(bool visible) => mFx?.Object.SetActive(visible);

    public void StopAndDestroyed() => Destroyed();

    public void Destroyed()
    {
        if (mFx.Exists() && mFx.Object.Parent == mActor.Object)
            mFx.Despawn();
        mFx = null;
    }

    void ReadSubjects()
    {
        int states = 0;
        for (int i = 0; i < data.affectTypes.Length; i++)
        {
            float value = data.values?.ElementAtOrDefault(i) ?? 0;
            Subject? subject = data.affectTypes[i] switch
            {
                AFFECT_TYPE.HP_CONST => new HPConstSubject(value),
                AFFECT_TYPE.HP_RATE => new HPRateSubject(value),
                AFFECT_TYPE.STATE => new StateSubject(data.stateTypes?.ElementAtOrDefault(states++) ?? default, value),
                _ => null,
            };
            if (subject is not null)
                mSubjects.Add(subject);
        }
    }

    void DoAffects()
    {
        foreach (var subject in mSubjects)
            subject.DoAffect(mActor);
    }

    void ShowSign(bool visible)
    {
        mFx = mActor.PlayFx(data.keepEffect, Vector3.Zero);
        mFx?.Object.SetParent(mActor.Object, keepWorldPlacement: false);
        SetVisible(visible);
    }
}
