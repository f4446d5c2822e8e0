using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;
using static Orvo.Game.Packet.GuildWar;
using static Orvo.Game.RESULT_CODE;
using static Orvo.LocalWorld.Tests.WarWorld;

namespace Orvo.LocalWorld.Tests;

/// <summary>
/// Tests who calls a war, how it runs, and what it leaves. No test here depends on how strong arms and defences are.
/// </summary>
public sealed class WarCourseTests
{
    const string OpenGuild = "Puffins";

    [Fact]
    public void A_war_takes_its_steps_to_the_second_and_both_guilds_remember_it()
    {
        using var war = new WarWorld();
        long[] crew = war.CrewWith();
        war.Me.Do(new ReqMatch { BIDS = crew });
        Assert.Equal(crew, war.Me.Do(new ReqMatchInfo()).guildWarMemberInfos.Select(member => member!.Value.uid));
        Assert.Empty(war.Side(Friends));

        AnsBriefInfo last = null!;
        foreach (var (step, seconds) in new[] { (REQ_MATCH, 30), (PREPARATORY_GW, 86_400), (START_GW, 86_400), (END_GW, 43_200) })
        {
            var login = war.Me.LogIn();
            Assert.Equal((step, war.Me.Now + seconds), (login.gwState, login.nextStepDate));
            war.Order($"skip={seconds - 1}");
            Assert.Equal(step, (last = war.Brief).gwState);
            war.Order("skip=1");
        }
        Assert.Equal((none, 0), (war.Brief.gwState, war.Side(Enemies).Length));

        var (own, rival) = (last.myGuildWarInfo!.Value, last.oppGuildWarInfo!.Value);
        var ours = Assert.Single(war.Me.Do(new ReqWarHistory { GIDX = own.guildIdx }).rhlist)!.Value;
        var theirs = Assert.Single(war.Me.Do(new ReqWarHistory { GIDX = rival.guildIdx }).rhlist)!.Value;
        Assert.Equal((own.gwStar, own.gwDbCnt, rival.g_name), (ours.gwStar, ours.gwDbCnt, ours.oppName));
        Assert.Equal((rival.gwBdDestructionCnt, own.gwStar), (theirs.gwBdDestructionCnt, theirs.oppGwStar));
        Assert.EndsWith(ComputerCaptain.Mark, rival.g_name);
    }

    [Fact]
    public void The_rival_enters_equals_and_is_never_the_own_guild_or_the_last_one()
    {
        using var war = new WarWorld(OpenGuild, town: "Nerea");
        long last = 0;
        for (int i = 0; i < 12; i++)
        {
            war.Order("war=prepare");
            var (ours, theirs) = (war.Side(Friends), war.Side(Enemies));
            Assert.Equal(ours.OrderByDescending(member => member.hqLv), ours);
            Assert.Equal(ours.Select(member => member.hqLv), theirs.Select(member => member.hqLv));
            long rival = war.Brief.oppGuildWarInfo!.Value.guildIdx;
            Assert.DoesNotContain(rival, new[] { last, war.GuildId });
            last = rival;
            war.Order("war=fight", "becalm=own", "becalm=rival", "war=over");
        }
    }

    [Fact]
    public void A_search_can_be_called_off_until_the_rival_is_found()
    {
        using var war = new WarWorld();
        var call = new ReqMatch { BIDS = war.CrewWith() };
        Assert.Equal(GUILD_POPUP_DESC_ERROR_CANCEL_FAIL_NOT_MATCH_STATE, war.Me.Ask(new ReqMatchCancel()).result);
        war.Me.Do(call);
        war.Me.Do(new ReqMatchCancel());
        Assert.Equal(GUILD_POPUP_DESC_ERROR_ALREADY_CANCEL_GW_STATE, war.Me.Ask(new ReqMatchCancel()).result);
        Assert.Equal(GUILD_POPUP_DESC_ERROR_ALREADY_CANCEL_GW_STATE, war.Me.Ask(call).result);

        war.Order("skip=1m");
        war.Me.Do(new ReqMatch { BIDS = call.BIDS });
        war.Order("skip=30");
        Assert.Equal(GUILD_POPUP_DESC_ERROR_CANCEL_FAIL_NOT_MATCH_STATE, war.Me.Ask(new ReqMatchCancel()).result);
        Assert.Equal(GUILD_POPUP_DESC_ERROR_ALREADY_MATCH_GW_STATE, war.Me.Ask(new ReqMatchInfo()).result);
        Assert.Empty(war.Me.Do(new ReqWarHistory { GIDX = war.GuildId }).rhlist);
    }

