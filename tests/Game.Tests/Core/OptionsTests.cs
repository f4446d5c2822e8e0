using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class OptionsTests : IDisposable
{
    readonly Stage stage = new();
    readonly GameContext context = new();

    public void Dispose()
    {
        context.Dispose();
        stage.Dispose();
    }

    [Fact]
    public void A_fresh_installation_has_sound_a_fine_picture_and_all_messages()
    {
        Assert.Equal((0.75f, 0.75f, 1, 0L), (Options.BgSound, Options.EffectSound, Options.Graphic, Options.UserUID));
        Assert.Equal((1, 1, 1, 1), (Options.IngamePush, Options.NightPush, Options.InvadedPush, Options.EventPush));
        Options.UserUID = 5_000_000_000;
        Assert.Equal(5_000_000_000, Options.UserUID);
    }

    [Theory]
    [InlineData(PUSH_ALARM_TYPE.NIGHT_TIME, INGAME_ALARM_TYPE.SERVER, 0, 1, 0, 1)]
    [InlineData(PUSH_ALARM_TYPE.DAY_TIME, INGAME_ALARM_TYPE.LOCAL, 1, 0, 1, 0)]
    [InlineData(PUSH_ALARM_TYPE.REFUSAL, INGAME_ALARM_TYPE.REFUSAL, 0, 0, 0, 0)]
    [InlineData((PUSH_ALARM_TYPE)9, (INGAME_ALARM_TYPE)9, 1, 1, 1, 1)]
    public void Wishes_come_from_the_server(
        PUSH_ALARM_TYPE push, INGAME_ALARM_TYPE ingame, int byEvent, int night, int local, int invaded)
    {
        Options.SetPushPrefs(push, ingame);
        Assert.Equal(
            (byEvent, night, local, invaded), (Options.EventPush, Options.NightPush, Options.IngamePush, Options.InvadedPush));
    }

    [Fact]
    public void Each_quality_has_its_objects()
    {
        Assets.Current.AddTypes(typeof(Options).Assembly, "Orvo.Game");
        var template = TemplateReader.Read("""
            <template name="Sea">
              <QualityOptionComponent lows="plain" highs="fine"/>
              <node name="plain"/>
              <node name="fine"/>
            </template>
            """, "Sea.xml")!;
        Options.Graphic = 0;
        var sea = template.Clone();
        Assert.Equal((true, false), (sea.Find("plain")!.Active, sea.Find("fine")!.Active));
        Options.Graphic = 1;
        Assert.True(sea.Find("plain")!.Active);
        sea.SetActive(false);
        sea.SetActive(true);
        Assert.Equal((false, true), (sea.Find("plain")!.Active, sea.Find("fine")!.Active));
    }

    [Fact]
    public void A_permission_question_without_an_answer_ends_by_itself()
    {
        var listener = new SceneObject("Kernel").Add<PermissionListener>();
        listener.Init();
        stage.RunFrames(60);
        Assert.False(listener.isChecked);
        listener.OnDeny();
        Assert.Equal((true, PermissionResult.Deny), (listener.isChecked, listener.result));
        listener.Init();
        Assert.False(listener.isChecked);
        stage.RunFrames(61 * 60);
        Assert.Equal((true, PermissionResult.Unknown), (listener.isChecked, listener.result));
    }
}
