using Orvo.Game;
using static Orvo.Game.Packet.GuildWar;
using static Orvo.Game.RESULT_CODE;
using static Orvo.LocalWorld.Tests.WarWorld;
using Wire = Orvo.Game.Net.Struct;

namespace Orvo.LocalWorld.Tests;

/// <summary>Tests the attacks of a war: those of two players of one guild, and the computer's.</summary>
public sealed class WarBattleTests : IDisposable
{
    const int FogBytes = 313;

    readonly WarWorld war = new();
    readonly Caller friend;
    readonly long friendUid;

    public WarBattleTests()
    {
        (friend, friendUid) = war.AddFriend();
        ChooseLayout(war.Me);
        war.Me.Do(new ReqMatch { BIDS = war.CrewWith(war.Uid, friendUid) });
    }

    Caller Me => war.Me;

    public void Dispose() => war.Dispose();

    /// <summary>Begins a war in which no captain attacks.</summary>
    /// <returns>The uid of the strongest enemy.</returns>
    long BeginQuietWar()
    {
        war.Order("war=fight", "becalm=own", "becalm=rival");
        return war.Side(Enemies)[0].uid;
    }

    static string Fog(byte each) => Convert.ToBase64String([.. Enumerable.Repeat(each, FogBytes)]);

    static bool IsLighthouse(Wire.BuildingInfo building) => building.bidx == TestWorld.HQ;

    static bool IsMine(Wire.BuildingInfo building) => !BattleRules.Counts(DataHelper.GetBuildingData((uint)building.bidx, 1)!);

    [Fact]
    public void A_second_attacker_finds_the_ruins_and_the_fog_of_the_first_and_heals_nothing()
    {
        long enemy = BeginQuietWar();
        var first = war.Attack(enemy, IsLighthouse);
        long lighthouse = first.BIDS![0], other = war.Scout(enemy).t_bd!.First(each => !IsLighthouse(each) && !IsMine(each)).bid;
        (first.BIDS, first.HPS, first.FOG, first.STAR) = ([lighthouse, other], [0, 7], Fog(0b0111), 3);
        Me.Do(first);

        var found = war.Scout(enemy, friend);
        Assert.Equal((1, 1, Fog(0b0111)), (found.lostStar, found.destroyedBdCnt, found.fog));
        Assert.Equal([0, 7], first.BIDS.Select(uid => found.t_bd!.Single(building => building.bid == uid).hp));

        var second = war.Attack(enemy, building => building.bid != other && !IsMine(building), friend);
        second.HPS![Array.IndexOf(second.BIDS!, lighthouse)] = 5000;
        second.FOG = Fog(0b1110);
        Assert.Equal(0, friend.Do(second).victoryBonus.gold);
        var left = war.Scout(enemy);
        Assert.Equal((2, left.bdCnt - 1, Fog(0b0110)), (left.lostStar, left.destroyedBdCnt, left.fog));
        Assert.Equal(
            [(0, 1, 0, 1), (1, 1, 1, left.bdCnt - 2)],
            war.Battles(enemy).defHist.Select(each => each!.Value)
                .Select(each => (each.preStar, each.star, each.destorydBdPreCnt, each.destorydBdCnt)));
    }

    [Fact]
    public void A_start_holds_the_island_and_needs_a_fresh_look()
    {
        long enemy = BeginQuietWar();
        RESULT_CODE Start(Caller who) => who.Ask(new ReqBattleStart { UID = enemy }).result;
        Assert.Equal(GUILD_POPUP_DESC_ERROR_INVALID_GW_MATCH, Start(friend));
        war.Attack(enemy);
        Assert.Equal((war.World.Account.Nick, null), (war.Scout(enemy, friend).attackerNick, war.Scout(enemy).attackerNick));
        Assert.Equal(GUILD_POPUP_DESC_ERROR_ALREADY_ATTACKED, Start(friend));

        var report = war.Attack(enemy, IsLighthouse); // his own hold is not in his way
        war.Order("skip=10m");
        Assert.Null(war.Side(Enemies, friend)[0].attackerNick);
        Me.Do(report);
        Assert.Equal(GUILD_POPUP_DESC_ERROR_INVALID_GW_MATCH, Start(friend));
        war.Scout(enemy, friend);
        Assert.Equal(SUCCESS, Start(friend));
    }

