/*
 * Handles what a player collects: items in the inventory, letters, the free chest, quest and
 * achievement rewards, and login bonuses. Typically a list or count is requested first, and an
 * entry is then used or taken by its number through a second request. None of the answers here
 * overrides Apply, so using the achievements, quests and stock they bring is up to the code that
 * receives them. The free chest is the exception among the requests, as it chooses its own form
 * depending on whether a ping was made.
 */
using Orvo.Runtime;

namespace Orvo.Game;

public static partial class Packet
{
    public static class Packet_ItemInventory
    {
        [Route("invn/list.orvo")]
        public sealed class ReqItemInventoryList : PacketReqWeb<AnsItemInventoryList>
        {
            public static void Send(Action<AnsItemInventoryList>? onResult) => new ReqItemInventoryList().Post(onResult);
        }

        public sealed class AnsItemInventoryList : PacketAnsWeb
        {
            [Key(PK.equipments)] public Equipment[] equipment;
        }

        [Route("invn/use_item.orvo")]
        public sealed class ReqUseItemInventory : PacketReqWeb<AnsUseItemInventory>
        {
            /// <summary>
            /// The amount to use, sent as given; Send sets no limits, so zero or too large a number
            /// goes out too.
            /// </summary>
            public int CNT;
            public uint IDX;

            public static void Send(uint idx, int cnt, Action<AnsUseItemInventory>? onResult) =>
                new ReqUseItemInventory { CNT = cnt, IDX = idx }.Post(onResult);
        }

        public sealed class AnsUseItemInventory : PacketAnsWeb
        {
            /// <summary>
            /// Uses the same key as the inventory list, so both answers can be read by the same
            /// code.
            /// </summary>
            [Key(PK.equipments)] public Equipment[] equipment;
            [Key(PK.a_list)] public UserAchievementInfo[] achievements;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuests;
            public BuffInfo[] buffs;
            /// <summary>
            /// The field says Time but the key says Date; keep the attribute when renaming, or the
            /// link to PK.barrierEndDate is lost.
            /// </summary>
            [Key(PK.barrierEndDate)] public long barrierEndTime;
        }
    }

    public static class PostBox
    {
        [Route("post/get_count.orvo")]
        public sealed class ReqPostGetCount : PacketReqWeb<AnsPostGetCount>
        {
            public static void Send(Action<AnsPostGetCount>? onResult) => new ReqPostGetCount().Post(onResult);
        }

        public sealed class AnsPostGetCount : PacketAnsWeb
        {
            /// <summary>
            /// A bare number, for callers that don't need the letters themselves; ReqPostGetList
            /// brings those.
            /// </summary>
            public int postCnt;
        }

        [Route("post/get_list.orvo")]
        public sealed class ReqPostGetList : PacketReqWeb<AnsPostGetList>
        {
            public static void Send(Action<AnsPostGetList>? onResult) => new ReqPostGetList().Post(onResult);
        }

        public sealed class AnsPostGetList : PacketAnsWeb
        {
            public UserPostInfo[] postList;
        }

        [Route("post/take.orvo")]
        public sealed class ReqPostTake : PacketReqWeb<AnsPostTake>
        {
            public long IDX;

            public static void Send(long idx, Action<AnsPostTake>? onResult) => new ReqPostTake { IDX = idx }.Post(onResult);
        }

        /// <summary>
        /// The contents of a letter, in the fields that begin with "post", and the player's stock afterwards in the others.
        /// </summary>
        public sealed class AnsPostTake : PacketAnsWeb
        {
            /// <summary>
            /// Here money is the total afterwards and postMoney the letter's share. With 100 before
            /// and 20 in the letter, money is 120; adding postMoney to it again would give 140. The
            /// materials and equipment are paired likewise.
            /// </summary>
            public Money money, postMoney;
            public UserAchievementInfo[] a_list;
            [Key(PK.psInfos)] public Net.Struct.Materia[] materia;
            [Key(PK.postPs)] public Net.Struct.Materia[] postMateria;
            [Key(PK.itemInfo)] public Equipment[] equipment;
            [Key(PK.postItemInfo)] public Equipment[] postEquipment;
        }
    }

    public static class Freechest
    {
        /// <summary>
        /// Requests the free chest. It also reports the last ping: its duration, the kind of network, the device's address, and
        /// its time.
        /// </summary>
        [Route("fc/sp_fb.orvo")]
        public sealed class ReqSpawn : PacketReqWeb<AnsSpawn>
        {
            public int LT;
            public string MT, IP;
            public long DT;

