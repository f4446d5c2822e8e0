using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Draws a mesh with its object's transform.</summary>
public sealed class MeshRenderer : Renderer
{
    public static readonly Colour Amber = Colour.FromBytes(0xFF, 0xB5, 0x2E);
    public static readonly Colour Coral = Colour.FromBytes(0xE5, 0x48, 0x4D);

    [Setting] Mesh? mesh;
    [Setting] float variation;
    [Setting] Colour sideColour = Amber;
    [Setting] float phase;
    Colour addColour = Colour.Clear, veil = Colour.Clear;

    internal Crowd? Crowd;
    internal int Slot;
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

    /// <summary>
    /// A small variation of the colour, so that no two trees are alike: warmer above 0, cooler below, from -0.5 to 0.5.
    /// </summary>
    public float Variation
    {
        get => variation;
        set
        {
            variation = value;
            Queue();
        }
    }

    /// <summary>The colour of all parts that show the owner's side.</summary>
    public Colour SideColour
    {
        get => sideColour;
        set
        {
            sideColour = value;
            Queue();
        }
    }

    /// <summary>The phase of the flags' waves, so that they differ from one another.</summary>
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
    /// A colour that is blended over the lit surface by its alpha, for flashes. While it is transparent, the material's
    /// "_AddColor" is used.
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

    /// <summary>
    /// A colour that covers the lit surface by its alpha, as mist does. White in <see cref="AddColour"/>, which does not show
    /// meanwhile, would light it up instead.
    /// </summary>
    public Colour Veil
    {
        get => veil;
        set
        {
            if (veil == value)
                return;
            veil = value;
            Queue();
        }
    }

    /// <summary>
    /// Whether the mesh casts a shadow. Turn it off for objects that draw a shadow of their own. It must be the same for all
    /// renderers of this mesh.
    /// </summary>
    public bool CastsShadow
    {
        get;
        set
        {
            field = value;
            Queue();
        }
    } = true;

    /// <summary>
    /// Whether a pale silhouette is visible where the mesh is hidden. It must be the same for all renderers of this mesh.
    /// </summary>
    public bool ShowsThrough
    {
        get;
        set
        {
            field = value;
            Queue();
        }
    }

    /// <summary>
    /// Whether a solid mesh is drawn last, over everything in the scene that would hide it. It casts no shadow meanwhile.
    /// </summary>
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

    /// <summary>Whether the mesh is drawn as an instance, together with all others of its kind.</summary>
    bool IsInCrowd => SharedMaterial.IsPlain && !IsInFront;

    private protected override Material DefaultMaterial =>
        mesh is { TexturePoints.Length: > 0 } ? base.DefaultMaterial : Stage.Parts.Get<BuiltInMaterials>().Solid;

    /// <summary>
    /// Finds the distance at which a ray meets the mesh where it is drawn. Returns false if it passes by. Hidden meshes and those
    /// that one can see through are never hit.
    /// </summary>
    public bool IsHit(in Ray ray, out float distance)
    {
        distance = 0;
        if (!IsOn || mesh is null || SharedMaterial.Surface != Surface.Solid)
            return false;
        return mesh.IsHit(ray, Object.WorldToLocal, out distance);
    }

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
        new(Object.LocalToWorld, variation, sideColour, addColour.A > 0 ? addColour : SharedMaterial.AddColour, veil, phase);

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
        if (Crowd is null)
        {
            base.Hide();
            return;
        }
        Object.Unwatch(this);
        Crowd.Remove(this);
        Picture.Moved.Remove(this); // the list is emptied only when the scene is drawn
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
        if (Crowd is not null && ListSlot < 0)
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
