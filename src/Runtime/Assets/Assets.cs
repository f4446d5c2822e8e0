using System.IO.Compression;
using System.Reflection;

namespace Orvo.Runtime;

/// <summary>Creates the object for an element of a template, below a parent; null if the element creates none.</summary>
public delegate SceneObject? ElementMaker(TemplateReader reader, Element element, SceneObject parent);

/// <summary>Applies an attribute to the object that its element has created.</summary>
public delegate void AttributeMaker(TemplateReader reader, Element element, SceneObject made, string value);

/// <summary>
/// A stage's registry of asset types: the elements and attributes that templates can use, the components and data that they can
/// name, and a loader for each kind of file. The engine and the program register theirs at the start.
/// </summary>
public sealed class Assets : IDisposable
{
    readonly Dictionary<string, ElementMaker> elements = [];
    readonly Dictionary<string, AttributeMaker> attributes = [];
    readonly List<AssetKind> kinds = [];
    readonly Dictionary<string, Func<AssetFile, Thing?>> documents = [];
    readonly Dictionary<string, CollectionKind> collections = new(StringComparer.OrdinalIgnoreCase);
    readonly List<(Assembly Assembly, string Space)> homes = [(typeof(Assets).Assembly, "Orvo.Runtime")];
    readonly Dictionary<string, Type?> types = [];
    readonly Log log = Stage.Current.Log;

    internal sealed record AssetKind(string Extension, Type Type, Func<AssetFile, Thing?> Load);

    internal sealed record CollectionKind(Type Type, Func<AssetFile, IEnumerable<KeyValuePair<string, Thing>>> Load);

    public Assets()
    {
        Fault = log.Once;
        TemplateReader.AddWords(this);
        InterfaceWords.Add(this);
        ControlWords.Add(this);
        SceneWords.Add(this);
        AddKind(".xml", LoadDocument);
        AddDocument("motion", static file => Motion.Read(file.Key, file.ReadText()));
        AddDocument("uimaterial", UIMaterial.Read);
        AddKind(".png", static file => new Sprite(new PixelTexture(Png.Read(file.Read())), file.Key));
        AddKind<Texture>(".png", static file => new PixelTexture(Png.Read(file.Read())));
        AddKind(".wav", static file => Sound.Read(file.Read()));
        AddKind(".mp4", static file => new Film(file.Read()));
        AddCollection(SpriteSheet.Ending, SpriteSheet.Load);
        AddKind(".meshes", static file => MeshFile.Read(file.Read()));
        AddKind(".txt", file => new TextAsset(file.Read()));
        AddKind(".bytes", file => new TextAsset(file.Read()));
    }

    /// <summary>The registry of this thread's stage.</summary>
    public static Assets Current => Stage.Current.Parts.Get<Assets>();

    /// <summary>Receives the faults of templates and packages, each with file and line. By default each is logged once.</summary>
    public Action<string> Fault { get; set; }

    /// <summary>
    /// Whether templates are also checked for faults that would otherwise appear only at run time. The content build sets this.
    /// </summary>
    public bool IsStrict { get; set; }

    /// <summary>Creates the component that stores the names of a template's elements.</summary>
    public Func<Scope> MakeScope { get; set; } = static () => new Scope();

    /// <summary>Finds a colour by its name in the style file.</summary>
    public Func<string, Colour?>? FindColour { get; set; }

    /// <summary>The assets that are built into the program. Every template can refer to them.</summary>
    public AssetPackage? BuiltIn { get; set; }

    /// <summary>The zip files of the packages that were not unloaded. They are closed with the stage.</summary>
    internal HashSet<ZipArchive> OpenArchives { get; } = [];

    public void Dispose()
    {
        foreach (var archive in OpenArchives.ToList())
            Close(archive);
    }

    internal void Close(ZipArchive archive)
    {
        OpenArchives.Remove(archive);
        lock (archive) // a background thread may be reading a file of it
            archive.Dispose();
    }

    /// <summary>A built-in asset by its path without extension, such as "system/version"; null where there is none.</summary>
    public T? Resource<T>(string path) where T : Thing => BuiltIn?.FindAt<T>(path);

    /// <summary>Registers an element for templates.</summary>
    public void AddElement(string name, ElementMaker maker) => elements[name] = maker;

    /// <summary>Registers an attribute that any element of a template may have.</summary>
    public void AddAttribute(string name, AttributeMaker maker) => attributes[name] = maker;

    /// <summary>
    /// Registers an attribute that is short for a component with one setting. The component is added beside the first one of a
    /// type that the element has created: "key" puts a text in the player's language on the text of a button.
    /// </summary>
    public void AddAttribute<T>(string name, string component, string setting) where T : Component =>
        AddAttribute(name, (reader, element, made, _) =>
            reader.AddShort(element, name, made.GetInChildren<T>(inactiveToo: true)?.Object, component, setting));

    /// <summary>
    /// Allows templates to use the components and data types of a namespace. A type is looked up only when it is used.
    /// </summary>
    public void AddTypes(Assembly assembly, string space) => homes.Add((assembly, space));

    /// <summary>
    /// Registers a loader for files with an extension, as assets of a type. A file can be loaded as several types. An exception
    /// of the loader is reported with the file's name.
    /// </summary>
    public void AddKind<T>(string extension, Func<AssetFile, T?> load) where T : Thing =>
        kinds.Add(new AssetKind(extension, typeof(T), load));

    /// <summary>
    /// Registers a loader for files with an extension that contain many named assets, such as the sprites of a sheet.
    /// </summary>
    public void AddCollection<T>(string extension, Func<AssetFile, IEnumerable<KeyValuePair<string, T>>> load) where T : Thing =>
        collections[extension] = new CollectionKind(
            typeof(T), file => load(file).Select(static named => KeyValuePair.Create(named.Key, (Thing)named.Value)));

    /// <summary>Registers a loader for XML files whose first element has this name. All others are templates or data.</summary>
    public void AddDocument(string root, Func<AssetFile, Thing?> load) => documents[root] = load;

    internal ElementMaker? FindElement(string name) => elements.GetValueOrDefault(name);

    internal AttributeMaker? FindAttribute(string name) => attributes.GetValueOrDefault(name);

    internal IEnumerable<AssetKind> KindsOf(string path) =>
        kinds.Where(kind => path.EndsWith(kind.Extension, StringComparison.OrdinalIgnoreCase));

    internal CollectionKind? FindCollection(string path) => collections.GetValueOrDefault(Path.GetExtension(path));

    /// <summary>The type with a simple name, if it derives from the given one and can be created.</summary>
    internal Type? FindType(string name, Type wanted)
    {
        if (!types.TryGetValue(name, out var type))
        {
            foreach (var (assembly, space) in homes)
                type ??= assembly.GetType($"{space}.{name}");
            types[name] = type = type is { IsAbstract: false, IsGenericTypeDefinition: false } ? type : null;
        }
        return wanted.IsAssignableFrom(type) ? type : null;
    }

    Thing? LoadDocument(AssetFile file)
    {
        string text = file.ReadText();
        if (Element.Read(new StringReader(text), file.FullPath, Fault) is not { } root)
            return null;
        if (file.Level > 0 && !TemplateReader.IsModel(root))
            return null;
        return documents.TryGetValue(root.Name, out var load)
            ? load(file)
            : TemplateReader.Load(root, file.Package, int.Max(file.Level, 1));
    }
}
