using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The mark on the island under the mouse that shows what a click would do there: the circle or strip that the chosen card
/// reaches, faint while the card is not ready, or a cross where it cannot go. A finger does not hover, so it gets no mark.
/// </summary>
[OnlyShows]
public sealed class BattleAim : Component
{
    const float LeastRadius = 1.5f, Faint = 0.3f;

    [Wired] SceneObject _reach = null!, _strip = null!, _refused = null!;
    [Wired] SpriteRenderer _area = null!, _ring = null!, _stripArea = null!;

    /// <summary>A dark line and a white one on it, which together show on any ground.</summary>
    [Wired] LineRenderer[] _stripEdges = [];

    static BattleSupervisor Battle => Director.battle;

    /// <summary>
    /// The place that a pointer over a point of the ground means. In front of that point may be a building, and the ground that
    /// it hides lies tiles behind it: then it is the ground below the wall or roof that the pointer touches. That stays the same
    /// while a tower turns under a pointer that rests.
    /// </summary>
    public static Vector3 FindPlace(Vector3 ground)
    {
        var eye = Director.cam.ctrl.position;
        float nearest = Vector3.Distance(eye, ground);
        var ray = new Ray(eye, (ground - eye) / nearest);
        foreach (var building in Battle.defenseTeamBuildings)
        {
            if (building.IsHit(ray, out float distance, isStill: true) && distance < nearest)
                (nearest, ground) = (distance, ray.At(distance) with { Y = 0 });
        }
        return ground;
    }

    protected override void OnLateFrame()
    {
        Vector3 ground = default;
        var sent = Battle.FindActive(out bool isReady);
        bool isAiming = sent is not null && Kernel.input is InputMouse && !Stage.Parts.Get<Pointers>().IsOverObject()
            && Director.cam.ctrl.GetRayPos(Kernel.input.position, out ground);
        if (isAiming)
            ground = FindPlace(ground);
        bool isOpen = isAiming && Battle.IsTarget(ref ground);
        var strip = isOpen && sent is AircraftData aircraft ? AircraftActor.WorkingRectOf(aircraft, ground, Battle.map!) : null;
        _reach.SetActive(isOpen && strip is null);
        _strip.SetActive(strip is not null);
        _refused.SetActive(isAiming && !isOpen);
        if (!isAiming)
            return;
        Object.Position = isOpen ? ground : BattleInvalidMark.AboveWoods(ground);
        float alpha = isReady ? 1 : Faint;
        _ring.Colour = Colour.White.WithAlpha(alpha);
        _area.Enabled = _stripArea.Enabled = isReady;
        float radius = MathF.Max(LeastRadius, ReachOf(sent!));
        _reach.LocalScale = new Vector3(radius, radius, 1);
        if (strip is { } rect)
            LayStrip(rect, alpha);
    }

    void LayStrip(Rect rect, float alpha)
    {
        _strip.Position = new Vector3(rect.Center.X, _strip.Position.Y, rect.Center.Y);
        _stripArea.Object.LocalScale = new Vector3(rect.Width, 1, rect.Height);
        float x = rect.Width / 2, y = rect.Height / 2;
        foreach (var edge in _stripEdges)
        {
            edge.SetPoints([new(-x, -y, 0), new(-x, y, 0), new(x, y, 0), new(x, -y, 0)]);
            edge.StartColour = edge.EndColour = edge.StartColour.WithAlpha(alpha);
        }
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
