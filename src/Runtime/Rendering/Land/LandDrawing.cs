using System.Numerics;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>Draws landscapes: one mesh for grass, paths, sand, foam and sea, in a draw for each kind of ground.</summary>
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

/// <summary>What the device keeps of one landscape: its map as a texture, and its ground as a mesh.</summary>
sealed class LandBuffers : IDisposable
{
    const int Cells = 84;
    const float CellSize = 1.25f;

    /// <summary>How far the open sea goes on beyond the grid.</summary>
    const float SeaWidth = 900;

    /// <summary>How far the shader lets sand reach into the land, and waves into the sea.</summary>
    const float SandEnd = 5.1f, WavesEnd = 3.3f;

    readonly GpuBuffer corners, indices;
    bool isWritten;

    public LandMap Map { get; }
    public GpuTexture Texture { get; }
    public GpuGeometry Geometry { get; }

    /// <summary>For each kind of ground, in the order in which they lie in the mesh.</summary>
    public int[] IndexCounts { get; }

    public LandBuffers(Gpu gpu, LandMap map)
    {
        Map = map;
        Texture = gpu.MakeTexture(LandMap.Size, LandMap.Size, PixelKind.Rgba16F, TextureUse.Smooth);
        corners = gpu.MakeBuffer(BufferKind.Vertices);
        indices = gpu.MakeBuffer(BufferKind.Indices);
        var (places, triangles) = MakeGround(map);
        corners.Write<Vector3>(CollectionsMarshal.AsSpan(places));
        indices.Write<uint>([.. triangles.SelectMany(kind => kind)]);
        IndexCounts = [.. triangles.Select(kind => kind.Count)];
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

    static (List<Vector3> Corners, List<uint>[] Indices) MakeGround(LandMap map)
    {
        var corners = new List<Vector3>();
        var shores = new List<float>();
        List<uint>[] indices = [[], [], []];
        var low = map.Center - new Vector2(Cells * CellSize / 2);
        var high = map.Center + new Vector2(Cells * CellSize / 2);
        for (int x = 0; x <= Cells; x++)
        {
            for (int z = 0; z <= Cells; z++)
            {
                var place = low + new Vector2(x, z) * CellSize;
                shores.Add(map.ShoreAt(place));
                corners.Add(new Vector3(place.X, Landscape.HeightAt(shores[^1]), place.Y));
            }
        }
        for (uint x = 0; x < Cells; x++)
        {
            for (uint z = 0; z < Cells; z++)
            {
                uint a = x * (Cells + 1) + z, b = a + Cells + 1;
                float shore = (shores[(int)a] + shores[(int)a + 1] + shores[(int)b] + shores[(int)b + 1]) / 4;
                var kind = shore > SandEnd + CellSize ? LandKind.Lawn
                    : shore < -WavesEnd - CellSize ? LandKind.Sea
                    : LandKind.Shore;
                indices[(int)kind].AddRange([a, a + 1, b + 1, a, b + 1, b]);
            }
        }
        Vector2 far = new(SeaWidth), outerLow = low - far, outerHigh = high + far;
        AddSea(outerLow, new(low.X, outerHigh.Y));
        AddSea(new(high.X, outerLow.Y), outerHigh);
        AddSea(new(low.X, outerLow.Y), new(high.X, low.Y));
        AddSea(new(low.X, high.Y), new(high.X, outerHigh.Y));
        return (corners, indices);

        void AddSea(Vector2 from, Vector2 to)
        {
            uint first = (uint)corners.Count;
            corners.AddRange([Flat(from.X, from.Y), Flat(from.X, to.Y), Flat(to.X, to.Y), Flat(to.X, from.Y)]);
            indices[(int)LandKind.Sea].AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }

        static Vector3 Flat(float x, float z) => new(x, Landscape.SeaLevel, z);
    }

    public void Dispose()
    {
        Texture.Dispose();
        Geometry.Dispose();
        corners.Dispose();
        indices.Dispose();
    }
}
