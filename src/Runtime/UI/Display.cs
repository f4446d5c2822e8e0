using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The size of the surface on which the interface is shown: the window, or an image of it. There is one for each stage.
/// </summary>
public sealed class Display
{
    /// <summary>The size in points, the unit of pointer positions.</summary>
    public Vector2 Size { get; private set; } = new(1280, 720);

    /// <summary>The number of pixels per point; above 1 on high-resolution screens.</summary>
    public float Density { get; private set; } = 1;

    /// <summary>The number of points per inch on the screen.</summary>
    public float PointsPerInch { get; set; } = 96;

    public event Action? Resized;

    /// <summary>Updates the size from a window.</summary>
    public void Follow(Window window)
    {
        var (width, height) = window.Size;
        PointsPerInch = window.PointsPerInch;
        Resize(new Vector2(width, height), (float)window.PixelSize.Width / width);
    }

    public void Resize(Vector2 size, float density = 1)
    {
        if (size == Size && density == Density || size.X < 1 || size.Y < 1)
            return;
        Size = size;
        Density = density;
        Resized?.Invoke();
    }
}
