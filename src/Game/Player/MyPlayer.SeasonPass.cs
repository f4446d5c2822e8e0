namespace Orvo.Game;

// The rewards of the season pass. The pages that show them set these callbacks while they are open.
public sealed partial class MyPlayer
{
    public Action? onSSP_Update, onSSP_SingleReward, onSSP_UIRefresh;
    public Action<bool>? onSSP_ChangeCheck;

    public SeasonPassInfo seasonPassInfo { get; private set; }
    public List<int> sspReceivedRewards { get; } = [];

    /// <summary>The ids of the missions that were completed in the last battle.</summary>
    public List<int> sspBattleCompletions { get; } = [];

    /// <summary>The number of rewards that can be claimed now: in total, and on each page.</summary>
    public int sspReceptibleTotalCnt { get; set; }

    public int[] sspReceptibleStepCnt { get; set; } = new int[DataHelper.GetBattleMissionPageCount()];

    /// <summary>Sets the pass and its points without raising events.</summary>
    public void SetSeasonPass(SeasonPassInfo info)
    {
        seasonPassInfo = info;
        CheckDeckIndexEnable();
    }

    /// <summary>Updates the pass after a purchase. Does nothing unless its ownership has changed.</summary>
    public void UpdateSeasonPass(SeasonPassInfo info)
    {
        if (info.pass == seasonPassInfo.pass)
            return;
        SetSeasonPass(info);
        if (info.pass)
            SetReceptibleMissionRewardCnt();
        OnSSP_UIRefresh();
        OnSSP_Update();
    }

    public void SetSeasonMissionRewards(int[] ids)
    {
        sspReceivedRewards.Clear();
        sspReceivedRewards.AddRange(ids);
    }

    public void SetSeasonBattleMissionCompletions(int[] ids)
    {
        sspBattleCompletions.Clear();
        sspBattleCompletions.AddRange(ids);
    }

    public void SetReceptibleMissionRewardCnt()
    {
        int[] pages = new int[DataHelper.GetBattleMissionPageCount()];
        var received = sspReceivedRewards.ConvertAll(static id => (uint)id);
        foreach (var row in SeasonPassRules.Receivable(seasonPassInfo.point, seasonPassInfo.pass, received))
        {
            if (row.step >= 1 && row.step <= pages.Length)
                pages[row.step - 1]++;
        }
        (sspReceptibleStepCnt, sspReceptibleTotalCnt) = (pages, pages.Sum());
    }

    /// <summary>
    /// The number of rewards that the season pass brings at the current points, whether the player has it or not.
    /// </summary>
    public int GetSeasonPassRewardCnt() =>
        SeasonPassRules.Receivable(seasonPassInfo.point, hasPass: true, []).Count(static row => row.isPremium);

    /// <summary>The index of the page on which the points lie; the last one if they are beyond all pages.</summary>
    public int GetMyPointMissionPageNum() => int.Max(0, SeasonPassRules.PageOf(seasonPassInfo.point));

    public void ResetSeasonPassInfo()
    {
        seasonPassInfo = default;
        sspReceivedRewards.Clear();
        sspReceptibleTotalCnt = 0;
        Array.Clear(sspReceptibleStepCnt);
    }

    /// <summary>Notifies the pages that a season has closed or opened. A new season starts without points and rewards.</summary>
    public void ChangeSeasonMissionCheck(bool open)
    {
        if (open)
        {
            ResetSeasonPassInfo();
            CheckDeckIndexEnable(); // the third deck closes with the pass
            OnSSP_Update();
        }
        OnSSP_ChangeCheck(open);
    }

    public void OnSSP_Update() => onSSP_Update?.Invoke();

    public void OnSSP_UIRefresh() => onSSP_UIRefresh?.Invoke();

    public void OnSSP_SingleReward() => onSSP_SingleReward?.Invoke();

    public void OnSSP_ChangeCheck(bool open) => onSSP_ChangeCheck?.Invoke(open);
}
