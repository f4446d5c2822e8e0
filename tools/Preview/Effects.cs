using System.Collections;
using System.Numerics;
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Preview;

/// <summary>Shows effects on the lawn at their size in the game: a row for each, with several moments side by side.</summary>
static class Effects
{
    const float Across = 6.2f, Down = 8.2f, MostDown = 26, PixelsPerTile = 28;
    static readonly float[] moments = [0.05f, 0.12f, 0.22f, 0.36f, 0.6f, 0.9f, 1.4f];

    public static bool IsEffect(SceneObject template) => template.GetAllInChildren<ParticleSystem>(inactiveToo: true).Count > 0;

    /// <returns>The seconds that must pass before all effects have reached their moment.</returns>
    public static double Show(IReadOnlyList<string> names, double? time, bool atDusk)
    {
        float[] shown = time is { } one ? [(float)one] : moments;
        float end = shown[^1] + 0.05f;
        var stage = Stage.Current;
        var picture = stage.Parts.Get<ScenePicture>();
        picture.Renderer!.Quality = Quality.Full;
        picture.Mood = atDusk ? Mood.Dusk : Mood.Day;
        var land = new SceneObject("lawn").Add(new Landscape { Map = new LandMap(Vector2.Zero, static _ => 9) });
        var camera = new SceneObject("camera").Add(new Camera());
        camera.Object.LocalRotation = Angles.Rotation(48, 45, 0);
        float distance = camera.TargetSize.Y / (2 * MathF.Tan(camera.FieldOfView / 2 * MathF.PI / 180) * PixelsPerTile);
        var (right, ahead) = (camera.Object.Right, Vector3.Normalize(camera.Forward with { Y = 0 }));
        camera.Object.Position = ahead * 0.6f - camera.Forward * distance;
        (camera.Near, camera.Far) = (0.12f * distance, 4 * distance + 400);
        float down = float.Min(Down, MostDown / names.Count);
        for (int row = 0; row < names.Count; row++)
        {
            var template = Content.FindTemplate(names[row]);
            for (int i = 0; i < shown.Length; i++)
            {
                var place = right * (i - (shown.Length - 1) / 2f) * Across - ahead * (row - (names.Count - 1) / 2f) * down;
                land.StartTask(Play(template, place, end - shown[i]));
            }
        }
        return end;
    }

    /// <summary>
    /// Plays an effect after a delay. Trails are moved along, and effects that the game's code emits are given particles.
    /// </summary>
    static IEnumerator Play(SceneObject template, Vector3 place, float delay)
    {
        yield return Wait.Seconds(delay);
        var effect = template.Clone();
        effect.Position = place;
        effect.Get<FxObject>()?.PlayEmit(place, 14);
        if (!template.Name.StartsWith("Trace", StringComparison.Ordinal))
            yield break;
        effect.Position -= Vector3.UnitX * 2;
        while (true)
        {
            yield return null;
            effect.Position += Vector3.UnitX * 5 * effect.Stage.Clock.Delta;
        }
    }
}
