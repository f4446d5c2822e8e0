/*
 * Feeds small JSON texts to the packet readers and compares the fields that come out; no game or
 * stage is started. The helpers wrap the keys under test in a header and in whatever else a packet
 * type needs, so that a case shows only what matters to it. Most cases are rows of one table, run
 * by a single test. Records that must be present have a theory of their own, because there the
 * reader throws.
 */
using Orvo.Game.Net.Struct;
using static Orvo.Game.RESULT_CODE;
using P = Orvo.Game.Packet;

namespace Orvo.Game.Tests;

/// <summary>Tests how the text of an answer becomes its fields: what is there, absent, "null", or comes with a refusal.</summary>
public class AnswerTests
{
    /// <summary>
    /// Fine holds what a successful answer needs in order to stay one: without a time above 0 the
    /// result turns into TIME_INVALID. Paid gives bill and money different amounts, 1 and 2, so
    /// that mixing them up is noticed.
    /// </summary>
    const string Fine = "'result':'SUCCESS','now':5,'gameNotice':'null'", Paid = "'bill':{'gold':1},'money':{'gold':2}";

    /// <summary>
    /// Single quotes keep the cases readable and become double quotes here, so no value in a case
    /// can contain an apostrophe.
    /// </summary>
    static JSONNode Json(string text) => JSONNode.Parse(text.Replace('\'', '"'));

    /// <summary>
    /// The doubled braces give the outer braces of the object. A comma always follows the header,
    /// so the keys must not be empty; cases with nothing to add pass a filler such as 'x':0.
    /// </summary>
    static T Read<T>(string keys, string header = Fine) where T : PacketAnsWeb, new() =>
        PacketAnsWeb.Read<T>(Json($"{{{header},{keys}}}"));

    /// <summary>
    /// The header of a refusal has neither a time nor a notice, and the result is still the code
    /// that was sent, not TIME_INVALID.
    /// </summary>
    static T Refused<T>(RESULT_CODE code, string keys) where T : PacketAnsWeb, new() => Read<T>(keys, $"'result':'{code}'");

    /// <summary>Makes the smallest answer to a login, with some more keys.</summary>
    static P.Account.AnsUserInfo Login(string keys) => Read<P.Account.AnsUserInfo>(
        "'account':{'uid':1},'money':null,'level':{},'curr_season':null,'next_season':null,'curr_stier':null,'prev_stier':null,"
        + "'seasonRoundInfo':null,'gtInfo':null,'season_pass':null,'myGuildWarInfo':null,'oppGuildWarInfo':null,'gwReward':null,"
        + keys);

    /// <summary>
    /// The money is sent whatever the stage, but is read only when vil_idx names one: stage 0 gives
    /// gold 0 and stage 1 gives gold 2. The item in ps is read in both cases.
    /// </summary>
    static P.Account.AnsTutorialInfo Tutorial(int stage) => Read<P.Account.AnsTutorialInfo>(
        $"'vil_idx':{stage},{Paid},'village':{{'vidx':1}},'steal':null,'ps':{{'idx':3,'cnt':1}}");

    /// <summary>
    /// Mission values are read from the top level of the answer, not from a record of their own, so
    /// the keys can hold dmValue directly. Without it the mission is still there, with 0.
    /// </summary>
    static P.InvadePVP.AnsEnd End(string keys) =>
        Read<P.InvadePVP.AnsEnd>($"{Paid},'steal':null,'stealBonus':null,'season_pass':null,{keys}");

    /// <summary>
    /// The two ways to have no fog differ: the text 'null' becomes null, while an empty text stays
    /// empty. An empty list of buildings becomes null.
    /// </summary>
    static P.GuildWar.AnsBattleMatch WarTarget(string keys) => Read<P.GuildWar.AnsBattleMatch>($"'victoryBonus':null,{keys}");

    /// <summary>
    /// The code is taken from the last brackets at the end of the message: "(a) used (C3)" gives
    /// C3. A message without brackets gives C0, and one with only the closing bracket gives an
    /// empty text.
    /// </summary>
    static string Coupon(string message) => Read<P.Redeem.AnsRedeem>($"'msg':'{message}'").resultCode;

