namespace Orvo.Game;

public sealed partial class UI2D_AttendanceNew : UIPopupBase
{
    public void Show(Packet.Attendance.AnsAttendance answer, Action onClose) => onClose();
}

public sealed partial class UI2D_AttendanceMonthly : UIPopupBase
{
    public void Show(Packet.Attendance.AnsAttendance answer, Action onClose) => onClose();
}
