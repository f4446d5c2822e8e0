namespace Orvo.Game;

/// <summary>A workbench of the laboratory, which cools down after it was used.</summary>
public sealed class WorkbenchInfo()
{
    public int index;
    public long coolTime, endTime;
    public bool open;
    public int openLv;
    public bool isCoolingStarted;

    public WorkbenchInfo(Net.Struct.Workbench bench) : this() => (index, coolTime, endTime) = (bench.slot, bench.sec, bench.cool);

    public bool isCooling => open && NetTimer.Now < endTime;
    public bool isAvailable => open && !isCooling;
    public long leftTime => GetLeftTime();

    public long GetLeftTime() => long.Max(0, endTime - NetTimer.Now);
}
