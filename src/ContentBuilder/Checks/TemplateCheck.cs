using System.Text.RegularExpressions;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>
/// Loads every page, thing and data file with the game's own classes, as the game does, so that a faulty one fails the build.
/// </summary>
sealed partial class TemplateCheck(Places places, Build build, List<Job> jobs, Faults faults)
{
    Assets? assets;

    public void Run()
    {
        string[] shared = [.. Documents(Build.BuiltIn), .. TableRecipe.Code, typeof(Assets).Assembly.Location];
        foreach (string folder in Directory.GetDirectories(places.Made).Order(StringComparer.Ordinal))
        {
            string package = Path.GetFileName(folder);
            build.Prove($"templates|{package}", Documents(package).Concat(shared), () => Load(package));
        }
    }

    IEnumerable<string> Documents(string package) => places.Files(Path.Combine(places.Made, package), "*.xml");

    void Load(string package)
    {
        assets ??= Open();
        (package == Build.BuiltIn ? assets.BuiltIn : AssetPackage.Open(Path.Combine(places.Made, package)))?.LoadAll(".xml");
    }

    Assets Open()
    {
        var opened = Assets.Current;
        opened.IsStrict = true;
        opened.Fault = Tell;
        GameWords.Add(opened);
        opened.BuiltIn = AssetPackage.Open(Path.Combine(places.Made, Build.BuiltIn));
        return opened;
    }

    void Tell(string fault)
    {
        var parts = FaultText().Match(fault);
        string line = parts.Groups[2].Value + parts.Groups[3].Value;
        faults.Add(SourceOf(parts.Groups[1].Value), line == "" ? 1 : int.Parse(line), parts.Groups[4].Value);
    }

    /// <summary>
    /// The source file of a built file, whose name is in lower case. Packages have copies of some built-in models.
    /// </summary>
    string SourceOf(string made)
    {
        string inside = Path.GetRelativePath(places.Made, made).Replace('\\', '/');
        return jobs.Find(job => $"{job.Package}/{job.Title}".Equals(inside, StringComparison.OrdinalIgnoreCase))?.From[0] ?? made;
    }

    [GeneratedRegex(@"^(.*?\.\w+):(?:(\d+):| line (\d+):)? (.*)$", RegexOptions.Singleline)]
    private static partial Regex FaultText();
}
