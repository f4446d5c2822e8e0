/*
 * Moves the vertices of a mesh through the frames of a point cache. The first Advance parses the
 * file and gives the renderer its own copy of the mesh; later calls write one cached frame after
 * another into that copy and wrap round at the end. If the parsing fails, mesh stays null and
 * Advance does nothing more.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Plays a looping point cache, a position for each vertex in each frame, on the mesh of its object.</summary>
public sealed class VertexAnimator : Component, IAdvancing
{
    /// <summary>The contents of a point cache file in the PC2 format.</summary>
    public readonly record struct PointCacheFile(
        string signature, int fileVersion, int numPoints, float startFrame, float sampleRate, int numSamples,
        Vector3[] vertexCoords)
    {
        const int HeadSize = 32, PointSize = 12;

        /// <summary>Returns null if the file's contents do not match its header.</summary>
        public static PointCacheFile? Parse(byte[] bytes)
        {
            if (bytes.Length < HeadSize)
                return null;
            using var reader = new BinaryReader(new MemoryStream(bytes));
            var head = new PointCacheFile(
                Encoding.Latin1.GetString(reader.ReadBytes(12)), reader.ReadInt32(), reader.ReadInt32(), reader.ReadSingle(),
                reader.ReadSingle(), reader.ReadInt32(), []);
            // Multiplied as long, because two large int counts could wrap round to a small product
            // and pass the size check below.
            long count = (long)head.numPoints * head.numSamples;
            if (head.numPoints < 1 || head.numSamples < 1 || count > (bytes.Length - HeadSize) / PointSize)
                return null;
            var places = MemoryMarshal.Cast<byte, Vector3>(bytes.AsSpan(HeadSize, (int)count * PointSize));
            return head with { vertexCoords = [.. places] };
        }
    }

    [Setting] public TextAsset? cacheFile;
    /// <summary>
    /// Sets the pace alone; the file's own sampleRate is not used for it.
    /// </summary>
    [Setting] public float fps = 24;
    PointCacheFile pcFile;
    Mesh? mesh;
    bool fileParsed;
    int curFrame;
    float waited;

    public void Advance(float seconds)
    {
        if (!fileParsed)
            Parse();
        if (mesh is null || (waited += seconds) <= 1 / fps)
            return;
        // Drops the surplus time, so a long step still moves on by only one cached frame.
        waited = 0;
        // Frames lie one after the other: with 100 points, vertex 5 of frame 2 is at index 205.
        for (int i = 0; i < pcFile.numPoints; i++)
            mesh.Corners[i].Place = pcFile.vertexCoords[curFrame * pcFile.numPoints + i];
        mesh.Changed();
        mesh.RecalculateNormals();
        curFrame = (curFrame + 1) % pcFile.numSamples;
    }

    void Parse()
    {
        // Set before the checks, so that a file that does not fit is not parsed again on each
        // call.
        fileParsed = true;
        if (Object.Get<MeshRenderer>() is not { Mesh: { } shared } renderer
            || PointCacheFile.Parse(cacheFile?.Bytes ?? []) is not { } file
            || file.numPoints != shared.Corners.Length)
        {
            Stage.Log.Once($"{Object.Path}: the point cache does not fit the mesh.");
            return;
        }
        pcFile = file;
        renderer.Mesh = mesh = Mesh.Repeat(shared, [Matrix4x4.Identity]); // others go on showing the shared one
    }
}
