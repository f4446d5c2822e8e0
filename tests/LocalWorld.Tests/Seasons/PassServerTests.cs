/*
 * Checks the season pass by sending requests straight to a local world, without the game's
 * windows. Orders to the host set up the account, requests go out through Me, and the results are
 * read from the answers, the stored account and the letters in its post. Rewards arrive as
 * letters, so several tests compare the post before and after a claim.
 */
using Orvo.Game;
using static Orvo.Game.Packet.SeasonMissionJump;
using static Orvo.Game.Packet.SeasonMissionReward;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld.Tests;

public sealed class PassServerTests : IDisposable
{
    readonly TestWorld world = new("town=Dagny", "fuel=5000", "gems=1000");

    Caller Me => world.Me;

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The rows lie on the edges of the missions: with the pass, 5 defences and 60 seconds left
    /// meet 3 and 4, while 4 and 59 miss both. Mission 1 needs a star but no pass, and without
    /// stars even 100 seconds do not bring mission 4. Each mission met gives 10 points, so the
    /// second row ends at 30.
    /// </summary>
    [Theory]
    [InlineData(false, 3, 9, 100, new[] { 1 })]
    [InlineData(true, 3, 5, 60, new[] { 1, 3, 4 })]
    [InlineData(true, 1, 4, 59, new[] { 1 })]
    [InlineData(true, 0, 5, 100, new[] { 3 })]
    public void A_battle_earns_the_missions_that_it_meets(bool hasPass, int stars, int defences, int secondsLeft, int[] met)
    {
        if (hasPass)
            world.Host.Order("pass");
        var report = Me.BeginRanked(stars);
        (report.info, report.RBT) = (new() { DDBC = defences, BT = 170 }, secondsLeft);
        var end = Me.Do(report);
        Assert.Equal(met, end.season_missions);
        Assert.Equal(10 * met.Length, end.season_pass.point);
        Assert.Equal(10 * met.Length, world.Account.Missions!.Counts[DAILYMISSION_TYPE.SEASONSCOREAQUIRE]);
    }

    /// <summary>
    /// The three requests build on each other: the match names the raid by its record, the start
    /// hands out the session key, and the end must carry both. The end reports no stars, yet
    /// mission 2 still brings its 10 points.
    /// </summary>
    [Fact]
    public void A_revenge_counts_although_it_is_lost()
    {
        world.Host.Order("pass", "raid=Bo");
        var raid = Me.LogIn().battleRecords[0];
        Me.Do(new Packet.InvadePVP.ReqRevengeMatch { UID = raid.t_uid, REVENGE_BSK = raid.bsk });
        string key = Me.Do(new Packet.InvadePVP.ReqRevengeStart { UID = raid.t_uid }).battle_session_key;
        var end = Me.Do(
            new Packet.InvadePVP.ReqRevengeEnd { UID = raid.t_uid, REVENGE_BSK = raid.bsk, BATTLE_SESSION_KEY = key });
        Assert.Equal((2, 10), (Assert.Single(end.season_missions), end.season_pass.point));
    }

    [Fact]
    public void Only_what_is_reached_and_open_can_be_claimed_and_only_once()
    {
        world.Host.Order("passpoints=39");
        // The requests go out while the comparison reads the sequence, in this order, so the
        // second 1 meets a reward already claimed. Reward 6, refused here at 39 points without the
        // pass, is claimed at 40 with it in the test of the season's turn.
        int[] asked = [2, 6, 999, 1, 1];
        Assert.Equal(
            [ERROR, ERROR, ERROR, SUCCESS, ERROR], asked.Select(id => Me.Ask(new ReqSeasonMissionReward { IDX = id }).result));
        Assert.Equal([1], Me.LogIn().season_mission_rewards);
        Assert.Equal([2], world.Letters("POST_PASS"));
    }

