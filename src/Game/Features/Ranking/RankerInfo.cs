namespace Orvo.Game;

/// <summary>One row of a ranking. Only rows of a group have round points and battles.</summary>
public class RankerInfo
{
    /// <summary>The player's rank, from 1; a lower number means no rank.</summary>
    public readonly long rank;

    public readonly long uid;
    public readonly int lv, tierPoint, roundPoint, battleCount;
    public readonly string nick, guildName;
    public readonly uint guildEmblem;

    public RankerInfo(SeasonGroupRanker row)
    {
        (rank, uid, lv, nick, tierPoint, guildName, guildEmblem) = (row.rank, row.uid, row.lv, row.nick, row.tp, row.gn, row.ei);
        (roundPoint, battleCount) = (row.rp, row.btCnt);
    }

    public RankerInfo(SeasonTopRanker row) => (rank, uid, lv, nick, tierPoint, guildName, guildEmblem) =
        (row.rank, row.uid, row.lv, row.nick ?? "", row.tp, row.gn, row.ei);

    public bool hasMedal => rank is >= 1 and <= 3;

    /// <summary>The look of the row: 0 to 2 for gold, silver and bronze, 3 for plain.</summary>
    public int look => hasMedal ? (int)rank - 1 : 3;
}
