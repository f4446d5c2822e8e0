using System.Runtime.CompilerServices;
using Orvo.App;
using Orvo.Runtime;

namespace Orvo.EndToEnd.Tests;

/// <summary>The walks through the whole program; each is a file in "Walks" that can be followed by hand as well.</summary>
public class WalkTests
{
    // The tests of one class run one after the other, so the walks are dealt out to three.
    public class FirstThird
    {
        public static TheoryData<string> Names => Share(0);

        [Theory, MemberData(nameof(Names))]
        public void CanBeFollowed(string name) => Follow(name);
    }

    public class SecondThird
    {
        public static TheoryData<string> Names => Share(1);

        [Theory, MemberData(nameof(Names))]
        public void CanBeFollowed(string name) => Follow(name);
    }

    public class LastThird
    {
        public static TheoryData<string> Names => Share(2);

        [Theory, MemberData(nameof(Names))]
        public void CanBeFollowed(string name) => Follow(name);
    }

    static TheoryData<string> Share(int third) =>
    [
        .. Directory.GetFiles(Folder(), "*.walk").Order().Where((_, index) => index % 3 == third)
            .Select(file => Path.GetFileNameWithoutExtension(file)),
    ];

    static void Follow(string name)
    {
        string pictures = Directory.CreateTempSubdirectory("orvo-walk-").FullName;
        string? fault = Walk.Read(Path.Combine(Folder(), name + ".walk")).Run(pictures, Stop);
        Assert.True(fault is null, fault);
        Directory.Delete(pictures, recursive: true); // after a fault they stay, to be looked at
    }

    static CancellationToken Stop => TestContext.Current.CancellationToken;

    [Fact]
    public void SecondStartFetchesNothing()
    {
        string folder = Directory.CreateTempSubdirectory("orvo-walk-").FullName;
        const string start = "sleep 1\nclick 640 360\n", end = "wait \"Play as guest\" 20";
        Assert.Null(new Walk("first", $"fresh\n{start}wait \"New cargo\" 20\nclick \"Download\"\n{end}").Run(folder, Stop));
        Assert.Null(new Walk("second", start + end).Run(folder, Stop));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void StartThatBeginsAnewAsksAnew()
    {
        string folder = Directory.CreateTempSubdirectory("orvo-walk-").FullName;
        using (var host = new GameHost(new HostSettings
        {
            Screen = Screen.None, DataFolder = folder, IsPretended = true, Begin = FirstScene.Begin,
        }))
        {
            var pilot = new Pilot(host);
            Follow("sleep 1\nclick 640 360\nwait \"New cargo\" 20\nclick \"Download\"\nwait \"Play as guest\" 20");
            Follow("sleep 2\nworld line=down");
            host.Take(new InputEvent(InputKind.Hidden));
            host.Take(new InputEvent(InputKind.Shown)); // asks the service
            Follow(
                "wait \"No connection\"\nworld service=open\nclick _confirm\nwait \"Signalling\"\nexpect-not \"Play as guest\"");
            Follow("wait \"Play as guest\" 20");

            void Follow(string steps) => Assert.Null(new Walk("steps", steps).Follow(pilot));
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void LaterWalkGoesOnWithTheDataOfTheLast()
    {
        string folder = Directory.CreateTempSubdirectory("orvo-walk-").FullName;
        Assert.Null(Run("fresh\ncontrols\nlanguage Korean\nwait \"나중에\""));
        Assert.Null(Run("controls\nwait \"나중에\""));
        Assert.Null(Run("fresh\ncontrols\nwait \"Later\""));
        Directory.Delete(folder, recursive: true);

        string? Run(string steps) => new Walk("steps", steps).Run(folder, Stop);
    }

    static string Folder([CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "Walks");
}
