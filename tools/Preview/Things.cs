using System.Numerics;
using Orvo.App;
using Orvo.Runtime;

namespace Orvo.Preview;

/// <summary>Shows things of the scene side by side, each as large as its place allows.</summary>
static class Things
{
    const float Filled = 0.84f;
    const float LabelSize = 0.09f;
    static readonly Colour floor = new(0.75f, 0.87f, 0.82f);

    /// <summary>The names of all templates below a folder of the built-in content.</summary>
    public static List<string> FindAll(string folder)
    {
        string inside = folder.Trim('/') + "/";
        var package = Content.Packages[0];
        if (inside.Split('/') is ["packages", var wanted, .. var rest])
        {
            package = Content.Packages.FirstOrDefault(candidate => Path.GetFileNameWithoutExtension(candidate.Path) == wanted)
                ?? package;
            inside = string.Join('/', rest);
        }
        var names = package.Names
            .Where(name =>
                name.StartsWith(inside, StringComparison.OrdinalIgnoreCase) && name.EndsWith(".xml", StringComparison.Ordinal))
            .Select(name => Path.GetFileNameWithoutExtension(name))
            .ToList();
        return names.Count > 0 ? names : throw new UsageException($"There is no template in \"{folder}\".");
    }

    public static void Show(IReadOnlyList<string> names)
    {
        var things = names.Select(name => Content.FindTemplate(name).Clone()).ToList();
        var picture = Stage.Current.Parts.Get<ScenePicture>();
        picture.Renderer!.Quality = Quality.Full;
        picture.Mood = new Mood { Haze = 0 };
        var camera = new SceneObject("camera") { LocalEulerAngles = new Vector3(42, 45, 0) };
        var (right, up) = (camera.Right, camera.Up);
        var eye = camera.Add(new Camera { IsFlat = true, Clear = CameraClear.Colour, Background = floor });
        float shape = eye.TargetSize.X / eye.TargetSize.Y;
        int columns = (int)MathF.Round(MathF.Sqrt(things.Count * shape));
        columns = int.Clamp(columns, 1, things.Count);
        int rows = (things.Count + columns - 1) / columns;
        eye.FlatHeight = MathF.Max(rows, columns / shape);
        camera.Position = right * (columns - 1) / 2 - up * (rows - 1) / 2 - camera.Forward * 200;

        for (int i = 0; i < things.Count; i++)
        {
            var made = things[i];
            made.SetActive(true);
            var (middle, size) = Seen(made, right, up);
            float scale = Filled / MathF.Max(size.X, size.Y);
            made.LocalScale *= scale;
            var place = right * (i % columns) - up * (i / columns);
            made.Position = place - right * middle.X * scale - up * middle.Y * scale;
            if (names.Count > 1)
                Label(names[i], place - up * 0.45f - camera.Forward * 100, camera.Rotation);
        }
    }

    static void Label(string name, Vector3 place, Quaternion turn)
    {
        const float lineHeight = 24;
        var canvas = new SceneObject("label")
        { Position = place, Rotation = turn, LocalScale = new Vector3(LabelSize / lineHeight) };
        canvas.Add(new Canvas { IsInWorld = true });
        var text = canvas.Add(
            new Text { Value = name, Size = 18, LineHeight = lineHeight, Colour = Colour.Black, Align = HorizontalAlign.Center });
        text.Rect.SetSize(new Vector2(240, lineHeight));
    }

    /// <summary>The place of a thing in a camera's view, and its width and height there.</summary>
    static (Vector2 Middle, Vector2 Size) Seen(SceneObject thing, Vector3 right, Vector3 up)
    {
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var renderer in thing.GetAllInChildren<MeshRenderer>())
        {
            if (renderer.Mesh is not { } mesh)
                continue;
            foreach (ref readonly var corner in mesh.Corners)
            {
                var point = renderer.Object.ToWorld(corner.Place);
                var seen = new Vector2(Vector3.Dot(point, right), Vector3.Dot(point, up));
                (low, high) = (Vector2.Min(low, seen), Vector2.Max(high, seen));
            }
        }
        return low.X > high.X ? (default, Vector2.One) : ((low + high) / 2, high - low);
    }
}
