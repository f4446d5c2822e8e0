using Orvo.Game;

namespace Orvo.Fixtures;

/// <summary>A player who has all that a level of the headquarters allows, made of the game's own tables.</summary>
public static class SamplePlayer
{
    public const uint HQ = 2, GoldMill = 100, Pump = 103, GoldStore = 110, Armory = 200, Lab = 201, Kiln = 204, Vault = 205;
    public const uint Rocketeers = 1002, Riflemen = 1003, Sappers = 1004, Drone = 2000, Rocket = 2001, Scout = 2005;
    public const uint Rope = 50009, Fuse = 50010, Propeller = 50011, Casing = 50012;
    public const uint ScannerSkill = 101, BeaconSkill = 102, RainSkill = 103, Hammer = 201;

    /// <summary>
    /// The answer to the player's login. Every building is as high as it may be, in rows across the grid whatever lies there; the
    /// arms are at level 1. The tables must be loaded.
    /// </summary>
    public static Packet.Account.AnsUserInfo Answer(int hqLevel, long uid = 1)
    {
        var unlocked = DataHelper.GetActorDataList<BuildingData>(HQ).Where(hq => hq.lv <= hqLevel)
            .SelectMany(hq => hq.unlockedId!.Zip(hq.unlockedCount!, Enumerable.Repeat).SelectMany(ids => ids))
            .ToLookup(id => DataHelper.GetActorData(id, 1) is ArmsData);
        uint[] arms = [.. unlocked[true]];
        int level = int.Max(1, DataHelper.GetBuildingData(HQ, hqLevel)!.requirePlayerLv);
        return new()
        {
            result = RESULT_CODE.SUCCESS, now = long.Max(1, NetTimer.Now),
            account = new() { uid = uid, nick = "Sal", nick_mod = 1 },
            level = new() { total_exp = UserLevelHelper.GetMinTotExp(level) },
            money = new(gold: 3000, wood: 3000, fuel: 100, cash: 200),
            buildings = [.. unlocked[false].Prepend(HQ).Select((id, i) => new Game.Net.Struct.Building
            {
                bid = i + 1, bidx = id, lv = id == HQ ? hqLevel : HighestLevel(id, hqLevel), harvest = NetTimer.Now,
                position = new Point2(10 + i % 8 * 5, 10 + i / 8 * 5),
            })],
            arms = [.. arms.Select(id => new Game.Net.Struct.Arms { bidx = id, lv = 1 })],
            decks = [new() { arms = [.. arms.Take(2)] }],
            skillDecks = [new() { skills = [ScannerSkill] }],
            materia = [new() { idx = Rope, cnt = 10 }, new() { idx = Fuse, cnt = 10 }],
            equipment =
                [new() { idx = ScannerSkill, cnt = 3 }, new() { idx = BeaconSkill, cnt = 2 }, new() { idx = Hammer, cnt = 2 }],
            tutorial = 0x1FF, cur_map = 1, guild_map = -1, gc_url = "127.0.0.1", gwSessionkey = "",
            obs = [], stages = [], quests = [], battleRecords = [], achievements = [], products = [], productsCool = [],
            guideQuestInfos = [], season_mission_rewards = [], mapInfos = [],
        };
    }

    static int HighestLevel(uint id, int hqLevel) =>
        DataHelper.GetActorDataList<BuildingData>(id).LastOrDefault(row => row.requiredBuildingLv![0] <= hqLevel)?.lv ?? 1;

    /// <summary>Makes that player the local one, with caps; loads the tables if they are not there. No town is built.</summary>
    public static MyPlayer LogIn(int hqLevel = 5, Action<Packet.Account.AnsUserInfo>? change = null)
    {
        if (!Constants.isLoaded)
            DataTables.LoadAll(Options.language);
        var answer = Answer(hqLevel);
        change?.Invoke(answer);
        var my = Director.InitMyPlayer();
        my.Parse(answer);
        my.UpdateMaxResources();
        return my;
    }
}
