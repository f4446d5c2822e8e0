/*
 * Starts a Node script in the constructor and then talks to it line by line over its standard
 * input and output, until disposal kills it.
 */
using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text;

namespace Orvo.Fixtures;

/// <summary>
/// Runs a script of "tests/Peers" in a Node process, and exchanges lines with it. Without Node the test is skipped.
/// </summary>
public sealed class Peer : IDisposable
{
    readonly Process process = new();

    public Peer(string script, params string[] arguments)
    {
        Assert.SkipUnless(
            Directory.Exists(Path.Combine(Folder(), "node_modules")), "The chat's peers need the packages npm and nodejs.");
        // The input encoding has no byte order mark, which would otherwise precede the first line.
        process.StartInfo = new ProcessStartInfo("node", [script, .. arguments])
        {
            WorkingDirectory = Folder(), RedirectStandardInput = true, RedirectStandardOutput = true,
            StandardInputEncoding = new UTF8Encoding(false), StandardOutputEncoding = Encoding.UTF8,
        };
        try
        {
            process.Start();
        }
        catch (Win32Exception)
        {
            Assert.Skip("The chat's peers need the package nodejs.");
        }
    }

    public void Write(string line) => process.StandardInput.WriteLine(line);

    /// <summary>
    /// Silence for 60 seconds throws too, as an AggregateException around the timeout, so a stuck
    /// script cannot hang the test.
    /// </summary>
    public string Read() => process.StandardOutput.ReadLineAsync().WaitAsync(TimeSpan.FromSeconds(60)).Result
        ?? throw new InvalidOperationException("The peer has ended.");

    public void Kill() => process.Kill();

    public void Dispose()
    {
        // Disposing a Process only releases its handle; Node would run on.
        Kill();
        process.Dispose();
    }

    /// <summary>
    /// The compiler fills in this source file's path, so the scripts are found in the source tree,
    /// not beside the built tests.
    /// </summary>
    static string Folder([CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "..", "Peers");
}
