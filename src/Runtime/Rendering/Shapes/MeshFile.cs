using System.Runtime.InteropServices;
using System.Text;

namespace Orvo.Runtime;

/// <summary>
/// The baked meshes of many templates in one compact file. The content build writes it, so that a whole island can be shown as
/// soon as the file is read.
/// </summary>
public sealed class MeshFile : Asset
{
    const uint Mark = 0x324D564F; // "OVM2"

    readonly Dictionary<(string Template, int Level), BakedTemplate> templates = [];

    /// <summary>The places in the file of the templates that were not requested yet.</summary>
    readonly Dictionary<(string Template, int Level), int> places = [];
    readonly Dictionary<string, int> highest = [];
    byte[] bytes = [];

    /// <summary>Adds the baked meshes of a template at a level.</summary>
    public void Add(ModelTree tree, int level)
    {
        templates[(tree.Name, level)] = new BakedTemplate(tree.Bounds, [.. tree.Nodes.Select(node => node.Mesh)]);
        highest[tree.Name] = int.Max(level, highest.GetValueOrDefault(tree.Name));
    }

    /// <summary>
    /// The meshes of a template; those of its highest level are used for all above. Null if there are none or they are damaged:
    /// they are then baked again.
    /// </summary>
    internal BakedTemplate? Find(string template, int level)
    {
        var key = (template, int.Min(level, highest.GetValueOrDefault(template)));
        if (!templates.TryGetValue(key, out var baked) && places.TryGetValue(key, out int place))
        {
            try
            {
                baked = templates[key] = Guarded(() => ReadTemplate(place));
            }
            catch (InvalidDataException)
            {
                places.Remove(key);
            }
        }
        return baked;
    }

    public void Write(Stream stream)
    {
        using var body = new MemoryStream();
        using var bodyWriter = new BinaryWriter(body);
        using var writer = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true);
        writer.Write(Mark);
        writer.Write(templates.Count);
        foreach (var ((name, level), baked) in templates.OrderBy(entry => entry.Key))
        {
            writer.Write(name);
            writer.Write((byte)level);
            writer.Write((int)body.Position);
            bodyWriter.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<Box>(in baked.Bounds)));
            bodyWriter.Write((ushort)baked.Meshes.Length);
            foreach (var mesh in baked.Meshes)
            {
                WriteMesh(bodyWriter, mesh);
                if (mesh is not null)
                    WriteMesh(bodyWriter, mesh.Coarse);
            }
        }
        writer.Write(body.ToArray());
    }

    /// <summary>
    /// Reads a file. Throws <see cref="InvalidDataException"/> if it is not one. The meshes themselves are read when they are
    /// requested.
    /// </summary>
    public static MeshFile Read(byte[] bytes) => Guarded(() =>
    {
        using var reader = new BinaryReader(new MemoryStream(bytes, false));
        if (reader.ReadUInt32() != Mark)
            throw new InvalidDataException("This is not a file of meshes.");
        var file = new MeshFile { bytes = bytes };
        int count = reader.ReadInt32();
        for (int i = 0; i < count; i++)
        {
            var key = (reader.ReadString(), (int)reader.ReadByte());
            file.places[key] = reader.ReadInt32();
            file.highest[key.Item1] = int.Max(key.Item2, file.highest.GetValueOrDefault(key.Item1));
        }
        int start = (int)reader.BaseStream.Position;
        foreach (var key in file.places.Keys)
            file.places[key] += start;
        return file;
    });

    BakedTemplate ReadTemplate(int place)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes, place, bytes.Length - place, false));
        var bounds = ReadItems<Box>(reader, 1)[0];
        var meshes = new Mesh?[reader.ReadUInt16()];
        for (int i = 0; i < meshes.Length; i++)
        {
            meshes[i] = ReadMesh(reader);
            if (meshes[i] is { } mesh)
                mesh.Coarse = ReadMesh(reader);
        }
        return new BakedTemplate(bounds, meshes);
    }

    static T Guarded<T>(Func<T> read)
    {
        try
        {
            return read();
        }
        catch (Exception exception) when (exception is IOException or ArgumentException)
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
        uint[] wide = new uint[indexCount];
        for (int i = 0; i < wide.Length; i++)
        {
            if (indices[i] >= count)
                throw new InvalidDataException($"The mesh {name} is damaged.");
            wide[i] = indices[i];
        }
        return new Mesh(corners, wide) { Name = name };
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

    /// <summary>Assigns the meshes to a template's nodes. Returns false if they were baked from another version of it.</summary>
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
