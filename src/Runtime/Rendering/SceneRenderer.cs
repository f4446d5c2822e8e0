using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>The quality of the scene's picture.</summary>
public enum Quality
{
    /// <summary>Half the width and height, lighting per vertex, contact shadows and no antialiasing.</summary>
    Plain,

    /// <summary>Like <see cref="Plain"/> at full size: the best that a software renderer can do.</summary>
    Sharp,

    /// <summary>Lighting per pixel, with the sun's shadows and antialiasing: for a graphics card.</summary>
    Full,
}

/// <summary>
/// Draws what the cameras of a stage see. A scene that is halved or antialiased has a target of its own and is copied from there
/// to the window, so that the interface above it stays sharp in every quality.
/// </summary>
public sealed class SceneRenderer : IDisposable
{
    const int ShadowMapSize = 2048, Samples = 4, MostLamps = 8;

    /// <summary>The distance from the view at which objects may still cast a shadow into it.</summary>
    const float ShadowMargin = 5;

    /// <summary>Converts a view's range of -1 to 1 to a texture's 0 to 1.</summary>
    static readonly Matrix4x4 toTexture = Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(0.5f, 0.5f, 0.5f);

    readonly Gpu gpu;
    readonly Stage stage;
    readonly ScenePicture picture;
    readonly Layers layers;
    readonly SceneShaders shaders;
    readonly MeshStore meshes;
    readonly LandDrawing land;
    readonly ContactShadows contactShadows;
    readonly GpuBuffer sunFrame, eyeFrame, nothing;

    /// <summary>A geometry for shaders that compute their vertices themselves.</summary>
    readonly GpuGeometry cornerless;

    readonly GpuTexture white;
    readonly GpuTarget shadowMap;
    readonly List<(ulong Key, Renderer Renderer)> order = new(256);
    readonly FrameRateWatch frameRate = new();
    GpuTarget? scene;
    Quality sceneQuality;

    public SceneRenderer(Stage stage, Gpu gpu)
    {
        this.gpu = gpu;
        this.stage = stage;
        picture = stage.Parts.Get<ScenePicture>();
        picture.Renderer = this;
        layers = stage.Parts.Get<Layers>();
        shaders = new SceneShaders(gpu);
        meshes = new MeshStore(gpu);
        land = new LandDrawing(gpu);
        nothing = gpu.MakeBuffer(BufferKind.Vertices);
        cornerless = gpu.MakeGeometry(nothing, null, 0);
        contactShadows = new ContactShadows(gpu, cornerless);
        sunFrame = gpu.MakeBuffer(BufferKind.Uniforms);
        eyeFrame = gpu.MakeBuffer(BufferKind.Uniforms);
        shadowMap = gpu.MakeShadowMap(ShadowMapSize);
        white = gpu.MakeTexture(1, 1, PixelKind.Rgba8);
        white.Write([255, 255, 255, 255]);
        Quality = gpu.IsSoftware ? Quality.Sharp : Quality.Full;
    }

    /// <summary>
    /// The current quality: the device's best, unless low quality is requested or the processor cannot keep up.
    /// </summary>
    public Quality Quality
    {
        get => picture.IsPlainWanted || field == Quality.Sharp && frameRate.IsTooSlow ? Quality.Plain : field;
        set;
    }

    /// <summary>Reports the duration of a frame. Tests and walks never do, so their pictures do not depend on the load.</summary>
    public void NoteFrame(TimeSpan length)
    {
        if (!picture.IsPlainWanted)
            frameRate.Add(length.TotalSeconds);
    }

    /// <summary>Draws all cameras, and shows the scene in the window.</summary>
    public void Draw()
    {
        shaders.Prepare(Quality != Quality.Full);
        picture.Settle();
        meshes.Follow(picture);
        GpuTarget? onScreen = null;
        foreach (var camera in picture.Cameras)
        {
            if (camera.Target is not null)
                DrawInto(camera, camera.Target);
            else
                Draw(camera, onScreen ??= OpenScene());
        }
        if (onScreen is not null && onScreen != gpu.Screen)
            gpu.Copy(onScreen, gpu.Screen);
        gpu.DrawTo(gpu.Screen);
    }

