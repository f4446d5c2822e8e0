using System.IO.Compression;
using System.Numerics;

namespace Orvo.Runtime.Tests;

/// <summary>A component with every kind of setting.</summary>
public sealed class Lantern : Component
{
    public enum Wick { Short, Long }

    public sealed class Ray
    {
        [Setting] public string name = "";
        [Setting] public Colour colour;
        [Setting] public SceneObject? target;
        [Setting] public List<Ray> rays = [];
    }

    [Setting] public float mPower;
    [Setting] public int _count;
    [Setting] public bool isLit;
    [Setting] public Wick wick;
    [Setting] public Vector2 size;
    [Setting] public Vector3 place;
    [Setting] public float? limit;
    [Setting] public Colour colour;
    [Setting] public Curve curve = Curve.Linear;
    [Setting] public string label = "";
    [Setting] public string[] words = [];
    [Setting] public List<Vector2> points = [];
    [Setting] public SceneObject? holder;
    [Setting] public List<BoxCollider> boxes = [];
    [Setting] public TextAsset? manual;
    [Setting] public List<Ray> rays = [];
    [Setting] public List<float> steps = [];
    public int woken;

    protected override void OnWake() => woken++;
}

/// <summary>A page's class as the game defines them.</summary>
public sealed class LanternPage : Component
{
    public sealed class Group
    {
        [Wired] public SceneObject body = null!;
        [Wired] public SceneObject[] rewards = [];
    }

    [Wired] public Lantern _lantern = null!;
    [Wired("bt_close")] public BoxCollider close = null!;
    [Wired] public Group _group = null!;
    [Wired] public List<BoxCollider> _tabs = [];
    [Wired] public LanternRow _row = null!;
    [Wired("_row.label")] public SceneObject inner = null!;
    [Wired] public SceneObject? _extra;
    [Setting] public int kind;
    public readonly List<Action> Listeners = [];
}

public sealed class LanternRow : Component
{
    [Wired] public SceneObject label = null!;
}

public sealed class LanternButton : Button
{
    [Setting] public int power;
}

public class TemplateTests
{
    const string Whole = """
        <page name="ui_lantern" class="LanternPage" kind="3" size="-20 -10">
          <node name="stand" x="1" y="2" z="3" heading="90" scale="2" layer="Map">
            <Lantern name="_lantern" power="1.5" count="-4" isLit="yes" wick="long" size="2" place="1,2 3"
              limit="7" colour="#FF000080"
                curve="0,0 1,2" label="two words" words="a b" points="1,2 3,4" holder="_row.label" boxes="_tabs bt_close">
              <rays name="first" colour="coral" target="_group.body">
                <rays name="second"/>
              </rays>
              <rays name="third"/>
              <steps value="0.5"/>
              <steps value="1"/>
            </Lantern>
          </node>
          <node name="bt_close" anchor="top right" at="-5 -6" size="20 30"><BoxCollider/></node>
          <node name="_group.body"><node name="_group.rewards[0]"/><node name="_group.rewards[1]"/></node>
          <node name="_tabs[0]"><BoxCollider/></node>
          <node name="_tabs[1]"><BoxCollider isTrigger="true"/></node>
          <item name="_row" class="LanternRow"><node name="label"/></item>
        </page>
        """;

    static SceneObject Read(string text, out List<string> faults)
    {
        Stage.Current.Parts.Get<Layers>().Names = ["Default", "Map"];
        var assets = Assets.Current;
        var found = faults = [];
        assets.Fault = found.Add;
        assets.FindColour = name => name == "coral" ? Colour.Black : null;
        assets.AddTypes(typeof(TemplateTests).Assembly, "Orvo.Runtime.Tests");
        return TemplateReader.Read(text)!;
    }

    [Fact]
    public void A_template_sets_all_that_its_grammar_can_say()
    {
        using var stage = new Stage();
        var template = Read(Whole, out var faults);
        Assert.Empty(faults);
        var page = template.Get<LanternPage>()!;
        var lantern = page._lantern;
        Assert.Equal((1.5f, -4, true, Lantern.Wick.Long), (lantern.mPower, lantern._count, lantern.isLit, lantern.wick));
        Assert.Equal((new Vector2(2), new Vector3(1, 2, 3), 7f), (lantern.size, lantern.place, lantern.limit));
        Assert.Equal("#FF000080", lantern.colour.ToString());
        Assert.Equal(2, lantern.curve.At(1));
        Assert.Equal(("two words", "b"), (lantern.label, lantern.words[1]));
        Assert.Equal([new(1, 2), new(3, 4)], lantern.points);
        Assert.Equal(["first", "third"], lantern.rays.Select(ray => ray.name));
        Assert.Equal(("second", Colour.Black), (lantern.rays[0].rays[0].name, lantern.rays[0].colour));
        Assert.Same(page._group.body, lantern.rays[0].target);
        Assert.Equal([0.5f, 1], lantern.steps);
        Assert.Equal([.. page._tabs, page.close], lantern.boxes);
        Assert.Equal((2, 2, 3), (page._group.rewards.Length, page._tabs.Count, page.kind));
        Assert.Same(page._row.label, page.inner);
        Assert.Same(page.inner, lantern.holder);
        Assert.Null(page._extra);
        Assert.Equal((false, Layers.UI, 1), (page._row.Object.Active, page.inner.Layer, lantern.Object.Layer));
        Assert.Equal(new(1, 2, 3), lantern.Object.LocalPosition);
        Assert.Equal(0, lantern.woken);
    }

