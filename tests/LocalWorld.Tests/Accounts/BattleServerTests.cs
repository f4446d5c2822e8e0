using Orvo.Game;
using Orvo.Game.Net.Struct;
using static Orvo.Game.Packet.InvadePVP;
using static Orvo.Game.RESULT_CODE;
using static Orvo.Fixtures.TestWorld;
using PVE = Orvo.Game.Packet.PVE;

namespace Orvo.LocalWorld.Tests;

public sealed class BattleServerTests : IDisposable
{
    const int Hour = 3600;

    readonly TestWorld world = new("town=Dagny", "fuel=5000");

    Caller Me => world.Me;

    public void Dispose() => world.Dispose();

    PVE.ReqEnd Fight(uint stage, int stars) =>
        new() { VIDX = stage, STAR = stars, BATTLE_SESSION_KEY = Me.Do(new PVE.ReqStart { VIDX = stage }).battle_session_key };

    ReqEnd Raid(long enemy, int stars, int gold) => new()
    {
        UID = enemy, STAR = stars, info = new() { BSG = [gold], BT = 80 },
        BATTLE_SESSION_KEY = Me.Do(new ReqStart { UID = enemy }).battle_session_key,
    };

    int HeldGoods() => world.Account.Items.Values.Concat(world.Account.Materials.Values).Sum();

    BattleRecord[] History() => Me.Do(new Packet.BattleRecord.ReqBattleRecord()).bt_his;

    byte[] Download(string key, Caller? who = null)
    {
        var request = new Packet.Replay.ReqDownload { BATTLE_SESSION_KEY = key };
        return (who ?? Me).Post(request.url, (who ?? Me).FormOf(request));
    }

    [Fact]
    public void Stages_open_one_after_the_other_and_pay_less_once_they_have_three_stars()
    {
        Assert.Equal(REQ_AREA, Me.Ask(new PVE.ReqStart { VIDX = 2 }).result);
        Assert.Equal(new Money(gold: 0), Me.Do(Fight(1, 0)).steal);
        Assert.Equal(REQ_AREA, Me.Ask(new PVE.ReqStart { VIDX = 2 }).result);
        var won = Me.Do(Fight(1, 2));
        Assert.Equal((new Money(200, 200), 2, 5000 - 16), (won.steal, won.stage.star, won.money.fuel));
        int held = HeldGoods();
        var cards = Me.Do(Fight(1, 3)).rboxes;
        Assert.Equal(held + cards.Sum(card => card.item.cnt + card.materia.cnt), HeldGoods()); // none of it goes by post

        world.Host.Order("item=221");
        Me.Do(new Packet.Packet_ItemInventory.ReqUseItemInventory { IDX = Booster20, CNT = 1 });
        var again = Me.Do(Fight(1, 1));
        Assert.Equal((120, 20, 3), (again.steal.gold, again.stealBonus.gold, again.stage.star));
    }

    [Fact]
    public void A_stage_that_is_won_again_brings_no_second_chest()
    {
        int[] stars = [2, 3, 3, 1];
        Assert.Equal([false, true, false, false], stars.Select(won => Me.Do(Fight(1, won)).rboxes.Length > 0));
    }

    [Theory]
    [InlineData(0x3F, 3)]
    [InlineData(0x1FF, 0)]
    public void The_first_stage_is_given_only_with_a_lesson_that_is_new(int lessons, int stars)
    {
        world.Host.Order($"tutorial={lessons}");
        Assert.Equal(stars, Me.Do(new Packet.Account.ReqTutorialInfo { TUTORIAL = 0x7F, VIDX = 1 }).stage.star);
    }

