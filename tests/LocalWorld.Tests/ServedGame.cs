using System.Collections;
using System.IO.Compression;
using System.Security.Cryptography;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

/// <summary>A game with servers of its own and a few small packages on them.</summary>
sealed class ServedGame : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("orvo-").FullName;
    readonly TestGame game;

    /// <param name="language">The language of the game's own texts and message boxes; null to do without them.</param>
    public ServedGame(string? language = null)
    {
        Shelf = Path.Combine(folder, "Live", "Window", new Game.Version("0.5.0.1.r7").ToFolderString());
        Directory.CreateDirectory(Shelf);
        LocalWorldHost? world = null;
        game = new TestGame(language: language, prepare: () =>
        {
            world = new LocalWorldHost(Stage.Current.Clock, Stage.Current.Log, folder, Path.Combine(folder, "world.txt"));
            GameContext.Of<ServiceSettings>().FindAllAt(world.Endpoint);
        });
        World = world!;
    }

    public LocalWorldHost World { get; }
    public TestGame Game => game;
    public List<string> Log => game.Log;

    /// <summary>The folder of the only version that the content server has.</summary>
    public string Shelf { get; }

    public string ConditionFile => Path.Combine(folder, "world.txt");

    /// <summary>
    /// Changes the conditions of the servers. The game's timeout is short only if they are to be slow or silent, since a busy
    /// machine is slow as well.
    /// </summary>
    public void Set(Conditions conditions)
    {
        World.Conditions.Now = conditions;
        bool isSilent = conditions.Line is LineState.Slow or LineState.Silent || conditions.Downloads == LineState.Silent;
        GameContext.Of<ServiceSettings>().Silence = TimeSpan.FromSeconds(isSilent ? 0.4 : 15);
    }

    /// <summary>The path of a package's file on the device.</summary>
    public static string DeviceFile(string name) => $"{Kernel.service.pathMainFolder}/{name}";

    /// <summary>Puts a package and its list entry on the server.</summary>
    public FILE.PackageInfo Offer(FILE.Resource list, string file, string content)
    {
        string packed = Path.Combine(Shelf, Path.ChangeExtension(file, "qzz"));
        Directory.CreateDirectory(Path.GetDirectoryName(packed)!);
        using (var gzip = new GZipStream(File.Create(packed), CompressionLevel.Fastest))
            gzip.Write(System.Text.Encoding.UTF8.GetBytes(content));
        var info = new FILE.PackageInfo
        {
            File = file, Size = 1 << 20, Hash = Convert.ToHexString(SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(content))),
        };
        list.RemovePackage(file);
        list.AddPackage(info);
        return info;
    }

    public void Publish(FILE.Resource list) => File.WriteAllBytes(Path.Combine(Shelf, "resources.json"), list.ToJsonBuffer());

    /// <summary>Asks for the service information, then for the list of packages.</summary>
    public bool Check()
    {
        Run(Kernel.service.CheckGameService());
        bool? result = null;
        Run(Kernel.patch.CheckResourcesTask(isDone => result = isDone));
        return result!.Value;
    }

    public bool Download(List<string>? steps = null)
    {
        bool? result = null;
        Run(Kernel.patch.DownloadProcessor(
            (done, total, file, isStarting) => steps?.Add($"{done}/{total} {file}{(isStarting ? "…" : "")}"),
            _ => { },
            isDone => result = isDone));
        return result!.Value;
    }

    /// <summary>Runs a task to its end, on a runner like that of the network.</summary>
    public void Run(IEnumerator task)
    {
        bool isDone = false;
        var runner = new SceneObject("runner").Add<SimpleTask>();
        runner.AddTask(task);
        runner.AddTask(End());
        for (int i = 0; !isDone; i++)
        {
            Assert.True(i < 20_000, "The task does not end.");
            game.Stage.RunFrame();
        }
        runner.Object.DestroyNow();

        IEnumerator End()
        {
            isDone = true;
            yield break;
        }
    }

    public void Dispose()
    {
        game.Dispose();
        World.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
