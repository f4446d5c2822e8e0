using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Game.GuildHelper;
using static Orvo.Game.Packet.Guild;
using static Orvo.Game.RESULT_CODE;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

/// <summary>Tests the guild popup with answers that the tests write: those that the local world seldom or never gives.</summary>
public sealed class GuildPageTests : IDisposable
{
    readonly TestTown town = new(hqLevel: 5);

    static UI2D_GuildMain Popup => Director.ui.GetUI<UI2D_GuildMain>("ui_guildMain")!;
    static UIBase Profile => Popup.GetUIComponent<UIBase>("information")!;
    static UIBase Tooltip => Director.tooltip.GetTooltipGuildAdmin()!;
    static UIBase Message => Director.ui.GetUI("ui_gamePopup")!;
    static string Toast => Director.ui.GetUI("ui_alarm")!.Reads();

    public void Dispose() => town.Dispose();

    static T[] Rows<T>() where T : UIBase => [.. Popup.Object.GetAllInChildren<T>()];

    static SearchGuildInfo Listed(uint id, int points) =>
        new() { guildIdx = id, g_name = $"G{id}", exp = points, rank = (int)id };

    /// <summary>
    /// The player's guild, with the player and one member of each grade up to first mate, who are listed in that order.
    /// </summary>
    static AnsGuildInfo Own(MemberGrade grade) => new()
    {
        guildInfo = new() { guildIdx = 7, g_name = "<b>Foxes", intro = "<color=#f00>Ahoy", tag = "#7" },
        guildMemeberInfos =
        [
            new() { uid = My.uid, nick = "Me", memberGrade = (int)grade, mapIdx = -1 },
            .. Enumerable.Range(0, 3).Select(other =>
                new GuildMemeberInfo { uid = 50 + other, nick = $"<i>M{other}", memberGrade = other, tp = 9 - other }),
        ],
    };

    void Open(AnsGuildInfo answer, RESULT_CODE result = SUCCESS)
    {
        Director.ui.GetUI("ui_townMain")!.GetUIComponent<Button>("btnGuild")!.Clicked!();
        town.Line.Answer(answer, result);
        town.TakeSent();
    }

    [Theory]
    [InlineData(MemberGrade.Normal, "Leave|Crew|Wars", "", "")]
    [InlineData(MemberGrade.Excellent, "Leave|Crew|Requests|Wars", "", "")]
    [InlineData(MemberGrade.ViceMaster, "Leave|Settings|Crew|Requests|Wars", "Promote|Exclude", "")]
    [InlineData(
        MemberGrade.Master, "Disband|Settings|Crew|Requests|Wars", "Promote|Make master|Exclude",
        "Demote|Make master|Exclude")]
    public void A_grade_is_offered_what_it_may_do(MemberGrade grade, string buttons, string onSailor, string onFirstMate)
    {
        Open(Own(grade));
        Assert.Contains($"Region|{buttons}|", Profile.Reads());
        Assert.Equal((onSailor, onFirstMate, ""), (ActionsOn(0), ActionsOn(2), ActionsOn(3)));

        static string ActionsOn(int row)
        {
            Tooltip.Hide();
            Rows<UI2D_GuildMember_Item>()[row].Press("_btnMemberItem");
            return Tooltip.isShow ? Tooltip.Reads() : "";
        }
    }

    [Fact]
    public void Tags_in_what_players_write_stay_plain_text()
    {
        Open(Own(MemberGrade.Normal));
        var written = Popup.Object.GetAllInChildren<Text>().Where(text => text.Value.Contains('<')).ToList();
        Assert.Equal(5, written.Count);
        Assert.DoesNotContain(written, text => text.HasTags);
    }

    [Fact]
    public void Members_are_sorted_by_strength_or_by_their_week()
    {
        var guild = new GuildInfo();
        guild.SetMembers(
        [
            new() { uid = 6, wmp = 1 }, new() { uid = 5 }, null, new() { uid = 4, memberGrade = 1 }, new() { uid = 3, lv = 1 },
            new() { uid = 2, tp = 1 }, new() { uid = 1, tier = 1 },
        ]);
        guild.SortMembers(forMission: false);
        Assert.Equal([1, 2, 3, 4, 5, 6], guild.members.Select(member => member.uid));
        guild.SortMembers(forMission: true);
        Assert.Equal((1, 2), (guild.GetMember(6)!.index, guild.GetMember(1)!.index));
    }

