using System.Globalization;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A list of texts that is stored under a key: read on first use, and written after every change. Other records derive from it
/// and store other data under their key.
/// </summary>
public class NoticeRecorder(string key) : IJsonSerializable
{
    const string GameNotice = "/OmbrelOrvoGameNotice/";
    const string EventNotice = "/OmbrelOrvoEventNotice/";
    const string PromotionNotice = "/OmbrelOrvopromotionNotice/";

    protected readonly List<string> records = [];

    public string NoticeKey => key;

    internal static Preferences Store => Stage.Current.Parts.Get<Preferences>();

    public virtual JSONNode Serialize()
    {
        var node = JSONNode.Object();
        node[JK.NoticeRecorder.NoticeKey] = NoticeKey;
        node[JK.NoticeRecorder.Records] = JSONNode.Array(records, static record => record);
        return node;
    }

    public virtual bool Deserialize(JSONNode node)
    {
        if (node.IsNone)
            return false;
        foreach (var record in node[JK.NoticeRecorder.Records].Items)
            records.Add(record.Text);
        return true;
    }

    /// <summary>Removes all entries, from the store too.</summary>
    public virtual void RefreshRecords()
    {
        records.Clear();
        RefreshPlayerPrefs();
    }

    public void RefreshPlayerPrefs() => Store.Set(NoticeKey, JsonHelper.SerializeString(this)!);

    public void LoadRecordedInfo()
    {
        if (records.Count == 0)
            Deserialize(ReadStored());
    }

    protected JSONNode ReadStored() => ReadStored(NoticeKey);

    /// <summary>The document stored under a key; none if there is none, or a broken one.</summary>
    internal static JSONNode ReadStored(string key)
    {
        try
        {
            return JsonHelper.Deserialize(Store.GetText(key));
        }
        catch (FormatException)
        {
            return default;
        }
    }

    /// <summary>Replaces all entries by this one.</summary>
    public void SetRecord(string record)
    {
        records.Clear();
        records.Add(record);
        RefreshPlayerPrefs();
    }

    public string GetRecord() => GetRecords() is [var first, ..] ? first : "";

    public void AddRecord(string record)
    {
        if (IsContained(record))
            return;
        records.Add(record);
        RefreshPlayerPrefs();
    }

    public void DelRecord(string record)
    {
        LoadRecordedInfo();
        if (records.Remove(record))
            RefreshPlayerPrefs();
    }

    public IReadOnlyList<string> GetRecords()
    {
        LoadRecordedInfo();
        return records;
    }

    public bool IsContained(string record) => GetRecords().Contains(record);

    /// <summary>Whether any entry contains the text.</summary>
    public bool IsIncluded(string record) => GetRecords().Any(entry => entry.Contains(record, StringComparison.Ordinal));

    // Entries for the notice board consist of an id, a marker, and for events and promotions the second in which they end.

    /// <summary>Whether a notice was seen and has not ended yet.</summary>
    public bool IsChecked(string newRecord)
    {
        foreach (string entry in GetRecords())
        {
            if (Split(entry, GameNotice) is { } game && game.Id == newRecord)
                return true;
            if (SplitTimed(entry) is { } timed && timed.Id == newRecord && timed.End >= NetTimer.Now)
                return true;
        }
        return false;
    }

    /// <summary>Whether a game notice is no longer among those on offer.</summary>
    public bool CheckGameNoticeObsolete(string record, Queue<string> newRecords) =>
        newRecords.Count > 0 && Split(record, GameNotice) is { } game && !newRecords.Contains(game.Id);

    /// <summary>
    /// Whether an event or promotion has ended. A record that is a plain time has expired if there is no entry, or an earlier
    /// one.
    /// </summary>
    public bool CheckNoticeTimeExpired(string record)
    {
        if (SplitTimed(record) is { } timed)
            return timed.End < NetTimer.Now;
        long time = Number(record);
        if (time == 0)
            return false;
        var entries = GetRecords();
        return entries.Count == 0 || entries.Any(entry => Number(entry) < time);
    }

    /// <summary>Whether the time after a marker has passed; false without the marker.</summary>
    public static bool CheckNoticeObsolete(string key, string record) =>
        Split(record, key) is { } found && found.End < NetTimer.Now;

    /// <summary>Removes the notices that have ended.</summary>
    public void RefreshRecords(Queue<string> newRecords)
    {
        LoadRecordedInfo();
        records.RemoveAll(entry => CheckGameNoticeObsolete(entry, newRecords));
        records.RemoveAll(CheckNoticeTimeExpired);
        RefreshPlayerPrefs();
    }

    static (string Id, long End)? SplitTimed(string entry) => Split(entry, EventNotice) ?? Split(entry, PromotionNotice);

    static (string Id, long End)? Split(string entry, string marker)
    {
        int at = entry.IndexOf(marker, StringComparison.Ordinal);
        if (at < 0)
            return null;
        string rest = entry[(at + marker.Length)..];
        int next = rest.IndexOf(marker, StringComparison.Ordinal);
        return (entry[..at], Number(next < 0 ? rest : rest[..next]));
    }

    /// <summary>Parses a number of an entry; 0 for any other text. Entries contain seconds, which exceed 32 bits.</summary>
    protected static long Number(string text) =>
        long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out long value) ? value : 0;
}
