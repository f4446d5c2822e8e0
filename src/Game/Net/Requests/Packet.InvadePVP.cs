namespace Orvo.Game;

public static partial class Packet
{
    /// <summary>Raids on other towns: the search for an opponent, the battle's start and its report.</summary>
    public static partial class InvadePVP
    {
        public static class GetDeckHelper
        {
            /// <summary>
            /// The id and the level of the arm in each slot of a deck, or 0 and 0 for an empty one. Null stands for the own
            /// player.
            /// </summary>
            public static int[] GetDeck(Player? player) =>
            [
                .. (player ?? Director.my!).Get_ArmsInfoFromDeckIncludeEmpty()
                    .SelectMany(arms => new[] { (int)(arms?.dataID ?? 0), arms?.level ?? 0 }),
            ];
        }

        [Route("invpvp/match.orvo")]
        public class ReqMatch : PacketMoneyInfo<AnsMatch>
        {
            /// <summary>The opponents that the player has skipped.</summary>
            public long[]? SKIP;

            public static void Send(Money money, Action<AnsMatch>? onResult) =>
                new ReqMatch { SKIP = BattleHelper.GetInvadePVPSkipUser(), money = money }.Post(onResult);
        }

        /// <summary>Searches for an opponent, with gems for the gold that is lacking.</summary>
        [Route("invpvp/match_cash.orvo")]
        public sealed class ReqMatchCash : ReqMatch
        {
            public static new void Send(Money money, Action<AnsMatch>? onResult) =>
                new ReqMatchCash { SKIP = BattleHelper.GetInvadePVPSkipUser(), money = money }.Post(onResult);
        }

        [Route("invpvp/start.orvo")]
        public class ReqStart : PacketMoneyInfo<AnsStart>
        {
            public long UID;
            public int[] DECK, T_DECK;

            public static void Send(Player enemyPlayer, Money money, Action<AnsStart>? onResult) =>
                new ReqStart
                {
                    UID = enemyPlayer.uid, DECK = GetDeckHelper.GetDeck(null), T_DECK = GetDeckHelper.GetDeck(enemyPlayer),
                    money = money,
                }.Post(onResult);
        }

        /// <summary>Starts a raid, with gems for the resources that are lacking.</summary>
        [Route("invpvp/start_cash.orvo")]
        public sealed class ReqStartCash : ReqStart
        {
            public static new void Send(Player enemyPlayer, Money money, Action<AnsStart>? onResult) =>
                new ReqStartCash
                {
                    UID = enemyPlayer.uid, DECK = GetDeckHelper.GetDeck(null), T_DECK = GetDeckHelper.GetDeck(enemyPlayer),
                    money = money,
                }.Post(onResult);

            public static void Send(long uid, int requiredCash, Action<AnsStart>? onResult) =>
                new ReqStartCash { UID = uid, CASH = requiredCash }.Post(onResult);
        }

        [Route("invpvp/end2.orvo")]
        public sealed class ReqEnd : PacketReqWeb<AnsEnd>
        {
            public long UID;
            public string BATTLE_SESSION_KEY;
            public int STAR;
            public string ACTLOG;

            /// <summary>The seconds that were left of the battle.</summary>
            public int RBT;

            [Inline] public BattleSupervisor.BattleInfo info;

            public static void Send(
                Player enemy, string battleSessionKey, int star, BattleSupervisor.BattleInfo info, string actLog, int tryCount,
                float requestDelay, float notifyTime, int rbt, Action<bool>? onNotify, Action<AnsEnd>? onResult) =>
                new ReqEnd
                {
                    UID = enemy.uid, BATTLE_SESSION_KEY = battleSessionKey, STAR = star, ACTLOG = actLog, RBT = rbt, info = info,
                }.Insist(tryCount, requestDelay, notifyTime, onNotify, onResult);
        }

        /// <summary>
        /// The opponent that a search has found, in the fields that begin with "t_". Even an opponent who cannot be attacked now
        /// is sent.
        /// </summary>
        public class AnsMatch : PacketAnsWeb
        {
            public Money bill, money;
            public long t_uid;
            public string t_nick;
            [OrNone] public Net.Struct.BuildingInfo[]? t_bd;
            [OrNone] public InvPvpArms[]? t_arms;
            public int t_lv;
            [OrNone] public uint[]? t_obs;
            public Money t_money;
            public Net.Struct.SeasonInfo curr_season;
            public SeasonTierInfo stier, t_stier;
            public string g_name;
            public uint emblemIdx;
            public long t_barrier;

            private protected override bool Carries(string key) => result is RESULT_CODE.SUCCESS
                or RESULT_CODE.TARGET_IN_BATTLE or RESULT_CODE.TARGET_IN_BARRIER or RESULT_CODE.TARGET_IN_LOGINSHIELD;

            private protected override void ReadKeys(JSONNode node)
            {
                if (node[PK.t_uid].Text.Length > 0)
                    base.ReadKeys(node);
            }
        }

        /// <summary>The answer to a battle's start. A refusal still carries the player's resources.</summary>
        public class AnsStart : PacketAnsWeb
        {
            public Money bill, money;
            public long barrier_end;
            public string battle_session_key;

            private protected override bool Carries(string key) => key == PK.money || base.Carries(key);
        }

        public sealed class AnsEnd : PacketAnsWeb
        {
            public Money steal, stealBonus, money, bill;
            [Key(PK.rboxs)] public Randombox[] rboxes;
            [Key(PK.a_list)] public UserAchievementInfo[] achievements;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuests;
            public SeasonPassInfo season_pass;
            public int[] season_missions;
            [Inline] public GuildMissionInfo? guildMission;
            [Key(PK.incr_event)] public IncrEventPointInfo?[] incrEventPointInfos;
            [Key(PK.events)] public EventInfo?[] eventInfos;
        }
    }
}
