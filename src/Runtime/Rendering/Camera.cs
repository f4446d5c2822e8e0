using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The way in which a camera clears its target before it draws.</summary>
public enum CameraClear
{
    /// <summary>Clears everything, and shows the sky where nothing is.</summary>
    Sky,

    /// <summary>Clears everything, and shows one colour where nothing is.</summary>
    Colour,

    /// <summary>Clears only the depth, so that the camera draws over the picture of the cameras before it.</summary>
    Depth,

    Nothing,
}

/// <summary>
/// A camera, which looks along its object's z axis. Screen points count from the lower left of its target, as pointers do; their
/// z is the distance along the view.
/// </summary>
public sealed class Camera : Component
{
    [Setting] float fieldOfView = 35;
    [Setting] float near = 0.3f;
    [Setting] float far = 1000;
    [Setting] bool isFlat;
    [Setting] float flatHeight = 10;
    [Setting] Rect viewport = new(0, 0, 1, 1);
    [Setting] int layers = -1;
    [Setting] CameraClear clear = CameraClear.Sky;
    [Setting] Colour background = Colour.Clear;
    [Setting] int order;

    /// <summary>The vertical field of view in degrees.</summary>
    public float FieldOfView { get => fieldOfView; set => fieldOfView = value; }

    public float Near { get => near; set => near = value; }
    public float Far { get => far; set => far = value; }

    /// <summary>Whether the camera is orthographic.</summary>
    public bool IsFlat { get => isFlat; set => isFlat = value; }

    /// <summary>The height of an orthographic camera's view, in units.</summary>
    public float FlatHeight { get => flatHeight; set => flatHeight = value; }

    /// <summary>The camera's part of the target, as fractions from the lower left.</summary>
    public Rect Viewport { get => viewport; set => viewport = value; }

    /// <summary>The layers that the camera sees, as bits.</summary>
    public int Layers { get => layers; set => layers = value; }

    public CameraClear Clear { get => clear; set => clear = value; }
    public Colour Background { get => background; set => background = value; }

    /// <summary>The drawing order: cameras with a higher value draw later.</summary>
    public int Order { get => order; set => order = value; }

    /// <summary>The texture into which the camera draws; null for the window.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>The data that the renderer keeps for this camera from frame to frame.</summary>
    internal CameraFrame? Frame { get; set; }

    public Vector3 Forward => Object.Forward;

    /// <summary>The size of the camera's target in pixels; for the window in points, as pointers count.</summary>
    public Vector2 TargetSize =>
        Target is { } target ? new Vector2(target.Width, target.Height) : Stage.Parts.Get<Display>().Size;

    /// <summary>The camera's part of the target in pixels.</summary>
    public Rect PixelRect
    {
        get
        {
            var size = TargetSize;
            return new Rect(viewport.X * size.X, viewport.Y * size.Y, viewport.Width * size.X, viewport.Height * size.Y);
        }
    }

    /// <summary>
    /// Transforms the world to the view, -1 to 1 each way. The fourth part of the result is the distance along the view, or 1 for
    /// an orthographic camera.
    /// </summary>
    internal Matrix4x4 ViewProjection
    {
        get
        {
            var rect = PixelRect;
            float aspect = rect.Height > 0 ? rect.Width / rect.Height : 1;
            var projection = isFlat
                ? Projection.Flat(flatHeight * aspect, flatHeight, near, far)
                : Projection.Perspective(fieldOfView, aspect, near, far);
            return View * projection;
        }
    }

    Matrix4x4 View => SimMath.Invert(SimMath.Placement(Object.Position, Object.Rotation, Vector3.One));

    /// <summary>The ray from the camera through a point of the screen.</summary>
    public Ray ScreenPointToRay(Vector2 point)
    {
        var from = ScreenToWorldPoint(new Vector3(point, near));
        return new Ray(from, isFlat ? Forward : SimMath.Normalize(from - Object.Position));
    }

    /// <summary>
    /// Converts a point of the world to the screen; z is its distance along the view, below 0 behind the camera.
    /// </summary>
    public Vector3 WorldToScreenPoint(Vector3 point)
    {
        var seen = SimMath.Transform(point, View);
        var (rect, half) = (PixelRect, HalfSizeAt(seen.Z));
        return new Vector3(
            rect.X + (seen.X / half.X + 1) / 2 * rect.Width, rect.Y + (seen.Y / half.Y + 1) / 2 * rect.Height, seen.Z);
    }

    /// <summary>Converts a point of the screen to the world, at the distance z along the view.</summary>
    public Vector3 ScreenToWorldPoint(Vector3 point)
    {
        var (rect, half) = (PixelRect, HalfSizeAt(point.Z));
        var seen = new Vector3(
            ((point.X - rect.X) / rect.Width * 2 - 1) * half.X, ((point.Y - rect.Y) / rect.Height * 2 - 1) * half.Y, point.Z);
        return Object.Position + SimMath.Rotate(Object.Rotation, seen);
    }

    /// <summary>
    /// Draws into the camera's target now, independently of the frame's own drawing. Does nothing if the stage has no picture.
    /// </summary>
    public void DrawNow() => Stage.Parts.Get<ScenePicture>().Renderer?.Draw(this);

    /// <summary>Half the size of the visible area at a distance, each way.</summary>
    Vector2 HalfSizeAt(float distance)
    {
        var rect = PixelRect;
        if (distance == 0)
            distance = 1e-6f; // in the camera itself: far off the screen, but a number
        float height = isFlat ? flatHeight / 2 : distance * MathF.Tan(fieldOfView / 2 * SimMath.Radians);
        return new Vector2(height * rect.Width / rect.Height, height);
    }

    protected internal override void OnEnabled()
    {
        var cameras = Stage.Parts.Get<ScenePicture>().Cameras;
        int at = cameras.FindIndex(other => other.order > order);
        cameras.Insert(at < 0 ? cameras.Count : at, this);
    }

    protected internal override void OnDisabled() => Stage.Parts.Get<ScenePicture>().Cameras.Remove(this);

    protected internal override void OnDestroyed() => Frame?.Dispose();
}

/// <summary>Projection matrices from our left-handed views to the device's range of -1 to 1.</summary>
static class Projection
{
    public static Matrix4x4 Perspective(float fieldOfView, float aspect, float near, float far)
    {
        float scale = 1 / MathF.Tan(fieldOfView / 2 * SimMath.Radians), depth = far - near;
        return new Matrix4x4(
            scale / aspect, 0, 0, 0,
            0, scale, 0, 0,
            0, 0, (far + near) / depth, 1,
            0, 0, -2 * far * near / depth, 0);
    }

    public static Matrix4x4 Flat(float width, float height, float near, float far) =>
        Box(new Vector2(-width, -height) / 2, new Vector2(width, height) / 2, near, far);

    public static Matrix4x4 Box(Vector2 min, Vector2 max, float near, float far)
    {
        var size = max - min;
        return new Matrix4x4(
            2 / size.X, 0, 0, 0,
            0, 2 / size.Y, 0, 0,
            0, 0, 2 / (far - near), 0,
            -(max.X + min.X) / size.X, -(max.Y + min.Y) / size.Y, -(far + near) / (far - near), 1);
    }
}
