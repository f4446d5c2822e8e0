/*
 * Creates, tracks, steps and removes the actors of a battle. CreateActor initializes an actor and
 * puts it into mActorList, which SimulateActors steps; ActivateActor adds fighters to the narrower
 * lists by team and kind. DestroyActor takes a fighter out of those lists at once, but the actor
 * stays in mActorList until the current or next step has finished. ReleaseActors disposes of what
 * is left and resets the state.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The actors of a battle. All lists keep the order of arrival, which decides every tie.</summary>
public sealed partial class BattleSupervisor : IActorCreator
{
    public delegate void RegisterFSMActorHandler(FSMActor actor);

    readonly List<Actor> mActorList = [], mDelList = [];
    readonly List<FSMActor> mFSMActorList = [], mFSMActorList_Attack = [], mFSMActorList_Defense = [];
    readonly List<BuildingActor> mBuildings = [], mBuildings_Defense = [];
    readonly List<UnitActor> mUnits = [];
    readonly List<IDefenseNotify> mDefenses = [];
    int mBattleID;

    /// <summary>Raised when a building, a unit or an aircraft has come into play.</summary>
    public event RegisterFSMActorHandler? onRegisteredFSMActor;

    public Items<Actor> actors => new(mActorList);
    public Items<FSMActor> fsmActorList => new(mFSMActorList);
    public Items<BuildingActor> defenseTeamBuildings => new(mBuildings_Defense);

    /// <summary>
    /// The first ID is 1, which leaves 0 for actors that are not fighters.
    /// </summary>
    public int GenerateBattleID() => ++mBattleID;

    public Actor? CreateActor(bool fromPool, uint dataID, int level, OrvoC.Team team, int group, Vector3 pos, bool enemy) =>
        CreateActor(fromPool, DataHelper.GetActorData(dataID, level), level, team, group, pos, enemy);

    public Actor? CreateActor(bool fromPool, ActorData? data, int level, OrvoC.Team team, int group, Vector3 pos, bool enemy)
    {
        // Buildings other than mines are in the way; units, mines and missing data are not.
        bool isInTheWay = data is BuildingData { defenseType: not DEFENSE_TYPE.MINE };
        if (data is null || ActorFactory.Create(fromPool, data, level, pos, enemy, isInTheWay) is not { } actor)
            return null;
        if (actor is BuildingActor building)
            ActorFactory.AttachRuin(building, (BuildingData)data, enemy);
        actor.Initialize(
            OrvoC.ActorState.Battle, this, actor is FSMActor ? GenerateBattleID() : 0, data, team, group, enemy, mTimeScale);
        // Registration comes after Initialize, so that SimulateActors does not reach a
        // half-prepared actor through the list.
        RegisterActor(actor);
        return actor;
    }

    public void ActivateActor(Actor actor)
    {
        if (actor is not FSMActor fighter)
            return;
        mFSMActorList.Add(fighter);
        // A fighter of any other team has no team list and stands only in the general ones.
        ListOf(actor.team)?.Add(fighter);
        if (actor is UnitActor unit)
            mUnits.Add(unit);
        if (actor is IDefenseNotify defence)
            mDefenses.Add(defence);
        if (actor is BuildingActor building)
        {
            mBuildings.Add(building);
            if (actor.team == OrvoC.Team.Defense)
                mBuildings_Defense.Add(building);
        }
        // Raised last, so that handlers already find the fighter in every list it belongs to.
        onRegisteredFSMActor?.Invoke(fighter);
    }

    public void DestroyActor(Actor actor)
    {
        // Removal from mActorList is put off because this may run inside the loop of
        // SimulateActors. Taking B out of A, B, C while B is stepped would move C into its place,
        // and the loop would skip C.
        mDelList.Add(actor);
        if (actor is not FSMActor fighter)
            return;
        mFSMActorList.Remove(fighter);
        ListOf(actor.team)?.Remove(fighter);
        UnregisterActorRangeCollider(fighter);
        if (actor is UnitActor unit)
        {
            mUnits.Remove(unit);
            GetProc(actor.team)?.UnregisterUnit(unit);
        }
        if (actor is IDefenseNotify defence)
            mDefenses.Remove(defence);
        if (actor is BuildingActor building)
        {
            mBuildings.Remove(building);
            // No check of the team is needed, as Remove does nothing for a building that is not in
            // the list.
            mBuildings_Defense.Remove(building);
        }
    }

    void RegisterActor(Actor actor)
    {
        mActorList.Add(actor);
        if (actor is UnitActor unit)
            GetProc(actor.team)?.RegisterUnit(unit);
    }

    List<FSMActor>? ListOf(OrvoC.Team team) => team switch
    {
        OrvoC.Team.Attack => mFSMActorList_Attack,
        OrvoC.Team.Defense => mFSMActorList_Defense,
        _ => null,
    };

    /// <summary>
    /// Steps all actors. One that is created during the loop is stepped too; one that ends is removed after it.
    /// </summary>
    void SimulateActors(float dt)
    {
        // The loop goes by index and reads Count on each pass, since a foreach would throw once an
        // actor is added. An actor destroyed before its turn is still stepped in this pass.
        for (int i = 0; i < mActorList.Count; i++)
            mActorList[i].Simulate(dt);
        foreach (var actor in mDelList)
            mActorList.Remove(actor);
        mDelList.Clear();
    }

    void ReleaseActors()
    {
        (mBattleID, onRegisteredFSMActor) = (0, null);
        foreach (var actor in mActorList)
            actor.Dispose(); // nobody's handle outlasts the battle
        // The non-generic interface lets lists of different element types be cleared in one loop.
        // A new list of actors must be added here, or it would carry old actors into the next
        // battle.
        System.Collections.IList[] lists =
        [
            mActorList, mDelList, mFSMActorList, mFSMActorList_Attack, mFSMActorList_Defense, mBuildings, mBuildings_Defense,
            mUnits, mDefenses, mRangeCollisionList,
        ];
        foreach (var list in lists)
            list.Clear();
        ActorFactory.Release(despawn: false);
    }
}
