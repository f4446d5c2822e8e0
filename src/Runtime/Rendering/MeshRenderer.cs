using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Shows a mesh where its object stands.</summary>
public sealed class MeshRenderer : Renderer
{
    public static readonly Colour Amber = Colour.FromBytes(0xFF, 0xB5, 0x2E);
    public static readonly Colour Coral = Colour.FromBytes(0xE5, 0x48, 0x4D);

    [Setting] Mesh? mesh;
    [Setting] float variation;
    [Setting] Colour sideColour = Amber;
    [Setting] float phase;
    Colour addColour = Colour.Clear;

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
    public Colour SideColour
    {
        get => sideColour;
        set
        {
            sideColour = value;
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
    public Colour AddColour
    {
        get => addColour;
        set
        {
            if (addColour == value)
                return;
            addColour = value;
            Queue();
        }
    }

    /// <summary>Off for what shows a shadow of its own. It must be the same for all things with this mesh.</summary>
    public bool CastsShadow
    {
        get;
        set
        {
            field = value;
            Queue();
        }
    } = true;

    /// <summary>Whether a pale silhouette shows where it is hidden. It must be the same for all things with this mesh.</summary>
    public bool ShowsThrough
    {
        get;
        set
        {
            field = value;
            Queue();
        }
    }

    /// <summary>Draws a solid mesh last, over all of the scene that would hide it. It casts no shadow meanwhile.</summary>
    public bool IsInFront
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Reshow();
        }
    }

    /// <summary>Whether it is drawn together with all others of its mesh.</summary>
    bool IsInCrowd => SharedMaterial.IsPlain && !IsInFront;

    private protected override Material DefaultMaterial =>
        mesh is { TexturePoints.Length: > 0 } ? base.DefaultMaterial : Stage.Parts.Get<BuiltInMaterials>().Solid;

    private protected override Vector4 Sphere => mesh is null ? default : Crowd.SphereOf(mesh, Object.LocalToWorld);

    private protected override void Draw(SheetPen pen)
    {
        if (mesh is null)
            return;
        if (SharedMaterial.Surface == Surface.Solid)
            pen.DrawSolid(mesh, Instance, SharedMaterial, IsInFront);
        else
            pen.DrawMesh(mesh, Object.LocalToWorld, SharedMaterial);
    }

    internal Instance Instance =>
        new(Object.LocalToWorld, variation, sideColour, addColour.A > 0 ? addColour : SharedMaterial.AddColour, phase);

    internal override void OnMaterialChanged()
    {
        if (IsInCrowd != Crowd is not null)
            Reshow();
        else
            Queue();
    }

    internal override void OnMoved() => Queue();

    private protected override void Show()
    {
        if (mesh is null)
            return;
        if (!IsInCrowd)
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
        sideColour = from.sideColour;
        phase = from.phase;
        (CastsShadow, ShowsThrough) = (from.CastsShadow, from.ShowsThrough);
        TakeRendererSettings(from);
    }
}
