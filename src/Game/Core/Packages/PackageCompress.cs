using System.Buffers.Binary;
using System.IO.Compression;
using System.IO.Hashing;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Compresses package files for download, and decompresses them. Compressed files end with "qzz".</summary>
public static class PackageCompress
{
    /// <summary>The largest size of a package, compressed or not, whatever a server says.</summary>
    public const int LargestPackage = 1 << 30;

    const int Chunk = 2048;
    const int TrailerSize = 8; // checksum and length of the content

    /// <summary>Compresses a file into a new one beside it and deletes the original. Returns the new length.</summary>
    public static long CompressGZip(string filepath)
    {
        byte[] content = File.ReadAllBytes(filepath);
        using (var gzip = new GZipStream(File.Create(PackedName(filepath)), CompressionLevel.Optimal))
            gzip.Write(content);
        File.Delete(filepath);
        return content.Length;
    }

    /// <summary>
    /// Decompresses a stream into a file, which replaces an existing one. If that fails, returns false and leaves no file.
    /// </summary>
    public static bool UncompressGZip(byte[] bytes, string path) => UncompressGZip(bytes, path, out _);

    /// <summary>Decompresses a stream into a file, and tells whether a failure was due to a full disk.</summary>
    public static bool UncompressGZip(byte[] bytes, string path, out bool isDiskFull)
    {
        isDiskFull = false;
        try
        {
            if (Path.GetDirectoryName(path) is { Length: > 0 } folder)
                Directory.CreateDirectory(folder);
            if (Unpack(bytes, path))
                return true;
            File.Delete(path);
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            isDiskFull = Disk.IsFull(exception);
            TryDelete(path);
        }
        return false;
    }

    /// <summary>
    /// Decompresses a stream and checks its trailer, because the stream's reader does not report a truncated or empty one.
    /// </summary>
    static bool Unpack(byte[] bytes, string path)
    {
        if (bytes.Length <= TrailerSize)
            return false;
        var checksum = new Crc32();
        uint length = 0;
        using (var gzip = new GZipStream(new MemoryStream(bytes, false), CompressionMode.Decompress))
        using (var file = File.Create(path))
        {
            Span<byte> chunk = stackalloc byte[Chunk];
            for (int read; (read = gzip.Read(chunk)) > 0; length += (uint)read)
            {
                if (length > LargestPackage)
                    return false;
                checksum.Append(chunk[..read]);
                file.Write(chunk[..read]);
            }
            file.Flush(flushToDisk: true);
        }
        var trailer = bytes.AsSpan(^TrailerSize..);
        return BinaryPrimitives.ReadUInt32LittleEndian(trailer) == checksum.GetCurrentHashAsUInt32()
            && BinaryPrimitives.ReadUInt32LittleEndian(trailer[4..]) == length;
    }

    static void TryDelete(string path)
    {
        try
        {
            File.Delete(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // A file that could not be written cannot always be deleted; the caller knows that it failed.
        }
    }

    /// <summary>
    /// Packs a file as the only entry of an archive beside it and deletes the original. Returns the archive's length up to the
    /// end of the entry.
    /// </summary>
    public static long CompressFile(string filepath)
    {
        long length;
        using (var file = File.Create(PackedName(filepath)))
        using (var archive = new ZipArchive(file, ZipArchiveMode.Create))
        {
            using (var source = File.OpenRead(filepath))
            using (var entry = archive.CreateEntry(Path.GetFileName(filepath), CompressionLevel.Optimal).Open())
                source.CopyTo(entry);
            length = file.Length;
        }
        File.Delete(filepath);
        return length;
    }

    public static long CompressFile(string path, string fileName) => CompressFile(path + "/" + fileName);

    /// <summary>
    /// Unpacks an archive into its own folder. Existing files stay as they are. Returns false if the archive is missing or
    /// damaged, or has an entry outside that folder.
    /// </summary>
    public static bool UncompressFile(string path, bool deleteZipFile)
    {
        try
        {
            string folder = Path.GetFullPath(Path.GetDirectoryName(path) ?? "");
            using (var archive = ZipFile.OpenRead(path))
            {
                foreach (var entry in archive.Entries)
                    Unpack(entry, folder);
            }
            if (deleteZipFile)
                File.Delete(path);
            return true;
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    static void Unpack(ZipArchiveEntry entry, string folder)
    {
        string name = entry.FullName.Replace('\\', '/');
        if (name.Length == 0)
            return;
        string target = FolderPath.Below(folder, name)
            ?? throw new InvalidDataException($"\"{entry.FullName}\" leads out of the archive's folder.");
        if (name.EndsWith('/'))
        {
            Directory.CreateDirectory(target);
            return;
        }
        if (File.Exists(target))
            return;
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        entry.ExtractToFile(target);
    }

    static string PackedName(string filepath) => Path.ChangeExtension(filepath, "qzz");
}
