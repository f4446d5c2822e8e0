using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Creates the entry object with its canvases, cameras and settings: everything that exists before the game starts.
/// </summary>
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

    /// <summary>Creates the entry object without starting the game.</summary>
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
            cameraMain = MakeMainCamera(),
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
        if (isInWorld)
            canvas.Object.Add<SignPan>();
        return canvas;
    }

    /// <summary>
    /// Creates the camera of the scene. It shows no sky before there is an island: black leads from the studio's film to the
    /// title.
    /// </summary>
    static Camera MakeMainCamera() =>
        new SceneObject("Camera").Add(new Camera { Clear = CameraClear.Colour, Background = Colour.Black });

    /// <summary>Creates a camera that only converts points between the screen and the world, and draws nothing.</summary>
    static Camera MakePointOfView(string name) => new SceneObject(name).Add(new Camera { Enabled = false });

    /// <summary>
    /// Creates the camera of the screen canvas. The middle of that canvas is the origin of its world, and the director keeps the
    /// camera's view as high as the canvas.
    /// </summary>
    static Camera MakeScreenCamera()
    {
        var camera = MakePointOfView("Camera2DUI");
        camera.IsFlat = true;
        camera.Object.Position = new Vector3(0, 0, -100);
        return camera;
    }
}
