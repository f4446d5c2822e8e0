namespace Orvo.Game;

/// <summary>The replays that are cached on this device, by their session keys. Missing ones are downloaded.</summary>
public sealed class ReplayCache
{
    readonly Dictionary<string, string> mCachedFiles = [];

    public void Initialize()
    {
        mCachedFiles.Clear();
        string folder = OrvoPath.GetReplayPath();
        foreach (string path in Directory.Exists(folder) ? Directory.GetFiles(folder, "*.rep") : [])
            mCachedFiles[Path.GetFileNameWithoutExtension(path)] = path;
    }

    /// <summary>
    /// Passes a battle's record to the callback, with a result code. The key may come from another player: a key that is no valid
    /// file name is refused.
    /// </summary>
    public void GetReplay(bool isGuildWar, string? key, int viewCount, uint pid, Action<RESULT_CODE, JSONNode>? onLoaded)
    {
        if (key is null || OrvoPath.GetReplayFile(key) is null)
        {
            onLoaded?.Invoke(RESULT_CODE.ERROR, default);
        }
        else if (mCachedFiles.TryGetValue(key, out string? path))
        {
            var record = Load(key, path);
            onLoaded?.Invoke(record.IsNone ? RESULT_CODE.ERROR : RESULT_CODE.SUCCESS, record);
        }
        else if (isGuildWar)
        {
            Packet.GuildWar.ReqReplayDownload.Send(key, (code, file) => PCK_Downloaded(key, code, file, onLoaded));
        }
        else
        {
            Packet.Replay.ReqDownload.Send(key, pid, (code, file) => PCK_Downloaded(key, code, file, onLoaded));
        }
    }

    /// <summary>
    /// Deletes the cached replays that the battle records no longer list, or list for another version of the game.
    /// </summary>
    public void CleanUp(BattleRecord[] records)
    {
        var kept = records.Where(record => record.rep_ver == Kernel.version.replayVersion).Select(record => record.bsk);
        foreach (string key in mCachedFiles.Keys.Except(kept).ToArray())
            Forget(key);
    }

    /// <summary>Does nothing: a cached replay stays valid however often it is watched.</summary>
    public void CheckReplay(string key, int viewCount) { }

    void PCK_Downloaded(string key, RESULT_CODE code, string? path, Action<RESULT_CODE, JSONNode>? onLoaded)
    {
        var record = code == RESULT_CODE.SUCCESS && !string.IsNullOrEmpty(path) ? Load(key, mCachedFiles[key] = path) : default;
        onLoaded?.Invoke(code, record);
    }

    /// <summary>Loads a cached replay. An unplayable file is deleted, so that the next attempt downloads it again.</summary>
    JSONNode Load(string key, string path)
    {
        try
        {
            return ReplayRecord.Unpack(File.ReadAllBytes(path));
        }
        catch (Exception fault) when (fault is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Runtime.Stage.Current.Log.Line($"Replay {key}: {fault.Message}");
            Forget(key);
            return default;
        }
    }

    void Forget(string key)
    {
        if (mCachedFiles.Remove(key, out string? path))
            RemoveFile(path);
    }

    static void RemoveFile(string path)
    {
        try
        {
            File.Delete(path);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // The file is found again at the next start, and deleted then.
        }
    }
}
