using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>Tests what this device remembers of the player, and how that is stored in the preferences.</summary>
public sealed class RecordTests : IDisposable
{
    readonly PretendedClock clock = new();
    readonly Stage stage;
    readonly GameContext context = new();
    PlayerPrefsManager records = new();

    public RecordTests()
    {
        stage = new Stage(clock);
        NetTimer.Update();
    }

    public void Dispose()
    {
        context.Dispose();
        stage.Dispose();
    }

    static Preferences Store => Stage.Current.Parts.Get<Preferences>();

    T Get<T>(string key) where T : NoticeRecorder => records.GetRecorder<T>(key);

    void Restart() => records = new PlayerPrefsManager();

    void Pass(TimeSpan time)
    {
        clock.Advance(time);
        stage.RunFrame();
        NetTimer.Update();
    }

    static string Stored(string key) => Compact(Store.GetText(key));

    static string Compact(string document) => document.Replace("\n", "").Replace(" ", "");

    [Fact]
    public void Records_with_a_document_of_their_own_outlive_the_program()
    {
        (string Key, Action Write, string Document, Func<object> Read, object Expected)[] cases =
        [
            (PlayerPrefsManager.intro, () => Get<PlayerPrefsManager.IntroRecorder>("Intro").loadingEnd = true,
                """
                {"title":"false","resourceDownloadBegin":"false","resourceDownloadEnd":"false","accountSignBegin":"false",
                "accountSignEnd":"false","loadingBegin":"false","loadingEnd":"true",
                  "inAppAssetBegin":"false","inAppAssetEnd":"false"}
                """,
                () => Get<PlayerPrefsManager.IntroRecorder>("Intro") is { loadingEnd: true, title: false }, true),
            (PlayerPrefsManager.ranking, () => Get<PlayerPrefsManager.Ranking>("ranking").seasonCloseTime = 5_000_000_000,
                """{"seasonOpenTime":"0","seasonCloseTime":"5000000000","seasonIndex":"0","roundIndex":"0"}""",
                () => Get<PlayerPrefsManager.Ranking>("ranking").seasonCloseTime, 5_000_000_000),
            (PlayerPrefsManager.attendance, () => Get<PlayerPrefsManager.AttendanceRecorder>("attendance").Write(3, 86400),
                """{"dayIndex":"3","receivedTime":"86400"}""",
                () => Get<PlayerPrefsManager.AttendanceRecorder>("attendance").receivedDate, new DateTime(1970, 1, 2)),
            (PlayerPrefsManager.invenNotice, () =>
                {
                    var seen = Get<PlayerPrefsManager.InvenNoticeRecorder>("invenNotice");
                    seen.SetInvenItemCount(7, 1);
                    seen.SetInvenItemCount(3, 2);
                    seen.SetInvenItemCount(7, 5);
                },
                """[{"itemId":"7","itemCount":"5"},{"itemId":"3","itemCount":"2"}]""",
                () => Get<PlayerPrefsManager.InvenNoticeRecorder>("invenNotice").GetInvenItemCount(7), 5),
            (PlayerPrefsManager.dailyMission,
                () => Get<PlayerPrefsManager.DailyMissionRecorder>("dailyMission").items = [new(4, 100)],
                """[{"id":"4","time":"100"}]""",
                () => Get<PlayerPrefsManager.DailyMissionRecorder>("dailyMission").items![0],
                new PlayerPrefsManager.DailyMissionRecorder.Item(4, 100)),
        ];
        foreach (var (key, write, document, read, expected) in cases)
        {
            write();
            Assert.Equal(Compact(document), Stored(key));
            Restart();
            Assert.Equal(expected, read());
            Assert.Equal(Compact(document), Stored(key));
        }
        records.DeletePlayerPrefs();
        Assert.Equal([true, false, false, false, false], cases.Select(row => Store.Has(row.Key)));
    }

