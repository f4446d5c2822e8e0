using System.Collections;
using System.Text;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Keeps the packages of this device in step with those of the content server. Both sides have a list of all packages. Packages
/// that differ are downloaded, and the device's list is updated after each one.
/// </summary>
public sealed class PatchManager
{
    /// <summary>The maximum size of a list, and how far a package's size may differ from the listed one, in bytes.</summary>
    const long SizeTolerance = 16 << 20;

    /// <summary>Bytes a second below which a download is not waited for.</summary>
    const long SlowestLine = 4 << 10;

    readonly ServiceManager mServiceMgr;
    readonly List<FILE.PackageInfo> mDownloadFiles = [];
    FILE.Resource? mClientResource;
    FILE.Resource? mServerResource;
    FILE.Resource? mAppInResource;

    /// <summary>Whether to use the content server. If not, a check succeeds at once, and there is nothing to download.</summary>
    public bool mUsePatch = true;

    /// <summary>Whether to unpack the packages that were shipped with the program before each check.</summary>
    public bool mUsePatchInAssetsBundles;

    public PatchManager(SceneObject parent, ServiceManager serviceMgr) => mServiceMgr = serviceMgr;

    public bool needPatch => mDownloadFiles.Count > 0;
    public int patchCount => mDownloadFiles.Count;
    public long totalPatchSize { get; private set; }

    /// <summary>Whether a download is running.</summary>
    public bool nowPatching { get; private set; }

    /// <summary>Whether the last download ended because the disk was full.</summary>
    public bool isDiskFull { get; private set; }

    /// <summary>Whether a package that is loaded in this run was replaced. The new one is used from the next start on.</summary>
    public bool needsRestart { get; private set; }

    static string StreamingFolder => GameContext.Of<DeviceSettings>().StreamingFolder;

    string PackageFile(FILE.PackageInfo info) => $"{mServiceMgr.pathMainFolder}/{Path.ChangeExtension(info.File, ".qzp")}";

    static string PackedName(FILE.PackageInfo info) => Path.ChangeExtension(info.File, "qzz")!;

    /// <summary>Compares the server's list with the device's, and notes the packages to download.</summary>
    public IEnumerator CheckResourcesTask(Action<bool>? result)
    {
        if (!mUsePatch)
        {
            result?.Invoke(true);
            yield break;
        }
        if (mUsePatchInAssetsBundles)
            yield return CheckInAppResourcesTask();
        using var request = Fetch(mServiceMgr.urlResourcesFile);
        yield return request;
        var list = new FILE.Resource();
        if (request.Bytes.Length == 0 || !TryToParseServerResourceFile(list, Decipher(request.Bytes)))
        {
            result?.Invoke(false);
            yield break;
        }
        mServerResource = list;
        yield return FileHelper.ReadFileAsync(mServiceMgr.pathResourcesFile, TakeClientList);
        bool isChecked = CheckResourceFiles();
        result?.Invoke(isChecked);
    }

    /// <summary>Parses a deciphered list. A list that names a file outside the data folder is rejected.</summary>
    public bool TryToParseServerResourceFile(FILE.Resource serverRes, byte[] bytes) =>
        serverRes.FromJson(Encoding.UTF8.GetString(bytes)) && serverRes.Packages!.TrueForAll(IsOurs);

    bool IsOurs(FILE.PackageInfo info) => info.File is { } file && FolderPath.Below(mServiceMgr.pathMainFolder, file) is not null;

    static byte[] Decipher(byte[] bytes)
    {
        byte[] text = [.. bytes];
        EncryptRoll.Decode(text, text.Length, FileHelper.EncryptionKey);
        return text;
    }

    /// <summary>Reads the device's list. If it is missing or unreadable, everything is downloaded again.</summary>
    void TakeClientList(byte[]? bytes)
    {
        if (bytes is not { Length: > 0 })
            return;
        mClientResource = new FILE.Resource();
        mClientResource.FromJson(bytes);
        mServiceMgr.version.resource = mClientResource.Version;
    }

    public bool CheckResourceFiles()
    {
        if (!mUsePatch)
            return true;
        if (mServerResource?.Packages is not { } packages)
            return false;
        mDownloadFiles.Clear();
        totalPatchSize = 0;
        var own = mClientResource?.ByFile();
        foreach (var info in packages)
        {
            if (own?.GetValueOrDefault(info.File!) is { } known && !Differ(known, info))
                continue;
            mDownloadFiles.Add(info);
            totalPatchSize += info.Size;
        }
        return true;
    }

    /// <summary>
    /// Whether the device's list lacks a package or has another version of it. The package's file itself is not checked.
    /// </summary>
    public bool IsDownloadFile(string? fileKey)
    {
        if (mClientResource?.FindPackage(fileKey) is not { } own)
            return true;
        return mServerResource?.FindPackage(fileKey) is { } offered && Differ(own, offered);
    }

    static bool Differ(FILE.PackageInfo own, FILE.PackageInfo offered) => offered.Hash != own.Hash || offered.CRC != own.CRC;

    /// <summary>Whether the device's own list names a package.</summary>
    public bool HasFetched(string fileKey) => mClientResource?.FindPackage(fileKey) is not null;

