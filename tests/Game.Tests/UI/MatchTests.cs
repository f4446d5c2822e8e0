/*
 * Drives the page between the choice of a battle and the battle itself, for stages, raids,
 * revenge, ranked, friendly and guild war battles. LogIn, called directly or through ShowWar, has
 * to come first: it makes the town, finds the page and puts a Doorway in place of the battle
 * scene. A test then shows the page, and Answer gives the result of a search where the type needs
 * one. An attack button sends a start request, and Enter answers it and catches the battle's
 * parameters. TakePaths and TakeSent empty the record of requests, so later checks see just the
 * newer ones.
 */
using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;
using static Orvo.Game.Packet;
using static Orvo.Game.RESULT_CODE;
using static Orvo.Fixtures.SamplePlayer;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

/// <summary>Tests the popup before a battle, with answers that the tests write. The deck is Rocketeers and a Rocket.</summary>
public sealed class MatchTests : IDisposable
{
    /// <summary>
    /// Ids of stages whose rules forbid missiles, forbid troops, or demand an aircraft.
    /// </summary>
    const uint NoMissiles = 11, NoTroops = 17, NeedsAircraft = 47;
    const long Brack = 77;

    /// <summary>
    /// These three are null until LogIn has run. Dispose uses town, so a test that never logs in
    /// would fail there too.
    /// </summary>
    TestTown town = null!;
    UI2D_Match page = null!;
    Doorway battle = null!;

    /// <summary>Replaces the battle scene, and keeps the parameters with which it is entered.</summary>
    sealed class Doorway : SceneBase
    {
        public BattleSceneParam? Param;

        public override void InitParam(SceneParam? param) => Param = (BattleSceneParam?)param;
    }

    public void Dispose() => town.Dispose();

    /// <summary>
    /// Logs in a player of level 5 with two decks. The change runs after the decks are set, so a
    /// test can replace them as well as anything else in the answer.
    /// </summary>
    void LogIn(Action<Packet.Account.AnsUserInfo>? change = null)
    {
        town = new(5, ans =>
        {
            ans.decks = [new() { arms = [Rocketeers, Rocket] }, new() { deckIdx = 1, arms = [Riflemen] }];
            change?.Invoke(ans);
        });
        page = Director.ui.GetUI<UI2D_Match>("ui_match")!;
        Director.AddScene(Scenes.Battle, battle = new Doorway());
    }

    void ShowStage(uint id) => page.Show(BattleType.Single, stageData: DataHelper.GetWorldmapData(id));

    /// <summary>
    /// Makes a found target for raids and, as the constraint lets ranked answers in, for ranked
    /// battles too. It reads My and the season, so it needs a login first. The money is the
    /// player's own, which leaves the balance as it was, and the nickname holds a tag to show that
    /// the page does not obey it.
    /// </summary>
    static T Found<T>() where T : InvadePVP.AnsMatch, new() => new()
    {
        t_uid = Brack, t_nick = "<b>Brack", t_lv = 22, g_name = "Red Reef", money = ResHelper.Res2Money(My.resources),
        t_money = new(gold: 5000, titanium: 500), curr_season = Director.ranking.curSeasonInfo,
        t_bd = [new() { bid = 1, bidx = (int)HQ, lv = 1, x = 25, y = 25 }, new() { bid = 2, bidx = (int)GoldStore, lv = 5 }],
    };

    /// <summary>Answers the search that is under way, and waits until the page has it.</summary>
    void Answer(PacketAnsWeb answer, RESULT_CODE result = SUCCESS)
    {
        // Drops the requests recorded so far, the search among them, so that the next check of
        // paths begins with what the test does after the answer.
        town.TakeSent();
        town.Line.Answer(answer, result);
        town.RunUntil(() => page.interactable);
    }

    void ShowRaid()
    {
        page.Show(BattleType.Plunder);
        Answer(Found<InvadePVP.AnsMatch>());
    }

    /// <summary>
    /// Answers the start request. The page must close as soon as the answer is in, while the
    /// parameters come later, when the scene has changed; hence the wait.
    /// </summary>
    BattleSceneParam Enter(PacketAnsWeb answer)
    {
        town.Line.Answer(answer);
        Assert.False(page.isShow);
        town.RunUntil(() => battle.Param is not null);
        return battle.Param!;
    }

