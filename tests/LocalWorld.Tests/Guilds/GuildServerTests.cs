/*
 * Tests the guild rules by sending requests straight to the local server, without the client's
 * pages. Tests prepare a guild by requests, by orders or by a change in the store, move time with
 * Wait and read the result from answers. A refusal is checked together with the books, which it
 * must leave untouched, and after each test the member lists are compared with the table of
 * memberships. A second class runs a guild for ten weeks, asked once or hourly, and expects the
 * same text from both runs.
 */
using System.Text.Json;
using Orvo.Game;
using Orvo.Game.Net.Struct;
using static Orvo.Game.GUILD_JOIN_TYPE;
using static Orvo.Game.GuildHelper;
using static Orvo.Game.GuildHelper.MemberGrade;
using static Orvo.Game.Packet.Guild;
using static Orvo.Game.RESULT_CODE;
using PVE = Orvo.Game.Packet.PVE;
using PVP = Orvo.Game.Packet.InvadePVP;

namespace Orvo.LocalWorld.Tests;

public sealed class GuildServerTests : IDisposable
{
    const long Minute = Calendar.Minute, Day = Calendar.Day, Week = Calendar.Week;
    /// <summary>
    /// The ids follow the order in which the world creates its guilds. Eight exist at birth, so 9
    /// is the id of the first guild that a test founds or gets with the order "guild=own".
    /// </summary>
    const long Puffins = 1, Lanterns = 2, Breakers = 5, Pearlers = 6, Swallows = 7, Founded = 9;
    const long MyUid = Store.FirstUid;
    /// <summary>
    /// The first two are kinds of chest and the last two the period it belongs to, as Chest puts
    /// them into the request.
    /// </summary>
    const int Daily = 1, Weekly = 2, Past = 1, Present = 2;

    readonly TestWorld world = new("town=Dagny", "fuel=5000", "luck=1");

    Caller Me => world.Me;
    /// <summary>
    /// Each use sends a new request. Two reads in one expression can therefore differ, and a read
    /// can also use up something that is told once.
    /// </summary>
    AnsGuildInfo Mine => Me.Do(new ReqGuildInfo());
    GuildMemeberInfo[] Members => [.. Mine.guildMemeberInfos.OfType<GuildMemeberInfo>()];
    long[] Applicants => [.. Me.Do(new ReqGuildJoinList()).guildReqJoinUserInfos.Select(user => user!.Value.uid)];

    /// <summary>All guilds as one text, which a refusal must leave as it is.</summary>
    string GuildBooks => world.Host.Inspect(BooksOf);

    /// <summary>
    /// Equal texts mean that the guilds agree in everything that is serialized, in the same order.
    /// Other tests use this to compare whole runs.
    /// </summary>
    internal static string BooksOf(Realm realm) =>
        string.Join('\n', realm.Store.AllGuilds().Select(guild => JsonSerializer.Serialize(guild, GuildJson.Default.Guild)));

    /// <summary>
    /// Checks that, whatever a test has done, the member lists of the guilds and the table of memberships agree.
    /// </summary>
    public void Dispose()
    {
        string[] wrong = world.Host.Inspect(realm =>
        {
            // A uid that is in no list gives the default 0, which must be what the table says of a
            // player without a guild. A uid in two lists makes SingleOrDefault throw. The range
            // takes in the captains from 101 and the players from 1001.
            var listed = realm.Store.AllGuilds().SelectMany(guild => guild.Members, (guild, member) => (member.Uid, guild.Id))
                .ToLookup(each => each.Uid, each => each.Id);
            return Enumerable.Range(1, 1100).Where(uid => listed[uid].SingleOrDefault() != realm.Store.GuildOf(uid))
                .Select(uid => $"{uid} is in the wrong guild").ToArray();
        });
        string[] faults = [.. wrong, .. world.Log];
        // The world is disposed before the assertion, so that a fault does not leave it open.
        world.Dispose();
        Assert.Empty(faults);
    }

    /// <summary>
    /// The form is valid as it stands: no limits on region or tier, a mark that is on offer and the
    /// full price in gold. A test changes just the part that it is about.
    /// </summary>
    static ReqCreate Founding(string name = "Foxes", GUILD_JOIN_TYPE joining = INSTANT, string intro = "") => new()
    {
        GN = name, INTRO = intro, JT = (int)joining, RG = (int)GuildRules.AnyRegion, RT = (int)GuildRules.LowestTier,
        EI = (int)GuildRules.OfferedMarks()[0].id, money = new(gold: Constants.GUILD_CREATE_COST),
    };

    /// <summary>Signs in another player, with a guild hall. From now on orders apply to this one.</summary>
    (Caller Caller, long Uid) NewPlayer()
    {
        var caller = world.NewCaller();
        long uid = caller.LogIn().account.uid;
        world.Host.Order("town=Dagny");
        return (caller, uid);
    }

    /// <summary>
    /// Goes past the server's rules and edits the stored guild itself. Without the save the change
    /// would not be written, and the guild is returned because Inspect needs a result.
    /// </summary>
    void Change(long id, Action<Guild> change) => world.Host.Inspect(realm =>
    {
        var guild = realm.Store.FindGuild(id)!;
        change(guild);
        realm.Store.SaveGuild(guild);
        return guild;
    });

