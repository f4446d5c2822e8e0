using Orvo.App;
using Orvo.Runtime;

namespace Orvo.Preview;

/// <summary>Starts the program without a window, shows something in it, and saves the picture.</summary>
static class Pictures
{
    /// <returns>The program's exit code: 1 if something was wrong with what is shown, as the log says.</returns>
    public static int Draw(Arguments arguments, string file, Action show) => Draw(arguments, file, () =>
    {
        show();
        return arguments.Number("time", 0.5);
    });

    /// <param name="arguments">The program's command line.</param>
    /// <param name="file">The file of the picture.</param>
    /// <param name="show">Shows something, and says how many seconds must pass before the picture.</param>
    public static int Draw(Arguments arguments, string file, Func<double> show)
    {
        double seconds = 0;
        int exitCode = 0;
        var (width, height) = arguments.Size("size");
        using var host = new GameHost(new HostSettings
        {
            Screen = Screen.Hidden,
            Width = width,
            Height = height,
            Language = arguments.Text("language"),
            IsPretended = true,
            Begin = host =>
            {
                host.Stage.Log.Listener = line =>
                {
                    Console.Error.WriteLine(line);
                    exitCode = 1;
                };
                seconds = show();
            },
        });
        host.IsDrawing = false;
        host.Run(1); // which shows it
        host.Run((long)Math.Round(seconds * 60) - 1);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, Png.Write(host.TakePicture(), opaque: true));
        return exitCode;
    }
}
