using Orvo.Runtime;
using Version = Orvo.Game.Version;

namespace Orvo.LocalWorld;

/// <summary>Offers the packages that the content build has packed. All kinds of devices get the same ones.</summary>
sealed class ContentServer(string folder)
{
    const string Live = "/Live/";

    readonly string? platform = Folders(folder + Live).FirstOrDefault();

    /// <summary>The newest version of the content.</summary>
    public Version Newest => new(Path.GetFileName(Folders(platform).Max(StringComparer.Ordinal)));

    static string[] Folders(string? parent) => Directory.Exists(parent) ? Directory.GetDirectories(parent) : [];

    public Answer? Answer(Question question)
    {
        if (!question.Path.StartsWith(Live, StringComparison.Ordinal) || question.Path.Split('/', 4) is not [_, _, _, var name])
            return null;
        return platform is not null && FolderPath.Below(platform, name) is { } file && File.Exists(file)
            ? new Answer("application/octet-stream", []) { File = file }
            : null;
    }
}
