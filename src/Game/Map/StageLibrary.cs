using System.IO.Compression;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The package of layouts as plain data, for code without a stage and a package manager: servers, tools, tests. It needs a
/// <see cref="GameContext"/> for the key, and nothing else.
/// </summary>
public sealed class StageLibrary
{
    readonly OrderedDictionary<string, (string Path, byte[] Bytes)> files = [];
    readonly Dictionary<string, StageAsset> read = [];

    /// <param name="contentFolder">The folder that holds "packages".</param>
    public StageLibrary(string contentFolder)
    {
        using var archive = ZipFile.OpenRead(Path.Combine(contentFolder, OrvoPath.BUNDLE_PATH_STAGEDATA.ToLowerInvariant()));
        foreach (var entry in archive.Entries)
        {
            byte[] bytes = new byte[entry.Length];
            using var stream = entry.Open();
            stream.ReadExactly(bytes);
            files[AssetPackage.KeyOf(entry.FullName)] = (entry.FullName, bytes);
        }
    }

    /// <summary>The names of all layouts, in lower case.</summary>
    public IEnumerable<string> Names => files.Keys;

    /// <summary>The default island, with the buildings that a new player starts with. The constants must be loaded.</summary>
    public StageAsset StartingTown =>
        Find(Constants.DEFAULT_STAGE_FILENAME) ?? throw new InvalidDataException("The package of layouts has no default stage.");

    /// <summary>The computer-owned towns, the weakest first.</summary>
    public IReadOnlyList<NeighbourTown> Neighbours => field ??=
        [.. files.Keys.Where(IsNeighbour).Select(name => (NeighbourTown)Find(name)!).OrderBy(town => town.PlayerLevel)];

    /// <summary>
    /// The layout of a name, such as a stage's <c>mapName</c>; null if there is none. The instance is shared and must not be
    /// changed.
    /// </summary>
    public StageAsset? Find(string? name)
    {
        string key = AssetPackage.KeyOf(name ?? "");
        if (read.TryGetValue(key, out var known) || !files.TryGetValue(key, out var file))
            return known;
        var stage = IsNeighbour(key) ? new NeighbourTown() : new StageAsset();
        return stage.FromJson([.. file.Bytes]) ? read[key] = stage : throw new InvalidDataException($"{file.Path} is no layout.");
    }

    bool IsNeighbour(string key) => files[key].Path.StartsWith(NeighbourTown.Folder, StringComparison.Ordinal);
}
