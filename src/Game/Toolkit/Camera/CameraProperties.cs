using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A value that depends on the camera's distance.</summary>
public sealed class CameraCurve
{
    public float stDistance, edDistance, stValue, edValue;
    public Curve curve = Curve.Linear;

    public float Get(float distance)
    {
        float t = 1 - (distance - edDistance) / (stDistance - edDistance);
        return t <= 0 ? stValue : t >= 1 ? edValue : stValue + curve.At(t) * (edValue - stValue);
    }
}

/// <summary>The camera settings of one mode: town, battle or sea chart. Distances are in tiles, angles in degrees.</summary>
public sealed class CameraProperty
{
    public float fieldOfView = 35;
    public float nearClipPlane = 2;
    public float farClipPlane = 900;

    /// <summary>The direction in which the camera looks: 0 along z, 90 along x.</summary>
    public float hAngle = 45;

    /// <summary>The angle at which the camera looks down on the sea chart.</summary>
    public float vAngle;

    /// <summary>The position of the camera on the sea chart.</summary>
    public Vector3 postion;

    public Rect viewportRect = new(0, 0, 1, 1);
    public float defaultDistance = 40;
    public float minDistance = 22;
    public float maxDistance = 70;

    /// <summary>How far a pinch may exceed the shortest and greatest distance until the fingers are lifted.</summary>
    public float dampDistance = 5;

    /// <summary>The scale of signs in the world at the shortest and at the greatest distance.</summary>
    public float ui3DMinScale = 0.58f, ui3DMaxScale = 1.3f;

    /// <summary>The distance and duration of the camera move with which a scene opens.</summary>
    public float introDistance = 60, introTime = 1.2f;
    public Curve introCurve = Curve.Smooth;
}

/// <summary>The camera settings of the entry object.</summary>
public sealed class CameraProperties
{
    public Camera cameraMain = null!;

    /// <summary>The camera that draws the signs in the world. It follows the main one.</summary>
    public Camera camera3DUI = null!;

    public Camera camera2DUI = null!;
    public CameraProperty town = new() { introTime = 0.8f }; // it ends as the curtain has opened
    public CameraProperty battle = new();
    public CameraProperty world = new() { fieldOfView = 40, hAngle = 180, vAngle = 46.6f, postion = new Vector3(0, 37.3f, 1000) };
    public CameraCurve? fieldOfViewCurve;
    public CameraCurve? verticalAngleCurve = new() { stDistance = 70, edDistance = 22, stValue = 51, edValue = 45 };
    public Curve shakeCurve = Curve.Linear;

    /// <summary>The deceleration of gliding, the speed at which it stops, and its greatest speed.</summary>
    public float moveAccelDecrease = 5, movePowerThreshold = 0.01f, moveMaxPower = 1.5f;

    /// <summary>The share of the distance that one unit of zooming changes.</summary>
    public float zoomDistFactor = 0.02f;
}
