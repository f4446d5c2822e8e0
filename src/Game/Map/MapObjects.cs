using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The surroundings of an island's grid. The boxes are in the model's own space.</summary>
public sealed class IslandModel : Component
{
    [field: Setting("bounds")] public Box bounds { get; private set; }

    /// <summary>The areas of the town and of a battle. Cameras look only at their inner half.</summary>
    [field: Setting("townBounds")] public Box townBounds { get; private set; }
    [field: Setting("battleBounds")] public Box battleBounds { get; private set; }

    /// <summary>The places where the sawmill's drone finds its logs.</summary>
    [field: Setting("anchorPoints")] public List<SceneObject> anchorPoints { get; private set; } = [];

    /// <summary>The island's shore and high ground.</summary>
    [field: Setting("shape")] public IslandShape? shape { get; private set; }
}

/// <summary>The decorations that the layouts of a theme can put into the woods, by category and number.</summary>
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

/// <summary>An object that stands on a closed section. It blinks and swells when that section is selected.</summary>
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

    /// <summary>Lets an object swell and shrink once per period, for as long as a selection does that.</summary>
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

    /// <summary>The model that carries the scaffold, and the building under construction.</summary>
    public ModelBase? modelBase { get; set; }
    public BuildingActor? buildingActor { get; set; }

    SceneObject?[] mObjects => field ??=
        [.. Enumerable.Range(1, OrvoC.MAX_BUILDING_SIZE).Select(size => Object.Find($"{size}x{size}"))];

    /// <summary>Shows the scaffold for a footprint of this size.</summary>
    public void View(int size)
    {
        for (int i = 0; i < mObjects.Length; i++)
            mObjects[i]?.SetActive(i + 1 == size);
    }
}

/// <summary>Marks the template of a skill.</summary>
public sealed class Skill : Component;
