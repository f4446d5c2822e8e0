using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;
using static Orvo.Game.Packet.GuildWar;
using static Orvo.Game.RESULT_CODE;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

/// <summary>Tests how the client follows a war, and its pages, with answers that the tests write.</summary>
public sealed class GuildWarTests : IDisposable
{
    const int Master = 3, Day = 86_400;
    const long Foes = 200, Friends = 300;

    TestTown town = null!;

    static GuildSupervisor.WarProcedure War => Director.guild.war;
    static UIBase Room => Director.ui.GetUI("ui_guildWarMain")!;
    static UI2D_GuildWarMain_Player[] Islands => [.. Room.Object.GetAllInChildren<UI2D_GuildWarMain_Player>()];

    static bool IsWaiting => SystemUI.canvas.Object.GetInChildren<UISys_Waiting>() is { isShow: true };

    public void Dispose() => town.Dispose();

    void LogIn(GUILD_WAR_STATE_TYPE step, int grade = 0, int secondsLeft = Day, int hqLevel = 5, Money vault = default)
    {
        town = new TestTown(hqLevel);
        My.SetGuildInfo(new GuildInfoForTown { guildIdx = 7, g_name = "Foxes", memberGrade = grade });
        Director.guild.Initialize(step, "first", NetTimer.Now + secondsLeft, Side("Foxes"), Side("Reef"), vault);
    }

    static GuildWarInfo Side(string name, int stars = 0, int destroyed = 0, int buildings = 100) =>
        new() { g_name = name, gwStar = stars, gwBdDestructionCnt = destroyed, gwDbCnt = buildings, victoryGold = 1500 };

    /// <summary>The map of one side of a war: five members, the last of the line-up first.</summary>
    static AnsMapInfo Map(GUILD_WAR_STATE_TYPE step, long firstUid = Foes, string key = "first", int lostStars = 0) => new()
    {
        gwState = step, gwSessionkey = key, nextStepDate = NetTimer.Now + Day, type = firstUid == Friends ? 1 : 0,
        m_list =
        [
            .. Enumerable.Range(1, 5).Reverse().Select(place => new GuildWarMemberInfo
            {
                uid = firstUid + place, nick = $"<b>N{firstUid + place}", batchNum = place, lostStar = lostStars, battleCnt = 1,
            }),
        ],
    };

    void OpenRoom(AnsMapInfo map)
    {
        Room.Show();
        Assert.Equal("gw/map_info", town.TakePaths());
        town.Line.Answer(map);
    }

    static bool Shows(string element) => Room.GetUIObject(element)!.IsActiveInHierarchy;

    [Theory]
    [InlineData(null, none, Day, 600)]
    [InlineData(null, CANCEL_MATCH, 0, 600)]
    [InlineData(null, REQ_MATCH, 0, 180)]
    [InlineData(null, START_GW, 0, 30)]
    [InlineData(null, START_GW, 5000, 5000)]
    [InlineData("ui_battleMode", REQ_MATCH, 0, 60)]
    [InlineData("ui_battleMode", PREPARATORY_GW, 0, 10)]
    [InlineData("ui_guildWarMain", CANCEL_MATCH, 0, 60)]
    [InlineData("ui_guildWarMain", none, 0, 600)]
    public void The_war_is_asked_for_once_when_its_interval_has_passed(
        string? page, GUILD_WAR_STATE_TYPE step, int secondsLeft, int interval)
    {
        LogIn(step, Master, secondsLeft);
        if (page is not null)
            Director.ui.Show(page);
        town.Skip(interval - 2);
        Assert.Empty(town.TakeSent().OfType<ReqBriefInfo>());
        town.Skip(4);
        town.Skip(interval + 2);
        Assert.Single(town.TakeSent().OfType<ReqBriefInfo>());
    }

    [Theory]
    [InlineData(none, "guild")]
    [InlineData(none, "lobby")]
    [InlineData(END_GW, "guild")] // of the last war, whose result stays for a day
    public void Who_opens_a_page_about_the_war_sees_one_that_was_just_called(GUILD_WAR_STATE_TYPE known, string place)
    {
        const int WarTab = 3;
        LogIn(known);
        var guild = (UI2D_GuildMain)Director.ui.GetUI("ui_guildMain")!;
        var lobby = (UI2D_BattleMode)Director.ui.GetUI("ui_battleMode")!;
        town.Skip(20);
        town.TakeSent();
        Open();
        town.Line.AnswerLast<ReqBriefInfo>(
            new AnsBriefInfo { gwState = PREPARATORY_GW, gwSessionkey = "second", nextStepDate = NetTimer.Now + Day });
        Assert.Contains(LocalHelper.GetText("GUILDWAR_DAY_TITLE_PREPARE"), (place == "guild" ? guild : (UIBase)lobby).Reads());

        Open(); // at once again, which is no reason to ask
        Assert.Single(town.TakeSent().OfType<ReqBriefInfo>());

        void Open()
        {
            if (place == "guild")
            {
                guild.Refresh();
                guild.Press("tabWar");
            }
            else
            {
                lobby.Show();
                lobby.Select(WarTab);
            }
            town.Run();
        }
    }

