using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The traces of a raid: damaged buildings, and marks where troops landed and rockets struck.</summary>
public sealed partial class TownSupervisor
{
    /// <summary>An impact mark on the ground, which the player can tidy away.</summary>
    public sealed class PointOfImpactFx : Component
    {
        const string fx_restore = "Restore";

        protected override void OnWake()
        {
            if (Object.Get<AutoDestructionFx>() is null)
                Object.Add<AutoDestructionFx>();
        }

        public void Restore() => Object.Get<Animator>()?.SetTrigger(fx_restore);
    }

    readonly List<PointOfImpactFx> mPointOfImpacts = [];
    PointOfImpactFx? mUnitLandingFxTemplate, mMissImpactFxTemplate;

    static RandomSource Chance => GameContext.Of<RandomSource>();

    public void RepairBuildingAll()
    {
        foreach (var ctrl in mBuildingCtrls)
        {
            if (ctrl.isRepairing)
                ctrl.CompleteRepair();
        }
    }

    void InitPointOfImpact()
    {
        mUnitLandingFxTemplate ??= MakeTemplate(OrvoPath.ASSET_UNIT_DAMAGE_FX);
        mMissImpactFxTemplate ??= MakeTemplate(OrvoPath.ASSET_MISSILE_DAMAGE_FX);

        static PointOfImpactFx? MakeTemplate(string name)
        {
            var asset = Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_FX, name);
            var template = ObjectHelper.Instantiate<PointOfImpactFx>(asset);
            template?.CreatePool(0);
            return template;
        }
    }

    /// <summary>Shows the impact marks that came with the login, once.</summary>
    void CheckPointOfImpact()
    {
        foreach (var poi in mPlayer.PopPointOfImpact())
        {
            var template = poi.type switch
            {
                OrvoC.PointOfImpactType.UnitLanding => mUnitLandingFxTemplate,
                OrvoC.PointOfImpactType.MissileImpact => mMissImpactFxTemplate,
                _ => null,
            };
            if (template is null)
                continue;
            var mark = template.Spawn(mRegion!.Object); // it is hidden with the town
            mark.Object.Position = GetPointOfImpact(poi);
            mPointOfImpacts.Add(mark);
        }
    }

    /// <summary>
    /// The place of an impact mark: a free tile of the section that was hit, or the world's origin if there is none.
    /// </summary>
    Vector3 GetPointOfImpact(MyPlayer.PointOfImpact poi)
    {
        if (mMap.GetMapSection(poi.sectPt.x, poi.sectPt.y) is not { } section)
            return Vector3.Zero;
        var free = new List<Point2>();
        for (int x = section.minBuildPos.x; x < section.maxBuildPos.x; x++)
        {
            for (int y = section.minBuildPos.y; y < section.maxBuildPos.y; y++)
            {
                if (mMap.IsBuildable(x, y))
                    free.Add(new Point2(x, y));
            }
        }
        return free.Count == 0 ? Vector3.Zero : mMap.BuildPoint_To_Position(free[Chance.Range(0, free.Count)], GridSpace.World);
    }

    void RestorePointOfImpact() => mPointOfImpacts.ForEach(static mark => mark.Restore());

    void ReleasePointOfImpact()
    {
        mUnitLandingFxTemplate?.DespawnAll();
        mMissImpactFxTemplate?.DespawnAll();
        mPointOfImpacts.Clear();
    }
}
