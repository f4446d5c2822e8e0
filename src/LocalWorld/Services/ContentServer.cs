using Orvo.Runtime;
using Version = Orvo.Game.Version;

namespace Orvo.LocalWorld;

/// <summary>Offers the packages that the content build has packed. All kinds of devices get the same ones.</summary>
sealed class ContentServer(string folder)
{
    const string Live = "/Live/";

    readonly string platform = Directory.Exists(folder + Live) ? Directory.GetDirectories(folder + Live).FirstOrDefault() ?? "" : "";

    /// <summary>The newest version that is there.</summary>
    public Version Newest => new(platform.Length == 0 ? null : Directory.GetDirectories(platform).Select(Path.GetFileName).Max(StringComparer.Ordinal));

    public Answer? Answer(Question question)
    {
        if (!question.Path.StartsWith(Live, StringComparison.Ordinal) || question.Path.Split('/', 4) is not [_, _, _, var name])
            return null;
        return platform.Length > 0 && FolderPath.Below(platform, name) is { } file && File.Exists(file)
            ? new Answer("application/octet-stream", []) { File = file }
            : null;
    }
}
