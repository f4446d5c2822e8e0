using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.App;

/// <summary>All packages that lie beside the program, for tools that show one thing without the game around it.</summary>
public static class Content
{
    internal static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>Registers the game's classes for templates, and opens the built-in package.</summary>
    internal static void Open()
    {
        var assets = Assets.Current;
        GameWords.Add(assets);
        assets.BuiltIn = AssetPackage.Open(Path.Combine(Folder, "builtin.qzp"))
            ?? AssetPackage.Open(Path.Combine(Folder, "builtin"));
    }

    /// <summary>
    /// Loads the first screens on a throwaway stage, so that the loading code is already compiled when the real stage needs it.
    /// </summary>
    internal static void WarmUp()
    {
        using var game = new GameContext();
        using var stage = new Stage();
        stage.Log.Listener = static _ => { };
        Open();
        foreach (string screen in new[] { "ui_titleMain", "ui_signUp", "ui_systemMessageBox" })
            Assets.Current.Resource<SceneObject>("ui/" + screen);
        Assets.Current.BuiltIn?.Unload(withAssets: true);
    }

    /// <summary>The built-in package, followed by all packages that a player would download.</summary>
    public static IReadOnlyList<AssetPackage> Packages => Stage.Current.Parts.Get<Shelf>().Packages;

    sealed class Shelf : IDisposable
    {
        public List<AssetPackage> Packages { get; } = [];

        public Shelf()
        {
            if (Assets.Current.BuiltIn is { } builtIn)
                Packages.Add(builtIn);
            string fetched = Path.Combine(Folder, "packages");
            foreach (string file in Directory.Exists(fetched) ? Directory.GetFiles(fetched, "*.qzp") : [])
            {
                if (AssetPackage.Open(file) is { } package)
                    Packages.Add(package);
            }
        }

        public void Dispose() => Packages.ForEach(static package => package.Unload(withAssets: false));
    }

    /// <summary>Loads all tables there are, so that pages have something to say without a server.</summary>
    /// <exception cref="UsageException">The game does not speak the wanted language.</exception>
    public static void LoadTables()
    {
        DataTables.LoadAll(Options.language, Folder);
        if (LanguageDataCollection.inst.Find(Options.language) is not [{ enable: true }, ..])
            throw new UsageException($"There is no language \"{Options.language}\".");
        SV.Initialize(Find<StaticTable>(OrvoPath.ASSET_STATIC_TABLE));
        CV.Initialize(Find<ColorTable>(OrvoPath.ASSET_COLOR_TABLE));
        IconHelper.iconTable = Find<IconTable>(nameof(IconTable));
    }

    static T? Find<T>(string name) where T : Thing =>
        Packages.Select(package => package.Find<T>(name)).FirstOrDefault(found => found is not null);

    /// <summary>Finds a page or a thing in any package.</summary>
    /// <exception cref="UsageException">There is none.</exception>
    public static SceneObject FindTemplate(string name) =>
        Find<SceneObject>(name) ?? throw new UsageException($"There is no \"{name}\".");

    /// <summary>Opens a page as the game would, on top of all open ones.</summary>
    public static SceneObject OpenPage(string name)
    {
        var canvas = new SceneObject("canvas") { Layer = Layers.UI };
        canvas.Add<Canvas>().Order = Stage.Current.Parts.Get<Canvases>().All.Count;
        var page = FindTemplate(name).Clone(canvas);
        page.SetActive(true);
        if (page.Get<Animator>() is { } animator)
        {
            bool staysByBool = animator.HasParameter("openTrigger");
            if (staysByBool)
                animator.SetBool("open", true);
            if (staysByBool || animator.HasParameter("open"))
                animator.SetTrigger(staysByBool ? "openTrigger" : "open");
        }
        return page;
    }
}
