/*
 * Takes a guild war battle from the choice of a target to its replay. ReqBattleMatch asks for the
 * target with the key of the war; ReqBattleStart then sends the own deck, and its answer brings
 * battle_session_key. ReqBattleEnd and ReqReplayUpload send that second key back, and
 * ReqReplayDownload finds a replay by it. The key of the war and the key of the battle are both
 * plain strings, so the compiler won't notice if they are swapped. No packet keeps them for the
 * next one; the caller must.
 */
namespace Orvo.Game;

public static partial class Packet
{
    public static partial class GuildWar
    {
        [Route("gwb/match.orvo")]
        public sealed class ReqBattleMatch : PacketReqWeb<AnsBattleMatch>
        {
            public string GW_SESSION_KEY;
            public long UID;

            public static void Send(string warSession, long playerUID, Action<AnsBattleMatch>? onResult) =>
                new ReqBattleMatch { GW_SESSION_KEY = warSession, UID = playerUID }.Post(onResult);
        }

        public sealed class AnsBattleMatch : PacketAnsWeb
        {
            public int battleCnt, lostStar;
            public long t_uid;
            public int t_lv;
            public string t_nick;
            /// <summary>
            /// The fields marked OrNone may be null, the buildings and obstacles among them, so
            /// check before building the target's town from them.
            /// </summary>
            [OrNone] public Net.Struct.BuildingInfo[]? t_bd;
            [OrNone] public uint[]? t_obs;
            public Money victoryBonus;
            public int destroyedBdCnt, bdCnt;
            [OrNone] public string? fog, attackerNick;
            public string g_name;
            public uint emblemIdx;
        }

        [Route("gwb/start.orvo")]
        public sealed class ReqBattleStart : PacketReqWeb<AnsBattleStart>
        {
            public long UID;
            public int[] DECK;

            /// <summary>
            /// Null makes GetDeck read the own player's deck, so Director.my must be set by then.
            /// The result is flat, with two numbers per slot: an arm with id 12 and level 3
            /// followed by an empty slot gives 12, 3, 0, 0.
            /// </summary>
            public static void Send(long playerUID, Action<AnsBattleStart>? onResult) =>
                new ReqBattleStart { UID = playerUID, DECK = InvadePVP.GetDeckHelper.GetDeck(null) }.Post(onResult);
        }

        public sealed class AnsBattleStart : PacketAnsWeb
        {
            public string battle_session_key;
            public Money victoryBonus;
        }

        [Route("gwb/end.orvo")]
        public sealed class ReqBattleEnd : PacketReqWeb<AnsBattleEnd>
        {
            public long UID;
            public string BATTLE_SESSION_KEY;
            public int STAR;
            public long[]? BIDS;
            public int[]? HPS;
            public string FOG;

            /// <summary>
            /// Null is allowed for the buildings and their HP, which are passed on unchanged, and
            /// for fogInfo, which becomes an empty string because FOG is not nullable.
            /// </summary>
            public static void Send(
                long playerUID, string battleSession, int star, long[]? buildingUIDs, int[]? buildingHPs, string? fogInfo,
                Action<AnsBattleEnd>? onResult) =>
                new ReqBattleEnd
                {
                    UID = playerUID, BATTLE_SESSION_KEY = battleSession, STAR = star, BIDS = buildingUIDs, HPS = buildingHPs,
                    FOG = fogInfo ?? "",
                }.Post(onResult);
        }

        public sealed class AnsBattleEnd : PacketAnsWeb
        {
            [Key(PK.a_list)] public UserAchievementInfo[] achievements;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuests;
            public Money victoryBonus;
        }

        [Route("gwb/upload.orvo")]
        public sealed class ReqReplayUpload : PacketReqWeb<AnsReplayUpload>
        {
            public long UID;
            public string BATTLE_SESSION_KEY;
            public byte[] RP_FILE;
            public int RP_VER;

            public static void Send(
                long targetUID, string battleSessionKey, byte[] stream, int ver, Action<AnsReplayUpload>? onResult) =>
                new ReqReplayUpload { UID = targetUID, BATTLE_SESSION_KEY = battleSessionKey, RP_FILE = stream, RP_VER = ver }
                    .Post(onResult);

            /// <summary>Parses the answer. A failure is shown only if somebody waits for the result of the upload.</summary>
            private protected override AnsReplayUpload Parse(JSONNode node) =>
                PacketAnsWeb.Parse<AnsReplayUpload>(node, tellsOfFailure: onResult is not null);
        }

        public sealed class AnsReplayUpload : PacketAnsWeb;

        /// <summary>
        /// Uses the inherited Fetch in place of Post, so the callback gets a result code and a
        /// string instead of an answer object. The string may be null; look at the code first.
        /// </summary>
        [Route("gwb/download.orvo")]
        public sealed class ReqReplayDownload : Replay.ReqFile
        {
            public static void Send(string battleSessionKey, Action<RESULT_CODE, string?>? onResult) =>
                new ReqReplayDownload { BATTLE_SESSION_KEY = battleSessionKey }.Fetch(onResult);
        }
    }
}
