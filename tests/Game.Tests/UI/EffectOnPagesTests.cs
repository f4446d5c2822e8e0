using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class EffectOnPagesTests : IDisposable
{
    readonly TestCanvas canvas = new();

    public void Dispose() => canvas.Dispose();

    /// <summary>The vertices of two letters of 10 x 10, one above the other, which show a tenth of the atlas each way.</summary>
    static UIVertex[] Letters(byte alpha = 255) =>
    [
        .. from y in new[] { 0, 10 }
           from corner in new Vector2[] { new(0, 0), new(0, 1), new(1, 1), new(1, 1), new(1, 0), new(0, 0) }
           select new UIVertex
           {
               Position = new Vector3(corner * 10 + new Vector2(0, y), 0), Uv0 = corner / 10, Colour = new(255, 255, 255, alpha),
           },
    ];

    [Theory]
    [InlineData("UIGradientColor colorTop='#FF0000' colorBottom='#0000FF'", "#0000FFFF #800080FF")]
    [InlineData("UIGradientColor colorTop='#FF0000' colorBottom='#0000FF' splitTextGradient='yes'", "#0000FFFF #FF0000FF")]
    [InlineData("UIGradientColor colorTop='#FF0000' colorBottom='#0000FF' gradientOffsetVertical='0.5'", "#800080FF #FF0000FF")]
    [InlineData("UIGradientAlpha", "#FFFFFFFF #FFFFFFFF")]
    [InlineData("UIGradientAlpha alphaTop='0.5' splitTextGradient='yes'", "#FFFFFFFF #FFFFFF7F")]
    [InlineData("UIBlendColor blendMode='Additive' color='#80808000'", "#FFFFFFFF #FFFFFFFF")]
    [InlineData("UIBlendColor blendMode='Subtractive' color='#FF0080FF'", "#00FF7FFF #00FF7FFF")]
    [InlineData("UIBlendColor blendMode='Override' color='#FF000000'", "#FF0000FF #FF0000FF")]
    public void Colours_reach_the_bottom_and_the_top_of_the_first_letter(string effect, string colours)
    {
        var letters = Letters();
        canvas.Show($"<text name='words'><{effect}/></text>").Find<UIVertexEffect>("words")!.Modify(letters);
        Assert.Equal(colours, $"{(Colour)letters[0].Colour} {(Colour)letters[1].Colour}");
    }

    [Fact]
    public void A_glow_grows_each_letter_without_stretching_it()
    {
        var letters = Letters();
        canvas.Show("<text name='words'><TextFastGlow size='5' color='#FF0000'/></text>")
            .Find<TextFastGlow>("words")!.Modify(letters);
        Assert.Equal((new Vector3(-5, -5, 1), new Vector3(15, 15, 1)), (letters[0].Position, letters[2].Position));
        Assert.Equal(0, Vector2.Distance(letters[2].Uv0, new(0.15f)) + Vector2.Distance(letters[2].Uv1, new(0.05f)), 1e-5f);
        Assert.All(letters, corner =>
            Assert.Equal((new Vector4(0, 0, 0.1f, 0.1f), Vector3.UnitX), (corner.Tangent, corner.Normal)));
    }

    [Theory]
    [InlineData("Billboard", 0, 0, "0,-5 0,15 10,15 10,-5")]
    [InlineData("StreachedBillboard", 0, 10, "0,-10 0,20 10,20 10,-10")]
    [InlineData("StreachedBillboard", -10, 0, "20,0 -10,0 -10,10 20,10")]
    public void A_particle_becomes_a_quad(string mode, float speedX, float speedY, string corners)
    {
        var drawn = canvas.Show($"<node name='sparks'><ParticleSystem/><UIParticle renderMode='{mode}'/></node>")
            .Find<UIParticle>("sparks")!;
        var quad = new UIVertex[4];
        drawn.DrawParticleBillboard(
            new Particle
            {
                Position = new(5, 5, 0), StartSize = new(10, 20, 1), Velocity = new(speedX, speedY, 0), StartLifetime = 1,
                RemainingLifetime = 1,
            },
            quad);
        Assert.Equal(
            corners, string.Join(" ", quad.Select(at => $"{Math.RoundToInt(at.Position.X)},{Math.RoundToInt(at.Position.Y)}")));
    }
}
