/*
 * Turns one side of a battle into a JSON node and back. Serialize writes the plain values and the
 * resource arrays under fixed keys, and Deserialize looks up the same keys, so a key must change
 * in both. The totals are not written: Deserialize ends with Count, which works them out again.
 * ReplayBattleProcedure starts from an empty side, fills it through Deserialize in its
 * constructor, and then pays for cards without asking whether they can be used.
 */
namespace Orvo.Game;

/// <summary>Writes and reads a side in the battle's record, in its state at the start of the battle.</summary>
public partial class BattleProcedure
{
    public JSONNode Serialize()
    {
        var node = JSONNode.Object(
            ("Index", playerIndex), ("uid", uid), ("Nickname", nickName), ("Level", level), ("TierPoint", tierPoint),
            ("GuildEID", guildEmblemID), ("GuildName", guildName), ("Team", team.ToString()), ("MapFile", stageAsset),
            ("ThemeID", themeID), ("LostStar", lostStar), ("CoverInfo", ConvertHelper.ToString(mapCoverInfo)),
            ("Res", Write(resource)), ("MaxRes", Write(maxResource)), ("PillagableRes", Write(pillagable)));
        AddList("Building", buildingInfo, SerializeBuildingInfo);
        AddList("Obstacle", openObstacleAreaIDs, id => id);
        // An empty slot of the deck is written as dataID 0 instead of being left out, so the later
        // arms keep their positions. DeserializeArmsInfo turns the 0 back into null.
        AddList("Arms", armsInfo, arms => JSONNode.Object(("dataID", arms?.dataID ?? 0), ("level", arms?.level ?? 0)));
        AddList("Equipments", equipSkillInfo, skill => JSONNode.Object(("dataID", skill.equipDataID), ("count", skill.count)));
        return node;

        void AddList<T>(string key, IReadOnlyCollection<T> items, Func<T, JSONNode> write)
        {
            // An empty list leaves its key out of the node, so Deserialize then asks for the Items
            // of an absent key.
            if (items.Count > 0)
                node[key] = JSONNode.Array(items, write);
        }
    }

    public void Deserialize(JSONNode node)
    {
        (playerIndex, uid, nickName, level) = (node["Index"].Int, node["uid"].Long, node["Nickname"].Text, node["Level"].Int);
        (tierPoint, guildEmblemID, guildName) = (node["TierPoint"].Int, node["GuildEID"].UInt, node["GuildName"].Text);
        (team, stageAsset, themeID) = (node.GetEnum<OrvoC.Team>("Team"), node["MapFile"].Text, node["ThemeID"].UInt);
        (lostStar, mapCoverInfo) = (node["LostStar"].Int, ConvertHelper.ToBytes(node["CoverInfo"].Text));
        (resource, maxResource) = (Read(node["Res"], ResHelper.MAX), Read(node["MaxRes"], ResHelper.MAX));
        pillagable = Read(node["PillagableRes"], ResHelper.MAX_PILLAGE_RES);
        buildingInfo = [.. node["Building"].Items.Select(DeserializeBuildingInfo)];
        openObstacleAreaIDs = [.. node["Obstacle"].Items.Select(id => id.UInt)];
        armsInfo = [.. node["Arms"].Items.Select(DeserializeArmsInfo)];
        equipSkillInfo =
            [.. node["Equipments"].Items.Select(skill => new SkillEquipmentInfo(skill["dataID"].UInt, skill["count"].Int))];
        // Count has to come last, since it reads buildingInfo and pillagable. A building recorded
        // with damagedHP at or above its hp counts as destroyed from the start.
        Count();
    }

    static JSONNode SerializeBuildingInfo(OwnBuildingInfo info) => JSONNode.Object(
        ("dataID", info.dataID), ("level", info.level), ("position", info.centerPosition.ToString()),
        ("upgrade time", info.buildStartTime), ("DamagedHP", info.damagedHP), ("PillagableRes", Write(info.pillagableRes)));

    static OwnBuildingInfo DeserializeBuildingInfo(JSONNode node) => new()
    {
        dataID = node["dataID"].UInt, level = node["level"].Int, centerPosition = Point2.ToPoint2(node["position"].Text),
        buildStartTime = node["upgrade time"].Long, damagedHP = node["DamagedHP"].Int,
        pillagableRes = Read(node["PillagableRes"], ResHelper.MAX_PILLAGE_RES),
    };

    static OwnArmsInfo? DeserializeArmsInfo(JSONNode node) =>
        node["dataID"].UInt is not 0 and var id ? new OwnArmsInfo { dataID = id, level = node["level"].Int } : null;

    static JSONNode Write(int[] amounts) => JSONNode.Array(amounts, amount => amount);

    /// <summary>
    /// The length comes from count and not from the record, because other code indexes these arrays
    /// by kind of resource. With a count of 3, a stored array of five gives its first three
    /// amounts.
    /// </summary>
    static int[] Read(JSONNode amounts, int count) => [.. Enumerable.Range(0, count).Select(i => amounts[i].Int)];
}

/// <summary>A side of a replay. It accepts every use of a card that the record holds.</summary>
public sealed class ReplayBattleProcedure : BattleProcedure
{
    /// <summary>
    /// The record does not hold the enemy flag, so the caller supplies it.
    /// </summary>
    public ReplayBattleProcedure(JSONNode record, bool enemy) : base(enemy) => Deserialize(record);

    public override bool IsUsableArms(uint dataID) => true;

    public override bool IsUsableSkill(uint equipmentID) => true;

    public override bool UseArms(uint dataID)
    {
        // The card's stat is the only condition: without one nothing is paid and the use is
        // reported as failed.
        if (!GetArmsStat(dataID, out var stat))
            return false;
        Pay(stat);
        return true;
    }

    public override bool UseSkill(uint equipmentID)
    {
        if (!GetSkillStat(equipmentID, out var stat))
            return false;
        Spend(stat);
        return true;
    }
}
