using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Picks the hints for the title and the loading screen at random, by their weights. Event hints come only in their season.
/// </summary>
public sealed class TipManager
{
    /// <param name="sid">The key of the hint's text.</param>
    /// <param name="rate">The sum of the weights up to and including this hint.</param>
    /// <param name="data">The hint's row.</param>
    public readonly record struct Info(string sid, float rate, TipData data);

    readonly List<Info> mTitleInfos = [];
    readonly List<Info> mLoadInfos = [];
    readonly RandomSource random = new();
    float mTitleRate;
    float mLoadRate;

    public TipManager()
    {
        long now = NetTimer.Now;
        foreach (var rows in TipDataCollection.inst.collection.Values)
        {
            var row = rows[0];
            if (row.rateTitle > 0)
                Add(mTitleInfos, ref mTitleRate, row.rateTitle, row);
            if (row.rateLoading > 0
                && (row.tipType == TIP_TYPE.NORMAL || row.tipType == TIP_TYPE.EVENT && InEventSeason(now, row)))
                Add(mLoadInfos, ref mLoadRate, row.rateLoading, row);
        }

        static void Add(List<Info> infos, ref float total, float weight, TipData row)
        {
            total += weight;
            infos.Add(new Info(row.sid, total, row));
        }
    }

    public bool isLoaded => TipDataCollection.inst.collection.Count > 0;

    /// <summary>A random hint for the title or the loading screen; empty if there is none.</summary>
    public string GetText(bool title)
    {
        var infos = title ? mTitleInfos : mLoadInfos;
        return infos.Count == 0 ? "" : LocalHelper.GetText(infos[SelectTip(infos, title ? mTitleRate : mLoadRate)].sid);
    }

    /// <summary>A random hint for the loading screen; null if there is none.</summary>
    public TipData? GetLoadTip() => mLoadInfos.Count == 0 ? null : mLoadInfos[SelectTip(mLoadInfos, mLoadRate)].data;

    /// <summary>
    /// Picks a hint by weight. The last one is the fallback when rounding leaves the sum just short of the random value.
    /// </summary>
    public int SelectTip(IReadOnlyList<Info> infos, float totalRate)
    {
        float value = random.Unit() * totalRate;
        for (int i = 0; i < infos.Count; i++)
        {
            if (infos[i].rate >= value)
                return i;
        }
        return infos.Count - 1;
    }

    public static bool InEventSeason(long now, TipData row) =>
        NetTimer.ToSec(row.promoteDate) < now && now < NetTimer.ToSec(row.endDate);
}
