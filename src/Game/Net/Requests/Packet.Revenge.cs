/*
 * Carries out battles against a chosen player, either as revenge for an earlier battle or as a
 * friendly match. Both run through match, start and end, and the end request must name the session
 * of the battle that was started. Revenge requests also carry REVENGE_BSK through all three steps,
 * to name the battle being avenged. Matches and starts go out through Post, while the ends use
 * Insist with a number of tries, delays and a notification.
 */
namespace Orvo.Game;

public static partial class Packet
{
    public static partial class InvadePVP
    {
        [Route("invpvp/revenge/match.orvo")]
        public sealed class ReqRevengeMatch : PacketReqWeb<AnsMatch>
        {
            /// <summary>
            /// The opponent's id; the start and end requests repeat it, so all three steps must be
            /// given the same player.
            /// </summary>
            public long UID;

            /// <summary>The session of the battle for which the player takes revenge.</summary>
            public string REVENGE_BSK;

            public bool DEBUG_SKIP_BARRIER;

            public static void Send(long uid, string revengeBsk, bool debugSkipBarrier, Action<AnsMatch>? onResult) =>
                new ReqRevengeMatch { UID = uid, REVENGE_BSK = revengeBsk, DEBUG_SKIP_BARRIER = debugSkipBarrier }.Post(onResult);
        }

        /// <summary>
        /// Left unsealed because ReqRevengeStartCash inherits its fields and changes only the
        /// route. The inherited money field is filled in Send along with the others.
        /// </summary>
        [Route("invpvp/revenge/start.orvo")]
        public class ReqRevengeStart : PacketMoneyInfo<AnsStart>
        {
            public long UID;
            /// <summary>
            /// DECK comes from GetDeck(null) and T_DECK from GetDeck(enemyPlayer). Both are read
            /// when Send is called, so later changes of the deck selection do not reach this
            /// request.
            /// </summary>
            public int[] DECK, T_DECK;
            public string REVENGE_BSK;
            public bool DEBUG_SKIP_BARRIER;

            public static void Send(
                Player enemyPlayer, string revengeBsk, bool debugSkipBarrier, Money money, Action<AnsStart>? onResult) =>
                new ReqRevengeStart
                {
                    UID = enemyPlayer.uid, DECK = GetDeckHelper.GetDeck(null), T_DECK = GetDeckHelper.GetDeck(enemyPlayer),
                    REVENGE_BSK = revengeBsk, DEBUG_SKIP_BARRIER = debugSkipBarrier, money = money,
                }.Post(onResult);
        }

        /// <summary>Starts a battle for revenge, with gems for the resources that are lacking.</summary>
        [Route("invpvp/revenge/start_cash.orvo")]
        public sealed class ReqRevengeStartCash : ReqRevengeStart
        {
            /// <summary>
            /// Static methods are not virtual, so the class named in the call decides the route:
            /// ReqRevengeStart.Send would still post to the ordinary one. The initializer is
            /// repeated because the object must be of this type; a field added to the base class
            /// must be set here as well.
            /// </summary>
            public static new void Send(
                Player enemyPlayer, string revengeBsk, bool debugSkipBarrier, Money money, Action<AnsStart>? onResult) =>
                new ReqRevengeStartCash
                {
                    UID = enemyPlayer.uid, DECK = GetDeckHelper.GetDeck(null), T_DECK = GetDeckHelper.GetDeck(enemyPlayer),
                    REVENGE_BSK = revengeBsk, DEBUG_SKIP_BARRIER = debugSkipBarrier, money = money,
                }.Post(onResult);
        }

        [Route("invpvp/revenge/end2.orvo")]
        public sealed class ReqRevengeEnd : PacketReqWeb<AnsEnd>
        {
            public long UID;
            /// <summary>
            /// BATTLE_SESSION_KEY is the battle just fought, REVENGE_BSK the earlier one being
            /// avenged. Both are strings and stand side by side in the parameters of Send, so
            /// swapping them would still compile.
            /// </summary>
            public string BATTLE_SESSION_KEY, REVENGE_BSK;
            public int STAR;
            [Inline] public BattleSupervisor.BattleInfo info;
            public string ACTLOG;
            public int RBT;

            /// <summary>
            /// The try count, the two times and onNotify steer Insist and are not fields of the
            /// request. The enemy is reduced to its uid.
            /// </summary>
            public static void Send(
                Player enemy, string battleSessionKey, string revengBsk, int star, BattleSupervisor.BattleInfo info,
                string actLog, int tryCount, float requestDelay, float notifyTime, int rbt, Action<bool>? onNotify,
                Action<AnsEnd>? onResult) =>
                new ReqRevengeEnd
                {
                    UID = enemy.uid, BATTLE_SESSION_KEY = battleSessionKey, STAR = star, REVENGE_BSK = revengBsk, info = info,
                    ACTLOG = actLog, RBT = rbt,
                }.Insist(tryCount, requestDelay, notifyTime, onNotify, onResult);
        }

        /// <summary>
        /// Needs only the opponent's id, since no earlier battle is involved, and shares AnsMatch
        /// with the revenge match.
        /// </summary>
        [Route("friendly_match/match.orvo")]
        public sealed class ReqFriendlyMatch : PacketReqWeb<AnsMatch>
        {
            public long UID;

            public static void Send(long uid, Action<AnsMatch>? onResult) => new ReqFriendlyMatch { UID = uid }.Post(onResult);
        }

        /// <summary>
        /// Derives from PacketReqWeb and not from PacketMoneyInfo, because a friendly battle costs
        /// nothing and no money has to be sent.
        /// </summary>
        [Route("friendly_match/start.orvo")]
        public sealed class ReqFriendlyStart : PacketReqWeb<AnsFriendlyStart>
        {
            public long UID;
            public int[] DECK;

            public static void Send(Player enemyPlayer, Action<AnsFriendlyStart>? onResult) =>
                new ReqFriendlyStart { UID = enemyPlayer.uid, DECK = GetDeckHelper.GetDeck(null) }.Post(onResult);
        }

        /// <summary>
        /// Reports the opponent, the session and the stars; the battle info and the action log of a
        /// revenge are not part of this request.
        /// </summary>
        [Route("friendly_match/end.orvo")]
        public sealed class ReqFriendlyEnd : PacketReqWeb<AnsFriendlyEnd>
        {
            public long UID;
            public string BATTLE_SESSION_KEY;
            public int STAR;

            public static void Send(
                Player enemy, string battleSessionKey, int star, int tryCount, float requestDelay, float notifyTime, int rbt,
                Action<bool>? onNotify, Action<AnsFriendlyEnd>? onResult) =>
                new ReqFriendlyEnd { UID = enemy.uid, BATTLE_SESSION_KEY = battleSessionKey, STAR = star }
                    .Insist(tryCount, requestDelay, notifyTime, onNotify, onResult);
        }

        /// <summary>
        /// The answer to the start of a friendly battle. Since that costs nothing, it contains only the key of the session.
        /// </summary>
        public sealed class AnsFriendlyStart : AnsStart
        {
            /// <summary>
            /// Narrows what AnsStart expects. For any other key the first test is false and the
            /// base is not asked; for the session key the base still has the last word. Code that
            /// receives this as an AnsStart must not count on the other inherited fields being
            /// filled.
            /// </summary>
            private protected override bool Carries(string key) => key == PK.battle_session_key && base.Carries(key);
        }

        public sealed class AnsFriendlyEnd : PacketAnsWeb;
    }
}