    [Theory]
    [InlineData(0, -1, 1u)]
    [InlineData(0, 1 << 15, 0u)]
    [InlineData(0, 0x7F, 1u)]
    [InlineData(0, 0x40, 1u)]
    [InlineData(0x3F, 0xBF, 1u)]
    public void Unknown_steps_are_refused_and_no_other_step_wins_the_first_stage(int lessons, int told, uint stage)
    {
        world.Host.Order($"tutorial={lessons}");
        Assert.NotEqual(RESULT_CODE.SUCCESS, Me.Ask(new Packet.Account.ReqTutorialInfo { TUTORIAL = told, VIDX = stage }).result);
        Assert.Equal((lessons, 0), (world.Host.Look()!.Tutorial, world.Host.Look()!.Stars.Count));
    }

    [Fact]
    public void All_stages_can_be_won_and_all_their_stars_rewarded()
    {
        var quests = WorldmapQuestDataCollection.inst.FirstRows()
            .ConvertAll(quest => new Packet.WorldMap.ReqQuest { QIDX = (int)quest.id });
        Assert.All(quests, quest => Assert.Equal(ERROR, Me.Ask(quest).result));
        world.Host.Order("fuel=10000");
        for (uint stage = 1; stage <= 180; stage++)
            Me.Do(Fight(stage, 3));
        Assert.All(quests, quest => Assert.Equal((SUCCESS, ERROR), (Me.Ask(quest).result, Me.Ask(quest).result)));
    }

    [Fact]
    public void A_battle_is_booked_once_however_often_it_is_reported()
    {
        world.Host.Order("item=102:2");
        var report = Fight(1, 3);
        report.info.USEDSKILL = [Beacon];
        var first = Me.Do(report);
        string books = world.Books;
        world.Wait(90);
        world.Restart();
        Me.LogIn();
        (report.STAR, report.TIME) = (1, 0);
        var second = Me.Do(report);
        Assert.Equal((first.money, first.steal, first.rboxes.Length), (second.money, second.steal, second.rboxes.Length));
        Assert.Equal((books, 1), (world.Books, world.Account.Items[Beacon]));
    }

    [Fact]
    public void A_report_must_fit_the_battle_that_was_begun()
    {
        var (left, report) = (Fight(1, 3), Fight(1, 3));
        Assert.Equal(EXPIRED_BATTLE, Me.Ask(left).result);
        string key = report.BATTLE_SESSION_KEY;
        Assert.Equal(ERROR, Me.Ask(new PVE.ReqEnd { BATTLE_SESSION_KEY = key, VIDX = 180, STAR = 3 }).result);
        Assert.Equal(ERROR, Me.Ask(new PVE.ReqEnd { BATTLE_SESSION_KEY = key, VIDX = 1, STAR = 4 }).result);
        Assert.Equal(ERROR, Me.Ask(new ReqEnd { BATTLE_SESSION_KEY = key, UID = 1, STAR = 3 }).result);
        Assert.Equal(ERROR,
            Me.Ask(new PVE.ReqEnd { BATTLE_SESSION_KEY = key, VIDX = 1, info = new() { AIDX = [2006], AUC = [1] } }).result);
    }

    [Fact]
    public void A_battle_counts_however_late_it_is_reported_but_once()
    {
        var report = Fight(1, 3);
        world.Wait(100 * Hour); // the computer has slept over a weekend
        Assert.Equal(3, Me.Do(report).stage.star);
        world.Wait(100 * Hour);
        world.Restart(); // which forgets the answer
        Me.LogIn();
        Assert.Equal(EXPIRED_BATTLE, Me.Ask(report).result);
    }

    [Fact]
    public void A_search_costs_gold_and_never_shows_the_same_neighbour_twice_in_a_row()
    {
        List<long> passed = [];
        for (int search = 0; search < 12; search++)
        {
            var found = Me.Do(new ReqMatch { SKIP = [.. passed.TakeLast(10)] });
            Assert.Equal(UserLevelHelper.GetLevelData(11)!.searchCost, found.bill.gold);
            Assert.InRange(found.t_bd!.Single(building => building.bidx == HQ).lv, 3, 7);
            Assert.DoesNotContain(found.t_uid, passed.TakeLast(4));
            passed.Add(found.t_uid);
        }
        Assert.Equal(ERROR, Me.Ask(new ReqStart { UID = passed[^2] }).result);
        world.Host.Order("level=4");
        Assert.Equal(PLAYER_LV, Me.Ask(new ReqMatch()).result);
    }

