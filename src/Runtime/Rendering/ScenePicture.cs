using System.Numerics;

namespace Orvo.Runtime;

/// <summary>What a stage has to show: its cameras, things, lamps and light. The scene renderer reads it every frame.</summary>
public sealed class ScenePicture
{
    readonly Dictionary<Mesh, Crowd> crowdOf = [];

    /// <summary>The colours of sun, sky and haze.</summary>
    public Mood Mood { get; set; } = new();

    /// <summary>What carries particles along, in units a second.</summary>
    public Vector3 Wind { get; set; }

    /// <summary>The colours of land and sea.</summary>
    public GroundPaint Ground { get; set; } = GroundPaint.Green;

    /// <summary>Whether the low quality is asked for, whatever the device could do.</summary>
    public bool IsPlainWanted { get; set; }

    /// <summary>What draws this stage; null where it runs without a picture.</summary>
    public SceneRenderer? Renderer { get; internal set; }

    /// <summary>The main camera: the last one that draws to the window.</summary>
    public Camera? Eye => Cameras.FindLast(static camera => camera.Target is null);

    internal List<Camera> Cameras { get; } = [];
    internal List<Crowd> Crowds { get; } = [];
    internal List<PointLight> Lamps { get; } = [];
    internal List<Landscape> Landscapes { get; } = [];

    /// <summary>Things that have moved or changed their look since the last frame.</summary>
    internal List<MeshRenderer> Moved { get; } = [];

    /// <summary>Everything that must be drawn in order.</summary>
    internal RendererList Sorted { get; } = new();

    /// <summary>Goes up when any of the still crowds has changed.</summary>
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

    /// <summary>Takes over all that has happened since the last frame.</summary>
    internal void Settle()
    {
        foreach (var thing in Moved)
        {
            thing.IsQueued = false;
            thing.Crowd?.Place(thing);
        }
        Moved.Clear();
        bool hasChanged = false;
        foreach (var crowd in Crowds)
            hasChanged |= crowd.Settle();
        if (hasChanged)
            StillStamp++;
    }

    /// <summary>Forgets meshes that nothing shows any more.</summary>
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

/// <summary>An unordered list of renderers; each knows its index, so that removing it is quick.</summary>
sealed class RendererList
{
    readonly List<Renderer> items = [];

    public int Count => items.Count;
    public Renderer this[int index] => items[index];

    public void Add(Renderer renderer)
    {
        renderer.SortedSlot = items.Count;
        items.Add(renderer);
    }

    public void Remove(Renderer renderer)
    {
        if (renderer.SortedSlot < 0)
            return;
        var last = items[^1];
        items[renderer.SortedSlot] = last;
        last.SortedSlot = renderer.SortedSlot;
        items.RemoveAt(items.Count - 1);
        renderer.SortedSlot = -1;
    }
}