    [Fact]
    public void A_new_guild_and_a_wish_to_take_part_are_followed_by_a_question_at_once()
    {
        LogIn(none);
        My.UpdateGuildInfo(new Net.Struct.GuildInfo { guildIdx = 8 }, [new GuildMemeberInfo { uid = My.uid }]);
        town.Run();
        Assert.Equal("gw/gw_brief_info", town.TakePaths());
        town.Line.Answer(new AnsBriefInfo());

        List<bool> told = [];
        War.ReqChangeParticipation(false, told.Add);
        War.ReqChangeParticipation(true, told.Add);
        town.Line.Answer(new Packet.Guild.AnsWarParticipation { ptp = 1 });
        Assert.Equal("guild/participation_gw gw/gw_brief_info", town.TakePaths());
        Assert.Equal([true], told);
    }

    [Fact]
    public void The_next_war_replaces_the_members_of_the_last_one()
    {
        LogIn(END_GW);
        OpenRoom(Map(END_GW));
        town.Skip(601);
        town.Line.Answer(Map(PREPARATORY_GW, Foes + 10, "second"));
        Assert.Equal([211, 212, 213, 214, 215], Islands.Select(island => island.info.uid));
        Assert.Contains("1. ‹b›N211", Room.Reads());
    }

    [Fact]
    public void A_war_that_ends_while_one_watches_fills_the_vault()
    {
        LogIn(START_GW);
        OpenRoom(Map(END_GW));
        Assert.Equal("gw/gw_brief_info", town.TakePaths());
        town.Line.Answer(new AnsBriefInfo { gwState = END_GW, gwSessionkey = "first", gwReward = new(gold: 900) });
        Assert.Equal((900, 5), (War.rewardStorage[ResHelper.GOLD], Islands.Length));
    }

    [Fact]
    public void A_war_that_ends_behind_a_closed_guild_popup_holds_nobody_up()
    {
        LogIn(START_GW);
        var popup = (UI2D_GuildMain)Director.ui.GetUI("ui_guildMain")!;
        popup.Refresh();
        popup.Press("tabWar");
        town.Line.Answer(new AnsWarHistory());
        popup.Hide();
        War.ReqBriefInfo(null);
        town.Line.Answer(new AnsBriefInfo { gwState = END_GW, gwSessionkey = "first" });
        Assert.Equal((END_GW, false), (War.step, IsWaiting));
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(Master, true)]
    public void A_map_that_fails_ends_the_war_and_only_the_master_stays(int grade, bool stays)
    {
        LogIn(START_GW, grade);
        OpenRoom(Map(START_GW));
        town.Skip(121);
        town.Line.Answer(new AnsMapInfo(), GUILD_POPUP_DESC_ERROR_INACTIVE_GW_MAP);
        Assert.Equal((none, 0, stays), (War.step, War.GetWarMembers(0).Count, Room.isShow));
        Assert.Equal(stays, Shows("_welConfirm"));
    }

    [Fact]
    public void Who_hears_of_an_exclusion_in_the_war_room_finds_no_page_of_that_guild_open()
    {
        LogIn(START_GW);
        Director.ui.Show("ui_guildMain");
        town.Line.Answer(new Packet.Guild.AnsGuildInfo { guildInfo = new() { guildIdx = 7 }, guildMemeberInfos = [] });
        town.TakeSent();
        OpenRoom(Map(START_GW));
        SystemUI.ErrorMessage(GUILD_POPUP_DESC_ERROR_IS_NOT_BELONG_GUILD);
        SystemUI.canvas.Object.GetInChildren<UISys_MessageBox>()!.Object.Get<Scope>()!.Find<Button>("_confirm")!.Clicked!();
        town.Line.Answer(new Packet.Guild.AnsGuildInfo(), GUILD_POPUP_DESC_ERROR_NOT_FOUND_EXILE_MEMBER);
        town.Run();
        Assert.False(Room.isShow);
        Assert.Equal(GuildPageIndexes.Search, Director.ui.GetUI<UI2D_GuildMain>("ui_guildMain")!.CurPageIdx);
    }