    [Fact]
    public void Every_reward_of_the_table_arrives_once_and_can_be_taken_from_the_post()
    {
        world.Host.Order("pass", "passpoints=600");
        // The account is taken before the claims because its post count marks where the new
        // letters begin. The second claim must add nothing to either count.
        var (rewards, before) = (DataHelper.GetBattleMissionRewardDataList(), world.Account);
        Me.Do(new ReqSeasonMissionRewardAll());
        var again = Me.Do(new ReqSeasonMissionRewardAll());
        Assert.Equal(
            (rewards.Count, before.Post.Count + rewards.Count), (again.season_mission_rewards.Length, again.mailbox_cnt));

        // Pairs rewards and letters by position, so the letters have to arrive in the order of the
        // table. Gems have no item id and are compared with 0.
        foreach (var (reward, letter) in rewards.Zip(world.Account.Post.Skip(before.Post.Count)))
        {
            var taken = Me.Do(new Packet.PostBox.ReqPostTake { IDX = letter.Uid });
            (uint, int) got = reward.missionRewardType switch
            {
                MISSION_REWARD_TYPE.GEM => (0u, taken.postMoney.cash),
                MISSION_REWARD_TYPE.MATERIAL => (taken.postMateria[0].idx, taken.postMateria[0].cnt),
                MISSION_REWARD_TYPE.EQUIPMENT => (taken.postEquipment[0].idx, taken.postEquipment[0].cnt),
                _ => (DataHelper.GetPostItemData(letter.Item)!.itemId, letter.Count),
            };
            Assert.Equal((reward.missionRewardId, reward.missionRewardValue), got);
        }
    }

    /// <summary>
    /// A price of 0 marks a jump that is refused and leaves the points as they were. Otherwise 50
    /// gems are paid for each page: 301 points and page 3 lead to 601 for 150 gems.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 101, 50)]
    [InlineData(60, 1, 160, 50)]
    [InlineData(301, 3, 601, 150)]
    [InlineData(101, 1, 101, 0)]
    [InlineData(601, 3, 601, 0)]
    [InlineData(0, 9, 0, 0)]
    public void A_jump_leads_past_the_own_page(int points, int page, int after, int price)
    {
        world.Host.Order($"passpoints={points}");
        Assert.Equal(ERROR, Me.Ask(new ReqSeasonMissionJump { PAGE = page }).result);
        world.Host.Order("pass");
        var jump = Me.Ask(new ReqSeasonMissionJump { PAGE = page });
        // The answer bills 0 cash even when the jump is paid; the price shows only in the stock,
        // which began at 1000 gems.
        Assert.Equal((price > 0 ? SUCCESS : ERROR, 0), (jump.result, jump.bill.cash));
        Assert.Equal((after, 1000 - price), (world.Account.PassPoints, world.Account.Stock[ResHelper.CASH]));
    }

    [Fact]
    public void At_the_turn_what_was_reached_is_posted_and_the_pass_is_gone()
    {
        world.Host.Order("pass", "passpoints=40");
        Me.Do(new ReqSeasonMissionReward { IDX = 6 });
        world.WaitForNextSeason();
        var login = Me.LogIn();
        Assert.Equal((default, 0), (login.season_pass, login.season_mission_rewards.Length));
        // Reward 6 was claimed before the turn and has its letter already, so only the last three
        // are compared.
        Assert.Equal([2, 10, 15], world.Letters("POST_PASS").TakeLast(3));
    }

    [Fact]
    public void The_pass_is_not_sold_in_the_last_days_of_a_season()
    {
        uint product = ProductDataCollection.inst.FirstRows().First(row => row.itemType == ITEM_TYPE.SEASON_TICKET).id;
        RESULT_CODE Begin() => Me.Ask(new Packet.Shop.ReqPurchaseGoogleTx { IDX = product }).result;
        // Stops one step before the sale ends; the single step that follows lands exactly on the
        // limit, which is already closed.
        world.WaitUntil(world.Round.Season.Closes - (long)Constants.SEASON_PASS_END_CRITERION - 1);
        Assert.Equal(SUCCESS, Begin());
        world.Wait(1);
        Assert.Equal(ERROR, Begin());
        world.WaitForNextSeason();
        Assert.Equal(SUCCESS, Begin());
    }
}
