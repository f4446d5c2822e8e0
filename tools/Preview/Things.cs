using System.Numerics;
using Orvo.App;
using Orvo.Runtime;

namespace Orvo.Preview;

/// <summary>Shows things of the scene side by side, each as large as its place allows.</summary>
static class Things
{
    const float Filled = 0.94f;
    static readonly Color floor = new(0.75f, 0.87f, 0.82f);

    public static ModelTree Find(string name, int level)
    {
        var faults = new List<string>();
        var template = Read(name) ?? throw new UsageException($"There is no template \"{name}\".");
        var tree = new ModelReader(Read).Read(template, level);
        return faults.Count == 0 ? tree : throw new UsageException(string.Join('\n', faults));

        Element? Read(string name) => Assets.Current.BuiltIn?.FindFile(name, ".xml") is { } file
            ? Element.Read(new StringReader(TextAsset.Decode(file.Read())), file.Path, faults.Add)
            : null;
    }

    public static List<ModelTree> FindAll(string folder, int level)
    {
        folder = folder.Trim('/') + "/";
        var names = (Assets.Current.BuiltIn?.Names ?? [])
            .Where(name => name.StartsWith(folder, StringComparison.OrdinalIgnoreCase) && name.EndsWith(".xml", StringComparison.Ordinal))
            .Select(name => Path.GetFileNameWithoutExtension(name))
            .ToList();
        return names.Count > 0 ? [.. names.Select(name => Find(name, level))] : throw new UsageException($"There is no template in \"{folder}\".");
    }

    public static void Show(IReadOnlyList<ModelTree> things)
    {
        var picture = Stage.Current.Parts.Get<ScenePicture>();
        picture.Renderer!.Quality = Quality.Full;
        picture.Mood = Mood.Day with { Haze = 0 };
        var camera = new SceneObject("camera") { LocalEulerAngles = new Vector3(42, 45, 0) };
        var (right, up) = (camera.Right, camera.Up);
        var eye = camera.Add(new Camera { IsFlat = true, Clear = CameraClear.Color, Background = floor });
        float shape = eye.TargetSize.X / eye.TargetSize.Y;
        int columns = (int)MathF.Round(MathF.Sqrt(things.Count * shape));
        columns = int.Clamp(columns, 1, things.Count);
        int rows = (things.Count + columns - 1) / columns;
        eye.FlatHeight = MathF.Max(rows, columns / shape);
        camera.Position = right * (columns - 1) / 2 - up * (rows - 1) / 2 - camera.Forward * 200;

        for (int i = 0; i < things.Count; i++)
        {
            var (middle, size) = Seen(things[i].Bounds, right, up);
            float scale = Filled / MathF.Max(size.X, size.Y);
            var made = things[i].Create();
            made.LocalScale *= scale;
            made.Position = right * (i % columns - middle.X * scale) - up * (i / columns + middle.Y * scale);
        }
    }

    /// <summary>Where a box lies for a camera, and how wide and high it is there.</summary>
    static (Vector2 Middle, Vector2 Size) Seen(Box box, Vector3 right, Vector3 up)
    {
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        for (int corner = 0; corner < 8; corner++)
        {
            var point = box.Center + box.Extents * new Vector3((corner & 1) * 2 - 1, (corner & 2) - 1, (corner & 4) / 2 - 1);
            var seen = new Vector2(Vector3.Dot(point, right), Vector3.Dot(point, up));
            (low, high) = (Vector2.Min(low, seen), Vector2.Max(high, seen));
        }
        return ((low + high) / 2, high - low);
    }
}