    [Fact]
    public void Whoever_holds_a_record_through_the_wipe_keeps_its_values()
    {
        var held = Get<PlayerPrefsManager.Ranking>("ranking");
        var seen = Get<PlayerPrefsManager.InvenNoticeRecorder>("invenNotice");
        held.roundIndex = 3;
        seen.SetInvenItemCount(7, 2);
        records.DeletePlayerPrefs();
        Assert.Equal((3, 2), (held.roundIndex, seen.GetInvenItemCount(7)));
        Assert.Equal(0, Get<PlayerPrefsManager.Ranking>("ranking").roundIndex);
    }

    [Fact]
    public void Some_are_kept_only_when_their_owner_says_so()
    {
        var upgrade = Get<PlayerPrefsManager.HQUpgradeTime>("hqUpgradeTime");
        var sale = Get<PlayerPrefsManager.LimitedTimeProductRecord>("limitedTimeProduct");
        upgrade.hqLevel = 4;
        sale.SetSaleCloseTime(12, 900);
        Restart();
        Assert.Equal(0, Get<PlayerPrefsManager.HQUpgradeTime>("hqUpgradeTime").hqLevel);
        upgrade.Apply();
        sale.Apply();
        Restart();
        Assert.Equal(4, Get<PlayerPrefsManager.HQUpgradeTime>("hqUpgradeTime").hqLevel);
        Assert.Equal(900, Get<PlayerPrefsManager.LimitedTimeProductRecord>("limitedTimeProduct").GetSaleCloseTime(12));
    }

    [Fact]
    public void A_damaged_document_counts_as_none()
    {
        Store.Set("ranking", "{ seasonIndex");
        Store.Set("dailyMission", "{}");
        Assert.Equal(0, Get<PlayerPrefsManager.Ranking>("ranking").seasonIndex);
        Assert.Null(Get<PlayerPrefsManager.DailyMissionRecorder>("dailyMission").items);
        Store.Set("deckIndex", """{"NoticeKey":"deckIndex","Records":["two"]}""");
        Assert.Equal(0, Get<PlayerPrefsManager.DeckIndexRecorder>("deckIndex").GetIndex());
    }

    [Fact]
    public void The_event_page_calls_once_a_day()
    {
        var events = Get<PlayerPrefsManager.EventSystemRecorder>("eventSystem");
        Assert.True(events.IsTimePassed());
        events.AddRecord($"{NetTimer.Now}");
        Assert.False(events.IsTimePassed());
        Pass(TimeSpan.FromHours(12));
        Assert.True(events.IsTimePassed());
    }

    [Fact]
    public void Lists_lose_only_what_is_over_also_after_a_restart()
    {
        var review = Get<PlayerPrefsManager.ReviewNoticeRecorder>("reviewNotice");
        Assert.True(review.IsRemindMeLaterTimePassed());
        review.AddRecord("Reviewed");
        review.AddRecord($"RemindMeLater{NetTimer.Now + 5}");
        Assert.False(review.IsRemindMeLaterTimePassed());
        var purchases = Get<PlayerPrefsManager.PayloadRecorder>("payLoad");
        purchases.AddRecord("9/gems/1");
        purchases.AddRecord("9/gems/2");

        Pass(TimeSpan.FromSeconds(10));
        Restart();
        Get<PlayerPrefsManager.ReviewNoticeRecorder>("reviewNotice").RefreshRecords();
        Get<PlayerPrefsManager.PayloadRecorder>("payLoad").RefreshRecords("gems");
        Restart();
        Assert.Equal(["Reviewed"], Get<PlayerPrefsManager.ReviewNoticeRecorder>("reviewNotice").GetRecords());
        Assert.Equal(["9/gems/2"], Get<PlayerPrefsManager.PayloadRecorder>("payLoad").GetRecords());
    }

    [Fact]
    public void An_alarm_adds_to_what_was_stored()
    {
        new AlarmRecorder("alarm").AddIds(4);
        new AlarmRecorder("alarm").AddIds(9);
        var alarm = new AlarmRecorder("alarm");
        Assert.True(alarm.IsNew() && alarm.IsNew(4) && alarm.IsNew(9) && !alarm.IsNew(5));
        alarm.ReleaseIds();
        Assert.False(new AlarmRecorder("alarm").IsNew());
    }
}