    [Fact]
    public void A_guild_is_disbanded_in_no_step_of_a_war_but_after_it()
    {
        using var war = new WarWorld();
        war.Me.Do(new ReqMatch { BIDS = war.CrewWith() });
        war.Me.Do(new ReqMatchCancel());
        AssertRefusedIn(CANCEL_MATCH);
        AssertRefusedIn(REQ_MATCH, "war=search");
        AssertRefusedIn(PREPARATORY_GW, "war=prepare");
        AssertRefusedIn(START_GW, "war=fight", "becalm=own", "becalm=rival");
        AssertRefusedIn(END_GW, "war=over");
        war.Order("skip=12h");
        war.Me.Do(new Packet.Guild.ReqDisband());
        Assert.Equal(0, war.GuildId);

        void AssertRefusedIn(GUILD_WAR_STATE_TYPE step, params string[] orders)
        {
            war.Order(orders);
            var before = (war.Brief.gwState, war.GuildId, war.Books);
            Assert.Equal(GUILD_POPUP_DESC_ERROR_FAIL_DISBAND_ACTIVE_GW, war.Me.Ask(new Packet.Guild.ReqDisband()).result);
            Assert.Equal(before, (step, war.GuildId, war.Books));
        }
    }

    [Fact]
    public void Only_the_master_calls_a_war_once_and_with_a_full_crew_of_his_own()
    {
        using var war = new WarWorld();
        var (friend, friendUid) = war.AddFriend();
        var stranger = war.World.NewCaller();
        stranger.LogIn();
        long[] crew = war.CrewWith(friendUid);
        (Caller Who, long[] Crew, RESULT_CODE Code)[] cases =
        [
            (stranger, crew, GUILD_POPUP_DESC_ERROR_IS_NOT_BELONG_GUILD),
            (friend, crew, GUILD_POPUP_DESC_ERROR_NOT_AUTHORIZED),
            (war.Me, crew[1..], GUILD_POPUP_DESC_ERROR_WRONG_MEMBER_CNT),
            (war.Me, [.. crew[1..], crew[1]], GUILD_POPUP_DESC_ERROR_WRONG_MEMBER_CNT),
            (war.Me, [.. crew[1..], CrewCaptain.FirstUid], GUILD_POPUP_DESC_ERROR_NOT_FOUND_EXILE_MEMBER),
            (war.Me, [.. crew[1..], war.Uid], GUILD_POPUP_DESC_ERROR_INACTIVE_GUILD_MAP),
        ];
        Assert.All(cases, each =>
            Assert.Equal((each.Code, ""), (each.Who.Ask(new ReqMatch { BIDS = each.Crew }).result, war.Books)));

        war.Me.Do(new ReqMatch { BIDS = crew });
        string books = war.Books;
        Assert.Equal(GUILD_POPUP_DESC_ERROR_ALREADY_MATCH_GW_STATE, war.Me.Ask(new ReqMatch { BIDS = crew }).result);
        Assert.Equal(GUILD_POPUP_DESC_ERROR_NOT_AUTHORIZED, friend.Ask(new ReqMatchCancel()).result);
        Assert.Equal((books, none), (war.Books, stranger.Do(new ReqBriefInfo()).gwState));
    }

