namespace Orvo.Game;

// The season's track of rewards. The pages that show it set these callbacks while they are open.
public sealed partial class MyPlayer
{
    public Action? onSSP_Update, onSSP_SingleReward, onSSP_UIRefresh;
    public Action<bool>? onSSP_ChangeCheck;

    public SeasonPassInfo seasonPassInfo { get; private set; }
    public List<int> sspReceivedRewards { get; } = [];

    /// <summary>The missions that the last battle completed.</summary>
    public List<int> sspBattleCompletions { get; } = [];

    /// <summary>Rewards that can be taken now, in all and on each page.</summary>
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

    /// <summary>The rewards that the pass is worth at the present points, owned or not.</summary>
    public int GetSeasonPassRewardCnt() =>
        SeasonPassRules.Receivable(seasonPassInfo.point, hasPass: true, []).Count(static row => row.isPremium);

    /// <summary>Index of the page on which the points lie; the last one when they are beyond all.</summary>
    public int GetMyPointMissionPageNum() => int.Max(0, SeasonPassRules.PageOf(seasonPassInfo.point));

    public void ResetSeasonPassInfo()
    {
        seasonPassInfo = default;
        sspReceivedRewards.Clear();
        sspReceptibleTotalCnt = 0;
        Array.Clear(sspReceptibleStepCnt);
    }

    /// <summary>A season has closed, or a new one has opened, in which the track begins from nothing.</summary>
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
