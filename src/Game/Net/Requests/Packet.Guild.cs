/*
 * Serves guild screens and actions: the player's own guild, creating and changing one, searching,
 * ranking, visiting, disbanding and claiming mission rewards. Requests about the player's own
 * guild carry no guild number, whereas a visit names its guild. Each Send maps its arguments onto
 * short field names and posts without a time. Guild lists share the element type SearchGuildInfo
 * and the key PK.g_list, whichever request they answer.
 */
namespace Orvo.Game;

public static partial class Packet
{
    /// <summary>
    /// Requests about guilds. In these forms GN is a name, RG a region, JT the way of joining, RT the lowest tier, EI an emblem.
    /// </summary>
    public static partial class Guild
    {
        [Route("guild/guild_info.orvo")]
        public sealed class ReqGuildInfo : PacketReqWeb<AnsGuildInfo>
        {
            public static void Send(Action<AnsGuildInfo>? onResult) => new ReqGuildInfo().Post(onResult);
        }

        public sealed class AnsGuildInfo : PacketAnsWeb
        {
            /// <summary>
            /// An int, not a bool. The guild, the members and the found guilds sit in separate
            /// fields, and guildInfo may be null, so test it before reading.
            /// </summary>
            public int isMember;
            public Net.Struct.GuildInfo? guildInfo;
            [Key(PK.m_list)] public GuildMemeberInfo?[] guildMemeberInfos;
            [Key(PK.g_list)] public SearchGuildInfo?[] searchGuildInfos;

            /// <summary>1 if the player was removed from his guild since the last request.</summary>
            [Key(PK.ge)] public int guildRetired;
        }

        [Route("guild/create.orvo")]
        public sealed class ReqCreate : PacketMoneyInfo<AnsCreate>
        {
            public string GN, INTRO;
            public int RG, JT, RT, EI;

            /// <summary>
            /// The order is region, joinType, reqTier, emblemId, all of them int. ReqSearchGuild
            /// takes the tier before the way of joining, so name the arguments when copying a call
            /// from one to the other.
            /// </summary>
            public static void Send(
                string name, string desc, int region, int joinType, int reqTier, int emblemId, Money money,
                Action<AnsCreate>? onResult) =>
                new ReqCreate { GN = name, INTRO = desc, RG = region, JT = joinType, RT = reqTier, EI = emblemId, money = money }
                    .Post(onResult);
        }

        public sealed class AnsCreate : PacketAnsWeb
        {
            public uint guildIdx;
            [Key(PK.g_name)] public string g_Name;
            public Money money, bill;
        }

        /// <summary>
        /// Sends all five settings each time, so a caller changing one must supply the present
        /// values of the others. There is no GN, so the name can't be changed this way.
        /// </summary>
        [Route("guild/set_guildinfo.orvo")]
        public sealed class ReqSetGuildInfo : PacketReqWeb<AnsSetGuildInfo>
        {
            public string INTRO;
            public int RG, JT, RT, EI;

            public static void Send(
                string desc, int region, int joinType, int reqTier, int emblemId, Action<AnsSetGuildInfo>? onResult) =>
                new ReqSetGuildInfo { INTRO = desc, RG = region, JT = joinType, RT = reqTier, EI = emblemId }.Post(onResult);
        }

        public sealed class AnsSetGuildInfo : PacketAnsWeb
        {
            public Net.Struct.GuildInfo? guildInfo;
        }

        [Route("guild/search_guild.orvo")]
        public sealed class ReqSearchGuild : PacketReqWeb<AnsSearchGuild>
        {
            public string TAG, GN;
            public int RG, RT, JT, GMC;

            /// <summary>
            /// The tier precedes the way of joining here. Reusing the order of ReqCreate with
            /// joinType 2 and reqTier 3 would send RT 2 and JT 3, and the compiler would accept it.
            /// </summary>
            public static void Send(
                string tag, string name, int region, int reqTier, int joinType, int guildMemberCount,
                Action<AnsSearchGuild>? onResult) =>
                new ReqSearchGuild { TAG = tag, GN = name, RG = region, RT = reqTier, JT = joinType, GMC = guildMemberCount }
                    .Post(onResult);
        }

        public sealed class AnsSearchGuild : PacketAnsWeb
        {
            [Key(PK.g_list)] public SearchGuildInfo?[] searchGuildInfos;
        }

        [Route("guild/top_rank_list.orvo")]
        public sealed class ReqRankGuild : PacketReqWeb<AnsRankGuild>
        {
            public static void Send(Action<AnsRankGuild>? onResult) => new ReqRankGuild().Post(onResult);
        }

        public sealed class AnsRankGuild : PacketAnsWeb
        {
            [Key(PK.g_list)] public SearchGuildInfo?[] rankGuildInfos;
            /// <summary>
            /// Kept apart from the ranking, and null is allowed, so a display must work without a
            /// row for the player's guild.
            /// </summary>
            [Key(PK.mg_info)] public SearchGuildInfo? myGuildInfo;
        }

        [Route("guild/visit_guild.orvo")]
        public sealed class ReqVisitGuild : PacketReqWeb<AnsVisitGuild>
        {
            /// <summary>
            /// A long, while guildIdx in other answers is a uint; passing one of those in widens it
            /// without loss.
            /// </summary>
            public long GIDX;

            public static void Send(long guildUID, Action<AnsVisitGuild>? onResult) =>
                new ReqVisitGuild { GIDX = guildUID }.Post(onResult);
        }

        public sealed class AnsVisitGuild : PacketAnsWeb
        {
            public Net.Struct.GuildInfo? guildInfo;
            [Key(PK.m_list)] public GuildMemeberInfo?[] guildMemeberInfos;
        }

        [Route("guild/disband.orvo")]
        public sealed class ReqDisband : PacketReqWeb<AnsDisband>
        {
            /// <summary>
            /// Takes no guild number, so a caller can't choose which guild to disband. The answer
            /// reports the number and name.
            /// </summary>
            public static void Send(Action<AnsDisband>? onResult) => new ReqDisband().Post(onResult);
        }

        public sealed class AnsDisband : PacketAnsWeb
        {
            public uint guildIdx;
            [Key(PK.g_name)] public string g_Name;
        }

        [Route("guild/reward_guild_mission.orvo")]
        public sealed class ReqGuildReward : PacketReqWeb<AnsGuildReward>
        {
            /// <summary>The kind of mission: 1 for the daily one, 2 for the weekly one.</summary>
            public int MT;

            /// <summary>The period: 1 for the previous one, 2 for the current one.</summary>
            public int DT;

            /// <summary>
            /// The step within the mission. Send(2, 1, 3) thus claims step 3 of the weekly mission
            /// for the previous period.
            /// </summary>
            public int SP;

            public static void Send(int missionType, int weekType, int step, Action<AnsGuildReward>? onResult) =>
                new ReqGuildReward { MT = missionType, DT = weekType, SP = step }.Post(onResult);
        }

        /// <summary>
        /// The reward of a guild's mission: the chest of a daily one, or the gems of a weekly one, with the player's total and
        /// the gain.
        /// </summary>
        public sealed class AnsGuildReward : PacketAnsWeb
        {
            /// <summary>
            /// Names the claim again in the terms of the request, MT, DT and SP, so a handler can
            /// tell which reward the answer belongs to.
            /// </summary>
            public int missionType, dayType, step;
            public long rewardDate;
            public Randombox rbox;
            /// <summary>
            /// The total already contains the gain: with 500 gems before and 50 won, cash is 550
            /// and takeCash 50. Store the first and show the second.
            /// </summary>
            public int cash, takeCash;
        }
    }
}
