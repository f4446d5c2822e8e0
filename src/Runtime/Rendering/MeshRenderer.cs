using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Shows a mesh where its object stands.</summary>
public sealed class MeshRenderer : Renderer
{
    public static readonly Color Amber = Color.FromBytes(0xFF, 0xB5, 0x2E);
    public static readonly Color Coral = Color.FromBytes(0xE5, 0x48, 0x4D);

    [Setting] Mesh? mesh;
    [Setting] float variation;
    [Setting] Color sideColor = Amber;
    [Setting] float phase;
    Color addColor = Color.Clear;

    internal Crowd? Crowd;
    internal int Slot;
    internal bool IsQueued;
    internal MeshRenderer? NextOnObject;

    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            if (mesh == value)
                return;
            mesh = value;
            Reshow();
        }
    }

    /// <summary>A little warmer above 0, cooler below, so that no two trees are alike; -0.5 to 0.5.</summary>
    public float Variation
    {
        get => variation;
        set
        {
            variation = value;
            Queue();
        }
    }

    /// <summary>The colour of all parts that show whose it is.</summary>
    public Color SideColor
    {
        get => sideColor;
        set
        {
            sideColor = value;
            Queue();
        }
    }

    /// <summary>Shifts its flags' waves against others.</summary>
    public float Phase
    {
        get => phase;
        set
        {
            phase = value;
            Queue();
        }
    }

    /// <summary>
    /// Laid over its lit surface, as much as its alpha says: flashes. The material's "_AddColor" shows where this is clear.
    /// </summary>
    public Color AddColor
    {
        get => addColor;
        set
        {
            if (addColor == value)
                return;
            addColor = value;
            Queue();
        }
    }

    private protected override Material DefaultMaterial =>
        mesh is { TexturePoints.Length: > 0 } ? base.DefaultMaterial : Stage.Parts.Get<BuiltInMaterials>().Solid;

    private protected override Vector4 Sphere => mesh is null ? default : Crowd.SphereOf(mesh, Object.LocalToWorld);

    private protected override void Draw(SheetPen pen)
    {
        if (mesh is null)
            return;
        if (SharedMaterial.Surface == Surface.Solid)
            pen.DrawSolid(mesh, Instance, SharedMaterial);
        else
            pen.DrawMesh(mesh, Object.LocalToWorld, SharedMaterial);
    }

    internal Instance Instance =>
        new(Object.LocalToWorld, variation, sideColor, addColor.A > 0 ? addColor : SharedMaterial.AddColor, phase);

    internal override void OnMaterialChanged()
    {
        if (SharedMaterial.IsPlain != Crowd is not null)
            Reshow();
        else
            Queue();
    }

    internal override void OnMoved() => Queue();

    private protected override void Show()
    {
        if (mesh is null)
            return;
        if (!SharedMaterial.IsPlain)
        {
            base.Show();
            return;
        }
        Object.Watch(this);
        Picture.CrowdOf(mesh).Add(this);
        Queue();
    }

    private protected override void Hide()
    {
        base.Hide();
        if (Crowd is null)
            return;
        Object.Unwatch(this);
        Crowd.Remove(this);
    }

    void Reshow()
    {
        if (!IsOn)
            return;
        Hide();
        Show();
    }

    void Queue()
    {
        if (Crowd is null || IsQueued)
            return;
        IsQueued = true;
        Picture.Moved.Add(this);
    }

    private protected override void OnTakeSettings(Component source)
    {
        var from = (MeshRenderer)source;
        mesh = from.mesh;
        variation = from.variation;
        sideColor = from.sideColor;
        phase = from.phase;
        TakeRendererSettings(from);
    }
}
