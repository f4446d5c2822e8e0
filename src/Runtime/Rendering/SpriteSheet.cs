using System.Globalization;
using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Many sprites in a few pictures: a list that a person can read, and PNG files beside it. A line of the list names a picture
/// with its size, or one place in the last named picture:
/// <code>
/// picture icons-1.png 512 512
/// name x y width height scale [left bottom right top]
/// </code>
/// x and y count from the upper left, scale is pixels a unit, and the last four are the border in units. A sprite has as many
/// lines as it has sizes.
/// </summary>
public static class SpriteSheet
{
    public const string Ending = ".sheet";

    /// <summary>Loads the sprites of a list in a package.</summary>
    public static IEnumerable<KeyValuePair<string, Sprite>> Load(AssetFile file) =>
        Read(TextAsset.Decode(file.Read()), name => file.Package.FindFile(name, Path.GetExtension(name))
            ?? throw new InvalidDataException($"there is no picture {name}"));

    /// <summary>Reads the sprites of a list.</summary>
    /// <param name="list">The text of the list.</param>
    /// <param name="find">Finds the file of an image. It is read when one of its sprites is first drawn.</param>
    static Dictionary<string, Sprite> Read(string list, Func<string, AssetFile> find)
    {
        var sprites = new Dictionary<string, Sprite>();
        Texture? texture = null;
        int number = 0;
        foreach (var line in list.AsSpan().EnumerateLines())
        {
            number++;
            var words = line.ToString().Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0 || words[0][0] == '#')
                continue;
            bool isPicture = words[0] == "picture";
            var numbers = Values.Numbers(string.Join(' ', words[(isPicture ? 2 : 1)..]));
            if (isPicture && numbers is [> 0 and var width, > 0 and var height])
                texture = new FileTexture((int)width, (int)height, find(words[1]));
            else if (!isPicture && texture is not null && numbers is [_, _, > 0, > 0, > 0, ..] && numbers.Length is 5 or 9)
                Add(sprites, texture, words[0], numbers);
            else
                throw new InvalidDataException($"line {number}: \"{line}\" is not understood");
        }
        return sprites;
    }

    static void Add(Dictionary<string, Sprite> sprites, Texture texture, string name, float[] numbers)
    {
        float scale = numbers[4];
        if (!sprites.TryGetValue(name, out var sprite))
        {
            var border = numbers.Length == 9 ? new Border(numbers[5], numbers[6], numbers[7], numbers[8]) : default;
            sprites[name] = sprite = new Sprite(name, new Vector2(numbers[2], numbers[3]) / scale, border);
        }
        sprite.Add(new SpritePicture(texture, (int)numbers[0], (int)numbers[1], (int)numbers[2], (int)numbers[3], scale));
    }
}

/// <summary>
/// The texture of a sheet. Its file is read when it is first drawn, and then only the device keeps it. A broken file is replaced
/// by a conspicuous pattern.
/// </summary>
sealed class FileTexture(int width, int height, AssetFile file) : Texture
{
    GpuTexture? texture;
    Gpu? device;
    OutsideResult<Pixels>? prepared;

    public override int Width => width;
    public override int Height => height;

    public override GpuTexture OnGpu(Gpu gpu)
    {
        if (texture is not null && device == gpu)
            return texture;
        device = gpu;
        var pixels = Guarded(() => prepared?.Result ?? ReadPremultiplied());
        prepared = null;
        texture = gpu.MakeTexture(pixels.Width, pixels.Height, PixelKind.Rgba8, TextureUse.Smooth);
        texture.Write(pixels.Bytes);
        return texture;
    }

    public override void Prepare()
    {
        if (texture is null && Stage.Current.HasPicture)
            prepared ??= Stage.Current.Parts.Get<OutsideWork>().Run(ReadPremultiplied);
    }

    public override Pixels ReadPixels() => Guarded(() => Png.Read(file.Read()));

    Pixels ReadPremultiplied()
    {
        var pixels = Png.Read(file.Read());
        pixels.Premultiply();
        return pixels;
    }

    Pixels Guarded(Func<Pixels> read)
    {
        try
        {
            return read();
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or ObjectDisposedException)
        {
            Assets.Current.Fault($"{file.FullPath}: {exception.Message}");
            return MakeMissing();
        }
    }

    static Pixels MakeMissing()
    {
        var pattern = new PixelTexture(8, 8);
        for (int i = 0; i < 64; i++)
            pattern[i % 8, i / 8] = (i % 2 == 0) == (i / 8 % 2 == 0) ? new Colour(1, 0, 0.8f) : Colour.Black;
        return pattern.Pixels;
    }
}
