using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The size of what the interface is shown on: the window, or a picture of it. One a stage.</summary>
public sealed class Display
{
    /// <summary>In points, as pointers count; from the upper left.</summary>
    public Vector2 Size { get; private set; } = new(1280, 720);

    /// <summary>Pixels a point: above one on fine screens.</summary>
    public float Density { get; private set; } = 1;

    /// <summary>How large the screen shows its points.</summary>
    public float PointsPerInch { get; set; } = 96;

    public event Action? Resized;

    /// <summary>Takes the size that a window has now.</summary>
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
