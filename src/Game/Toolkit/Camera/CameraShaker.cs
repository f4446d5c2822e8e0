using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Shakes the camera with a random offset that fades.</summary>
public sealed class CameraShaker(Curve curve)
{
    readonly RandomSource random = new();
    float mShakeAmount = 0.7f;
    float mDecreaseTimeFactor = 1;

    /// <summary>The offset to add to the camera's position.</summary>
    public Vector3 dizzyPos { get; private set; }

    /// <summary>Starts shaking for an impact: the nearer it is, the stronger.</summary>
    public void Shake(Vector3 camPos, Vector3 impactPos, float factor)
    {
        float reach = SV.CameraShakeImpactRadius;
        float strength = MathF.Max(0, reach - Vector3.Distance(camPos, impactPos)) / reach * factor;
        Shake(SV.CameraShakeTime, curve.At(strength));
    }

    /// <summary>Starts shaking with a strength that fades within some seconds.</summary>
    public void Shake(float time, float amount)
    {
        mShakeAmount = amount;
        mDecreaseTimeFactor = amount / time;
    }

    public void Stop()
    {
        mShakeAmount = 0;
        dizzyPos = Vector3.Zero;
    }

    /// <summary>Updates the offset.</summary>
    /// <returns>Whether the camera is still shaking.</returns>
    public bool Update(float deltaTime)
    {
        mShakeAmount -= mDecreaseTimeFactor * deltaTime;
        if (mShakeAmount > 0)
        {
            dizzyPos = random.InSphere() * mShakeAmount;
            return true;
        }
        Stop(); // also when a blast too far off to be felt has taken the place of a near one
        return false;
    }
}
