namespace Orvo.Game;

/// <summary>
/// The player on this device. There is one instance until the program ends: every login clears and refills it, every action
/// changes it, and pages subscribe to the events of the parts that they show.
/// </summary>
public sealed partial class MyPlayer : Player
{
    public readonly MyZephNews zephNews = new();
    public readonly MyAttendanceNew attendanceNew = new();
    public readonly MyAttendanceMonthly attendanceMonthly = new();
    public readonly MyDailyMission dailyMission = new();

    /// <summary>The address of the chat server.</summary>
    public string gc_url = "";

    public ushort gc_port;

    public MyPlayer() => InitSubRecords();

    public string chattingURI => $"http://{gc_url}:{gc_port}/socket.io/";

    /// <summary>Clears the player for a new login. Listeners to resources and items have to subscribe again.</summary>
    public void Clear()
    {
        mLevelData = null;
        onChangeMaxResources = onChangeMateria = onChangeEquipment = null;
        onChangeObstacle = onChangeGuideQuest = onChangeBarrier = null;
        (onChangeExp, onChangeResource, onChangeZephCoin) = (null, null, null);

        ClearBuildingInfos();
        arms.Clear();
        formation.Clear();
        openObstacleIDs.Clear();
        materias.Clear();
        equipments.Clear();
        workbenchInfos.Clear();
        worldStages.Clear();
        Array.Clear(mCargo);
        completeQuestIDs.Clear();
        achievementInfos.Clear();
        rewardSubDatas.Clear();
        achvCount = 0;
        productPurchaseInfos.Clear();
        ClearBattleRecords();
        mPointOfImpacts.Clear();
        postboxCount = 0;
        postboxInfos.Clear();
        InitSubRecords();
    }

    void InitSubRecords()
    {
        zephNews.Initialize(this);
        attendanceNew.Initialize(this);
        attendanceMonthly.Initialize(this);
        dailyMission.Initialize(this);
    }

    /// <summary>
    /// Fills the player from the answer to a login. The answer does not contain the caps: the town computes them.
    /// </summary>
    public void Parse(Packet.Account.AnsUserInfo ans)
    {
        if (uid != ans.account.uid)
            ForgetAccount();
        (uid, nickName, nickMode) = (ans.account.uid, ans.account.nick, ans.account.nick_mod);
        barrierEndTime = ans.barrierEndTime;
        SetZephCoin(ans.zephCoin);
        exp = ans.level.total_exp;
        level = UserLevelHelper.GetLevel(exp);
        ResHelper.MoneyToResources(ans.money, resources);
        ParseBelongings(ans);
        ParseProgress(ans);
        ParseInvasion(ans);

        curTierInfo = ans.curr_stier;
        preTierInfo = ans.prev_stier;
        SetSeasonPass(ans.season_pass);
        SetGuildInfo(ans.guildInfoForTown);
        (gc_url, gc_port) = (ans.gc_url, ans.gc_port);
        (saveCurrMapSlot, saveGuildMapSlot) = (ans.cur_map, ans.guild_map);
        SetSaveMapSlotInfos(ans.mapInfos);
        (attackkWin, attackLose, defenceWin, defenceLose) = (ans.atkWin, ans.atkLose, ans.defWin, ans.defLose);
        CheckDeckIndexEnable();
    }

    void ParseBelongings(Packet.Account.AnsUserInfo ans)
    {
        foreach (var building in ans.buildings)
        {
            if (DataHelper.GetBuildingData(building.bidx, int.Max(building.lv, 1)) is null)
                Runtime.Stage.Current.Log.Line($"There is no building {building.bidx} of level {building.lv}: it is left out.");
            else if (Find_BuildingInfo(building.bid) is null)
                Add_BuildingInfo(new OwnBuildingInfo(building));
        }
        foreach (var id in ans.obs)
            ObstacleOpen((uint)id);
        foreach (var arm in ans.arms)
            Add_ArmsInfo(new OwnArmsInfo { dataID = arm.bidx, level = arm.lv });
        OwnArmsInfo[] sorted = [.. arms.OrderBy(static arm => arm.data?.sortPriority)];
        arms.Clear();
        arms.AddRange(sorted);
        foreach (var stack in ans.materia)
            materias[stack.idx] = stack.cnt;
        Inventory_UpdateItemList(ans.equipment);
        formation.Init(ans.decks, ans.skillDecks);
    }

    void ParseProgress(Packet.Account.AnsUserInfo ans)
    {
        attendanceNew.lastCount = ans.lastBonusDays;
        attendanceMonthly.lastCount = ans.lastBonusDaysBy30;
        SetWorldStage(ans.stages);
        completeQuestIDs.AddRange(ans.quests);
        InitProductPurchaseInfo(ans.productsCool);
        UpdateBattleRecord(ans.battleRecords);
        SetAchievementInfos(ans.achievements);
        SetGuideQuestInfos(ans.guideQuestInfos, ans.quest_end_cnt);
        postboxLastUpdatedTime = ans.now;
        Postbox_UpdateCount(ans.postCnt);
    }

    void ParseInvasion(Packet.Account.AnsUserInfo ans)
    {
        if (ans is { damagedBuildingIDs: { } ids, damagedBuildingHPs: { } hps } && ids.Length == hps.Length)
        {
            for (int i = 0; i < ids.Length; i++)
                Find_BuildingInfo(ids[i])?.SetRemainHP(hps[i]);
        }
        ImportPointOfImpact(ans.damagedGroundInfos);
        latestDefBattleSession = ans.damagedBattleSession;
    }

    /// <summary>Clears the data that survives a new login of the same account, so that another account does not get it.</summary>
    void ForgetAccount()
    {
        Array.Clear(maxResources);
        (lastLevel, inventory_ItemCount, curWorkbenchMatId, postBoxshortCutTab) = (0, 0, 0, -1);
        (battlePlayedCount, winLastBattle, remindMeLater) = (0, false, false);
        (guideQuestComplete, isGuideQuestUpdated) = (false, false);
        ResetSeasonPassInfo();
        sspBattleCompletions.Clear();
        attendanceNew.Forget();
        attendanceMonthly.Forget();
        zephNews.newCount = 0;
    }

    /// <summary>Reloads what the login read from the device's records, after those of the previous account were wiped.</summary>
    public void OnRecordsWiped()
    {
        formation.LoadSelection();
        Inventory_UpdateItemCount();
    }
}
