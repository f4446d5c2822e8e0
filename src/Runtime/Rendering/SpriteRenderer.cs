using System.Numerics;

namespace Orvo.Runtime;

/// <summary>How a picture stands in the scene.</summary>
public enum SpriteFacing
{
    /// <summary>In its object's x-y plane.</summary>
    Plane,

    /// <summary>Flat on the ground, its upper edge ahead of its object.</summary>
    Ground,

    Camera,
}

/// <summary>A picture in the scene: one unit wide, times its object's scale. Without a sprite it is a plain square.</summary>
public sealed class SpriteRenderer : Renderer
{
    [Setting] Sprite? sprite;
    [Setting] Colour colour = Colour.White;
    [Setting] SpriteFacing facing;

    public Colour Colour { get => colour; set => colour = value; }

    Vector2 Half => new Vector2(1, sprite is null ? 1 : sprite.Size.Y / sprite.Size.X) / 2;

    private protected override Vector4 Sphere => new(Object.Position, Half.Length() * ParticleSystem.ScaleOf(Object));

    private protected override void Draw(SheetPen pen)
    {
        ref readonly var m = ref Object.LocalToWorld;
        var scale = new Vector2(new Vector3(m.M11, m.M12, m.M13).Length(), new Vector3(m.M21, m.M22, m.M23).Length());
        var (right, up) = facing switch
        {
            SpriteFacing.Camera => (pen.Right * scale.X, pen.Up * scale.Y),
            SpriteFacing.Ground => (new Vector3(m.M11, m.M12, m.M13), new Vector3(m.M31, m.M32, m.M33)),
            _ => (new Vector3(m.M11, m.M12, m.M13), new Vector3(m.M21, m.M22, m.M23)),
        };
        (right, up) = (right * Half.X, up * Half.Y);
        var place = facing == SpriteFacing.Ground ? pen.Lift(Object.Position) : Object.Position;
        var picture = sprite?.Pictures[^1];
        var part = picture?.Whole ?? new Rect(0, 0, 1, 1);
        var tint = colour * SharedMaterial.Tint;
        pen.AddQuads(SharedMaterial, picture?.Texture, 1).WriteQuad(place, right, up, tint.Packed, part);
    }
}
