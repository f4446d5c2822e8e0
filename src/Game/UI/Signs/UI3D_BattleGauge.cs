using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The hit points over a damaged actor, and a unit's remaining lifetime. In a battle it follows its actor; in the town it hangs
/// on the anchor of a building that is being repaired.
/// </summary>
public sealed class UI3D_BattleGauge : UI3DBase
{
    const int Own = 0, Low = 1, Enemy = 2;
    const float LowShare = 0.4f;

    /// <summary>
    /// The width of the gauge in units of the template: over a soldier, over an aircraft, and for each tile of a building's side.
    /// </summary>
    const float UnitWidth = 22, AircraftWidth = 30, TileWidth = 14;

    [Wired] UIRect body = null!;
    [Wired] SceneObject _timer = null!;
    [Wired] Image _timerGauge = null!;
    [Wired] SceneObject _hp = null!;
    [Wired] Image _hpProg = null!;
    [Wired] ColorSet _hpColorSet = null!;
    ActorRef? mTargetRef;
    SceneObject? mTargetTM;
    TownSupervisor.BuildingController? mCtrl;
    bool mIsHPVisible, mIsVisible, mHasLifeTime;

    Actor? Target => mTargetRef is { isDestroyed: false } ? mTargetRef.actor : null;

    public void InitShow(ActorRef actorRef)
    {
        Open();
        mTargetRef = actorRef;
        if (Target is not { } actor)
            return;
        mTargetTM = actor.model?.tagPoint;
        SetWidth(actor.data);
        actor.onChangeHP += OnActorChangeHP;
        actor.onChangeRender += OnActorChangeRender;
        _timer.SetActive(mHasLifeTime = actor.data.lifeTime > 0);
        OnActorChangeHP(actor, false);
        OnActorChangeRender(actor);
        UpdatePosition();
    }

    public void InitShow(TownSupervisor.BuildingController ctrl)
    {
        Open();
        mCtrl = ctrl;
        SetWidth(ctrl.info.data);
        _timer.SetActive(false);
        _hp.SetActive(true);
        UpdateRepair();
    }

    /// <summary>
    /// Resets the gauge and shows it. Copies that were returned to the pool all at once are still in their last state.
    /// </summary>
    void Open()
    {
        OnRelease();
        Wake();
        Show();
    }

    void SetWidth(ActorData data) => body.SizeDelta = body.SizeDelta with
    {
        X = data switch { BuildingData building => building.gridSize * TileWidth, AircraftData => AircraftWidth, _ => UnitWidth },
    };

    public override void HideAndDespawn()
    {
        OnRelease();
        base.HideAndDespawn();
    }

    public void OnRelease()
    {
        if (Target is { } actor)
        {
            actor.onChangeHP -= OnActorChangeHP;
            actor.onChangeRender -= OnActorChangeRender;
        }
        (mTargetRef, mTargetTM, mCtrl) = (null, null, null);
    }

    void OnActorChangeHP(Actor obj, bool bySelf)
    {
        mIsHPVisible = obj.hp != 0 && obj.hp != obj.maxHP;
        if (mIsHPVisible)
            Fill(obj.hp / obj.maxHP, obj.enemy);
        _hp.SetActive(mIsVisible && mIsHPVisible);
    }

    void OnActorChangeRender(Actor obj)
    {
        mIsVisible = obj.isRendered && obj.isAlive;
        _hp.SetActive(mIsVisible && mIsHPVisible);
    }

    protected override void OnLateFrame()
    {
        if (mHasLifeTime && Target is { } actor)
            _timerGauge.FillAmount = actor.lifeTimeAmount;
        UpdatePosition();
        UpdateRepair();
    }

    void UpdatePosition()
    {
        if (!mTargetTM.Exists())
            return;
        Object.Position = mTargetTM.Position;
        Object.LocalRotation = Director.cam.ctrl.rotation;
        if (Stage.Parts.Get<ScenePicture>().Eye is not { } eye)
            return;
        // Nearer than the usual distance the gauge keeps its size on the screen; further away it shrinks with the island.
        float depth = Vector3.Dot(mTargetTM.Position - eye.Object.Position, eye.Forward);
        Object.LocalScale = new Vector3(float.Clamp(depth / SV.CameraDefaultBattleDistance, 0.1f, 1));
    }

    void UpdateRepair()
    {
        if (mCtrl is { isRepairing: true })
            Fill(mCtrl.repairHP / mCtrl.info.data.hp, isEnemy: false);
    }

    void Fill(float share, bool isEnemy)
    {
        _hpProg.FillAmount = share;
        SetColor(_hpProg, _hpColorSet[isEnemy ? Enemy : share <= LowShare ? Low : Own]);
    }

    /// <summary>Sets the colour of an image and keeps its alpha.</summary>
    public static void SetColor(Image image, Colour colour) => image.Colour = colour.WithAlpha(image.Colour.A);
}
