using static Orvo.Game.Packet;
using Accounts = Orvo.Game.Packet.Account;
using Money = Orvo.Game.Net.Struct.Money;

namespace Orvo.Game.Tests;

/// <summary>Tests what every method that sends a request puts into it: its path, and its fields in their order.</summary>
public sealed class SenderTests : IDisposable
{
    const string Paid = "GOLD=1 WOOD=2 TITANIUM=3 FUEL=4 CASH=5", Free = "GOLD=0 WOOD=0 TITANIUM=0 FUEL=0 CASH=0";
    const string Gems = "GOLD=0 WOOD=0 TITANIUM=0 FUEL=0 CASH=9";
    const string Device = "OS=2 MARKET=12", Proof = "PKU=k PLI=p BDI=b SIG=s SLT=t TSP=6";
    const string NewDevice = $"{Device} COUNTRY=US LANGUAGE=en TIMEZONE=UTC PUSH_TOKEN=push SMS_ALARM=3 PUSH_ALARM=3";
    const string Report = "BID=1 BID=2 BHPP=3 BSG=4 BSW=5 BST=6 SGM=7 SWM=8 STM=9 DBTC=10 DDBTC=11 DDBC=12 BT=13 BP=14 "
        + "AIDX=15 AUC=16 EBID=17 EBHP=18 AAD=19 EVI=20 EVP=21 USEDSKILL=22";
    const long Big = 9_007_199_254_740_993; // no floating-point number holds it

    static readonly Money money = new(1, 2, 3, 4, 5);
    static readonly Point2 place = new(3, -4);

    readonly TestGame game = new(language: "English", prepare: static () => GameContext.Of<PushMessaging>().Token = "push");
    readonly ScriptedServer server = new();

    public void Dispose()
    {
        server.Dispose();
        game.Dispose();
    }

    /// <summary>A request that is expected without TIME=7 gets the server's current second.</summary>
    [Fact]
    public void Every_request_has_its_path_and_its_fields()
    {
        GameContext.Of<ServerClock>().Zone = TimeZoneInfo.Utc;
        SamplePlayer.LogIn(hqLevel: 1);
        Director.ranking.prevSeasonRankInfo = new Net.Struct.SeasonRankInfo { season = 4 };
        (Action Send, string Line)[] all = [.. OfAccounts(), .. OfTheTown(), .. OfClaims(), .. OfBattles(), .. OfGuilds()];
        foreach (var (send, line) in all)
        {
            long now = NetTimer.Now;
            send();
            PushStream(now);
            var post = server.TakePosts().Single();
            string expected = line.Contains("TIME=7") ? line : (line + " ").Insert((line + " ").IndexOf(' '), $" TIME={now}");
            Assert.Equal(expected.Trim(), $"{post.Path[..^".orvo".Length]} {post.Form}");
        }
        Assert.Equal(
            Endpoint.All.Select(endpoint => endpoint.Path).Order(),
            all.Select(row => row.Line.Split(' ')[0] + ".orvo").Distinct().Order());
    }