    void AssertRefused<T>(RESULT_CODE code, PacketReqWeb<T> request, Caller? who = null) where T : PacketAnsWeb, new()
    {
        // The snapshots hold the guilds and the world's books, so a request that is refused after
        // it has already taken money or changed a list fails here.
        var before = (GuildBooks, world.Books);
        Assert.Equal(code, (who ?? Me).Ask(request).result);
        Assert.Equal(before, (GuildBooks, world.Books));
    }

    /// <summary>
    /// The names are sorted and lose their mark, so a comparison says which guilds were found but
    /// not in what order.
    /// </summary>
    static string Names(SearchGuildInfo?[] guilds) =>
        string.Join(' ', guilds.Select(guild => guild!.Value.g_name.Replace(ComputerCaptain.Mark, "")).Order());

    [Fact]
    public void The_world_is_born_with_eight_guilds_that_say_whose_they_are()
    {
        SearchGuildInfo[] ranking = [.. Me.Do(new ReqRankGuild()).rankGuildInfos.OfType<SearchGuildInfo>()];
        Assert.Equal(Enumerable.Range(1, 8), ranking.Select(guild => guild.rank));
        Assert.Equal([12_000, 9000, 6000, 4000, 2500, 1500, 900, 400], ranking.Select(guild => guild.exp));
        Assert.Equal([5, 4, 4, 3, 2, 1, 1, 1], ranking.Select(guild => guild.lv));
        Assert.Distinct(ranking.Select(guild => guild.emeblemIdx));
        foreach (var guild in ranking)
        {
            var members = Me.Do(new ReqVisitGuild { GIDX = guild.guildIdx }).guildMemeberInfos.OfType<GuildMemeberInfo>();
            Assert.All(members.Select(member => member.nick).Append(guild.g_name), name => Assert.EndsWith(" (AI)", name));
            // By uid a crew has five sailors, two of the second grade, two vice masters and, with
            // the highest uid, one master.
            Assert.Equal([0, 0, 0, 0, 0, 1, 1, 2, 2, 3], members.OrderBy(each => each.uid).Select(each => each.memberGrade));
        }
        // A player without a guild is offered six of the eight. Sunchasers and Swallows are
        // missing; they are the ones that the search by the tier of 300 points finds.
        Assert.Equal("Breakers Helmsfolk Lanterns Pearlers Puffins Whalesong", Names(Mine.searchGuildInfos));
    }

    [Fact]
    public void The_computers_guilds_come_with_the_next_request_if_they_could_not_be_saved()
    {
        Assert.Equal(ComputerGuilds.Count, world.Host.Inspect(realm =>
        {
            using var store = new Store(null);
            var newborn = new Realm(store, realm.Lands, realm.Log);
            // The guilds are made in a transaction that fails and is taken back. If the realm
            // remembered them as done, the second CatchUp would add none and the count would be 0.
            Assert.Throws<IOException>(() => store.Transact<bool>(() =>
            {
                newborn.CatchUp();
                throw new IOException("The disk is full.");
            }));
            newborn.CatchUp();
            return store.AllGuilds().Count;
        }));
    }

    [Fact]
    public void A_search_goes_by_word_region_joining_tier_and_size()
    {
        int any = (int)GuildRules.AnyRegion;
        int europe = (int)LocationDataCollection.inst.FirstRows().Single(each => each.code == "EU").id;
        // The player becomes the eleventh member of Pearlers, which sets this guild apart in the
        // search for 11 members; the others have ten.
        world.Host.Order("guild=Pearlers");
        // The word is given in capitals and with a space in front, and still matches the end of
        // three names.
        Assert.Equal("Breakers Pearlers Sunchasers", Found(new() { GN = " ERS", RG = any, GMC = 1 }));
        Assert.Equal("Lanterns", Found(new() { RG = europe }));
        Assert.Equal("Helmsfolk Lanterns Puffins Whalesong", Found(new() { RG = any, JT = (int)INSTANT }));
        Assert.Equal("Sunchasers Swallows", Found(new() { RG = any, RT = (int)DataHelper.GetTierData(300).id }));
        Assert.Equal("Pearlers", Found(new() { RG = any, GMC = 11 }));
        Assert.Equal("Puffins", Found(new() { TAG = "#1" }));
        AssertRefused(GUILD_POPUP_DESC_ERROR_WRONG_GUILD_TAG, new ReqSearchGuild { TAG = "#99" });

        string Found(ReqSearchGuild search) => Names(Me.Do(search).searchGuildInfos);
    }

    [Fact]
    public void Nothing_invisible_hides_a_banned_word_in_an_introduction()
    {
        // A space of zero width splits the banned word. It is removed before the check, and the
        // eight visible letters become eight stars.
        Me.Do(Founding(intro: "you bilge\u200Brot"));
        Assert.Equal("you ********", Mine.guildInfo!.Value.intro);
    }

