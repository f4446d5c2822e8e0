using Orvo.Runtime;

namespace Orvo.Game;

// Some of the player's troops stroll about the town as soon as it has an armory. They are only decoration.
public sealed partial class TownSupervisor
{
    const int MostTroopKinds = 2;
    const float TroopRadius = 5;

    readonly List<UnitActorAttendant> mDynamicArmsUnit = [];
    SceneObject? mDynamicElementsTM;

    /// <summary>The rows of the troops that the player's dropships carry.</summary>
    public static IEnumerable<UnitData> TroopRows() => Director.my!.arms.Select(static arm => arm.data).OfType<AircraftData>()
        .Where(static row => row.aircraftType == AIRCRAFT_TYPE.DROPSHIP)
        .Select(static barge => DataHelper.GetActorData(barge.airdropId, barge.lv)).OfType<UnitData>();

    public void GenerateDynamicArms()
    {
        ReleaseDynamicArms();
        if (armoryController is not { } armory
            || map.GetMovableTilesInRange(armory.actor.position, TroopRadius) is not [_, ..] tiles)
            return;
        if (!mDynamicElementsTM.Exists())
            mDynamicElementsTM = new SceneObject("DynamicElements");
        foreach (var row in TroopRows().Shuffle().Take(MostTroopKinds))
        {
            foreach (var unit in ActorFactory.GenerateTownUnits(row))
            {
                unit.Object.SetParent(mDynamicElementsTM);
                unit.Object.SetActive(true);
                unit.Place(tiles[Extension_List.rng.Range(0, tiles.Count)].position);
                unit.Initialize(OrvoC.ActorState.Default, this, 0, row, OrvoC.Team.Attack, 0, false, 1);
                unit.Play(map);
                unit.StartWork();
                mDynamicArmsUnit.Add(unit);
            }
        }
    }

    public void ReleaseDynamicArms()
    {
        foreach (var unit in mDynamicArmsUnit)
            unit.Dispose();
        mDynamicArmsUnit.Clear();
    }
}