    static (Action, string)[] OfAccounts()
    {
        string vs = "VS=" + Kernel.version.ToNameString(), login = $"{Device} LANGUAGE=en PUSH_TOKEN=push TIMEZONE=UTC {vs}";
        string center = $"{Proof} {Device} PUSH_TOKEN=push TIMEZONE=UTC LANGUAGE=en";
        return
        [
            (() => Accounts.ReqLogin.Send("a", null), $"acc/login_ombrel ID=a {Device} PUSH_TOKEN=push TIMEZONE=UTC {vs}"),
            (() => Accounts.ReqLogin_Guest.Send("a", null), $"acc/login_guest ID=a {login}"),
            (() => Accounts.ReqLogin_FB.Send("a", null), $"acc/login_fb ACCESSTOKEN=a {login}"),
            (() => Accounts.ReqLogin_Google.Send("a", null), $"acc/login_google AUTHTOKEN=a {login}"),
            (() => Accounts.ReqLogin_GameCenter.Send("k", "p", "b", "s", "t", 6, null), $"acc/login_gamecenter {center} {vs}"),
            (() => Accounts.ReqRegist.Send("a", null), $"acc/2/regist_ombrel ID=a {NewDevice}"),
            (() => Accounts.ReqRegist_Guest.Send(null), $"acc/regist_guest {NewDevice}"),
            (() => Accounts.ReqRegist_FB.Send("a", null), $"acc/regist_fb ACCESSTOKEN=a {NewDevice}"),
            (() => Accounts.ReqRegist_Google.Send("a", null), $"acc/regist_google AUTHTOKEN=a {NewDevice}"),
            (() => Accounts.ReqRegist_GameCenter.Send("k", "p", "b", "s", "t", 6, null), $"acc/regist_gamecenter {center}"),
            (() => Accounts.ReqAccountConnect_FB.Send("a", "c", null, false), "acc/conn_fb/list COOKIE=c ACCESSTOKEN=a"),
            (() => Accounts.ReqAccountConnect_FB.Send("a", "c", null, true), "acc/conn_fb COOKIE=c ACCESSTOKEN=a"),
            (() => Accounts.ReqAccountConnect_Google.Send("a", "c", null, false), "acc/conn_google/list COOKIE=c AUTHTOKEN=a"),
            (() => Accounts.ReqAccountConnect_Google.Send("a", "c", null, true), "acc/conn_google COOKIE=c AUTHTOKEN=a"),
            (() => Accounts.ReqConn_GameCenter.Send("k", "p", "b", "s", "t", 6, null), $"acc/conn_gamecenter {Proof}"),
            (() => Accounts.ReqConn_GameCenterList.Send("k", "p", "b", "s", "t", 6, null), $"acc/conn_gamecenter/list {Proof}"),
            (() => Accounts.ReqUnreg_Account.Send("c", null, false), "acc/unreg COOKIE=c"),
            (() => Accounts.ReqUnreg_Account.Send("c", null, true), "acc/cancel_unreg COOKIE=c"),
            (() => Accounts.ReqUserInfo.Send([3, 1, 3], null), "acc/init2 IDX=3 IDX=1 IDX=3"),
            (() => Accounts.ReqUserInfo.Send(null, null), "acc/init2"),
            (() => Accounts.ReqChangeNickname.Send("선장+1", null), "acc/nick NICK=선장+1"),
            (() => Accounts.ReqTutorialInfo.Send(3, 1, 0, null), "acc/update_tutorial TUTORIAL=3 VIDX=1 MIDX=0"),
            (() => Accounts.ReqBuffInfo.Send(null), "acc/buffs"),
            (() => Accounts.ReqSeasonRoundInfo.Send(null), "acc/season_round_info"),
            (() => Option.ReqOption.Send(PUSH_ALARM_TYPE.DAY_TIME, INGAME_ALARM_TYPE.LOCAL, null),
                "acc/update_option PUSH_ALARM=2 INGAME_ALARM=1"),
            (() => Redeem.ReqRedeem.Send(7, "AHOY", null), "coupon/use_cp TIME=7 CPNO=AHOY"),
        ];
    }

