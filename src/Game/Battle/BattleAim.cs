using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Lies on the island under the mouse and shows what a click would do there: the reach of the chosen card, faint while that is
/// not ready, or a cross where it cannot go. A finger has no place before it taps, so there is none for it.
/// </summary>
[OnlyShows]
public sealed class BattleAim : Component
{
    const float LeastRadius = 1.5f, Faint = 0.3f;

    [Wired] SceneObject _reach = null!, _refused = null!;
    [Wired] SpriteRenderer _area = null!, _ring = null!;

    static BattleSupervisor Battle => Director.battle;

    protected override void OnLateFrame()
    {
        Vector3 ground = default;
        var sent = Battle.FindActive(out bool isReady);
        bool isAiming = sent is not null && Kernel.input is InputMouse && !Stage.Parts.Get<Pointers>().IsOverObject()
            && Director.cam.ctrl.GetRayPos(Kernel.input.position, out ground);
        bool isOpen = isAiming && Battle.map!.IsValidBuildPos(ground, GridSpace.World);
        _reach.SetActive(isOpen);
        _refused.SetActive(isAiming && !isOpen);
        if (!isAiming)
            return;
        float radius = MathF.Max(LeastRadius, ReachOf(sent!));
        Object.Position = isOpen ? ground : BattleInvalidMark.AboveWoods(ground);
        _reach.LocalScale = new Vector3(radius, radius, 1);
        (_ring.Colour, _area.Enabled) = (Colour.White with { A = isReady ? 1 : Faint }, isReady);
    }

    static float ReachOf(ActorData row) => row switch
    {
        UnitData or AircraftData { aircraftType: AIRCRAFT_TYPE.DROPSHIP } => Constants.TROOPS_DISEMBARK_RANDOM_RADIUS,
        AircraftData { aircraftType: AIRCRAFT_TYPE.SCANNER } scanner => scanner.detectRadius,
        AircraftData aircraft => aircraft.damageRadius + aircraft.spreadRadius,
        GeneratorData generator => generator.range,
        _ => 0,
    };
}
