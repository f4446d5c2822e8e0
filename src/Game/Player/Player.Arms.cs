namespace Orvo.Game;

public partial class Player
{
    public List<OwnArmsInfo> arms { get; } = [];

    /// <summary>The deck that goes into battle. That of a plain player has no lists until it is given one.</summary>
    public virtual ArmsDeck curDeck { get; set; }

    /// <summary>Of two arms with one id the first stays.</summary>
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

    /// <summary>The arms of the deck that the player owns.</summary>
    public List<OwnArmsInfo> Get_ArmsInfoFromDeck() =>
        [.. curDeck.armsIDs?.Select(id => Find_ArmsInfo(id)).OfType<OwnArmsInfo>() ?? []];

    /// <summary>One entry for each slot that the headquarters gives; null for an empty one.</summary>
    public List<OwnArmsInfo?> Get_ArmsInfoFromDeckIncludeEmpty() => curDeck.armsIDs is { } ids
        ? [.. Enumerable.Range(0, hqInfo?.data.formationSlot ?? 0).Select(i => i < ids.Count ? Find_ArmsInfo(ids[i]) : null)]
        : [];

    /// <summary>The skills of the deck that are in the inventory. One that was used up may still have its entry there.</summary>
    public List<SkillEquipmentInfo> Get_SkillFromDeck() =>
    [
        .. curDeck.skillIDs?.Where(id => equipments.GetValueOrDefault(id) > 0)
            .Select(id => new SkillEquipmentInfo(id, equipments[id])) ?? [],
    ];
}