    /// <summary>
    /// Looks at the whole hierarchy: an element that is active itself but lies under a hidden
    /// parent does not count as shown.
    /// </summary>
    bool Shows(string element) => page.GetUIObject(element)!.IsActiveInHierarchy;

    bool CanPress(string button) => page.GetUIComponent<Button>(button)!.IsUsable;

    static UIBase Box => Director.ui.GetUI("ui_gamePopup")!;

    /// <summary>
    /// The title of the open question, or an empty text if none is open, so that one comparison
    /// covers both cases.
    /// </summary>
    static string Question => Box.isShow ? Box.Reads("txt_title") : "";

    UI2D_Match_Arms Slot(int index) => page.GetUIObject("_armsTM")!.GetAllInChildren<UI2D_Match_Arms>()[index];

    /// <summary>
    /// Below three stars the first loot (reward2) and the chest are offered, and the stars won are
    /// marked. With three stars the page turns to rewardValue and shows no marks, which is why the
    /// count is stars % 3: 0, 2 and 0.
    /// </summary>
    [Theory]
    [InlineData(0, "For a victory", true)]
    [InlineData(2, "For a victory", true)]
    [InlineData(3, "For every victory", false)]
    public void A_stage_offers_its_first_loot_until_it_has_three_stars(int stars, string title, bool hasChest)
    {
        LogIn(ans => ans.stages = [new() { vidx = 3, star = stars }]);
        ShowStage(3);
        var stage = DataHelper.GetWorldmapData(3)!;
        int gold = (stars == 3 ? stage.rewardValue : stage.reward2)[0];
        Assert.StartsWith($"{title}|{gold}|", page.Reads("_singleMode.body"));
        Assert.Equal((hasChest, stars % 3), (Shows("_singleMode.randomBoxButton"), new[] { 0, 1, 2 }.Count(Star)));
        Assert.False(Shows("_stageInfo.limit"));

        page.Press("_doAttackBtn");
        Assert.Equal("wm/3/att_vil", town.TakePaths());
        var param = Enter(new PVE.AnsStart { battle_session_key = "k" });
        Assert.Equal((BattleType.Single, 3u, "k"), (param.battleType, param.stageDataID, param.battleSession));
        // The answer carried no buildings, so these come from the stage itself.
        Assert.NotEmpty(param.enemy!.buildings);

        bool Star(int index) => Shows($"_singleMode.completes[{index}]");
    }

    [Fact]
    public void Every_stage_is_told_in_words_that_fit()
    {
        LogIn();
        // Goes through the whole table, so that a new stage with a missing chest or a text that is
        // too long fails here with its id.
        foreach (var stage in WorldmapDataCollection.inst.FirstRows())
        {
            ShowStage(stage.id);
            town.Run();
            Assert.NotNull(DataHelper.GetRandomboxData(stage.rewardBox3));
            // Line breaks from wrapping are turned back into spaces. What is shown then equals the
            // value unless something was cut off, and an underscore gives away a text key that was
            // not translated.
            Assert.All(page.Object.GetAllInChildren<Text>(), text => Assert.True(
                text.Shown.Replace('\n', ' ') == text.Value && !text.Value.Contains('_'), $"{stage.id}: {text.Shown}"));
        }
    }

    /// <summary>
    /// A rule is green if the deck meets it. Deck 0 loses its Rocket where missiles are forbidden,
    /// but the Rocketeers remain, so the player may go on or cancel. Deck 1 has nothing but
    /// Riflemen, so no troops means that nothing is left to land, and deck 0 has no aircraft; both
    /// get a message with a single button and nothing is sent.
    /// </summary>
    [Theory]
    [InlineData(NoMissiles, 0, "These stay aboard|Rockets and missiles", "Some stay aboard", "bt_ok", "wm/3/att_vil")]
    [InlineData(NoMissiles, 0, "These stay aboard|Rockets and missiles", "Some stay aboard", "bt_cancel", "")]
    [InlineData(NoMissiles, 1, "These stay aboard|Rockets and missiles", "", null, "wm/3/att_vil")]
    [InlineData(NoTroops, 1, "These stay aboard|Troops", "This deck cannot land", "bt_centerOk", "")]
    [InlineData(NeedsAircraft, 0, "One of these must come|Aircraft", "This deck cannot land", "bt_centerOk", "")]
    public void The_rules_of_a_stage_are_held_against_the_chosen_deck(
        uint stage, int deck, string rule, string question, string? reply, string sent)
    {
        LogIn();
        ShowStage(stage);
        page.Press($"_formationTabs[{deck}]");
        Assert.Equal(rule, page.Reads("_stageInfo.limit"));
        var mark = page.GetUIObject("_stageInfo.limit")!.GetInChildren<Text>()!.Colour;
        Assert.Equal(ColorTable.inst![question == "" ? "common_green" : "common_red"], mark);

        page.Press("_doAttackBtn");
        Assert.Equal(question, Question);
        if (reply is not null)
            Box.Press(reply);
        Assert.Equal(sent, town.TakePaths());
    }

