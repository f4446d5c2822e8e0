using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The small data that this device remembers between runs, each in a record under a key. Most of it belongs to the account and is
/// deleted when another one logs in.
/// </summary>
public sealed partial class PlayerPrefsManager
{
    readonly OrderedDictionary<string, NoticeRecorder> mNotiRecords = [];

    /// <summary>The keys that are deleted when another account logs in.</summary>
    readonly List<string> mNoneSaveKeys =
    [
        noticeRecord, invadedRecord, reviewNotice, eventNotice, promotionNotice, armsNotice, packagePopup, hqPackagePopup,
        titleBgm,
        ranking, attendance, attendanceMonthly, hqUpgradeTime, limitedTimeProduct, guildChatTime, replayBsk, seasonPassPrePage,
        eventSystem, deckIndex, dailyMission, popupShop, invenNotice,
    ];

    public void Initialize() { }

    /// <summary>The record of a key, always the same object. Each key has one class of records.</summary>
    public T GetRecorder<T>(string key) where T : NoticeRecorder
    {
        if (mNotiRecords.TryGetValue(key, out var known))
            return (T)known;
        var made = (T)Activator.CreateInstance(typeof(T), key)!;
        mNotiRecords.Add(key, made);
        return made;
    }

    /// <summary>Adds a key to those that are deleted when the account changes. The list is not stored between runs.</summary>
    public void SetNoneSaveKeys(string key)
    {
        if (!mNoneSaveKeys.Contains(key))
            mNoneSaveKeys.Add(key);
    }

    /// <summary>Deletes the records that belong to the account.</summary>
    public void DeletePlayerPrefs()
    {
        var store = Stage.Current.Parts.Get<Preferences>();
        foreach (string key in mNoneSaveKeys)
        {
            if (!store.Has(key))
                continue;
            if (mNotiRecords.TryGetValue(key, out var record))
                record.RefreshRecords();
            store.Delete(key);
        }
        mNotiRecords.Clear();
    }
}
