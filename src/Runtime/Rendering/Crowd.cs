using System.Numerics;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>
/// One instance as the shader reads it: the rows of its matrix, then variation, side, flash and phase. In place of a flash it can
/// have a veil; its variation is then greater by <see cref="Veiled"/>.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
struct Instance
{
    const float Veiled = 2;

    Vector4 x, y, z, look;

    public Instance(in Matrix4x4 m, float variation, Colour side, Colour flash, Colour veil, float phase)
    {
        x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        z = new Vector4(m.M13, m.M23, m.M33, m.M43);
        look = veil.A > 0
            ? new Vector4(variation + Veiled, Pack8(side), Pack6(veil), phase)
            : new Vector4(variation, Pack8(side), Pack6(flash), phase);
    }

    /// <summary>Creates the instance of a particle. It is faster, since there are many.</summary>
    public Instance(Vector3 place, Quaternion turn, Vector3 size, uint side, float variation)
    {
        float x2 = turn.X + turn.X, y2 = turn.Y + turn.Y, z2 = turn.Z + turn.Z;
        float xx = turn.X * x2, yy = turn.Y * y2, zz = turn.Z * z2, xy = turn.X * y2, xz = turn.X * z2, yz = turn.Y * z2;
        float wx = turn.W * x2, wy = turn.W * y2, wz = turn.W * z2;
        var sizes = new Vector4(size, 1);
        x = new Vector4(1 - yy - zz, xy - wz, xz + wy, place.X) * sizes;
        y = new Vector4(xy + wz, 1 - xx - zz, yz - wx, place.Y) * sizes;
        z = new Vector4(xz - wy, yz + wx, 1 - xx - yy, place.Z) * sizes;
        look = new Vector4(variation, side & 0xFFFFFF, 0, 0);
    }

    /// <summary>Packs three parts of 8 bits into a float, which holds 24 bits exactly.</summary>
    static float Pack8(Colour colour) => colour.Packed & 0xFFFFFF;

    /// <summary>Packs four parts of 6 bits into a float.</summary>
    static float Pack6(Colour colour) => Part(colour.R) + 64 * Part(colour.G) + 4096 * Part(colour.B) + 262144 * Part(colour.A);

    static int Part(float value) => (int)(SimMath.Clamp01(value) * 63 + 0.5f);
}

/// <summary>All instances of one mesh, which are drawn together.</summary>
sealed class Crowd(Mesh mesh)
{
    /// <summary>Frames without a change after which a crowd counts as still.</summary>
    const int QuietFrames = 30;

    MeshRenderer[] owners = new MeshRenderer[4];

    public Mesh Mesh => mesh;
    public Instance[] Items { get; private set; } = new Instance[4];

    /// <summary>The bounding sphere of each instance: centre and radius.</summary>
    public Vector4[] Spheres { get; private set; } = new Vector4[4];

    /// <summary>The layer of each instance, as a bit.</summary>
    public int[] Layers { get; private set; } = new int[4];

    public int Count { get; private set; }

    /// <summary>The particle systems whose particles use this mesh.</summary>
    public List<ParticleRenderer> Swarms { get; } = [];

    public bool IsEmpty => Count == 0 && Swarms.Count == 0;

    /// <summary>
    /// Whether instances have moved recently. Cameras pack such a crowd every frame, and a still one only when the view changes.
    /// </summary>
    public bool IsLively { get; private set; } = true;

    public bool CastsShadow { get; private set; } = true;
    public bool ShowsThrough { get; private set; }

    /// <summary>The places of the mesh and its coarse form on the device.</summary>
    public MeshRange? Range { get; set; }
    public MeshRange? CoarseRange { get; set; }

    int quiet;
    int seenStamp = mesh.Stamp;

    public void Add(MeshRenderer thing)
    {
        if (Count == owners.Length)
        {
            int size = Count * 2;
            Array.Resize(ref owners, size);
            (var items, var spheres, int[] layers) = (Items, Spheres, Layers);
            Array.Resize(ref items, size);
            Array.Resize(ref spheres, size);
            Array.Resize(ref layers, size);
            (Items, Spheres, Layers) = (items, spheres, layers);
        }
        Layers[Count] = 0; // hidden until Place
        owners[Count] = thing;
        thing.Crowd = this;
        thing.Slot = Count++;
    }

    public void Remove(MeshRenderer thing)
    {
        int slot = thing.Slot, last = --Count;
        owners[slot] = owners[last];
        owners[slot].Slot = slot;
        Items[slot] = Items[last];
        Spheres[slot] = Spheres[last];
        Layers[slot] = Layers[last];
        owners[last] = null!;
        thing.Crowd = null;
        quiet = 0;
    }

    /// <summary>Updates the instance of a renderer: its transform and its colours.</summary>
    public void Place(MeshRenderer thing)
    {
        ref readonly var place = ref thing.Object.LocalToWorld;
        Items[thing.Slot] = thing.Instance;
        Spheres[thing.Slot] = SphereOf(mesh, place);
        Layers[thing.Slot] = 1 << thing.Object.Layer;
        (CastsShadow, ShowsThrough) = (thing.CastsShadow, thing.ShowsThrough);
        quiet = 0;
    }

    /// <summary>Ends a frame's changes. Returns true if <see cref="IsLively"/> has changed.</summary>
    public bool Settle()
    {
        if (seenStamp != mesh.Stamp) // code has written to the mesh: its things are larger or smaller now
        {
            seenStamp = mesh.Stamp;
            for (int i = 0; i < Count; i++)
                Place(owners[i]);
        }
        bool wasLively = IsLively;
        IsLively = quiet < QuietFrames;
        quiet = int.Min(quiet + 1, QuietFrames);
        return IsLively != wasLively;
    }

    public static Vector4 SphereOf(Mesh mesh, in Matrix4x4 place)
    {
        var bounds = mesh.Bounds;
        float scale = MathF.Max(
            new Vector3(place.M11, place.M12, place.M13).LengthSquared(),
            MathF.Max(
                new Vector3(place.M21, place.M22, place.M23).LengthSquared(),
                new Vector3(place.M31, place.M32, place.M33).LengthSquared()));
        return new Vector4(Vector3.Transform(bounds.Center, place), bounds.Extents.Length() * MathF.Sqrt(scale));
    }
}
