using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A camera with others that follow it, and the conversion of screen points to the ground.</summary>
public sealed class CameraController
{
    readonly Camera[] mSubs;

    public CameraController(Camera main, params Camera[] subs)
    {
        this.main = main;
        mSubs = subs;
        raycaster = main.Object.Get<ActorRaycaster>() ?? main.Object.Add<ActorRaycaster>();
        foreach (var sub in subs)
        {
            sub.Object.SetParent(main.Object, keepWorldPlacement: false);
            sub.Object.SetLocalPlacement(Vector3.Zero, Quaternion.Identity, Vector3.One);
        }
    }

    public Camera main { get; }
    public IReadOnlyList<Camera> subs => mSubs;
    public SceneObject TM => main.Object;

    /// <summary>Finds the scene objects under a pointer.</summary>
    public ActorRaycaster raycaster { get; }

    public bool raycasterEnable { get => raycaster.Enabled; set => raycaster.Enabled = value; }
    public bool activeSelf => main.IsOn;
    public Vector3 position { get => TM.Position; set => TM.Position = value; }
    public Quaternion rotation { get => TM.Rotation; set => TM.Rotation = value; }
    public Vector3 forward { get => TM.Forward; set => TM.Rotation = Angles.Look(value); }

    public float fieldOfView
    {
        get => main.FieldOfView;
        set => SetAll(value, static (camera, value) => camera.FieldOfView = value);
    }

    public float nearClip { get => main.Near; set => SetAll(value, static (camera, value) => camera.Near = value); }
    public float farClip { get => main.Far; set => SetAll(value, static (camera, value) => camera.Far = value); }
    public Rect viewportRect { get => main.Viewport; set => SetAll(value, static (camera, value) => camera.Viewport = value); }

    public void SetActive(bool active) => TM.SetActive(active);

    /// <summary>Finds the point of the ground below a point of the screen. Returns false above the horizon.</summary>
    public bool GetRayPos(Vector3 screenPos, out Vector3 pos) => GetRayPos(screenPos, 0, out pos);

    /// <summary>Finds the point below a point of the screen that lies at a height above the ground.</summary>
    public bool GetRayPos(Vector3 screenPos, float height, out Vector3 pos) =>
        Pick(screenPos, Vector3.UnitY * height, Vector3.UnitY, out pos);

    /// <summary>Finds the point on the upright plane of the sea chart below a point of the screen.</summary>
    public bool GetRayPosWorldMap(Vector3 screenPos, out Vector3 pos) =>
        Pick(screenPos, Vector3.Zero, -Vector3.UnitZ, out pos);

    bool Pick(Vector3 screenPos, Vector3 point, Vector3 normal, out Vector3 pos)
    {
        var ray = main.ScreenPointToRay(new Vector2(screenPos.X, screenPos.Y));
        bool isHit = ray.Hits(point, normal, out float distance);
        pos = isHit ? ray.At(distance) : Vector3.Zero;
        return isHit;
    }

    void SetAll<T>(T value, Action<Camera, T> set)
    {
        set(main, value);
        foreach (var sub in mSubs)
            set(sub, value);
    }
}
