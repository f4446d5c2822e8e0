using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A value that follows the camera's distance.</summary>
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

/// <summary>How the camera stands in one mode: town, battle or world map. Distances are in tiles, angles in degrees.</summary>
public sealed class CameraProperty
{
    public float fieldOfView = 35;
    public float nearClipPlane = 2;
    public float farClipPlane = 900;

    /// <summary>Where it looks: 0 along z, 90 along x.</summary>
    public float hAngle = 45;

    /// <summary>How far down it looks on the world map.</summary>
    public float vAngle;

    /// <summary>Where it stands on the world map.</summary>
    public Vector3 postion;

    public Rect viewportRect = new(0, 0, 1, 1);
    public float defaultDistance = 40;
    public float minDistance = 22;
    public float maxDistance = 70;

    /// <summary>How far a pinch may pass these two until the fingers are lifted.</summary>
    public float dampDistance = 5;

    /// <summary>How large signs in the world are at the least and the greatest distance.</summary>
    public float ui3DMinScale = 0.58f, ui3DMaxScale = 1.3f;

    /// <summary>The move with which a scene opens.</summary>
    public float introDistance = 60, introTime = 1.2f;
    public Curve introCurve = Curve.Smooth;
}

/// <summary>What the authors have set for the cameras.</summary>
public sealed class CameraProperties
{
    public Camera cameraMain = null!;

    /// <summary>Draws the signs in the world; follows the main one.</summary>
    public Camera camera3DUI = null!;

    public Camera camera2DUI = null!;
    public CameraProperty town = new() { introTime = 0.8f }; // it ends as the curtain has opened
    public CameraProperty battle = new();
    public CameraProperty world = new() { fieldOfView = 40, hAngle = 180, vAngle = 46.6f, postion = new Vector3(0, 37.3f, 1000) };
    public CameraCurve? fieldOfViewCurve;
    public CameraCurve? verticalAngleCurve = new() { stDistance = 70, edDistance = 22, stValue = 51, edValue = 45 };
    public Curve shakeCurve = Curve.Linear;

    /// <summary>How fast gliding dies away, how slow it may get, and how fast it may be at the most.</summary>
    public float moveAccelDecrease = 5, movePowerThreshold = 0.01f, moveMaxPower = 1.5f;

    /// <summary>The part of the distance that one unit of zooming changes.</summary>
    public float zoomDistFactor = 0.02f;
}
