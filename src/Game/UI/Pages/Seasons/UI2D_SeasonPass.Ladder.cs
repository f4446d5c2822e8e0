using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The current page of the ladder: its rewards, the bar between them, and the buttons to the other pages.</summary>
public sealed partial class UI2D_SeasonPass
{
    const int NarrowestRow = 200;

    [Wired] Button _btnPrev = null!, _btnNext = null!, _btnMyPage = null!;
    [Wired] Text _txtPage = null!, _txtPrevBadge = null!, _txtNextBadge = null!, _txtPoint = null!;
    [Wired] Text _txtJump = null!, _txtJumpPrice = null!;
    [Wired] SceneObject _prevBadge = null!, _nextBadge = null!, _point = null!, _jump = null!;
    [Wired] UIInfiniteScroll _scroll = null!;
    [Wired("_scroll")] ScrollView _ladder = null!;
    [Wired] Slider _progress = null!;
    List<BattleMissionPageData> mBattleMissionPases = [];
    List<SeasonPassRules.Line>[] mLines = [];

    /// <summary>The current page, and the page on which the player's points lie; both from 0.</summary>
    int mCurrMissionPage, mCurrMissionMyPointPage;

    int mFittedRoom;

    void InitLadder()
    {
        mBattleMissionPases = DataHelper.GetBattleMissionPageList();
        mLines = [.. Enumerable.Range(0, mBattleMissionPases.Count).Select(SeasonPassRules.LinesOf)];
        AddListenerToButton(_btnPrev, () => SetCurrentPage(mCurrMissionPage - 1));
        AddListenerToButton(_btnNext, () => SetCurrentPage(mCurrMissionPage + 1));
        AddListenerToButton(_btnMyPage, SetPage);
        _scroll.Bind<UI2D_SeasonPass_RewardItem>(OnFillItem);
        _ladder.Changed += _ =>
        {
            if (_scroll.roomAcross != mFittedRoom) // the window has another size
                SetCurrentPage(mCurrMissionPage);
        };
    }

    void SetPage() => SetCurrentPage(mCurrMissionMyPointPage = My.GetMyPointMissionPageNum());

    public void SetCurrentPage(int page)
    {
        if (page < 0 || page >= mLines.Length)
            return;
        mCurrMissionPage = page;
        (_btnPrev.IsInteractable, _btnNext.IsInteractable) = (page > 0, page < mLines.Length - 1);
        _txtPage.Value = LocalHelper.GetTextFormat("UI_BATTLE_MISSION_TITLE_STEP", TextHelper.NumberText(page + 1));
        mFittedRoom = _scroll.roomAcross;
        _scroll.width = int.Max(NarrowestRow, mFittedRoom / mLines[page].Count); // the rows of a page fill its width
        _scroll.InitData(mLines[page].Count);
        SetProgress(page);
        SetPrevNextAlarm();
        LevelJumpBtnCheck();
        _btnMyPage.Object.SetActive(page != mCurrMissionMyPointPage);
    }

    /// <summary>Scrolls until a row is fifth from the left. For the first four, the list stays at its beginning.</summary>
    public void MoveMissionItem(int target)
    {
        const int rowsBefore = 4;
        if (target >= rowsBefore)
            _scroll.ScrollTo(target - rowsBefore);
    }

    void OnFillItem(UI2D_SeasonPass_RewardItem row, int index)
    {
        var line = mLines[mCurrMissionPage][index];
        row.InitShow(line.Free, line.Premium, line.Score);
    }

    /// <summary>Sets the progress bar, which is as long as the rows. Each row stands for the same number of points.</summary>
    void SetProgress(int page)
    {
        var row = mBattleMissionPases[page];
        float interval = DataHelper.GetBattleMissionRewardDataList().First(reward => reward.step == page + 1).stepInterval;
        float barWidth = _scroll.rowsLength;
        _progress.Object.Get<UIRect>()!.SetWidth(barWidth);
        _progress.Value = (Points - row.minScore) / interval / mLines[page].Count - _scroll.spacing / barWidth;
        _txtPoint.Value = TextHelper.NumberText(Points);
        _point.SetActive(Points >= row.minScore && (Points <= row.maxScore || page == mLines.Length - 1));
    }

    void SetPrevNextAlarm()
    {
        SetBadge(_prevBadge, _txtPrevBadge, My.sspReceptibleStepCnt.Take(mCurrMissionPage).Sum());
        SetBadge(_nextBadge, _txtNextBadge, My.sspReceptibleStepCnt.Skip(mCurrMissionPage + 1).Sum());
    }

    void LevelJumpBtnCheck()
    {
        var row = mBattleMissionPases[mCurrMissionPage];
        _jump.SetActive(SeasonPassRules.CanJump(mCurrMissionPage, Points, HasPass));
        _txtJump.Value =
            LocalHelper.GetTextFormat("UI_BATTLE_MISSION_DESC_JUMP_POINT", row.id, TextHelper.NumberText(row.receiveScore));
        _txtJumpPrice.Value = TextHelper.NumberText(row.requiredGem);
    }
}
