using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.UITooltipBase.Sides;
using static Orvo.Game.UITooltipBase.Type;

namespace Orvo.Game.Tests;

public sealed class TooltipTests
{
    static readonly TooltipPlacement room = new(new(1000, 600), new(200, 100), new(20, 10), new LayoutPadding(2, 3, 4, 5));

    [Theory]
    [InlineData(HorizonFirst, false, 400, 300, 40, Right, 448, 320, 0, 0.5f)]
    [InlineData(HorizonFirst, false, 750, 300, 40, Left, 743, 320, 1, 0.5f)] // exactly as much room is too little
    [InlineData(VerticalFirst, false, 400, 300, 40, Top, 420, 345, 0.5f, 0)]
    [InlineData(VerticalFirst, false, 400, 500, 40, Bottom, 420, 494, 0.5f, 1)]
    [InlineData(VerticalLowFirst, false, 400, 110, 40, Top, 420, 155, 0.5f, 0)]
    [InlineData(VerticalFirst, false, 20, 300, 40, Top, 40, 345, 0.2f, 0)] // pushed on to the screen
    [InlineData(VerticalFirst, true, 20, 300, 40, Right, 68, 320, 0, 0.5f)] // where it can be centred
    [InlineData(HorizonFirst, false, 400, 560, 40, Right, 448, 580, 0, 0.8f)]
    [InlineData(VerticalLowFirst, false, 0, -200, 1000, Bottom, 500, -206, 0.5f, 1)] // no room anywhere
    [InlineData((UITooltipBase.Type)7, false, 950, 300, 40, Right, 998, 320, 0, 0.5f)]
    public void The_box_goes_to_the_first_side_with_room(
        UITooltipBase.Type order, bool centres, float x, float y, float size, UITooltipBase.Sides side, float atX, float atY,
        float pivotX, float pivotY)
    {
        var place = room.Find(order, new Rect(x, y, size, size), centres);
        Assert.Equal((side, new Vector2(atX, atY)), (place.Side, place.Point));
        Assert.True(Vector2.Distance(place.Pivot, new Vector2(pivotX, pivotY)) < 0.001f, place.Pivot.ToString());
    }

    [Fact]
    public void A_tooltip_stands_below_its_target_with_only_its_own_rows_and_the_back_key_closes_it()
    {
        using var town = new TestTown();
        town.Run(1);
        var target = Director.ui.GetUI("ui_resource")!.GetUIComponent<UIRect>("bt_gold")!;
        var tooltip = Director.tooltip.GetTooltip()!;
        tooltip.Show(VerticalFirst, target, "Old", "old", [new("a", "1"), new("b", "2"), new("c", "3")]);
        bool wasShown = true;
        tooltip.Show(VerticalFirst, target, "", "Words", [new("d", "4", "+1"), new("e")], () => wasShown = tooltip.isShow);
        town.Run(0.5f);
        Assert.Equal("Words|d|4|+1|e|Take me there", tooltip.Reads());
        var (box, cell) = (UIManager.GetRectFromRT(tooltip.GetUIComponent<UIRect>("_back")!), UIManager.GetRectFromRT(target));
        Assert.Equal((cell.Center.X, cell.Top + 14), (MathF.Round(box.Center.X), MathF.Round(box.Y)));

        tooltip.Press("_btnLink");
        Assert.False(wasShown);
        tooltip.Show(VerticalFirst, target, "", "Words");
        Director.ui.OnClickBackButton();
        Assert.False(tooltip.isShow);
    }

    [Fact]
    public void The_tap_that_closes_the_table_presses_what_lies_behind_unless_that_is_its_target()
    {
        using var town = new TestTown();
        var (main, table) = (Director.ui.GetUI("ui_townMain")!, Director.tooltip.GetTooltipPart2()!);
        int presses = 0;
        var button = main.GetUIComponent<Button>("btnMeta")!;
        button.Clicked = () => presses++;
        town.Run(0.5f);
        foreach (string target in new[] { "btnMeta", "btnShop" })
        {
            table.Show(VerticalFirst, main.GetUIComponent<UIRect>(target)!, [[10, 10, 0, 5, 5, 5, 0, 0, 65]], false);
            town.Run(0.3f);
            Assert.StartsWith("65 %|15 %|20 %|0 %", table.Reads());
            var at = UIManager.GetRectFromRT(button.Object.Get<UIRect>()!).Center;
            foreach (var kind in new[] { InputKind.PointerMoved, InputKind.PointerPressed, InputKind.PointerReleased })
                town.Game.Stage.Parts.Get<Input>().Feed(new InputEvent(kind, at));
            town.Run(0.3f);
            Assert.Equal((false, target == "btnMeta" ? 0 : 1), (table.isShow, presses));
        }
    }
}