    static (Action, string)[] OfTheTown() =>
    [
        (() => Building.ReqBuild.Send(7, 100, place, money, null), $"bd/build TIME=7 {Paid} BIDX=100 X=3 Y=-4"),
        (() => Building.ReqBuildCash.Send(7, 100, place, money, null), $"bd/build_cash TIME=7 {Paid} BIDX=100 X=3 Y=-4"),
        (() => Building.ReqBuildCancel.Send(7, Big, null), $"bd/build_cancel TIME=7 BID={Big}"),
        (() => Building.ReqBuildConfirm.Send(7, 8, null), "bd/build_confirm TIME=7 BIDS=8"),
        (() => Building.ReqBuildConfirmCash.Send(7, 8, 9, true, null),
            $"bd/build_confirm_cash TIME=7 {Gems} BID=8 INSTANT_FREE=True"),
        (() => Building.ReqUpgrade.Send(7, 8, money, null), $"bd/upgrade TIME=7 {Paid} BID=8"),
        (() => Building.ReqUpgradeCash.Send(7, 8, money, null), $"bd/upgrade_cash TIME=7 {Paid} BID=8"),
        (() => Building.ReqUpgradeCancel.Send(7, 8, null), "bd/upgrade_cancel TIME=7 BID=8"),
        (() => Building.ReqUpgradeConfirm.Send(7, 8, null), "bd/upgrade_confirm TIME=7 BIDS=8"),
        (() => Building.ReqUpgradeConfirmCash.Send(7, 8, 9, false, null),
            $"bd/upgrade_confirm_cash TIME=7 {Gems} BID=8 INSTANT_FREE=False"),
        (() => Building.ReqUpgradeInstant.Send(7, 8, 9, null), "bd/upgrade_instant TIME=7 BID=8 CASH=9 INSTANT_FREE=False"),
        (() => Building.ReqAccelerateBuild.Send(8, 201, 2, null), "bd/accelerate_build BID=8 IDX=201 CNT=2"),
        (() => Building.ReqMove.Send(8, place, null), "bd/move BIDS=8 X=3 Y=-4"),
        (() => Building.ReqTownInfo.Send(null), "bd/init"),
        (() => Harvest.ReqBuilding.Send(6, 8, 50, 1, null), "bd/harv BIDS=8 TIMES=6 HARVS=50 STOREDS=1"),
        (() => Harvest.ReqTribute.Send(7, RESOURCE_TYPE.FUEL, 5, 5, null), "wm/harv TIME=7 RESOURCE=FUEL HARV=-1 STORED=-1"),
        (() => Obstacle.ReqRemove.Send(4, null), "bd/remove_ob OBID=4"),
        (() => Obstacle.ReqRemoveCash.Send(4, null), "bd/remove_ob_cash OBID=4"),
        (() => Obstacle.ReqRestore.Send(4, null), "bd/restore_ob OBID=4"),
        (() => Obstacle.ReqRestoreCash.Send(4, null), "bd/restore_ob_cash OBID=4"),
        (() => MapEditor.ReqMapEdit.Send([8, 9], [place, Point2.invalid], [4], [5], true, 2, null),
            "bd/edit_map BIDS=8 BIDS=9 X=3 X=-1 Y=-4 Y=-1 RM=4 RS=5 EXCHANGE=True MAPSLOT=2"),
        (() => MapEditor.ReqMapEdit.Send([8], [place], [], [], false, 1, null),
            "bd/edit_map BIDS=8 X=3 Y=-4 EXCHANGE=False MAPSLOT=1"),
        (() => MapEditor.ReqMapCopy.Send(0, 2, null), "bd/map_copy FROM_MAPSLOT=0 TO_MAPSLOT=2"),
        (() => MapEditor.ReqMapDefault.Send(2, null), "bd/map_default MAPSLOT=2"),
        (() => MapEditor.ReqMapGuild.Send(2, null), "bd/map_guild MAPSLOT=2"),
        (() => Arms.ReqUpgrade.Send(7, 1203, null), "arms/upgrade TIME=7 ARM=1203"),
        (() => Arms.ReqUpgradeCash.Send(7, 1203, money, null), $"arms/upgrade_cash TIME=7 {Paid} ARM=1203"),
        (() => Arms.ReqUpgradeInstant.Send(7, 1203, new(cash: 9), null), $"arms/upgrade_instant TIME=7 {Gems} ARM=1203"),
        (() => Arms.ReqPurchase.Send(7, 1203, null), "arms/buy TIME=7 ARM=1203"),
        (() => Arms.ReqPurchaseCash.Send(7, 1203, money, null), $"arms/buy_cash TIME=7 {Paid} ARM=1203"),
        (() => Deck.ReqSet.Send(1, [4, 2], null), "deck/set DECKIDX=1 ARMS=4 ARMS=2"),
        (() => Packet.Skill.ReqSet.Send(1, [101], null), "skill/set SKILLSIDX=1 SKILLS=101"),
        (() => Materia.ReqCreate.Send(7, 5, 2, MATERIAL_CRAFT_TYPE.LAB, null),
            $"mtr/v2/create TIME=7 {Free} IDX=5 CNT=2 CRAFT=LAB"),
        (() => Materia.ReqCreateCash.Send(7, 5, 2, MATERIAL_CRAFT_TYPE.ARMORY, null),
            $"mtr/v2/create_cash TIME=7 {Free} IDX=5 CNT=2 CRAFT=ARMORY"),
        (() => Workbench.ReqReset.Send(7, 1, money, null), $"mtr/reset_slot TIME=7 {Paid} SLOT=1"),
    ];

