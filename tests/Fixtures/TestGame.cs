using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Fixtures;

/// <summary>A game without window, packages or servers, started as the program does it, with scenes of the test's own.</summary>
public sealed class TestGame : IDisposable
{
    readonly GameContext context = new();

    /// <param name="frame">How long each frame takes.</param>
    /// <param name="language">Also loads the game's texts in this language, from the packages beside the program.</param>
    /// <param name="prepare">Sets what the program would set before it starts the game.</param>
    public TestGame(float frame = 0.1f, string? language = null, Action? prepare = null)
    {
        Stage = new Stage(new PretendedClock(frame));
        Stage.Log.Listener = Log.Add;
        context.Parts.Set(new RandomSource(1));
        string folder = Path.Combine(AppContext.BaseDirectory, "content");
        GameWords.Add(Assets.Current);
        Assets.Current.BuiltIn = AssetPackage.Open(Path.Combine(folder, "builtin.qzp"));
        if (language is not null)
            GameContext.Of<DeviceSettings>().PackageFolder = folder;
        Options.language = language ?? "English";
        prepare?.Invoke();
        Main = Entry.Make();
        Main.mainInfo.testNoFilm = true;
        Main.onReady = () =>
        {
            Director.tutorial.SetServerTutorialId(0x1FF);
            Add(OrvoC.Scenes.Title);
        };
        Main.Object.SetActive(true);
        Stage.RunUntil(static () => Director.initialized);
        if (language is not null)
            LoadTexts();
        Settle();
        TakeTold();
    }

    void LoadTexts()
    {
        bool isReady = false;
        Kernel.pack.RegisterPackage(OrvoPath.BUNDLE_DATATABLE);
        Kernel.pack.LoadRegisteredPackages(null, () =>
        {
            Director.ParseLocalData();
            isReady = true;
        });
        Stage.RunUntil(() => isReady);
    }

    public Stage Stage { get; }
    public Main Main { get; }
    public List<string> Log { get; } = [];

    /// <summary>The notes of scenes and others, in order.</summary>
    public List<string> Told { get; } = [];

    public string TakeTold()
    {
        string all = string.Join(" ", Told);
        Told.Clear();
        return all;
    }

    public TestScene Add(OrvoC.Scenes key, bool loads = false)
    {
        var scene = new TestScene(key.ToString(), Told) { Loads = loads };
        Director.AddScene(key, scene);
        return scene;
    }

    /// <summary>Runs until no change of the scene is asked for or under way.</summary>
    public void Settle()
    {
        Stage.RunFrames(2); // a change begins at the next fixed step
        for (int i = 0; Director.sceneChanging && i < 500; i++)
            Stage.RunFrame();
        Assert.False(Director.sceneChanging);
    }

    /// <summary>The texts of the topmost message; null if there is none.</summary>
    public (string Title, string Text)? Message => !SystemUI.IsShowMessage()
        ? null
        : SystemUI.canvas.Object.GetInChildren<UISys_MessageBox>()!.Object.Get<Scope>() is { } box
            ? (box.Find<Text>("_title")!.Value, box.Find<Text>("_desc")!.Value)
            : null;

    public void Dispose()
    {
        Stage.Dispose();
        context.Dispose();
    }
}

public sealed class TestScene(string name, List<string> told) : SceneBase
{
    public bool Loads { get; set; }
    public bool Succeeds { get; set; } = true;
    public override bool IsNeedLoad => Loads;
    public override bool IsLoadSucceeded => Succeeds;

    public override void InitParam(SceneParam? param) => Tell("param");

    public override System.Collections.IEnumerator Loading()
    {
        Tell("load");
        yield return null;
    }

    public override void OnBegin()
    {
        base.OnBegin();
        Tell("begin");
    }

    public override void OnEndChange() => Tell("shown");

    public override void OnStartChange() => Tell("leave");

    public override void OnEnd()
    {
        base.OnEnd();
        Tell("end");
    }

    public override void OnRelease() => Tell("release");

    public override void OnClickBackButton() => Tell("back");

    void Tell(string what) => told.Add($"{name}.{what}");
}
