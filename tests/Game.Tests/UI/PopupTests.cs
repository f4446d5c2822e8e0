using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class PopupTests : IDisposable
{
    readonly TestGame game = new();

    public PopupTests()
    {
        game.Add(OrvoC.Scenes.Title);
        game.Settle();
        game.TakeTold();
    }

    public void Dispose() => game.Dispose();

    UIPopupBase Make(string name, int order = 0)
    {
        var popup = new SceneObject(name, Director.canvas2DTM).Add<UIPopupBase>();
        popup.Initialize();
        popup.InitView();
        popup.popOrder = order;
        return popup;
    }

    static string Drawn => string.Concat(Director.canvas2DTM.Children.Select(child => child.Name));

    [Fact]
    public void A_popup_that_opens_during_a_change_of_scene_does_not_reach_the_next_one()
    {
        var late = Make("a");
        game.Add(OrvoC.Scenes.Town, loads: true);
        Director.AddTask(CameraMove());
        Director.ChangeScene(OrvoC.Scenes.Town);
        game.Stage.RunFrames(10);
        Assert.Equal(("", false), (game.TakeTold(), Director.canvas2D.TakesPointers));
        late.Show();
        game.Settle();
        Assert.Equal((false, true), (late.isShow, Director.canvas2D.TakesPointers));

        IEnumerator CameraMove()
        {
            while (!late.isShow)
                yield return null;
        }
    }

    [Fact]
    public void An_answer_that_comes_in_the_next_scene_opens_nothing_there_unless_a_lesson_goes_on()
    {
        var line = new TestLine();
        var (late, later, lesson, fresh) = (Make("late"), Make("later"), Make("lesson"), Make("fresh"));
        Packet.PostBox.ReqPostGetCount.Send(_ =>
        {
            late.Show();
            Packet.PostBox.ReqPostGetCount.Send(_ => later.Show());
        });
        Packet.Account.ReqTutorialInfo.Send(0, 0, 0, _ => lesson.Show());
        game.Add(OrvoC.Scenes.Town);
        Director.ChangeScene(OrvoC.Scenes.Town);
        game.Settle();
        line.AnswerAll(static _ => true);
        Packet.PostBox.ReqPostGetCount.Send(_ => fresh.Show());
        line.AnswerAll(static _ => true);
        Assert.Equal((false, false, true, true), (late.isShow, later.isShow, lesson.isShow, fresh.isShow));
    }

    [Fact]
    public void Popups_lie_in_their_order_above_all_else()
    {
        var (a, b, d) = (Make("A"), Make("B"), Make("D", order: 1));
        new SceneObject("x", Director.canvas2DTM);
        a.Show();
        b.Show();
        d.Show();
        Assert.Equal("xABD", Drawn);
        a.Hide();
        a.Show();
        Assert.Equal("xBAD", Drawn);
        Director.ui.CloseAllPopup();
        Assert.False(a.isShow || b.isShow || d.isShow);
    }

    [Fact]
    public void The_back_key_goes_to_what_was_opened_last()
    {
        var (a, b, t) = (Make("A"), Make("B"), Make("T"));
        a.Show();
        b.Show();
        t.ShowTutorial(); // not among the receivers
        SystemUI.Waiting(true);
        Director.ui.OnClickBackButton();
        Assert.True(b.isShow);
        SystemUI.Waiting(false);

        Director.ui.OnClickBackButton();
        Assert.Equal((true, false, true), (a.isShow, b.isShow, t.isShow));
        a.interactable = false;
        Director.ui.OnClickBackButton(); // swallowed
        Assert.True(a.isShow);
        a.interactable = true;
        Director.ui.OnClickBackButton();
        Director.ui.OnClickBackButton();
        Assert.False(a.isShow);
        Assert.Equal("Title.back", game.TakeTold());
    }

    [Fact]
    public void The_back_key_closes_the_tooltips_that_were_open_before_it()
    {
        var late = new Receiver(() => game.Told.Add("late"));
        Director.ui.AddBackButtonTooltip(new Receiver(() => game.Told.Add("early")));
        Director.ui.AddBackButton(new Receiver(() => Director.ui.AddBackButtonTooltip(late)));
        Director.ui.OnClickBackButton();
        Assert.Equal("early", game.TakeTold());
        Director.ui.OnClickBackButton();
        Assert.Equal("early late", game.TakeTold());
    }

    sealed class Receiver(Action back) : IBackButton
    {
        public void OnClickBackButton() => back();
    }

    [Fact]
    public void A_hidden_or_silenced_page_ignores_its_controls()
    {
        var page = Make("A");
        var button = new SceneObject("button", page.TM).Add<Button>();
        var toggle = new SceneObject("toggle", page.TM).Add<Toggle>();
        page.AddListenerToButton(button, () => game.Told.Add("first"));
        page.AddListenerToButton(button, () => game.Told.Add("second"));
        page.AddListenerToToggle(toggle, on => game.Told.Add(on ? "on" : "off"));
        button.Clicked!();
        page.Show();
        button.Clicked!();
        page.interactable = false;
        button.Clicked!();
        page.interactable = true;
        page.InvokeToggleWithoutAction(toggle, true);
        toggle.On = false;
        Assert.Equal("second off", game.TakeTold());
    }
}