    [Fact]
    public void A_computer_master_calls_a_war_only_for_a_willing_player_who_is_there()
    {
        using var war = new WarWorld(OpenGuild);
        var (friend, friendUid) = war.AddFriend();
        ChooseLayout(war.Me);
        WinStage(stars: 1);
        Assert.Equal(none, war.Brief.gwState);
        friend.Do(new Packet.Guild.ReqWarParticipation { ptp = 1 });
        war.Me.Do(new Packet.Guild.ReqWarParticipation { ptp = 1 });
        Assert.Equal([friendUid], Entered());

        war.Order("skip=30d");
        Assert.Single(war.Me.Do(new ReqWarHistory { GIDX = war.GuildId }).rhlist);
        WinStage(stars: 0);
        Assert.Equal(none, war.Brief.gwState);
        WinStage(stars: 1);
        Assert.Equal([war.Uid, friendUid], Entered());

        IEnumerable<long> Entered() => war.Me.Do(new ReqMatchInfo()).guildWarMemberInfos.Select(member => member!.Value.uid)
            .Where(uid => !Roster.IsComputer(uid));

        void WinStage(int stars)
        {
            string key = war.Me.Do(new Packet.PVE.ReqStart { VIDX = 1 }).battle_session_key;
            war.Me.Do(new Packet.PVE.ReqEnd { VIDX = 1, BATTLE_SESSION_KEY = key, STAR = stars });
        }
    }

    [Fact]
    public void A_war_ends_alike_however_often_it_is_asked_for_or_the_server_restarts()
    {
        string once = Fought(war => war.Order("skip=1d"));
        Assert.Equal(once, Fought(war =>
        {
            for (int hour = 1; hour <= 24; hour++)
            {
                war.Order("skip=1h");
                if (hour % 8 == 4)
                    war.World.Restart();
                war.Side(Enemies);
            }
        }));

        static string Fought(Action<WarWorld> passTheDay)
        {
            using var war = new WarWorld();
            war.Order("war=fight");
            war.Me.Do(war.Attack(war.Side(Enemies)[0].uid, building => building.bid % 2 == 0));
            passTheDay(war);
            Assert.Equal(END_GW, war.Brief.gwState);
            return $"{war.Brief.gwReward} {war.Books}";
        }
    }

    /// <summary>The login of a player who has no part in a war leaves its battles to others, however many are due.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    public void Strangers_wait_for_no_battle_and_change_no_war_by_coming_first(int days)
    {
        Assert.Equal(AfterThePause(strangerIsFirst: false), AfterThePause(strangerIsFirst: true));

        string AfterThePause(bool strangerIsFirst)
        {
            using var war = new WarWorld(OpenGuild);
            var stranger = war.World.NewCaller();
            stranger.LogIn();
            war.Order($"as={war.World.Host.Inspect(realm => realm.Store.Load(war.Uid)!.Nick)}", "war=fight");
            war.World.Host.Order($"skip={days}d");
            if (strangerIsFirst)
            {
                string before = war.Books;
                stranger.LogIn();
                Assert.Equal(before, war.Books);
            }
            war.Me.LogIn();
            stranger.LogIn();
            var past = war.Me.Do(new ReqWarHistory { GIDX = war.GuildId }).rhlist;
            return $"{war.Brief.gwState} {war.Brief.gwReward} {Assert.Single(past)} {war.Books}";
        }
    }

    [Fact]
    public void A_served_world_fights_its_wars_while_nobody_asks_and_they_end_alike()
    {
        Assert.Equal(AfterTheDay(isServed: false), AfterTheDay(isServed: true));

        static string AfterTheDay(bool isServed)
        {
            using var war = new WarWorld(OpenGuild);
            war.Order("date=2035-01-10", "war=fight"); // ahead of the machine's clock, so that the world's time goes on from here
            if (isServed)
                war.World.Restart(new SystemClock());
            war.World.Host.Order("skip=1d");
            if (!isServed)
                war.Me.LogIn();
            SpinWait.SpinUntil(() => war.Books.Contains(nameof(END_GW)), TimeSpan.FromMinutes(1));
            return war.Books;
        }
    }

