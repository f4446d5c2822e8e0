using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>The place of a mesh in the shared vertex and index buffers.</summary>
sealed class MeshRange
{
    public int FirstIndex, IndexCount, FirstCorner, CornerCount, Stamp;
}

/// <summary>Keeps all meshes in one buffer, so that a change from one to the next costs nothing.</summary>
sealed class MeshStore(Gpu gpu)
{
    const int CornerSize = 24, IndexSize = 4;

    readonly Dictionary<Mesh, MeshRange> ranges = [];
    readonly GpuBuffer corners = gpu.MakeBuffer(BufferKind.Vertices);
    readonly GpuBuffer indices = gpu.MakeBuffer(BufferKind.Indices);
    GpuGeometry? geometry;
    int cornerRoom, indexRoom, cornersUsed, indicesUsed;

    public GpuGeometry Geometry => geometry ??= gpu.MakeGeometry(
        corners, indices, CornerSize,
        new VertexPart(0, 3, VertexKind.Float, 0), new VertexPart(1, 4, VertexKind.SignedByte, 12),
        new VertexPart(2, 4, VertexKind.UnsignedByte, 16), new VertexPart(3, 4, VertexKind.UnsignedByte, 20));

    /// <summary>Uploads the meshes that a picture shows. That costs almost nothing if they are already there.</summary>
    public void Follow(ScenePicture picture)
    {
        int newCorners = 0, newIndices = 0;
        foreach (var crowd in picture.Crowds)
        {
            if (crowd.IsEmpty || crowd.Range is { } range && range.Stamp == crowd.Mesh.Stamp)
                continue;
            newCorners += crowd.Mesh.Corners.Length + (crowd.Mesh.Coarse?.Corners.Length ?? 0);
            newIndices += crowd.Mesh.Indices.Length + (crowd.Mesh.Coarse?.Indices.Length ?? 0);
        }
        if (newCorners == 0 && newIndices == 0)
            return;
        if (cornersUsed + newCorners > cornerRoom || indicesUsed + newIndices > indexRoom)
        {
            picture.DropEmptyCrowds();
            MakeRoom(picture, newCorners, newIndices);
        }
        foreach (var crowd in picture.Crowds)
        {
            if (crowd.IsEmpty)
                continue;
            crowd.Range = RangeOf(crowd.Mesh);
            crowd.CoarseRange = crowd.Mesh.Coarse is { } coarse ? RangeOf(coarse) : crowd.Range;
        }
    }

    /// <summary>The place of a mesh. A new or changed mesh is uploaded first.</summary>
    public MeshRange RangeOf(Mesh mesh)
    {
        if (ranges.TryGetValue(mesh, out var range) && range.Stamp == mesh.Stamp)
            return range;
        if (range is null || range.CornerCount < mesh.Corners.Length || range.IndexCount < mesh.Indices.Length)
        {
            if (cornersUsed + mesh.Corners.Length > cornerRoom || indicesUsed + mesh.Indices.Length > indexRoom)
                MakeRoom(null, mesh.Corners.Length, mesh.Indices.Length);
            range ??= ranges[mesh] = new MeshRange();
            range.FirstCorner = cornersUsed;
            range.FirstIndex = indicesUsed;
            range.CornerCount = mesh.Corners.Length;
            cornersUsed += mesh.Corners.Length;
            indicesUsed += mesh.Indices.Length;
        }
        range.IndexCount = mesh.Indices.Length;
        range.Stamp = mesh.Stamp;
        corners.WriteAt(range.FirstCorner * CornerSize, MemoryMarshal.AsBytes(mesh.Corners));
        indices.WriteAt(range.FirstIndex * IndexSize, MemoryMarshal.AsBytes(mesh.Indices));
        return range;
    }

    /// <summary>Replaces the buffers by larger ones, with only those meshes that are still shown.</summary>
    void MakeRoom(ScenePicture? picture, int moreCorners, int moreIndices)
    {
        Mesh[] kept = picture is null
            ? [.. ranges.Keys]
            : [.. picture.Crowds.Where(crowd => crowd.Range is not null)
                .SelectMany(crowd => new[] { crowd.Mesh, crowd.Mesh.Coarse }).OfType<Mesh>()];
        cornerRoom = int.Max(1 << 16, (kept.Sum(mesh => mesh.Corners.Length) + moreCorners) * 3 / 2);
        indexRoom = int.Max(1 << 17, (kept.Sum(mesh => mesh.Indices.Length) + moreIndices) * 3 / 2);
        corners.Reserve(cornerRoom * CornerSize);
        indices.Reserve(indexRoom * IndexSize);
        cornersUsed = indicesUsed = 0;
        foreach (var range in ranges.Values)
            range.Stamp = range.CornerCount = range.IndexCount = -1; // crowds that hold it see that it must be looked up again
        if (picture is not null)
            ranges.Clear();
        foreach (var mesh in kept)
            RangeOf(mesh);
    }

    public void Dispose()
    {
        geometry?.Dispose();
        corners.Dispose();
        indices.Dispose();
    }
}
