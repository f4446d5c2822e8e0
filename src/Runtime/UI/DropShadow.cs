using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Draws the graphic on its object a second time behind itself, in one colour and with an offset.</summary>
public sealed class DropShadow : MeshEffect
{
    readonly List<UIVertex> triangles = [];
    [Setting] Colour effectColour = Colour.Black.WithAlpha(0.5f);
    [Setting] Vector2 distance = new(0, -2); // the offset from the graphic to its shadow

    public Colour EffectColour
    {
        get => effectColour;
        set
        {
            effectColour = value;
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
            Colour colour = own.Colour;
            own.Colour = effectColour.WithAlpha(effectColour.A * colour.A);
            own.Position += new Vector3(distance, 0);
            triangles[i] = own;
        }
        mesh.SetTriangles(triangles);
    }
}
