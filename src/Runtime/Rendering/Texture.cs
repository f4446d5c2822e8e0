using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>The base of all textures. A texture is sent to the graphics device when it is first drawn.</summary>
public abstract class Texture : Thing
{
    public abstract int Width { get; }
    public abstract int Height { get; }

    /// <summary>The pixels of the texture, if they can be read: straight alpha, rows from the top.</summary>
    public abstract Pixels ReadPixels();

    /// <summary>Starts loading the texture on a background thread, if it comes from a file and was not drawn yet.</summary>
    public virtual void Prepare()
    {
    }

    /// <summary>
    /// The device's texture, which is created or updated if necessary. Its colours are multiplied by their alpha.
    /// </summary>
    public abstract GpuTexture OnGpu(Gpu gpu);
}

/// <summary>A texture whose pixels are written by code or come from a file. Changes show after <see cref="Apply"/>.</summary>
public sealed class PixelTexture(Pixels pixels) : Texture
{
    GpuTexture? texture;
    Gpu? device;
    bool isChanged = true;

    public PixelTexture(int width, int height) : this(new Pixels(width, height))
    {
    }

    public override int Width => pixels.Width;
    public override int Height => pixels.Height;

    /// <summary>The pixels of the texture: straight alpha, rows from the top.</summary>
    public Pixels Pixels => pixels;

    public override Pixels ReadPixels() => pixels;

    /// <summary>A pixel, counted from the lower left corner.</summary>
    public Colour this[int x, int y]
    {
        get
        {
            var pixel = pixels.Row(pixels.Height - 1 - y).Slice(x * 4, 4);
            return Colour.FromBytes(pixel[0], pixel[1], pixel[2], pixel[3]);
        }
        set
        {
            uint packed = value.Packed;
            var pixel = pixels.Row(pixels.Height - 1 - y).Slice(x * 4, 4);
            for (int i = 0; i < 4; i++)
                pixel[i] = (byte)(packed >> i * 8);
        }
    }

    /// <summary>Copies a block of pixels into the texture, at a distance from the left and the bottom edge.</summary>
    public void Write(Pixels block, int left, int bottom)
    {
        int top = Height - bottom - block.Height;
        int from = int.Max(0, -left), to = int.Min(block.Width, Width - left);
        for (int y = int.Max(0, -top); y < block.Height && top + y < Height && from < to; y++)
            block.Row(y)[(from * 4)..(to * 4)].CopyTo(pixels.Row(top + y)[((left + from) * 4)..]);
    }

    public void Apply() => isChanged = true;

    public override GpuTexture OnGpu(Gpu gpu)
    {
        if (texture is null || device != gpu)
        {
            texture?.Dispose();
            device = gpu;
            texture = gpu.MakeTexture(Width, Height, PixelKind.Rgba8, TextureUse.Smooth);
            isChanged = true;
        }
        if (!isChanged)
            return texture;
        isChanged = false;
        var premultiplied = pixels;
        if (!pixels.IsOpaque())
        {
            premultiplied = pixels with { Bytes = (byte[])pixels.Bytes.Clone() };
            premultiplied.Premultiply();
        }
        texture.Write(premultiplied.Bytes);
        return texture;
    }

    public void Dispose()
    {
        texture?.Dispose();
        texture = null;
        IsDestroyed = true;
    }
}

static class PixelTools
{
    public static bool IsOpaque(this Pixels pixels)
    {
        foreach (uint pixel in MemoryMarshal.Cast<byte, uint>(pixels.Bytes))
        {
            if (pixel >> 24 != 255)
                return false;
        }
        return true;
    }

    /// <summary>
    /// Multiplies all colours by their alpha, as the device needs them: transparent pixels would otherwise colour smoothed edges.
    /// </summary>
    public static void Premultiply(this Pixels pixels)
    {
        foreach (ref uint pixel in MemoryMarshal.Cast<byte, uint>(pixels.Bytes.AsSpan()))
        {
            uint alpha = pixel >> 24;
            if (alpha == 255)
                continue;
            uint outer = (pixel & 0xFF00FF) * alpha + 0x800080, middle = (pixel >> 8 & 0xFF) * alpha + 0x80;
            pixel = alpha == 0 ? 0 : Divided(outer) & 0xFF00FF | Divided(middle) << 8 & 0xFF00 | alpha << 24;
        }

        // Divides two numbers of 16 bits by 255 at once.
        static uint Divided(uint pair) => pair + (pair >> 8 & 0xFF00FF) >> 8;
    }
}
