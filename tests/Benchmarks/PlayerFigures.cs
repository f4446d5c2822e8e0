using Orvo.App;
using Orvo.Game;

namespace Orvo.Benchmarks;

/// <summary>Measures the player of a grown town: the login, the rules, and the first opening of the pages of the arms.</summary>
static class PlayerFigures
{
    public static void Run(Bench bench)
    {
        if (!bench.Wants("player"))
            return;
        string folder = Directory.CreateTempSubdirectory("orvo-bench-").FullName;
        using (var host = new GameHost(new HostSettings
        {
            Screen = Screen.Hidden, DataFolder = folder, IsPretended = true, Begin = FirstScene.Begin,
        }))
        {
            var pilot = new Pilot(host);
            pilot.SetWorld(null, "town=Nerea", "item=101:3", "item=103:2", "item=104:5", "material=50010:99", "gems=999");
            pilot.SettleInTown();
            host.IsDrawing = true;
            host.Run(frames: 30);
            MeasurePages(bench, host);
            MeasureRules(bench);
        }
        Directory.Delete(folder, recursive: true);
    }

    static void MeasurePages(Bench bench, GameHost host)
    {
        var rocket = Director.town.GetArmsInfo(SamplePlayer.Rocket);
        Open("armory", () => Director.ui.Show("ui_armory"));
        Open("a chosen card", () => Director.ui.GetUI("ui_armory")!.Object.GetInChildren<UI2D_Armory_Arms>()!.Object
            .GetInChildren<Runtime.Button>()!.Clicked!());
        Open("arm", () => Director.ui.GetUI<UI2D_Arms>("ui_arms")!.Show(rocket, true, null, null));
        Open("level-up", () => Director.town.UpgradeArms(rocket.dataID));
        Open("new rank", () => Director.ui.GetUI<UI2D_ArmsLvUp>("ui_armsLvUp")!.Show(rocket));
        Director.ui.Hide("ui_armsLvUp");
        Open("laboratory", () => Director.ui.Show("ui_materialLab"));
        Director.ui.CloseAllPopup();

        void Open(string name, Action show)
        {
            double worst = 0;
            for (int frame = 0; frame < 45; frame++)
            {
                double start = Bench.OwnTime;
                if (frame == 0)
                    show();
                host.RunFrame();
                worst = double.Max(worst, Bench.OwnTime - start);
            }
            bench.Print($"player: worst frame of {name}", worst, "ms", 25);
        }
    }

    static void MeasureRules(Bench bench)
    {
        var (my, town) = (Director.my!, Director.town);
        var next = DataHelper.GetBuildingData(SamplePlayer.GoldMill, 10)!;
        int[] lack = new int[ResHelper.MAX];
        bench.Time("player: prices and requirements", 0.02, 1000, () =>
        {
            ResHelper.FillLack(next.buildCost, my.resources, lack);
            ResHelper.CanPay(next.buildCost, my.resources);
            ResHelper.GetRequiredGem(lack);
            ResHelper.GetRequiredGem((long)next.buildTime);
            RequiredHelper.CheckState(next, my.buildings);
            ResHelper.CalcHarvestableRes(my.GetTopLv_BuildingInfo(next.id)!, NetTimer.Now);
            UserLevelHelper.GetLevel(my.exp);
            town.RefreshArmsResInfo();
            town.RefreshArmsMateriaInfo();
        }, mayAllocate: false);

        var answer = SamplePlayer.Answer(10);
        answer.obs = [.. ObstacleDataCollection.inst.collection.Keys.Select(id => (int)id)];
        answer.stages =
            [.. WorldmapDataCollection.inst.collection.Keys.Select(id => new Game.Net.Struct.WorldMapStage { vidx = id })];
        answer.achievements = [.. my.achievementInfos];
        answer.battleRecords = [.. Enumerable.Repeat(new Game.Net.Struct.BattleRecord { att = "D", end = NetTimer.Now }, 30)];
        byte[] body = answer.ToBody();
        bench.Time("player: login answer read and taken", 5, 10, () =>
            new MyPlayer().Parse(PacketAnsWeb.Read<Packet.Account.AnsUserInfo>(JsonHelper.Deserialize(body))));
    }
}
