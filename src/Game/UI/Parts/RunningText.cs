using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Rewrites a text every second while its page is open, because it tells a time, such as "3m ago".</summary>
public sealed class RunningText : Component
{
    Func<string> mWrite = static () => "";
    long mShownSecond;

    protected override void OnEachFrame()
    {
        if (mShownSecond == NetTimer.Now)
            return;
        mShownSecond = NetTimer.Now;
        if (Object.GetInParents<UIPopupBase>() is not { isShow: false }) // a closed page stays active, and must not allocate
            Write();
    }

    void Write() => Object.Get<Text>()!.Value = mWrite();

    /// <summary>Lets a text tell a time from now on. A later call replaces the earlier one.</summary>
    public static void Run(Text label, Func<string> write)
    {
        var running = label.Object.Get<RunningText>() ?? label.Object.Add<RunningText>();
        running.mWrite = write;
        running.Write();
    }
}
