namespace Orvo.Runtime;

/// <summary>A texture into which cameras draw. It allocates memory on the device when it is first drawn.</summary>
public sealed class RenderTexture(int width, int height) : Texture, IDisposable
{
    GpuTarget? target;
    GpuTarget? smooth;

    public override int Width => width;
    public override int Height => height;

    public override GpuTexture OnGpu(Gpu gpu) => (target ??= gpu.MakeTarget(width, height)).Texture!;

    public override Pixels ReadPixels() => new(width, height, Read());

    /// <summary>Returns the target for drawing; <see cref="Close"/> ends it.</summary>
    internal GpuTarget Open(Gpu gpu, int samples)
    {
        target ??= gpu.MakeTarget(width, height);
        return samples > 1 ? smooth ??= gpu.MakeTarget(width, height, samples) : target;
    }

    internal void Close(Gpu gpu, GpuTarget drawn)
    {
        if (drawn != target)
            gpu.Copy(drawn, target!);
    }

    /// <summary>Reads all pixels back, four bytes each, rows from the top; zeros before the first drawing.</summary>
    public byte[] Read() => target?.Read() ?? new byte[width * height * 4];

    public void Dispose()
    {
        target?.Dispose();
        smooth?.Dispose();
        target = smooth = null;
        IsDestroyed = true;
    }
}
