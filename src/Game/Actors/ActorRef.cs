using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// How others hold an actor. Actors are pooled and come back as somebody else; a handle ends with its one life.
/// </summary>
public sealed class ActorRef(int battleID, Actor actor)
{
    /// <summary>By this a replay finds the actor again; 0 for those that no event names.</summary>
    public int battleID { get; } = battleID;

    public Actor? actor { get; private set; } = actor;

    [MemberNotNullWhen(false, nameof(actor))]
    public bool isDestroyed => !actor.Exists();

    public void SetDestroyActor() => actor = null;
}

/// <summary>Who owns actors: the town, or a battle.</summary>
public interface IActorCreator
{
    /// <summary>Makes and initializes one; null where the row gives none.</summary>
    Actor? CreateActor(bool fromPool, ActorData? data, int level, OrvoC.Team team, int group, Vector3 pos, bool enemy);

    /// <summary>It has begun to play, and wants frames and steps from now on.</summary>
    void ActivateActor(Actor actor);

    /// <summary>It has ended, and is to leave the lists after this step. Its object is its own affair.</summary>
    void DestroyActor(Actor actor);
}

/// <summary>Who walks or flies about the town, and is out of the way while it is hidden or laid out anew.</summary>
public interface ITownWorker
{
    void WorkPause();

    void WorkResume();
}