    [Fact]
    public void Founding_checks_hall_name_form_and_price()
    {
        // Refused are an empty name, one letter, 13 characters, markup, the mark of the computer's
        // captains, a space in front, an invisible character and the word "null".
        foreach (string name in (string[])["", "F", "Thirteen long", "<b>Foxes", "Foxes (AI)", " Foxes", "Fo\u200Bxes", "null"])
            AssertRefused(GUILD_POPUP_DESC_ERROR_GUILD_NAME_WRONG, Founding(name));
        // The name is taken although it differs in case from Puffins. The same is checked below
        // with a letter beyond ASCII, where Ägir and äGIR are one name.
        AssertRefused(GUILD_POPUP_DESC_ERROR_GUILD_NAME_OVER, Founding("puffins"));
        AssertRefused(ERROR, Founding(joining: INVITE));
        world.Host.Order("gold=4000", "gems=50");
        // Neither the control character in front nor the emoji at the end is kept. The emoji is
        // two chars long, so a plain cut after 100 could leave half of it behind.
        var withGems = Founding("Ägir", intro: "\a" + new string('a', 99) + "😀");
        AssertRefused(NOT_ENOUGH_MONEY, Founding());
        // The gems stand in for the last 1,000 gold. The tuple below is evaluated from left to
        // right, so the stock is read after the guild has been paid for.
        withGems.money = new(gold: 4000, cash: ResHelper.GetRequiredGem([1000]));
        Assert.Equal((0, 50 - withGems.money.cash), (Me.Do(withGems).money.gold, world.Account.Stock[ResHelper.CASH]));
        Assert.Equal(("#9", new string('a', 99)), (Mine.guildInfo!.Value.tag, Mine.guildInfo!.Value.intro));
        Assert.Equal(("Ägir", (int)Master), (Me.LogIn().guildInfoForTown!.Value.g_name, Members.Single().memberGrade));
        AssertRefused(GUILD_POPUP_DESC_ERROR_ALREADY_JOIN_CREATE_GUILD, Founding());

        // This player has a hall and the gold was not yet in question, so the taken name is the
        // reason; the beginner after that has no hall and may neither found nor join.
        AssertRefused(GUILD_POPUP_DESC_ERROR_GUILD_NAME_OVER, Founding("äGIR"), NewPlayer().Caller);
        var beginner = world.NewCaller();
        beginner.LogIn();
        AssertRefused(REQUIRE_BUILDING, Founding(), beginner);
        AssertRefused(REQUIRE_BUILDING, new ReqReqJoin { GIDX = Puffins }, beginner);
    }

    [Fact]
    public void A_crew_comes_aboard_the_nearest_first_and_who_is_excluded_comes_back_after_a_week()
    {
        Me.Do(Founding());
        // The waits add up to 59 seconds, then 1, 2, 5 and 10 minutes after the founding, and one
        // captain comes at each of the last four. The count includes the founder.
        foreach (var (wait, count) in ((long, int)[])[(59, 1), (1, 2), (Minute, 3), (3 * Minute, 4), (5 * Minute, 5)])
        {
            world.Wait(wait);
            Assert.Equal(count, Members.Length);
        }
        long[] first = [.. Members.Skip(1).Select(member => member.uid)];
        int[] lighthouses = world.Host.Inspect(realm => Array.ConvertAll(first, uid => realm.Roster.Find(uid)!.Lighthouse));
        // The order goes outward from lighthouse 5: two of the same level, then one below and one
        // above.
        Assert.Equal([5, 5, 4, 6], lighthouses);

        world.Wait(6 * Day);
        Assert.Equal(11, Members.Length);
        var before = Mine.guildInfo!.Value;
        Me.Do(new ReqExileMember { UID = first[0] });
        Assert.Equal(before with { memberCnt = 10 }, Mine.guildInfo); // the points stay
        // The week of exclusion is exact to the second. The captain is back at its end, last in
        // the list and without weekly points.
        world.Wait(Week - 1);
        Assert.Equal(10, Members.Length);
        world.Wait(1);
        Assert.Equal((first[0], 0), (Members[^1].uid, Members[^1].wmp));
    }

