using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Draws the graphic on its object once more behind itself, in one colour and moved a little.</summary>
public sealed class DropShadow : MeshEffect
{
    readonly List<UIVertex> triangles = [];
    [Setting] Color effectColor = Color.Black.WithAlpha(0.5f);
    [Setting] Vector2 distance = new(0, -2);

    public Color EffectColor
    {
        get => effectColor;
        set
        {
            effectColor = value;
            Refresh();
        }
    }

    /// <summary>From the graphic to its shadow.</summary>
    public Vector2 Distance
    {
        get => distance;
        set
        {
            distance = value;
            Refresh();
        }
    }

    public override void Modify(UIMesh mesh)
    {
        triangles.Clear();
        mesh.GetTriangles(triangles);
        int count = triangles.Count;
        for (int i = 0; i < count; i++)
        {
            var own = triangles[i];
            triangles.Add(own);
            Color color = own.Color;
            own.Color = effectColor.WithAlpha(effectColor.A * color.A);
            own.Position += new Vector3(distance, 0);
            triangles[i] = own;
        }
        mesh.SetTriangles(triangles);
    }
}