    /// <summary>
    /// Each row has a label, the expected value and a function that reads it, so nothing is parsed
    /// until the test runs. A refusal normally leaves the fields at their defaults; rows for a ban,
    /// a shielded opponent and a refused start show which ones are still filled. Ranks are sent
    /// from 0 and read from 1: with 'roundRank':[4,0] in round 2, the current rank is 0 + 1 = 1,
    /// round 1 gives 5, and round 3, which has no entry, gives 0. A port beyond 16 bits, such as
    /// 70000, becomes 0.
    /// </summary>
    static readonly (string What, object? Expected, Func<object?> Read)[] rows =
    [
        ("no answer", UNKNOWN, () => PacketAnsWeb.Read<P.Building.AnsBuild>(default).result),
        ("a result in other letters", ERROR, () => Read<P.Building.AnsMove>("'now':5", "'result':'success'").result),
        ("a result as a number", ERROR, () => Read<P.Building.AnsMove>("'now':5", "'result':1").result),
        ("no time", TIME_INVALID, () => Read<P.Building.AnsBuild>("'now':0", "'result':'SUCCESS'").result),
        ("no notice", GameNoticeData.Empty, () => Read<P.Building.AnsMove>("'now':5", "'result':'SUCCESS'").gameNoticeData),
        ("a notice", new GameNoticeData(1, "A", 2, 3, 4),
            () => Read<P.Building.AnsMove>("'gameNotice':{'sn':1,'sid':'A','et':2,'sat':3,'eat':4}").gameNoticeData),
        ("a refusal has no keys", null, () => Refused<P.PostBox.AnsPostGetList>(ERROR, "'postList':[null]").postList),
        ("nor a time", 0L, () => Refused<P.Building.AnsMove>(DUP_NICK, "'now':5").now),

        ("some amounts", new Money(gold: 5), () => Money.Parse(Json("{'gold':5,'wood':'5.0'}"))),
        ("amounts of nothing", true, () => Money.Parse(Json("{}")).isValid),
        ("no amounts", false, () => Money.Parse("null").isValid),
        ("an absent item", false, () => Equipment.Parse(default).isValid),
        ("absent ads", AdInfo.Empty, () => AdInfo.Parse(default)),
        ("a guild that is null", null, () => Net.Struct.GuildInfo.Parse("null")),
        ("a box", "[ID:1, Res:[G:0, W:0, T:0, F:0, C:0], Item:[E(0):0], Mat:[M(2):3]] True", () =>
            Randombox.Parse(Json("{'idx':1,'resource':null,'material':{'idx':2,'cnt':3}}")) is var box
                ? $"{box} {box.isValid}" : ""),
        ("a building", new Net.Struct.Building { bid = 1L << 60, position = new(3, 4), lv = 2 },
            () => Net.Struct.Building.Parse(Json("{'bid':1152921504606846976,'x':3,'y':4,'lv':'2'}"))),
        ("ranks count from 1", 1L, () => SeasonTopRanker.Parse(Json("{'rank':0}")).rank),
        ("so do those of rounds", (1, 5, 0), () => SeasonRoundInfo.Parse(Json("{'roundRank':[4,0],'seasonRound':2}")) is var round
            ? (round.GetCurRank(), round.GetRoundRank(1), round.GetRoundRank(3)) : default),
        ("0 is no false", true, () => SeasonPassInfo.Parse(Json("{'pass':0}")).pass),

        ("a login without a cookie", (WRONG_COOKIE, "GOOGLE NONE"), () =>
            Read<P.Account.AnsLogin>("'cookie':null,'platforms':['GOOGLE','google']") is var login
                ? (login.result, string.Join(' ', login.platforms)) : default),
        ("a ban", 9L, () => Refused<P.Account.AnsLogin>(ACC_BAN, "'s_endtime':9").s_endtime),
        ("no ban", 0L, () => Refused<P.Account.AnsLogin>(ERROR, "'s_endtime':9").s_endtime),
        ("no id", null, () => Read<P.Account.AnsRegist>("'id':'null'").id),
        ("a deletion without time and cookie", TIME_INVALID, () => Read<P.Account.AnsUnreg_Account>("'now':0").result),
        ("an absent list is empty", 0, () => Login("'x':0").buildings.Length),
        ("but for the damage", null, () => Login("'itBids':[]").damagedBuildingIDs),
        ("whose uids are long", 1L << 40, () => Login("'itBids':[1099511627776]").damagedBuildingIDs![0]),
        ("ports", (7000, 0, 0), () =>
            ((int)Login("'gc_port':'7000'").gc_port, (int)Login("'gc_port':''").gc_port, (int)Login("'gc_port':70000").gc_port)),
        ("states", (STATUS.U, STATUS.N), () => (Login("'status':'U'").status, Login("'status':'Z'").status)),
        ("wars go by number", (GUILD_WAR_STATE_TYPE.START_GW, GUILD_WAR_STATE_TYPE.none),
            () => (Login("'gwState':4").gwState, Login("'gwState':'START_GW'").gwState)),
        ("other names", (1, 2, 3u), () => Login("'win':1,'lose':2,'items':[{'idx':3}]") is var login
            ? (login.atkWin, login.atkLose, login.equipment[0].idx) : default),

        ("a step without a stage", (0, 3u), () => (Tutorial(0).money.gold, Tutorial(0).ps.idx)),
        ("a step with one", (2, 3u), () => (Tutorial(1).money.gold, Tutorial(1).ps.idx)),
        ("coupons", ("C3", "C0", ""), () => (Coupon("(a) used (C3)"), Coupon("used"), Coupon("used)"))),
        ("a shielded opponent is shown", (8L, "Bo"), () =>
            Refused<P.RankPVP.AnsMatch>(TARGET_IN_BARRIER, "'t_uid':8,'t_nick':'Bo'") is var match
                ? (match.t_uid, match.t_nick) : default),
        ("nobody is not", null, () => Read<P.InvadePVP.AnsMatch>("'t_uid':'','t_nick':'Bo'").t_nick),
        ("nor after an error", 0L, () => Refused<P.InvadePVP.AnsMatch>(ERROR, "'t_uid':8").t_uid),
        ("a refused start tells the stock", (2, 0), () =>
            Refused<P.InvadePVP.AnsStart>(NOT_ENOUGH_MONEY, Paid) is var start ? (start.money.gold, start.bill.gold) : default),
        ("if it likes", false, () => Refused<P.RankPVP.AnsStart>(ERROR, "'x':0").money.isValid),
        ("a friendly start has only its key", "k",
            () => Read<P.InvadePVP.AnsFriendlyStart>("'battle_session_key':'k'").battle_session_key),
        ("missions stand at the top", (4, 0),
            () => (End("'dmValue':4").guildMission!.Value.dmValue, End("'x':0").guildMission!.Value.dmValue)),
        ("a null keeps its place", "False True",
            () => string.Join(' ', End("'events':[null,{}]").eventInfos.Select(one => one.HasValue))),
        ("no fog", ((string?)null, ""), () => (WarTarget("'fog':'null'").fog, WarTarget("'fog':''").fog)),
        ("no buildings", null, () => WarTarget("'t_bd':[]").t_bd),
        ("a war that was asked for", (GUILD_WAR_STATE_TYPE.REQ_MATCH, GUILD_WAR_STATE_TYPE.none),
            () => (Read<P.GuildWar.AnsMatch>("'x':0").gwState, Refused<P.GuildWar.AnsMatch>(ERROR, "'x':0").gwState)),
        ("dates after 2038", 1L << 32, () => Read<P.Guild.AnsGuildReward>("'rbox':null,'rewardDate':4294967296").rewardDate),
    ];

    [Fact]
    public void Texts_become_fields() => Assert.All(rows, row => Assert.Equal((row.What, row.Expected), (row.What, row.Read())));

    /// <summary>
    /// The cases are a missing money, a building that is the text 'null', one that is a list, and a
    /// bill that is a number. Empty records would do, as 'building':{} shows, but a needed record
    /// that is absent or of another kind must throw and not fall back to an empty value.
    /// </summary>
    [Theory]
    [InlineData("'building':{},'bill':{}")]
    [InlineData($"{Paid},'building':'null'")]
    [InlineData($"{Paid},'building':[]")]
    [InlineData("'building':{},'bill':5,'money':{}")]
    public void A_record_that_is_needed_must_be_there(string keys) =>
        Assert.Throws<FormatException>(() => Read<P.Building.AnsBuild>(keys));
}
