/*
 * Provides the packets of ranked battles, modelled on the raids of InvadePVP, and those of the
 * ranking lists. A battle runs from ReqMatch or ReqMatchCash through ReqStart or ReqStartCash to
 * ReqEnd, which needs the battle_session_key from the answer to the start. AnsMatch and AnsStart
 * derive from their namesakes in InvadePVP, so a change to how those are read also affects ranked
 * battles. Leaderboard is independent of this and sends requests without data.
 */
namespace Orvo.Game;

public static partial class Packet
{
    /// <summary>Ranked battles.</summary>
    public static class RankPVP
    {
        public static class GetDeckHelper
        {
            /// <summary>
            /// Passes the call on, so null means the own player here as well, and the pairs of id
            /// and level keep the same layout in both modes.
            /// </summary>
            public static int[] GetDeck(Player? enemyPlayer) => InvadePVP.GetDeckHelper.GetDeck(enemyPlayer);
        }

        [Route("compvp/match.orvo")]
        public class ReqMatch : PacketMoneyInfo<AnsMatch>
        {
            public long[]? SKIP;

            /// <summary>
            /// Takes its skip list from the helper that raids use too, so opponents skipped there
            /// are also left out here. Unlike the raid's Send it has no money parameter.
            /// </summary>
            public static void Send(Action<AnsMatch>? onResult) =>
                new ReqMatch { SKIP = BattleHelper.GetInvadePVPSkipUser() }.Post(onResult);
        }

        [Route("compvp/match_cash.orvo")]
        public sealed class ReqMatchCash : ReqMatch
        {
            /// <summary>
            /// Adds an overload and does not hide the inherited Send, as the parameters differ. A
            /// call with just a callback still creates a ReqMatch and goes to the route without
            /// gems.
            /// </summary>
            public static void Send(Money money, Action<AnsMatch>? onResult) =>
                new ReqMatchCash { SKIP = BattleHelper.GetInvadePVPSkipUser(), money = money }.Post(onResult);
        }

        [Route("compvp/start.orvo")]
        public class ReqStart : PacketMoneyInfo<AnsStart>
        {
            public long UID;
            public int[] DECK, T_DECK;

            public static void Send(Player enemyPlayer, Action<AnsStart>? onResult) =>
                new ReqStart
                {
                    UID = enemyPlayer.uid, DECK = GetDeckHelper.GetDeck(null), T_DECK = GetDeckHelper.GetDeck(enemyPlayer),
                }.Post(onResult);
        }

        [Route("compvp/start_cash.orvo")]
        public sealed class ReqStartCash : ReqStart
        {
            public static void Send(Player enemyPlayer, Money money, Action<AnsStart>? onResult) =>
                new ReqStartCash
                {
                    UID = enemyPlayer.uid, DECK = GetDeckHelper.GetDeck(null), T_DECK = GetDeckHelper.GetDeck(enemyPlayer),
                    money = money,
                }.Post(onResult);

            /// <summary>
            /// Sets only the opponent and the cost in CASH; DECK and T_DECK stay null. Use the
            /// other overload if the decks have to be sent.
            /// </summary>
            public static void Send(long uid, int requiredCash, Action<AnsStart>? onResult) =>
                new ReqStartCash { UID = uid, CASH = requiredCash }.Post(onResult);
        }

        [Route("compvp/end2.orvo")]
        public sealed class ReqEnd : PacketReqWeb<AnsEnd>
        {
            public long UID;
            public string BATTLE_SESSION_KEY;
            public int STAR, RP;
            public string ACTLOG;
            public int RBT;
            [Inline] public BattleSupervisor.BattleInfo info;

            /// <summary>
            /// Ends in Insist instead of Post, which also takes the number of tries, the delay, the
            /// notice time and a second callback, onNotify.
            /// </summary>
            public static void Send(
                Player enemy, string battleSessionKey, int star, int roundPoint, BattleSupervisor.BattleInfo info, string actLog,
                int tryCount, float requestDelay, float notifyTime, int rbt, Action<bool>? onNotify, Action<AnsEnd>? onResult) =>
                new ReqEnd
                {
                    UID = enemy.uid, BATTLE_SESSION_KEY = battleSessionKey, STAR = star, RP = roundPoint, ACTLOG = actLog,
                    RBT = rbt, info = info,
                }.Insist(tryCount, requestDelay, notifyTime, onNotify, onResult);
        }

        /// <summary>
        /// Inherits the reading rules of the raid's answer: the fields are also read for a target
        /// in battle, behind a barrier or under a login shield, and are skipped if the answer has
        /// no t_uid. Check result before attacking.
        /// </summary>
        public sealed class AnsMatch : InvadePVP.AnsMatch;

        /// <summary>
        /// Inherits that money is read even when the start is refused, so the player's resources
        /// can be brought up to date then too.
        /// </summary>
        public sealed class AnsStart : InvadePVP.AnsStart;

        public sealed class AnsEnd : PacketAnsWeb
        {
            [Key(PK.a_list)] public UserAchievementInfo[] achievements;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuests;
            public int acquireTierPoint;
            public Net.Struct.SeasonInfo curr_season;
            public SeasonTierInfo stier;
            [Key(PK.sround)] public SeasonRoundInfo roundInfo;
            public int acquireZephCoin, totalZephCoin;
            public SeasonPassInfo season_pass;
            public int[] season_missions;
            [Inline] public GuildMissionInfo? guildMission;
        }
    }

    public static class Leaderboard
    {
        [Route("lb/group.orvo")]
        public sealed class ReqInvadePVPTierRankers : PacketReqWeb<AnsInvadePVPTierRankers>
        {
            public static void Send(Action<AnsInvadePVPTierRankers>? onResult) => new ReqInvadePVPTierRankers().Post(onResult);
        }

        public sealed class AnsInvadePVPTierRankers : PacketAnsWeb
        {
            [Key(PK.lb)] public SeasonGroupRanker[] ranks;
        }

        [Route("lb/comt/top.orvo")]
        public sealed class ReqInvadePVPTopRankers : PacketReqWeb<AnsInvadePVPTopRankers>
        {
            public static void Send(Action<AnsInvadePVPTopRankers>? onResult) => new ReqInvadePVPTopRankers().Post(onResult);
        }

        public sealed class AnsInvadePVPTopRankers : PacketAnsWeb
        {
            public SeasonTopRanker[] ranks;
            public SeasonTopRanker me;
        }
    }
}
