using System.Collections.Concurrent;
using System.IO.Compression;

namespace Orvo.ContentBuilder;

/// <summary>
/// Turns jobs into packages: runs those whose sources have changed, in parallel, and packs the packages that hold something new.
/// </summary>
public sealed class Build
{
    /// <summary>The package whose files go into the program itself.</summary>
    public const string BuiltIn = "builtin";

    readonly Places places;
    readonly Faults faults;
    readonly Ledger ledger;

    public Build(Places places, Faults faults)
    {
        this.places = places;
        this.faults = faults;
        Directory.CreateDirectory(places.Made);
        ledger = new Ledger(Path.Combine(places.Made, "ledger.txt"));
    }

    /// <summary>The number of jobs that had to run.</summary>
    public int Ran { get; private set; }

    /// <summary>The packages that players download.</summary>
    public IReadOnlyList<string> Packages { get; private set; } = [];

    public void Run(IReadOnlyList<Job> jobs)
    {
        int ran = 0;
        Parallel.ForEach(
            Partitioner.Create(jobs, EnumerablePartitionerOptions.NoBuffering), job => // one at a time: some are long
        {
            string folder = FolderOf(job.Package);
            string title = TitleOf(job);
            string print = ledger.Print(job.From);
            if (ledger.Knows(title, print, folder))
                return;
            Interlocked.Increment(ref ran);
            var output = new Output(folder);
            if (faults.Catch(SourceOf(job), () => job.Make(output)))
                ledger.Note(title, print, output.Names);
        });
        Ran = ran;
        FindTwins(jobs);
        var packages = jobs.Select(job => job.Package).Distinct().ToList();
        foreach (string package in packages)
            Parcel(package);
        foreach (string file in places.Files(places.Output, "*.qzp"))
            if (!packages.Contains(Path.GetFileNameWithoutExtension(file)))
                File.Delete(file);
        foreach (string folder in Directory.GetDirectories(places.Made))
            if (!packages.Contains(Path.GetFileName(folder)))
                Directory.Delete(folder, true);
        Packages = [.. packages.Where(package => package != BuiltIn).Order(StringComparer.Ordinal)];
    }

    /// <summary>Runs a check, unless it has passed before on the same contents of these files.</summary>
    public void Prove(string title, IEnumerable<string> files, Action check)
    {
        string print = ledger.Print(files);
        int before = faults.Count;
        if (ledger.Knows(title, print, places.Made))
            return;
        check();
        if (faults.Count == before)
            ledger.Note(title, print, []);
    }

    /// <summary>Saves the ledger, so that the next build can skip what has not changed.</summary>
    public void Close() => ledger.Save();

    static string TitleOf(Job job) => $"{job.Package}|{job.Title}";

    static string SourceOf(Job job) => job.From.Count > 0 ? job.From[0] : job.Title;

    /// <summary>
    /// Reports two jobs that make the same file. Names are turned to lower case, so different sources can collide.
    /// </summary>
    void FindTwins(IReadOnlyList<Job> jobs)
    {
        var makers = new Dictionary<string, Job>();
        foreach (var job in jobs)
            foreach (string name in ledger.NamesOf(TitleOf(job)))
                if (!makers.TryAdd($"{job.Package}/{name}", job))
                    faults.Add(SourceOf(job), 1, $"{SourceOf(makers[$"{job.Package}/{name}"])} makes the same \"{name}\"");
    }

    string FolderOf(string package) => Path.Combine(places.Made, package);

    void Parcel(string package)
    {
        string folder = FolderOf(package);
        Directory.CreateDirectory(folder);
        var names = ledger.Names(package);
        foreach (string file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).ToList())
            if (!names.Contains(Path.GetRelativePath(folder, file).Replace('\\', '/')))
                File.Delete(file);
        string target = places.PackageFile(package);
        string print = Ledger.Stamp(names.Select(name => Path.Combine(folder, name)));
        if (File.Exists(target) && ledger.Knows($"{package}.qzp|", print, folder))
            return;
        Whole(target, stream => Pack(stream, folder, names));
        ledger.Note($"{package}.qzp|", print, []);
    }

    /// <summary>
    /// Writes a package as a ZIP archive. Its files are not compressed, for quick reading; the download is compressed as a whole.
    /// </summary>
    static void Pack(Stream stream, string folder, List<string> names)
    {
        using var archive = new ZipArchive(stream, ZipArchiveMode.Create);
        foreach (string name in names)
        {
            var entry = archive.CreateEntry(name, CompressionLevel.NoCompression);
            entry.LastWriteTime = new DateTimeOffset(2000, 1, 1, 0, 0, 0, TimeSpan.Zero); // the same content gives the same file
            using var into = entry.Open();
            using var from = File.OpenRead(Path.Combine(folder, name));
            from.CopyTo(into);
        }
    }

    /// <summary>Writes a file beside its place and moves it there, so that nobody reads half of it.</summary>
    public static void Whole(string path, Action<Stream> write)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        string beside = path + ".new";
        using (var stream = File.Create(beside))
            write(stream);
        File.Move(beside, path, true);
    }
}
