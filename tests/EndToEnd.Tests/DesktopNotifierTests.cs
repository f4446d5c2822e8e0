using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.EndToEnd.Tests;

public sealed class DesktopNotifierTests
{
    const string Text = "-u $(exit); \"x\" `y`";

    [Fact]
    public void The_text_reaches_the_program_as_one_argument_and_a_missing_program_does_no_harm()
    {
        if (OperatingSystem.IsWindows())
            return;
        string folder = Directory.CreateTempSubdirectory("orvo-notify-").FullName, program = Path.Combine(folder, "notify");
        using var window = HiddenWindow.Open();
        var notification = new LocalNotification(1, TimeSpan.Zero, Text, Text);
        var missing = new DesktopNotifier(window, program);
        missing.Show(notification);
        Assert.StartsWith(Text, window.Title);
        missing.Clear();

        File.WriteAllText(program, "#!/bin/sh\nprintf '%s\\n' \"$@\" > \"$0.part\" && mv \"$0.part\" \"$0.told\"\n");
        File.SetUnixFileMode(program, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        new DesktopNotifier(window, program).Show(notification);
        Assert.True(SpinWait.SpinUntil(() => File.Exists(program + ".told"), TimeSpan.FromSeconds(60)));
        Assert.Equal(["--app-name=Orvo", "--", "Orvo", Text], File.ReadAllLines(program + ".told"));
        Directory.Delete(folder, recursive: true);
    }
}