    [Fact]
    public void Slots_explain_themselves_and_lead_to_the_armory_which_counts_the_targets_time_down()
    {
        LogIn();
        ShowRaid();
        // The third deck is refused: the choice and the lit tab stay with the first, and an alarm
        // tells why.
        page.Press("_formationTabs[2]");
        Assert.Equal((0, true), (My.curDeckIndex, page.GetUIComponent<Toggle>("_formationTabs[0]")!.On));
        Assert.True(Director.ui.IsShow("ui_alarm"));

        Slot(1).Press("_body");
        Assert.Matches(@"^Rocket\|.*\|Change$", Director.tooltip.GetTooltip()!.Reads());
        Director.tooltip.CloseAll();
        // Slot 2 is empty in a deck of two, so a press leads straight to the armory instead of to
        // a tooltip.
        Slot(2).Press("_body");
        var armory = Director.ui.GetUI<UI2D_Armory>("ui_armory")!;
        Assert.Equal("30s", armory.Reads("_closeNoticeLabel"));
        // Changes the deck inside the armory. After it closes, the page must show deck 1, with
        // Riflemen in the first slot, nothing in the second, and its tab lit.
        armory.OnChangeFormation(1, true);
        armory.Hide();
        Assert.Equal((Riflemen, null), (Slot(0).info!.dataID, Slot(1).info));
        Assert.True(page.GetUIComponent<Toggle>("_formationTabs[1]")!.On);
    }

    [Fact]
    public void Nothing_can_be_pressed_during_a_search_and_the_next_one_passes_the_last_target_over()
    {
        LogIn();
        ShowRaid();
        Assert.Equal($"22|{Text.WithoutTags("<b>Brack")}|Red Reef", page.Reads("_playerInfo.body"));
        // The pattern allows one number, so the titanium in the answer must not be listed.
        Assert.Matches(@"^To be won\|\+[\d,]+$", page.Reads("_plunderMode.body")); // his lighthouse knows no titanium

        town.Run(20);
        page.Press("_doSearchBtn");
        Assert.Equal([Brack], Assert.IsType<InvadePVP.ReqMatch>(Assert.Single(town.TakeSent())).SKIP!);
        // The search is still unanswered here. Closing, opening a slot and changing the deck must
        // have no effect, and the tab must not light up either.
        page.Press("_close");
        Slot(2).Press("_body");
        page.Press("_formationTabs[1]");
        Assert.True(page.isShow && Shows("_searching") && !Director.ui.IsShow("ui_armory"));
        Assert.Equal((0, false), (My.curDeckIndex, page.GetUIComponent<Toggle>("_formationTabs[1]")!.On));

        Answer(Found<InvadePVP.AnsMatch>());
        // A target stays for 30 seconds. 20 had passed for the first one, so being able to attack
        // after 28 more proves that the new target has a time of its own. At 31 it is gone.
        town.Run(28);
        Assert.True(CanPress("_doAttackBtn"));
        town.Run(3);
        Assert.Equal((false, false, true), (CanPress("_doAttackBtn"), Shows("_map"), CanPress("_doSearchBtn")));
        Assert.StartsWith("Out of sight", page.Reads("_searchFailed"));
    }