    /// <summary>Draws one camera into its target at once.</summary>
    internal void Draw(Camera camera)
    {
        if (camera.Target is null)
            return;
        shaders.Prepare(Quality != Quality.Full);
        picture.Settle();
        meshes.Follow(picture);
        DrawInto(camera, camera.Target);
        gpu.DrawTo(gpu.Screen);
    }

    void DrawInto(Camera camera, RenderTexture target)
    {
        var opened = target.Open(gpu, Quality == Quality.Full ? Samples : 1);
        Draw(camera, opened);
        target.Close(gpu, opened);
    }

    GpuTarget OpenScene()
    {
        if (Quality == Quality.Sharp)
            return gpu.Screen;
        int part = Quality == Quality.Plain ? 2 : 1;
        int width = int.Max(1, gpu.Screen.Width / part), height = int.Max(1, gpu.Screen.Height / part);
        if (scene is null || scene.Width != width || scene.Height != height || sceneQuality != Quality)
        {
            scene?.Dispose();
            scene = gpu.MakeTarget(width, height, Quality == Quality.Full ? Samples : 1);
            sceneQuality = Quality;
        }
        return scene;
    }

    void Draw(Camera camera, GpuTarget target)
    {
        var area = AreaOf(camera, target);
        if (area.Width < 1 || area.Height < 1)
            return;
        bool isFull = Quality == Quality.Full;
        var view = camera.ViewProjection;
        Matrix4x4.Invert(view, out var back);
        var kept = camera.Frame ??= new CameraFrame(gpu);
        float pixelsPerUnit = new Vector3(view.M12, view.M22, view.M32).Length() * area.Height / 2;
        kept.Pack(picture, new ViewVolume(view, pixelsPerUnit, camera.Layers, !isFull, isFull ? ShadowMargin : 0));
        WriteSheets(camera, kept, view);
        kept.Lively.Upload();

        var block = Describe(camera, view);
        gpu.Bind(SceneShaders.ShadowUnit, shadowMap.Texture!);
        if (isFull)
            DrawShadows(
                kept, ref block, SunView.Fit(back, camera.Object.Position, camera.Forward, block.Sun.AsVector3(), ShadowMapSize));
        eyeFrame.Write<FrameBlock>(new(ref block));
        gpu.BindUniforms(0, eyeFrame);
        gpu.DrawTo(target);
        gpu.SetViewport(area.X, area.Y, area.Width, area.Height);
        Clear(camera, area, target);
        DrawThings(kept);
        if (DrawLand(camera) && !isFull)
        {
            contactShadows.Draw(kept.Still, shaders);
            contactShadows.Draw(kept.Lively, shaders);
        }
        if (camera.Clear == CameraClear.Sky)
            DrawSky(back);
        gpu.Bind(SceneShaders.ThingsUnit, kept.Lively.Buffer);
        kept.Pen.Flush(shaders, meshes, white);
    }

    /// <summary>Draws all instances, and a silhouette of those that show through what hides them.</summary>
    void DrawThings(CameraFrame kept)
    {
        gpu.SetState(DrawState.Solid);
        DrawThings(kept.Still, showingThrough: false);
        DrawThings(kept.Lively, showingThrough: false);
        gpu.SetState(new DrawState(Blend.Alpha, DepthTest: true, Faces: Faces.Front) { DepthBehind = true });
        DrawSilhouettes(kept.Still);
        DrawSilhouettes(kept.Lively);
        gpu.SetState(DrawState.Solid);
        DrawThings(kept.Still, showingThrough: true);
        DrawThings(kept.Lively, showingThrough: true);
    }

