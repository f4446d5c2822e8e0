/*
 * Keeps a list of ids in memory and stores it as JSON under its key after an addition or a
 * release. Additions and queries first load the stored list, but only while the one in memory is
 * empty.
 */
namespace Orvo.Game;

/// <summary>The ids of the objects that are still marked as new, in a record of their own.</summary>
public sealed class AlarmRecorder(string key) : IJsonSerializable
{
    public string AlarmKey => key;
    public List<uint> RecordedIds { get; } = [];

    public void AddIds(uint id)
    {
        // Without this, Keep would replace the stored ids with the new one alone.
        LoadRecordedInfo();
        if (RecordedIds.Contains(id))
            return;
        RecordedIds.Add(id);
        Keep();
    }

    public bool IsNew()
    {
        LoadRecordedInfo();
        return RecordedIds.Count > 0;
    }

    public bool IsNew(uint id)
    {
        LoadRecordedInfo();
        return RecordedIds.Contains(id);
    }

    public void ReleaseIds()
    {
        RecordedIds.Clear();
        // The empty list must be stored too, or the next load would bring the old ids back.
        Keep();
    }

    public void LoadRecordedInfo()
    {
        if (RecordedIds.Count == 0)
            Deserialize(NoticeRecorder.ReadStored(AlarmKey));
    }

    public JSONNode Serialize()
    {
        var node = JSONNode.Object();
        node[JK.AlarmRecorder.AlarmKey] = AlarmKey;
        node[JK.AlarmRecorder.RecordedIds] = JSONNode.Array(RecordedIds, static id => id);
        return node;
    }

    /// <summary>
    /// Appends without clearing, so reading into a filled list would duplicate ids.
    /// </summary>
    public bool Deserialize(JSONNode node)
    {
        if (node.IsNone)
            return false;
        foreach (var id in node[JK.AlarmRecorder.RecordedIds].Items)
            RecordedIds.Add(id.UInt);
        return true;
    }

    void Keep() => NoticeRecorder.Store.Set(AlarmKey, JsonHelper.SerializeString(this)!);
}
