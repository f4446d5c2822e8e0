using Orvo.Game.Net.Struct;
using Orvo.Game.Tests;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;
using static Orvo.Game.Tests.TestFight;

namespace Orvo.Game.Tests;

public sealed class BattleReportTests : IDisposable
{
    readonly TestFight fight = new(login => login.roundInfo = new SeasonRoundInfo { seasonRound = 2, roundRank = [0, 11] });

    static MyPlayer My => Director.my!;

    static ILookup<string, string> Fields(ScriptedServer.Post post) =>
        post.Form.Split(' ').Select(field => field.Split('=', 2))
            .Where(pair => pair.Length == 2).ToLookup(pair => pair[0], pair => pair[1]);

    [Fact]
    public void RaidTellsWhatItTookAndBringsHomeWhatTheServerGrants()
    {
        fight.Begin(BattleType.Plunder);
        var island = Battle.GetProc(1).buildings;
        var (store, gun) = (island.First(one => one.originPillageValues[0] > 0), island.OfType<BuildingActorDefense>().First());
        Battle.Damage(store, store.maxHP / 4);
        Battle.Damage(gun, 10);
        for (int i = 0; i < 12; i++)
            Battle.PushArmsUsageLog(100 + i, SamplePlayer.Rocket, i + 0.9f, store.position, 2);
        Assert.True(Battle.UseSkill(0, SamplePlayer.RainSkill, store.position));
        fight.Server.Answer(new Packet.InvadePVP.AnsEnd
        {
            steal = new(1100, 50), stealBonus = new(100), bill = new(900, 50), money = new(5000, 6000),
        });
        Battle.EndPlaying(BattleEndType.GiveUp);
        fight.AwaitResult();

        var posts = fight.Server.TakePosts();
        Assert.Equal(["invpvp/end2.orvo", "replay/invpvp/upload.orvo"], posts.Select(post => post.Path));
        var form = Fields(posts[0]);
        Assert.Equal(($"{store.uid}", "75", $"{Battle.GetProc(1).pillaged[0]}"),
            (form["BID"].Single(), form["BHPP"].Single(), form["BSG"].Single()));
        Assert.Equal([.. new[] { store.uid, gun.uid }.Order().Select(uid => $"{uid}")], form["EBID"]);
        var launches = JSONNode.Parse(Battle.GetArmsUsageLog()).Items;
        Assert.Equal((10, 9, store.centerPoint.x), (launches.Count, launches[^1]["time"].Int, launches[0]["x"].Int));
        Assert.Equal(
            ($"{SamplePlayer.RainSkill}", 1), (form["USEDSKILL"].Single(), My.GetEquipmentCount(SamplePlayer.RainSkill)));

        Assert.Equal(("Loot|+1,000|+100|+50|+0", 5000), (Result.Reads("resources"), My.GetResource(RESOURCE_TYPE.GOLD)));
        Assert.True(Director.town.needBattleRecordsUpdate);
        Assert.Equal((0, 1), (My.attackkWin, My.attackLose));
    }

    [Theory]
    [InlineData(BattleType.Plunder, true)]
    [InlineData(BattleType.Revenge, false)] // its stars are for buildings
    public void OnlyALostRaidTellsHowMuchLootTheFirstStarNeeds(BattleType type, bool isTold)
    {
        fight.Begin(type);
        fight.Server.Answer(new Packet.InvadePVP.AnsEnd());
        Battle.EndPlaying(BattleEndType.GiveUp);
        fight.AwaitResult();
        Assert.Equal(isTold, Result.Reads("title").Contains("The first star needs"));
    }

    [Theory]
    [InlineData(2, 0, 0, "dialogue", PveNextState.ReMatch)]
    [InlineData(2, 1, 0, "dialogue", PveNextState.NextStage)]
    [InlineData(2, 1, 3, "resources", PveNextState.NextStage)]
    [InlineData(60, 3, 0, "resources materials", PveNextState.WorldMap)]
    public void StageKeepsItsStarsAndOffersTheWayOn(uint stage, int stars, int before, string pages, PveNextState next)
    {
        My.worldStages.Clear();
        My.worldStages.AddRange(before > 0 ? [new(new WorldMapStage { vidx = stage, star = before })] : [new() { dataID = 61 }]);
        fight.Begin(BattleType.Single, stage);
        fight.Server.Answer(new Packet.PVE.AnsEnd { stage = new() { vidx = stage, star = int.Max(stars, before) } });
        Fell(building => stars == 3 || stars == 1 && building is BuildingActorHeadquarter);
        Battle.EndPlaying(BattleEndType.GiveUp);
        fight.AwaitResult();

        var form = Fields(fight.Server.TakePosts().Single());
        Assert.Equal(($"{stars}", false), (form["STAR"].Single(), form.Contains("USEDSKILL")));
        Assert.Equal(
            pages, string.Join(" ", "dialogue resources materials".Split(' ').Where(page => Result.GetUIObject(page)!.Active)));
        Assert.Equal(int.Max(stars, before) < 3, Result.Reads("title").Contains("all three stars"));
        Assert.Equal((stage, int.Max(stars, before), next),
            (My.worldStages[0].dataID, My.worldStages[0].bestStar, Battle.lastPVEBattleResult!.pveNextState));
    }

