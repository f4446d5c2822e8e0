using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class PlayerPrefsTests : IDisposable
{
    readonly GameContext context = new();
    readonly Stage stage = new();
    readonly PlayerPrefsManager records = new();

    public void Dispose()
    {
        stage.Dispose();
        context.Dispose();
    }

    Preferences Store => stage.Parts.Get<Preferences>();

    NoticeRecorder Get(string key) => records.GetRecorder<NoticeRecorder>(key);

    [Fact]
    public void A_record_is_a_list_that_outlives_the_program()
    {
        Assert.Equal("", Get("titleBgm").GetRecord());
        Get("titleBgm").AddRecord("bgm_first_played");
        Get("titleBgm").AddRecord("bgm_first_played");
        Get("titleBgm").AddRecord("RemindMeLater123");
        Assert.Equal(
            """{"NoticeKey":"titleBgm","Records":["bgm_first_played","RemindMeLater123"]}""",
            string.Concat(Store.GetText("titleBgm").Where(letter => !char.IsWhiteSpace(letter))));

        var later = new NoticeRecorder("titleBgm");
        Assert.True(later.IsIncluded("RemindMeLater"));
        Assert.False(later.IsContained("RemindMeLater"));
        later.DelRecord("bgm_first_played");
        Assert.Equal(["RemindMeLater123"], new NoticeRecorder("titleBgm").GetRecords());

        Store.Set("ranking", "{broken");
        Assert.Empty(Get("ranking").GetRecords());
    }

    [Fact]
    public void Another_account_finds_only_what_belongs_to_the_device()
    {
        var played = Get("titleBgm");
        played.SetRecord("bgm_first_played");
        Get("terms").SetRecord("agreed");
        Get("post7").SetRecord("seen");
        records.SetNoneSaveKeys("post7");
        records.DeletePlayerPrefs();
        Assert.Equal((false, true, false), (Store.Has("titleBgm"), Store.Has("terms"), Store.Has("post7")));
        Assert.NotSame(played, Get("titleBgm"));
        Assert.Empty(played.GetRecords());
    }

    [Theory]
    [InlineData("42/OmbrelOrvoGameNotice/text", true)]
    [InlineData("42/OmbrelOrvoEventNotice/32503680000", true)] // ends in the year 3000
    [InlineData("42/OmbrelOrvopromotionNotice/1", false)]
    [InlineData("43/OmbrelOrvoGameNotice/", false)]
    [InlineData("42", false)]
    public void A_notice_counts_as_seen_until_it_ends(string entry, bool isSeen)
    {
        stage.RunFrame();
        NetTimer.Update();
        Get("noticeRecord").AddRecord(entry);
        Assert.Equal(isSeen, Get("noticeRecord").IsChecked("42"));
    }
}
