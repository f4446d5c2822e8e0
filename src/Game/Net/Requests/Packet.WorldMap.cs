/*
 * Runs battles against the stages of the sea chart, and handles the chart itself: opening areas,
 * claiming star rewards and asking for villages that have returned. A battle begins with ReqStart
 * or ReqStartCash, whose answer holds the battle session key; ReqEnd must send that key back with
 * the same stage id. Starts and chart requests go out through Post, while the end of a battle uses
 * Insist. The answers carry stage data, with which the caller can update its chart.
 */
namespace Orvo.Game;

public static partial class Packet
{
    /// <summary>Battles for the stages of the sea chart.</summary>
    public static class PVE
    {
        [Route("wm/3/att_vil.orvo")]
        public class ReqStart : PacketReqWeb<AnsStart>
        {
            public uint VIDX;

            public static void Send(uint stageID, Action<AnsStart>? onResult) => new ReqStart { VIDX = stageID }.Post(onResult);
        }

        /// <summary>Starts a battle for a stage, with gems for the resources that are lacking.</summary>
        [Route("wm/3/att_vil_cash.orvo")]
        public sealed class ReqStartCash : ReqStart
        {
            /// <summary>
            /// Hides the inherited Send so that an object of this class, with its own route, is
            /// created. Calling ReqStart.Send posts the ordinary start without gems.
            /// </summary>
            public static new void Send(uint stageID, Action<AnsStart>? onResult) =>
                new ReqStartCash { VIDX = stageID }.Post(onResult);
        }

        public sealed class AnsStart : PacketAnsWeb
        {
            public Money bill, money;
            public string battle_session_key;
            /// <summary>
            /// The key PK.village holds a single stage here and in AnsEnd, but an array in
            /// AnsOpenArea, so the type of the field must fit the request.
            /// </summary>
            [Key(PK.village)] public WorldMapStage stage;
        }

        [Route("wm/3/end_att_vil.orvo")]
        public sealed class ReqEnd : PacketReqWeb<AnsEnd>
        {
            public uint VIDX;
            public string BATTLE_SESSION_KEY;
            public int STAR;
            [Inline] public BattleSupervisor.PVEBattleInfo info;

            /// <summary>
            /// The stage, session, stars and info become fields of the request; the try count, the
            /// two times and onNotify only steer Insist.
            /// </summary>
            public static void Send(
                uint stageID, string battleSessionKey, int star, BattleSupervisor.PVEBattleInfo info, int tryCount,
                float requestDelay, float notifyTime, Action<bool>? onNotify, Action<AnsEnd>? onResult) =>
                new ReqEnd { VIDX = stageID, BATTLE_SESSION_KEY = battleSessionKey, STAR = star, info = info }
                    .Insist(tryCount, requestDelay, notifyTime, onNotify, onResult);
        }

        public sealed class AnsEnd : PacketAnsWeb
        {
            public Money money;
            [Key(PK.village)] public WorldMapStage stage;
            public Money steal, stealBonus, bill;
            [Key(PK.rboxs)] public Randombox[] rboxes;
            [Key(PK.a_list)] public UserAchievementInfo[] achievements;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuests;
            /// <summary>
            /// Can be null, unlike the fields above, so test it before use.
            /// </summary>
            [Inline] public GuildMissionInfo? guildMission;
        }
    }

    public static class WorldMap
    {
        /// <summary>Claims the reward for a number of stars.</summary>
        [Route("wm/3/quest_rw.orvo")]
        public sealed class ReqQuest : PacketReqWeb<AnsQuest>
        {
            public int QIDX;

            public static void Send(int qidx, Action<AnsQuest>? onResult) => new ReqQuest { QIDX = qidx }.Post(onResult);
        }

        public sealed class AnsQuest : PacketAnsWeb
        {
            [Key(PK.a_list)] public UserAchievementInfo[] achievements;
            public Money money, reward;
            /// <summary>
            /// The answer names the quest itself, so a handler can tell which reward was claimed
            /// without keeping the request.
            /// </summary>
            public int qidx;
        }

        /// <summary>
        /// Left unsealed for ReqOpenAreaCash, which reuses AREA and the answer and replaces only
        /// the route.
        /// </summary>
        [Route("wm/open_area.orvo")]
        public class ReqOpenArea : PacketReqWeb<AnsOpenArea>
        {
            public uint AREA;

            public static void Send(uint areaID, Action<AnsOpenArea>? onResult) =>
                new ReqOpenArea { AREA = areaID }.Post(onResult);
        }

        /// <summary>Opens an area, with gems for the resources that are lacking.</summary>
        [Route("wm/open_area_cash.orvo")]
        public sealed class ReqOpenAreaCash : ReqOpenArea
        {
            /// <summary>
            /// Repeats the initializer because the type of the object decides the route; new fields
            /// of the base must be set here too.
            /// </summary>
            public static new void Send(uint areaID, Action<AnsOpenArea>? onResult) =>
                new ReqOpenAreaCash { AREA = areaID }.Post(onResult);
        }

        public sealed class AnsOpenArea : PacketAnsWeb
        {
            public Money bill, money;
            public WorldMapArea area;
            [Key(PK.village)] public WorldMapStage[] stages;
            /// <summary>
            /// Separate from stages: these are villages that have come back, in the same form as in
            /// AnsRegen. Opening an area can thus bring both lists, and last_regen belongs to this
            /// one.
            /// </summary>
            public WorldMapStage[] regen_vil;
            public long last_regen;
        }

        /// <summary>Requests the villages that have come back.</summary>
        [Route("wm/regen.orvo")]
        public sealed class ReqRegen : PacketReqWeb<AnsRegen>
        {
            /// <summary>
            /// The request has no fields of its own. The caller's time is handed to Post, which the
            /// other requests here call without one.
            /// </summary>
            public static void Send(long nowTime, Action<AnsRegen>? onResult) => new ReqRegen().Post(nowTime, onResult);
        }

        public sealed class AnsRegen : PacketAnsWeb
        {
            public WorldMapStage[] regen_vil;
            public long last_regen;
        }
    }
}
