using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>What lies around the grid of an island. Its boxes are in its own space.</summary>
public sealed class IslandModel : Component
{
    [field: Setting("bounds")] public Box bounds { get; private set; }

    /// <summary>Cameras look at the inner half of these.</summary>
    [field: Setting("townBounds")] public Box townBounds { get; private set; }
    [field: Setting("battleBounds")] public Box battleBounds { get; private set; }

    /// <summary>Where the sawmill's drone finds its logs.</summary>
    [field: Setting("anchorPoints")] public List<SceneObject> anchorPoints { get; private set; } = [];

    /// <summary>Where its shore runs.</summary>
    [field: Setting("shape")] public IslandShape? shape { get; private set; }
}

/// <summary>What the layouts of a theme can put into the woods, by category and number.</summary>
public sealed class DecoSet : Asset
{
    public sealed class Group
    {
        [field: Setting("group")] public List<SceneObject> group { get; private set; } = [];
    }

    [field: Setting("decoCategory")] public List<string> decoCategory { get; private set; } = [];
    [field: Setting("decoGroup")] public List<Group> decoGroup { get; private set; } = [];

    public SceneObject? Get(int category, int index) => decoGroup.ElementAtOrDefault(category)?.group.ElementAtOrDefault(index);
}

/// <summary>Something that stands on a closed section. It blinks and swells when that is selected.</summary>
[OnlyShows]
public class DecoObject : Component
{
    public const string ani_selected_name = "Blink", ani_invalid_name = "Flash";
    public const float ani_invalid_time = 1.1f;

    const float BlinkTime = 0.2f;

    public SceneObject TM => Object;
    public ModelBase? model { get; private set; }
    public ModelAddColorFunction? modelColorFn { get; private set; }
    public Point2 position { get; set; }

    protected override void OnWake() => (model, modelColorFn) = (Object.Get<ModelBase>(), Object.Get<ModelAddColorFunction>());

    public void PlaySelected() => Play(loop: true);

    public void PlaySelectFailed() => Play(loop: false);

    public void PlayDeselected()
    {
        StopTasks();
        modelColorFn?.Stop();
        model?.Object.LocalScale = model.originScale;
    }

    void Play(bool loop)
    {
        PlayDeselected();
        modelColorFn?.PlayBlink(loop, BlinkTime);
        if (model is not null)
            StartTask(Pulse(model.Object, model.originScale, model.originScale * SV.SelectedBuildingScale,
                SV.SelectedBuildingScaleTime));
    }

    /// <summary>Swells and shrinks once in so many seconds, for as long as a selection does that.</summary>
    internal static IEnumerator Pulse(SceneObject target, Vector3 rest, Vector3 swollen, float period)
    {
        for (float time = 0; time < SV.SelectedBuildingScaleTime; time += target.Stage.Clock.Delta)
        {
            target.LocalScale = SimMath.Lerp(swollen, rest, MathF.Abs(time / period % 1 * 2 - 1));
            yield return null;
        }
        target.LocalScale = rest;
    }
}

/// <summary>A quarter of a closed section, with its trees below it.</summary>
public sealed class ObstacleObject : DecoObject;

/// <summary>The scaffold around a building site.</summary>
public sealed class ConstructObject : Component
{
    public SceneObject TM => Object;

    /// <summary>What it stands on, and the building that it is for.</summary>
    public ModelBase? modelBase { get; set; }
    public BuildingActor? buildingActor { get; set; }

    SceneObject?[] mObjects => field ??=
        [.. Enumerable.Range(1, OrvoC.MAX_BUILDING_SIZE).Select(size => Object.Find($"{size}x{size}"))];

    /// <summary>Shows the one for a footprint of this size.</summary>
    public void View(int size)
    {
        for (int i = 0; i < mObjects.Length; i++)
            mObjects[i]?.SetActive(i + 1 == size);
    }
}

/// <summary>Marks the template of a skill.</summary>
public sealed class Skill : Component;
