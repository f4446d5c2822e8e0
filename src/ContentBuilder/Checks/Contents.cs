using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>What the packages hold, by the names under which the game asks for it.</summary>
public sealed class Contents(Places places)
{
    readonly Dictionary<string, HashSet<string>?> packages = [];

    /// <summary>Whether a package holds an asset. A package of which nothing has been made yet is not asked.</summary>
    public bool Has(string package, string asset) => Of(package.ToLowerInvariant())?.Contains(AssetPackage.KeyOf(asset)) != false;

    HashSet<string>? Of(string package)
    {
        if (packages.TryGetValue(package, out var known))
            return known;
        string folder = Path.Combine(places.Made, package);
        return packages[package] = Directory.Exists(folder) && Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Any(IsMore)
            ? [.. places.Files(folder).Select(AssetPackage.KeyOf)]
            : null;
    }

    /// <summary>Icons are there before the pages that show them.</summary>
    static bool IsMore(string file) => !Path.GetFileName(file).StartsWith("icons", StringComparison.Ordinal);
}
