using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Everything that a stage shows: its cameras, renderers, lamps and light. The scene renderer reads it every frame.
/// </summary>
public sealed class ScenePicture
{
    readonly Dictionary<Mesh, Crowd> crowdOf = [];

    /// <summary>The colours of sun, sky and haze.</summary>
    public Mood Mood { get; set; } = new();

    /// <summary>The wind that carries particles along, in units a second.</summary>
    public Vector3 Wind { get; set; }

    /// <summary>The colours of land and sea.</summary>
    public GroundPaint Ground { get; set; } = GroundPaint.Green;

    /// <summary>Whether low quality is requested, whatever the device could do.</summary>
    public bool IsPlainWanted { get; set; }

    /// <summary>The renderer that draws this stage; null if it runs without a picture.</summary>
    public SceneRenderer? Renderer { get; internal set; }

    /// <summary>The main camera: the last one that draws to the window.</summary>
    public Camera? Eye => Cameras.FindLast(static camera => camera.Target is null);

    internal List<Camera> Cameras { get; } = [];
    internal List<Crowd> Crowds { get; } = [];
    internal List<PointLight> Lamps { get; } = [];
    internal List<Landscape> Landscapes { get; } = [];

    /// <summary>The renderers in crowds that have moved or changed their look since the last frame.</summary>
    internal RendererList<MeshRenderer> Moved { get; } = new();

    /// <summary>The renderers that must be drawn in order.</summary>
    internal RendererList<Renderer> Sorted { get; } = new();

    /// <summary>A counter that increases when any of the still crowds has changed.</summary>
    internal int StillStamp { get; private set; }

    internal Crowd CrowdOf(Mesh mesh)
    {
        if (!crowdOf.TryGetValue(mesh, out var crowd))
        {
            crowdOf[mesh] = crowd = new Crowd(mesh);
            Crowds.Add(crowd);
        }
        return crowd;
    }

    /// <summary>Applies all changes since the last frame.</summary>
    internal void Settle()
    {
        for (int i = 0; i < Moved.Count; i++)
            Moved[i].Crowd!.Place(Moved[i]);
        Moved.Clear();
        bool hasChanged = false;
        foreach (var crowd in Crowds)
            hasChanged |= crowd.Settle();
        if (hasChanged)
            StillStamp++;
    }

    /// <summary>Removes the crowds of meshes that nothing shows any more.</summary>
    internal void DropEmptyCrowds()
    {
        foreach (var crowd in Crowds)
        {
            if (crowd.IsEmpty)
                crowdOf.Remove(crowd.Mesh);
        }
        Crowds.RemoveAll(static crowd => crowd.IsEmpty);
        StillStamp++;
    }
}

/// <summary>
/// An unordered list of renderers. Each knows its index, so that removing it is fast, and can be in only one such list.
/// </summary>
sealed class RendererList<T> where T : Renderer
{
    readonly List<T> items = [];

    public int Count => items.Count;
    public T this[int index] => items[index];

    public void Add(T renderer)
    {
        renderer.ListSlot = items.Count;
        items.Add(renderer);
    }

    public void Remove(T renderer)
    {
        if (renderer.ListSlot < 0)
            return;
        var last = items[^1];
        items[renderer.ListSlot] = last;
        last.ListSlot = renderer.ListSlot;
        items.RemoveAt(items.Count - 1);
        renderer.ListSlot = -1;
    }

    public void Clear()
    {
        foreach (var renderer in items)
            renderer.ListSlot = -1;
        items.Clear();
    }
}
