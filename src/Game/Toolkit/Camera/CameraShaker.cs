using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A random camera offset that fades.</summary>
public sealed class CameraShaker(Curve curve)
{
    readonly RandomSource random = new();
    float mShakeAmount = 0.7f;
    float mDecreaseTimeFactor = 1;

    /// <summary>What is added to the camera's place.</summary>
    public Vector3 dizzyPos { get; private set; }

    /// <summary>Shakes for an impact: the nearer, the stronger.</summary>
    public void Shake(Vector3 camPos, Vector3 impactPos, float factor)
    {
        float reach = SV.CameraShakeImpactRadius;
        float strength = MathF.Max(0, reach - Vector3.Distance(camPos, impactPos)) / reach * factor;
        Shake(SV.CameraShakeTime, curve.At(strength));
    }

    /// <summary>Shakes by an amount that is gone after some seconds.</summary>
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

    /// <returns>Whether it still shakes.</returns>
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
