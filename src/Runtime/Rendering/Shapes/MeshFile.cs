using System.IO.Compression;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>
/// Baked meshes of many templates in one compact file. The content build writes it, so that a whole island stands as soon as
/// it is read.
/// </summary>
public sealed class MeshFile : Asset
{
    const uint Mark = 0x314D564F; // "OVM1"

    readonly Dictionary<(string Template, int Level), BakedTemplate> templates = [];

    /// <summary>Adds what the reader has baked for a template at a level.</summary>
    public void Add(ModelTree tree, int level) =>
        templates[(tree.Name, level)] = new BakedTemplate(tree.Bounds, [.. tree.Nodes.Select(node => node.Mesh)]);

    internal BakedTemplate? Find(string template, int level) => templates.GetValueOrDefault((template, level));

    public void Write(Stream stream)
    {
        using var packed = new BrotliStream(stream, CompressionLevel.Fastest, leaveOpen: true);
        using var writer = new BinaryWriter(packed);
        writer.Write(Mark);
        writer.Write(templates.Count);
        foreach (var ((name, level), baked) in templates.OrderBy(entry => entry.Key))
        {
            writer.Write(name);
            writer.Write((byte)level);
            writer.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<Box>(in baked.Bounds)));
            writer.Write((ushort)baked.Meshes.Length);
            foreach (var mesh in baked.Meshes)
            {
                WriteMesh(writer, mesh);
                if (mesh is not null)
                    WriteMesh(writer, mesh.Coarse);
            }
        }
    }

    /// <summary>Reads a file. Throws <see cref="InvalidDataException"/> where it is not one, or is cut short.</summary>
    public static MeshFile Read(Stream stream)
    {
        try
        {
            using var packed = new BrotliStream(stream, CompressionMode.Decompress, leaveOpen: true);
            using var reader = new BinaryReader(new BufferedStream(packed, 1 << 16));
            if (reader.ReadUInt32() != Mark)
                throw new InvalidDataException("This is not a file of meshes.");
            var file = new MeshFile();
            int count = reader.ReadInt32();
            for (int i = 0; i < count; i++)
            {
                var key = (reader.ReadString(), (int)reader.ReadByte());
                var bounds = ReadItems<Box>(reader, 1)[0];
                var meshes = new Mesh?[reader.ReadUInt16()];
                for (int k = 0; k < meshes.Length; k++)
                {
                    meshes[k] = ReadMesh(reader);
                    if (meshes[k] is { } mesh)
                        mesh.Coarse = ReadMesh(reader);
                }
                file.templates[key] = new BakedTemplate(bounds, meshes);
            }
            return file;
        }
        catch (Exception exception) when (exception is EndOfStreamException or InvalidOperationException or IOException)
        {
            throw new InvalidDataException("The file of meshes is damaged.", exception);
        }
    }

    static void WriteMesh(BinaryWriter writer, Mesh? mesh)
    {
        writer.Write(mesh?.Corners.Length ?? 0);
        if (mesh is null)
            return;
        writer.Write(mesh.Indices.Length);
        writer.Write(mesh.Name);
        writer.Write(MemoryMarshal.AsBytes(mesh.Corners));
        foreach (uint index in mesh.Indices)
            writer.Write(checked((ushort)index));
    }

    static Mesh? ReadMesh(BinaryReader reader)
    {
        int count = reader.ReadInt32();
        if (count == 0)
            return null;
        int indexCount = reader.ReadInt32();
        string name = reader.ReadString();
        var corners = ReadItems<MeshCorner>(reader, count);
        ushort[] indices = ReadItems<ushort>(reader, indexCount);
        if (indices.Any(index => index >= count))
            throw new InvalidDataException($"The mesh {name} is damaged.");
        return new Mesh(corners, [.. indices.Select(index => (uint)index)]) { Name = name };
    }

    static T[] ReadItems<T>(BinaryReader reader, int count) where T : unmanaged
    {
        if (count is < 0 or > ushort.MaxValue * 6)
            throw new InvalidDataException($"A mesh of {count} parts cannot be.");
        var items = new T[count];
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(items.AsSpan()));
        return items;
    }
}

/// <summary>The meshes of one template at one level, in the order of its nodes.</summary>
sealed class BakedTemplate(Box bounds, Mesh?[] meshes)
{
    public readonly Box Bounds = bounds;

    public Mesh?[] Meshes => meshes;

    /// <summary>Gives the meshes to a template's nodes; false where they were baked from another state of it.</summary>
    public bool Apply(ModelTree tree)
    {
        if (tree.Nodes.Count != meshes.Length)
            return false;
        for (int i = 0; i < meshes.Length; i++)
            tree.Nodes[i].Mesh = meshes[i];
        tree.Bounds = Bounds;
        return true;
    }
}