    [Fact]
    public void Everybody_has_one_attack_on_the_war_day_against_an_enemy_who_stands()
    {
        war.Order("war=prepare");
        Assert.Equal(GUILD_POPUP_DESC_ERROR_FAIL_GWB_INACTIVE_GW, Start(Me, war.Side(Enemies)[0].uid));
        long enemy = BeginQuietWar(), next = war.Side(Enemies)[1].uid;
        var (latecomer, _) = war.AddFriend();
        Assert.Equal(-1, war.Scout(enemy, latecomer).battleCnt);
        Assert.Equal(GUILD_POPUP_DESC_ERROR_NOT_ENOUGH_ATTACKCNT, Start(latecomer, enemy));
        Assert.Equal(GUILD_POPUP_DESC_ERROR_SAME_GUILD, Start(Me, friendUid));

        var report = war.Attack(enemy, building => !IsMine(building));
        Assert.Equal(Me.Do(report).victoryBonus, Me.Do(report).victoryBonus);
        var account = war.World.Account;
        Assert.Equal(1, account.Progress(ACHIEVMENT_TYPE.CLANWAR_PARTICIPATION_COUNT, 0));
        Assert.Equal(3, account.Progress(ACHIEVMENT_TYPE.CLANWAR_GAIN_STAR, 0));
        Assert.Equal((0, GUILD_POPUP_DESC_ERROR_NOT_ENOUGH_ATTACKCNT), (war.Scout(next).battleCnt, Start(Me, next)));
        Assert.Equal(GUILD_POPUP_DESC_ERROR_ALREADY_COMPLETELY_DESTROYED, Start(friend, enemy));

        war.Order($"skip={war.Brief.nextStepDate - Me.Now - 1}");
        report = war.Attack(next, attacker: friend);
        war.Order("skip=1");
        Assert.Equal(GUILD_POPUP_DESC_ERROR_FAIL_GWB_INACTIVE_GW, friend.Ask(report).result);
        Assert.Equal(3, war.Brief.myGuildWarInfo!.Value.gwStar);

        RESULT_CODE Start(Caller who, long uid)
        {
            war.Scout(uid, who);
            return who.Ask(new ReqBattleStart { UID = uid }).result;
        }
    }

    [Fact]
    public void An_attack_counts_after_a_nights_sleep_but_never_in_a_later_war()
    {
        var first = war.Attack(BeginQuietWar(), IsLighthouse);
        var second = war.Attack(war.Side(Enemies)[1].uid, attacker: friend);
        war.Order("skip=9h");
        Me.Do(first);
        Assert.Equal(1, war.Brief.myGuildWarInfo!.Value.gwStar);
        do
        {
            war.Order("war=over");
            Me.Do(new ReqMatch { BIDS = war.CrewWith(war.Uid, friendUid) });
            BeginQuietWar();
        }
        while (war.Side(Enemies).All(enemy => enemy.uid != second.UID));
        Assert.Equal(GUILD_POPUP_DESC_ERROR_GWB_EXPIRED_BATTLE, friend.Ask(second).result);
    }

    [Fact]
    public void A_report_that_does_not_fit_the_island_changes_nothing()
    {
        var report = war.Attack(BeginQuietWar());
        string books = war.Books;
        (long[] Uids, int[] Left, string Fog)[] forged =
        [
            ([1, 2], [0], ""), ([1, 1], [0, 0], ""), ([9999], [0], ""), ([1], [-1], ""),
            ([1], [0], "no fog!"), ([1], [0], "AAAA"),
        ];
        Assert.All(forged, each =>
        {
            (report.BIDS, report.HPS, report.FOG) = each;
            Assert.Equal((GUILD_POPUP_DESC_ERROR_WRONG_DES_DB_INFO, books), (Me.Ask(report).result, war.Books));
        });
    }

    [Fact]
    public void Who_leaves_stays_in_the_line_up_and_attacks_no_more()
    {
        war.Order("war=fight", "becalm=rival");
        var report = war.Attack(war.Side(Enemies)[0].uid, attacker: friend);
        long captain = war.Side(Friends).First(member => Roster.IsComputer(member.uid)).uid;
        friend.Do(new Packet.Guild.ReqWithdraw());
        Me.Do(new Packet.Guild.ReqExileMember { UID = (int)captain });
        Assert.Equal(GUILD_POPUP_DESC_ERROR_IS_NOT_BELONG_GUILD, friend.Ask(report).result);
        war.Order("war=over");
        Assert.Equal(
            [captain, war.Uid, friendUid],
            war.Side(Friends).Where(member => member.battleCnt == 1).Select(member => member.uid).Order());
    }

