using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Reads and writes whole files in the game's folders. Methods that end in "Async" are tasks and do not block the frame.
/// </summary>
public static class FileHelper
{
    /// <param name="bytes">The file's contents; null if there is no such file, or it cannot be read.</param>
    public delegate void ReadAsyncCallback(byte[]? bytes);

    public delegate void ReadJSONAsyncCallback(JSONNode node);

    /// <summary>The key of the program's own files and of the resource lists, for <see cref="EncryptRoll"/>.</summary>
    public static string EncryptionKey => GameContext.Of<CipherKeys>().File;

    /// <summary>All bytes of a file; null where there is none.</summary>
    public static byte[]? ReadFile(string path) => File.Exists(path) ? File.ReadAllBytes(path) : null;

    /// <summary>Replaces a file and creates its folder if necessary. Returns false if that folder cannot exist.</summary>
    public static bool WriteFile(string path, byte[] bytes)
    {
        if (!CreateDirectory(Path.GetDirectoryName(path)!))
            return false;
        Disk.Replace(path, bytes);
        return true;
    }

    public static JSONNode ReadJSON(string path) => JsonHelper.Deserialize(ReadFile(path));

    public static void WriteJSON(string path, JSONNode node) => WriteFile(path, JsonHelper.SerializeBuffer(node) ?? []);

    /// <summary>Reads an address or path, and blocks the frame until it is done.</summary>
    public static byte[] ReadFileWWW(string path)
    {
        if (!Uri.TryCreate(path, UriKind.Absolute, out var address) || address.IsFile)
            return File.ReadAllBytes(address?.LocalPath ?? path);
        using var client = WebCall.MakeClient();
        using var answer = client.Send(new HttpRequestMessage(HttpMethod.Get, address));
        using var bytes = new MemoryStream();
        answer.EnsureSuccessStatusCode().Content.ReadAsStream().CopyTo(bytes);
        return bytes.ToArray();
    }

    public static IEnumerator ReadFileAsync(string path, ReadAsyncCallback? callback)
    {
        if (!File.Exists(path))
        {
            callback?.Invoke(null);
            yield break;
        }
        var work = Task.Run(() => File.ReadAllBytes(path)); // a failure to open it comes with the task, too
        foreach (object? wait in Finish(work, path))
            yield return wait;
        callback?.Invoke(work.IsCompletedSuccessfully ? work.Result : null);
    }

    public static IEnumerator WriteFileAsync(string path, byte[] bytes)
    {
        foreach (object? wait in Finish(Task.Run(() => WriteFile(path, bytes)), path))
            yield return wait;
    }

    public static IEnumerator ReadJSONAsync(string path, ReadJSONAsyncCallback? callback)
    {
        byte[]? read = null;
        yield return ReadFileAsync(path, bytes => read = bytes);
        if (read is not null)
            callback?.Invoke(JsonHelper.Deserialize(read));
    }

    public static IEnumerator WriteJSONAsync(string path, JSONNode node)
    {
        yield return WriteFileAsync(path, JsonHelper.SerializeBuffer(node) ?? []);
    }

    /// <summary>Waits frame by frame until background work has ended, and logs its failure.</summary>
    static IEnumerable Finish(Task work, string path)
    {
        var stage = Stage.Current;
        bool isDone = false;
        stage.Parts.Get<OutsideWork>().Await(work, () => isDone = true);
        while (!isDone)
            yield return null;
        if (work.Exception is { } exception)
            stage.Log.Fault(path, exception.InnerException!);
    }

    /// <summary>Creates a folder with its parents. Returns false if that is not possible.</summary>
    public static bool CreateDirectory(string path)
    {
        try
        {
            Directory.CreateDirectory(path);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public static void DeleteFile(string path)
    {
        if (File.Exists(path))
            File.Delete(path);
    }

    public static void DeleteDirectory(string path, bool recursive)
    {
        if (Directory.Exists(path))
            Directory.Delete(path, recursive);
    }

    /// <summary>Empties a folder, or creates it.</summary>
    public static bool DeleteAllDirectory(string path) => DeleteAllDirectoryEx(path, []);

    /// <summary>Empties a folder except for the files with these names, or creates it.</summary>
    public static bool DeleteAllDirectoryEx(string path, IReadOnlyCollection<string> fileNames)
    {
        if (!Directory.Exists(path))
            return CreateDirectory(path);
        foreach (string file in Directory.GetFiles(path))
        {
            if (!fileNames.Contains(Path.GetFileName(file)))
                File.Delete(file);
        }
        foreach (string folder in Directory.GetDirectories(path))
            Directory.Delete(folder, recursive: true);
        return true;
    }

    public static bool FileExists(string path) => File.Exists(path);

    public static bool DirectoryExists(string path) => Directory.Exists(path);

    /// <summary>Whether something exists at a path: 1 for a file, -1 for a folder, 0 for nothing.</summary>
    public static int Exists(string path) => File.Exists(path) ? 1 : Directory.Exists(path) ? -1 : 0;

    public static bool IsExists(string path) => Exists(path) != 0;

    /// <summary>Copies the files of a folder and its subfolders to another one, and replaces existing ones.</summary>
    /// <param name="ext">The extension of the files to copy, such as ".bytes"; null for all.</param>
    public static void CopyAllFiles(string src, string dst, string? ext = null)
    {
        foreach (string file in Directory.GetFiles(src))
        {
            if (ext is null || Path.GetExtension(file) == ext)
                File.Copy(file, Path.Combine(dst, Path.GetFileName(file)), overwrite: true);
        }
        foreach (string folder in Directory.GetDirectories(src))
        {
            string target = Path.Combine(dst, Path.GetFileName(folder));
            if (CreateDirectory(target))
                CopyAllFiles(folder, target, ext);
        }
    }
}
