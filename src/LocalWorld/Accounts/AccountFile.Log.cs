using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>
/// The log that a killed game leaves beside its database. At the next start SQLite would write it into whatever file has that
/// name then, also into a backup that somebody has put there.
/// </summary>
static partial class AccountFile
{
    const string LogEnding = "-wal";
    const int PageSize = 4096;

    /// <summary>
    /// Whether the log has grown so long that <see cref="RenewSpare"/> should begin a new one. That writes the whole database, so
    /// a large one does it more rarely.
    /// </summary>
    public static bool HasLongLog(string folder)
    {
        const long room = 16 << 20;
        string file = Path.Combine(folder, Name);
        return new FileInfo(file + LogEnding) is { Exists: true } log && log.Length > 2 * new FileInfo(file).Length + room;
    }

    /// <summary>
    /// Takes away the log of a database that is no longer here, so that the one in its place opens as it is. The killed game's
    /// town, all of which is in the log (<see cref="Store.RenewLog"/>), becomes the spare copy, as at any other end of a session.
    /// </summary>
    static void SettleLog(string file, bool isGone, string spare)
    {
        string log = file + LogEnding, trial = file + TrialEnding;
        if (new FileInfo(log) is not { Exists: true, Length: > 0 }
            || new FileInfo(file) is { Exists: true, Length: PageSize }) // a new database, which is only in its log as yet
            return;
        byte[] changes = Read(log);
        bool? isOwn = isGone ? false : IsLogOf(file, changes);
        if (isOwn == true)
            return;
        try
        {
            if (OpenTrial(trial, new byte[PageSize], changes) is { } killed) // the log writes over the empty page
            {
                using (killed)
                    EndSession(killed, spare);
            }
            else if (isOwn == false)
            {
                // An older game's log does not hold everything: it is of use only with its file.
                Change(() => File.Copy(log, NameAside(file) + LogEnding));
            }
            else
            {
                // Most likely it is the file's own, but nothing proves that.
                TryTo(() => Change(() => File.Copy(file, NameAside(file))));
                return;
            }
            if (!isGone)
                Change(() => Disk.Replace(file, Read(file))); // a program that has it open keeps the old file, with the old log
            Array.ForEach(endings[1..], ending => Change(() => File.Delete(file + ending)));
        }
        finally
        {
            DeleteTrial(trial);
        }
    }

    /// <summary>
    /// Whether a log belongs to a file: what stands in the file's table "seal" is also in the log. An older game begins its log
    /// by removing that, but SQLite clears only the header of a page that gets empty, so the removed bytes are there, too.
    /// </summary>
    /// <returns>Null if nothing stands there, because an older game has written its log into the file and played on.</returns>
    static bool? IsLogOf(string file, byte[] log)
    {
        const int format = 18, withoutLog = 1; // as in a copy on which nobody has played yet
        using (var pages = OpenShared(file))
        {
            pages.Position = format;
            if (pages.ReadByte() == withoutLog)
                return false;
        }
        return Look(file, "SELECT CAST(digest AS BLOB) FROM seal", row => (byte[])row[0]) is { } mark
            ? log.AsSpan().IndexOf(mark) >= 0
            : null;
    }
}
