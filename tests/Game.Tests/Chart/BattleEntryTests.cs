using static Orvo.Game.Packet;
using static Orvo.Game.RESULT_CODE;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

public sealed class BattleEntryTests : IDisposable
{
    static readonly int[] fuel = [0, 0, 0, 10, 0], gems = [0, 0, 0, 4, 1];
    readonly TestTown town = new();
    readonly List<PacketAnsWeb?> heard = [];

    static WorldSupervisor Chart => Director.worldSupervisor;
    static Player Enemy => EnemyHelper.Create(DataHelper.GetWorldmapData(1)!);

    public void Dispose() => town.Dispose();

    static InvadePVP.AnsMatch Found(int gold) => new() { t_uid = 7, t_nick = "Bo", money = new(gold) };

    [Theory]
    [InlineData(0.3f, 0.7f)]
    [InlineData(2, 0)]
    public void A_search_takes_a_second_at_least_and_there_is_one_at_a_time(float answeredAfter, float rest)
    {
        Chart.ReqPVPMatch(cash: false, heard.Add);
        Chart.ReqFriendlyMatch(7, heard.Add);
        town.Run(answeredAfter);
        Assert.Equal("invpvp/match", town.TakePaths());
        town.Line.Answer(Found(gold: 77));
        double answered = town.Game.Stage.Clock.Time;
        My.EarnResource(RESOURCE_TYPE.GOLD, 5); // bought while the search still shows
        town.RunUntil(() => heard.Count > 0);
        Assert.InRange(town.Game.Stage.Clock.Time - answered, rest - 0.01, rest + 0.2);
        Assert.Equal(82, My.GetResource(RESOURCE_TYPE.GOLD));
    }

    [Fact]
    public void Gold_that_is_missing_ends_a_search_unless_gems_may_stand_in()
    {
        My.SetResource(RESOURCE_TYPE.GOLD, 1);
        Chart.ReqPVPMatch(cash: false, heard.Add);
        Assert.Equal([null], heard);
        Chart.ReqPVPMatch(cash: true, heard.Add);
        var paid = Assert.IsType<InvadePVP.ReqMatchCash>(Assert.Single(town.TakeSent())).money;
        Assert.Equal((1, ResHelper.GetRequiredGem([My.GetLevelData().searchCost - 1, 0, 0, 0, 0])), (paid.gold, paid.cash));

        town.Line.Answer(new InvadePVP.AnsMatch(), NOT_FOUND_MATCHING);
        town.Run(1.3f);
        Assert.Equal((NOT_FOUND_MATCHING, 1), (heard[1]!.result, My.GetResource(RESOURCE_TYPE.GOLD)));
    }

    [Fact]
    public void An_enemy_for_revenge_is_remembered_until_a_start_is_answered()
    {
        Assert.Equal("invpvp/revenge/match", Seek(TARGET_IN_BARRIER));
        Assert.Equal("invpvp/revenge/match", Seek(SUCCESS));
        My.SetResource(RESOURCE_TYPE.GOLD, 5);
        Assert.Equal("", Seek(SUCCESS));
        Assert.Equal((3, 5), (heard.Count, My.GetResource(RESOURCE_TYPE.GOLD)));

        Chart.ReqStartPVP(fuel, Enemy, null);
        town.Line.Answer(new InvadePVP.AnsStart { money = new(5), barrier_end = 99 });
        Assert.Equal(("invpvp/start", 99), (town.TakePaths(), My.barrierEndTime));
        Assert.Equal("invpvp/revenge/match", Seek(SUCCESS));

        string Seek(RESULT_CODE result)
        {
            Chart.ReqRevengeMatch(7, "key", heard.Add);
            string paths = town.TakePaths();
            if (paths != "")
                town.Line.Answer(Found(gold: 77), result);
            town.Run(1.3f);
            return paths;
        }
    }

    [Fact]
    public void Starts_with_a_gem_go_their_own_way_and_those_without_an_enemy_nowhere()
    {
        Chart.ReqStartPVE(null, fuel, heard.Add);
        Chart.ReqStartPVP(fuel, null, heard.Add);
        Chart.ReqStartRevenge(fuel, Enemy, "", heard.Add);
        Chart.ReqStartFriendly(null, heard.Add);
        Chart.ReqStartRank(null, heard.Add);
        Assert.Equal(new PacketAnsWeb?[5], heard);

        Chart.ReqStartPVE(DataHelper.GetWorldmapData(1), gems, null);
        Chart.ReqStartPVP(gems, Enemy, null);
        Chart.ReqStartRevenge(gems, Enemy, "key", null);
        Assert.Equal("wm/3/att_vil_cash invpvp/start_cash invpvp/revenge/start_cash", town.TakePaths());
        Assert.Equal((96, 199), (My.GetResource(RESOURCE_TYPE.FUEL), My.GetCash())); // only revenge pays beforehand
    }

    [Theory]
    [InlineData(false, TARGET_IN_BARRIER, "GAMEPOPUP_ATTACK_DESC_BARRIER")]
    [InlineData(false, TARGET_IN_BATTLE, "GAMEPOPUP_ATTACK_DESC_BATTLE")]
    [InlineData(true, TARGET_IN_LOGINSHIELD, "GAMEPOPUP_REVENGE_DESC_LOGIN")]
    public void A_refused_start_says_why_and_takes_the_totals(bool isRevenge, RESULT_CODE result, string text)
    {
        if (isRevenge)
            Chart.ReqStartRevenge(fuel, Enemy, "key", heard.Add);
        else
            Chart.ReqStartPVP(fuel, Enemy, heard.Add);
        town.Line.Answer(new InvadePVP.AnsStart { money = new(fuel: 42) }, result);
        Assert.Equal([null], heard);
        Assert.Equal(42, My.GetResource(RESOURCE_TYPE.FUEL));
        Assert.Contains(LocalHelper.GetText(text), Director.ui.GetUI("ui_gamePopup")!.Reads());
    }
}
