/*
 * Reads season ranks, claims the reward of the previous season, and collects or buys progress in
 * the season pass. The season reward depends on state held elsewhere: its request takes the season
 * number from Director.ranking, so the previous rank must be known there first. The season pass
 * requests get their index or page from the caller, and their answers bring back the pass itself.
 */
namespace Orvo.Game;

public static partial class Packet
{
    public static class SeasonInfo
    {
        [Route("lb/season.orvo")]
        public sealed class ReqSeasonInfo : PacketReqWeb<AnsSeasonInfo>
        {
            public static void Send(Action<AnsSeasonInfo>? onResult) => new ReqSeasonInfo().Post(onResult);
        }

        public sealed class AnsSeasonInfo : PacketAnsWeb
        {
            /// <summary>
            /// Either rank can be null, so check each before use.
            /// </summary>
            public SeasonRankInfo? prev_season_rank, curr_season_rank;
        }
    }

    public static class SeasonReward
    {
        [Route("lb/reward.orvo")]
        public sealed class ReqSeasonReward : PacketReqWeb<AnsSeasonReward>
        {
            public int SEASON;

            /// <summary>
            /// Claims the previous season's reward. A player without a rank in it is refused without a request.
            /// </summary>
            public static void Send(Action<AnsSeasonReward>? onResult)
            {
                // The season comes from the stored rank and not from the caller: a rank with
                // season 12 posts SEASON = 12. With no rank, the callback runs before Send returns
                // and gets an answer in which only the result is set, so its money and reward must
                // not be used.
                if (Director.ranking.prevSeasonRankInfo is { } rank)
                    new ReqSeasonReward { SEASON = rank.season }.Post(onResult);
                else
                    onResult?.Invoke(new AnsSeasonReward { result = RESULT_CODE.ERROR });
            }
        }

        public sealed class AnsSeasonReward : PacketAnsWeb
        {
            public Money money, reward;
        }
    }

    /// <summary>The rewards of the season pass, which go to the post box.</summary>
    public static class SeasonMissionReward
    {
        [Route("acc/season_mission_reward.orvo")]
        public sealed class ReqSeasonMissionReward : PacketReqWeb<AnsSeasonMissionReward>
        {
            public int IDX;

            public static void Send(int id, Action<AnsSeasonMissionReward>? onResult) =>
                new ReqSeasonMissionReward { IDX = id }.Post(onResult);
        }

        /// <summary>
        /// Sends no index, unlike the single claim, but gets the same type of answer, so one
        /// handler can serve both.
        /// </summary>
        [Route("acc/season_mission_reward_all.orvo")]
        public sealed class ReqSeasonMissionRewardAll : PacketReqWeb<AnsSeasonMissionReward>
        {
            public static void Send(Action<AnsSeasonMissionReward>? onResult) => new ReqSeasonMissionRewardAll().Post(onResult);
        }

        public sealed class AnsSeasonMissionReward : PacketAnsWeb
        {
            public int[] season_mission_rewards;
            public SeasonPassInfo season_pass;
            /// <summary>
            /// The rewards go to the post box, so this answer has a mail count where others have a
            /// Money balance.
            /// </summary>
            public int mailbox_cnt;
        }
    }

    /// <summary>Buying the rest of a page of the season pass.</summary>
    public static class SeasonMissionJump
    {
        [Route("acc/season_mission_jump.orvo")]
        public sealed class ReqSeasonMissionJump : PacketReqWeb<AnsSeasonMissionJump>
        {
            /// <summary>
            /// Only the page is sent; the resulting pass and the Money values come from the answer.
            /// </summary>
            public int PAGE;

            public static void Send(int page, Action<AnsSeasonMissionJump>? onResult) =>
                new ReqSeasonMissionJump { PAGE = page }.Post(onResult);
        }

        public sealed class AnsSeasonMissionJump : PacketAnsWeb
        {
            public SeasonPassInfo season_pass;
            public Money bill, money;
        }
    }
}