    [Fact]
    public void A_copy_refers_to_itself_and_keeps_nothing_else_of_an_initialised_tree()
    {
        using var stage = new Stage();
        var first = Read(Whole, out _).Clone();
        var page = first.Get<LanternPage>()!;
        page.Listeners.Add(() => { });
        page.close = page._tabs[1];
        page._lantern.colour = Colour.White;
        page._lantern.rays[0].name = "changed";

        var copy = first.Clone();
        var twin = copy.Get<LanternPage>()!;
        Assert.Empty(twin.Listeners);
        Assert.Same(twin._tabs[1], twin.close);
        Assert.Same(copy, twin._lantern.Object.Parent);
        Assert.Same(twin._group.body, twin._lantern.rays[0].target);
        Assert.Same(twin._group.rewards[1], copy.Get<Scope>()!.Find<SceneObject>("_group.rewards[1]"));
        Assert.Equal((Colour.White, "changed"), (twin._lantern.colour, twin._lantern.rays[0].name));
        page._lantern.rays[0].name = "later";
        Assert.Equal("changed", twin._lantern.rays[0].name);
        Assert.Equal((1, 1), (page._lantern.woken, twin._lantern.woken));
    }

    [Fact]
    public void Motions_and_keys_are_components_in_short_and_motions_call_what_is_there()
    {
        using var stage = new Stage();
        Assets.Current.AddAttribute<BoxCollider>("label", "Lantern", "label");
        Assets.Current.AddElement("box", static (reader, element, parent) =>
        {
            var made = reader.Make(element, parent);
            reader.Make("inner", made).Add<BoxCollider>();
            return made;
        });
        Assets.Current.IsStrict = true;
        BuildIn("motions/popup.xml", "<motion><state name='open'><call method='Light'/></state></motion>");
        var page = Read("""
            <page motion="popup"><box label="COMMON_OK" isTrigger="yes"/></page>
            """, out var faults);
        var inner = page.Find("box/inner")!;
        Assert.Equal(("COMMON_OK", true), (inner.Get<Lantern>()!.label, inner.Get<BoxCollider>()!.IsTrigger));
        Assert.Equal("template.xml:1: popup calls Light, which nothing here takes", Assert.Single(faults));
    }

    static void BuildIn(string name, string text)
    {
        var zip = new MemoryStream();
        using (var archive = new ZipArchive(zip, ZipArchiveMode.Create, leaveOpen: true))
        {
            using var entry = new StreamWriter(archive.CreateEntry(name).Open());
            entry.Write(text);
        }
        Assets.Current.BuiltIn = AssetPackage.Open(zip.ToArray());
    }

    [Fact]
    public void What_is_used_is_told_of_its_parts_and_lends_them_names()
    {
        using var stage = new Stage();
        BuildIn("frame.xml",
            "<template><node name='title'><Lantern label='plain'/></node><node name='close'/><node name='content'/></template>");
        var page = Read("""
            <page class="LanternRow">
              <use template="frame" title.label="Home" title.name="label" close.active="no" close.x="3">
                <part name="inner" class="LanternRow"><node name="label"/></part>
              </use>
            </page>
            """, out var faults).Clone();
        Assert.Empty(faults);
        var title = page.Get<LanternRow>()!.label;
        var inner = page.Find("frame/content/inner")!;
        Assert.Equal(("label", "Home"), (title.Name, title.Get<Lantern>()!.label));
        Assert.Equal((false, 3), (page.Find("frame/close")!.Active, page.Find("frame/close")!.LocalPosition.X));
        Assert.True(inner.Active && inner.Get<LanternRow>()!.label.Parent == inner);
    }

    [Fact]
    public void Code_binds_a_class_to_the_scope_it_is_added_to()
    {
        using var stage = new Stage();
        var copy = Read("""
            <template><item name="row"><node name="label"/></item></template>
            """, out var faults).Clone();
        Assert.Equal("label", copy.Find("row")!.Add<LanternRow>().label.Name);
        Assert.Empty(faults);
        Assert.Null(copy.Add<LanternRow>().label);
        Assert.Equal("template.xml:1: LanternRow needs \"label\", which is not there", Assert.Single(faults));
    }

