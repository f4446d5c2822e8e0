using Orvo.Game.Net.Struct;
using static Orvo.Game.AD_TYPE;
using static Orvo.Game.Packet.Advertising;

namespace Orvo.Game.Tests;

public sealed class AdvertisingTests : IDisposable
{
    readonly TestTown town = new();
    readonly List<RESULT_CODE> answers = [];

    public AdvertisingTests() => town.RunUntil(() => Ads.isFreechestAcquirable);

    public void Dispose() => town.Dispose();

    static AdvertisingManager Ads => Director.ads;

    void Play(AD_TYPE type) => Ads.Play(type, ans => answers.Add(ans.result));

    [Fact]
    public void A_watched_video_is_paid_by_the_server_and_the_next_comes_three_minutes_later()
    {
        Play(FREECHEST);
        town.Run(4.8f);
        Assert.Empty(town.TakeSent());
        town.Run(0.5f);
        Assert.Equal(FREECHEST, Assert.IsType<ReqRewards>(Assert.Single(town.TakeSent())).AD_TYPE);
        town.Line.Answer(new AnsRewards
        {
            rbox = new() { materia = new() { idx = SamplePlayer.Rope, cnt = 3 } },
            ads = new()
            {
                rewards = [new() { type = FREECHEST, last = NetTimer.Now, today_cnt = 1 }],
                reset = NetTimer.Now + 9999
            },
        });
        Assert.Equal(
            (13, 2, false), (TestTown.My.GetMateriaCount(SamplePlayer.Rope), Ads.freechestLeftCount, Ads.isFreechestAcquirable));

        town.Run(179);
        Play(ACQ_GAS);
        Assert.Equal([RESULT_CODE.SUCCESS, RESULT_CODE.ERROR], answers);
        town.Run(3);
        Assert.Equal((true, false), (Ads.IsReadyToPlay(ACQ_GAS), Ads.IsReadyToPlay(FREECHEST)));
        town.Skip(Ads.freechestChargedTime - NetTimer.Now);
        Assert.True(Ads.IsReadyToPlay(FREECHEST));
    }

    [Fact]
    public void A_video_that_breaks_off_earns_nothing()
    {
        GameContext.Of<AdSettings>().Manner = AdManner.Breaks;
        Play(PVP_REFUND);
        town.Run();
        Assert.Equal([RESULT_CODE.ERROR], answers);
        Assert.Empty(town.TakeSent());
    }

    [Fact]
    public void The_new_day_brings_new_chests_without_a_login()
    {
        List<bool> told = [];
        Ads.UpdateAdsInfo([new AdRewardInfo { type = FREECHEST, today_cnt = Constants.ADS_FREECHEST_COUNT }], NetTimer.Now + 60);
        Ads.onFreechestUpdated += told.Add;
        town.Skip(50);
        Assert.Equal((0, false), (Ads.freechestLeftCount, Ads.IsReadyToPlay(FREECHEST)));
        town.Skip(20);
        Assert.Equal(Constants.ADS_FREECHEST_COUNT, Ads.freechestLeftCount);
        Assert.Equal([true], told);
    }
}
