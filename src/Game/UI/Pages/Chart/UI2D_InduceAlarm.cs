using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Notices for a player outside the town: a building is finished, or a battle has completed an achievement. Once shown, the page
/// stays active, so that notices can appear over a battle's result too.
/// </summary>
public sealed class UI2D_InduceAlarm : UIBase
{
    readonly record struct BuildQuestInfo(float durationTime, long startTime);

    readonly List<BuildQuestInfo> mBuildQuestInfos = [];
    [Wired] UI2D_InduceAlarm_Item _buildingItem = null!, _questItem = null!, _acheivementItem = null!;
    [Wired] SceneObject _notices = null!, _usualPlace = null!;
    [Wired] UIRect _underPopup = null!;
    bool mAchievementComplete;
    int mAchvCount;
    SceneTask? mBuildRoutine;

    public override void Initialize()
    {
        base.Initialize();
        UIHelper.AdjustTransformForSafeArea(RTM);
        foreach (var item in (UIBase[])[_buildingItem, _questItem, _acheivementItem])
        {
            item.Initialize();
            item.InitView();
        }
    }

    public override void Show()
    {
        var my = Director.my!;
        my.onAchievement_Update = my.onAchievement_Update - OnAchievementComplete + OnAchievementComplete;
        Director.battle.onBattleResultEnd -= OnBattleEnd;
        Director.battle.onBattleResultEnd += OnBattleEnd;
        base.Show();
        StartCheckBuildTime();
    }

    public override void Hide()
    {
        StopCheckBuildTime();
        mAchievementComplete = false;
    }

    /// <summary>
    /// Moves the notices to the lower part while a popup is open, since a result has its stars where they would be.
    /// </summary>
    protected override void OnEachFrame()
    {
        if (!_buildingItem.isShow && !_acheivementItem.isShow)
            return;
        bool isLow = Director.ui.topPopup is not null;
        if (isLow)
            NoticePlace.Arrange(_underPopup, _underPopup.Size);
        var place = isLow ? _underPopup.Object : _usualPlace;
        if (_notices.Parent != place)
            _notices.SetParent(place, keepWorldPlacement: false);
        if (Object.Parent!.Children[^1] != Object)
            Object.MoveToFront(); // the goal's panel opens a moment later, and takes the result to the front with it
    }

    void StartCheckBuildTime()
    {
        StopCheckBuildTime();
        foreach (var building in Director.my!.buildings)
        {
            if (building.buildStartTime > 0 && TownRules.NextData(building) is { } row)
                mBuildQuestInfos.Add(new BuildQuestInfo(row.buildTime, building.buildStartTime));
        }
        mBuildRoutine = StartTask(CheckBuildTime());
    }

    void StopCheckBuildTime()
    {
        mBuildRoutine?.Stop();
        mBuildQuestInfos.Clear();
    }

    IEnumerator CheckBuildTime()
    {
        while (mBuildQuestInfos.Count > 0)
        {
            if (mBuildQuestInfos.FindIndex(static info => info.durationTime < NetTimer.Now - info.startTime) is >= 0 and var done)
            {
                Tell(_buildingItem);
                mBuildQuestInfos.RemoveAt(done);
            }
            yield return null;
        }
    }

    void OnAchievementComplete(int count) => (mAchievementComplete, mAchvCount) = (count > mAchvCount, count);

    void OnBattleEnd(bool _)
    {
        if (mAchievementComplete)
            Tell(_acheivementItem);
        mAchievementComplete = false;
    }

    void Tell(UI2D_InduceAlarm_Item item)
    {
        Object.MoveToFront();
        item.Show();
    }
}

/// <summary>One notice. Its motion shows and hides it.</summary>
public sealed class UI2D_InduceAlarm_Item : UIBase
{
    const string evt_close = "close";

    [Wired] UIAniEventListener _aniEventListener = null!;

    public override void Initialize()
    {
        base.Initialize();
        _aniEventListener.SetEvent(evt_close, Hide);
    }
}
