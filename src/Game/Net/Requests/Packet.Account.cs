/*
 * Declares the requests for nickname, tutorial progress, buffs, season rounds, alarm options and
 * coupons, each beside the class of its answer. A static Send fills a new request and passes the
 * callback to Post. Where a Key attribute stands on an answer's field, the key's text differs from
 * the field's name. Two answers do more than hold data: AnsTutorialInfo decides which keys it
 * carries, and AnsRedeem extracts a code from its message.
 */
namespace Orvo.Game;

public static partial class Packet
{
    public static partial class Account
    {
        [Route("acc/nick.orvo")]
        public sealed class ReqChangeNickname : PacketReqWeb<AnsChangeNickname>
        {
            public string NICK;

            public static void Send(string nickname, Action<AnsChangeNickname>? onResult) =>
                new ReqChangeNickname { NICK = nickname }.Post(onResult);
        }

        public sealed class AnsChangeNickname : PacketAnsWeb
        {
            /// <summary>
            /// May be null, so check it before showing or storing the name.
            /// </summary>
            [OrNone] public string? nick;
            public int nick_mod;
        }

        [Route("acc/update_tutorial.orvo")]
        public sealed class ReqTutorialInfo : PacketReqWeb<AnsTutorialInfo>
        {
            /// <summary>The completed steps, one bit for each; 0 if nothing is new.</summary>
            public int TUTORIAL;

            public uint VIDX, MIDX;

            /// <summary>
            /// Makes Packet.TakeAnswer clear the remembered scene while the answer is handled.
            /// isAnswerLate is then false even if the scene has changed since the request, so the
            /// answer is not treated as late.
            /// </summary>
            public override bool outlastsScene => true;

            public static void Send(int tutorial, uint vidx, uint midx, Action<AnsTutorialInfo>? onResult) =>
                new ReqTutorialInfo { TUTORIAL = tutorial, VIDX = vidx, MIDX = midx }.Post(onResult);
        }

        public sealed class AnsTutorialInfo : PacketAnsWeb
        {
            public int tutorial;

            /// <summary>The stage that belongs to the step. Only a step with a stage gets the rewards of its battle.</summary>
            [Key(PK.vil_idx)] public int vidx;

            public Money money;
            [Key(PK.village)] public WorldMapStage stage;
            public Money steal, bill;
            /// <summary>
            /// PK also has a key "rboxes", so the attribute decides that "rboxs" is meant here.
            /// </summary>
            [Key(PK.rboxs)] public Randombox[] rboxes;
            public Net.Struct.Materia ps;

            /// <summary>
            /// Without a stage, only the step, the stage's index and ps can be carried. With vidx =
            /// 0, "money" is refused; with vidx = 3, the base class alone decides. The test reads
            /// vidx itself, so that field must be set before the reward keys are asked for, and its
            /// own key must stay exempt.
            /// </summary>
            private protected override bool Carries(string key) =>
                base.Carries(key) && (vidx >= 1 || key is PK.tutorial or PK.vil_idx or PK.ps);
        }

        [Route("acc/buffs.orvo")]
        public sealed class ReqBuffInfo : PacketReqWeb<AnsBuffInfo>
        {
            public static void Send(Action<AnsBuffInfo>? onResult) => new ReqBuffInfo().Post(onResult);
        }

        public sealed class AnsBuffInfo : PacketAnsWeb
        {
            [Key(PK.a_list)] public UserAchievementInfo[] achievements;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuestInfos;
            public BuffInfo[] buffs;
        }

        [Route("acc/season_round_info.orvo")]
        public sealed class ReqSeasonRoundInfo : PacketReqWeb<AnsSeasonRoundInfo>
        {
            public static void Send(Action<AnsSeasonRoundInfo>? onResult) => new ReqSeasonRoundInfo().Post(onResult);
        }

        public sealed class AnsSeasonRoundInfo : PacketAnsWeb
        {
            [Key(PK.a_list)] public UserAchievementInfo[] achievements;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuestInfos;
            [Key(PK.seasonRoundInfo)] public SeasonRoundInfo roundInfo;
            public int tierPoint, zephCoin;
            public Net.Struct.SeasonInfo curr_season, next_season;
        }
    }

    public static class Option
    {
        [Route("acc/update_option.orvo")]
        public sealed class ReqOption : PacketReqWeb<AnsOption>
        {
            public PUSH_ALARM_TYPE PUSH_ALARM;
            public INGAME_ALARM_TYPE INGAME_ALARM;

            public static void Send(PUSH_ALARM_TYPE type, INGAME_ALARM_TYPE ingameType, Action<AnsOption>? onResult) =>
                new ReqOption { PUSH_ALARM = type, INGAME_ALARM = ingameType }.Post(onResult);
        }

        public sealed class AnsOption : PacketAnsWeb
        {
            public Net.Struct.Option option;
        }
    }

    /// <summary>Coupons.</summary>
    public static class Redeem
    {
        [Route("coupon/use_cp.orvo")]
        public sealed class ReqRedeem : PacketReqWeb<AnsRedeem>
        {
            public string CPNO;

            /// <summary>
            /// Takes the time from the caller and hands it to Post, unlike the other Send methods
            /// here.
            /// </summary>
            public static void Send(long nowTime, string cpNo, Action<AnsRedeem>? onResult) =>
                new ReqRedeem { CPNO = cpNo }.Post(nowTime, onResult);
        }

        public sealed class AnsRedeem : PacketAnsWeb
        {
            public int code;
            public string msg;

            /// <summary>
            /// The text in the last brackets of the message, such as "C1". The keys of the texts to show end with it.
            /// </summary>
            public string resultCode
            {
                get
                {
                    // A null message and one without a closing bracket both give -1, which leads
                    // to "C0" below.
                    int end = msg?.LastIndexOf(')') ?? -1;
                    // Searches backwards from the closing bracket. For "Used (C1)", end is 8 and
                    // start is 5, so the range 6..8 yields "C1". A closing bracket with no opening
                    // one before it yields an empty text, not "C0".
                    return end < 0 ? "C0" : msg!.LastIndexOf('(', end) is >= 0 and var start ? msg[(start + 1)..end] : "";
                }
            }
        }
    }
}
