using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The orientation of an image in the scene.</summary>
public enum SpriteFacing
{
    /// <summary>In the x-y plane of its object.</summary>
    Plane,

    /// <summary>Flat on the ground, with the upper edge in front of its object.</summary>
    Ground,

    Camera,
}

/// <summary>
/// Draws an image in the scene. It is one unit wide, multiplied by its object's scale. Without a sprite it is a plain square.
/// </summary>
public sealed class SpriteRenderer : Renderer
{
    [Setting] Sprite? sprite;
    [Setting] Colour colour = Colour.White;
    [Setting] SpriteFacing facing;

    public Colour Colour { get => colour; set => colour = value; }

    /// <summary>The vectors from the image's middle to its right and its upper edge, if it does not face the camera.</summary>
    (Vector3 Right, Vector3 Up) Halves
    {
        get
        {
            ref readonly var m = ref Object.LocalToWorld;
            var up = facing == SpriteFacing.Ground ? new Vector3(m.M31, m.M32, m.M33) : new Vector3(m.M21, m.M22, m.M23);
            return (new Vector3(m.M11, m.M12, m.M13) / 2, up / 2 * (sprite is null ? 1 : sprite.Size.Y / sprite.Size.X));
        }
    }

    private protected override Vector4 Sphere => new(Object.Position, Halves.Right.Length() + Halves.Up.Length());

    private protected override void Draw(SheetPen pen)
    {
        var (right, up) = Halves;
        if (facing == SpriteFacing.Camera)
            (right, up) = (pen.Right * right.Length(), pen.Up * up.Length());
        var place = facing == SpriteFacing.Ground ? pen.Lift(Object.Position) : Object.Position;
        var picture = sprite?.Pictures[^1];
        var part = picture?.Whole ?? new Rect(0, 0, 1, 1);
        var tint = colour * SharedMaterial.Tint;
        pen.AddQuads(SharedMaterial, picture?.Texture, 1).WriteQuad(place, right, up, tint.Packed, part);
    }
}
