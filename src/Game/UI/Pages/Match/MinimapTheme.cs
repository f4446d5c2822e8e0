using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Colours the map of a stage like the island in its battle: sand, snow, ash or blossom.</summary>
public sealed class MinimapTheme : Component
{
    /// <summary>The green value of the tiles of open land, where they are neither shaded nor at their edge.</summary>
    const float TileGreen = 199;

    public sealed class Look
    {
        /// <summary>The <see cref="ThemeData.obstacleAsset"/> to which these colours belong.</summary>
        [Setting] public string name = "";

        [Setting] public Colour woods, crowns, land;
    }

    [Setting] Image woods = null!, crowns = null!;
    [Setting] List<Look> looks = [];

    /// <summary>Colours the map.</summary>
    /// <param name="theme">The theme; null for a town, whose map is already green.</param>
    /// <param name="land">The open land as it was drawn from its tiles; it is repainted.</param>
    public void Show(ThemeData? theme, Pixels land)
    {
        Object.SetActive(theme is not null);
        if (theme is null)
            return;
        var look = looks.Find(known => known.name == theme.obstacleAsset) ?? looks[0];
        (woods.Colour, crowns.Colour) = (look.woods, look.crowns);
        var paint = new Vector3(look.land.R, look.land.G, look.land.B) * (255 / TileGreen);
        for (var pixel = land.Bytes.AsSpan(); !pixel.IsEmpty; pixel = pixel[4..])
        {
            if (pixel[3] == 0)
                continue;
            var shaded = paint * MathF.Min(pixel[1], TileGreen);
            (pixel[0], pixel[1], pixel[2]) = ((byte)shaded.X, (byte)shaded.Y, (byte)shaded.Z);
        }
    }
}
