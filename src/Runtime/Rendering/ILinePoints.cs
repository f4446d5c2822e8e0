using System.Numerics;

namespace Orvo.Runtime;

/// <summary>A component that draws a line through points of the world.</summary>
public interface ILinePoints
{
    void SetPoint(int index, Vector3 position);
}
