using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// An engineer, who walks from the office to a construction site, hammers there from all sides, and goes home when the work is
/// done.
/// </summary>
public sealed class UnitActorEngineer : UnitActorWorker
{
    public const string ani_fire = "Fire", sound_work_name = "signature_worker";

    /// <summary>Seconds between two blows, between two sounds, and between two places.</summary>
    const float BlowSeconds = 5, SoundSeconds = 20, PlaceSeconds = 10;

    Point2 mTargetPt;
    bool mGoOffice;

    public BuildingActorOffice? office { get; private set; }
    public bool isNotWorking => !target.Exists();

    /// <summary>
    /// Sends the engineer to a site. One who is on the way home turns round; otherwise the engineer comes out of the door, or is
    /// found at work.
    /// </summary>
    public void StartWork(BuildingActorOffice home, BuildingActor site, bool newGenerate)
    {
        StopMove();
        (office, target, mTargetPt) = (home, site, site.centerPoint);
        if (!mGoOffice)
            Place(newGenerate ? home.GetDoorTile() : GetTargetTile());
        SwitchState(mGoOffice || newGenerate ? GoWorking() : Working());
        mGoOffice = false;
    }

    public void EndWork()
    {
        (target, mGoOffice) = (null, true);
        SwitchState(GoOffice());
    }

    public override void WorkResume()
    {
        base.WorkResume();
        if (isNotWorking)
        {
            OnHome();
            return;
        }
        Place(GetTargetTile());
        SwitchState(Working());
    }

    /// <summary>A random free tile at the walls of the site.</summary>
    public TileM? GetTargetTile()
    {
        if (target.Exists())
            mTargetPt = target.centerPoint;
        return PickTile(0);
    }

    public bool Trace(Action<bool> onReached) => MoveTo(GetTargetTile(), onReached);

    public void OnReached(bool reached)
    {
        if (target.Exists())
            TurnTowards(target.position);
    }

    public void OnHome()
    {
        DestructSelf();
        mGoOffice = false;
    }

    protected override void OnPlay()
    {
        base.OnPlay();
        mGoOffice = false;
        PrepareSounds(sound_work_name);
        PlaySound(unitData.unitDropSound, Object);
    }

    IEnumerator GoWorking()
    {
        while (!IsTargetOnGround())
            yield return null;
        Trace(_ => SwitchState(Working()));
    }

    IEnumerator Working()
    {
        OnReached(true);
        float sinceBlow = whim.Range(0, BlowSeconds), sinceMove = whim.Range(0, PlaceSeconds), sinceSound = 0;
        Action<bool> faceSite = OnReached;
        while (!isNotWorking)
        {
            if (target!.centerPoint != mTargetPt)
            {
                StopMove();
                if (IsTargetOnGround())
                    Trace(faceSite);
            }
            if (!isMoving)
                Work(fsmDeltaTime);
            yield return null;
        }
        SetState(GoOffice());

        void Work(float dt)
        {
            sinceSound += dt;
            if ((sinceBlow += dt) >= BlowSeconds)
            {
                sinceBlow = 0;
                model?.SetAniTrigger(ani_fire);
                if (sinceSound > SoundSeconds)
                {
                    sinceSound = 0;
                    PlaySound(sound_work_name, Object);
                }
            }
            if ((sinceMove += dt) < PlaceSeconds)
                return;
            sinceMove = 0;
            if (IsTargetOnGround())
                Trace(faceSite);
        }
    }

    IEnumerator GoOffice()
    {
        mGoOffice = true;
        StopMove();
        if (!office.Exists() || !MoveTo(office.GetDoorTile(), _ => OnHome()))
            OnHome();
        yield break;
    }
}
