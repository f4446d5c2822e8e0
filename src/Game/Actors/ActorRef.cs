using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A handle to an actor. Actors are pooled and reused, so a handle is valid for one life of its actor only.</summary>
public sealed class ActorRef(int battleID, Actor actor)
{
    /// <summary>The id by which a replay finds the actor again; 0 for actors that no event names.</summary>
    public int battleID { get; } = battleID;

    public Actor? actor { get; private set; } = actor;

    [MemberNotNullWhen(false, nameof(actor))]
    public bool isDestroyed => !actor.Exists();

    public void SetDestroyActor() => actor = null;
}

/// <summary>The owner of actors: the town or a battle.</summary>
public interface IActorCreator
{
    /// <summary>Creates and initializes an actor; null if the row describes none.</summary>
    Actor? CreateActor(bool fromPool, ActorData? data, int level, OrvoC.Team team, int group, Vector3 pos, bool enemy);

    /// <summary>Registers an actor that has begun to play, so that it gets frames and steps.</summary>
    void ActivateActor(Actor actor);

    /// <summary>Removes an ended actor from the lists after this step. The actor disposes of its own scene object.</summary>
    void DestroyActor(Actor actor);
}

/// <summary>An actor that walks or flies about the town. It is hidden while the town is hidden or its layout is edited.</summary>
public interface ITownWorker
{
    void WorkPause();

    void WorkResume();
}
