using System.Globalization;

namespace Orvo.Game;

// All kinds of records, with their keys. Those without members are plain lists of texts.
public sealed partial class PlayerPrefsManager
{
    public const string noticeRecord = "noticeRecord", terms = "terms", invadedRecord = "invadedRecord";
    public const string reviewNotice = "reviewNotice", payLoad = "payLoad", eventNotice = "eventNotice";
    public const string promotionNotice = "promotionNotice", armsNotice = "armsNotice", packagePopup = "packagePopup";
    public const string hqPackagePopup = "hqPackagePopup", titleBgm = "titleBgm", ranking = "ranking", attendance = "attendance";
    public const string attendanceMonthly = "attendanceMonthly", hqUpgradeTime = "hqUpgradeTime";
    public const string limitedTimeProduct = "limitedTimeProduct", guildChatTime = "guildChatTime", replayBsk = "replayShareTime";
    public const string seasonPassPrePage = "seasonPassPrePage", eventSystem = "eventSystem", deckIndex = "deckIndex";
    public const string dailyMission = "dailyMission", popupShop = "popupShop", invenNotice = "invenNotice", intro = "Intro";
    public const string signingFail = "signingFail", guideQuest = "guideQuest";

    /// <summary>The addresses of the terms to which the player has agreed.</summary>
    public sealed class TermsRecorder(string key) : NoticeRecorder(key);

    /// <summary>The time at which the player last saw who had attacked the town.</summary>
    public sealed class InvadedRecordRecorder(string key) : NoticeRecorder(key)
    {
        public long checkedTime { get => Number(GetRecord()); set => SetRecord(value.ToString(CultureInfo.InvariantCulture)); }
    }

    /// <summary>The ids of the arms that the player has seen.</summary>
    public sealed class ArmsNoticeRecorder(string key) : NoticeRecorder(key);

    /// <summary>The server's date on which the package offer was last shown.</summary>
    public sealed class PackagePopupRecorder(string key) : NoticeRecorder(key);

    /// <summary>Whether the tune of the very first start was played.</summary>
    public sealed class TitleBgm(string key) : NoticeRecorder(key);

    /// <summary>The time at which the guild's chat was last read.</summary>
    public sealed class GuildChatTimeRecorder(string key) : NoticeRecorder(key);

    /// <summary>The battles whose replays were shared.</summary>
    public sealed class ReplayBskRecorder(string key) : NoticeRecorder(key);

    /// <summary>The guide quests through which the player was led.</summary>
    public sealed class GuideQuestRecorder(string key) : NoticeRecorder(key);

    /// <summary>The offers shown for a new headquarters.</summary>
    public sealed class HqPackagePopupRecorder(string key) : NoticeRecorder(key);

    /// <summary>Whether the player has declined the platform's sign-in.</summary>
    public sealed class SigningFailRecorder(string key) : NoticeRecorder(key)
    {
        public void SetSigningFail() => SetRecord("canceled");

        public string GetSigningFail() => GetRecord();
    }

    /// <summary>The events and promotions of which the player was notified, until they end.</summary>
    public sealed class NoticeAlarmRecorder(string key) : NoticeRecorder(key)
    {
        /// <summary>Removes those that have ended.</summary>
        public override void RefreshRecords() => RefreshRecords([]);
    }

    /// <summary>The last page of season missions that was announced as new.</summary>
    public sealed class SeasonPassPrePage(string key) : NoticeRecorder(key);

    /// <summary>The player's answer to the prompt for a review: "Reviewed", or when to ask again.</summary>
    public sealed class ReviewNoticeRecorder(string key) : NoticeRecorder(key)
    {
        const string RemindMeLater = "RemindMeLater";

        public bool IsRemindMeLaterTimePassed() =>
            GetRecords().FirstOrDefault(static entry => entry.Contains(RemindMeLater)) is not { } later
            || CheckNoticeObsolete(RemindMeLater, later);

        /// <summary>Removes a reminder that is due.</summary>
        public override void RefreshRecords()
        {
            LoadRecordedInfo();
            records.RemoveAll(static entry => CheckNoticeObsolete(RemindMeLater, entry));
            RefreshPlayerPrefs();
        }
    }

    /// <summary>The purchases that the store has not confirmed.</summary>
    public sealed class PayloadRecorder(string key) : NoticeRecorder(key)
    {
        /// <summary>Removes the first purchase that contains a text.</summary>
        public void RefreshRecords(string record)
        {
            if (GetRecords().FirstOrDefault(entry => entry.Contains(record, StringComparison.Ordinal)) is { } confirmed)
                DelRecord(confirmed);
        }
    }

    /// <summary>The time at which the page of events was last opened.</summary>
    public sealed class EventSystemRecorder(string key) : NoticeRecorder(key)
    {
        /// <summary>Whether the page has not been opened yet on this day of the server.</summary>
        public bool IsTimePassed() =>
            GetRecords() is not [.., var last] || NetTimer.ToDate(Number(last)).Date != NetTimer.NowDateTime().Date;
    }

    public sealed class DeckIndexRecorder(string key) : NoticeRecorder(key)
    {
        public int GetIndex() => (int)Number(GetRecord());

