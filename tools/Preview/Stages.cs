using System.Numerics;
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Preview;

/// <summary>Shows whole scenes.</summary>
static class Stages
{
    static readonly Dictionary<string, Action<TitleIsland>> known = new()
    {
        ["island"] = static _ => { },
        ["island-far"] = static island => Look(island, new(21.5f, 0, 21.5f), 122, 48),
        ["island-game"] = static island => Look(island, new(10, 0, 21.6f), 40, 48),
        ["island-near"] = static island => Look(island, new(10.2f, 1.6f, 21.2f), 22, 45),
        ["island-dusk"] = static island =>
        {
            Look(island, new(10, 0, 21.6f), 40, 48);
            island.Stage.Parts.Get<ScenePicture>().Mood = Mood.Dusk;
        },
    };

    public static void Show(string name)
    {
        if (!known.TryGetValue(name, out var look))
            throw new UsageException($"There is no stage \"{name}\"; there are {string.Join(", ", known.Keys)}.");
        Stage.Current.Parts.Get<ScenePicture>().Renderer!.Quality = Quality.Full;
        look(new SceneObject("stage").Add<TitleIsland>());
    }

    static void Look(TitleIsland island, Vector3 target, float distance, float pitch)
    {
        island.Target = target;
        island.Distance = distance;
        island.Pitch = pitch;
        island.SecondsAround = 0;
    }
}
