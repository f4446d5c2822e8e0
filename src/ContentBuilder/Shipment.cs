/*
 * Compresses each package into the folder of the current version and describes the results in
 * resources.json. ReadVersion, directly or through VersionJob, must run before Send, which takes
 * the folder and the resource number from the version kept here. Send reuses the entries of the
 * old list for packages that have not changed, and touches the list only if something differs.
 */
using System.Globalization;
using System.IO.Compression;
using System.IO.Hashing;
using System.Security.Cryptography;
using Orvo.Game;
using Version = Orvo.Game.Version;

namespace Orvo.ContentBuilder;

/// <summary>
/// Lays out the files of the content server: the compressed packages and their list, in the folder of the content's version.
/// </summary>
sealed class Shipment(Places places)
{
    Version? version;

    /// <summary>The version that the settings name.</summary>
    public Version ReadVersion(Faults faults)
    {
        var settings = Setting.Read(VersionFile, faults);
        version = new Version(settings.GetValueOrDefault("version")?.Text);
        version.revision =
            int.TryParse(settings.GetValueOrDefault("revision")?.Text, CultureInfo.InvariantCulture, out int revision)
            ? revision
            : 0;
        // The version is returned even when it is faulty, so the caller can go on and collect more
        // faults.
        if (version.resource == 0)
            faults.Add(VersionFile, 1, "\"version\" must be written as 0.5.0.1.r1");
        return version;
    }

    string VersionFile => Path.Combine(places.Content, "settings", "version.txt");

    /// <summary>Makes the record from which the program knows its own version.</summary>
    public Job VersionJob(Faults faults)
    {
        // The version is read when the job is made, not when it runs, so Send finds it even if the
        // job is skipped.
        byte[] record = ReadVersion(faults).ToJsonBuffer();
        return new Job(Build.BuiltIn, "version", [VersionFile], output => output.Write("version.bytes", record));
    }

    /// <summary>Packs the packages that have changed, and writes the list anew if one has.</summary>
    public void Send(IReadOnlyList<string> packages)
    {
        string folder = Path.Combine(
            places.Output, "server", "Live", Platform.ToTypeString(Platform.TYPE_WIN), version!.ToFolderString());
        string list = Path.Combine(folder, "resources.json");
        var known = new FILE.Resource();
        if (File.Exists(list))
            known.FromJson(File.ReadAllBytes(list));

        var infos = new FILE.PackageInfo[packages.Count];
        // Each turn fills only its own slot, so no lock is needed and the order stays that of the
        // packages, which SequenceEqual compares.
        Parallel.For(0, packages.Count, i => infos[i] = Pack(packages[i], folder, known));
        if (known.Version == version.resource && known.Packages!.SequenceEqual(infos))
            return;
        var now = new FILE.Resource { Version = version.resource, Packages = [.. infos] };
        byte[] bytes = now.ToJsonBuffer();
        // The list is written after the archives it names, and the folders of other versions go
        // last.
        Build.Whole(list, stream => stream.Write(bytes));
        foreach (string other in Directory.GetDirectories(Path.GetDirectoryName(folder)!).Where(other => other != folder))
            Directory.Delete(other, true);
    }

    FILE.PackageInfo Pack(string package, string folder, FILE.Resource known)
    {
        // Package "ui" is listed as packages/ui.qzp, but its archive on disk is packages/ui.qzz.
        string file = places.PackageFile(package), name = $"packages/{package}.qzp";
        string packed = Path.Combine(folder, Path.ChangeExtension(name, "qzz"));
        // An old entry is kept only if its archive exists and is strictly newer than the package;
        // equal times pack again.
        if (known.FindPackage(name) is { } info && File.Exists(packed)
            && File.GetLastWriteTimeUtc(packed) > File.GetLastWriteTimeUtc(file))
            return info;
        byte[] content = File.ReadAllBytes(file);
        Build.Whole(packed, stream =>
        {
            using var gzip = new GZipStream(stream, CompressionLevel.Optimal);
            gzip.Write(content);
        });
        // Hash and CRC cover the uncompressed content, while Size is that of the archive and can
        // be read only once it is written.
        return new FILE.PackageInfo
        {
            File = name, Compress = true, Hash = Convert.ToHexStringLower(SHA256.HashData(content)),
            CRC = Crc32.HashToUInt32(content), Size = new FileInfo(packed).Length,
            Date = File.GetLastWriteTimeUtc(file).ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture),
        };
    }
}