    /// <summary>
    /// A success with an empty nickname also counts as no target. The ranked answer type serves for
    /// each battle type here, since it derives from the raid's answer.
    /// </summary>
    [Theory]
    [InlineData(BattleType.Plunder, NOT_FOUND_MATCHING, "Nobody in sight", "_doAttackBtn")]
    [InlineData(BattleType.Plunder, TARGET_IN_BARRIER, "", "_doAttackBtn")]
    [InlineData(BattleType.Plunder, SUCCESS, "", "_doAttackBtn")]
    [InlineData(BattleType.Revenge, NOT_FOUND_MATCHING, "Nobody in sight", "_doAttackBtn")]
    [InlineData(BattleType.Ranked, NOT_FOUND_MATCHING, "Nobody in sight", "_doRankedBtn")]
    [InlineData(BattleType.Friendly, NOT_FOUND_MATCHING, "", "_doFriendlyBtn")]
    public void Without_a_target_nothing_starts(BattleType type, RESULT_CODE result, string question, string button)
    {
        LogIn();
        page.Show(type, enemyUID: Brack, revengeSessionKey: "r");
        Answer(new RankPVP.AnsMatch { t_nick = "", g_name = "" }, result);
        Assert.Equal((question, true, false), (Question, Shows("_searchFailed"), CanPress(button)));
    }

    /// <summary>
    /// With one gold the page sends no search when it opens and stands there as if the search had
    /// failed. The button then offers gems: 200 are enough to send the search, and with none a
    /// second question about missing gems follows.
    /// </summary>
    [Theory]
    [InlineData(200, "invpvp/match_cash", "")]
    [InlineData(0, "", "GAMEPOPUP_RESOURCE_TITLE_LACKCASH")]
    public void Gems_stand_in_for_the_gold_of_a_search(int gems, string sent, string question)
    {
        LogIn(ans => ans.money = new(gold: 1, cash: gems));
        page.Show(BattleType.Plunder);
        Assert.Equal(("", true), (town.TakePaths(), Shows("_searchFailed")));
        page.Press("_doSearchBtn");
        Box.Press("bt_cashOk");
        town.Run(0.5f);
        Assert.Equal((sent, LocalHelper.GetText(question)), (town.TakePaths(), Question));
    }

    [Fact]
    public void A_start_in_the_last_second_keeps_its_target()
    {
        LogIn();
        ShowRaid();
        town.Run(29);
        page.Press("_doAttackBtn");
        // 29 + 5 seconds are past the 30 of the target, but the start is already under way, so the
        // time must not take the target from it.
        town.Run(5);
        Assert.Equal(Brack, Enter(new InvadePVP.AnsStart { battle_session_key = "k" }).enemy!.uid);
    }

    [Fact]
    public void The_time_of_a_raid_that_was_left_does_not_end_the_next_opening()
    {
        LogIn();
        ShowRaid();
        page.Hide();
        ShowStage(1);
        // Longer than the 30 seconds of the raid. If Hide left its countdown running, it would end
        // in the middle of this stage and take the attack button away.
        town.Run(35);
        Assert.True(CanPress("_doAttackBtn"));
    }

    [Fact]
    public void A_revenge_warns_of_the_own_shield_and_carries_its_key()
    {
        LogIn();
        My.SetBarrierEndTime(NetTimer.Now + 600);
        page.Show(BattleType.Revenge, enemyUID: Brack, revengeSessionKey: "r");
        // In a revenge a shielded target is still shown, with its shield, but cannot be attacked.
        // There is no search for another one, as the enemy is given.
        Answer(Found<InvadePVP.AnsMatch>(), TARGET_IN_BARRIER);
        Assert.Equal((true, false, false), (Shows("_enemyShield"), CanPress("_doAttackBtn"), Shows("_doSearch")));

        page.Hide();
        page.Show(BattleType.Revenge, enemyUID: Brack, revengeSessionKey: "r");
        Answer(Found<InvadePVP.AnsMatch>());
        page.Press("_doAttackBtn");
        // The player's own shield would be lost by attacking, so the request waits for the answer
        // to this question.
        Assert.Equal(("Drop your shield?", ""), (Question, town.TakePaths()));
        Box.Press("bt_centerOk");
        Assert.Equal("invpvp/start", town.TakePaths());
        var param = Enter(new InvadePVP.AnsStart { battle_session_key = "k" });
        // Two keys travel side by side: "k" comes from the start answer, "r" from the opening of
        // the page.
        Assert.Equal((BattleType.Revenge, "k", "r"), (param.battleType, param.battleSession, param.revengeSession));
    }

