using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Makes the entry object with its canvases, cameras and settings: all that is there before the game starts.</summary>
public static class Entry
{
    /// <summary>Starts the game: its <see cref="Main"/> does the rest.</summary>
    public static Main Start(Action? onReady = null)
    {
        var main = Make();
        main.onReady = onReady;
        main.Object.SetActive(true);
        return main;
    }

    /// <summary>The same without starting it.</summary>
    public static Main Make()
    {
        var entry = new SceneObject("Main", active: false);
        var main = entry.Add<Main>();
        main.mainInfo = new MainProperties
        {
            canvas3D = MakeCanvas("Canvas3D", 0, isInWorld: true),
            canvas2D = MakeCanvas("Canvas2D", 10),
            canvasNotice = MakeCanvas("CanvasNotice", 20),
            canvasSystem = MakeCanvas("CanvasSystem", 30),
        };
        main.cameraProp = new CameraProperties
        {
            cameraMain = new SceneObject("Camera").Add<Camera>(),
            camera3DUI = MakePointOfView("Camera3DUI"),
            camera2DUI = MakeScreenCamera(),
        };
        return main;
    }

    static Canvas MakeCanvas(string name, int order, bool isInWorld = false)
    {
        var canvas = new SceneObject(name) { Layer = isInWorld ? LayerHelper.UI3D : Layers.UI }.Add<Canvas>();
        canvas.Order = order;
        canvas.IsInWorld = isInWorld;
        canvas.PixelsPerUnit = isInWorld ? 50 : 100; // in the world it decides how closely signs stack
        return canvas;
    }

    /// <summary>A camera that turns points of the screen into the world and back, and draws nothing.</summary>
    static Camera MakePointOfView(string name) => new SceneObject(name).Add(new Camera { Enabled = false });

    /// <summary>Sees the screens: one unit of their world is one point of the window, counted from its lower left.</summary>
    static Camera MakeScreenCamera()
    {
        var camera = MakePointOfView("Camera2DUI");
        camera.IsFlat = true;
        camera.Object.Add<ScreenCameraFit>();
        return camera;
    }
}

/// <summary>Keeps a flat camera on the whole window.</summary>
sealed class ScreenCameraFit : Component
{
    protected override void OnEnabled()
    {
        Stage.Parts.Get<Display>().Resized += Fit;
        Fit();
    }

    protected override void OnDisabled() => Stage.Parts.Get<Display>().Resized -= Fit;

    void Fit()
    {
        var size = Stage.Parts.Get<Display>().Size;
        Object.Get<Camera>()!.FlatHeight = size.Y;
        Object.Position = new Vector3(size / 2, -100);
    }
}
