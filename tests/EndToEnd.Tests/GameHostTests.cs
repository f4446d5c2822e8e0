using System.Numerics;
using Orvo.App;
using Orvo.Runtime;
using SDL;

namespace Orvo.EndToEnd.Tests;

public class GameHostTests
{
    sealed class Diary : Component
    {
        public List<string> Lines { get; } = [];

        protected override void OnApplicationPause(bool paused) => Lines.Add(paused ? "paused" : "resumed");

        protected override void OnApplicationQuit() => Lines.Add("quit");

        protected override void OnDestroyed() => Lines.Add("gone");
    }

    static readonly HostSettings unseen = new() { Screen = Screen.None, IsPretended = true };

    [Fact]
    public void HiddenProgramGoesOnWithoutDrawing()
    {
        using var host = new GameHost(unseen);
        var diary = new SceneObject().Add<Diary>();
        int drawn = 0;
        host.Stage.Drawing += () => drawn++;
        host.Take(new InputEvent(InputKind.Shown)); // a window says so when it opens
        host.RunFrame();
        host.Take(new InputEvent(InputKind.Hidden));
        host.Take(new InputEvent(InputKind.Hidden));
        host.RunFrame();
        host.RunFrame();
        host.Take(new InputEvent(InputKind.Shown));
        host.RunFrame();
        Assert.Equal(["paused", "resumed"], diary.Lines);
        Assert.Equal((2, 4L), (drawn, host.Stage.Clock.Frame));
    }

    /// <summary>The studio's film comes before the game's own sound, and once was heard whatever the options said.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(0.75f, true)]
    public void TheVolumesCountFromTheFirstSoundOn(float volume, bool isHeard)
    {
        using var host = new GameHost(unseen with { Begin = FirstScene.Begin });
        var mixer = host.Stage.Parts.Get<SoundMixer>();
        mixer.IsHeard = true;
        var options = host.Stage.Parts.Get<Preferences>();
        options.Set("OptionBgSound", volume);
        options.Set("OptionEffectSound", volume);
        float[] heard = new float[SoundMixer.Rate / 60 * 2];
        float loudest = 0;
        for (int frame = 0; frame < 3 * 60; frame++)
        {
            host.RunFrame();
            mixer.Mix(heard);
            loudest = MathF.Max(loudest, heard.Max());
        }
        Assert.Equal(isHeard, loudest > 0);
    }

    [Fact]
    public void ClosingTheWindowEndsTheProgramOnce()
    {
        Diary diary;
        using (var host = new GameHost(unseen))
        {
            diary = new SceneObject().Add<Diary>();
            host.Take(new InputEvent(InputKind.CloseRequested));
            host.Run();
            Assert.False(host.IsRunning);
            Assert.Equal(["quit"], diary.Lines);
        }
        Assert.Equal(["quit", "gone"], diary.Lines);
    }

    /// <summary>Some systems keep the thread meanwhile, and only tell of the window again and again.</summary>
    [Fact]
    public unsafe void GameGoesOnWhileTheTitleBarIsHeld()
    {
        HiddenWindow.Need();
        using var host = new GameHost(new HostSettings { Screen = Screen.Hidden, Width = 64, Height = 64, IsPretended = true });
        host.RunFrame();
        var held = new SDL_Event { type = (uint)SDL_EventType.SDL_EVENT_WINDOW_EXPOSED };
        held.window.windowID = SDL3.SDL_GetWindowID(SDL3.SDL_GL_GetCurrentWindow());
        held.window.data1 = 1;
        for (int i = 0; i < 3; i++)
            SDL3.SDL_PushEvent(&held);
        Assert.Equal(4, host.Stage.Clock.Frame);
    }

    /// <summary>An empty window once stayed behind the message that says so, and answered nothing.</summary>
    [Fact]
    public unsafe void NoWindowOpensForAFolderThatIsInUse()
    {
        string folder = Directory.CreateTempSubdirectory("orvo-in-use-").FullName;
        using (new GameHost(unseen with { DataFolder = folder }))
        {
            var second = new HostSettings
            {
                Screen = Screen.Hidden, Width = 64, Height = 64, IsPretended = true, DataFolder = folder,
            };
            Assert.Throws<StartException>(() => new GameHost(second));
            Assert.True(SDL3.SDL_GL_GetCurrentWindow() is null);
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void GameEndsItselfAfterTheFrame()
    {
        using var host = new GameHost(unseen with { Begin = static host => host.Stage.EndProgram() });
        host.Run();
        Assert.Equal(1, host.Stage.Clock.Frame);
    }

    [Fact]
    public void OnAPhoneTheMouseIsAFinger()
    {
        int clicks = 0;
        using var host = new GameHost(unseen with
        {
            IsPhone = true,
            Begin = _ =>
        {
            var canvas = new SceneObject("canvas").Add<Canvas>().Object;
            var button = new SceneObject("button", canvas);
            button.Add<HitArea>();
            button.Add(new Button { Clicked = () => clicks++ });
        }
        });
        var input = host.Stage.Parts.Get<Input>();
        var middle = new Vector2(640, 360);
        host.Take(new InputEvent(InputKind.PointerPressed, middle));
        host.RunFrame();
        Assert.Equal((false, TouchPhase.Began), (input.IsHeld(), Assert.Single(input.Touches).Phase));
        host.Take(new InputEvent(InputKind.PointerReleased, middle));
        host.RunFrame();
        Assert.Equal((1, TouchPhase.Ended), (clicks, Assert.Single(input.Touches).Phase));

        host.Take(new InputEvent(InputKind.PointerPressed, middle));
        host.RunFrame();
        host.Take(new InputEvent(InputKind.Hidden)); // a press that ends elsewhere is none
        host.RunFrame();
        Assert.Equal((1, TouchPhase.Cancelled), (clicks, Assert.Single(input.Touches).Phase));
    }
}
