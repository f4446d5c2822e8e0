/*
 * Lists the achievement groups in a scrolling popup and leads the player to what can be claimed.
 * Show fills the list, then ScrollToReward starts a task that eases the content to the nearest
 * claimable row. A claim in a row comes back through OnReward and starts the same search again,
 * while an achievement update just redraws the rows. The scroll view is disabled when a search
 * starts and enabled again when its task has run to the end.
 */
using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The list of achievements. When it opens and after each claim it scrolls to the nearest row with a reward.</summary>
public sealed class UI2D_Achievement : UIPopupBase
{
    const float AutoScroll_Time = 2;

    [Setting] UIInfiniteScroll _infiniteScroll = null!;
    [Setting] int _paddingBottom = 20;
    [Wired] Button _btnBlind = null!, _btnClose = null!, _btnPlatform = null!;
    [Wired] ScrollView _Scroll = null!;
    [Wired] UIRect _platformBar = null!;

    static List<DataHelper.AchievementGroup> Groups => DataHelper.GetAchievements();
    int Pitch => _infiniteScroll.height + _infiniteScroll.spacing;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnBlind, Hide);
        AddListenerToButton(_btnClose, Hide);
        AddListenerToButton(_btnPlatform, OnClickPlatform);
        _infiniteScroll.Bind<UI2D_Achievement_Item>(OnFillItem);
        InitPlatform();
    }

    public void InitPlatform()
    {
        _platformBar.Object.SetActive(true);
        _infiniteScroll.bottom = _paddingBottom + (int)_platformBar.Size.Y;
    }

    public override void Show()
    {
        // Tested before base.Show, so that a second Show on an open popup doesn't add the handler
        // twice.
        if (!isShow)
            Director.my!.onAchievement_Update += OnChangeAchievements;
        base.Show();
        _infiniteScroll.InitData(Groups.Count);
        ScrollToReward();
    }

    public override void Hide()
    {
        if (isShow)
            Director.my!.onAchievement_Update -= OnChangeAchievements;
        StopTasks();
        base.Hide();
    }

    void OnFillItem(UI2D_Achievement_Item row, int index) => row.InitShow(Groups[index], OnReward);

    public void OnReward(uint groupIdx) => ScrollToReward();

    void OnChangeAchievements(int claimable) => _infiniteScroll.Redraw();

    public void OnClickPlatform()
    {
        if (Director.accountPlatform.GetConnectAccountPlatformNames() is [PLATFORM_TYPE.GUEST])
            Director.ui.Refuse(LocalHelper.GetText("ONETEXT_REQUIRED_GOOGLEPLAY"), true);
        else
            Director.accountPlatform.ShowGoogleAchievementUI();
    }

    /// <summary>The index of the nearest row that can be claimed; the lower one wins a tie. -1 if there is none.</summary>
    public static int NearestIndex(int curIndex) => Enumerable.Range(0, Groups.Count)
        .Where(static index => IsClaimable(Groups[index]))
        .OrderBy(index => int.Abs(index - curIndex)).ThenByDescending(static index => index)
        .FirstOrDefault(-1);

    /// <summary>The scroll position at which a row is at the top, or as near to it as the list's end allows.</summary>
    public float TargetPos(int index) =>
        float.Min(_infiniteScroll.top + index * Pitch, float.Max(_Scroll.Content!.Size.Y - _Scroll.Viewport.Size.Y, 0));

    static bool IsClaimable(DataHelper.AchievementGroup group)
    {
        var record = Director.my!.FindAchievement((int)group.data.groupIdx);
        // A value above int.MaxValue is held at that limit, where a plain cast could turn it
        // negative.
        return group.IsCompleteSub(record.subIdx, int.CreateSaturating(record.value));
    }

    void ScrollToReward()
    {
        // A running move is dropped first, so that two tasks don't write the position in turn. If
        // isGeneralTutorialState is true, no new one starts and the scroll view stays disabled.
        StopTasks();
        _Scroll.Enabled = false;
        if (!Director.tutorial.isGeneralTutorialState)
            StartTask(MoveAchievItem());
    }

    IEnumerator MoveAchievItem()
    {
        var content = _Scroll.Content!;
        float start = content.AnchoredPosition.Y;
        // With top 10 and Pitch 110, a start of 340 gives (340 - 10) / 110 = row 3. Positions
        // above the first row count as row 0.
        int current = (int)(float.Max(0, start - _infiniteScroll.top) / Pitch), nearest = NearestIndex(current);
        // Keeping start as the goal skips the loop below, so the list is enabled without a wait.
        // On a tie the greater index wins: from row 4, with rows 2 and 6 claimable, the goal is
        // row 6.
        float goal = nearest < 0 || nearest == current ? start : TargetPos(nearest);
        _Scroll.Velocity = Vector2.Zero;
        for (float time = 0; goal != start && time < AutoScroll_Time;)
        {
            yield return null;
            // The cap makes the last pass use a ratio of exactly 1, so the move ends on the goal
            // and not past it.
            time = float.Min(time + Stage.Clock.Delta, AutoScroll_Time);
            float y = Math.EaseInOutCubic(start, goal, time / AutoScroll_Time);
            content.AnchoredPosition = content.AnchoredPosition with { Y = y };
        }
        _Scroll.Enabled = true;
    }
}