    [Theory]
    [InlineData(0, PveNextState.WorldMap)] // fought, and lost
    [InlineData(1, PveNextState.NextStage)]
    public void TheWayOnWaitsForTheSameStageOfTheLevelBelow(int starsBelow, PveNextState next)
    {
        Director.worldSupervisor.worldMapCurLevel = 1;
        My.worldStages.Clear();
        My.worldStages.Add(new WorldStageInfo { dataID = 2, bestStar = starsBelow });
        fight.Begin(BattleType.Single, 61);
        fight.Server.Answer(new Packet.PVE.AnsEnd { stage = new() { vidx = 61, star = 1 } });
        Fell(static building => building is BuildingActorHeadquarter);
        Battle.EndPlaying(BattleEndType.GiveUp);
        fight.AwaitResult();
        Assert.Equal(next, Battle.lastPVEBattleResult!.pveNextState);
    }

    [Theory]
    [InlineData(2, "_rankUp", 5, "Sea coins|45|+5")]
    [InlineData(3, "_rankNew", 0, "Sea coins: first 5 victories a day|45|+0")] // the round has turned, and the old one was full
    public void RankedBattleCountsUpToWhatTheServerSays(int round, string marker, int coins, string coinLine)
    {
        fight.Begin(BattleType.Ranked, change: param => (param.roundPointEnable, param.preRoundPoint) = (round == 2, 400));
        int border = DataHelper.GetTierData(0).rankUpPoint;
        fight.Server.Answer(new Packet.RankPVP.AnsEnd
        {
            roundInfo = new() { seasonRound = round, roundPoint = 900, battleCnt = 1, roundRank = [0, 8, 8] },
            acquireZephCoin = coins, totalZephCoin = 45,
            stier = new() { tierPoint = border + 10 }, acquireTierPoint = 30,
        });
        Fell();
        fight.AwaitResult();

        Assert.NotEqual("0", Fields(fight.Server.TakePosts()[0])["RP"].Single());
        var (score, rank) = (Result.GetUIComponent<Scope>("score")!, Result.GetUIComponent<Scope>("rank")!);
        Assert.Equal(("900", "9"), (score.Find<Text>("_cumulativeValue")!.Value, score.Find<Text>("_rankValue")!.Value));
        Assert.True(score.Find<SceneObject>(marker)!.Active);
        Assert.Equal(DataHelper.GetTierData(border).sid, rank.Find<IconSet>("_tierIcon")!.iconKey);
        Assert.EndsWith($"|{border + 10}|+30", Result.Reads("rank"));
        Assert.Equal(coinLine, Result.Reads("coin"));
        Assert.Equal((45, border + 10), (My.zephCoin, My.curTierInfo.tierPoint));
        Assert.Equal((1, 0), (My.attackkWin, My.attackLose));
    }

    [Theory]
    [InlineData(RESULT_CODE.SUCCESS, "100.00% destroyed", 2)]
    [InlineData(RESULT_CODE.GUILD_POPUP_DESC_ERROR_ALREADY_ATTACKED, "0.00% destroyed", 1)]
    public void GuildWarHasAResultWhateverTheServerSays(RESULT_CODE code, string share, int posts)
    {
        fight.Begin(BattleType.ClanWar);
        fight.Server.Answer(new Packet.GuildWar.AnsBattleEnd { result = code, victoryBonus = new(700, 300) });
        Fell();
        fight.AwaitResult();
        Assert.Contains(share, Result.Reads("title"));
        Assert.Equal((code == RESULT_CODE.SUCCESS, posts),
            (Result.Reads("resources").Contains("+700|+300"), fight.Server.TakePosts().Count));
    }

    [Fact]
    public void ResultHasAnIconForEachBoxAndNoTitaniumInAWarWithout()
    {
        var box = new Randombox { materia = new() { idx = SamplePlayer.Rope, cnt = 2 } };
        var result = new BattleResult
        {
            battleType = BattleType.ClanWar, rewards = new() { rewardRes = new(700, 300), randomBoxes = [box, box] },
        };
        foreach (string name in (string[])["resources", "materials"])
            Result.GetUIComponent<UI2D_BattleResultInfo.Page>(name)!.Show(result, static () => { });
        Result.Show();
        fight.Town.Run(4);
        Director.ui.Hide("ui_hqPackage");
        fight.Town.Run();
        Assert.EndsWith("|+700|+300", Result.Reads("resources"));
        Assert.EndsWith("|+2|+2", Result.Reads("materials"));
    }

