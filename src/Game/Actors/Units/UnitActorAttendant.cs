using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A resident of the town, who stands about at some building, strolls to another one, and says a word now and then.
/// </summary>
public sealed class UnitActorAttendant : UnitActorWorker
{
    /// <summary>How much wider than a building the square is in which its residents stand.</summary>
    public const int around_size = 4;

    public const float sound_delay_min = 60, sound_delay_max = 120;
    public const string sound_name = "signature_resident";

    /// <summary>Seconds until a resident leaves a place on which a building was put.</summary>
    const float MostInTheWay = 0.5f;

    float mSndDelay = sound_delay_min;

    public void StartWork()
    {
        StopMove();
        SkipDrop();
        PrepareSounds(sound_name);
        target = GetRandomTarget();
        Place(GetTargetTile());
        angleH = whim.Range(0f, 360);
        ApplyRotation();
        mSndDelay = whim.Range(sound_delay_min, sound_delay_max);
        SwitchState(Working());
    }

    public override void WorkResume()
    {
        base.WorkResume();
        StartWork();
    }

    public static BuildingActor? GetRandomTarget() =>
        Director.town.buildingCtrls is { Count: > 0 } all ? all[whim.Range(0, all.Count)].actor : null;

    public TileM? GetTargetTile() => PickTile(around_size);

    /// <summary>Starts a walk to a random building.</summary>
    public bool Roaming(Action<bool>? onReached)
    {
        target = GetRandomTarget();
        return Trace(onReached);
    }

    public bool Trace(Action<bool>? onReached) => MoveTo(GetTargetTile(), onReached);

    protected override void OnFrame(float deltaTime)
    {
        if ((mSndDelay -= deltaTime) >= 0)
            return;
        if (whim.Range(0, 2) == 0 && visible)
            PlaySound(sound_name, Object);
        mSndDelay = whim.Range(sound_delay_min, sound_delay_max);
    }

    /// <summary>Lets the resident stand and stroll in turns.</summary>
    IEnumerator Working()
    {
        while (true)
        {
            angleH = whim.Range(0f, 360);
            for (float left = whim.Range(10f, 30); left >= 0; left -= fsmDeltaTime)
            {
                if (curMap?.GetMoveTile(curMap.Position_To_MovePoint(position)) is { enable: false }) // a building was put here
                    left = float.Min(left, MostInTheWay);
                yield return null;
            }
            while (target.Exists() && !target.isOnGround)
                yield return null;
            Roaming(null);
            while (isMoving)
                yield return null;
        }
    }
}
