using System.Collections;
using Orvo.Runtime;
using AnsAttendance = Orvo.Game.Packet.Attendance.AnsAttendance;

namespace Orvo.Game;

/// <summary>
/// A calendar of daily gifts. In claim mode it stamps today's cell and presents the gift, and cannot be closed before that is
/// over; in view mode it only shows the days that were claimed.
/// </summary>
public abstract class UI2D_Attendance : UIPopupBase
{
    readonly List<UI2D_Attendance_Item> mAttendanceItems = [];
    [Wired] SceneObject _itemParent = null!;
    [Wired] UI2D_Attendance_Item _rewardItem = null!;
    [Wired] Button _btnClose = null!;
    AnsAttendance? mPCKAnswer;
    Action? mOnClose;

    /// <summary>Whether the calendar is in claim mode.</summary>
    bool mAttendanceType;

    bool mIsAnimEnd;

    protected abstract MyAttendance Record { get; }

    /// <summary>The gifts of all days, in their order.</summary>
    protected abstract IEnumerable<DayGift> Gifts { get; }

    protected ItemList<UI2D_Attendance_Item> Cells { get; private set; } = null!;

    /// <summary>The cell of a day.</summary>
    /// <param name="day">The day, from 1.</param>
    protected virtual UI2D_Attendance_Item CellFor(int day) => Cells.Next();

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, OnBackButton);
        Cells = new(_rewardItem, _itemParent);
    }

    /// <summary>Opens in claim mode, with an answer that has granted a day.</summary>
    public void Show(AnsAttendance ans, Action? onClose)
    {
        base.Show();
        (mAttendanceType, mIsAnimEnd, mOnClose) = (true, false, onClose);
        SetItems(ans);
        StartTask(PlayRewardGetAnimation(ans.reward));
    }

    /// <summary>Opens in view mode. If the day has changed since the town was entered, the new gift is presented.</summary>
    public override void Show()
    {
        base.Show();
        (mAttendanceType, mOnClose) = (false, null);
        if (!Record.NeedRequire())
        {
            SetItems(Record.pckAnswer!);
            return;
        }
        Record.Send(ans =>
        {
            if (isShow && ans.reward >= 1)
                Show(ans, null);
            else if (isShow)
                SetItems(ans);
        });
    }

    /// <summary>Whether the player may close it now.</summary>
    public bool CloseAttendance() => !mAttendanceType || mIsAnimEnd;

    public void SetIsAnimEnd(bool isEnd) => mIsAnimEnd = isEnd;

    public override void OnBackButton()
    {
        if (CloseAttendance())
            Hide();
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        StopTasks();
        mAttendanceItems.ForEach(static cell => cell.isShow = false);
        if (mAttendanceType)
        {
            // The player's record keeps this answer, and in view mode today must be one of the days that were claimed.
            (mPCKAnswer!.last, mPCKAnswer.reward) = (mPCKAnswer.reward, 0);
        }
        base.Hide();
        mOnClose?.Invoke();
    }

    void SetItems(AnsAttendance ans)
    {
        mPCKAnswer = ans;
        Cells.Clear();
        mAttendanceItems.Clear();
        int stamped = mAttendanceType ? ans.reward - 1 : ans.last;
        foreach (var (index, gift) in Gifts.Index())
        {
            var cell = CellFor(index + 1);
            cell.Show(index + 1, index < stamped, gift, SetIsAnimEnd, ans);
            mAttendanceItems.Add(cell);
        }
    }

    /// <summary>Stamps today's cell once the loading screen is gone and the popup has opened.</summary>
    IEnumerator PlayRewardGetAnimation(int today)
    {
        while (Director.sceneChanging || uiAnimator?.State().Name.EndsWith("popup_open") == false)
            yield return null;
        mIsAnimEnd = today > mAttendanceItems.Count;
        mAttendanceItems.ForEach(cell => cell.PlayAnimation(today));
    }
}

/// <summary>The calendar of a new player's first week. Its last day has a large cell of its own.</summary>
public sealed class UI2D_AttendanceNew : UI2D_Attendance
{
    [Wired] UI2D_AttendanceNew_Item _lastDayItem = null!;

    protected override MyAttendance Record => Director.my!.attendanceNew;
    protected override IEnumerable<DayGift> Gifts => LoginBonusDataCollection.inst.FirstRows().Select(DayGift.Of);

    protected override UI2D_Attendance_Item CellFor(int day) => day < MyAttendanceNew.maxDay ? Cells.Next() : _lastDayItem;
}

/// <summary>The monthly calendar, with four weeks.</summary>
public sealed class UI2D_AttendanceMonthly : UI2D_Attendance
{
    protected override MyAttendance Record => Director.my!.attendanceMonthly;
    protected override IEnumerable<DayGift> Gifts => AttendanceLoginDataCollection.inst.FirstRows().Select(DayGift.Of);
}
