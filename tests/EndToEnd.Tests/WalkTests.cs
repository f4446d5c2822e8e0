using System.Runtime.CompilerServices;
using Orvo.App;
using Orvo.Runtime;

namespace Orvo.EndToEnd.Tests;

/// <summary>The walks through the whole program; each is a file in "Walks" that can be followed by hand as well.</summary>
public class WalkTests
{
    public static TheoryData<string> Names =>
        [.. Directory.GetFiles(Folder(), "*.walk").Select(file => Path.GetFileNameWithoutExtension(file))];

    [Theory]
    [MemberData(nameof(Names))]
    public void CanBeFollowed(string name)
    {
        string pictures = Directory.CreateTempSubdirectory("orvo-walk-").FullName;
        string? fault = Walk.Read(Path.Combine(Folder(), name + ".walk")).Run(pictures);
        Assert.True(fault is null, fault);
        Directory.Delete(pictures, recursive: true); // after a fault they stay, to be looked at
    }

    [Fact]
    public void SecondStartFetchesNothing()
    {
        string folder = Directory.CreateTempSubdirectory("orvo-walk-").FullName;
        const string start = "sleep 1\nclick 640 360\n", end = "wait \"Play as guest\" 20";
        Assert.Null(new Walk("first", $"fresh\n{start}wait \"New cargo\" 20\nclick \"Download\"\n{end}").Run(folder));
        Assert.Null(new Walk("second", start + end).Run(folder));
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

        string? Run(string steps) => new Walk("steps", steps).Run(folder);
    }

    static string Folder([CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "Walks");
}