    /// <summary>The camera's part of a target, in that target's own pixels from the upper left.</summary>
    static PixelRect AreaOf(Camera camera, GpuTarget target)
    {
        var share = camera.Viewport;
        int left = (int)MathF.Round(share.X * target.Width), right = (int)MathF.Round(share.Right * target.Width);
        int low = (int)MathF.Round(share.Y * target.Height), top = (int)MathF.Round(share.Top * target.Height);
        return new PixelRect(left, target.Height - top, right - left, top - low);
    }

    void Clear(Camera camera, PixelRect area, GpuTarget target)
    {
        if (camera.Clear == CameraClear.Nothing)
            return;
        bool isPart = area.Width < target.Width || area.Height < target.Height;
        if (isPart)
            gpu.SetClip(area);
        gpu.Clear(camera.Clear == CameraClear.Depth ? null : camera.Background);
        if (isPart)
            gpu.SetClip(null);
    }

    void DrawShadows(CameraFrame kept, ref FrameBlock block, Matrix4x4 sunView)
    {
        var view = block.View;
        block.View = sunView;
        sunFrame.Write<FrameBlock>(new(ref block));
        block.View = view;
        block.SunView = sunView * toTexture;
        block.SunColour.W = 0.9f / ShadowMapSize;
        gpu.BindUniforms(0, sunFrame);
        gpu.DrawTo(shadowMap);
        gpu.Clear(null);
        gpu.SetState(new DrawState(DepthTest: true, DepthWrite: true) { Offset = true });
        CastShadows(kept.Still);
        CastShadows(kept.Lively);
    }

    void CastShadows(ViewPack pack)
    {
        gpu.Bind(SceneShaders.ThingsUnit, pack.Buffer);
        foreach (ref readonly var run in pack.Runs)
        {
            if (!run.Crowd.CastsShadow)
                continue;
            var range = run.Crowd.CoarseRange!;
            shaders.UseShadow(run.First);
            gpu.Draw(meshes.Geometry, range.FirstIndex, range.IndexCount, run.Full + run.Coarse, range.FirstCorner);
        }
    }

    /// <summary>
    /// Draws the silhouettes: after everything that can hide such objects and before the objects themselves, so that they do not
    /// hide one another.
    /// </summary>
    void DrawSilhouettes(ViewPack pack)
    {
        gpu.Bind(SceneShaders.ThingsUnit, pack.Buffer);
        foreach (ref readonly var run in pack.Runs)
        {
            if (!run.Crowd.ShowsThrough)
                continue;
            var range = run.Crowd.CoarseRange!;
            shaders.UseSilhouette(run.First);
            gpu.Draw(meshes.Geometry, range.FirstIndex, range.IndexCount, run.Full + run.Coarse, range.FirstCorner);
        }
    }

    void DrawThings(ViewPack pack, bool showingThrough)
    {
        gpu.Bind(SceneShaders.ThingsUnit, pack.Buffer);
        foreach (ref readonly var run in pack.Runs)
        {
            if (run.Crowd.ShowsThrough != showingThrough)
                continue;
            DrawRun(run.Crowd.Range!, run.First, run.Full);
            var coarse = run.IsFar ? meshes.RangeOf((run.Crowd.Mesh.Coarse ?? run.Crowd.Mesh).Welded) : run.Crowd.CoarseRange!;
            DrawRun(coarse, run.First + run.Full, run.Coarse);
        }
    }

    /// <summary>Draws the land. Returns false if the camera sees none.</summary>
    bool DrawLand(Camera camera)
    {
        bool hasLand = false;
        foreach (var landscape in picture.Landscapes)
        {
            if ((camera.Layers & 1 << landscape.Object.Layer) == 0)
                continue;
            land.Draw(landscape, shaders, picture.Ground);
            hasLand = true;
        }
        return hasLand;
    }

    void DrawRun(MeshRange range, int first, int count)
    {
        if (count == 0)
            return;
        shaders.UseThing(first, Vector4.One);
        gpu.Draw(meshes.Geometry, range.FirstIndex, range.IndexCount, count, range.FirstCorner);
    }

