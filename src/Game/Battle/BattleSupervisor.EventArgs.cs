using System.Numerics;

namespace Orvo.Game;

/// <summary>
/// The events of a battle, and their form in a record. Two events are equal if a record would hold the same data for both.
/// </summary>
public sealed partial class BattleSupervisor
{
    public enum EventMessage { Arms, Skill, Damage, DropUnit, Dead, EndGame }

    /// <param name="frames">The step in which the event happened; an input has the number of the step before it.</param>
    /// <param name="playerIndex">The side that caused the event; -1 for none.</param>
    /// <param name="msg">The kind of event.</param>
    /// <param name="arg">The event's data.</param>
    public readonly record struct EventItem(int frames, int playerIndex, EventMessage msg, EventArg arg)
    {
        public static EventItem Deserialize(JSONNode node)
        {
            var msg = node.GetEnum<EventMessage>("Message");
            var arg = msg switch
            {
                EventMessage.Arms => new ArmsEventArg(),
                EventMessage.Skill => new SkillEventArg(),
                EventMessage.Damage => new DamageEventArg(),
                EventMessage.DropUnit => new DropUnitEventArg(),
                EventMessage.Dead => new DeadEventArg(),
                EventMessage.EndGame => new EndGameEventArg(),
                _ => new EventArg(),
            };
            arg.Deserialize(node["Args"]);
            return new EventItem(node["Frames"].Int, node["PlayerIndex"].Int, msg, arg);
        }

        public JSONNode Serialize() =>
            JSONNode.Object(
                ("Frames", frames), ("PlayerIndex", playerIndex), ("Message", msg.ToString()), ("Args", arg.Serialize()));

        public override string ToString() => $"Event Item : Frame[{frames}], Player[{playerIndex}] - {arg}";
    }

    public record EventArg
    {
        public override string ToString() => "[EventArg]";

        public virtual JSONNode Serialize() => JSONNode.Object();

        public virtual void Deserialize(JSONNode node) { }
    }

    /// <summary>An event with a position, in the map's space.</summary>
    public abstract record PlacedEventArg : EventArg
    {
        public int targetMapIndex;
        public Vector3 targetPos;

        public override void Deserialize(JSONNode node) =>
            (targetMapIndex, targetPos) = (node["TargetMapIndex"].Int, ConvertHelper.ToVector3(node["TargetPos"].Text));

        protected JSONNode WithPlace(params ReadOnlySpan<(string, JSONNode)> members) =>
            JSONNode.Object([.. members, ("TargetMapIndex", targetMapIndex), ("TargetPos", ConvertHelper.ToString(targetPos))]);

        protected string Describe(string what) =>
            $"[{what}, TargetMap:{targetMapIndex}, TargetPos:{ConvertHelper.ToString(targetPos)}]";
    }

    public sealed record ArmsEventArg : PlacedEventArg
    {
        public uint armsID;

        public override string ToString() => Describe($"Arms - ArmsID:{armsID}");

        public override JSONNode Serialize() => WithPlace(("ArmsID", armsID));

        public override void Deserialize(JSONNode node)
        {
            base.Deserialize(node);
            armsID = node["ArmsID"].UInt;
        }
    }

    public sealed record SkillEventArg : PlacedEventArg
    {
        public uint equipmentID;

        public override string ToString() => Describe($"Arms - EquipmentID:{equipmentID}");

        public override JSONNode Serialize() => WithPlace(("EquipmentID", equipmentID));

        public override void Deserialize(JSONNode node)
        {
            base.Deserialize(node);
            equipmentID = node["EquipmentID"].UInt;
        }
    }

    public sealed record DropUnitEventArg : PlacedEventArg
    {
        public uint unitID;
        public int unitLv, group;

        public override string ToString() => Describe($"DropUnit - ArmsID:{unitID}");

        public override JSONNode Serialize() => WithPlace(("UnitID", unitID), ("UnitLv", unitLv), ("Group", group));

        public override void Deserialize(JSONNode node)
        {
            base.Deserialize(node);
            (unitID, unitLv, group) = (node["UnitID"].UInt, node["UnitLv"].Int, node["Group"].Int);
        }
    }

    /// <summary>An event that concerns an actor. The record stores only the actor's id.</summary>
    public abstract record ActorEventArg : EventArg
    {
        public Actor? target;
        public int battleID;

        public virtual bool Equals(ActorEventArg? other) => base.Equals(other) && battleID == other!.battleID;

        public override int GetHashCode() => battleID;

        public override void Deserialize(JSONNode node) => battleID = node["BattleID"].Int;
    }

    public sealed record DamageEventArg : ActorEventArg
    {
        public float damage;
        public bool bySelf;

        public override string ToString() => $"[Damage - BattleID:{battleID}, HP:{damage}]";

        public override JSONNode Serialize() => JSONNode.Object(("BattleID", battleID), ("Damage", damage), ("BySelf", bySelf));

        public override void Deserialize(JSONNode node)
        {
            base.Deserialize(node);
            (damage, bySelf) = (node["Damage"].Float, node["BySelf"].Bool);
        }
    }

    public sealed record DeadEventArg : ActorEventArg
    {
        public override string ToString() => $"[Dead - BattleID:{battleID}]";

        public override JSONNode Serialize() => JSONNode.Object(("BattleID", battleID));
    }

    public sealed record EndGameEventArg : EventArg
    {
        public OrvoC.BattleEndType type;

        /// <summary>The side that has won; 0 is the attacker.</summary>
        public int winnerIndex;

        public override string ToString() => $"[EndGame - type:{type}, WinnerIndex:{winnerIndex}]";

        public override JSONNode Serialize() => JSONNode.Object(("Type", type.ToString()), ("WinnerIndex", winnerIndex));

        public override void Deserialize(JSONNode node) =>
            (type, winnerIndex) = (node.GetEnum<OrvoC.BattleEndType>("Type"), node["WinnerIndex"].Int);
    }
}