    [Fact]
    public void Four_crews_wait_for_founders_and_again_when_their_guild_ends()
    {
        // The player's guild asks for approval, so its captains apply instead of joining. The four
        // founders after that take captains at once.
        Me.Do(Founding(joining: APPROVAL));
        var founders = Enumerable.Range(1, 4).Select(_ => NewPlayer().Caller).ToList();
        founders.ForEach(founder => founder.Do(Founding($"Guild {founders.IndexOf(founder)}")));
        world.Wait(10 * Minute);
        // Four crews wait for founders. The player's guild has the first, three of the others have
        // the rest, and the last founder stays alone.
        Assert.Equal([5, 5, 5, 1], founders.Select(founder => founder.Do(new ReqGuildInfo()).guildMemeberInfos.Length));

        long[] applicants = Applicants;
        Me.Do(new ReqDecisionReqJoin { UID = applicants[0], DC = 1 });
        Me.Do(new ReqDecisionReqJoin { UID = applicants[1], DC = 0 });
        // A refused application is gone and cannot be accepted later.
        AssertRefused(GUILD_POPUP_DESC_ERROR_NOT_FOUND_REQ_APPLYINFO, new ReqDecisionReqJoin { UID = applicants[1], DC = 1 });
        Assert.Equal(applicants[2..], Applicants);

        Me.Do(new ReqDisband());
        // The server tells a guild that has ended from an id that no guild has had.
        AssertRefused(GUILD_POPUP_DESC_ERROR_DISSOLUTION_GUILD, new ReqVisitGuild { GIDX = Founded });
        AssertRefused(GUILD_POPUP_DESC_ERROR_NOT_FOUND_GUILD, new ReqVisitGuild { GIDX = 99 });
        Me.Do(Founding());
        world.Wait(10 * Minute);
        // The end of the guild sets its crew free, the accepted captain and the refused one
        // included, and the next founding gets the same four in the same order, now as members.
        Assert.Equal(applicants, Members.Skip(1).Select(member => member.uid));
    }

    [Fact]
    public void The_first_acceptance_takes_the_other_applications_back_and_who_leaves_has_to_wait()
    {
        AssertRefused(GUILD_POPUP_DESC_ERROR_JOIN_CONDITION_HIGH, new ReqReqJoin { GIDX = Swallows });
        // The result 0 means that the application waits and 1, further down, that the player is a
        // member at once.
        Assert.Equal(0, Me.Do(new ReqReqJoin { GIDX = Pearlers }).isResultType);
        AssertRefused(GUILD_POPUP_DESC_ERROR_REQUST_JOIN_ALREADY, new ReqReqJoin { GIDX = Pearlers });
        Me.Do(new ReqCancelReqJoin { GIDX = Pearlers });
        AssertRefused(GUILD_POPUP_DESC_ERROR_NOT_FOUND_REQ_APPLYINFO, new ReqCancelReqJoin { GIDX = Pearlers });
        Me.Do(new ReqReqJoin { GIDX = Pearlers });
        world.Wait(Minute);
        Me.Do(new ReqReqJoin { GIDX = Breakers });
        // It is now one second short of two minutes since the application to Pearlers, and both
        // are still open. Pearlers was asked a minute earlier and accepts first, which withdraws
        // the application to Breakers.
        world.Wait(Minute - 1);
        Assert.Equal("Breakers Pearlers", Names(Me.Do(new ReqUserJoinList()).searchGuildInfos));
        world.Wait(Day);
        Assert.Equal((Pearlers, ""), (Mine.guildInfo!.Value.guildIdx, Names(Me.Do(new ReqUserJoinList()).searchGuildInfos)));
        AssertRefused(GUILD_POPUP_DESC_ERROR_ALREADY_JOIN_CREATE_GUILD, new ReqReqJoin { GIDX = Puffins });

        Me.Do(new ReqWithdraw());
        Me.Do(Founding());
        Me.Do(new ReqDisband());
        // An hour has to pass after leaving before the player can join another guild. Founding one
        // is not held back: it went through right after the withdrawal.
        world.Wait(Calendar.Hour - 1);
        AssertRefused(GUILD_POPUP_DESC_ERROR_KICKOUT_TIME, new ReqReqJoin { GIDX = Puffins });
        world.Wait(1);
        Assert.Equal((1, 0), (Me.Do(new ReqReqJoin { GIDX = Puffins }).isResultType, Mine.guildRetired));
        world.Host.Order("excluded");
        // The answers are read one after the other: the first says that the player was excluded,
        // and the second no longer does, since this is told once.
        Assert.Equal((1, 0, null), (Mine.guildRetired, Mine.guildRetired, Mine.guildInfo));
        Me.Do(Founding()); // does not wait
    }

    [Fact]
    public void Applications_are_limited_on_both_ends()
    {
        // With approval required, the requests stay open and can pile up; a guild that takes
        // members at once would end the test with the first.
        for (long id = Puffins; id <= Pearlers; id++)
            Change(id, guild => guild.Joining = APPROVAL);
        // Fifty applications fill the guild's side. They are removed again below, so that the last
        // refusal comes from the player's own limit: guilds 2 to 6 already hold five applications,
        // and the sixth is one too many.
        Change(Puffins, guild => guild.Applications.AddRange(Enumerable.Repeat(new GuildCaller(5000, Me.Now), 50)));
        AssertRefused(GUILD_POPUP_DESC_ERROR_REQUST_JOIN_LIST_MAX, new ReqReqJoin { GIDX = Puffins });
        Change(Puffins, guild => guild.Applications = []);
        for (long id = Lanterns; id <= Pearlers; id++)
            Me.Do(new ReqReqJoin { GIDX = id });
        AssertRefused(GUILD_POPUP_DESC_ERROR_REQUST_JOIN_USER_MAX, new ReqReqJoin { GIDX = Puffins });
    }