    [Fact]
    public void A_members_battles_are_asked_for_once_and_again_when_the_map_shows_news()
    {
        LogIn(START_GW);
        OpenRoom(Map(START_GW));
        Islands[3].Select();
        var battle = new GuildWarBattleHistoryInfo
        {
            nick = "Victim", attNick = "Raider", preStar = 1, star = 1, destorydBdPreCnt = 1, destorydBdCnt = 1, bdCnt = 3,
        };
        town.Line.Answer(new AnsTargetInfo { uid = Foes + 4, attHist = battle, defHist = [battle with { bdCnt = 0 }] });
        Assert.Equal(("Victim|66.67 %", "Raider|0.00 %"), (Room.Reads("_playerAtkRecGrid"), Room.Reads("_playerDefRecGrid")));

        Room.Press("_playerNext");
        town.Line.Answer(new AnsTargetInfo { uid = Foes + 5 });
        Assert.Equal(("‹b›N205", true, true), (Room.Reads("_playerName"), Shows("_noAtkRec"), Shows("_noDefRec")));
        Assert.False(Room.GetUIComponent<Button>("_playerNext")!.IsInteractable);
        Room.Press("_playerPrev");
        Assert.Equal("gw/target_info gw/target_info", town.TakePaths());

        Room.Press("_playerGridBtn");
        Assert.False(Shows("_playerInfoPanel"));
        town.Skip(121);
        town.Line.Answer(Map(START_GW, lostStars: 2));
        Islands[3].Select();
        Assert.IsType<ReqTargetInfo>(town.TakeSent()[^1]);
    }

    [Fact]
    public void An_island_is_clicked_where_it_is_seen()
    {
        LogIn(PREPARATORY_GW);
        OpenRoom(Map(PREPARATORY_GW));
        town.Run(3);
        var (picture, pointers) = (UIManager.GetRectFromRT(Islands[0].RTM), town.Game.Stage.Parts.Get<Pointers>());
        foreach (var (x, y, isSeen) in ((float, float, bool)[])
        [
            (0.5f, 0.5f, true), // its land
            (0.49f, 0.1f, true), // its lighthouse
            (0.5f, 0.92f, true), // its name
            (0.04f, 0.1f, false), // the sea
            (0.96f, 0.74f, false),
        ])
            Assert.Equal(isSeen, IsIslandAt(x, y));

        const float frame = 1.01f; // below its name, while it is selected
        Assert.False(IsIslandAt(0.5f, frame));
        Islands[0].Select();
        town.Line.Answer(new AnsTargetInfo { uid = Foes + 1 });
        Assert.True(IsIslandAt(0.5f, frame));

        bool IsIslandAt(float x, float y)
        {
            var point = picture.Min + picture.Size * new System.Numerics.Vector2(x, y);
            var under = pointers.MakeEvent(point with { Y = Device.ScreenSize.Y - point.Y }).Hit.Object;
            return under?.GetInParents<UI2D_GuildWarMain_Player>() == Islands[0];
        }
    }

    [Fact]
    public void The_own_side_slides_in_and_the_page_opens_on_the_other_again()
    {
        LogIn(PREPARATORY_GW);
        OpenRoom(Map(PREPARATORY_GW));
        var grid = Room.GetUIComponent<UIRect>("_playerGrid")!;
        Room.Press("_changeSide");
        Room.Press("_changeSide");
        town.Run(1);
        town.Line.Answer(Map(PREPARATORY_GW, Friends));
        Assert.Equal((grid.Size.X / 2, "Foxes", 10), (grid.AnchoredPosition.X, Room.Reads("_viewClanName"), Islands.Length));

        Room.Press("_changeSide");
        Room.Hide();
        Room.Show();
        town.Run(1);
        Assert.Equal((0, "Reef", 5), (grid.AnchoredPosition.X, Room.Reads("_viewClanName"), Islands.Length));
    }