    [Theory]
    [InlineData("rival", 1, GUILD_WAR_RESULT_TYPE.win)]
    [InlineData("own", 0.3, GUILD_WAR_RESULT_TYPE.lose)]
    public void The_prize_of_each_first_star_goes_into_the_vault(string idle, double share, GUILD_WAR_RESULT_TYPE result)
    {
        using var war = new WarWorld();
        war.Order("war=fight", "becalm=own", $"becalm={idle}");
        var target = war.Side(Enemies)[^1];
        int prize = DataHelper.GetBuildingData(TestWorld.HQ, target.hqLv)!.clanBonusStorageResource[ResHelper.GOLD] / 5;
        Assert.Equal(prize, war.Me.Do(war.Attack(target.uid, building => building.bidx == TestWorld.HQ)).victoryBonus.gold);
        Assert.Equal((0, 0), (war.Scout(target.uid).victoryBonus.gold, war.Brief.gwReward.gold));

        war.Order("war=over");
        int won = (int)double.Round(prize * share);
        Assert.Equal((won, won), (war.Brief.myGuildWarInfo!.Value.victoryGold, war.Brief.gwReward.gold));
        Assert.Equal(result, war.Me.Do(new ReqWarHistory { GIDX = war.GuildId }).rhlist[0]!.Value.gwResult);
        var guild = war.World.Host.Inspect(realm => realm.Get<Guilds>().Of(war.Uid)!);
        Assert.Equal(result == GUILD_WAR_RESULT_TYPE.win ? (1, 0) : (0, 1), (guild.Wins, guild.Losses));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_changes_guilds_is_paid_for_the_old_war_unless_he_has_entered_a_new_one(bool entersAnother)
    {
        using var war = new WarWorld(OpenGuild);
        war.Order("war=fight", "becalm=own", "becalm=rival");
        war.Me.Do(war.Attack(war.Side(Enemies)[0].uid));
        int prize = war.Brief.myGuildWarInfo!.Value.victoryGold;
        war.Order("skip=1h", "guild=Lanterns");
        if (entersAnother)
            war.Me.Do(new Packet.Guild.ReqWarParticipation { ptp = 1 });
        war.Order("skip=23h");
        Assert.True(prize > 0);
        Assert.Equal(entersAnother ? 0 : prize, war.Brief.gwReward.gold);
    }

    [Fact]
    public void The_vault_and_the_stores_take_only_what_they_hold()
    {
        using var war = new WarWorld();
        Assert.Equal(GUILD_POPUP_DESC_ERROR_GW_EMPTY_REWARD, war.Me.Ask(new ReqReward()).result);
        int size = war.World.Account.HQ().data.clanBonusStorageResource[ResHelper.GOLD];
        int room = war.World.Account.Caps()[ResHelper.GOLD];
        war.Order($"vault={size - 1}", $"gold={room - 100}", "wood=0", "war=fight", "becalm=own", "becalm=rival");
        war.Me.Do(war.Attack(war.Side(Enemies)[0].uid));
        war.Order("war=over");

        var taken = war.Me.Do(new ReqReward());
        Assert.Equal((100, room, size - 100), (taken.bill.gold, taken.money.gold, taken.remainRewardBill.gold));
        Assert.Equal((size, 0), (taken.bill.wood, taken.remainRewardBill.wood));
        Assert.Equal(taken.remainRewardBill, war.Me.LogIn().gwReward);
    }

    [Fact]
    public void A_war_outlasts_its_guild_and_the_account_of_its_last_player()
    {
        using var war = new WarWorld();
        war.Order("war=prepare");
        long guild = war.GuildId;
        war.Me.Do(new Packet.Account.ReqUnreg_Account { url = Packet.Account.ReqUnreg_Account._URL2_ });
        war.Order("skip=10d");
        var other = war.World.NewCaller();
        other.LogIn();
        var past = Assert.Single(other.Do(new ReqWarHistory { GIDX = guild }).rhlist)!.Value;
        Assert.Equal((GUILD_WAR_RESULT_TYPE.lose, 0), (past.gwResult, past.gwBdDestructionCnt));
    }
}