    [Theory]
    [InlineData("<page><nodes/></page>", "unknown element <nodes>")]
    [InlineData("<page><Lamp/></page>", "unknown component Lamp")]
    [InlineData("<page class='Lamp'/>", "unknown component Lamp")]
    [InlineData("<page><Lantern glow='1'/></page>", "Lantern has no \"glow\"")]
    [InlineData("<page><node glow='1'/></page>", "<node> has no \"glow\"")]
    [InlineData("<page><Lantern><glows/></Lantern></page>", "Lantern has no \"glows\"")]
    [InlineData("<page><Lantern power='much'/></page>", "power=\"much\" is no number")]
    [InlineData("<page><Lantern wick='none'/></page>", "wick=\"none\" is no Wick (Short, Long)")]
    [InlineData("<page><Lantern colour='mud'/></page>", "colour=\"mud\" is no colour")]
    [InlineData("<page><Lantern points='1,2 3,x'/></page>", "points=\"1,2 3,x\" is no list of pair of numbers")]
    [InlineData("<page><Lantern holder='bulb'/></page>", "holder=\"bulb\": there is no such SceneObject")]
    [InlineData("<page><Lantern manual='guide'/></page>", "manual=\"guide\": there is no such TextAsset")]
    [InlineData("<page><node x='left'/></page>", "x=\"left\" is no number")]
    [InlineData("<page><node anchor='here'/></page>", "anchor=\"here\" is no place in a rectangle")]
    [InlineData("<page><node name='a'/><node name='a'/></page>", "the name \"a\" is used twice")]
    [InlineData("<page class='LanternRow'/>", "LanternRow needs \"label\", which is not there")]
    [InlineData("<page attach='LanternRow'/>", "LanternRow needs \"label\", which is not there")]
    [InlineData("<page><node name='box'><LanternRow/></node></page>", "LanternRow on \"box\" needs \"label\"")]
    [InlineData("<page><use template='Lamp'/></page>", "there is no template \"Lamp\"")]
    [InlineData("<page><node wick.length='2'/></page>", "<node> has no \"wick\"")]
    [InlineData("<page>text</page>", "text \"text\" outside of an attribute")]
    [InlineData("<panel/>", "<panel> is no page, template or item")]
    [InlineData("<Lamps/>", "there is no data type Lamps")]
    [InlineData("<page><node></page>",
        "The 'node' start tag on line 2 position 8 does not match the end tag of 'page'. Line 2, position 15.")]
    public void A_fault_is_told_with_its_place_and_the_rest_is_built(string text, string fault)
    {
        using var stage = new Stage();
        Assets.Current.IsStrict = true;
        Read("<!-- first line -->\n" + text, out var faults);
        Assert.Equal("template.xml:2: " + fault, Assert.Single(faults));
    }

    [Theory]
    [InlineData("""<button name="b" class="LanternButton" power="3" isInteractable="no"/>""", 3)]
    [InlineData("""<button name="b" isInteractable="no"><LanternButton power="3"/></button>""", 3)]
    [InlineData("""<area name="b" attach="LanternButton" isInteractable="no"/>""", 0)]
    [InlineData("""<button name="b" isInteractable="no"/>""", 0)]
    public void A_class_on_a_control_is_that_control_whether_it_is_named_or_added(string control, int power)
    {
        using var stage = new Stage();
        var made = Read($"<page>{control}</page>", out var faults).Clone().Find("b")!;
        var button = made.Add<LanternButton>();
        Assert.Empty(faults);
        Assert.Same(button, Assert.Single(made.Components.OfType<Selectable>()));
        Assert.Equal((power, false), (button.power, button.IsInteractable));
    }

    [Fact]
    public void A_class_that_code_adds_finds_its_elements_above_it_or_is_a_fault()
    {
        using var stage = new Stage();
        var page = Read("""<page><node name="row"/><node name="label"/></page>""", out var faults).Clone();
        Assert.Same(page.Find("label"), page.Find("row")!.Add<LanternRow>().label);
        Assert.Empty(faults);
        new SceneObject("alone").Add<LanternRow>();
        Assert.Contains("needs \"label\"", Assert.Single(faults));
    }

    [Fact]
    public void Elements_without_end_are_a_fault_and_no_crash()
    {
        List<string> faults = [];
        Assert.Null(Element.Read(new StringReader(string.Concat(Enumerable.Repeat("<node>", 100_000))), "deep.xml", faults.Add));
        Assert.Contains("deep", Assert.Single(faults));
    }
}