    [Fact]
    public void A_raided_neighbour_comes_back_with_the_same_buildings_in_another_of_eight_layouts() => world.Host.Inspect(realm =>
    {
        var me = realm.Store.Load(Store.FirstUid)!;
        foreach (var neighbour in realm.Lands.Neighbours)
        {
            HashSet<string> layouts = [];
            var usual = neighbour.As(me, Calendar.Day);
            for (long raided = 1; raided <= 100; raided++)
            {
                me.Feuds[neighbour.Uid] = new Feud(raided, 0);
                var (buildings, stock, loot) = neighbour.As(me, Calendar.Day);
                Assert.Equal([.. usual.Stock, .. usual.Loot], stock.Concat(loot));
                Assert.True(TownRules.Fits(buildings.Select(building => (building.centerPosition, building.data.gridSize)),
                    realm.Lands.Home, neighbour.ClearedFor(me).ToHashSet()), neighbour.Name);
                layouts.Add(string.Join(' ', buildings.Select(building => building.centerPosition)));
            }
            Assert.Equal(Turn.Ways, layouts.Count);
        }
        return me;
    });

    [Fact]
    public void A_raid_brings_at_most_what_the_client_was_shown_and_costs_the_own_shield()
    {
        world.Host.Order("item=211");
        Me.Do(new Packet.Packet_ItemInventory.ReqUseItemInventory { IDX = Shield8h, CNT = 1 });
        var found = Me.Do(new ReqMatch());
        var buildings = found.t_bd!
            .Select(each => new OwnBuildingInfo { dataID = (uint)each.bidx, level = each.lv, harvestTime = each.harvest })
            .ToList();
        float[] rates = ResHelper.GetPillageRates(5, found.t_bd!.Single(building => building.bidx == HQ).lv);
        int shown = ResHelper.FillPillagableRes(buildings, ResHelper.Money2Res(found.t_money), rates, found.now)[0];

        var won = Me.Do(Raid(found.t_uid, 3, int.MaxValue));
        Assert.Equal((shown, (int)(shown * 0.3f), 0),
            (won.steal.gold - won.stealBonus.gold, won.stealBonus.gold, world.Account.ShieldEnd));
        Assert.Superset(new HashSet<int> { 600, 700, 1300, 1400, 1600 }, won.achievements.Select(goal => goal.idx).ToHashSet());
        Assert.Equal(("A", found.t_nick, won.steal.gold), History().Select(each => (each.att, each.t_n, each.s_g)).Single());
    }

    [Theory]
    [InlineData(4, false)]
    [InlineData(5, true)]
    public void A_raid_brings_titanium_only_to_a_lighthouse_that_can_store_it(int lighthouse, bool brings)
    {
        world.Host.Order($"lighthouse={lighthouse}");
        Me.LogIn();
        long[] passed = [];
        while (Me.Do(new ReqMatch { SKIP = passed }) is var found && found.t_money.titanium == 0)
            passed = [.. passed, found.t_uid];
        var raid = Raid(world.Account.Target, 1, 100);
        raid.info.BST = [50];
        Assert.Equal((brings, brings), (Me.Do(raid).steal.titanium > 0, History()[0].s_t > 0));
    }

    [Fact]
    public void Fuel_of_a_battle_that_was_never_reported_counts_towards_the_next_one_only()
    {
        Fight(1, 0);
        var raid = Me.Do(new ReqStart { UID = Me.Do(new ReqMatch()).t_uid });
        Assert.Equal(5000 - 8 - raid.bill.fuel, raid.money.fuel);
        Assert.Equal(raid.money.fuel, Me.Do(Fight(1, 0)).money.fuel);
        Assert.Equal(raid.money.fuel - 8, Me.Do(Fight(1, 0)).money.fuel);
    }

