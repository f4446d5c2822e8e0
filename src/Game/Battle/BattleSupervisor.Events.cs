using System.Numerics;

namespace Orvo.Game;

/// <summary>
/// Whatever decides a battle happens as an event: a live one notes each, and a replay knows no others. The replay is simulated
/// all the same, and a recorded outcome takes place at the very moment at which the simulation comes to it; so it shows the
/// battle as it was, to the bit. What the simulation does not come to takes place at the end of its step.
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

    /// <summary>The first step in which record and simulation did not agree: the record is forged, or of other tables.</summary>
    public int? replayStrayedAt { get; private set; }

    public void SendEvent(int playerIndex, EventMessage msg, EventArg arg)
    {
        if (!mReplaying)
            mRecordItems.Enqueue(new EventItem(mTimer.frames, playerIndex, msg, arg));
        Invoke(playerIndex, arg);
    }

    public void Damage(Actor target, float damage) => Damage(null, target, damage);

    /// <summary>The only way to hurt or heal somebody in a battle.</summary>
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

    /// <summary>A record keeps seven digits, so the battle counts with no more.</summary>
    static float AsRecorded(float value) => value == (int)value ? value : ((JSONNode)value).Float;

    /// <summary>A point as the record keeps it: in the map's space, to a tenth. Null where that is no open ground.</summary>
    Vector3? ToMap(Vector3 point)
    {
        if (map is not { } island || !float.IsFinite(point.X + point.Y + point.Z))
            return null;
        var kept = ConvertHelper.ToVector3(ConvertHelper.ToString(island.World2Local(point)));
        return island.IsValidBuildPos(island.Local2World(kept), GridSpace.World) ? kept : null;
    }

    /// <summary>What the simulation has come to. In a replay it counts only if the record says the same next.</summary>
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

    /// <summary>Lets an event take place. False where whom it concerns is not there.</summary>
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

    /// <summary>Lets all take place that is due. Of a true record only what the player did is left here.</summary>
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
    /// The record of the battle, which takes its events with it: it is none the second time, or when nothing happened.
    /// </summary>
    public JSONNode WriteReplay() => TakeRecord()?.Invoke() ?? default;

    /// <summary>Gives what writes the events down. That takes long, but needs the battle no more: any thread may do it.</summary>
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

    /// <summary>The side of the viewer is drawn as the player's own.</summary>
    void LoadReplay(JSONNode record, long viewerUID)
    {
        var (sides, events) = ReplayRecord.Read(record, viewerUID);
        (battleType, mRandomSeed) = (record.GetEnum<OrvoC.BattleType>("BattleType"), record["RandomSeed"].Int);
        (mProcs, mReplaying, roundPointEnable) = (sides, true, false);
        mRecordItems.Clear();
        events.ForEach(mRecordItems.Enqueue);
    }
}