    [Fact]
    public void A_refused_start_drops_the_target()
    {
        LogIn();
        ShowRaid();
        page.Press("_doAttackBtn");
        // The refusal leaves the page open. The target is gone, but a new search can be made at
        // once.
        town.Line.Answer(new InvadePVP.AnsStart { money = new(gold: 5) }, TARGET_IN_BATTLE);
        Assert.StartsWith("The ships stay in port", page.Reads("_searchFailed"));
        Assert.Equal((false, true), (CanPress("_doAttackBtn"), CanPress("_doSearchBtn")));
    }

    [Fact]
    public void Empty_tanks_are_offered_a_pack_then_fuel_for_gems_and_a_video()
    {
        LogIn(ans => ans.money = new());
        town.RunUntil(() => Director.ads.IsReadyToPlay(AD_TYPE.ACQ_GAS));
        ShowStage(1);
        // The order counts: the first attack without fuel brings the package, and the next one the
        // purchase with gems.
        foreach (string offer in (string[])["ui_gasPackage", "ui_gasBuy"])
        {
            page.Press("_doAttackBtn");
            Assert.True(Director.ui.IsShow(offer), offer);
            Director.ui.Hide(offer);
        }
        Assert.Equal("Watch for 20", page.Reads("_doAD"));
        page.Press("_doADBtn");
        town.Run(6);
        Assert.Equal("acc/ad_reward", town.TakePaths());
        // The answer lists no further rewards for films, and the offer of a film goes away with
        // it.
        town.Line.Answer(
            new Advertising.AnsRewards { bill = new(fuel: 20), money = new(fuel: 20), ads = new() { rewards = [] } });
        Assert.Contains("20", Director.ui.GetUI("ui_receivePopup")!.Reads());
        Assert.False(Shows("_doAD"));
    }

    [Fact]
    public void Costs_follow_a_new_level_and_the_booster_counts_down()
    {
        LogIn();
        Director.userEvent.UpdateBuffs([new() { idx = 2, startDate = 1, endDate = NetTimer.Now + 10 }]);
        ShowRaid();
        // A single digit means that less than ten seconds of the buff's time are left; after 11
        // more it has run out while the page is open.
        Assert.Matches(@"^Booster\|\ds$", page.Reads("_boostInfo.body"));
        town.Run(11);
        Assert.Equal("Booster|None", page.Reads("_boostInfo.body"));

        // The page stays open while the level rises by three, so both prices have to be redrawn
        // without a new search.
        var next = UserLevelHelper.GetLevelData(My.level + 3)!;
        My.EarnExp(next.totalExp - My.exp);
        Assert.Equal(($"{next.searchCost}", $"{next.pvpAttackCost}"), (page.Reads("_doSearchCost"), page.Reads("_doAttackCost")));
    }

    [Fact]
    public void The_tutorials_first_battle_is_free_has_no_way_out_and_asks_no_server()
    {
        LogIn();
        Director.tutorial.SetServerTutorialId(0x3F);
        ShowStage(1);
        Assert.Equal(("0", false), (page.Reads("_doAttackCost"), CanPress("_close")));
        page.Press("_doAttackBtn");
        // Nothing is sent, and the close button, barred until now, is usable again after the
        // press.
        Assert.Equal(("", true), (town.TakePaths(), CanPress("_close")));
        // The battle is entered without an answer from the server, so there is no session key to
        // hand on.
        town.RunUntil(() => battle.Param is not null);
        Assert.Null(battle.Param!.battleSession);
    }

