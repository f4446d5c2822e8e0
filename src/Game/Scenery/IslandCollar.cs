using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The high ground between the grid's square and the beach: one strip that follows the cliff.</summary>
sealed class IslandCollar
{
    const int Steps = 200;
    const float Inner = 27.5f, Bevel = 0.14f, Shoulder = 0.58f, Foot = -0.1f, Flare = 0.22f;

    readonly Vector2[] outward = new Vector2[Steps + 1];
    readonly Vector2[] square = new Vector2[Steps + 1];
    readonly Vector2[] rim = new Vector2[Steps + 1];

    public IslandCollar(IslandShape shape)
    {
        var middle = new Vector2(IslandShape.Middle);
        for (int i = 0; i <= Steps; i++)
        {
            var (sin, cos) = MathF.SinCos(i % Steps * MathF.Tau / Steps);
            outward[i] = new Vector2(sin, cos);
            float inner = Inner / MathF.Max(MathF.Abs(sin), MathF.Abs(cos)), outer = inner + 0.3f;
            while (outer < 60 && shape.CliffAt(middle + outward[i] * outer) > 0)
                outer += 0.1f;
            square[i] = middle + outward[i] * inner;
            rim[i] = middle + outward[i] * outer;
        }
    }

    public Mesh MakeMesh(GroundPaint paint)
    {
        var solid = new Solid();
        Vector3 grass = Parts(paint.Meadow), cliff = Parts(paint.Cliff);
        for (int i = 0; i < Steps; i++)
        {
            int j = i + 1;
            var away = new Vector3(outward[i].X, 0, outward[i].Y);
            Vector2 a = rim[i] - outward[i] * Bevel, b = rim[j] - outward[j] * Bevel;
            const float top = IslandShape.HighGround;
            solid.Skin = new Skin(grass);
            solid.AddFace(Vector3.UnitY, 1, Up(square[i], top), Up(square[j], top), Up(b, top), Up(a, top));
            solid.AddFace(away + Vector3.UnitY, 1.12f, Up(a, top), Up(b, top), Up(rim[j], Shoulder), Up(rim[i], Shoulder));
            solid.Skin = new Skin(cliff * (1 + 0.05f * MathF.Sin(i * 2.4f)));
            solid.AddFace(
                away, 1, Up(rim[i], Shoulder), Up(rim[j], Shoulder),
                Up(rim[j] + outward[j] * Flare, Foot), Up(rim[i] + outward[i] * Flare, Foot));
        }
        return solid.Bake();

        static Vector3 Up(Vector2 place, float y) => new(place.X, y, place.Y);

        static Vector3 Parts(Colour colour) => new(colour.R, colour.G, colour.B);
    }

    /// <summary>Plants trees on the strip, where it is wide enough.</summary>
    public void Plant(Action<Sapling> put)
    {
        for (int i = 0; i < Steps; i++)
        {
            var chance = IslandWoods.ChanceOf(square[i]);
            if ((rim[i] - square[i]).Length() <= 1.4f || chance.Unit() > 0.8f)
                continue;
            var place = Vector2.Lerp(square[i], rim[i], chance.Range(0.25f, 0.7f));
            if ((rim[i] - place).Length() > 0.7f && IslandWoods.Tree(place, chance) is { } tree)
                put(tree);
        }
    }
}
