using System.Diagnostics;

namespace Orvo.Fixtures;

/// <summary>
/// A sound server for tests, with two outputs that nobody hears. The system's sound library reads its address once from the
/// environment of the process, so what plays there is a test for itself, in a process of its own.
/// </summary>
public sealed class SoundServer : IDisposable
{
    const string FolderVariable = "ORVO_SOUND_FOLDER";

    readonly Process process = VirtualScreen.Start(
        "timeout",
        "--signal=KILL 120 pulseaudio -n --daemonize=no --use-pid-file=no --exit-idle-time=-1 --log-level=error"
        + $" -L \"module-native-protocol-unix socket={Socket} auth-anonymous=1\""
        + " -L \"module-null-sink sink_properties=device.description=Speakers\""
        + " -L \"module-null-sink sink_properties=device.description=Screen\"");

    static string Socket => Path.Combine(Environment.GetEnvironmentVariable(FolderVariable)!, "socket");

    /// <summary>
    /// Runs an explicit test of this project where it can start sound servers. The calling test passes if that one does.
    /// </summary>
    public static async Task Run(string test)
    {
        Assert.SkipUnless(
            VirtualScreen.IsThere("pulseaudio") && VirtualScreen.IsThere("parec"),
            "A sound server needs the package pulseaudio.");
        string folder = Directory.CreateTempSubdirectory("orvo-sound-").FullName;
        try
        {
            await VirtualScreen.RunAlone(
                Environment.ProcessPath!, test, (FolderVariable, folder), ("HOME", folder), ("XDG_RUNTIME_DIR", folder),
                ("PULSE_SERVER", $"unix:{folder}/socket"), ("SDL_AUDIO_DRIVER", "pulseaudio"));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Waits until something is heard.</summary>
    /// <returns>Whether that was so within some seconds.</returns>
    public bool IsHeard()
    {
        byte[] heard = new byte[4096];
        for (var time = Stopwatch.StartNew(); time.Elapsed.TotalSeconds < 30; Thread.Sleep(100))
        {
            using var recorder = VirtualScreen.Start("timeout", "10 parec --latency-msec=50 --device=@DEFAULT_MONITOR@");
            while (recorder.StandardOutput.BaseStream.Read(heard) is > 0 and var count)
            {
                if (!heard.AsSpan(0, count).ContainsAnyExcept((byte)0))
                    continue;
                recorder.Kill(entireProcessTree: true);
                return true;
            }
        }
        return false;
    }

    /// <summary>Waits until no program has its sound open.</summary>
    /// <returns>Whether that was so within some seconds.</returns>
    public bool IsUnused()
    {
        for (var time = Stopwatch.StartNew(); time.Elapsed.TotalSeconds < 10; Thread.Sleep(100))
        {
            using var list = VirtualScreen.Start("timeout", "5 pactl list short sink-inputs");
            if (list.StandardOutput.ReadToEnd() == "" && list.WaitForExit(1000) && list.ExitCode == 0)
                return true;
        }
        return false;
    }

    /// <summary>Ends the server at once, as a crash does.</summary>
    public void Dispose()
    {
        process.Kill(entireProcessTree: true);
        process.WaitForExit();
        process.Dispose();
    }
}