    [Fact]
    public void Two_who_ask_for_the_last_place_at_once_get_one()
    {
        // Puffins starts with ten members and is filled until one place is left.
        for (int members = 10; members < Constants.GUILD_MAX_MEMBERS - 1; members++)
            NewPlayer().Caller.Do(new ReqReqJoin { GIDX = Puffins });
        Caller[] rivals = [Me, NewPlayer().Caller];
        var answers = rivals.AsParallel().Select(rival => rival.Ask(new ReqReqJoin { GIDX = Puffins }).result).ToArray();
        // Which of the two wins is open, so the answers are sorted before they are compared.
        Assert.Equal([SUCCESS, GUILD_POPUP_DESC_ERROR_GUILD_MEMBER_FULL], answers.Order());
    }

    /// <summary>
    /// One letter for each grade of the target, from sailor to master: + is done, - is not authorized, and x is refused because
    /// there is no such grade to go to. A guild has one master.
    /// </summary>
    [Theory]
    [InlineData(Normal, "--xx", "x---", "----", "----")]
    [InlineData(Excellent, "--xx", "x---", "----", "----")]
    [InlineData(ViceMaster, "++xx", "x+--", "----", "++--")]
    [InlineData(Master, "++x", "x++", "+++", "+++")]
    public void Each_grade_has_its_rights(MemberGrade own, string promote, string demote, string handOver, string exclude)
    {
        world.Host.Order("guild=own");
        // A vice master's "++xx" reads: a sailor and the second grade rise, while a vice master
        // has no higher grade to rise to, because the next is the master's, which is handed over
        // and not reached by promotion. In "x+--" a sailor cannot sink, the second grade can, and
        // equals and the master are out of reach. A master's rows have three letters, as there is
        // no second master to try it on.
        Assert.Equal(promote, Try(uid => Me.Ask(new ReqSetGrade { UID = uid, TYPE = (int)SetGrade.Promotion }), 1));
        Assert.Equal(demote, Try(uid => Me.Ask(new ReqSetGrade { UID = uid, TYPE = (int)SetGrade.Demotion }), -1));
        Assert.Equal(handOver, Try(uid => Me.Ask(new ReqSetGrade { UID = uid, TYPE = (int)SetGrade.Delegation })));
        // A success removes the second member, so the next grade is tried on whoever moves up. The
        // player's own grade is not touched, and the checks below rely on it.
        Assert.Equal(exclude, Try(uid => Me.Ask(new ReqExileMember { UID = uid })));

        var form = Founding();
        var change = new ReqSetGuildInfo { INTRO = "New", RG = form.RG, JT = form.JT, RT = form.RT, EI = form.EI };
        Assert.Equal(own >= ViceMaster, Me.Ask(change).result == SUCCESS);
        Assert.Equal(own >= Excellent, Me.Ask(new ReqGuildJoinList()).result == SUCCESS);
        if (own == Master)
            AssertRefused(GUILD_POPUP_DESC_ERROR_LEADER_CAN_NOT_WITHDRAW, new ReqWithdraw());
        else
            AssertRefused(GUILD_POPUP_DESC_ERROR_NOT_AUTHORIZED, new ReqDisband());

        string Try(Func<long, PacketAnsWeb> deed, int step = 0) =>
            string.Concat(Enum.GetValues<MemberGrade>().Take(promote.Length).Select(grade => TryOn(grade, deed, step)));

        char TryOn(MemberGrade grade, Func<long, PacketAnsWeb> deed, int step)
        {
            // The grades are set anew for each attempt, since a promotion or a handover before has
            // changed them. The third member becomes master if neither the player nor the target
            // is, so the guild has exactly one.
            Change(Founded, guild =>
            {
                guild.Members.ForEach(member => member.Grade = Normal);
                (guild.Members[0].Grade, guild.Members[1].Grade) = (own, grade);
                guild.Members[2].Grade = own == Master || grade == Master ? Normal : Master;
            });
            var (target, before) = (Members[1].uid, GuildBooks);
            var result = deed(target).result;
            // The books must change on success and stay the same on a refusal, and whatever
            // happens one master remains.
            Assert.Equal(result == SUCCESS, before != GuildBooks);
            Assert.Single(Members, member => member.memberGrade == (int)Master);
            if (result == SUCCESS && step != 0)
                Assert.Equal((int)grade + step, Members[1].memberGrade);
            // A refusal for some other reason shows as a question mark and fails the comparison
            // with the expected row.
            return result switch
            {
                SUCCESS => '+',
                GUILD_POPUP_DESC_ERROR_NOT_AUTHORIZED => '-',
                GUILD_POPUP_DESC_ERROR_NO_MORE_PROMOTION or GUILD_POPUP_DESC_ERROR_NO_MORE_DEMOTION => 'x',
                _ => '?',
            };
        }
    }