    [Fact]
    public void Searches_wait_for_the_cooldown_and_a_visit_leads_back_to_its_list()
    {
        Open(new() { searchGuildInfos = [Listed(1, 900), null, Listed(2, 400)] });
        Popup.Press("search._btnSearch");
        Assert.Equal("", town.TakePaths());
        Assert.Equal(["G2", "G1"], Rows<UI2D_GuildSearchPage_Item>().Select(row => row.Reads("_name")));
        town.Run(6.1f);
        Popup.Press("search._btnSearch");
        town.Line.Answer(new AnsSearchGuild());
        Assert.Equal(("guild/search_guild", "There is no such guild."), (town.TakePaths(), Toast));

        Popup.Press("tabRanking");
        town.Line.Answer(new AnsRankGuild { rankGuildInfos = [Listed(1, 900)] });
        Rows<UI2D_GuildPageRank_Item>().Single().Press("_btnGuildInfo");
        town.Line.Answer(new AnsVisitGuild { guildInfo = new() { guildIdx = 1 } });
        Assert.Contains("Join|Crew|Wars|Back to the list", Profile.Reads());
        Profile.Press("_subPage._btnPrev");
        Assert.Single(Rows<UI2D_GuildPageRank_Item>());
        Assert.Equal("guild/top_rank_list guild/visit_guild", town.TakePaths());
    }

    [Fact]
    public void A_member_finds_guilds_unlike_the_own_one()
    {
        var own = Own(MemberGrade.Normal);
        own.guildInfo = own.guildInfo!.Value with
        {
            region = LocationDataCollection.inst.FirstRows()[^1].id,
            reqTier = InvadePVPClassDataCollection.inst.FirstRows()[^1].id,
        };
        Open(own);
        town.Run(6.1f);
        Popup.Press("tabSearch");
        var search = Assert.IsType<ReqSearchGuild>(town.TakeSent()[^1]);
        Assert.Equal((GuildRules.AnyRegion, GuildRules.LowestTier), ((uint)search.RG, (uint)search.RT));
    }

    [Fact]
    public void Who_looks_for_the_answer_to_a_request_lands_in_the_guild_that_accepted()
    {
        Open(new());
        Popup.Press("tabRequests");
        town.Line.Answer(new AnsUserJoinList { searchGuildInfos = [Listed(7, 900)] });
        Assert.Equal("guild/user_join_list", town.TakePaths());
        Rows<UI2D_GuildSearchPage_Item>().Single(static row => row.Object.IsActiveInHierarchy).Press("_btnCancel");
        town.Line.Answer(new AnsCancelReqJoin(), GUILD_POPUP_DESC_ERROR_NOT_FOUND_REQ_APPLYINFO);
        town.Line.Answer(new AnsUserJoinList());
        town.Line.Answer(Own(MemberGrade.Normal));
        town.Run();
        Assert.Equal((true, GuildPageIndexes.Information), (My.joinedGuild, Popup.CurPageIdx));
    }

    static void HearGuild(string text = "Hi") => Director.clientNet.OnEvent(
        "guild_message", [.. new ChattingMessage(9, "Jo", text, 1).ToGuildMessage().Select(static part => $"{part}")]);

    [Fact]
    public void The_town_finds_out_about_an_acceptance_and_an_exclusion_and_interrupts_nobody()
    {
        var bar = Director.ui.GetUI("ui_user")!;
        HearGuild();
        town.Run();
        HearGuild();
        Assert.Equal(("guild/guild_info", false), (town.TakePaths(), SystemUI.isWaiting));
        town.Line.Answer(Own(MemberGrade.Normal));
        town.Run();
        Assert.Contains("Foxes", bar.Reads());
        Assert.DoesNotContain("guild_info", town.TakePaths());

        Director.ui.Show("ui_credit");
        Director.clientNet.OnEvent("guild_message", []);
        town.Run(1);
        Assert.Empty(town.TakePaths()); // the server tells an exclusion only once
        Director.ui.Hide("ui_credit");
        town.Run(1);
        Assert.Equal("guild/guild_info", town.TakePaths());
        town.Line.Answer(new AnsGuildInfo { guildRetired = 1 });
        town.Run();
        Assert.Contains("No guild yet", bar.Reads());
        Assert.Contains("No longer in the guild", Message.Reads());
    }

    [Theory]
    [InlineData("Sal", "guild/guild_info")]
    [InlineData("Kim", "")]
    public void A_new_master_can_call_a_war_without_having_opened_the_guild(string heir, string asked)
    {
        Open(Own(MemberGrade.Normal));
        Popup.Hide();
        town.Run(1);
        town.TakeSent();
        HearGuild(ChatHelper.GenMsg(ChatHelper.SID.GUILD_DELEGATION_MASTER_MEMBER, "Jo", heir));
        town.Run(1);
        Assert.Equal(asked, town.TakePaths());
        if (asked == "")
            return;
        town.Line.Answer(Own(MemberGrade.Master));
        Assert.Equal((int)MemberGrade.Master, My.guildInfo!.GetMyGrade());
    }