    [Theory]
    [InlineData(RESULT_CODE.TARGET_IN_BARRIER)] // has no message
    [InlineData(RESULT_CODE.GUILD_POPUP_DESC_ERROR_NOT_FOUND_GUILD)] // has one that leads nowhere
    public void RefusedReportLeadsHome(RESULT_CODE code)
    {
        fight.Begin(BattleType.Plunder);
        int gold = My.GetResource(RESOURCE_TYPE.GOLD);
        fight.Server.Answer(ScriptedServer.Refusal(code));
        Fell();
        fight.Town.Run(10);
        SystemUI.CloseAllMessages();
        fight.Town.RunUntil(() => Director.curSceneKey == Scenes.Town && !Director.sceneChanging);
        Assert.Equal((gold, false), (My.GetResource(RESOURCE_TYPE.GOLD), Result.isShow));
        Assert.DoesNotContain(fight.Server.TakePosts(), post => post.Path.Contains("upload"));
    }

    [Fact]
    public void GoalThatIsFollowedFromAResultLeadsHomeFirst()
    {
        fight.Begin(BattleType.MapTest);
        Fell();
        fight.AwaitResult();
        Director.uxNavi.Go(new UXNaviInfo { type = UXNaviType.BUILDING_COUNT, targetID = SamplePlayer.GoldMill });
        fight.Town.RunUntil(() => Director.ui.IsShow("ui_shopBuilding"));
        Assert.Equal((Scenes.Town, false), (Director.curSceneKey, Result.isShow));
    }

    [Fact]
    public void GoalThatIsFollowedFromTheChartFindsTheTownBuilt()
    {
        Director.ChangeScene(Scenes.World); // the town stays loaded, until the way back releases it
        fight.Town.RunUntil(() => Director.curSceneKey == Scenes.World && !Director.sceneChanging);
        Director.uxNavi.Go(new UXNaviInfo { type = UXNaviType.BUILDING_COUNT, targetID = SamplePlayer.GoldMill });
        fight.Town.RunUntil(() => Director.ui.IsShow("ui_shopBuilding"));
        Assert.True(Director.town.isLoaded);
    }

    [Fact]
    public void BoosterStandsBesideTheResultUntilItEnds()
    {
        var row = BuffDataCollection.inst.FirstRows().First(row => row.buffType == BUFF_CATEGORY.REWARD_BOOSTER_RESOURCES);
        fight.Begin(BattleType.Plunder);
        Director.userEvent.buffInfos.Add(new() { dataID = row.id, endTime = NetTimer.Now + 30 });
        Fell();
        fight.AwaitResult();
        Assert.NotEmpty(Result.Object.GetAllInChildren<UI2D_BattleResultBuffItem>().Single().Reads());
        fight.Town.Run(30);
        Assert.Empty(Result.Object.GetAllInChildren<UI2D_BattleResultBuffItem>());
    }

    [Fact]
    public void SoundReplayIsKeptForAsLongAsTheRecordsListIt()
    {
        fight.Begin(BattleType.MapTest);
        Battle.EndPlaying(BattleEndType.GiveUp);
        byte[] file = ReplayRecord.Pack(Battle.WriteReplay());
        foreach (string key in (string[])["listed", "old", "gone", "cut"])
            FileHelper.WriteFile(OrvoPath.GetReplayFile(key)!, key == "cut" ? file[..^20] : file);
        var cache = Director.replayCache;
        cache.Initialize();
        int version = Kernel.version.replayVersion;
        cache.CleanUp([Listed("listed", version), Listed("old", version - 1), Listed("cut", version)]);

        Assert.Equal((true, false, false, false), (Get("listed"), Get("cut"), Get("../listed"), Get("")));
        Assert.Empty(fight.Server.TakePosts());
        Assert.Equal(["listed.rep"], Directory.GetFiles(OrvoPath.GetReplayPath()).Select(Path.GetFileName));
        Assert.Equal(1, fight.Town.Game.Log.RemoveAll(line => line.Contains("Replay cut")));

        static BattleRecord Listed(string key, int version) => new() { bsk = key, rep_ver = version };

        bool Get(string key)
        {
            bool? isThere = null;
            cache.GetReplay(false, key, 0, 1, (_, record) => isThere = !record.IsNone);
            return isThere!.Value;
        }
    }

    public void Dispose() => fight.Dispose();
}