    /// <summary>
    /// Round 0 means that no round is running: there are no round points and no count. In a round,
    /// battleCnt is the limit minus left, so left = 0 has used up the limit and round points drop
    /// out of the prizes, while tier points remain.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "Sea coins", "No rank")]
    [InlineData(1, 1, "Tier points|Round points|Sea coins", "Battles left for round points: 1")]
    [InlineData(1, 0, "Tier points|Sea coins", "Battles left for round points: 0")]
    public void A_ranked_battle_shows_what_its_round_still_gives(int round, int left, string prizes, string count)
    {
        LogIn(ans =>
        {
            ans.curr_season = new() { season = 1, name = "", openTime = 1, closeTime = NetTimer.Now + 9999 };
            ans.roundInfo = new()
            {
                seasonRound = round, roundRank = [4], roundPoint = 120, battleCnt = Constants.RANK_RECORD_BATTLE_COUNT - left,
                closeTime = ans.curr_season.closeTime,
            };
            TestSeason.MakeKnown(ans);
        });
        page.Show(BattleType.Ranked);
        Answer(Found<RankPVP.AnsMatch>());
        Assert.Equal(
            ($"To be won|Sea coins: first 5 victories a day|{prizes}", count),
            (page.Reads("_rankedMode.body"), page.Reads("_doRankedCost")));
        page.Press("_doRankedBtn");
        Assert.Equal("compvp/start", town.TakePaths());
        var param = Enter(new RankPVP.AnsStart { battle_session_key = "k" });
        // The earlier 120 points are passed on in each case, but new ones are enabled only if a
        // battle was left.
        Assert.Equal((true, left > 0, 120), (param.isRankingSeason, param.roundPointEnable, param.preRoundPoint));
    }

    [Fact]
    public void The_battles_left_follow_the_turn_of_the_round()
    {
        LogIn(ans =>
        {
            TestSeason.Open(ans, TestSeason.Round(2) with { battleCnt = Constants.RANK_RECORD_BATTLE_COUNT });
            TestSeason.MakeKnown(ans);
        });
        page.Show(BattleType.Ranked);
        Answer(Found<RankPVP.AnsMatch>());
        Assert.EndsWith(": 0", page.Reads("_doRankedCost"));
        // Passes the end of the round. The short run that follows lets the request for the next
        // round go out, and its answer must bring back the full count and the round points on the
        // open page.
        town.Skip(TestSeason.Hour + 1);
        town.Run(0.1f);
        var next = new Packet.Account.AnsSeasonRoundInfo { roundInfo = TestSeason.Round(3) };
        town.Line.AnswerLast<Packet.Account.ReqSeasonRoundInfo>(next);
        Assert.EndsWith($": {Constants.RANK_RECORD_BATTLE_COUNT}", page.Reads("_doRankedCost"));
        Assert.Contains("Round points", page.Reads("_rankedMode.body"));
    }

    [Fact]
    public void A_search_that_is_answered_in_a_new_season_shows_the_deck_that_is_left()
    {
        LogIn(ans =>
        {
            TestSeason.Open(ans, TestSeason.Round(2));
            TestSeason.MakeKnown(ans);
            ans.season_pass = new() { pass = true };
        });
        // The season pass from the login opens this third deck. When the search is answered, the
        // next season has begun and the deck is no longer open, so the page must fall back to deck
        // 0.
        My.formation.SelectDeck(2);
        page.Show(BattleType.Ranked);
        town.Skip(4 * TestSeason.Hour);
        var answer = Found<RankPVP.AnsMatch>();
        answer.curr_season = Director.ranking.nxtSeasonInfo;
        // Names the request to be answered, because time was skipped after the search had been
        // sent.
        town.Line.AnswerLast<RankPVP.ReqMatch>(answer);
        town.RunUntil(() => page.interactable);
        Assert.Equal((0, true), (My.curDeckIndex, page.GetUIComponent<Toggle>("_formationTabs[0]")!.On));
    }

    [Fact]
    public void A_friendly_battle_has_no_skills_and_its_refusal_closes_the_page()
    {
        LogIn();
        page.Show(BattleType.Friendly, enemyUID: Brack);
        Answer(Found<InvadePVP.AnsMatch>());
        Assert.StartsWith("Just for practice", page.Reads("_defaultMode.body"));
        Assert.Equal((false, true, false), (Shows("_skills[0]"), Shows("_skilllessBattleAlarm"), Shows("_boostInfo.body")));
        page.Press("_doFriendlyBtn");
        Assert.Equal("friendly_match/start", town.TakePaths());
        // Unlike a raid, a friendly battle has no other target to look for, so the refusal closes
        // the page.
        town.Line.Answer(new InvadePVP.AnsFriendlyStart(), TARGET_IN_BATTLE);
        Assert.False(page.isShow);
    }