    [Fact]
    public void Nothing_is_done_to_oneself_to_strangers_or_to_who_has_just_left()
    {
        AssertRefused(GUILD_POPUP_DESC_ERROR_IS_NOT_BELONG_GUILD, new ReqExileMember { UID = CrewCaptain.FirstUid });
        Me.Do(Founding());
        AssertRefused(GUILD_POPUP_DESC_ERROR_NOT_SELF_EXILED, new ReqExileMember { UID = MyUid });
        AssertRefused(GUILD_POPUP_DESC_ERROR_CAN_NOT_CHANGE_GRADE_MYSELF, new ReqSetGrade { UID = MyUid, TYPE = 2 });
        AssertRefused(GUILD_POPUP_DESC_ERROR_NOT_FOUND_EXILE_MEMBER, new ReqExileMember { UID = CrewCaptain.FirstUid });
        AssertRefused(GUILD_POPUP_DESC_ERROR_INACTIVE_GUILD_MAP, new ReqWarParticipation { ptp = 1 });
        var (other, uid) = NewPlayer();
        other.Do(new ReqReqJoin { GIDX = Founded });
        // Another player keeps the guild from being disbanded. Captains do not: a guild with one
        // aboard is disbanded in the test of the four crews.
        AssertRefused(GUILD_POPUP_DESC_ERROR_BREAK_UP_REMAIN_MEMBER, new ReqDisband());
        other.Do(new ReqWithdraw());
        AssertRefused(GUILD_POPUP_DESC_ERROR_NOT_FOUND_EXILE_MEMBER, new ReqSetGrade { UID = uid, TYPE = 1 });
    }

    [Fact]
    public void A_computer_master_accepts_and_the_guild_ends_with_its_last_player()
    {
        world.Host.Order("guild=own", "applicant");
        world.Wait(Day);
        // The applicant has waited a day, since a player who is master decides alone. The two
        // minutes until the new master accepts count from the handover, not from the application.
        // The former master becomes vice master.
        Assert.Equal((int)ViceMaster, Me.Do(new ReqSetGrade { UID = Members[1].uid, TYPE = (int)SetGrade.Delegation }).my_Grade);
        world.Wait(2 * Minute - 1);
        Assert.Equal(11, Members.Length);
        world.Wait(1);
        Assert.Equal(12, Members.Length);
        // With the player the last human member goes, and the captains do not keep the guild
        // alive.
        Me.Do(new ReqWithdraw());
        AssertRefused(GUILD_POPUP_DESC_ERROR_DISSOLUTION_GUILD, new ReqVisitGuild { GIDX = Founded });
    }

    [Fact]
    public void A_master_who_deletes_the_account_is_followed_by_the_oldest_of_the_highest_grade()
    {
        Me.Do(Founding());
        var others = Enumerable.Range(0, 3).Select(_ => NewPlayer()).ToList();
        others.ForEach(other => other.Caller.Do(new ReqReqJoin { GIDX = Founded }));
        // The second and third player rise to the same grade and the first stays a sailor. The
        // second has been in the guild longer than the third and must become master, though the
        // first has been there longest.
        others[1..].ForEach(other => Me.Do(new ReqSetGrade { UID = other.Uid, TYPE = (int)SetGrade.Promotion }));
        Me.Ask<Packet.Account.AnsUnreg_Account>("acc/unreg.orvo", Me.FormOf(new Packet.Account.ReqUnreg_Account()));
        var members = others[0].Caller.Do(new ReqGuildInfo()).guildMemeberInfos;
        Assert.Equal([Normal, Master, Excellent], members.Select(member => (MemberGrade)member!.Value.memberGrade));
    }

    [Fact]
    public void A_duel_is_against_the_live_town_of_a_member_and_brings_no_points()
    {
        var (other, uid) = NewPlayer();
        // Orders mean the new player by now, so the town changes after that player has signed in,
        // and the match must show the new one.
        world.Host.Order("town=Yuna");
        AssertRefused(INCORRECT_FMATCH_GUILD_IDX, new PVP.ReqFriendlyMatch { UID = uid });
        Me.Do(Founding());
        AssertRefused(INCORRECT_FMATCH_GUILD_IDX, new PVP.ReqFriendlyStart { UID = CrewCaptain.FirstUid });
        AssertRefused(CAN_NOT_ATTACK_MYSELF, new PVP.ReqFriendlyStart { UID = MyUid });
        AssertRefused(ERROR_FMATCH, new PVP.ReqFriendlyMatch { UID = 999 });

        other.Do(new ReqReqJoin { GIDX = Founded });
        var match = Me.Do(new PVP.ReqFriendlyMatch { UID = uid });
        Assert.Equal(("Foxes", world.Account.Buildings.Count), (match.g_name, match.t_bd!.Length));
        string key = Me.Do(new PVP.ReqFriendlyStart { UID = uid }).battle_session_key;
        Me.Do(new PVP.ReqFriendlyEnd { UID = uid, STAR = 3, BATTLE_SESSION_KEY = key });
        // The duel is recorded for the one who started it, but not for the member who was
        // attacked, and the guild gains nothing.
        Assert.Equal(("Foxes", 0), (Me.LogIn().battleRecords.Single().guildName, Mine.guildInfo!.Value.exp));
        Assert.Empty(other.LogIn().battleRecords);
    }

