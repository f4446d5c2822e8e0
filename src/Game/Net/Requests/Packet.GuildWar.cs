/*
 * Covers a guild war outside its battles: the state of the war, the entry of members, the map of
 * either side, rewards and past results. Send fills a request and posts it, and the callback gets
 * the answer class given as type argument. Answers feed later requests, as ReqTargetInfo needs the
 * session key that AnsBriefInfo and AnsMapInfo deliver in gwSessionkey. GuildWar is partial and
 * also holds the battle packets, so a new type name must be free among those too.
 */
namespace Orvo.Game;

public static partial class Packet
{
    public static partial class GuildWar
    {
        [Route("gw/gw_brief_info.orvo")]
        public sealed class ReqBriefInfo : PacketReqWeb<AnsBriefInfo>
        {
            public static void Send(Action<AnsBriefInfo>? onResult) => new ReqBriefInfo().Post(onResult);
        }

        public sealed class AnsBriefInfo : PacketAnsWeb
        {
            public GUILD_WAR_STATE_TYPE gwState;
            public string gwSessionkey;
            public long nextStepDate;
            /// <summary>
            /// The two are nullable independently: having the own guild's data does not prove that
            /// the opponent's are there.
            /// </summary>
            public GuildWarInfo? myGuildWarInfo, oppGuildWarInfo;
            public Money gwReward;
        }

        [Route("gw/match_info.orvo")]
        public sealed class ReqMatchInfo : PacketReqWeb<AnsMatchInfo>
        {
            public static void Send(Action<AnsMatchInfo>? onResult) => new ReqMatchInfo().Post(onResult);
        }

        public sealed class AnsMatchInfo : PacketAnsWeb
        {
            public GUILD_WAR_STATE_TYPE gwState;
            /// <summary>
            /// PK.m_list holds plain guild members here, and the war members come under
            /// PK.gwm_list. In AnsMapInfo the field m_list holds war members instead, so the two
            /// lists are not interchangeable.
            /// </summary>
            [Key(PK.m_list)] public GuildMemeberInfo?[] guildMemeberInfos;
            [Key(PK.gwm_list)] public GuildWarMemberInfo?[] guildWarMemberInfos;
        }

        /// <summary>Enters members for a war.</summary>
        [Route("gw/match.orvo")]
        public sealed class ReqMatch : PacketReqWeb<AnsMatch>
        {
            /// <summary>
            /// Holds the uids of members, although ReqBattleEnd uses the same name for buildings.
            /// Null is accepted and passed on as it is.
            /// </summary>
            public long[]? BIDS;

            public static void Send(long[]? memberUIDs, Action<AnsMatch>? onResult) =>
                new ReqMatch { BIDS = memberUIDs }.Post(onResult);
        }

        public sealed class AnsMatch : PacketAnsWeb
        {
            /// <summary>
            /// Derived from result and not received: SUCCESS gives REQ_MATCH, any other code gives
            /// the enum's value 0. Don't take that 0 for a state that the server has reported.
            /// </summary>
            public GUILD_WAR_STATE_TYPE gwState => result == RESULT_CODE.SUCCESS ? GUILD_WAR_STATE_TYPE.REQ_MATCH : default;
        }

        [Route("gw/cancel_match.orvo")]
        public sealed class ReqMatchCancel : PacketReqWeb<AnsMatchCancel>
        {
            public static void Send(Action<AnsMatchCancel>? onResult) => new ReqMatchCancel().Post(onResult);
        }

        public sealed class AnsMatchCancel : PacketAnsWeb
        {
            /// <summary>
            /// Works like AnsMatch.gwState, with CANCEL_MATCH on success. A failed cancellation
            /// says nothing about the present state of the war; ReqBriefInfo asks for that.
            /// </summary>
            public GUILD_WAR_STATE_TYPE gwState => result == RESULT_CODE.SUCCESS ? GUILD_WAR_STATE_TYPE.CANCEL_MATCH : default;
        }

        [Route("gw/map_info.orvo")]
        public sealed class ReqMapInfo : PacketReqWeb<AnsMapInfo>
        {
            /// <summary>The side of the war: 1 for the own guild, 0 for the other one.</summary>
            public int gt;

            public static void Send(int gt, Action<AnsMapInfo>? onResult) => new ReqMapInfo { gt = gt }.Post(onResult);
        }

        public sealed class AnsMapInfo : PacketAnsWeb
        {
            public GUILD_WAR_STATE_TYPE gwState;
            public string gwSessionkey;
            public long nextStepDate;
            public GuildWarInfo? myGuildWarInfo, oppGuildWarInfo;
            public int type;
            public GuildWarMemberInfo?[] m_list;

            /// <summary>
            /// Goes by the type in the answer, not by the gt that was requested. Type 1 gives true,
            /// in line with gt = 1 for the own guild; 0, which is also the default of an int, gives
            /// false.
            /// </summary>
            public bool mySide => type == 1;
        }

        [Route("gw/target_info.orvo")]
        public sealed class ReqTargetInfo : PacketReqWeb<AnsTargetInfo>
        {
            public string GW_SESSION_KEY;
            public long UID;

            public static void Send(string session, long playerUID, Action<AnsTargetInfo>? onResult) =>
                new ReqTargetInfo { GW_SESSION_KEY = session, UID = playerUID }.Post(onResult);
        }

        public sealed class AnsTargetInfo : PacketAnsWeb
        {
            public long uid;
            public GuildWarBattleHistoryInfo? attHist;
            public GuildWarBattleHistoryInfo?[] defHist;
        }

        [Route("gw/take_reward.orvo")]
        public sealed class ReqReward : PacketReqWeb<AnsReward>
        {
            public static void Send(Action<AnsReward>? onResult) => new ReqReward().Post(onResult);
        }

        public sealed class AnsReward : PacketAnsWeb
        {
            public Money money, bill, remainRewardBill;
        }

        [Route("gw/hist.orvo")]
        public sealed class ReqWarHistory : PacketReqWeb<AnsWarHistory>
        {
            public long GIDX;

            public static void Send(long guildUID, Action<AnsWarHistory>? onResult) =>
                new ReqWarHistory { GIDX = guildUID }.Post(onResult);
        }

        public sealed class AnsWarHistory : PacketAnsWeb
        {
            public GuildWarResultHistInfo?[] rhlist;
        }
    }
}
