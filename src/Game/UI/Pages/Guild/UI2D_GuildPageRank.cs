using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The ranking of all guilds, with the own one above the list.</summary>
public sealed class UI2D_GuildPageRank : UIGuildPage
{
    [Wired] UIInfiniteScroll _infiniteScroll = null!;
    [Wired] SceneObject _myRank = null!, _myRankTM = null!;
    [Wired] UI2D_GuildPageRank_Item _myItem = null!;
    UI2D_GuildPageRank_Item _myGuild = null!;
    List<GuildBaseInfo> mGuildRanking = [];

    public override void Initialize()
    {
        base.Initialize();
        _myGuild = _myItem.Object.Clone(_myRankTM).Get<UI2D_GuildPageRank_Item>()!;
        _myGuild.Initialize();
        _myGuild.InitView();
        _infiniteScroll.Bind<UI2D_GuildPageRank_Item>((row, index) => row.Show(mGuildRanking[index]));
    }

    public override void Show()
    {
        base.Show();
        _infiniteScroll.InitData(0);
        _myGuild.Hide();
        Guilds.ReqRankingList(OnAnsGuildRanking);
    }

    void OnAnsGuildRanking(List<GuildBaseInfo> guilds, GuildBaseInfo? myGuild)
    {
        mGuildRanking = guilds;
        if (guilds.Count == 0)
            TellNoGuildFound();
        _myRank.SetActive(myGuild is not null);
        if (myGuild is not null)
            _myGuild.Show(myGuild);
        RTM.RebuildLayoutNow();
        _infiniteScroll.InitData(guilds.Count);
    }
}