    [Fact]
    public void A_lost_raid_gets_its_fuel_back_once()
    {
        Me.Do(Raid(Me.Do(new ReqMatch()).t_uid, 0, 0));
        var refund = new Packet.Advertising.ReqRewards { AD_TYPE = AD_TYPE.PVP_REFUND };
        Assert.Equal((5000, ERROR), (Me.Do(refund).money.fuel, Me.Ask(refund).result));
    }

    [Fact]
    public void Replays_are_kept_for_their_player_as_long_as_the_history_keeps_them()
    {
        byte[] replay = [.. Enumerable.Range(0, 70_000).Select(i => (byte)"\r\n-x"[i % 4])];
        world.Host.Order("guild=Puffins");
        string key = Me.Do(new ReqFriendlyStart { UID = CrewCaptain.FirstUid }).battle_session_key;
        Me.Do(new ReqFriendlyEnd { UID = CrewCaptain.FirstUid, STAR = 2, BATTLE_SESSION_KEY = key });
        Assert.Equal(-1, History().Single().rep_ver);
        Me.Do(new Packet.Replay.ReqUpload { BATTLE_SESSION_KEY = key, RP_FILE = replay, RP_VER = 7 });
        Assert.Equal(("F", 7), History().Select(each => (each.att, each.rep_ver)).Single());
        Assert.Equal(replay, Download(key));

        var other = world.NewCaller();
        other.LogIn();
        Assert.Equal("error"u8, Download(key, other).AsSpan(0, 5));
        world.Wait(8 * 24 * Hour);
        Assert.DoesNotContain(key, Me.LogIn().battleRecords.Select(each => each.bsk));
        Assert.Equal("error"u8, Download(key).AsSpan(0, 5));
    }

    [Fact]
    public void Neighbours_strike_back_while_the_player_is_away_and_can_be_paid_back_once()
    {
        while (!world.Account.Feuds.Values.Any(feud => feud is { RaidedAt: > 0, StrikesAt: > 0 }))
            Me.Do(Raid(Me.Do(new ReqMatch()).t_uid, 1, 100));
        world.Wait(60);
        var before = Me.LogIn();
        Assert.Null(before.damagedBattleSession);

        world.Wait(4 * Hour);
        var after = Me.LogIn();
        var raid = after.battleRecords[0];
        Assert.Equal(("D", raid.bsk, 1), (raid.att, after.damagedBattleSession, after.defWin + after.defLose));
        Assert.Equal(after.damagedBuildingIDs!.Length, after.damagedBuildingHPs!.Length);
        Assert.InRange(before.money.gold - after.money.gold, 0, -raid.s_g);
        Assert.Equal(raid.bsk, Me.LogIn().damagedBattleSession); // the game was closed before the town was there
        Me.Do(new Packet.DailyMission.ReqInfo());
        Assert.Null(Me.LogIn().damagedBuildingIDs);

        Assert.Equal(raid.t_n, Me.Do(new ReqRevengeMatch { UID = raid.t_uid, REVENGE_BSK = raid.bsk }).t_nick);
        string key = Me.Do(new ReqStart { UID = raid.t_uid }).battle_session_key;
        Me.Do(new ReqRevengeEnd { UID = raid.t_uid, REVENGE_BSK = raid.bsk, BATTLE_SESSION_KEY = key, STAR = 3 });
        Assert.Equal(1, History()[1].rvg);
        Assert.Equal(NOT_FOUND_MATCHING, Me.Ask(new ReqRevengeMatch { UID = raid.t_uid, REVENGE_BSK = raid.bsk }).result);
    }