    static (Action, string)[] OfClaims() =>
    [
        (() => Packet_ItemInventory.ReqItemInventoryList.Send(null), "invn/list"),
        (() => Packet_ItemInventory.ReqUseItemInventory.Send(201, 2, null), "invn/use_item CNT=2 IDX=201"),
        (() => PostBox.ReqPostGetCount.Send(null), "post/get_count"),
        (() => PostBox.ReqPostGetList.Send(null), "post/get_list"),
        (() => PostBox.ReqPostTake.Send(Big, null), $"post/take IDX={Big}"),
        (() => Freechest.ReqSpawn.Send(null), "fc/sp_fb"),
        (() => new Freechest.ReqSpawn { PingChecked = true, LT = 20, DT = 6 }.Post(null), "fc/sp_fb LT=20 MT= IP= DT=6"),
        (() => Freechest.ReqOpen.Send(null), "fc/take_fb"),
        (() => GuideGuestReward.ReqGuideQuestReward.Send(4, null), "achv/take_gquest_reward ID=4"),
        (() => AchievementReward.ReqAchievementReward.Send(4, null), "achv/take_achievement_reward IDX=4"),
        (() => Attendance.ReqAttendance.Send(OrvoC.ATTENDANCE_TYPE.MONTLY, null), "acc/login_bonus BONUS_TYPE=1"),
        (() => Advertising.ReqRewards.Send(AD_TYPE.FREECHEST, null), "acc/ad_reward AD_TYPE=FREECHEST"),
        (() => Shop.ReqBuyProduct.Send(4, 9, true, null), "shop/buy_cashprod IDX=4 CASH=9 EXCHANGE=True"),
        (() => Shop.ReqPurchaseGoogleTx.Send(4, null), "purchase/google/tx IDX=4"),
        (() => Shop.ReqPurchaseIosTx.Send(4, null), "purchase/ios/tx IDX=4"),
        (() => Shop.ReqPurchaseOneStoreTx.Send(4, null), "purchase/one/tx IDX=4"),
        (() => Shop.ReqPurchaseGoogleBuy.Send(4, "d", "s", "0.99", "USD", false, null),
            "purchase/google/buy TX=4 PURCHASE=d SIGNATURE=s LCPRICE=0.99 CCODE=USD"),
        (() => Shop.ReqPurchaseIosBuy.Send(4, "d", "0.99", "USD", "t", false, null),
            "purchase/ios/buy TX=4 PURCHASE=d LCPRICE=0.99 CCODE=USD TID=t"),
        (() => Shop.ReqPurchaseOneStoreBuy.Send(4, "t", true, null), "purchase/one/buy TX=4 TID=t"),
        (() => SeasonInfo.ReqSeasonInfo.Send(null), "lb/season"),
        (() => SeasonReward.ReqSeasonReward.Send(null), "lb/reward SEASON=4"),
        (() => SeasonMissionReward.ReqSeasonMissionReward.Send(4, null), "acc/season_mission_reward IDX=4"),
        (() => SeasonMissionReward.ReqSeasonMissionRewardAll.Send(null), "acc/season_mission_reward_all"),
        (() => SeasonMissionJump.ReqSeasonMissionJump.Send(4, null), "acc/season_mission_jump PAGE=4"),
        (() => Leaderboard.ReqInvadePVPTierRankers.Send(null), "lb/group"),
        (() => Leaderboard.ReqInvadePVPTopRankers.Send(null), "lb/comt/top"),
        (() => EventSystem.ReqStatus.Send([2, 1], null), "event/status EIDX=2 EIDX=1"),
        (() => EventSystem.ReqEventReward.Send(1, null), "event/event_reward EIDX=1"),
        (() => EventSystem.ReqSectionReward.Send(1, 2, 3, null), "event/section_reward EIDX=1 GIDX=2 SIDX=3"),
        (() => EventSystem.ReqOpenEventBox.Send(1, 10, null), "event/open_eventbox EIDX=1 REPEAT=10"),
        (() => DailyMission.ReqInfo.Send(null), "dailymission/get_infos"),
        (() => DailyMission.ReqReward.Send(4, null), "dailymission/take DMType=4"),
        (() => WorldMap.ReqQuest.Send(4, null), "wm/3/quest_rw QIDX=4"),
        (() => WorldMap.ReqOpenArea.Send(4, null), "wm/open_area AREA=4"),
        (() => WorldMap.ReqOpenAreaCash.Send(4, null), "wm/open_area_cash AREA=4"),
        (() => WorldMap.ReqRegen.Send(7, null), "wm/regen TIME=7"),
    ];

