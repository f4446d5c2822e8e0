namespace Orvo.Game;

public static partial class ResHelper
{
    /// <summary>The amount that a producer has ready.</summary>
    public static int CalcHarvestableRes(OwnBuildingInfo building, long now) =>
        CalcHarvestableRes(building.data, now - building.harvestTime, building.temporaryRes);

    /// <summary>The amount that a producer has ready some seconds after a harvest that left something in it.</summary>
    public static int CalcHarvestableRes(BuildingData data, long seconds, int leftOver)
    {
        if (data.producePerHour <= 0 || seconds <= 0)
            return int.Min(leftOver, data.produceMax);
        float hoursToFill = MathF.Ceiling((float)data.produceMax / data.producePerHour);
        float hours = (float)(seconds * NetTimer.SEC2HOUR);
        int produced = (int)MathF.Floor(float.Min(hoursToFill, hours) * data.producePerHour);
        return int.Min(produced + leftOver, data.produceMax);
    }

    /// <summary>The number of items that a workshop has ready.</summary>
    public static int CalcHarvestableEquip(OwnBuildingInfo building, long now) =>
        CalcHarvestableEquip(building.data, now - building.harvestTime);

    /// <summary>The number of items that a workshop has ready some seconds after a harvest.</summary>
    public static int CalcHarvestableEquip(BuildingData data, long seconds)
    {
        if (data.produceHourPerEquip <= 0 || seconds <= 0)
            return 0;
        long window = long.Min((long)(data.produceHourPerEquip * data.equipProduceMax), seconds);
        return int.Min(data.equipProduceMax, (int)MathF.Floor(window / data.produceHourPerEquip));
    }

    /// <summary>Whether a producer is producing a resource that can be plundered.</summary>
    public static bool IsProduceableBuilding(OwnBuildingInfo building) =>
        building.data.produceResource <= RESOURCE_TYPE.TITANIUM && building.buildStartTime < 1;
}