    [Fact]
    public void A_strong_neighbour_leaves_a_shield_and_has_one_after_the_revenge()
    {
        world.Host.Order("town=Bo", "raid=Nerea", "raid=Nerea");
        var state = Me.LogIn();
        var (raid, older) = (state.battleRecords[0], state.battleRecords[1]);
        int best = state.battleRecords.Max(each => each.star);
        Assert.Equal((Me.Now + (1 << best) * Hour, 0), (state.barrierEndTime, state.damagedBuildingHPs!.Min()));

        var plain = Raid(raid.t_uid, 1, 100);
        Assert.Equal(ERROR, Me.Ask(plain).result); // the grudge would stay, for the next raid without a search
        Me.Do(new ReqRevengeEnd
        {
            UID = raid.t_uid, REVENGE_BSK = raid.bsk, BATTLE_SESSION_KEY = plain.BATTLE_SESSION_KEY, STAR = 1,
        });
        var shielded = Me.Ask(new ReqRevengeMatch { UID = older.t_uid, REVENGE_BSK = older.bsk, DEBUG_SKIP_BARRIER = true });
        Assert.Equal((TARGET_IN_BARRIER, "Nerea (AI)", Me.Now + 300), (shielded.result, shielded.t_nick, shielded.t_barrier));
        Assert.Equal(TARGET_IN_BARRIER, Me.Ask(new ReqRevengeStart { UID = older.t_uid, DEBUG_SKIP_BARRIER = true }).result);
    }

    [Theory]
    [InlineData("Rin", true)]
    [InlineData("Yuna", false)] // her lighthouse has no room for titanium yet
    public void The_replay_of_a_raid_shows_what_was_booked(string raider, bool takesTitanium)
    {
        world.Wait(Hour);
        int[] before = world.Account.Stock;
        world.Host.Order("tier=1250", "guild=own", $"raid={raider}");
        var state = Me.LogIn();
        var raid = state.battleRecords.Single();
        Assert.InRange(before[ResHelper.GOLD] - state.money.gold, 1, -raid.s_g);
        Assert.Equal(takesTitanium, before[ResHelper.TITANIUM] > state.money.titanium);

        using var test = new TestBattle();
        test.Build(Director.battle.BuildReplay(ReplayRecord.Unpack(Download(raid.bsk)), state.account.uid));
        Skirmish.Fight();
        var town = Director.battle.GetProc(1);
        Assert.Equal((null, raid.star), (Director.battle.replayStrayedAt, Director.battle.gainedStarPoint));
        Assert.Equal([-raid.s_g, -raid.s_w, -raid.s_t], town.pillaged);
        Assert.Equal((takesTitanium, takesTitanium),
            (BattleSupervisor.HaveTitanium(Director.battle.GetProc(0), town), town.pillagable[ResHelper.TITANIUM] > 0));
        Assert.Equal(state.damagedBuildingHPs, town.buildings.Where(each => each.hp < each.maxHP).Select(each => (int)each.hp));
        Assert.Equal((false, new Game.Version(Caller.Device.VS).replayVersion), (town.enemy, raid.rep_ver));
        Assert.Equal((1250, true), (town.tierPoint, town.guildName?.StartsWith("Crew")));
    }

    [Theory]
    [InlineData("level=11", 1)]
    [InlineData("level=4", 0)]
    [InlineData("item=211:30", 0)]
    public void Now_and_then_one_comes_unprovoked_but_not_to_beginners_nor_through_a_shield(string order, int raids)
    {
        world.Host.Order(order);
        Me.Ask(new Packet.Packet_ItemInventory.ReqUseItemInventory { IDX = Shield8h, CNT = 30 });
        world.Wait(5 * 24 * Hour);
        Assert.Equal(raids, Me.LogIn().battleRecords.Length);
    }

    [Fact]
    public void A_raid_that_the_log_tells_no_more_of_costs_nothing_and_comes_in_the_next_absence()
    {
        world.Host.Order("town=Dagny");
        int gold = Me.LogIn().money.gold;
        world.Wait(12 * 24 * Hour);
        var back = Me.LogIn();
        Assert.Equal((gold, 0, null), (back.money.gold, back.defWin + back.defLose, back.damagedBattleSession));

        world.Wait(Hour);
        string key = Me.LogIn().battleRecords.Single().bsk;
        Assert.Equal(key, Me.LogIn().damagedBattleSession);
        world.Wait(12 * 24 * Hour);
        Assert.Null(Me.LogIn().damagedBuildingIDs);
    }
}
