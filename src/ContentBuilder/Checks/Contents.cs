using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>The contents of the packages, by the names under which the game asks for them.</summary>
public sealed class Contents(Places places)
{
    readonly Dictionary<string, HashSet<string>?> packages = [];

    /// <summary>Whether a package holds an asset. A package that has not been built yet counts as holding everything.</summary>
    public bool Has(string package, string asset) =>
        Of(package.ToLowerInvariant()) is not { } names || names.Contains(AssetPackage.KeyOf(asset))
        || names.Contains(AssetPackage.KeyOf(WithoutLevel(asset)));

    /// <summary>Removes the level from a model's name: "Gun_3" is the template "Gun" at level 3.</summary>
    public static string WithoutLevel(string model)
    {
        int end = model.LastIndexOf('_');
        return end > 0 && int.TryParse(model.AsSpan(end + 1), out _) ? model[..end] : model;
    }

    HashSet<string>? Of(string package)
    {
        if (packages.TryGetValue(package, out var known))
            return known;
        string folder = Path.Combine(places.Made, package);
        return packages[package] = Directory.Exists(folder)
            && Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Any(IsMore)
            ? [.. places.Files(folder).Select(AssetPackage.KeyOf),
                .. places.Files(folder, "*" + SpriteSheet.Ending).SelectMany(Sprites)]
            : null;
    }

    /// <summary>
    /// Whether a file is something other than an icon sheet. A package with nothing but icons counts as not built yet.
    /// </summary>
    static bool IsMore(string file) => !Path.GetFileName(file).StartsWith("icons", StringComparison.Ordinal);

    /// <summary>The names of the sprites in a sheet: each line begins with one.</summary>
    static IEnumerable<string> Sprites(string sheet) =>
        File.ReadLines(sheet).Select(line => line.Split(' ')[0].ToLowerInvariant());
}
