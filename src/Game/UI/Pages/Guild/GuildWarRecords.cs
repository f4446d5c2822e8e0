/*
 * Shows a guild's war record: its totals and a list of past wars with the winner marked. Show
 * picks the guild, fills the totals and requests the history, and OnAnsHistory stores the answer
 * and sets the number of rows. Each row compares the stars and the destruction of both sides and
 * fills its left and right half through SetElements.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The past wars of the own guild, or of the one that the player is visiting.</summary>
public sealed class UI2D_GuildPageInformationSubWarRecordList : UIGuildPage
{
    [Wired] UI2D_GuildMain_WarInfo _info = null!;
    [Wired] UIInfiniteScroll _infiniteScroll = null!;
    [Wired] SceneObject _noHistory = null!;
    GuildInfo mGuild = null!;
    GuildWarResultHistInfo[] mList = [];

    public override void Initialize()
    {
        base.Initialize();
        _infiniteScroll.Bind<UI2D_GuildMain_WarRecordItem>((row, index) => row.Show(mGuild, mList[index]));
    }

    public override void Show()
    {
        base.Show();
        // Clears the rows of an earlier visit, which would otherwise stay visible until the answer
        // arrives, or for good if there is no guild.
        _infiniteScroll.InitData(0);
        if ((Guilds.visitGuild ?? My.guildInfo) is not { } guild)
            return;
        // mGuild is set before the request, because the rows read it when the answer fills the
        // list.
        _info.Show(mGuild = guild);
        Guilds.war.ReqHistory(guild.guildUID, OnAnsHistory);
    }

    void OnAnsHistory(Packet.GuildWar.AnsWarHistory ans)
    {
        // A missing list becomes an empty one, and OfType drops null entries, so the rows get real
        // records only.
        mList = [.. (ans.rhlist ?? []).OfType<GuildWarResultHistInfo>()];
        _noHistory.SetActive(mList.Length == 0);
        _infiniteScroll.InitData(mList.Length);
    }
}

/// <summary>The numbers of wars that a guild has won, lost and drawn.</summary>
public sealed class UI2D_GuildMain_WarInfo : UIBase
{
    [Wired] Text _win = null!, _lose = null!, _draw = null!, _total = null!;

    public void Show(GuildInfo info)
    {
        Show();
        _win.Value = LocalHelper.GetTextFormat("GUILD_WARHISTORY_WIN_STATISTICS", info.guildWarWin);
        _lose.Value = LocalHelper.GetTextFormat("GUILD_WARHISTORY_LOSE_STATISTICS", info.guildWarLose);
        _draw.Value = LocalHelper.GetTextFormat("GUILD_WARHISTORY_DRAW_STATISTICS", info.guildWarDraw);
        // Read from the guild like the others, not added up from the three numbers above.
        _total.Value = LocalHelper.GetTextFormat("GUILD_WARHISTORY_TOTAL_STATISTICS", info.guildWarTotal);
    }
}

/// <summary>A past war: the guild at the left, its opponent at the right.</summary>
public sealed class UI2D_GuildMain_WarRecordItem : UIBase
{
    public sealed class Elements
    {
        [Wired] public Text _name = null!, _tag = null!, _destructPercent = null!, _achieve = null!;
        [Wired] public IconSet _mark = null!;
        [Wired] public Image _winImg = null!;
    }

    [Wired] Elements _left = null!, _right = null!;
    [Wired] Text _time = null!;

    /// <summary>
    /// Shows a past war. The winner has more stars or, on a tie, the greater percentage of destroyed buildings.
    /// </summary>
    public void Show(GuildInfo guild, GuildWarResultHistInfo info)
    {
        Show();
        // Each side's destruction is measured against the buildings of its opponent: 15 destroyed
        // out of the opponent's 20 give 0.75.
        var ours = (Stars: info.gwStar, Ruins: Share(info.gwBdDestructionCnt, info.oppGwDbCnt));
        var theirs = (Stars: info.oppGwStar, Ruins: Share(info.oppGwBdDestructionCnt, info.gwDbCnt));
        // Tuples compare their first items and go on to the second on a tie. With 20 stars each,
        // 0.75 against 0.6 makes the left side win; if both items are equal, lead is 0 and neither
        // side gets the winner's image.
        int lead = ours.CompareTo(theirs);
        SetElements(_left, guild.name, guild.tag, guild.emblemID, ours.Stars, ours.Ruins, lead > 0);
        SetElements(_right, info.oppName, info.oppTag, info.oppEmblemIdx, theirs.Stars, theirs.Ruins, lead < 0);
        RunningText.Run(_time, () => TextHelper.Ago(info.endDate));

        // A side without buildings counts as 0, since 0 / 0 would give NaN and upset both the
        // comparison and the text.
        static float Share(int destroyed, int all) => all > 0 ? (float)destroyed / all : 0;
    }

    static void SetElements(Elements elem, string name, string tag, uint emblemID, int starCount, float desRatio, bool win)
    {
        (elem._name.Value, elem._tag.Value) = (name, tag);
        elem._mark.Apply(GuildHelper.GetGuildMark(emblemID));
        (elem._destructPercent.Value, elem._achieve.Value) = ($"{desRatio * 100:0.00} %", $"{starCount}");
        elem._winImg.Object.SetActive(win);
    }
}
