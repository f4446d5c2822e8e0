namespace Orvo.Game;

// The player's battles: the stages of the sea chart, the history, and the outcome of the last ones.
public sealed partial class MyPlayer
{
    InvadePVPClassData? mPreTierData;
    int[] mCargo = new int[ResHelper.MAX];

    public List<WorldStageInfo> worldStages { get; } = [];

    /// <summary>The ids of the star rewards that the player has claimed.</summary>
    public List<int> completeQuestIDs { get; } = [];

    public List<BattleRecord> defRecords { get; } = [];
    public List<BattleRecord> atkRecords { get; } = [];
    public List<BattleRecord> frdRecords { get; } = [];

    /// <summary>The session of the last defence, until the town has shown it.</summary>
    public string? latestDefBattleSession { get; set; } = "";

    /// <summary>The tier in which the previous season ended.</summary>
    public SeasonTierInfo preTierInfo { get; set => (field, mPreTierData) = (value, null); }

    public InvadePVPClassData? preTierData => GetPreTierData();

    /// <summary>The number of battles since the player was last asked for a review.</summary>
    public int battlePlayedCount { get; set; }

    public bool winLastBattle { get; set; }
    public bool remindMeLater { get; set; }

    public InvadePVPClassData? GetPreTierData() => mPreTierData ??= DataHelper.GetTierData(preTierInfo.tierPoint);

    public void SetWorldStage(WorldMapStage[] stages)
    {
        Director.worldSupervisor.worldMapCurLevel = 0;
        foreach (var stage in stages)
        {
            if (FindStageInfo(stage.vidx) is { } known)
                known.checkedStar = known.bestStar = stage.star;
            else
                worldStages.Add(new WorldStageInfo(stage));
        }
    }

    public WorldStageInfo? FindStageInfo(uint dataID)
    {
        foreach (var stage in worldStages)
        {
            if (stage.dataID == dataID)
                return stage;
        }
        return null;
    }

    /// <summary>
    /// Sorts the server's history into defences, attacks and friendly battles, and drops those that are too old.
    /// </summary>
    public void UpdateBattleRecord(BattleRecord[] records)
    {
        ClearBattleRecords();
        foreach (var record in records)
        {
            if (NetTimer.Now - record.end <= Constants.REPORT_SAVING_TIME)
                (record.att switch { "A" => atkRecords, "D" => defRecords, "F" => frdRecords, _ => null })?.Add(record);
        }
    }

    void ClearBattleRecords()
    {
        defRecords.Clear();
        atkRecords.Clear();
        frdRecords.Clear();
    }

    /// <summary>Whether the town has an unseen defence to show.</summary>
    public bool NeedCheckInvaded() => !string.IsNullOrEmpty(latestDefBattleSession) && defRecords.Exists(IsLatestDefence);

    /// <summary>Returns the latest defence and clears it; an empty record if there is none.</summary>
    public BattleRecord PopLateDefBattleRecord()
    {
        var record = defRecords.FirstOrDefault(IsLatestDefence, new BattleRecord());
        latestDefBattleSession = "";
        return record;
    }

    bool IsLatestDefence(BattleRecord record) => record.bsk == latestDefBattleSession;

    /// <summary>Takes over the server's totals after a battle, and adds the materials of its chests.</summary>
    public void EarnRewards(BattleRewards rewards)
    {
        SetResources(rewards.totRes);
        mCargo = ResHelper.AdditiveSafe(mCargo, ResHelper.Money2Res(rewards.incomeRes));
        foreach (var box in rewards.randomBoxes ?? [])
            EarnGoodsOf(box);
    }

    /// <summary>Returns the resources that battles have brought since the last call.</summary>
    public int[] TakeCargo()
    {
        int[] cargo = mCargo;
        mCargo = new int[ResHelper.MAX];
        return cargo;
    }

    /// <summary>Counts a battle towards the prompt for a review, unless the player has postponed that.</summary>
    public void SetBattleStatusForReview(bool won)
    {
        var answer = Director.playerPrefs.GetRecorder<PlayerPrefsManager.ReviewNoticeRecorder>(PlayerPrefsManager.reviewNotice);
        if (answer.IsRemindMeLaterTimePassed())
            remindMeLater = false;
        if (!remindMeLater)
            battlePlayedCount++;
        winLastBattle = won;
    }
}