            /// <summary>
            /// Decides in ToStream which form is written. It is fixed at creation, so a ping that
            /// ends later doesn't alter a request already made.
            /// </summary>
            public bool PingChecked { get; init; }

            public static void Send(Action<AnsSpawn>? onResult)
            {
                // Read once into a local, so that the check and the four values come from the same
                // object.
                var net = Kernel.net;
                // Without a ping the request stays blank: LT and DT are 0, MT and IP null. With
                // one, PingChecked has to be set along with the values, or ToStream would leave
                // them out.
                var request = !net.pingChecked ? new ReqSpawn() : new ReqSpawn
                {
                    PingChecked = true, LT = net.pingLatency, MT = net.GetNetEnvironment(), IP = net.GetClientIP(),
                    DT = net.pingCheckTime,
                };
                request.Post(onResult);
            }

            /// <summary>
            /// Writes the full form just when there are ping results. Otherwise the blank values
            /// stay out, so that a latency of 0 isn't reported as if it had been measured.
            /// </summary>
            public override FormFields ToStream()
            {
                if (PingChecked)
                    return base.ToStream();
                var form = new FormFields();
                // Added by hand because base.ToStream is skipped on this path. A field that must
                // go out with every chest request has to be added here as well.
                form.AddField(PK.TIME, TIME);
                return form;
            }
        }

        public sealed class AnsSpawn : PacketAnsWeb
        {
            public FreechestInfo fbInfo;
        }

        [Route("fc/take_fb.orvo")]
        public sealed class ReqOpen : PacketReqWeb<AnsOpen>
        {
            public static void Send(Action<AnsOpen>? onResult) => new ReqOpen().Post(onResult);
        }

        public sealed class AnsOpen : PacketAnsWeb
        {
            public FreechestInfo fbInfo;
            public Money bill, money;
            /// <summary>
            /// The contents of the opened chest, beside fbInfo, which ReqSpawn's answer also
            /// carries.
            /// </summary>
            public Randombox rbox;
        }
    }

    public static class GuideGuestReward
    {
        [Route("achv/take_gquest_reward.orvo")]
        public sealed class ReqGuideQuestReward : PacketReqWeb<AnsGuideQuestReward>
        {
            public uint ID;

            public static void Send(uint id, Action<AnsGuideQuestReward>? onResult) =>
                new ReqGuideQuestReward { ID = id }.Post(onResult);
        }

        public sealed class AnsGuideQuestReward : PacketAnsWeb
        {
            /// <summary>
            /// The id comes back as an int while the request sends a uint, so comparing them needs
            /// care above 2147483647.
            /// </summary>
            public int id, rewardValue;
            public Money money;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuestInfos;
            public int quest_end_cnt;
        }
    }

    public static class AchievementReward
    {
        [Route("achv/take_achievement_reward.orvo")]
        public sealed class ReqAchievementReward : PacketReqWeb<AnsAchievementReward>
        {
            /// <summary>
            /// The number of a group of achievements, not of one step in it; the answer gives idx
            /// and subIdx separately.
            /// </summary>
            public uint IDX;

            public static void Send(uint groupIdx, Action<AnsAchievementReward>? onResult) =>
                new ReqAchievementReward { IDX = groupIdx }.Post(onResult);
        }

        public sealed class AnsAchievementReward : PacketAnsWeb
        {
            public int idx, subIdx, rewardValue;
            public Money money;
        }
    }

    /// <summary>The daily login rewards.</summary>
    public static class Attendance
    {
        [Route("acc/login_bonus.orvo")]
        public sealed class ReqAttendance : PacketReqWeb<AnsAttendance>
        {
            public OrvoC.ATTENDANCE_TYPE BONUS_TYPE;

            public static void Send(OrvoC.ATTENDANCE_TYPE type, Action<AnsAttendance>? onResult) =>
                new ReqAttendance { BONUS_TYPE = type }.Post(onResult);
        }

        public sealed class AnsAttendance : PacketAnsWeb
        {
            /// <summary>
            /// bonusType is a plain int, so it must be cast before it is compared with the
            /// ATTENDANCE_TYPE that was sent.
            /// </summary>
            public int bonusType, last, reward;
            public Money resource;
            public Randombox rbox;
            public Money bill, money;
        }
    }
}
