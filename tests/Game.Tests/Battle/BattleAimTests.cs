using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;
using static Orvo.Game.Tests.TestFight;

namespace Orvo.Game.Tests;

/// <summary>Tests which place a click on the island means, and that the aim shows it before.</summary>
public sealed class BattleAimTests : IDisposable
{
    readonly TestFight fight = new();

    static BuildingActor Tower => Battle.defenseTeamBuildings.ToArray().First(building => building.buildingData.sid == "Tower");

    /// <summary>The point of the window at which the upper half of a building is seen.</summary>
    static Vector2 HeadOf(BuildingActor building) =>
        Director.cam.ctrl.main.WorldToScreenPoint(Vector3.Lerp(building.position, building.anchorPos, 0.7f)).AsVector2();

    [Fact]
    public void ClickOnATowersHeadSendsACardToItsFootWhereTheAimHasShownIt()
    {
        fight.Begin(BattleType.Plunder);
        Battle.UncoverAll();
        Slots<UI2D_BattleMain.Base.PlayArmsSlot>()[2].Press("tgl_slot");
        Director.cam.SetPosition(Tower.position, Director.cam.props.battle.defaultDistance);
        var head = HeadOf(Tower);
        Point(InputKind.PointerMoved);
        var aim = ObjectHelper.FindAllActive<BattleAim>().Single().Object.Position;
        Point(InputKind.PointerPressed);
        Point(InputKind.PointerReleased);
        var sent = Battle.armsUsageLog.Values.Single().pos;
        Assert.InRange(Vector3.Distance(aim, sent), 0, 0.1f);
        Assert.InRange(Vector3.Distance(Tower.position, sent), 0, Tower.buildingData.gridSize);

        void Point(InputKind kind)
        {
            fight.Town.Game.Stage.Parts.Get<Input>().Feed(new InputEvent(kind, new Vector2(head.X, 720 - head.Y)));
            fight.Town.Run();
        }
    }

    [Fact]
    public void WhatTheFogHidesIsNotTouched()
    {
        fight.Begin(BattleType.Plunder);
        foreach (bool isHidden in (bool[])[true, false])
        {
            Tower.covered = isHidden;
            fight.Town.Run();
            Director.cam.ctrl.GetRayPos(new Vector3(HeadOf(Tower), 0), out var behind);
            Assert.Equal(isHidden, BattleAim.FindPlace(behind) == behind);
        }
    }

    [Fact]
    public void AimRestsWhileATowerTurnsUnderThePointer()
    {
        fight.Begin(BattleType.Plunder);
        Battle.UncoverAll();
        fight.Town.Run();
        Director.cam.SetPosition(Tower.position, Director.cam.props.battle.defaultDistance);
        var head = HeadOf(Tower);
        for (int x = -30; x <= 30; x += 10)
        {
            for (int y = -30; y <= 30; y += 10)
            {
                Director.cam.ctrl.GetRayPos(new Vector3(head.X + x, head.Y + y, 0), out var behind);
                Assert.Single(Enumerable.Range(0, 12).Select(hour => PlaceAt(30 * hour, behind)).Distinct());
            }
        }

        static Vector3 PlaceAt(float heading, Vector3 behind)
        {
            Tower.angleH = heading;
            Tower.ApplyRotation();
            return BattleAim.FindPlace(behind);
        }
    }

    public void Dispose() => fight.Dispose();
}