    [Fact]
    public void Each_star_brings_five_points_once_and_they_stay_when_the_player_goes()
    {
        Me.Do(new ReqReqJoin { GIDX = Puffins });
        var before = Mine.guildInfo!.Value;
        string key = Me.Do(new PVE.ReqStart { VIDX = 1 }).battle_session_key;
        // The same report is sent twice, as after a lost answer. Three stars bring 3 x 5 = 15
        // points, and the second report must answer with the same totals.
        for (int report = 0; report < 2; report++)
        {
            var told = Me.Do(new PVE.ReqEnd { VIDX = 1, STAR = 3, BATTLE_SESSION_KEY = key }).guildMission!.Value;
            Assert.Equal((before.dmValue + 15, before.wmValue + 15), (told.dmValue, told.wmValue));
        }
        Assert.Equal((15, 15), (Members[^1].dmp, Members[^1].wmp));
        // The guild's weekly points are the sum over its members until somebody leaves. After the
        // withdrawal the 15 points remain with the guild.
        Assert.Equal(Mine.guildInfo!.Value.wmValue, Members.Sum(member => member.wmp));
        Me.Do(new ReqWithdraw());
        var after = Me.Do(new ReqVisitGuild { GIDX = Puffins }).guildInfo!.Value;
        Assert.Equal((before.exp + 15, before.dmValue + 15), (after.exp, after.dmValue));
    }

    [Fact]
    public void Raids_revenges_and_ranked_battles_bring_points_and_are_answered_with_the_guilds_numbers()
    {
        Me.Do(new ReqReqJoin { GIDX = Puffins });
        world.Host.Order("raid=Bo");
        var grudge = Me.LogIn().battleRecords[0];
        string key = Me.Do(new PVP.ReqRevengeStart { UID = grudge.t_uid }).battle_session_key;
        var revenge = new PVP.ReqRevengeEnd { UID = grudge.t_uid, REVENGE_BSK = grudge.bsk, BATTLE_SESSION_KEY = key, STAR = 1 };
        AssertOwnPoints(5, () => Me.Do(revenge).guildMission);

        // The expected points are totals, not gains: the revenge brought 5, no stars leave it at
        // 5, and two stars make it 5 + 10 = 15. The ranked battle then doubles this to 30. The
        // formula holds because the raid without stars comes first.
        foreach (int stars in (int[])[0, 2])
        {
            long enemy = Me.Do(new PVP.ReqMatch()).t_uid;
            key = Me.Do(new PVP.ReqStart { UID = enemy }).battle_session_key;
            var raid = new PVP.ReqEnd { UID = enemy, BATTLE_SESSION_KEY = key, STAR = stars };
            AssertOwnPoints(5 + 5 * stars, () => Me.Do(raid).guildMission);
        }

        var ranked = Me.BeginRanked(stars: 3);
        AssertOwnPoints(30, () => Me.Do(ranked).guildMission);

        // Each report is sent twice, as after a lost answer.
        void AssertOwnPoints(int points, Func<GuildMissionInfo?> report)
        {
            // Both reports are sent before the loop starts, so the first answer is also compared
            // with the guild's state after the second.
            foreach (var told in new[] { report()!.Value, report()!.Value })
                Assert.Equal((Mine.guildInfo!.Value.dmValue, Mine.guildInfo!.Value.wmValue), (told.dmValue, told.wmValue));
            Assert.Equal((points, points), (Members[^1].dmp, Members[^1].wmp));
        }
    }

    [Fact]
    public void A_crew_alone_reaches_the_daily_goal_on_one_day_of_ten()
    {
        const long first = 20_000 * Day;
        // A day's points depend on the uid and the span of time alone, so no guild is needed to
        // draw 3,400 days for a crew of ten. The start is a multiple of a day, which makes the
        // spans run from midnight to midnight.
        int[][] days =
        [
            .. Enumerable.Range(0, 3400).Select(day => Enumerable.Range(101, 10)
                .Select(uid => CaptainPoints.Between(uid, first + day * Day, first + (day + 1) * Day)).ToArray()),
        ];
        // A captain earns 0 to 16 points a day, and each of these values occurs. Ten captains
        // reach 100 on about one day in ten, and with 30 points from a player on about three in
        // four.
        Assert.Equal(Enumerable.Range(0, 17), days.SelectMany(day => day).Distinct().Order());
        Assert.InRange(days.Count(day => day.Sum() >= 100) / 3400.0, 0.08, 0.13);
        Assert.InRange(days.Count(day => day.Sum() + 30 >= 100) / 3400.0, 0.70, 0.80);
    }

