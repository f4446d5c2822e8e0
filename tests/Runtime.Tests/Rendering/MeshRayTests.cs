using System.Numerics;

namespace Orvo.Runtime.Tests;

public sealed class MeshRayTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    /// <summary>Half of a square in the plane z = 0, drawn twice as large and ten units further on.</summary>
    static MeshRenderer Half()
    {
        MeshCorner At(float x, float y) => new(new Vector3(x, y, 0), -Vector3.UnitZ, Colour.White);
        var half = new SceneObject("half").Add(new MeshRenderer
        {
            Mesh = new Mesh([At(-1, -1), At(-1, 1), At(1, -1)], [0, 1, 2]),
        });
        half.Object.Position = new Vector3(0, 0, 10);
        half.Object.LocalScale = new Vector3(2);
        return half;
    }

    [Theory]
    [InlineData(-1, -1, 0, true)]
    [InlineData(-1.9f, 1.8f, 0, true)]
    [InlineData(0.5f, 0.5f, 0, false)] // in the mesh's box, but beside the triangle
    [InlineData(-3, 0, 0, false)]
    [InlineData(-1, -1, 11, false)] // behind the eye
    public void A_ray_meets_the_triangles_and_not_the_box_around_them(float x, float y, float z, bool isHit)
    {
        var half = Half();
        Assert.Equal(isHit, half.IsHit(new Ray(new Vector3(x, y, z), Vector3.UnitZ), out float distance));
        if (isHit)
            Assert.Equal(10, distance, 0.001f);
    }

    [Fact]
    public void A_turned_mesh_is_met_where_it_is_drawn_and_a_hidden_one_never()
    {
        var half = Half();
        half.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.Pi);
        var ray = new Ray(new Vector3(0.5f, 0.5f, 0), Vector3.UnitZ);
        Assert.True(half.IsHit(ray, out _));
        half.Enabled = false;
        Assert.False(half.IsHit(ray, out _));
    }
}