    /// <summary>
    /// Sets up the war before the page is shown, as the page takes the step, the time left and the
    /// enemy guild's name from it. The default of 7230 seconds is a little over two hours, so a
    /// "2h" survives the seconds that pass in the test. It logs in by itself.
    /// </summary>
    void ShowWar(GuildWar.AnsBattleMatch island, GUILD_WAR_STATE_TYPE step = GUILD_WAR_STATE_TYPE.START_GW, int seconds = 7230)
    {
        LogIn();
        Director.guild.Initialize(step, "w", NetTimer.Now + seconds, null, new GuildWarInfo { g_name = "Red Reef" }, default);
        page.Show(BattleType.ClanWar, enemyUID: Brack);
        Answer(island);
    }

    /// <summary>
    /// An island with one of three buildings destroyed. Its fog is not Base64, so each test that
    /// uses it unchanged also checks that the page opens in spite of that. The guild name is empty
    /// and has to come from the war.
    /// </summary>
    static GuildWar.AnsBattleMatch WarIsland(int attacks = 2, int lostStars = 1, string? attacker = null) => new()
    {
        t_uid = Brack, t_nick = "Brack", g_name = "", battleCnt = attacks, lostStar = lostStars, attackerNick = attacker,
        destroyedBdCnt = 1, bdCnt = 3, victoryBonus = new(gold: 1500), fog = "no fog!",
    };

    /// <summary>
    /// -1 attacks stands for a player outside the war, and three lost stars for an island that is
    /// already destroyed. In the preparation the reason is the time until the war begins.
    /// </summary>
    [Theory]
    [InlineData(GUILD_WAR_STATE_TYPE.START_GW, -1, 0, null, "You are not in this war")]
    [InlineData(GUILD_WAR_STATE_TYPE.START_GW, 2, 3, null, "Nothing is left standing")]
    [InlineData(GUILD_WAR_STATE_TYPE.START_GW, 2, 0, "Bo", "Somebody of your guild is fighting")]
    [InlineData(GUILD_WAR_STATE_TYPE.PREPARATORY_GW, 2, 0, null, "|2h")]
    public void An_island_of_a_war_says_why_it_cannot_be_attacked(
        GUILD_WAR_STATE_TYPE step, int attacks, int lostStars, string? attacker, string why)
    {
        ShowWar(WarIsland(attacks, lostStars, attacker), step);
        Assert.Contains(why, page.Reads("_defaultMode.body"));
        Assert.False(Shows("_doClanWar"));
    }

    [Fact]
    public void A_war_without_attacks_left_can_only_be_looked_at()
    {
        ShowWar(WarIsland(attacks: 0));
        // The button stays in view with its count but is disabled, unlike the cases above, where
        // the whole element is hidden.
        Assert.Equal(("Attacks left: 0", false), (page.Reads("_doClanWarLeftCount"), CanPress("_doClanWarBtn")));
    }

    [Fact]
    public void A_war_that_has_moved_on_is_looked_at_again_and_one_that_ends_soon_asks_first()
    {
        ShowWar(WarIsland(), seconds: 425);
        // One of three buildings is 33.33%.
        Assert.Equal("33.33% destroyed", page.Reads("_destructionInfo.body"));
        Assert.Equal("Red Reef", page.Reads("_playerInfo.guildName"));
        Assert.EndsWith("|+1,500", page.Reads("_clanWarMode.body"));
        page.Press("_doClanWarBtn");
        Assert.Equal("gwb/start", town.TakePaths());
        // The server says that the island has changed. Once the message is closed, the page must
        // ask for the same island again.
        town.Line.Answer(new GuildWar.AnsBattleStart(), GUILD_POPUP_DESC_ERROR_INVALID_GW_MATCH);
        town.Run(10);
        SystemUI.ExecuteMessage();
        Assert.Equal(Brack, Assert.IsType<GuildWar.ReqBattleMatch>(Assert.Single(town.TakeSent())).UID);

        Answer(WarIsland(lostStars: 2));
        // The first press, with nearly 425 seconds left, went out without a question. More than
        // ten seconds later the time is short enough for a warning.
        page.Press("_doClanWarBtn");
        Assert.Equal("The war ends soon", Question);
        Box.Press("bt_ok");
        var param = Enter(new GuildWar.AnsBattleStart { battle_session_key = "k" });
        // Two lost stars come from the second look at the island; the first one said one.
        Assert.Equal((BattleType.ClanWar, 2), (param.battleType, param.enemy!.lostStar));
    }