    [Fact]
    public void Chests_open_once_and_in_their_order_also_in_another_guild()
    {
        world.Host.Order("guild=own");
        AssertRefused(GUILD_POPUP_DESC_ERROR_NOT_ENOUGH_MISSION_VALUE, Chest(Daily, Present));
        world.Host.Order("guildpoints=600");
        // The points would do for the second chest, but the first is still closed, and the order
        // comes before the points.
        AssertRefused(GUILD_POPUP_DESC_ERROR_WRONG_WM_STEP, Chest(Weekly, Present, 2));
        int gems = world.Account.Stock[ResHelper.CASH];
        // The answers give the new total of gems: 3 from the first chest, then 4 more from the
        // second.
        Assert.Equal([gems + 3, gems + 7], Enumerable.Range(1, 2).Select(step => Me.Do(Chest(Weekly, Present, step)).cash));
        AssertRefused(GUILD_POPUP_DESC_ERROR_NOT_ENOUGH_MISSION_VALUE, Chest(Weekly, Present, 3));
        Me.Do(Chest(Daily, Present));

        // What was opened belongs to the player and not to the guild. Puffins has points for the
        // five weekly chests, but the ones taken in the old guild stay taken, and the periods from
        // before the player joined count as taken too.
        world.Host.Order("guild=Puffins", "guildpoints=2000");
        AssertRefused(GUILD_POPUP_DESC_ERROR_ALREADY_REWARD_DM, Chest(Daily, Present));
        AssertRefused(GUILD_POPUP_DESC_ERROR_ALREADY_REWARD_LATEST_DM, Chest(Daily, Past));
        AssertRefused(GUILD_POPUP_DESC_ERROR_ALREADY_REWARD_WM, Chest(Weekly, Present, 2));
        AssertRefused(GUILD_POPUP_DESC_ERROR_ALREADY_REWARD_LATEST_WM, Chest(Weekly, Past, 1));

        // Days and weeks that had ended when a player joined do not count for them.
        world.Wait(Week);
        var late = NewPlayer().Caller;
        late.Do(new ReqReqJoin { GIDX = Puffins });
        AssertRefused(GUILD_POPUP_DESC_ERROR_NOT_ENOUGH_MISSION_VALUE, Chest(Weekly, Past, 1), late);
        // A week later the same week is the past one. The first two chests were opened in the
        // other guild, so the third is next and gives its 5 gems.
        Assert.Equal(5, Me.Do(Chest(Weekly, Past, 3)).takeCash);
    }

    [Theory]
    [InlineData(5)]
    [InlineData(20)]
    public void The_daily_chest_gives_what_its_record_names(int level)
    {
        world.Host.Order("guild=own", $"level={level}");
        // The daily chest opens once a day, so time moves on by a day after each round, and the
        // order fills the goal of 100 again.
        for (int day = 0; day < 15; day++, world.Wait(Day))
        {
            world.Host.Order("guildpoints=100");
            var before = world.Account;
            var box = Me.Do(Chest(Daily, Present)).rbox;
            var after = world.Account;
            // What the answer names is added to the stock from before and must give the stock
            // after. Materials and items are compared by their total number.
            Assert.Equal(ResHelper.AdditiveSafe(before.Stock, ResHelper.Money2Res(box.resource)), after.Stock);
            Assert.Equal(Held(before) + box.materia.cnt + box.item.cnt, Held(after));
        }

        static int Held(Account me) => me.Materials.Values.Sum() + me.Items.Values.Sum();
    }

    /// <summary>
    /// The step matters for the weekly chests, which are counted from 1; a daily chest is sent with
    /// 0.
    /// </summary>
    static ReqGuildReward Chest(int type, int period, int step = 0) => new() { MT = type, DT = period, SP = step };
}

/// <summary>
/// Stands apart from the class above because its runs make worlds of their own and compare them
/// with each other.
/// </summary>
public sealed class GuildTimeTests
{
    [Fact]
    public void A_guild_is_the_same_whether_it_is_asked_every_hour_or_once() => Assert.Equal(After(1), After(10 * 7 * 24));

    /// <summary>
    /// The state of a guild after ten weeks under a computer master, with a captain who was refused and one who was excluded.
    /// </summary>
    static string After(int questions)
    {
        using var world = new TestWorld("town=Dagny", "guild=own", "applicant", "guildpoints=70");
        var me = world.Me;
        long[] members = [.. me.Do(new ReqGuildInfo()).guildMemeberInfos.Select(member => member!.Value.uid)];
        // The one applicant is refused and a member excluded while the player is still master; the
        // handover afterwards would take these rights away.
        me.Do(new ReqDecisionReqJoin { UID = me.Do(new ReqGuildJoinList()).guildReqJoinUserInfos[0]!.Value.uid, DC = 0 });
        me.Do(new ReqExileMember { UID = members[1] });
        me.Do(new ReqSetGrade { UID = members[2], TYPE = (int)SetGrade.Delegation });
        for (int question = 0; question < questions; question++)
        {
            // Both numbers of questions divide ten weeks evenly, so the two runs end at the same
            // second.
            long span = 10 * Calendar.Week / questions;
            world.Host.Order($"skip={span}"); // without a frame, which would add its own time
            me.Now += span;
            me.Do(new ReqRankGuild());
        }
        var end = me.Do(new ReqGuildInfo());
        // The guild had eleven members and lost one, so two captains must have come aboard during
        // the ten weeks. The count makes sure that the runs have such returns to compare.
        Assert.Equal(12, end.guildMemeberInfos.Length);
        return $"{end.guildInfo}\n{string.Join('\n', end.guildMemeberInfos)}\n{world.Host.Inspect(GuildServerTests.BooksOf)}";
    }
}
