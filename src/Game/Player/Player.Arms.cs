namespace Orvo.Game;

public partial class Player
{
    public List<OwnArmsInfo> arms { get; } = [];

    /// <summary>The deck that goes into battle. A plain player's deck has no lists until one is set.</summary>
    public virtual ArmsDeck curDeck { get; set; }

    /// <summary>Adds an arm. If the player already has one with this id, that one stays.</summary>
    public OwnArmsInfo Add_ArmsInfo(OwnArmsInfo info)
    {
        if (Find_ArmsInfo(info.dataID) is null)
            arms.Add(info);
        return info;
    }

    public OwnArmsInfo? Find_ArmsInfo(long dataID)
    {
        foreach (var arm in arms)
        {
            if (arm.dataID == dataID)
                return arm;
        }
        return null;
    }

    public void Remove_ArmsInfo(OwnArmsInfo info) => arms.Remove(info);

    /// <summary>The player's arms in the current deck.</summary>
    public List<OwnArmsInfo> Get_ArmsInfoFromDeck() =>
        [.. curDeck.armsIDs?.Select(id => Find_ArmsInfo(id)).OfType<OwnArmsInfo>() ?? []];

    /// <summary>The arms of the current deck, one entry for each slot of the headquarters; null for an empty slot.</summary>
    public List<OwnArmsInfo?> Get_ArmsInfoFromDeckIncludeEmpty() => curDeck.armsIDs is { } ids
        ? [.. Enumerable.Range(0, hqInfo?.data.formationSlot ?? 0).Select(i => i < ids.Count ? Find_ArmsInfo(ids[i]) : null)]
        : [];

    /// <summary>
    /// The skills of the deck that are in the inventory. A skill that was used up may still have its entry there.
    /// </summary>
    public List<SkillEquipmentInfo> Get_SkillFromDeck() =>
    [
        .. curDeck.skillIDs?.Where(id => equipments.GetValueOrDefault(id) > 0)
            .Select(id => new SkillEquipmentInfo(id, equipments[id])) ?? [],
    ];
}
