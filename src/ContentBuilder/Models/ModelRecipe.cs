using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>Bakes the meshes of all templates that are drawn in shapes, one file a package, so that the game need not.</summary>
static class ModelRecipe
{
    const string File = "models.meshes";

    public static IEnumerable<Job> Jobs(Places places, TableSet tables, Faults faults)
    {
        // The mesh code and the styles count as sources, so a change to either bakes all meshes again.
        string[] baker = [typeof(MeshFile).Assembly.Location, Path.Combine(AppContext.BaseDirectory, Styles.File)];
        var builtIn = Templates(places, "content/builtin", HasShapes);
        if (builtIn.Count > 0)
            yield return new Job(
                Build.BuiltIn, File, [.. builtIn.Values, .. baker], output => Bake(builtIn, builtIn, output, faults));
        var models = places.Files("content/builtin/models", "*.xml").ToDictionary(file => Path.GetFileNameWithoutExtension(file));
        var shared = Shared(tables, models);
        string packages = Path.Combine(places.Content, "packages");
        string[] folders = Directory.Exists(packages)
            ? [.. Directory.GetDirectories(packages).Select(folder => Path.GetFileName(folder))]
            : [];
        foreach (string package in folders.Union(shared.Select(model => model.Package)))
        {
            string folder = Path.Combine("content", "packages", package);
            var own = Templates(places, folder, HasShapes);
            foreach (var (_, name) in shared.Where(model => model.Package == package))
            {
                if (!own.ContainsKey(name))
                    yield return Copy(package, models[name]);
                if (builtIn.TryGetValue(name, out string? shapes))
                    own.TryAdd(name, shapes);
            }
            if (own.Count == 0)
                continue;
            var all = new Dictionary<string, string>(builtIn);
            foreach (var (name, file) in Templates(places, folder, HasParticles).Concat(own))
                all[name] = file;
            yield return new Job(package, File, [.. all.Values, .. baker], output => Bake(own, all, output, faults));
        }
    }

    /// <summary>
    /// The built-in models that the tables also expect in a package: the title's island and a player's town use the same models.
    /// </summary>
    static List<(string Package, string Name)> Shared(TableSet tables, Dictionary<string, string> models) =>
    [
        .. tables.RowsOf(typeof(ActorData)).Select(made => (ActorData)made.Row)
            .Where(row => row.bundleName is not null)
            .SelectMany(
                row => new[] { row.artResourceModel, row.artResourceModelEnemy, (row as ArmsData)?.thumbnailResourceModel }
                .Where(model => model is not null)
                .Select(model => (row.bundleName!.ToLowerInvariant(), Contents.WithoutLevel(model!))))
            .Distinct()
            .Where(model => models.ContainsKey(model.Item2)),
    ];

    static Job Copy(string package, string file)
    {
        string name = Path.GetFileName(file);
        return new Job(package, name, [file], output => output.Write(name, System.IO.File.ReadAllBytes(file)));
    }

    /// <summary>The templates in a folder whose text fits: their files, by their names.</summary>
    static Dictionary<string, string> Templates(Places places, string folder, Predicate<string> fits)
    {
        var found = new Dictionary<string, string>();
        foreach (string file in places.Files(folder, "*.xml").Where(file => fits(System.IO.File.ReadAllText(file))))
            found[Path.GetFileNameWithoutExtension(file)] = file;
        return found;
    }

    /// <summary>Whether a template has shapes, its own or borrowed ones.</summary>
    static bool HasShapes(string text) => text.Contains("<shape ") || text.Contains(" grid=\"") && text.Contains("<use ");

    /// <summary>
    /// Whether a template has particles. They have no mesh, but a model that borrows them has a node for them. Without it the
    /// game would find that the meshes do not fit, and bake them anew.
    /// </summary>
    static bool HasParticles(string text) => text.Contains("<particles ");

    static void Bake(Dictionary<string, string> wanted, Dictionary<string, string> all, Output output, Faults faults)
    {
        var baked = new MeshFile();
        List<(Element Shape, Element Other)> flickering = [];
        Parallel.ForEach(wanted.Keys, name =>
        {
            var template = Find(name);
            if (template is null)
                return;
            for (int level = 1; level <= Levels(template, Find); level++)
            {
                var tree = new ModelReader(Find).Read(template, level);
                var overlaps = SharedPlanes.Find(tree);
                lock (baked)
                {
                    baked.Add(tree, level);
                    flickering.AddRange(overlaps);
                }
            }
        });
        foreach (var (shape, other) in flickering)
        {
            string where = $"{Path.GetFileName(other.File)}({other.Line})";
            faults.Add(
                shape.File, shape.Line,
                $"it lies in one plane with {where}, so both flicker while the view moves: let one stand out by 0.01");
        }
        var bytes = new MemoryStream();
        baked.Write(bytes);
        output.Write(File, bytes.ToArray());

        Element? Find(string name) => Read(all, name);
    }

    /// <summary>Reads a template and ignores its faults, which <see cref="TemplateCheck"/> reports.</summary>
    public static Element? Read(Dictionary<string, string> files, string name) => files.TryGetValue(name, out string? file)
        ? Element.Read(new StringReader(System.IO.File.ReadAllText(file)), file, static _ => { })
        : null;

    /// <summary>The highest level at which a template still changes.</summary>
    static int Levels(Element element, Func<string, Element?> find, int depth = 0)
    {
        int highest = int.Max((int)element.Number("from", 1), (int)element.Number("to", 0) + 1);
        foreach (var attribute in element.Attributes)
        {
            if (attribute.Name != "note")
                highest = int.Max(highest, attribute.Value.Count(c => c == '|') + 1);
        }
        if (element.Name == "use" && depth < 8 && find(element.Text("template", "")) is { } used)
            highest = int.Max(highest, Levels(used, find, depth + 1));
        foreach (var child in element.Children)
            highest = int.Max(highest, Levels(child, find, depth));
        return highest;
    }
}
