using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>The system's message box with its own page, as the content build has made it.</summary>
public sealed class MessageBoxTests : IDisposable
{
    readonly TestGame game = new();
    readonly List<string> done = [];

    public MessageBoxTests()
    {
        game.Add(OrvoC.Scenes.Title);
        game.Settle();
    }

    public void Dispose() => game.Dispose();

    void Show(string title, SystemMessageTypes type = SystemMessageTypes.OK, Action? then = null) =>
        SystemUI.MessageBox(new SystemMessageParam
        {
            msgType = type,
            title = title,
            okAction = () =>
            {
                done.Add(title + " ok");
                then?.Invoke();
            },
            cancelAction = () => done.Add(title + " cancel"),
        });

    static string Title => Box.GetAllInChildren<Text>().First(text => text.Object.Name == "_title").Value;

    static SceneObject Box => SystemUI.canvas.Object.Children.Single(screen => screen.Get<UISys_MessageBox>() is not null);

    [Theory]
    [InlineData(SystemMessageTypes.OK, "m ok")]
    [InlineData(SystemMessageTypes.OKCANCEL, "m cancel")]
    [InlineData(SystemMessageTypes.OKCANCELCLOSE, "")]
    public void The_back_key_does_the_least_that_a_message_offers(SystemMessageTypes type, string expected)
    {
        Show("m", type);
        Director.ui.OnClickBackButton();
        Assert.Equal(expected, string.Join(" ", done));
        Assert.False(SystemUI.IsShowMessage());
    }

    [Fact]
    public void Messages_stack_and_actions_can_show_more()
    {
        Show("first");
        Show("second", then: () => Show("third"));
        Assert.Equal("second", Title);
        SystemUI.ExecuteMessage();
        Assert.Equal("third", Title);
        SystemUI.ExecuteMessage();
        Assert.Equal("first", Title);
        Show("fourth");
        SystemUI.CloseAllMessages();
        Assert.False(SystemUI.IsShowMessage());
        Assert.Equal(["second ok", "third ok"], done);
    }

    [Fact]
    public void Idling_asks_first_and_then_leads_back()
    {
        DataTables.LoadAll();
        float[] limits = Constants.KICKOUT_TIME;
        game.Add(OrvoC.Scenes.Town);
        Director.ChangeScene(OrvoC.Scenes.Town);
        game.Settle();
        Run(limits[0] - 5);
        Assert.False(SystemUI.IsShowMessage());
        Run(10);
        Assert.True(SystemUI.IsShowMessage());
        SystemUI.ExecuteMessage();
        Run(limits[0] + 5);
        Run(limits[1] + 5);
        SystemUI.ExecuteMessage();
        game.Settle();
        Assert.Equal(OrvoC.Scenes.Title, Director.curSceneKey);

        void Run(float seconds) => game.Stage.RunFrames((int)(seconds * 10));
    }
}
