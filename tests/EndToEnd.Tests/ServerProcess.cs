using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Orvo.EndToEnd.Tests;

/// <summary>The program with "--serve", as a process that can be killed or starved.</summary>
sealed partial class ServerProcess : IDisposable
{
    public enum Limit { FileSize = 1, OpenFiles = 7 }

    readonly Process process;

    public ServerProcess(string dataFolder)
    {
        Directory.CreateDirectory(dataFolder);
        File.WriteAllText(Path.Combine(dataFolder, "world.txt"), "lessons = off");
        // Without the trap, a file that may not grow would end the process instead of failing the write.
        var start = new ProcessStartInfo("sh", ["-c", "trap '' XFSZ; exec \"$@\"", "sh"])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        };
        foreach (string word in new[] { "dotnet", typeof(App.GameHost).Assembly.Location, "--serve", "--data", dataFolder })
            start.ArgumentList.Add(word);
        process = Process.Start(start)!;
        Endpoint = process.StandardOutput.ReadLineAsync().WaitAsync(TimeSpan.FromMinutes(2)).Result
            ?? throw new InvalidOperationException(process.StandardError.ReadToEnd());
    }

    public string Endpoint { get; }
    public int OpenFiles => Directory.GetFileSystemEntries($"/proc/{process.Id}/fd").Length;

    public bool HasThread(string name) => Directory.GetDirectories($"/proc/{process.Id}/task").Any(thread =>
    {
        try
        {
            return File.ReadAllText(Path.Combine(thread, "comm")).TrimEnd() == name;
        }
        catch (IOException)
        {
            return false; // the thread has just ended
        }
    });

    /// <summary>Sets a limit of the process.</summary>
    /// <returns>The limit's previous value.</returns>
    public unsafe ulong Set(Limit limit, ulong value)
    {
        ulong* limits = stackalloc ulong[2];
        Assert.Equal(0, ChangeLimit(process.Id, limit, null, limits));
        (value, limits[0]) = (limits[0], value);
        Assert.Equal(0, ChangeLimit(process.Id, limit, limits, null));
        return value;
    }

    public void Kill() => process.Kill();

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
    }

    [LibraryImport("libc", EntryPoint = "prlimit")]
    private static unsafe partial int ChangeLimit(int process, Limit limit, ulong* to, ulong* from);
}
