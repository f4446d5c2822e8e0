using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// An object that a skill sets up on the ground for a while. A ring shows its range, and fades when its time is over.
/// </summary>
public class GeneratorActor : Actor
{
    /// <summary>The share of the ring that fades in a second.</summary>
    public const float AREA_DISAPPEAR_TIME = 0.5f;

    float mLifeTime;
    AreaModel? mAreaModel;
    float mAreaAlpha;

    public GeneratorData generatorData => (GeneratorData)data;

    public virtual void Play(Map? map, Vector3 at)
    {
        Place(at);
        Play(map);
    }

    protected override void OnInitialize()
    {
        mLifeTime = data.lifeTime;
        mAreaModel ??= ActorFactory.CreateRangeModel(Object, generatorData.range, 360, false);
        if (Object.GetInChildren<SpriteRenderer>() is { } glow) // a skill's ring has the colour of the glow at its foot
            mAreaModel?.SetColor(glow.Colour.WithAlpha(1));
        SetAreaAlpha(1);
    }

    protected override void OnPlay() => PlaySound(generatorData.invokeSound, Object);

    protected override void OnSimulate(float deltaTime)
    {
        if (isAlive)
        {
            if ((mLifeTime -= deltaTime) <= 0)
                DestructSelf();
        }
        else if (mAreaAlpha > 0)
        {
            SetAreaAlpha(MathF.Max(0, mAreaAlpha - AREA_DISAPPEAR_TIME * deltaTime));
            if (mAreaAlpha == 0)
                PutOut(); // a looping effect would keep it for ever
        }
        else if (!waitsForFx)
        {
            Dispose();
        }
    }

    void SetAreaAlpha(float alpha)
    {
        mAreaAlpha = alpha;
        mAreaModel?.alpha = alpha;
    }
}

/// <summary>A generator that lifts the fog around it.</summary>
public sealed class GeneratorActorUncoverFOW : GeneratorActor
{
    protected override void OnPlay()
    {
        base.OnPlay();
        battle!.Uncover(curMap, team, position, generatorData.range);
    }
}

/// <summary>A generator that gives an effect to one kind of actor in its ring, whichever side they are on.</summary>
public abstract class GeneratorActorAffect : GeneratorActor, RangeColliderListener
{
    AffectData? mAffectData;

    public RangeCollider GetCollider() => new(Object, position, generatorData.range);

    public bool Filtering(FSMActor actor) =>
        actor.canBeTargeted && BattleHelper.IsTarget(generatorData.targetObjectType, generatorData.targetMobilityType, actor);

    public abstract void OnRangeEnter(FSMActor actor);

    public void OnRangeLeave(FSMActor actor)
    {
        if (mAffectData is not null)
            actor.RemoveAffect(mAffectData, group);
    }

    public void OnRangeUnregistered(List<FSMActor> actors) => actors.ForEach(OnRangeLeave);

    protected void Give(FSMActor actor, bool endsByItself)
    {
        if (mAffectData is not null)
            actor.AddAffect(mAffectData, group, endsByItself, endsByItself ? data.lifeTime : 0);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        mAffectData = DataHelper.GetAffectData(generatorData.affectID, generatorData.affectLv);
    }
}

/// <summary>
/// A generator that gives its effect once, to the actors that are in its ring. They keep it for its duration, wherever they go.
/// </summary>
public sealed class GeneratorActorInstantAffect : GeneratorActorAffect
{
    public override void OnRangeEnter(FSMActor actor) => Give(actor, endsByItself: true);

    protected override void OnPlay()
    {
        base.OnPlay();
        battle!.RunRangeListener(this);
        DestructSelf();
    }
}

/// <summary>A generator whose effect lasts while an actor stays in the ring and the generator exists.</summary>
public sealed class GeneratorActorPersistentAffect : GeneratorActorAffect
{
    public override void OnRangeEnter(FSMActor actor) => Give(actor, endsByItself: false);

    protected override void OnPlay()
    {
        base.OnPlay();
        battle!.RegisterRangeListener(this);
    }

    protected override void OnDestructed(bool bySelf)
    {
        battle!.UnRegisterRangeListener(this);
        PutOut();
    }
}