    [Fact]
    public void A_guild_that_accepts_a_player_who_goes_on_searching_shows_at_once()
    {
        Open(new());
        HearGuild();
        town.Run();
        Assert.Equal("guild/guild_info", town.TakePaths());
        town.Line.Answer(Own(MemberGrade.Normal));
        town.Run();
        Assert.Equal(GuildPageIndexes.Information, Popup.CurPageIdx);
        Assert.EndsWith("Welcome aboard!", Toast);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void News_that_come_before_an_older_answer_are_not_lost(bool isMember)
    {
        var older = isMember ? Own(MemberGrade.Normal) : new();
        Open(older);
        Popup.Hide();
        town.Run(1);
        Director.ui.Show("ui_guildMain");
        town.TakeSent();
        if (isMember)
            Director.clientNet.OnEvent("guild_message", []); // excluded
        else
            HearGuild(); // accepted
        town.Line.Answer(older);
        town.Run(1);
        Assert.Equal("guild/guild_info", town.TakePaths());
    }

    [Fact]
    public void A_name_that_is_taken_leaves_the_form_as_it_was()
    {
        Open(new());
        My.SetResource(RESOURCE_TYPE.GOLD, Constants.GUILD_CREATE_COST);
        Popup.Press("tabFound");
        var form = Popup.GetUIComponent<UIBase>("foundation")!;
        var name = form.GetUIComponent<InputField>("_inputFieldGuildName")!;
        var intro = form.GetUIComponent<InputField>("_inputFieldtxtGuildDesc")!;
        (name.Text, intro.Text) = ("Puffins", "We sail at dawn");
        Director.guild.setting.joinType = (int)GUILD_JOIN_TYPE.APPROVAL;
        form.Press("_btnConfirm");
        town.Line.Answer(new AnsCreate(), GUILD_POPUP_DESC_ERROR_GUILD_NAME_WRONG);
        town.Run();
        Assert.Equal(
            ("guild/create", true, "Puffins", "We sail at dawn"), (town.TakePaths(), form.isShow, name.Text, intro.Text));
        Assert.Equal((int)GUILD_JOIN_TYPE.APPROVAL, Director.guild.setting.joinType);
    }

    [Fact]
    public void A_click_on_the_tab_that_is_on_leads_back_to_its_page()
    {
        Open(Own(MemberGrade.Master));
        Profile.Press("_btnSetting");
        Popup.Press("tabMembers");
        Assert.Equal((true, false), (Profile.isShow, Popup.GetUIComponent<UIBase>("foundation")!.isShow));

        Popup.Press("tabRanking");
        town.Line.Answer(new AnsRankGuild { rankGuildInfos = [Listed(1, 900)] });
        Rows<UI2D_GuildPageRank_Item>()[^1].Press("_btnGuildInfo");
        town.Line.Answer(new AnsVisitGuild { guildInfo = new() { guildIdx = 1 } });
        Assert.DoesNotContain("Join|", Profile.Reads()); // a member would be refused
        Popup.Press("tabRanking");
        Assert.Equal((false, null), (Profile.isShow, Director.guild.visitGuild));
    }

    [Fact]
    public void A_double_click_promotes_once_and_a_refused_disbanding_is_not_reported_as_done()
    {
        Open(Own(MemberGrade.Master));
        Rows<UI2D_GuildMember_Item>()[0].Press("_btnMemberItem");
        Tooltip.Press("_btnPromotion");
        Tooltip.Press("_btnPromotion");
        Assert.Equal("guild/set_grade", town.TakePaths());
        town.Line.Answer(new AnsSetGrade(), GUILD_POPUP_DESC_ERROR_NOT_AUTHORIZED);
        Assert.True(Tooltip.interactable);

        Profile.Press("_btnDisband");
        Assert.Equal(("", "Disband the guild?"), (town.TakePaths(), Message.Reads("txt_title")));
        Message.Press("bt_ok");
        town.Line.Answer(new AnsDisband(), GUILD_POPUP_DESC_ERROR_BREAK_UP_REMAIN_MEMBER);
        Assert.Equal(("guild/disband", ""), (town.TakePaths(), Toast));
    }

    [Theory]
    [InlineData(GUILD_WAR_STATE_TYPE.CANCEL_MATCH)]
    [InlineData(GUILD_WAR_STATE_TYPE.START_GW)]
    [InlineData(GUILD_WAR_STATE_TYPE.END_GW)]
    public void During_a_war_the_master_is_told_that_he_cannot_disband(GUILD_WAR_STATE_TYPE step)
    {
        Open(Own(MemberGrade.Master));
        Director.guild.Initialize(step, "war", NetTimer.Now + 500, null, null, default);
        Profile.Press("_btnDisband");
        Assert.Equal("", town.TakePaths());
        Assert.StartsWith(LocalHelper.GetText("GAMEPOPUP_GUILDWAR_TITLE_CANNOT_DISBAND"), Message.Reads());
    }

    [Fact]
    public void An_answer_that_comes_after_the_town_was_left_opens_nothing()
    {
        Popup.Show();
        town.Game.Add(OrvoC.Scenes.World);
        Director.ChangeScene(OrvoC.Scenes.World);
        town.Run(1);
        town.Line.Answer(Own(MemberGrade.Normal));
        Assert.Equal((true, false), (My.joinedGuild, Popup.isShow));
    }

    [Fact]
    public void A_popup_that_was_closed_after_an_applicant_was_accepted_stays_closed()
    {
        Open(Own(MemberGrade.Master));
        Profile.Press("_subPage.requests");
        town.Line.Answer(new AnsGuildJoinList { guildReqJoinUserInfos = [new() { uid = 60, nick = "Jo" }] });
        Rows<UI2D_GuildMember_Item>().Single().Press("_btnApproval");
        Popup.Hide();
        town.TakeSent();
        town.Line.Answer(new AnsDecisionReqJoin());
        Assert.Equal("", town.TakePaths());
    }

    [Theory]
    [InlineData("tabMembers", GuildPageIndexes.Information)]
    [InlineData("tabMissions", GuildPageIndexes.Mission)]
    public void A_late_answer_does_not_lead_away_from_another_tab(string tab, GuildPageIndexes shown)
    {
        Open(Own(MemberGrade.Master));
        Profile.Press("_btnSetting");
        Popup.Press("foundation._btnSaveSetting");
        Popup.Press(tab);
        town.Line.Answer(new AnsSetGuildInfo());
        town.Line.Answer(Own(MemberGrade.Master));
        town.Run();
        Assert.Equal((shown, shown == GuildPageIndexes.Information), (Popup.CurPageIdx, Profile.isShow));
    }

    [Fact]
    public void A_member_leaves_without_a_chat_and_can_do_nothing_else_meanwhile()
    {
        Open(Own(MemberGrade.Normal));
        Profile.Press("_btnLeave");
        Message.Press("bt_centerOk");
        Assert.Equal("guild/withdraw_member", town.TakePaths());
        Assert.True(SystemUI.canvas.Object.GetInChildren<UISys_Waiting>()?.isShow);
        town.Line.Answer(new AnsWithdraw());
        town.Line.Answer(new AnsGuildInfo());
        Assert.Equal((false, GuildPageIndexes.Search), (My.joinedGuild, Popup.CurPageIdx));
    }

    [Fact]
    public void Who_was_excluded_while_changing_something_lands_on_the_search_and_is_told()
    {
        Open(Own(MemberGrade.ViceMaster));
        Profile.Press("_btnSetting");
        Popup.Press("foundation._btnSaveSetting");
        town.Line.Answer(new AnsSetGuildInfo());
        town.Line.Answer(new AnsGuildInfo(), GUILD_POPUP_DESC_ERROR_NOT_FOUND_EXILE_MEMBER);
        town.Run();
        Assert.Equal((false, GuildPageIndexes.Search), (My.joinedGuild, Popup.CurPageIdx));
        Assert.StartsWith("No longer in the guild", Message.Reads());
    }

    [Theory]
    [InlineData(3, 2, 10, 90, 100, "10.00 %", true, false)]
    [InlineData(2, 2, 10, 11, 100, "10.00 %", false, true)]
    [InlineData(2, 2, 50, 50, 100, "50.00 %", false, false)]
    [InlineData(0, 0, 0, 0, 0, "0.00 %", false, false)]
    public void A_past_war_is_won_by_stars_and_then_by_ruins(
        int stars, int theirStars, int ruins, int theirRuins, int buildings, string share, bool isWon, bool isLost)
    {
        Open(Own(MemberGrade.Normal));
        Profile.Press("_subPage.wars");
        var war = new GuildWarResultHistInfo
        {
            gwStar = stars, oppGwStar = theirStars, gwBdDestructionCnt = ruins, oppGwBdDestructionCnt = theirRuins,
            gwDbCnt = buildings, oppGwDbCnt = buildings, endDate = NetTimer.Now + 500,
        };
        town.Line.Answer(new Packet.GuildWar.AnsWarHistory { rhlist = [war] });
        var row = Rows<UI2D_GuildMain_WarRecordItem>().Single();
        Assert.Equal((isWon, isLost), (row.GetUIObject("_left._winImg")!.Active, row.GetUIObject("_right._winImg")!.Active));
        Assert.Contains($"{share}|just now", row.Reads());
    }
}
