using static Orvo.Game.Packet.Attendance;
using static Orvo.Game.PlayerPrefsManager;

namespace Orvo.Game;

/// <summary>The attendance gift, given once per server day. The device remembers the last one.</summary>
public abstract class MyAttendance(OrvoC.ATTENDANCE_TYPE type) : MyInfoBase
{
    Action<AnsAttendance>? mOnAnswer;

    /// <summary>The last day whose gift was granted, from the login's data.</summary>
    public int lastCount { get; set; }

    /// <summary>The last successful answer.</summary>
    public AnsAttendance? pckAnswer { get; private set; }

    public abstract AttendanceRecorder LoadRecorder();

    /// <summary>Whether today's gift is still to be claimed.</summary>
    public virtual bool NeedCheck() => LoadRecorder().receivedDate.Date != NetTimer.NowDateTime().Date;

    /// <summary>Whether a page must ask the server before it can show the calendar.</summary>
    public bool NeedRequire() => NeedCheck() || pckAnswer is null;

    /// <summary>Claims today's gift. If there is none to claim, the callback gets null at once.</summary>
    public void Check(Action<AnsAttendance?> onAns)
    {
        if (NeedCheck())
            Send(onAns);
        else
            onAns(null);
    }

    public void Send(Action<AnsAttendance>? onAns)
    {
        mOnAnswer = onAns;
        ReqAttendance.Send(type, SystemUI.Waiting<AnsAttendance>(PCK_Answer));
    }

    public void PCK_Answer(AnsAttendance answer)
    {
        if (answer.result == RESULT_CODE.SUCCESS)
        {
            bool isGranted = answer.reward >= 1;
            if (isGranted)
            {
                MY.SetResources(answer.money);
                MY.EarnGoodsOf(answer.rbox);
            }
            LoadRecorder().Write(isGranted ? answer.reward : answer.last, NetTimer.Now);
            pckAnswer = answer;
        }
        mOnAnswer?.Invoke(answer);
    }

    internal void Forget() => (pckAnswer, mOnAnswer) = (null, null);
}

/// <summary>The attendance gifts of a new player's first week.</summary>
public sealed class MyAttendanceNew() : MyAttendance(OrvoC.ATTENDANCE_TYPE.NEW_7DAY)
{
    public const int maxDay = 7;

    public override AttendanceRecorder LoadRecorder() => Director.playerPrefs.GetRecorder<AttendanceRecorder>(attendance);

    public override bool NeedCheck() => LoadRecorder().dayIndex < maxDay && base.NeedCheck();
}

/// <summary>The attendance gifts of the monthly calendar, which begins again when it is full.</summary>
public sealed class MyAttendanceMonthly() : MyAttendance(OrvoC.ATTENDANCE_TYPE.MONTLY)
{
    public const int maxDay = 28;

    public override AttendanceRecorder LoadRecorder() =>
        Director.playerPrefs.GetRecorder<AttendanceMonthlyRecorder>(attendanceMonthly);
}
