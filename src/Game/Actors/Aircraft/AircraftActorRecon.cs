using System.Numerics;

namespace Orvo.Game;

/// <summary>An aircraft that crosses the whole island along one column of tiles, and lifts the fog below it.</summary>
public sealed class AircraftActorRecon : AircraftActor
{
    public override WorkingType workingType => WorkingType.Line;

    public override void Play(Vector3 target, Map map)
    {
        base.Play(Snap(target, map), map);
        LookAroundOnNewTile(isFirst: true);
    }

    protected override Vector3 GenReachPos(Vector3 target) => target with { Z = curMap!.rect.Top };

    protected override void OnWorking(float deltaTime) => LookAroundOnNewTile();

    protected override void OnReached()
    {
        DestructSelf();
        LogSuccess();
    }

    protected override void OnTerminate()
    {
        base.OnTerminate();
        Dispose();
    }
}
