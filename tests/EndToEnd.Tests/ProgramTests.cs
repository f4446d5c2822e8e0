using System.Diagnostics;
using Orvo.Runtime;

namespace Orvo.EndToEnd.Tests;

/// <summary>Starts and ends the program as the system does: as a process of its own.</summary>
public sealed class ProgramTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("orvo-").FullName;
    readonly List<Process> started = [];

    public void Dispose()
    {
        foreach (var process in started)
        {
            process.Kill();
            process.WaitForExit();
            process.Dispose();
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <param name="home">The folder of the program; null for that of the tests.</param>
    /// <param name="speaker">A file that takes the sound in place of a device.</param>
    Process Start(string? home = null, string? speaker = null)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux runs the whole program without a screen.");
        string program = Path.Combine(home ?? AppContext.BaseDirectory, "Orvo.App.dll");
        string data = Path.Combine(folder, "data");
        started.Add(Process.Start(new ProcessStartInfo("dotnet", [program, "--size", "160x90", "--data", data])
        {
            RedirectStandardError = true,
            Environment =
            {
                ["SDL_VIDEO_DRIVER"] = "offscreen", ["DISPLAY"] = "",
                ["SDL_AUDIO_DRIVER"] = speaker is null ? "dummy" : "disk", ["SDL_AUDIO_DISK_OUTPUT_FILE"] = speaker,
            },
        })!);
        return started[^1];
    }

    static (int Code, string Said) EndOf(Process process)
    {
        var said = process.StandardError.ReadToEndAsync();
        Assert.True(process.WaitForExit(TimeSpan.FromMinutes(2)), "The program does not end.");
        return (process.ExitCode, said.GetAwaiter().GetResult());
    }

    static void Close(Process process) => Process.Start("sh", ["-c", $"kill -TERM {process.Id}"]).Dispose();

    [Fact]
    public void A_second_program_leaves_the_folder_to_the_first_which_a_signal_ends_like_a_closed_window()
    {
        HiddenWindow.Need();
        var first = Start();
        string settings = Path.Combine(folder, "data", "settings.json");
        Assert.True(SpinWait.SpinUntil(() => File.Exists(settings) || first.HasExited, TimeSpan.FromMinutes(2)));
        var (code, said) = EndOf(Start());
        Assert.Equal(1, code);
        Assert.Contains("running already", said);
        Close(first);
        Assert.Equal(0, EndOf(first).Code);
    }

    [Fact]
    public async Task A_sound_device_that_hangs_does_not_keep_the_folder()
    {
        HiddenWindow.Need();
        string speaker = Path.Combine(folder, "speaker");
        using (var make = Process.Start("mkfifo", [speaker]))
            make.WaitForExit();
        using var pipe = new FileStream(speaker, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite, bufferSize: 0);
        var program = Start(speaker: speaker);
        var stop = TestContext.Current.CancellationToken;
        await pipe.ReadExactlyAsync(new byte[1 << 16], stop).AsTask().WaitAsync(TimeSpan.FromMinutes(2), stop);
        Thread.Sleep(1000); // nobody reads on, so the pipe fills up, and the thread that plays the sound waits for ever
        Close(program);
        Assert.True(SpinWait.SpinUntil(IsFree, TimeSpan.FromMinutes(1)), "The next start would be refused.");

        bool IsFree()
        {
            using var next = new UserFolder { Path = Path.Combine(folder, "data") };
            return next.Claim();
        }
    }

    [Fact]
    public void A_folder_in_which_nothing_can_be_written_is_named()
    {
        Directory.CreateDirectory(Path.Combine(folder, "data", "in-use")); // a folder where the program writes a file
        var (code, said) = EndOf(Start());
        Assert.Equal(1, code);
        Assert.Contains($"Nothing can be kept in the folder {folder}", said);
    }

    [Fact]
    public void Damaged_program_files_end_in_words()
    {
        HiddenWindow.Need();
        string home = Directory.CreateDirectory(Path.Combine(folder, "program", "content")).Parent!.FullName;
        foreach (string file in Directory.GetFiles(AppContext.BaseDirectory))
            File.Copy(file, Path.Combine(home, Path.GetFileName(file)));
        File.WriteAllText(Path.Combine(home, "content", "builtin.qzp"), "no package");
        var (code, said) = EndOf(Start(home));
        Assert.Equal(1, code);
        Assert.Contains("Orvo cannot start: ", said);
    }
}
