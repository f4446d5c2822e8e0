/*
 * Defines the web requests with which a player applies to a guild, leaves it or manages its
 * members, together with the answers they are parsed into. A caller uses the static Send of a
 * request, which fills a new object and hands it to the inherited Post along with the callback.
 * Route gives the server path, and the type argument of PacketReqWeb decides which answer class
 * the callback receives. The requests keep no shared state, so what a caller learns from a change
 * is what that one answer holds.
 */
namespace Orvo.Game;

public static partial class Packet
{
    public static partial class Guild
    {
        [Route("guild/req_join.orvo")]
        public sealed class ReqReqJoin : PacketReqWeb<AnsReqJoin>
        {
            /// <summary>
            /// Filled from guildId here and from guildUID in ReqCancelReqJoin; both names mean the
            /// value that goes out as GIDX.
            /// </summary>
            public long GIDX;

            public static void Send(long guildId, Action<AnsReqJoin>? onResult) =>
                new ReqReqJoin { GIDX = guildId }.Post(onResult);
        }

        /// <summary>
        /// Check result before isResultType: 0 is also the default of an int, so it means a pending
        /// application only in an answer that succeeded.
        /// </summary>
        public sealed class AnsReqJoin : PacketAnsWeb
        {
            /// <summary>0 if the guild still has to approve; otherwise the player has joined.</summary>
            public int isResultType;

            /// <summary>
            /// Entries may be null, so test them one by one. The Key ties the field to PK.g_list,
            /// as it does in AnsUserJoinList.
            /// </summary>
            [Key(PK.g_list)] public SearchGuildInfo?[] searchGuildInfos;
        }

        [Route("guild/cancel_req_join.orvo")]
        public sealed class ReqCancelReqJoin : PacketReqWeb<AnsCancelReqJoin>
        {
            public long GIDX;

            public static void Send(long guildUID, Action<AnsCancelReqJoin>? onResult) =>
                new ReqCancelReqJoin { GIDX = guildUID }.Post(onResult);
        }

        public sealed class AnsCancelReqJoin : PacketAnsWeb
        {
            public uint guildIdx;
        }

        /// <summary>Requests the guilds to which the player has applied.</summary>
        [Route("guild/user_join_list.orvo")]
        public sealed class ReqUserJoinList : PacketReqWeb<AnsUserJoinList>
        {
            public static void Send(Action<AnsUserJoinList>? onResult) => new ReqUserJoinList().Post(onResult);
        }

        public sealed class AnsUserJoinList : PacketAnsWeb
        {
            [Key(PK.g_list)] public SearchGuildInfo?[] searchGuildInfos;
        }

        /// <summary>Requests the applicants of the own guild.</summary>
        [Route("guild/guild_join_list.orvo")]
        public sealed class ReqGuildJoinList : PacketReqWeb<AnsGuildJoinList>
        {
            public static void Send(Action<AnsGuildJoinList>? onResult) => new ReqGuildJoinList().Post(onResult);
        }

        public sealed class AnsGuildJoinList : PacketAnsWeb
        {
            [Key(PK.ulist)] public GuildReqJoinUserInfo?[] guildReqJoinUserInfos;
        }

        [Route("guild/decision_req_join.orvo")]
        public sealed class ReqDecisionReqJoin : PacketReqWeb<AnsDecisionReqJoin>
        {
            /// <summary>The decision: 1 accepts, 0 refuses.</summary>
            public int DC;

            public long UID;

            /// <summary>
            /// Settles one application per call. For example, Send(1, 42, callback) posts DC = 1
            /// and UID = 42, which accepts player 42; Send(0, 42, callback) refuses the same
            /// player.
            /// </summary>
            public static void Send(int decision, long uid, Action<AnsDecisionReqJoin>? onResult) =>
                new ReqDecisionReqJoin { DC = decision, UID = uid }.Post(onResult);
        }

        public sealed class AnsDecisionReqJoin : PacketAnsWeb
        {
            public int isAccept;
        }

        [Route("guild/set_grade.orvo")]
        public sealed class ReqSetGrade : PacketReqWeb<AnsSetGrade>
        {
            public long UID;

            /// <summary>The change: 1 promotes, 2 demotes, 3 hands the guild over.</summary>
            public int TYPE;

            public static void Send(long uid, int setType, Action<AnsSetGrade>? onResult) =>
                new ReqSetGrade { UID = uid, TYPE = setType }.Post(onResult);
        }

        /// <summary>
        /// Brings two grades, my_Grade and t_Grade, the latter beside t_uid. As TYPE 3 hands the
        /// guild over, a caller that refreshes only the target may be left with an outdated grade
        /// for the own player.
        /// </summary>
        public sealed class AnsSetGrade : PacketAnsWeb
        {
            public int my_Grade;
            public long t_uid;
            public int t_Grade, type;
        }

        [Route("guild/exile_member.orvo")]
        public sealed class ReqExileMember : PacketReqWeb<AnsExileMember>
        {
            public long UID;

            public static void Send(long uid, Action<AnsExileMember>? onResult) =>
                new ReqExileMember { UID = uid }.Post(onResult);
        }

        public sealed class AnsExileMember : PacketAnsWeb
        {
            public long uid;
            public string nick;
        }

        /// <summary>
        /// Carries no member id, unlike ReqExileMember with its UID, because it concerns the player
        /// who sends it.
        /// </summary>
        [Route("guild/withdraw_member.orvo")]
        public sealed class ReqWithdraw : PacketReqWeb<AnsWithdraw>
        {
            public static void Send(Action<AnsWithdraw>? onResult) => new ReqWithdraw().Post(onResult);
        }

        public sealed class AnsWithdraw : PacketAnsWeb
        {
            public string g_name;
        }

        [Route("guild/participation_gw.orvo")]
        public sealed class ReqWarParticipation : PacketReqWeb<AnsWarParticipation>
        {
            /// <summary>The participation: 1 takes part in wars, 0 does not.</summary>
            public int ptp;

            public static void Send(int participation, Action<AnsWarParticipation>? onResult) =>
                new ReqWarParticipation { ptp = participation }.Post(onResult);
        }

        public sealed class AnsWarParticipation : PacketAnsWeb
        {
            public int ptp;
        }
    }
}
