using Orvo.Runtime;
using static Orvo.Game.Packet;
using Reply = Orvo.Fixtures.ScriptedServer.Reply;

namespace Orvo.Game.Tests;

/// <summary>
/// Tests the queue of requests on a real connection: what waits, who gets which answer, and what a bad connection does.
/// </summary>
public sealed class QueueTests : IDisposable
{
    readonly TestGame game = new(language: "English");
    readonly ScriptedServer server = new();

    public QueueTests() => Assert.True(Director.ParseData());

    public void Dispose()
    {
        server.Dispose();
        game.Dispose();
    }

    string TakePosts() => string.Join(" | ", server.TakePosts());

    Action<PacketAnsWeb> Note(string name) => answer => game.Told.Add($"{name}:{answer.result}");

    [Fact]
    public void Moves_and_harvests_wait_for_their_like_and_leave_before_all_else()
    {
        Building.ReqMove.Send(7, new(3, 4), Note("first"));
        Building.ReqMove.Send(9, new(5, 5), Note("second"));
        Building.ReqMove.Send(7, new(6, 1), Note("third"));
        Harvest.ReqBuilding.Send(1, 7, 10, 0, null);
        Harvest.ReqBuilding.Send(2, 7, 20, 5, null);
        Building.ReqMove.Send(8, new(1, 1), null);
        PVE.ReqEnd.Send(1, "k", 0, default, 1, 1, 1, null, null);
        Assert.StartsWith(
            "bd/move.orvo BIDS=7 BIDS=9 X=6 X=5 Y=1 Y=5"
            + " | bd/harv.orvo BIDS=7 BIDS=7 TIMES=1 TIMES=2 HARVS=10 HARVS=20 STOREDS=0 STOREDS=5"
            + " | bd/move.orvo BIDS=8 X=1 Y=1 | wm/3/end_att_vil.orvo", TakePosts());
        Assert.Equal("third:SUCCESS", game.TakeTold());
    }

    [Fact]
    public void The_wait_counts_from_the_first_of_a_batch()
    {
        long start = NetTimer.Now;
        do
        {
            Building.ReqMove.Send(7, new(3, 4), null);
            game.Stage.RunFrame();
        }
        while (IsQueued);
        Assert.Equal(SV.NetworkRequestDelayTime + 1, NetTimer.Now - start);
    }

    [Fact]
    public void A_batch_takes_in_more_until_the_answers_before_it_are_there()
    {
        float pause = SV.NetworkRequestDelayTime + 2; // until a battle's end is sent once more
        server.Answer(new Reply("", 503));
        PVE.ReqEnd.Send(1, "k", 0, default, 2, pause, 99, null, _ => Building.ReqMove.Send(9, new(3, 4), null));
        Building.ReqMove.Send(7, new(6, 1), null);
        while (IsQueued)
            game.Stage.RunFrame();
        Assert.EndsWith(" | bd/move.orvo BIDS=7 BIDS=9 X=6 X=3 Y=1 Y=4", TakePosts());
    }

    [Fact]
    public void Each_of_two_quick_requests_gets_its_own_answer_and_the_latest_cookie()
    {
        server.Answer(
            new Building.AnsBuild { building = new() { bid = 11 }, cookie = "new" },
            new Building.AnsBuild { building = new() { bid = 12 } });
        Building.ReqBuild.Send(1, 100, default, default, answer => game.Told.Add($"mill:{answer.building.bid}"));
        Building.ReqBuild.Send(1, 103, default, default, answer => game.Told.Add($"pump:{answer.building.bid}"));
        Assert.Matches("^[^|]* Y=0 \\| .* Y=0 COOKIE=new$", TakePosts());
        Assert.Equal(("mill:11 pump:12", "new"), (game.TakeTold(), cookie));
    }

    [Theory]
    [InlineData("", 200, "UNKNOWN", ErrorCode.Nothing)]
    [InlineData("<html>Welcome to the hotel</html>", 200, "UNKNOWN", ErrorCode.Nothing)]
    [InlineData("""{"result":"SUCCESS","now":5,"building":{"bi""", 200, "UNKNOWN", ErrorCode.Nothing)]
    [InlineData("""{"result":"SUCCESS","now":5}""", 200, "UNKNOWN", ErrorCode.Nothing)]
    [InlineData("[1]", 200, "ERROR", ErrorCode.Nothing)]
    [InlineData("""{"result":"NOT_ENOUGH_MONEY"}""", 200, "NOT_ENOUGH_MONEY", ErrorCode.Nothing)]
    [InlineData("", 500, "UNKNOWN", ErrorCode.SendFail)]
    [InlineData(null, 200, "UNKNOWN", ErrorCode.TimeOut)]
    public void A_bad_answer_is_told_once_and_stops_nothing_behind_it(string? body, int status, string result, ErrorCode error)
    {
        var outside = game.Stage.Parts.Get<OutsideWork>();
        if (body is null)
            outside.Patience = TimeSpan.FromSeconds(0.2);
        server.Answer(new Reply(body, status, "bd/build_cancel.orvo")); // on a busy machine it may time out before it arrives
        Building.ReqBuildCancel.Send(1, 7, Note("bad") + (_ => outside.Patience = TimeSpan.FromSeconds(10)));
        PostBox.ReqPostGetCount.Send(Note("next"));
        TakePosts();
        Assert.Equal(($"bad:{result} next:SUCCESS", error), (game.TakeTold(), Kernel.net.lastError));
        Assert.NotNull(game.Message);
    }