    static (Action, string)[] OfBattles()
    {
        var enemy = new EnemyPlayer { uid = 8, curDeck = Director.my!.curDeck };
        enemy.Add_BuildingInfo(Director.my.hqInfo!);
        enemy.Add_ArmsInfo(new OwnArmsInfo { dataID = enemy.curDeck.armsIDs![0], level = 5 });
        int slots = enemy.hqInfo!.data.formationSlot;
        string Slots(string key, params long[] filled) =>
            string.Join(' ', filled.Concat(new long[slots * 2]).Take(slots * 2).Select(number => $"{key}={number}"));
        string deck = Slots("DECK", [.. enemy.curDeck.armsIDs.SelectMany(id => new long[] { id, 1 })]);
        string decks = $"UID=8 {deck} {Slots("T_DECK", enemy.curDeck.armsIDs[0], 5)}";
        const string revenge = "REVENGE_BSK=r DEBUG_SKIP_BARRIER=False", end = "UID=8 BATTLE_SESSION_KEY=k";
        const string upload = $"{end} RP_FILE=RP_FILE.dat:abc RP_VER=2";
        var info = new BattleSupervisor.BattleInfo
        {
            BID = [1, 2], BHPP = [3], BSG = [4], BSW = [5], BST = [6], SGM = 7, SWM = 8, STM = 9, DBTC = 10, DDBTC = 11,
            DDBC = 12, BT = 13, BP = 14, AIDX = [15], AUC = [16], EBID = [17], EBHP = [18], AAD = [19], EVI = [20], EVP = [21],
            USEDSKILL = [22],
        };
        var stage = new BattleSupervisor.PVEBattleInfo
        { DBTC = 1, DDBTC = 2, BT = 3, BP = 4, AIDX = [5], AUC = [6], EVI = [7], EVP = [8], USEDSKILL = [] };
        return
        [
            (() => PVE.ReqStart.Send(4, null), "wm/3/att_vil VIDX=4"),
            (() => PVE.ReqStartCash.Send(4, null), "wm/3/att_vil_cash VIDX=4"),
            (() => PVE.ReqEnd.Send(4, "k", 3, stage, 6, 5, 3, null, null),
                "wm/3/end_att_vil VIDX=4 BATTLE_SESSION_KEY=k STAR=3 DBTC=1 DDBTC=2 BT=3 BP=4 AIDX=5 AUC=6 EVI=7 EVP=8"),
            (() => InvadePVP.ReqMatch.Send(money, null), $"invpvp/match {Paid}"),
            (() => InvadePVP.ReqMatchCash.Send(money, null), $"invpvp/match_cash {Paid}"),
            (() => InvadePVP.ReqStart.Send(enemy, money, null), $"invpvp/start {Paid} {decks}"),
            (() => InvadePVP.ReqStartCash.Send(8, 9, null), $"invpvp/start_cash {Gems} UID=8"),
            (() => InvadePVP.ReqStartCash.Send(enemy, money, null), $"invpvp/start_cash {Paid} {decks}"),
            (() => InvadePVP.ReqEnd.Send(enemy, "k", 3, info, "log", 6, 5, 3, 12, null, null),
                $"invpvp/end2 {end} STAR=3 ACTLOG=log RBT=12 {Report}"),
            (() => InvadePVP.ReqRevengeMatch.Send(8, "r", false, null), $"invpvp/revenge/match UID=8 {revenge}"),
            (() => InvadePVP.ReqRevengeStart.Send(enemy, "r", false, money, null),
                $"invpvp/revenge/start {Paid} {decks} {revenge}"),
            (() => InvadePVP.ReqRevengeStartCash.Send(enemy, "r", false, money, null),
                $"invpvp/revenge/start_cash {Paid} {decks} {revenge}"),
            (() => InvadePVP.ReqRevengeEnd.Send(enemy, "k", "r", 3, info, "log", 6, 5, 3, 12, null, null),
                $"invpvp/revenge/end2 {end} REVENGE_BSK=r STAR=3 {Report} ACTLOG=log RBT=12"),
            (() => InvadePVP.ReqFriendlyMatch.Send(8, null), "friendly_match/match UID=8"),
            (() => InvadePVP.ReqFriendlyStart.Send(enemy, null), $"friendly_match/start UID=8 {deck}"),
            (() => InvadePVP.ReqFriendlyEnd.Send(enemy, "k", 3, 6, 5, 3, 12, null, null), $"friendly_match/end {end} STAR=3"),
            (() => RankPVP.ReqMatch.Send(null), $"compvp/match {Free}"),
            (() => RankPVP.ReqMatchCash.Send(money, null), $"compvp/match_cash {Paid}"),
            (() => RankPVP.ReqStart.Send(enemy, null), $"compvp/start {Free} {decks}"),
            (() => RankPVP.ReqStartCash.Send(enemy, money, null), $"compvp/start_cash {Paid} {decks}"),
            (() => RankPVP.ReqEnd.Send(enemy, "k", 3, 40, info, "", 6, 5, 3, 12, null, null),
                $"compvp/end2 {end} STAR=3 RP=40 ACTLOG= RBT=12 {Report}"),
            (() => Replay.ReqUpload.Send(8, "k", [.. "abc"u8], 2, null), $"replay/invpvp/upload {upload}"),
            (() => Replay.ReqDownload.Send("k", 4, null), "replay/invpvp/download BATTLE_SESSION_KEY=k PID=4"),
            (() => Replay.ReqView.Send("k", null), "replay/invpvp/view BATTLE_SESSION_KEY=k"),
            (() => BattleRecord.ReqBattleRecord.Send(null), "bthis/list"),
            (() => GuildWar.ReqBattleMatch.Send("w", 8, null), "gwb/match GW_SESSION_KEY=w UID=8"),
            (() => GuildWar.ReqBattleStart.Send(8, null), $"gwb/start UID=8 {deck}"),
            (() => GuildWar.ReqBattleEnd.Send(8, "k", 3, [1, 2], [4, 5], "f", null),
                $"gwb/end {end} STAR=3 BIDS=1 BIDS=2 HPS=4 HPS=5 FOG=f"),
            (() => GuildWar.ReqReplayUpload.Send(8, "k", [.. "abc"u8], 2, null), $"gwb/upload {upload}"),
            (() => GuildWar.ReqReplayDownload.Send("k", null), "gwb/download BATTLE_SESSION_KEY=k"),
        ];
    }

