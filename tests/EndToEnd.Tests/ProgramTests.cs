using System.Diagnostics;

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

    Process Start(string? home = null)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux runs the whole program without a screen.");
        string program = Path.Combine(home ?? AppContext.BaseDirectory, "Orvo.App.dll");
        string data = Path.Combine(folder, "data");
        started.Add(Process.Start(new ProcessStartInfo("dotnet", [program, "--size", "160x90", "--data", data])
        {
            RedirectStandardError = true,
            Environment = { ["SDL_VIDEO_DRIVER"] = "offscreen", ["SDL_AUDIO_DRIVER"] = "dummy", ["DISPLAY"] = "" },
        })!);
        return started[^1];
    }

    static (int Code, string Said) EndOf(Process process)
    {
        var said = process.StandardError.ReadToEndAsync();
        Assert.True(process.WaitForExit(TimeSpan.FromMinutes(2)), "The program does not end.");
        return (process.ExitCode, said.GetAwaiter().GetResult());
    }

    [Fact]
    public void A_second_program_leaves_the_folder_to_the_first_which_a_signal_ends_like_a_closed_window()
    {
        var first = Start();
        string settings = Path.Combine(folder, "data", "settings.json");
        Assert.True(SpinWait.SpinUntil(() => File.Exists(settings) || first.HasExited, TimeSpan.FromMinutes(2)));
        var (code, said) = EndOf(Start());
        Assert.Equal(1, code);
        Assert.Contains("running already", said);
        Process.Start("sh", ["-c", $"kill -TERM {first.Id}"]).Dispose();
        Assert.Equal(0, EndOf(first).Code);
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
        string home = Directory.CreateDirectory(Path.Combine(folder, "program", "content")).Parent!.FullName;
        foreach (string file in Directory.GetFiles(AppContext.BaseDirectory))
            File.Copy(file, Path.Combine(home, Path.GetFileName(file)));
        File.WriteAllText(Path.Combine(home, "content", "builtin.qzp"), "no package");
        var (code, said) = EndOf(Start(home));
        Assert.Equal(1, code);
        Assert.Contains("Orvo cannot start: ", said);
    }
}
