using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// A component that draws something in the scene. Opaque meshes are instanced; everything else is sorted by sorting layer, then
/// order, then from far to near.
/// </summary>
public abstract class Renderer : Component
{
    [Setting] Material? material;
    [Setting] string sortingLayer = "Default";
    [Setting] int sortingOrder;
    Material? used;
    bool isOwn;

    internal int MaterialSlot;
    internal int ListSlot = -1;

    /// <summary>
    /// The material that the renderer shares with others. A material that is set here is used as it is, without a copy.
    /// </summary>
    public Material SharedMaterial
    {
        get => material ?? DefaultMaterial;
        set
        {
            material = value;
            isOwn = false;
            FollowMaterial();
        }
    }

    /// <summary>A copy of the material that belongs to this renderer alone, created on first use.</summary>
    public Material Material
    {
        get
        {
            if (!isOwn)
            {
                SharedMaterial = SharedMaterial.Copy();
                isOwn = true;
            }
            return material!;
        }
        set => SharedMaterial = value;
    }

    /// <summary>The name of the sorting layer, for renderers that are sorted.</summary>
    public string SortingLayer { get => sortingLayer; set => sortingLayer = value; }

    /// <summary>The order within the sorting layer; higher values are on top.</summary>
    public int SortingOrder { get => sortingOrder; set => sortingOrder = value; }

    private protected virtual Material DefaultMaterial => Stage.Parts.Get<BuiltInMaterials>().Sheet;

    private protected ScenePicture Picture => Stage.Parts.Get<ScenePicture>();

    /// <summary>The bounding sphere of everything that the renderer shows now: its centre and radius.</summary>
    private protected abstract Vector4 Sphere { get; }

    /// <summary>Draws the renderer among the sheets of one camera.</summary>
    private protected abstract void Draw(SheetPen pen);

    internal Vector4 SphereNow => Sphere;

    internal void DrawWith(SheetPen pen) => Draw(pen);

    internal virtual void OnMaterialChanged()
    {
    }

    /// <summary>Called when the object has moved or changed its layer: once, until somebody asks for its transform.</summary>
    internal virtual void OnMoved()
    {
    }

    private protected virtual void Show() => Picture.Sorted.Add(this);

    private protected virtual void Hide() => Picture.Sorted.Remove(this);

    protected internal override void OnEnabled()
    {
        (used = SharedMaterial).Join(this);
        Show();
    }

    protected internal override void OnDisabled()
    {
        Hide();
        used!.Leave(this);
        used = null;
    }

    private protected override void OnTakeSettings(Component source)
    {
        base.OnTakeSettings(source);
        TakeRendererSettings((Renderer)source);
    }

    private protected void TakeRendererSettings(Renderer from)
    {
        material = from.isOwn ? from.material!.Copy() : from.material;
        isOwn = from.isOwn;
        sortingLayer = from.sortingLayer;
        sortingOrder = from.sortingOrder;
    }

    void FollowMaterial()
    {
        if (used is null)
            return;
        used.Leave(this);
        (used = SharedMaterial).Join(this);
        OnMaterialChanged();
    }
}
