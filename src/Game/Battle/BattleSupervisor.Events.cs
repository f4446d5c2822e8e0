using System.Numerics;

namespace Orvo.Game;

/// <summary>
/// Everything that decides a battle happens as an event. A live battle records each one, and a replay applies only recorded ones.
/// A replay is still simulated, and applies a recorded outcome at the moment when the simulation reaches it, so that it matches
/// the battle bit for bit. Events that the simulation does not reach are applied at the end of their step.
/// </summary>
public sealed partial class BattleSupervisor
{
    /// <summary>Counts the steps since the battle began.</summary>
    public sealed class GameTimer
    {
        public int frames { get; private set; }
        public float gameTime { get; private set; }

        public void Update(float dt) => (frames, gameTime) = (frames + 1, gameTime + dt);
    }

    readonly Queue<EventItem> mRecordItems = [];
    GameTimer mTimer = new();
    bool mReplaying;

    public int frames => mTimer.frames;
    public bool isReplaying => mReplaying;
    public float totalReplayTime { get; private set; }
    public float remainReplayTime { get; private set; }

    /// <summary>
    /// The first step in which record and simulation did not agree. The record is then forged, or was made with other tables.
    /// </summary>
    public int? replayStrayedAt { get; private set; }

    public void SendEvent(int playerIndex, EventMessage msg, EventArg arg)
    {
        if (!mReplaying)
            mRecordItems.Enqueue(new EventItem(mTimer.frames, playerIndex, msg, arg));
        Invoke(playerIndex, arg);
    }

    public void Damage(Actor target, float damage) => Damage(null, target, damage);

    /// <summary>Damages or heals an actor. In a battle, all changes of hit points go through this method.</summary>
    public void Damage(ActorData? sourceData, Actor target, float damage)
    {
        if (!isPlaying || (damage = target.PostProcessingDamage(damage)) == 0)
            return;
        damage = AsRecorded(damage);
        int id = target.actRef.battleID;
        if (damage >= target.hp)
            SendOutcome(-1, EventMessage.Dead, new DeadEventArg { target = target, battleID = id });
        else
            SendOutcome(-1, EventMessage.Damage, new DamageEventArg { target = target, battleID = id, damage = damage });
    }

    public void DropUnit(uint unitID, int unitLv, int group, Vector3 position)
    {
        if (ToMap(position) is { } at)
        {
            SendOutcome(0, EventMessage.DropUnit, new DropUnitEventArg
            {
                unitID = unitID, unitLv = unitLv, group = group, targetMapIndex = map!.mapIndex, targetPos = at,
            });
        }
    }

    public bool InvokeActorDead(Actor? target)
    {
        target?.Destruct();
        return target is not null;
    }

    public bool InvokeActorDamageHP(Actor? target, float damage, bool bySelf)
    {
        if (target is not { isAlive: true })
            return false;
        target.SetHP(float.Clamp(target.hp - damage, 0, target.maxHP), bySelf);
        return true;
    }

    /// <summary>
    /// Rounds to the seven digits that a record stores, so that battle and replay compute with the same number.
    /// </summary>
    static float AsRecorded(float value) => value == (int)value ? value : ((JSONNode)value).Float;

    /// <summary>
    /// Converts a point to the form that the record keeps: in the map's space, rounded to a tenth. Null if it is not on open
    /// ground.
    /// </summary>
    Vector3? ToMap(Vector3 point)
    {
        if (map is not { } island || !float.IsFinite(point.X + point.Y + point.Z))
            return null;
        var kept = ConvertHelper.AsStored(island.World2Local(point));
        return island.IsValidBuildPos(island.Local2World(kept), GridSpace.World) ? kept : null;
    }

    /// <summary>Submits an outcome of the simulation. In a replay it is applied only if it is the record's next event.</summary>
    void SendOutcome(int playerIndex, EventMessage msg, EventArg arg)
    {
        if (!mReplaying)
        {
            SendEvent(playerIndex, msg, arg);
        }
        else if (mRecordItems.TryPeek(out var next) && next.frames == mTimer.frames && next.arg == arg)
        {
            mRecordItems.Dequeue();
            Invoke(playerIndex, arg);
        }
        else if (isPlaying)
        {
            replayStrayedAt ??= mTimer.frames;
        }
    }

