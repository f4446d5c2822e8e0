using System.Numerics;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>Draws landscapes: one mesh for grass, paths, sand, foam and sea, with a draw call for each kind of ground.</summary>
sealed class LandDrawing(Gpu gpu) : IDisposable
{
    GpuTexture? noise;

    public void Draw(Landscape landscape, SceneShaders shaders, GroundPaint paint)
    {
        if (landscape.Map is not { } map)
            return;
        if (landscape.Buffers is not { } buffers || buffers.Map != map)
        {
            landscape.Buffers?.Dispose();
            buffers = landscape.Buffers = new LandBuffers(gpu, map);
        }
        buffers.Follow();
        gpu.SetState(DrawState.Solid);
        gpu.Bind(SceneShaders.MapUnit, buffers.Texture);
        gpu.Bind(SceneShaders.NoiseUnit, noise ??= MakeNoise());
        int first = 0;
        for (var kind = LandKind.Lawn; kind <= LandKind.Sea; kind++)
        {
            int count = buffers.IndexCounts[(int)kind];
            shaders.UseLand(kind, map.ShaderRect, landscape.Object.Position, paint);
            gpu.Draw(buffers.Geometry, first, count);
            first += count;
        }
    }

    GpuTexture MakeNoise()
    {
        var made = gpu.MakeTexture(
            LandNoise.Size, LandNoise.Size, PixelKind.Rgba8, TextureUse.Smooth | TextureUse.Repeat | TextureUse.Mipmaps);
        made.Write(LandNoise.Texels);
        return made;
    }

    public void Dispose() => noise?.Dispose();
}

/// <summary>The device's data of one landscape: its map as a texture, and its ground as a mesh.</summary>
sealed class LandBuffers : IDisposable
{
    readonly GpuBuffer corners, indices;
    bool isWritten;

    public LandMap Map { get; }
    public GpuTexture Texture { get; }
    public GpuGeometry Geometry { get; }

    /// <summary>The number of indices for each kind of ground, in the order in which they are stored in the mesh.</summary>
    public int[] IndexCounts { get; }

    public LandBuffers(Gpu gpu, LandMap map)
    {
        Map = map;
        Texture = gpu.MakeTexture(LandMap.Size, LandMap.Size, PixelKind.Rgba16F, TextureUse.Smooth);
        corners = gpu.MakeBuffer(BufferKind.Vertices);
        indices = gpu.MakeBuffer(BufferKind.Indices);
        var ground = new GroundMesh(map);
        corners.Write<Vector3>(CollectionsMarshal.AsSpan(ground.Corners));
        indices.Write<uint>([.. ground.Indices.SelectMany(kind => kind)]);
        IndexCounts = [.. ground.Indices.Select(kind => kind.Count)];
        Geometry = gpu.MakeGeometry(corners, indices, 12, new VertexPart(0, 3, VertexKind.Float, 0));
    }

    public void Follow()
    {
        var (first, count) = Map.TakeChangedRows();
        if (!isWritten)
            (first, count, isWritten) = (0, LandMap.Size, true);
        if (count > 0)
            Texture.Write(MemoryMarshal.AsBytes(Map.Rows(first, count)), 0, first, LandMap.Size, count);
    }

    public void Dispose()
    {
        Texture.Dispose();
        Geometry.Dispose();
        corners.Dispose();
        indices.Dispose();
    }
}