    [Fact]
    public void An_island_that_is_being_looked_at_can_be_attacked_once_the_war_day_begins()
    {
        ShowWar(WarIsland(), GUILD_WAR_STATE_TYPE.PREPARATORY_GW);
        Director.guild.war.ReqBriefInfo(null);
        town.Line.Answer(new GuildWar.AnsBriefInfo
        {
            gwState = GUILD_WAR_STATE_TYPE.START_GW, nextStepDate = NetTimer.Now + 9999,
        });
        // Nothing was pressed: the page itself has to ask for the island again when the war
        // changes its step, and that request is answered here.
        Answer(WarIsland());
        Assert.True(CanPress("_doClanWarBtn"));
    }

    /// <summary>
    /// If the game already knows that the war is over, it must say so without a request; otherwise
    /// the refusal tells it. Both ways close the page with the same alarm.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_attack_that_comes_after_the_war_says_so(bool isKnown)
    {
        ShowWar(WarIsland());
        if (isKnown)
            Director.guild.war.Clear();
        page.Press("_doClanWarBtn");
        if (!isKnown)
            town.Line.Answer(new GuildWar.AnsBattleStart(), GUILD_POPUP_DESC_ERROR_FAIL_GWB_INACTIVE_GW);
        Assert.Equal((false, "The war is over"), (page.isShow, Director.ui.GetUI("ui_alarm")!.Reads()));
    }

    [Fact]
    public void The_map_outlines_cleared_land_and_marks_what_a_war_has_uncovered()
    {
        // Only the two sections (3, 4) and (4, 4) are open. The fog is gone from a tile of the first, and from a closed one.
        var island = WarIsland();
        // One bit for each tile, set where fog lies. The map is 50 tiles wide and a section is 5
        // by 5, so column 17 of row 22 is in section (3, 4). That tile is number 1117: bit 5 of
        // byte 139.
        byte[] fog = [.. Enumerable.Repeat((byte)255, 320)];
        foreach (int tile in (int[])[22 * 50 + 17, 0, 2555])
            fog[tile / 8] &= (byte)~(1 << tile % 8);
        // ShowWar would open the page at once, but the land has to be changed between the login
        // and the opening.
        LogIn();
        var land = StageHelper.Load(Constants.DEFAULT_STAGE_FILENAME)!;
        var before = land.sections;
        // Lists the closed sections, ten to a row. Number 43 is left out, which opens (3, 4).
        // Number 44 is (4, 4) with id 45, and it is open because t_obs names that id as cleared.
        land.sections =
        [
            .. Enumerable.Range(0, 110).Where(i => i != 43).Select(i => new StageAsset.Section((uint)i + 1, new(i % 10, i / 10))),
        ];
        (island.t_obs, island.fog) = ([45], Convert.ToBase64String(fog));
        page.Show(BattleType.ClanWar, enemyUID: Brack);
        Answer(island);
        // Put back after the picture has been drawn, so that the changed land does not reach
        // whoever loads this stage next.
        land.sections = before;

        var picture = page.GetUIComponent<RawImage>("_mapFOW")!;
        var tiles = picture.Object.Get<ImageSetOld>()!;
        var expected = new PixelTexture(picture.Texture!.Width, picture.Texture.Height);
        // Two sections side by side touch three by two corners of the grid, so six cells get a
        // picture. The rest must stay as in a new texture, which also shows that the fog missing
        // from closed land leaves no mark.
        foreach (var (x, y, index) in new[] { (3, 4, 18), (4, 4, 26), (5, 4, 7), (3, 5, 15), (4, 5, 17), (5, 5, 1) })
            expected.Write(tiles[index]!.ReadPixels(), x * expected.Width / 11, y * expected.Height / 11);
        Assert.Equal(expected.Pixels.Bytes, picture.Texture.ReadPixels().Bytes);
    }
}
