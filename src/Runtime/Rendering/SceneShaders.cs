using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The shaders of the scene and the places of what they are given. Their texts lie in <c>Shaders/</c>.</summary>
sealed class SceneShaders : IDisposable
{
    public const int ShadowUnit = 0, ThingsUnit = 1, MapUnit = 2, NoiseUnit = 3, PictureUnit = 4;

    readonly Gpu gpu;
    readonly GpuShader thing, shadow, sheet, land, sky;
    readonly int thingFirst, thingTint, shadowFirst, sheetHole, sheetTexture, landRect, landOffset, skyBack;
    readonly int[] landPaint = new int[11];
    GroundPaint? paint;
    Vector4 tint;

    public SceneShaders(Gpu gpu)
    {
        this.gpu = gpu;
        thing = Make("thing", "thing");
        shadow = Make("thing", "shadow");
        sheet = Make("sheet", "sheet");
        land = Make("land", "land");
        sky = Make("sky", "sky");
        thingFirst = thing.Find("uFirst");
        thingTint = thing.Find("uTint");
        shadowFirst = shadow.Find("uFirst");
        sheetHole = sheet.Find("uHole");
        sheetTexture = sheet.Find("uTexture");
        landRect = land.Find("uMapRect");
        landOffset = land.Find("uOffset");
        for (int i = 0; i < landPaint.Length; i++)
            landPaint[i] = land.Find($"uPaint[{i}]");
        skyBack = sky.Find("uBack");
    }

    public void UseShadow(int first)
    {
        gpu.Use(shadow);
        shadow.Set(shadowFirst, first);
    }

    public void UseThing(int first, Vector4 wantedTint)
    {
        gpu.Use(thing);
        thing.Set(thingFirst, first);
        if (tint == wantedTint)
            return;
        tint = wantedTint;
        thing.Set(thingTint, tint);
    }

    /// <param name="hole">Nothing is shown nearer to this place than its last part.</param>
    /// <param name="startsBelow">Whether the texture's first row is its lowest.</param>
    /// <param name="isPremultiplied">Whether its colours are multiplied by their alpha.</param>
    public void UseSheet(Vector4 hole, bool startsBelow, bool isPremultiplied)
    {
        gpu.Use(sheet);
        sheet.Set(sheetHole, hole);
        sheet.Set(sheetTexture, new Vector4(startsBelow ? 1 : 0, isPremultiplied ? 1 : 0, 0, 0));
    }

    public void UseLand(Vector4 mapRect, Vector3 offset, GroundPaint wanted)
    {
        gpu.Use(land);
        for (int i = 0; i < landPaint.Length && paint != wanted; i++)
            land.Set(landPaint[i], wanted.Linear[i]);
        paint = wanted;
        land.Set(landRect, mapRect + new Vector4(offset.X, offset.Z, 0, 0));
        land.Set(landOffset, new Vector4(offset, 0));
    }

    public void UseSky(in Matrix4x4 back)
    {
        gpu.Use(sky);
        sky.Set(skyBack, back);
    }

    GpuShader Make(string vertex, string fragment)
    {
        string light = Read("light.glsl") + "#line 1\n";
        var made = gpu.MakeShader(fragment, light + Read(vertex + ".vert"), light + Read(fragment + ".frag"));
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
        foreach (var shader in new[] { thing, shadow, sheet, land, sky })
            shader.Dispose();
    }
}
