using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The kinds of ground. Each has a shader without the code of the others, which would cost time at every pixel.
/// </summary>
enum LandKind { Lawn, Shore, Sea }

/// <summary>The scene's shaders and their uniform locations. Their sources are in <c>Shaders/</c>.</summary>
sealed class SceneShaders : IDisposable
{
    public const int ShadowUnit = 0, ThingsUnit = 1, MapUnit = 2, NoiseUnit = 3, PictureUnit = 4;

    readonly Gpu gpu;
    readonly List<GpuShader> all = [];
    readonly GpuShader sheet, picture, sky;
    readonly int sheetHole, sheetTurned, skyBack;

    // The shaders that depend on the quality are compiled when it is first used.
    readonly LandShader?[] lands = new LandShader?[6];
    ThingShader? shadow, silhouette, fineThing, plainThing;
    ContactShader? contact;

    sealed class ThingShader(GpuShader shader)
    {
        readonly int firstAt = shader.Find("uFirst"), tintAt = shader.Find("uTint");
        Vector4 tint;

        public void Use(Gpu gpu, int first, Vector4 wantedTint)
        {
            gpu.Use(shader);
            shader.Set(firstAt, first);
            if (tint != wantedTint)
                shader.Set(tintAt, tint = wantedTint);
        }
    }

    sealed class ContactShader(GpuShader shader)
    {
        readonly int firstAt = shader.Find("uFirst"), middleAt = shader.Find("uMiddle"), extentsAt = shader.Find("uExtents");

        public void Use(Gpu gpu, int first, in Box bounds)
        {
            gpu.Use(shader);
            shader.Set(firstAt, first);
            shader.Set(middleAt, new Vector4(bounds.Center, 0));
            shader.Set(extentsAt, new Vector4(bounds.Extents, 0));
        }
    }

    sealed class LandShader(GpuShader shader)
    {
        readonly int rectAt = shader.Find("uMapRect"), offsetAt = shader.Find("uOffset");
        readonly int[] paintAt = [.. Enumerable.Range(0, 11).Select(i => shader.Find($"uPaint[{i}]"))];
        GroundPaint? paint;

        public void Use(Gpu gpu, Vector4 mapRect, Vector3 offset, GroundPaint wanted)
        {
            gpu.Use(shader);
            if (!ReferenceEquals(paint, wanted))
                SetPaint(wanted);
            shader.Set(rectAt, mapRect + new Vector4(offset.X, offset.Z, 0, 0));
            shader.Set(offsetAt, new Vector4(offset, 0));
        }

        void SetPaint(GroundPaint wanted)
        {
            paint = wanted;
            var colours = wanted.ToLinear();
            for (int i = 0; i < colours.Length; i++)
                shader.Set(paintAt[i], colours[i]);
        }
    }

    public SceneShaders(Gpu gpu)
    {
        this.gpu = gpu;
        sheet = Make("sheet", "sheet");
        picture = Make("sheet", "picture");
        sky = Make("sky", "sky");
        sheetHole = sheet.Find("uHole");
        sheetTurned = sheet.Find("uTurned");
        skyBack = sky.Find("uBack");
    }

    /// <summary>Whether to use the shaders without shadows, with lighting per vertex.</summary>
    bool IsPlain { get; set; }

    ThingShader Shadow => shadow ??= new(Make("thing", "shadow"));

    ThingShader Silhouette => silhouette ??= new(Make("silhouette", "silhouette"));

    ContactShader Contact => contact ??= new(Make("contact", "contact"));

    ThingShader Thing =>
        IsPlain ? plainThing ??= new(Make("thing", "thing", "PLAIN")) : fineThing ??= new(Make("thing", "thing"));

    LandShader Land(LandKind kind) => lands[(int)kind * 2 + (IsPlain ? 1 : 0)] ??=
        new(Make("land", "land", kind.ToString().ToUpperInvariant(), IsPlain ? "PLAIN" : "FINE"));

    /// <summary>Compiles all shaders of a quality, so that the first frame of a scene does not have to wait for them.</summary>
    public void Prepare(bool isPlain)
    {
        IsPlain = isPlain;
        _ = (Thing, Silhouette, isPlain ? null : Shadow, Land(LandKind.Lawn), Land(LandKind.Shore), Land(LandKind.Sea));
        _ = isPlain ? Contact : null;
    }

    public void UseShadow(int first) => Shadow.Use(gpu, first, default);

    public void UseSilhouette(int first) => Silhouette.Use(gpu, first, default);

    public void UseContact(int first, in Box bounds) => Contact.Use(gpu, first, bounds);

    public void UseThing(int first, Vector4 tint) => Thing.Use(gpu, first, tint);

    /// <summary>Selects the shader for sheets without a hole that show a part of a texture: clouds, sprites, particles.</summary>
    public void UsePicture() => gpu.Use(picture);

    /// <summary>Selects the shader for all other sheets.</summary>
    /// <param name="hole">A point, and as the last part a distance within which nothing is shown.</param>
    /// <param name="startsBelow">Whether the texture's first row is its lowest.</param>
    public void UseSheet(Vector4 hole, bool startsBelow)
    {
        gpu.Use(sheet);
        sheet.Set(sheetHole, hole);
        sheet.Set(sheetTurned, startsBelow ? 1 : 0);
    }

    public void UseLand(LandKind kind, Vector4 mapRect, Vector3 offset, GroundPaint paint) =>
        Land(kind).Use(gpu, mapRect, offset, paint);

    public void UseSky(in Matrix4x4 back)
    {
        gpu.Use(sky);
        sky.Set(skyBack, back);
    }

    GpuShader Make(string vertex, string fragment, params string[] switches)
    {
        string light = string.Concat(switches.Select(name => $"#define {name}\n")) + Read("light.glsl") + "#line 1\n";
        var made = gpu.MakeShader(fragment, light + Read(vertex + ".vert"), light + Read(fragment + ".frag"));
        all.Add(made);
        gpu.Use(made);
        SetUnit("uShadow", ShadowUnit);
        SetUnit("uThings", ThingsUnit);
        SetUnit("uMap", MapUnit);
        SetUnit("uNoise", NoiseUnit);
        SetUnit("uPicture", PictureUnit);
        return made;

        void SetUnit(string name, int unit)
        {
            int place = made.Find(name);
            if (place >= 0)
                made.Set(place, unit);
        }
    }

    static string Read(string file)
    {
        using var stream = typeof(SceneShaders).Assembly.GetManifestResourceStream("Shaders/" + file)
            ?? throw new InvalidOperationException($"The shader {file} is missing from the program.");
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd();
    }

    public void Dispose()
    {
        foreach (var shader in all)
            shader.Dispose();
    }
}