    /// <summary>Applies an event. Returns false if the actor that it concerns does not exist.</summary>
    bool Invoke(int playerIndex, EventArg arg)
    {
        var side = mProcs.ElementAtOrDefault(playerIndex);
        switch (arg)
        {
            case DamageEventArg hit:
                return InvokeActorDamageHP(hit.target ?? GetFSMActor(hit.battleID), hit.damage, hit.bySelf);
            case DeadEventArg death:
                return InvokeActorDead(death.target ?? GetFSMActor(death.battleID));
            case ArmsEventArg use when side is not null:
                return InvokeUseArms(side, use.armsID, map!.Local2World(use.targetPos), map);
            case SkillEventArg use when side is not null:
                return InvokeUseSkill(side, use.equipmentID, map!.Local2World(use.targetPos), map);
            case DropUnitEventArg drop when side is not null:
                return InvokeDropUnit(side, drop.unitID, drop.unitLv, drop.group, map!.Local2World(drop.targetPos), map);
            case EndGameEventArg end:
                InvokeEndPlaying(end.type, end.winnerIndex);
                return true;
            default:
                return false;
        }
    }

    void InitEventClock()
    {
        (mTimer, replayStrayedAt) = (new GameTimer(), null);
        if (mReplaying)
            remainReplayTime = totalReplayTime = Runtime.Clock.Step * mRecordItems.Last().frames;
    }

    void UpdateEvent(float dt)
    {
        if (isPlaying && mReplaying)
        {
            ProceedReplay(mTimer.frames); // what was tapped before the first step
            remainReplayTime -= dt;
        }
        if (isPlaying)
            mTimer.Update(dt);
    }

    /// <summary>
    /// Applies the recorded events that are due. In a genuine record only the player's inputs are left for this method.
    /// </summary>
    void ProceedReplay(int upTo)
    {
        while (isPlaying && mRecordItems.TryPeek(out var item) && item.frames <= upTo)
        {
            mRecordItems.Dequeue();
            if (item.arg is not (ArmsEventArg or SkillEventArg or EndGameEventArg { type: OrvoC.BattleEndType.GiveUp }))
                replayStrayedAt ??= upTo;
            Invoke(item.playerIndex, item.arg);
        }
    }

    void ClearEvent()
    {
        mRecordItems.Clear();
        Array.Clear(mBattleGainResFx);
    }

    /// <summary>
    /// The battle's record as JSON. This consumes the events: the result is empty on a second call, or if nothing happened.
    /// </summary>
    public JSONNode WriteReplay() => TakeRecord()?.Invoke() ?? default;

    /// <summary>Takes the events and returns a function that serialises them. That is slow, but can run on any thread.</summary>
    Func<JSONNode>? TakeRecord()
    {
        if (mRecordItems.Count == 0)
            return null;
        var (record, items) = (WriteSetUp(), mRecordItems.ToArray());
        mRecordItems.Clear();
        return () =>
        {
            record["Events"] = JSONNode.Object(("List", JSONNode.Array(items, item => item.Serialize())));
            return record;
        };
    }

    JSONNode WriteSetUp() => JSONNode.Object(
        ("BattleType", battleType.ToString()), ("RandomSeed", mRandomSeed),
        ("Players", JSONNode.Array(mProcs, side => side.Serialize())));

    /// <summary>Loads a replay. The viewer's side is drawn as the player's own.</summary>
    void LoadReplay(JSONNode record, long viewerUID)
    {
        var (sides, events) = ReplayRecord.Read(record, viewerUID);
        (battleType, mRandomSeed) = (record.GetEnum<OrvoC.BattleType>("BattleType"), record["RandomSeed"].Int);
        (mProcs, mReplaying, roundPointEnable) = (sides, true, false);
        mRecordItems.Clear();
        events.ForEach(mRecordItems.Enqueue);
    }
}
