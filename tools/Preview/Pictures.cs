using Orvo.App;
using Orvo.Runtime;

namespace Orvo.Preview;

/// <summary>Starts the program without a window, shows something in it, and saves the picture.</summary>
static class Pictures
{
    public static void Draw(Arguments arguments, string file, Action<GameHost> show)
    {
        var (width, height) = arguments.Size("size");
        using var host = new GameHost(new HostSettings
        {
            Screen = Screen.Hidden,
            Width = width,
            Height = height,
            Language = arguments.Text("language"),
            HasPretendedTime = true,
            Begin = show,
        });
        host.IsDrawing = false;
        host.Run((long)Math.Round(arguments.Number("time", 0.5) * 60));
        Save(host.TakePicture(), file);
    }

    public static void Save(Pixels picture, string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, Png.Write(picture, opaque: true));
    }
}
