using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The ground of a landscape: a grid of cells, and the open sea around it. Four cells that are level and of one kind are drawn as
/// one, since a software renderer needs time for each triangle.
/// </summary>
sealed class GroundMesh
{
    /// <summary>The number of cells along each side; an even number.</summary>
    const int Cells = 84;

    const float CellSize = 1.25f;

    /// <summary>The distance that the open sea extends beyond the grid.</summary>
    const float SeaWidth = 900;

    /// <summary>The distances from the shore up to which the shader draws sand on the land, and waves on the sea.</summary>
    const float SandEnd = 5.1f, WavesEnd = 3.3f;

    readonly float[] shores = new float[(Cells + 1) * (Cells + 1)];

    public List<Vector3> Corners { get; } = [];

    /// <summary>The indices for each kind of ground, three for each triangle.</summary>
    public List<uint>[] Indices { get; } = [[], [], []];

    public GroundMesh(LandMap map)
    {
        Vector2 half = new(Cells * CellSize / 2), low = map.Center - half, high = map.Center + half;
        for (int x = 0; x <= Cells; x++)
        {
            for (int z = 0; z <= Cells; z++)
            {
                var place = low + new Vector2(x, z) * CellSize;
                float shore = shores[Corners.Count] = map.ShoreAt(place);
                Corners.Add(new Vector3(place.X, Landscape.HeightAt(shore), place.Y));
            }
        }
        for (int x = 0; x < Cells; x += 2)
        {
            for (int z = 0; z < Cells; z += 2)
            {
                if (IsEven(x, z))
                    AddBlock(x, z);
                else
                    AddCells(x, z);
            }
        }
        Vector2 far = new(SeaWidth), outerLow = low - far, outerHigh = high + far;
        AddSea(outerLow, new(low.X, outerHigh.Y));
        AddSea(new(high.X, outerLow.Y), outerHigh);
        AddSea(new(low.X, outerLow.Y), new(high.X, low.Y));
        AddSea(new(low.X, high.Y), new(high.X, outerHigh.Y));
    }

    static int At(int x, int z) => x * (Cells + 1) + z;

    LandKind KindOf(int x, int z)
    {
        float shore = (shores[At(x, z)] + shores[At(x, z + 1)] + shores[At(x + 1, z)] + shores[At(x + 1, z + 1)]) / 4;
        return shore > SandEnd + CellSize ? LandKind.Lawn
            : shore < -WavesEnd - CellSize ? LandKind.Sea
            : LandKind.Shore;
    }

    /// <summary>Whether a block of four cells is level and of one kind. All blocks beyond the grid are.</summary>
    bool IsEven(int x, int z)
    {
        if (x < 0 || z < 0 || x == Cells || z == Cells)
            return true;
        var kind = KindOf(x, z);
        if (KindOf(x + 1, z) != kind || KindOf(x, z + 1) != kind || KindOf(x + 1, z + 1) != kind)
            return false;
        float height = Corners[At(x, z)].Y;
        for (int i = 1; i < 9; i++)
        {
            if (Corners[At(x + i / 3, z + i % 3)].Y != height)
                return false;
        }
        return true;
    }

    void AddCells(int x, int z)
    {
        for (int i = 0; i < 4; i++)
        {
            var (left, low) = (x + i / 2, z + i % 2);
            AddFour(KindOf(left, low), [At(left, low), At(left, low + 1), At(left + 1, low + 1), At(left + 1, low)]);
        }
    }

    /// <summary>
    /// Adds a block as one cell. Beside smaller cells it is a fan that shares their vertices, as gaps would otherwise be visible.
    /// </summary>
    void AddBlock(int x, int z)
    {
        List<int> ring = [];
        AddSide(At(x, z), At(x, z + 1), x - 2, z);
        AddSide(At(x, z + 2), At(x + 1, z + 2), x, z + 2);
        AddSide(At(x + 2, z + 2), At(x + 2, z + 1), x + 2, z);
        AddSide(At(x + 2, z), At(x + 1, z), x, z - 2);
        if (ring.Count == 4)
        {
            AddFour(KindOf(x, z), ring);
            return;
        }
        for (int i = 0; i < ring.Count; i++)
            Indices[(int)KindOf(x, z)].AddRange([(uint)At(x + 1, z + 1), (uint)ring[i], (uint)ring[(i + 1) % ring.Count]]);

        void AddSide(int corner, int middle, int neighbourX, int neighbourZ)
        {
            ring.Add(corner);
            if (!IsEven(neighbourX, neighbourZ))
                ring.Add(middle);
        }
    }

    void AddSea(Vector2 from, Vector2 to)
    {
        int first = Corners.Count;
        Corners.AddRange([Flat(from.X, from.Y), Flat(from.X, to.Y), Flat(to.X, to.Y), Flat(to.X, from.Y)]);
        AddFour(LandKind.Sea, [first, first + 1, first + 2, first + 3]);

        static Vector3 Flat(float x, float z) => new(x, Landscape.SeaLevel, z);
    }

    /// <summary>Adds two triangles between four vertices in a ring.</summary>
    void AddFour(LandKind kind, IReadOnlyList<int> ring) => Indices[(int)kind].AddRange(
        [(uint)ring[0], (uint)ring[1], (uint)ring[2], (uint)ring[0], (uint)ring[2], (uint)ring[3]]);
}