    [Theory]
    [InlineData(9, 10, 8, 90, 100, "War won!")]
    [InlineData(7, 90, 8, 10, 100, "War lost")]
    [InlineData(8, 51, 8, 50, 100, "War won!")]
    [InlineData(8, 51, 8, 30, 50, "War lost")]
    [InlineData(8, 50, 8, 25, 50, "A draw")]
    public void Stars_decide_the_result_and_then_the_share_of_ruins(
        int stars, int destroyed, int theirStars, int lost, int ownBuildings, string title)
    {
        LogIn(END_GW, hqLevel: 4);
        var map = Map(END_GW);
        map.myGuildWarInfo = Side("Foxes", stars, destroyed, ownBuildings);
        map.oppGuildWarInfo = Side("Reef", theirStars, lost);
        OpenRoom(map);
        Room.Press("_showResult");
        Assert.Equal((title, "1,500|0"), (Room.Reads("_result.result"), Room.Reads("_result.rewardsTM")));
        Assert.Equal(title == "War lost", Room.Reads("_victoryBonus").Contains("30% of the treasure"));
        Assert.False(Shows("_result.startWar"));
    }

    /// <param name="crew">A letter for each member: w is willing, u unwilling, x has no war layout.</param>
    [Theory]
    [InlineData("uwwxwwww", "wwwww")]
    [InlineData("uuwxuwuu", "uuuww")]
    [InlineData("xwuxx", "uw")]
    public void The_lot_prefers_the_willing_and_never_draws_who_has_no_war_layout(string crew, string drawn)
    {
        LogIn(none, Master);
        var page = Director.ui.GetUI("ui_guildWarMatch")!;
        page.Show();
        town.Line.Answer(new AnsMatchInfo
        {
            guildMemeberInfos =
            [
                .. crew.Select((kind, i) => new GuildMemeberInfo
                {
                    uid = i, nick = "", gwParticipation = kind == 'u' ? 0 : 1, mapIdx = kind == 'x' ? -1 : 2,
                }),
            ],
        });
        page.Press("_selAuto");
        Assert.Equal($"{drawn.Length}", page.Reads("_selCountValue"));
        Assert.Equal(drawn.Length == 5, page.GetUIComponent<Button>("_selConfirm")!.IsInteractable);
        if (drawn.Length < 5)
            return;
        page.Press("_selConfirm");
        long[] entered = Assert.IsType<ReqMatch>(town.TakeSent()[^1]).BIDS!;
        Assert.Equal(drawn, string.Concat(entered.Select(uid => crew[(int)uid]).Order()));
        Assert.Equal(REQ_MATCH, War.step);
        town.Line.Answer(new AnsMatch(), GUILD_POPUP_DESC_ERROR_WRONG_MEMBER_CNT);
        Assert.Equal(none, War.step);
    }

    [Fact]
    public void A_search_that_is_called_off_too_late_leads_to_the_war()
    {
        LogIn(REQ_MATCH, Master);
        War.ReqMatchCancel(null);
        town.Line.Answer(new AnsMatchCancel(), GUILD_POPUP_DESC_ERROR_CANCEL_FAIL_NOT_MATCH_STATE);
        Assert.Equal((REQ_MATCH, "gw/cancel_match gw/gw_brief_info", true), (War.step, town.TakePaths(), IsWaiting));
        town.Line.Answer(new AnsBriefInfo { gwState = PREPARATORY_GW });
        Assert.Equal((PREPARATORY_GW, false), (War.step, IsWaiting));
    }

    [Fact]
    public void A_polls_answer_leaves_the_waiting_indicator_of_other_requests()
    {
        LogIn(none);
        town.Skip(601);
        War.ReqStorageReward(null);
        town.Line.AnswerLast<ReqBriefInfo>(new AnsBriefInfo());
        Assert.True(IsWaiting);
        town.Line.AnswerLast<ReqReward>(new AnsReward());
        Assert.False(IsWaiting);
    }

    [Theory]
    [InlineData(600, 300)]
    [InlineData(2000, 0)]
    public void The_vault_slides_down_to_what_the_stores_could_not_hold(int room, int rest)
    {
        LogIn(none, hqLevel: 4, vault: new(gold: 900));
        var (page, bar) = (Director.ui.GetUI("ui_guildStorage")!, Director.ui.GetUI("ui_buildSelect")!);
        int before = My.maxResources[ResHelper.GOLD] - room, taken = 900 - rest;
        My.SetResource(RESOURCE_TYPE.GOLD, before);
        Director.selection = Town.allianceController!.actor;
        Assert.EndsWith("Guild vault|!", bar.Reads());
        page.Show();
        page.Press("_collect");
        town.Line.Answer(new AnsReward
        {
            money = new(gold: before + taken), bill = new(gold: taken), remainRewardBill = new(gold: rest),
        });
        town.Run(3);
        Assert.Matches($@"^{rest} / [\d,]+\|0 / [\d,]+$", page.Reads("_resTM"));
        Assert.False(page.GetUIComponent<Button>("_collect")!.IsInteractable);
        Assert.EndsWith("Guild vault", bar.Reads());
    }
}
