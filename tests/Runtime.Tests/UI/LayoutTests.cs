using System.Numerics;

namespace Orvo.Runtime.Tests;

public class LayoutTests
{
    /// <summary>Wraps like a text: each letter is 10 wide, each line 20 high.</summary>
    sealed class Words(int letters) : Component, ILayoutElement
    {
        public Words() : this(0)
        {
        }

        public int Letters { get; set; } = letters;

        public LayoutSize GetWanted(int axis)
        {
            if (axis == 0)
                return new LayoutSize(0, Letters * 10);
            return new LayoutSize(0, 20 * MathF.Ceiling(Letters * 10 / float.Max(Object.Get<UIRect>()!.Size.X, 10)));
        }
    }

    /// <summary>
    /// Children: "60x20" keeps its size, "~2" wants a share of the remaining space, "abcd" is a text. The result is x, y from the
    /// upper left, width and height of each.
    /// </summary>
    [Theory]
    [InlineData("row", "60x20 40x30", "10,10,60,20 78,10,40,30")]
    [InlineData("row centre", "60x20 40x30", "96,40,60,20 164,35,40,30")]
    [InlineData("row stretch", "60x20 40x30", "10,10,60,80 78,10,40,80")]
    [InlineData("row", "60x20 ~1 ~3", "10,10,60,20 78,10,51,0 137,10,153,0")]
    [InlineData("row", "200x20 abcdefghij", "10,10,200,20 218,10,72,40")]
    [InlineData("column", "60x20 40x30", "10,10,60,20 10,38,40,30")]
    [InlineData("column stretch", "60x20 40x30", "10,10,280,20 10,38,280,30")]
    [InlineData("column", "abcdefghijabcdefghijabcdefghijx 40x20", "10,10,280,40 10,58,40,20")]
    [InlineData("grid", "1x1 1x1 1x1 1x1", "10,10,80,30 98,10,80,30 186,10,80,30 10,48,80,30")]
    [InlineData("grid 2", "1x1 1x1 1x1", "10,10,80,30 98,10,80,30 10,48,80,30")]
    public void Groups_place_their_children(string group, string children, string places)
    {
        using var panel = new Panel();
        var parent = panel.Add("group", 0, 0, 300, 100);
        foreach (string child in children.Split(' '))
        {
            var size = child.Contains('x') && char.IsDigit(child[0]) ? child.Split('x').Select(float.Parse).ToArray() : [0f, 0f];
            var made = panel.Add(child, 0, 0, size[0], size[1], parent);
            if (child[0] == '~')
                made.Add(new LayoutElement { FlexibleWidth = child[1] - '0' });
            else if (size[0] == 0)
                made.Add(new Words(child.Length));
        }
        var alignment = group.Contains("centre") ? new Vector2(0.5f) : new Vector2(0, 1);
        var padding = new LayoutPadding(10, 10, 10, 10);
        if (group.StartsWith("grid"))
        {
            parent.Add(new GridLayoutGroup
            {
                Padding = padding, CellSize = new(80, 30), Spacing = new(8), Columns = group.Contains('2') ? 2 : 0,
            });
        }
        else
        {
            LineLayoutGroup line = group.StartsWith("row") ? new HorizontalLayoutGroup() : new VerticalLayoutGroup();
            (line.Padding, line.Spacing, line.Alignment, line.Stretches) = (padding, 8, alignment, group.Contains("stretch"));
            parent.Add(line);
        }
        panel.Stage.RunFrame();
        Assert.Equal(places, string.Join(' ', parent.Children.Select(Place)));

        static string Place(SceneObject child)
        {
            var rect = child.Get<UIRect>()!;
            var corner = new Vector2(child.LocalPosition.X, child.LocalPosition.Y) + new Vector2(rect.Rect.X, rect.Rect.Top);
            return FormattableString.Invariant($"{corner.X:0.#},{100 - corner.Y:0.#},{rect.Size.X:0.#},{rect.Size.Y:0.#}");
        }
    }

    /// <summary>A layout group that counts how often it runs.</summary>
    sealed class Counted : VerticalLayoutGroup
    {
        public int Runs { get; private set; }

        protected override void MeasureWidth()
        {
            Runs++;
            base.MeasureWidth();
        }
    }

    [Fact]
    public void Only_what_has_changed_is_laid_out_and_nested_groups_fit_their_texts()
    {
        using var panel = new Panel();
        var list = panel.Add("list", 0, 0, 100, 0);
        list.Add<SizeFitter>();
        var group = list.Add<Counted>();
        var bubble = panel.Add("bubble", 0, 0, 100, 0, list);
        bubble.Add(new VerticalLayoutGroup { Padding = new LayoutPadding(0, 0, 5, 5) });
        var words = panel.Add("words", 0, 0, 100, 0, bubble).Add(new Words(25));
        var box = panel.Add("box", 0, 0, 100, 50, list);
        var rect = list.Get<UIRect>()!;
        panel.Stage.RunFrame();
        Assert.Equal(60 + 10 + 50, rect.Size.Y);
        panel.Stage.RunFrames(3);
        Assert.Equal(1, group.Runs);

        words.Letters = 35;
        words.Object.Get<UIRect>()!.NoteWantedSize();
        panel.Stage.RunFrames(2);
        Assert.Equal((2, 80 + 10 + 50), (group.Runs, rect.Size.Y));

        box.SetActive(false);
        rect.RebuildLayoutNow();
        Assert.Equal(80 + 10, rect.Size.Y);
        panel.Add("another", 0, 0, 100, 30, list);
        box.DestroyNow();
        panel.Stage.RunFrame();
        Assert.Equal(80 + 10 + 30, rect.Size.Y);
    }

    [Theory]
    [InlineData("""<column stretches="yes">""")]
    [InlineData("""<column alignment="0.5 1">""")]
    [InlineData("""<column><SizeFitter width="yes"/>""")]
    public void A_row_of_a_long_list_that_is_laid_out_alone_ends_as_if_all_were(string column)
    {
        using var stage = new Stage();
        string rows =
            string.Concat(Enumerable.Repeat("""<text text="Alone"/><row><image size="20 20"/><text text="Row"/></row>""", 50));
        var page = TemplateReader.Read($"""<page><node size="200 300">{column}{rows}</column></node></page>""")!.Clone();
        var texts = page.GetAllInChildren<Text>();
        var all = page.GetAllInChildren<UIRect>();
        stage.RunFrame();
        string[] words = ["Ahoy", "A line that is too long for one line of such a list", "Two\nlines", ""];
        for (int i = 0; i < 24; i++)
        {
            texts[i * 7 % 5].Value = words[i % words.Length];
            stage.RunFrame();
            var alone = all.ConvertAll(rect => (rect.Size, rect.AnchoredPosition));
            all[0].RebuildLayoutNow();
            Assert.Equal(all.ConvertAll(rect => (rect.Size, rect.AnchoredPosition)), alone);
        }
    }
}