    void DrawSky(in Matrix4x4 back)
    {
        gpu.SetState(new DrawState(DepthTest: true) { DepthEqual = true });
        shaders.UseSky(back);
        gpu.Draw(cornerless, 0, 3);
    }

    /// <summary>Collects the renderers that must be drawn in order, and lets them write their vertices.</summary>
    void WriteSheets(Camera camera, CameraFrame kept, in Matrix4x4 view)
    {
        kept.Pen.Begin(camera.Object, kept.Lively);
        order.Clear();
        var cull = new Culling(new ViewVolume(view, float.MaxValue, -1, false, 0));
        for (int i = 0; i < picture.Sorted.Count; i++)
        {
            var renderer = picture.Sorted[i];
            if ((camera.Layers & 1 << renderer.Object.Layer) == 0)
                continue;
            var sphere = renderer.SphereNow;
            if (cull.Look(sphere) == Seen.Not)
                continue;
            float distance = Vector3.Dot(sphere.AsVector3() - kept.Pen.Eye, kept.Pen.Forward);
            order.Add((SortingKey(renderer, distance), renderer));
        }
        order.Sort(static (a, b) => a.Key.CompareTo(b.Key));
        foreach (var (_, renderer) in order)
            renderer.DrawWith(kept.Pen);
    }

    /// <summary>The key by which renderers are sorted: sorting layer, then order, then from far to near.</summary>
    ulong SortingKey(Renderer renderer, float distance)
    {
        ulong layer = (ulong)layers.Sorting(renderer.SortingLayer), place = (ushort)(renderer.SortingOrder + short.MaxValue);
        return layer << 48 | place << 32 | ~BitConverter.SingleToUInt32Bits(MathF.Max(0, distance));
    }

    FrameBlock Describe(Camera camera, in Matrix4x4 view)
    {
        var mood = picture.Mood;
        var sun = Vector3.Normalize(mood.TowardsSun);
        var eye = camera.Object.Position;
        var block = new FrameBlock
        {
            View = view,
            Eye = new Vector4(eye, (float)(stage.Clock.Time % 7200)),
            Sun = new Vector4(sun, mood.Night),
            SunColour = new Vector4(mood.Sun, 0),
            Above = new Vector4(mood.Above, mood.Saturation),
            Below = new Vector4(mood.Below, mood.Exposure),
            Haze = new Vector4(mood.Horizon, mood.Haze),
        };
        int lamps = int.Min(MostLamps, picture.Lamps.Count);
        for (int i = 0; i < lamps; i++)
        {
            var lamp = picture.Lamps[^(i + 1)];
            var colour = lamp.Colour;
            block.Lamps[i] = new Vector4(lamp.Object.Position, lamp.Reach);
            block.LampColours[i] = new Vector4(colour.R * colour.R, colour.G * colour.G, colour.B * colour.B, 0) * lamp.Strength;
        }
        block.Zenith = new Vector4(mood.Zenith, lamps);
        return block;
    }

    public void Dispose()
    {
        if (picture.Renderer == this)
            picture.Renderer = null;
        foreach (var camera in picture.Cameras)
        {
            camera.Frame?.Dispose();
            camera.Frame = null;
        }
        scene?.Dispose();
        shadowMap.Dispose();
        white.Dispose();
        sunFrame.Dispose();
        eyeFrame.Dispose();
        land.Dispose();
        cornerless.Dispose();
        nothing.Dispose();
        meshes.Dispose();
        shaders.Dispose();
    }

    /// <summary>The contents of the shaders' uniform block with the same name.</summary>
    [StructLayout(LayoutKind.Sequential)]
    struct FrameBlock
    {
        public Matrix4x4 View, SunView;
        public Vector4 Eye, Sun, SunColour, Above, Below, Haze, Zenith;
        public EightVectors Lamps, LampColours;
    }

    [InlineArray(MostLamps)]
    struct EightVectors
    {
        Vector4 first;
    }
}