        public void SetIndex(int index) => SetRecord(index.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>The steps of the first start that this device has reached. Each is reported to the analytics once.</summary>
    public sealed class IntroRecorder(string key) : ValueRecorder(
        key, (nameof(title), false), (nameof(resourceDownloadBegin), false), (nameof(resourceDownloadEnd), false),
        (nameof(accountSignBegin), false), (nameof(accountSignEnd), false), (nameof(loadingBegin), false),
        (nameof(loadingEnd), false), (nameof(inAppAssetBegin), false), (nameof(inAppAssetEnd), false))
    {
        public bool title { get => Get().Bool; set => Keep(value); }
        public bool resourceDownloadBegin { get => Get().Bool; set => Keep(value); }
        public bool resourceDownloadEnd { get => Get().Bool; set => Keep(value); }
        public bool accountSignBegin { get => Get().Bool; set => Keep(value); }
        public bool accountSignEnd { get => Get().Bool; set => Keep(value); }
        public bool loadingBegin { get => Get().Bool; set => Keep(value); }
        public bool loadingEnd { get => Get().Bool; set => Keep(value); }
        public bool inAppAssetBegin { get => Get().Bool; set => Keep(value); }
        public bool inAppAssetEnd { get => Get().Bool; set => Keep(value); }
    }

    /// <summary>The seasons and rounds that were announced to the player.</summary>
    public sealed class Ranking(string key) : ValueRecorder(
        key, (nameof(seasonOpenTime), 0), (nameof(seasonCloseTime), 0), (nameof(seasonIndex), 0), (nameof(roundIndex), 0))
    {
        public long seasonOpenTime { get => Get().Long; set => Keep(value); }
        public long seasonCloseTime { get => Get().Long; set => Keep(value); }
        public int seasonIndex { get => Get().Int; set => Keep(value); }
        public int roundIndex { get => Get().Int; set => Keep(value); }
    }

    /// <summary>The last attendance gift, and the time at which it was received.</summary>
    public class AttendanceRecorder(string key) : ValueRecorder(key, (nameof(dayIndex), 0), (nameof(receivedTime), 0))
    {
        public int dayIndex { get => Get().Int; set => Keep(value); }
        public long receivedTime { get => Get().Long; set => Keep(value); }
        public DateTime receivedDate => NetTimer.ToDate(receivedTime);

        public void Write(int dayIndex, long receivedTime)
        {
            Set(dayIndex, nameof(dayIndex));
            Set(receivedTime, nameof(receivedTime));
            Save();
        }
    }

    public sealed class AttendanceMonthlyRecorder(string key) : AttendanceRecorder(key);

    /// <summary>The level and time of the last upgrade of the headquarters.</summary>
    public sealed class HQUpgradeTime(string key) : ValueRecorder(key, (nameof(hqLevel), 0), (nameof(upCompleteTime), 0))
    {
        public int hqLevel { get => Get().Int; set => Set(value); }
        public long upCompleteTime { get => Get().Long; set => Set(value); }

        public void Apply() => Save();
    }

    /// <summary>The state of the popup offers, which take turns.</summary>
    public sealed class PopupShopRecorder(string key) : ValueRecorder(
        key, (nameof(openTime), 0), (nameof(openCount), 0), (nameof(purchased), false))
    {
        /// <summary>The time of the last popup offer, in ticks of the server's date.</summary>
        public long openTime { get => Get().Long; set => Set(value); }

        public int openCount { get => Get().Int; set => Set(value); }
        public bool purchased { get => Get().Bool; set => Set(value); }
    }

    /// <summary>The time at which the limited sale of a product ends.</summary>
    public sealed class LimitedTimeProductRecord(string key) : PairRecorder(key, "id", "time")
    {
        public void SetSaleCloseTime(uint id, long time) => this[id] = time;

        public bool ExistCloseTime(uint id) => Has(id);

        public long GetSaleCloseTime(uint id) => this[id];

        public void Apply() => Save();
    }

    /// <summary>The number of each item that the player has seen.</summary>
    public sealed class InvenNoticeRecorder(string key) : PairRecorder(key, "itemId", "itemCount")
    {
        public int GetInvenItemCount(uint id) => (int)this[id];

        public void SetInvenItemCount(uint id, int count)
        {
            this[id] = count;
            Save();
        }
    }

    /// <summary>The daily missions as the player last saw them; empty if he never has.</summary>
    public sealed class DailyMissionRecorder : NoticeRecorder
    {
        public readonly record struct Item(uint id, long resetTime);

        Item[]? mItems;

        public DailyMissionRecorder(string key) : base(key) => Load();

        public void Save()
        {
            if (mItems is not null)
                RefreshPlayerPrefs();
        }

        public void Load()
        {
            if (ReadStored() is { IsArray: true } stored)
                mItems = [.. stored.Items.Select(static node => new Item(node["id"].UInt, node["time"].Long))];
        }

        public Item[]? items
        {
            get => mItems;
            set
            {
                mItems = value;
                Save();
            }
        }

        public override JSONNode Serialize() => JSONNode.Array(mItems ?? [], static item =>
        {
            var node = JSONNode.Object();
            node["id"] = item.id;
            node["time"] = item.resetTime;
            return node;
        });
    }
}