    [Fact]
    public void A_refused_deed_is_told_even_if_nobody_waits_for_its_answer()
    {
        server.Otherwise = ScriptedServer.Refusal(RESULT_CODE.ERROR);
        Replay.ReqUpload.Send(8, "k", [1], 1, null);
        TakePosts();
        Assert.Null(game.Message);
        Building.ReqUpgrade.Send(1, 7, default, null);
        TakePosts();
        Assert.NotNull(game.Message);
    }

    [Fact]
    public void On_a_broken_line_a_callback_may_send_again()
    {
        server.Answer(new Reply("", 500));
        PostBox.ReqPostGetCount.Send(null);
        TakePosts();
        Building.ReqMove.Send(7, default, _ => Harvest.ReqBuilding.Send(1, 7, 1, 0, Note("harvest")));
        PostBox.ReqPostGetCount.Send(Note("count"));
        Assert.Equal(("harvest:UNKNOWN count:UNKNOWN", "", true), (game.TakeTold(), TakePosts(), IsEmpty));
    }

    [Fact]
    public void The_end_of_a_battle_is_tried_again_and_its_notice_goes_whatever_the_callback_does()
    {
        server.Answer(new Reply("", 503), new Reply("", 503));
        PVE.ReqEnd.Send(1, "k", 3, default, 6, 5, 3, show => game.Told.Add($"notice:{show}"),
            Note("end") + (_ => throw new InvalidDataException()));
        var posts = server.TakePosts();
        Assert.Equal((3, 1), (posts.Count, posts.Distinct().Count()));
        Assert.Equal("notice:True end:SUCCESS notice:False", game.TakeTold());
    }

    [Fact]
    public void Only_a_receipt_of_an_earlier_run_fails_in_silence()
    {
        server.Otherwise = ScriptedServer.Refusal(RESULT_CODE.ERROR);
        Action<PacketAnsWeb> told = _ => game.Told.Add(game.Message is null ? "silent" : "shown");
        Shop.ReqPurchaseOneStoreBuy.Send(1, "old", true, told);
        Shop.ReqPurchaseOneStoreBuy.Send(2, "new", false, told + (_ => SystemUI.CloseAllMessages()));
        Shop.ReqPurchaseOneStoreBuy.Send(3, "old", true, told);
        TakePosts();
        Assert.Equal("silent shown silent", game.TakeTold());
    }

    [Fact]
    public void Progress_reaches_the_player_before_the_callback_and_the_history_is_cut()
    {
        var my = SamplePlayer.LogIn();
        uint quest = GuideQuestDataCollection.inst.collection.Keys.First();
        server.Answer(
            new Building.AnsBuildConfirm { guideQuestInfos = [new() { id = quest }] },
            new BattleRecord.AnsBattleRecord { bt_his = new Net.Struct.BattleRecord[Constants.REPORT_SAVING_COUNT + 3] });
        Building.ReqBuildConfirm.Send(1, 7, _ => game.Told.Add($"{my.guideQuestInfos![0].id}"));
        BattleRecord.ReqBattleRecord.Send(answer => game.Told.Add($"{answer.bt_his.Length}"));
        TakePosts();
        Assert.Equal($"{quest} {Constants.REPORT_SAVING_COUNT}", game.TakeTold());
    }

    [Theory]
    [InlineData("k1", "a whole battle", true)]
    [InlineData("k1", "error: no such battle", false)]
    [InlineData("k1", "abc", false)]
    [InlineData("../k1", "a whole battle", false)]
    public void A_replay_is_kept_only_if_it_is_one_and_only_in_its_folder(string key, string body, bool isKept)
    {
        server.Answer(new Reply(body));
        Replay.ReqDownload.Send(key, 1, (code, path) => game.Told.Add($"{code} {(path is null ? "" : File.ReadAllText(path))}"));
        TakePosts();
        Assert.Equal(isKept ? $"SUCCESS {body}" : "ERROR ", game.TakeTold());
        Assert.Equal(isKept, File.Exists($"{OrvoPath.GetReplayPath()}/{key}.rep"));
        Assert.Null(game.Message);
    }
}
