/*
 * Opens the widget from the town's streaming button, moves Director.cast through its states by
 * hand and reads the names of the pictures that the widget then shows. Afterwards it presses the
 * controls twice, too soon and late enough.
 */
using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>The widget for recording and broadcasting.</summary>
public sealed class RecorderTests
{
    [Fact]
    public void The_widget_follows_the_state_and_takes_no_click_soon_after_a_start()
    {
        using var town = new TestTown();
        town.Run(3);
        Director.ui.GetUI<UI2D_TownMain>("ui_townMain")!.OnClickStreaming();
        var widget = SystemUI.canvas.Object.GetInChildren<UI2D_Rec>()!;
        Assert.Equal(("broadcast rec-start", false), (Pictures(), Director.ui.IsShow("ui_townMain")));

        Director.cast.SetState(Gamecast.State.Recording);
        Director.ui.OpenRecordUI(Gamecast.Type.Broadcast);
        Assert.Equal("camera rec-stop", Pictures());
        Director.cast.SetState(Gamecast.State.Processing);
        Assert.Equal("camera rec-start", Pictures());

        town.Run(0.5f);
        // Half a second after the start all four presses are ignored, the discard included; after
        // 3.1 seconds more the same button closes the widget.
        foreach (string control in new[] { "tgl_main", "bt_playstop", "tgl_main", "bt_discard" })
            widget.Press(control);
        Assert.True(widget.isShow);
        town.Run(3.1f);
        widget.Press("bt_discard");
        Assert.False(widget.isShow);

        string Pictures() => $"{Picture("img_main")} {Picture("img_playstop")}";
        string Picture(string image) => widget.GetUIComponent<Image>(image)!.Sprite!.Name;
    }
}
