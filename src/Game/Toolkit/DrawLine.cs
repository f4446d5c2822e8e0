using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Draws a line from its own object to another one, and keeps it up to date.</summary>
public sealed class DrawLine : Component
{
    [Setting] SceneObject? destination;

    public SceneObject? Destination { get => destination; set => destination = value; }

    protected override void OnEnabled() => StartTask(Follow());

    protected override void OnDisabled() => StopTasks();

    IEnumerator Follow()
    {
        var line = Object.Get<ILinePoints>();
        while (line is not null && destination.Exists())
        {
            line.SetPoint(0, Object.Position);
            line.SetPoint(1, destination.Position);
            yield return Wait.Step;
        }
    }
}
