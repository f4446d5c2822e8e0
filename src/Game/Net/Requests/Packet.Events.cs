/*
 * Asks for the state of events and daily missions and claims their rewards. The three event
 * claims, for a whole event, for a section and for event boxes, all end in one AnsRewards, so a
 * handler must cope with parts that don't concern its claim. For daily missions the reward answer
 * extends the info answer, which lets the same code refresh the list after either request.
 */
namespace Orvo.Game;

public static partial class Packet
{
    public static class EventSystem
    {
        [Route("event/status.orvo")]
        public sealed class ReqStatus : PacketReqWeb<AnsStatus>
        {
            /// <summary>
            /// May be null, which is passed on as null and not turned into an empty array. The
            /// caller's array is stored without a copy, so it shouldn't be changed after Send.
            /// </summary>
            public uint[]? EIDX;

            public static void Send(uint[]? ids, Action<AnsStatus>? onResult) => new ReqStatus { EIDX = ids }.Post(onResult);
        }

        public sealed class AnsStatus : PacketAnsWeb
        {
            /// <summary>
            /// Entries can be null, so check each one before use.
            /// </summary>
            [Key(PK.events)] public EventInfo?[] eventInfos;
        }

        [Route("event/event_reward.orvo")]
        public sealed class ReqEventReward : PacketReqWeb<AnsRewards>
        {
            public uint EIDX;

            public static void Send(uint eid, Action<AnsRewards>? onResult) => new ReqEventReward { EIDX = eid }.Post(onResult);
        }

        [Route("event/section_reward.orvo")]
        public sealed class ReqSectionReward : PacketReqWeb<AnsRewards>
        {
            /// <summary>
            /// Three numbers of the same type, from the event down to the section; swapped
            /// arguments would compile without a warning.
            /// </summary>
            public uint EIDX, GIDX, SIDX;

            public static void Send(uint eid, uint gid, uint sid, Action<AnsRewards>? onResult) =>
                new ReqSectionReward { EIDX = eid, GIDX = gid, SIDX = sid }.Post(onResult);
        }

        [Route("event/open_eventbox.orvo")]
        public sealed class ReqOpenEventBox : PacketReqWeb<AnsRewards>
        {
            public uint EIDX;
            /// <summary>
            /// Lets one request open several boxes, which is why the answer holds an array of
            /// Randombox.
            /// </summary>
            public int REPEAT;

            public static void Send(uint id, int repeat, Action<AnsRewards>? onResult) =>
                new ReqOpenEventBox { EIDX = id, REPEAT = repeat }.Post(onResult);
        }

        public sealed class AnsRewards : PacketAnsWeb
        {
            /// <summary>
            /// Nullable, so a reward can arrive without a new state for its event.
            /// </summary>
            [Key(PK.pEvent)] public EventInfo? eventInfo;
            public Money bill, money;
            public Net.Struct.Materia[] ps;
            public Randombox[] rboxes;
            [Key(PK.equipments)] public Equipment[] equipments;
            [Key(PK.incr_event)] public IncrEventPointInfo?[] incrEventPointInfos;
        }
    }

    public static class DailyMission
    {
        [Route("dailymission/get_infos.orvo")]
        public sealed class ReqInfo : PacketReqWeb<AnsInfo>
        {
            public static void Send(Action<AnsInfo>? onResult) => new ReqInfo().Post(onResult);
        }

        public class AnsInfo : PacketAnsWeb
        {
            [Key(PK.a_list)] public UserAchievementInfo[] achievements;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuestInfos;
            public DailyMissionInfo[] dmInfos;
        }

        [Route("dailymission/take.orvo")]
        public sealed class ReqReward : PacketReqWeb<AnsReward>
        {
            public uint DMType;

            public static void Send(uint dmID, Action<AnsReward>? onResult) => new ReqReward { DMType = dmID }.Post(onResult);
        }

        /// <summary>
        /// Inherits the mission, achievement and quest lists and adds the reward, so a claim needs
        /// no second ReqInfo to update the display.
        /// </summary>
        public sealed class AnsReward : AnsInfo
        {
            public Money bill, money;
            [Key(PK.material)] public Net.Struct.Materia materia;
            [Key(PK.item)] public Equipment equipment;
        }
    }
}
