using static Orvo.Fixtures.TestBattle;

namespace Orvo.Game.Tests;

/// <summary>Each skill does what its card says.</summary>
public sealed class SkillTests : IDisposable
{
    readonly TestBattle test = new();

    public void Dispose() => test.Dispose();

    [Fact]
    public void Beacon_lights_a_disc_once_a_battle()
    {
        test.Begin("BeaconSkill", ("GoldStore", 11, 0), ("GoldStore", -17, 0));
        Use(15, 0);
        Run(2);
        Assert.Equal((false, true), (Building(0).covered, Building(1).covered));
        Assert.False(Battle.UseSkill(0, Attack.equipSkillInfo[0].equipDataID, At(-17, 0)));
        Assert.Equal([1], Attack.GetUsedSkillInfo().counts);
    }

    [Fact]
    public void Scanner_lifts_the_fog_in_widening_rings()
    {
        test.Begin("ScannerSkill", ("Mine", 3, 0), ("Mine", 0, 6), ("Mine", -8, 0), ("Mine", 0, -10));
        Launch(0, 0);
        RunUntil(() => !Building(0).covered);
        Assert.All(Defence.buildings[1..4], mine => Assert.Equal(6, RunUntil(() => !mine.covered), 0.05));
    }

    [Fact]
    public void Scanner_draws_the_fire_of_watchtowers_for_a_minute()
    {
        test.Begin("ScannerSkill", ("Tower:10", 0, 0));
        var scanner = Launch(0, 0);
        Run(3);
        var hits = HitsOn(Dummy(0, -7));
        Run(50);
        Assert.Empty(hits);
        Assert.True(scanner is { isPlaying: true, hp: > 0 });
        RunUntil(() => hits.Count > 0);
    }

    [Fact]
    public void Rain_heals_those_who_stand_in_it_up_to_their_full_strength()
    {
        test.Begin("RainSkill");
        UnitActor[] troops = [Dummy(0, 0), Dummy(2, 0), Dummy(13, 0)];
        Array.ForEach(troops, unit => Battle.Damage(unit, unit == troops[1] ? 25 : 2500));
        Use(0, 0);
        RunUntil(() => Lost(troops[0]) < 2500);
        Run(0.6f);
        Assert.Equal(2500 - 3 * 0.15 * troops[0].maxHP, Lost(troops[0]), 0.1);
        Assert.Equal((0, 2500), (Lost(troops[1]), Lost(troops[2])));
        Run(41);
        Assert.Equal(1, troops[0].affectModule!.affectCount);
    }

    [Fact]
    public void Thunder_stuns_defences_for_twenty_seconds()
    {
        test.Begin("ThunderSkill", ("Tower", 0, 0));
        var hits = HitsOn(Dummy(0, -7));
        Use(0, 0);
        RunUntil(() => !Building(0).isActiveActor);
        Run(0.6f);
        hits.Clear();
        Assert.Equal(20 - 0.6, RunUntil(() => Building(0).isActiveActor), 0.05);
        Assert.Empty(hits);
        RunUntil(() => hits.Count > 0);
    }

    [Fact]
    public void Wind_hurries_troops_as_long_as_they_are_in_it()
    {
        test.Begin("WindSkill");
        var runner = Drop("Rifleman", -2, -2);
        RunUntil(() => runner.isMoving);
        Use(0, 0);
        RunUntil(() => runner.IsAffected);
        Assert.Equal(3 * 1.3, Speed(), 0.01);
        Assert.Equal(3, runner.GetStateValue(AFFECT_STATE.CHARGESPEED));
        RunUntil(() => !runner.IsAffected, most: 5);
        Assert.Equal(3, Speed(), 0.01);

        float Speed()
        {
            Run(0.04f);
            var from = runner.position;
            Run(0.5f);
            return Math.DistanceOnYFlat(from, runner.position) * 2;
        }
    }

    [Fact]
    public void Embers_burn_two_thirds_of_each_building_near_them()
    {
        test.Begin("EmberSkill", ("GoldStore", 0, 0), ("Tower:9", 3, 0), ("GoldStore", -9, 0));
        Use(0, 0);
        Run(12);
        Assert.All(Defence.buildings[..2], building => Assert.InRange(Lost(building) / building.maxHP, 0.664, 0.701));
        Assert.Equal(0, Lost(Building(2)));
    }

    [Fact]
    public void Lullaby_makes_defences_shoot_more_slowly()
    {
        test.Begin("LullabySkill", ("Tower", 0, 0));
        var hits = HitsOn(Dummy(0, -7));
        Use(0, 0);
        Run(39);
        Assert.Equal(0.8 / 0.3, hits[^1].Time - hits[^2].Time, 0.05);
        Run(7);
        Assert.Equal(0.8, hits[^1].Time - hits[^2].Time, 0.05);
    }

    [Fact]
    public void Lancers_come_at_once_but_no_skill_comes_to_a_guild_war()
    {
        test.Begin("LancerSkill");
        Use(0, 0);
        Assert.Equal(["Lancer", "Lancer", "Lancer"], Attack.units.Select(unit => unit.data.sid));

        test.Begin("LancerSkill", null, OrvoC.BattleType.ClanWar);
        Assert.False(Battle.UseSkill(0, Attack.equipSkillInfo[0].equipDataID, At(0, 0)));
    }

    [Fact]
    public void Effects_add_up_but_the_same_one_only_begins_anew()
    {
        test.Begin("");
        var unit = Drop("Rifleman", 0, 0);
        unit.AddAffect(AffectOf("Hurry"), 1, true, 1);
        unit.AddAffect(AffectOf("Drowsy"), 2, false, 0);
        Run(0.8f);
        unit.AddAffect(AffectOf("Hurry"), 3, true, 1);
        unit.RemoveAffect(AffectOf("Hurry"), 1); // who gave it before has no say any more
        Run(0.8f);
        Assert.Equal(1 + 2 - 0.7, unit.GetStateValue(AFFECT_STATE.CHARGESPEED), 0.001);
        Run(0.3f);
        Assert.Equal(0.3, unit.GetStateValue(AFFECT_STATE.CHARGESPEED), 0.001);
        unit.Destruct();
        Assert.False(unit.IsAffected);
    }
}
