using Orvo.Runtime;
using static Orvo.Game.ATT_ITEM_TYPE;
using AnsAttendance = Orvo.Game.Packet.Attendance.AnsAttendance;

namespace Orvo.Game;

/// <summary>The gift of a day in either calendar: a reward, a chest, or nothing if the game does not know the gift.</summary>
public sealed record DayGift(string? Icon, string Text, RewardInfo? Reward = null, uint BoxId = 0, string Name = "")
{
    public static DayGift Of(LoginBonusData row) => row.rewardBoxId != 0
        ? new(row.sid, LocalHelper.GetText(DataHelper.GetRandomboxData(row.rewardBoxId)?.nameKey), BoxId: row.rewardBoxId)
        : new(row.sid, LocalHelper.GetTextFormat("UI_ATTENDANCE_GEM", row.rewardGemCount),
            new RewardInfo(RewardType.Resource, ResHelper.CASH, row.rewardGemCount));

    public static DayGift Of(AttendanceLoginData row)
    {
        var (id, count) = ((uint)row.RewardId, row.RewardCount);
        if (row.RewardType == ATT_RANDOMBOX)
        {
            var box = DataHelper.GetRandomboxData(id);
            return new(box?.sid ?? row.sid, TextHelper.NumberText(count), BoxId: id, Name: LocalHelper.GetText(box?.nameKey));
        }
        RewardInfo? reward = row.RewardType switch
        {
            >= ATT_GOLD and <= ATT_CASH => new(RewardType.Resource, (uint)(row.RewardType - ATT_GOLD), count),
            ATT_MATERIAL => new(RewardType.Materia, id, count),
            ATT_EQUIPMENT => new(RewardType.Equipment, id, count),
            _ => null,
        };
        string? sign = reward?.Icon is { Length: > 0 } icon ? icon : row.sid;
        return new(sign, TextHelper.NumberText(count), reward, Name: reward?.Name ?? "");
    }
}

/// <summary>The cell of a day in a calendar.</summary>
public abstract class UI2D_Attendance_Item : UIBase
{
    const string normal = "normal", check = "check", done = "done";

    [Wired] IconSet _iconSetReward = null!;
    [Wired] Text _txtTitle = null!, _txtDesc = null!;
    [Wired] Text? _txtName;
    [Wired] Animator _animator = null!;
    DayGift mGift = null!;
    AnsAttendance mAns = null!;
    Action<bool>? IsAnimEnd;
    int mDay;

    /// <summary>Fills the cell.</summary>
    /// <param name="day">The day, from 1.</param>
    /// <param name="isRewardGet">Whether the cell has its stamp from the start.</param>
    /// <param name="gift">The day's gift.</param>
    /// <param name="action">Called when the gift has been presented.</param>
    /// <param name="ans">The answer with the contents of today's chest.</param>
    public void Show(int day, bool isRewardGet, DayGift gift, Action<bool> action, AnsAttendance ans)
    {
        Show();
        (mDay, mGift, IsAnimEnd, mAns) = (day, gift, action, ans);
        _iconSetReward.Apply(gift.Icon);
        _txtTitle.Value = day.ToString();
        _txtDesc.Value = gift.Text;
        _txtName?.Value = gift.Name;
        _animator.Rebind();
        _animator.Play(isRewardGet ? done : normal);
    }

    /// <summary>Plays the stamp's animation if this is the cell of that day.</summary>
    public void PlayAnimation(int day)
    {
        if (day == mDay)
            _animator.SetTrigger(check);
    }

    /// <summary>Presents the gift. The stamp's motion calls this.</summary>
    [ClipEvent]
    public void PlayGetEffect()
    {
        if (!isShow)
            return;
        var ui = Director.ui;
        if (mGift.Reward is { } reward && ui.GetUI<UI2D_ReceivePopup>("ui_receivePopup") is { } receive)
        {
            receive.Show(reward, OnIsAnimEnd);
            Director.audio.Play("battle_success_reward", Object);
        }
        else if (mGift.BoxId != 0 && mAns.rbox.isValid)
        {
            GiftChest.Open(mAns.rbox with { idx = mGift.BoxId }, mAns.now, OnIsAnimEnd);
        }
        else
        {
            OnIsAnimEnd();
        }
    }

    void OnIsAnimEnd() => IsAnimEnd?.Invoke(true);
}

public sealed class UI2D_AttendanceNew_Item : UI2D_Attendance_Item;

public sealed class UI2D_AttendanceMonthly_Item : UI2D_Attendance_Item;
