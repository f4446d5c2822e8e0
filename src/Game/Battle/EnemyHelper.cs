namespace Orvo.Game;

/// <summary>Creates the opponent of a battle from a stage, a layout, or the answer to a search.</summary>
public static class EnemyHelper
{
    public static StageAsset? LoadStage(string? assetname) => StageHelper.Load(assetname);

    /// <summary>Creates the opponent of a stage. A stage that has all its stars offers the smaller loot of a repeat.</summary>
    public static EnemyPlayer Create(WorldmapData worldData)
    {
        var enemy = Create(worldData.mapName);
        (enemy.nickName, enemy.level) = (LocalHelper.GetText(worldData.nameSid), worldData.level);
        var my = Director.my;
        enemy.pillagableRes =
            ChartRules.Loot(worldData, my?.FindStageInfo(worldData.id)?.bestStar ?? 0, my?.hqLevel ?? int.MaxValue);
        return enemy;
    }

    public static EnemyPlayer Create(string? mapName) => Create(mapName, LoadStage(mapName));

    /// <summary>Creates the opponent of a layout that is already loaded, and need not be in the package.</summary>
    public static EnemyPlayer Create(string? mapName, StageAsset? layout)
    {
        var enemy = new EnemyPlayer { level = 0, stageAssetName = mapName, stageAsset = layout };
        foreach (var (id, level, center) in enemy.stageAsset?.buildings ?? [])
            enemy.Add_BuildingInfo(
                new OwnBuildingInfo { uid = enemy.buildings.Count, dataID = id, level = level, centerPosition = center });
        return enemy;
    }

    /// <summary>
    /// Creates the opponent that a search has found; null if the answer names nobody. A ranked battle has no loot.
    /// </summary>
    public static EnemyPlayer? Create(Packet.InvadePVP.AnsMatch ans)
    {
        if (CreateTown(ans.t_uid, ans.t_nick, ans.t_lv, ans.t_bd, ans.t_obs) is not { } enemy)
            return null;
        (enemy.curTierInfo, enemy.guildName, enemy.guildEmblemID) = (ans.t_stier, ans.g_name, ans.emblemIdx);
        ResHelper.MoneyToResources(ans.t_money, enemy.resources);
        foreach (var arms in ans.t_arms ?? [])
        {
            enemy.Add_ArmsInfo(new OwnArmsInfo { dataID = arms.armsIdx, level = arms.lv });
            enemy.curDeck.armsIDs.Add(arms.armsIdx);
        }
        if (ans is not Packet.RankPVP.AnsMatch)
            ResHelper.FillPillagableRes(Director.my!, enemy);
        return enemy;
    }

    /// <summary>Creates the opponent of a guild war, whose island is as earlier attacks have left it.</summary>
    public static EnemyPlayer? Create(Packet.GuildWar.AnsBattleMatch ans)
    {
        if (CreateTown(ans.t_uid, ans.t_nick, ans.t_lv, ans.t_bd, ans.t_obs) is not { } enemy)
            return null;
        foreach (var (info, told) in enemy.buildings.Zip(ans.t_bd ?? []))
            info.SetRemainHP(told.hp);
        (enemy.guildName, enemy.guildEmblemID, enemy.pillagableRes) =
            (ans.g_name, ans.emblemIdx, ResHelper.Money2Res(ans.victoryBonus));
        (enemy.lostStar, enemy.attackerNick) = (ans.lostStar, ans.attackerNick);
        (enemy.destroyedBuildingCount, enemy.totalBuildingCount) = (ans.destroyedBdCnt, ans.bdCnt);
        enemy.mapCoverInfo = System.Buffers.Text.Base64.IsValid(ans.fog) ? ConvertHelper.ToBytes(ans.fog) : null;
        return enemy;
    }

    static EnemyPlayer? CreateTown(long uid, string nick, int level, Net.Struct.BuildingInfo[]? buildings, uint[]? cleared)
    {
        if (uid == OrvoC.INVALID_UID)
            return null;
        string? land = Constants.DEFAULT_STAGE_FILENAME;
        var enemy =
            new EnemyPlayer { uid = uid, nickName = nick, level = level, stageAssetName = land, stageAsset = LoadStage(land) };
        foreach (var told in buildings ?? [])
        {
            enemy.Add_BuildingInfo(new OwnBuildingInfo
            {
                uid = told.bid, dataID = (uint)told.bidx, level = told.lv, centerPosition = new Point2(told.x, told.y),
                harvestTime = told.harvest, temporaryRes = told.temp_res, buildStartTime = told.upgrade,
            });
        }
        enemy.SetOpenObstacleIDs(cleared ?? []);
        return enemy;
    }
}