    /// <summary>Makes the next check download everything again. Otherwise a damaged package would stay for ever.</summary>
    public void ForgetPackages()
    {
        mClientResource = null;
        FileHelper.DeleteFile(mServiceMgr.pathResourcesFile);
    }

    /// <summary>Downloads all packages that the last check has noted, one after the other; the first failure ends it.</summary>
    /// <param name="progress">Receives the number of finished files, the number of all files, the file that begins or has ended,
    /// and whether it begins.</param>
    /// <param name="subProgress">Receives the progress of the current file, from 0 to 1.</param>
    /// <param name="completed">Receives whether all files were downloaded.</param>
    public IEnumerator DownloadProcessor(
        Action<int, int, string, bool>? progress, Action<float>? subProgress, Action<bool>? completed)
    {
        FirebaseManager.Intro.ResourceDownloadBegin();
        (nowPatching, isDiskFull) = (true, false);
        mClientResource ??= new FILE.Resource();
        int done = 0, total = mDownloadFiles.Count;
        WebCall? next = null;
        while (done < total)
        {
            var info = mDownloadFiles[done];
            progress?.Invoke(done, total, info.File!, true);
            using var request = next ?? FetchPackage(info);
            do
            {
                yield return null;
                subProgress?.Invoke(request.Progress);
            }
            while (!request.IsDone);
            if (request.Error is not null)
                break;
            next = done + 1 < total ? FetchPackage(mDownloadFiles[done + 1]) : null; // comes while this one is unpacked
            var unpacking = new Unpacking(request.Bytes, PackageFile(info));
            while (!unpacking.IsDone)
                yield return null;
            isDiskFull = unpacking.IsDiskFull;
            if (!unpacking.HasSucceeded)
                break;
            needsRestart |= Kernel.pack.FindPackage(info.File!) is not null && HasFetched(info.File!);
            Note(mClientResource, info);
            for (var writing = WriteList(mClientResource); writing.MoveNext();)
                yield return null; // not nested: the runner would take three frames more for each package
            done++;
            progress?.Invoke(done, total, info.File!, false);
        }
        next?.Abort();
        bool isComplete = done == total;
        if (isComplete)
        {
            mDownloadFiles.Clear();
            if (mServerResource is not null)
                yield return WriteList(mServerResource);
            mServiceMgr.version.resource = mServiceMgr.targetVersion.resource;
        }
        nowPatching = false;
        completed?.Invoke(isComplete);
        FirebaseManager.Intro.ResourceDownloadEnd();
    }

    WebCall FetchPackage(FILE.PackageInfo info) =>
        Fetch($"{mServiceMgr.urlResourcesFolder}/{PackedName(info)}", info.Size);

    static WebCall Fetch(string address, long size = 0)
    {
        size = long.Clamp(size, 0, PackageCompress.LargestPackage);
        return new WebCall(address)
        {
            Limit = size + SizeTolerance,
            Silence = GameContext.Of<ServiceSettings>().Silence,
            Deadline = TimeSpan.FromSeconds(90 + size / SlowestLine),
        }.Start();
    }

    static void Note(FILE.Resource list, FILE.PackageInfo info)
    {
        if (list.FindPackage(info.File) is { } known)
            known.CopyTo(info);
        else
            list.AddPackage(info);
    }

    IEnumerator WriteList(FILE.Resource list) => FileHelper.WriteFileAsync(mServiceMgr.pathResourcesFile, list.ToJsonBuffer());

    /// <summary>Unpacks the packages that were shipped with the program, unless the device has newer ones.</summary>
    public IEnumerator CheckInAppResourcesTask()
    {
        using var request = Fetch(StreamingFolder + "/resources.json");
        yield return request;
        mAppInResource = new FILE.Resource();
        if (!TryToParseServerResourceFile(mAppInResource, Decipher(request.Bytes)))
            yield break;
        if (!File.Exists(mServiceMgr.pathResourcesFile))
            yield return WriteList(mAppInResource);
        yield return InAppAssetBundleUncompress();
    }

    public IEnumerator InAppAssetBundleUncompress()
    {
        FirebaseManager.Intro.InAppAssetgBegin();
        foreach (var info in mAppInResource?.Packages ?? [])
        {
            string file = PackageFile(info);
            if (FileHelper.IsExists(file))
                continue;
            using var request = Fetch($"{StreamingFolder}/{PackedName(info)}", info.Size);
            yield return request;
            if (request.Bytes.Length > 0)
                yield return new Unpacking(request.Bytes, file);
        }
        FirebaseManager.Intro.InAppAssetgEnd();
    }

    /// <summary>Unpacks a package on a background thread, and replaces the old one only when the new one is complete.</summary>
    sealed class Unpacking : IOperation
    {
        public bool IsDiskFull;

        public Unpacking(byte[] bytes, string file)
        {
            var work = Task.Run(() =>
            {
                string unfinished = file + ".new";
                if (!PackageCompress.UncompressGZip(bytes, unfinished, out IsDiskFull))
                    return false;
                Disk.MoveOver(unfinished, file);
                return true;
            });
            Stage.Current.Parts.Get<OutsideWork>().Await(work, () =>
            {
                HasSucceeded = work.IsCompletedSuccessfully && work.Result;
                IsDone = true;
            });
        }

        public bool IsDone { get; private set; }
        public bool HasSucceeded { get; private set; }
    }
}