    static (Action, string)[] OfGuilds() =>
    [
        (() => Guild.ReqGuildInfo.Send(null), "guild/guild_info"),
        (() => Guild.ReqCreate.Send("n", "d", 1, 2, 3, 4, money, null), $"guild/create {Paid} GN=n INTRO=d RG=1 JT=2 RT=3 EI=4"),
        (() => Guild.ReqSetGuildInfo.Send("d", 1, 2, 3, 4, null), "guild/set_guildinfo INTRO=d RG=1 JT=2 RT=3 EI=4"),
        (() => Guild.ReqSearchGuild.Send("t", "n", 1, 2, 3, 4, null), "guild/search_guild TAG=t GN=n RG=1 RT=2 JT=3 GMC=4"),
        (() => Guild.ReqRankGuild.Send(null), "guild/top_rank_list"),
        (() => Guild.ReqVisitGuild.Send(8, null), "guild/visit_guild GIDX=8"),
        (() => Guild.ReqReqJoin.Send(8, null), "guild/req_join GIDX=8"),
        (() => Guild.ReqCancelReqJoin.Send(8, null), "guild/cancel_req_join GIDX=8"),
        (() => Guild.ReqUserJoinList.Send(null), "guild/user_join_list"),
        (() => Guild.ReqGuildJoinList.Send(null), "guild/guild_join_list"),
        (() => Guild.ReqDecisionReqJoin.Send(1, Big, null), $"guild/decision_req_join DC=1 UID={Big}"),
        (() => Guild.ReqSetGrade.Send(8, 3, null), "guild/set_grade UID=8 TYPE=3"),
        (() => Guild.ReqExileMember.Send(8, null), "guild/exile_member UID=8"),
        (() => Guild.ReqWithdraw.Send(null), "guild/withdraw_member"),
        (() => Guild.ReqDisband.Send(null), "guild/disband"),
        (() => Guild.ReqWarParticipation.Send(1, null), "guild/participation_gw ptp=1"),
        (() => Guild.ReqGuildReward.Send(2, 1, 3, null), "guild/reward_guild_mission MT=2 DT=1 SP=3"),
        (() => GuildWar.ReqBriefInfo.Send(null), "gw/gw_brief_info"),
        (() => GuildWar.ReqMatchInfo.Send(null), "gw/match_info"),
        (() => GuildWar.ReqMatch.Send([3, 1], null), "gw/match BIDS=3 BIDS=1"),
        (() => GuildWar.ReqMatchCancel.Send(null), "gw/cancel_match"),
        (() => GuildWar.ReqMapInfo.Send(1, null), "gw/map_info gt=1"),
        (() => GuildWar.ReqTargetInfo.Send("w", 8, null), "gw/target_info GW_SESSION_KEY=w UID=8"),
        (() => GuildWar.ReqReward.Send(null), "gw/take_reward"),
        (() => GuildWar.ReqWarHistory.Send(8, null), "gw/hist GIDX=8"),
    ];
}