    [Fact]
    public void A_players_island_is_his_war_layout_as_it_is_when_the_war_day_begins()
    {
        war.Order("war=prepare");
        long mill = war.World.Building(TestWorld.GoldMill).uid;
        var (before, after) = (war.World.Building(TestWorld.GoldMill).centerPosition, war.World.RoomFor(TestWorld.GoldMill));
        Put(after);
        Assert.Equal(after, Seen());
        BeginQuietWar();
        Put(before);
        Assert.Equal(after, Seen());

        Point2 Seen() =>
            war.Scout(war.Uid, friend).t_bd!.Where(each => each.bid == mill).Select(each => new Point2(each.x, each.y)).Single();

        void Put(Point2 place)
        {
            var places = war.World.Account.LayoutOf(2).Places;
            places[mill] = place;
            Me.Do(new Packet.MapEditor.ReqMapEdit
            {
                MAPSLOT = 2, BIDS = [.. places.Keys], X = [.. places.Values.Select(at => at.x)],
                Y = [.. places.Values.Select(at => at.y)],
            });
        }
    }

    [Fact]
    public void A_players_replay_is_kept_once_and_for_his_guild_alone()
    {
        long enemy = BeginQuietWar();
        var report = war.Attack(enemy);
        Me.Do(report);
        string key = report.BATTLE_SESSION_KEY;
        Assert.Equal((-1, null), Replay());
        Assert.Equal(ERROR, friend.Ask(new ReqReplayUpload { BATTLE_SESSION_KEY = key, RP_FILE = [9], RP_VER = 4 }).result);
        Me.Do(new ReqReplayUpload { BATTLE_SESSION_KEY = key, RP_FILE = [1, 2, 3], RP_VER = 4 });
        Me.Do(new ReqReplayUpload { BATTLE_SESSION_KEY = key, RP_FILE = [9], RP_VER = 5 });
        Assert.Equal((4, key), Replay());
        Assert.Equal([1, 2, 3], war.Download(key, friend));

        var stranger = war.World.NewCaller();
        stranger.LogIn();
        Assert.Equal("error"u8, war.Download(key, stranger).AsSpan(0, 5));

        (int, string?) Replay() =>
            war.Battles(enemy).defHist.Select(each => (each!.Value.replayVer, each.Value.replayPath)).Single();
    }

    [Fact]
    public void A_battle_that_fails_is_logged_and_does_no_damage_and_the_others_are_fought()
    {
        war.Order("war=fight", "becalm=own");
        long broken = war.World.Host.Inspect(realm =>
        {
            var stored = realm.Store.CurrentWar(realm.Store.GuildOf(war.Uid))!;
            var first = stored.TargetOf(stored.NextSailor!, 0)!;
            first.Island.Cleared = null!;
            realm.Store.Save(stored);
            return first.Uid;
        });
        war.Order("war=over");
        Assert.Contains("An attack in a guild war", Assert.Single(war.World.Log));
        war.World.Log.Clear();
        var failed = Assert.Single(war.Battles(broken).defHist)!.Value;
        Assert.Equal((0, 0, -1), (failed.star, failed.destorydBdCnt, failed.replayVer));
        Assert.Equal(4, war.Side(Enemies).Count(enemy => war.Battles(enemy.uid).attHist!.Value.replayPath is not null));
    }

    [Fact]
    public void Each_replay_of_the_computer_ends_as_it_was_booked_also_on_ruins()
    {
        war.Order("war=fight");
        var sailors = war.Side(Friends).Where(member => Roster.IsComputer(member.uid)).ToList();
        var enemies = war.Side(Enemies);
        long razed = enemies[sailors[0].batchNum - 1].uid, smoking = enemies[sailors[1].batchNum - 1].uid;
        Me.Do(war.Attack(razed));
        var report = war.Attack(smoking, building => IsLighthouse(building) || building.bid % 4 == 0, friend);
        report.FOG = Fog(0b0011);
        friend.Do(report);
        war.Order("war=over");

        var battles = enemies.Concat(war.Side(Friends)).Where(member => Roster.IsComputer(member.uid))
            .Select(member => war.Battles(member.uid).attHist!.Value).ToList();
        Assert.DoesNotContain(battles, each => each.uid == razed);
        Assert.Contains(battles, each => each.uid == smoking && each.preStar > 0);
        var files = battles.ConvertAll(each => war.Download(each.replayPath!));

        using var test = new TestBattle();
        var battle = Director.battle;
        foreach (var (booked, file) in battles.Zip(files))
        {
            test.Build(battle.BuildReplay(ReplayRecord.Unpack(file), war.Uid));
            Skirmish.Fight();
            Assert.Equal(
                (null, booked.preStar + booked.star, booked.destorydBdPreCnt + booked.destorydBdCnt),
                (battle.replayStrayedAt, battle.gainedStarPoint, battle.GetProc(1).destroyedBuildingCount));
            Assert.Equal(new Game.Version(Caller.Device.VS).replayVersion, booked.replayVer);
            battle.Release();
        }
    }
}
