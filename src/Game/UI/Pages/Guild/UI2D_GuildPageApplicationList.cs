using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The guilds to which the player has applied.</summary>
public sealed class UI2D_GuildPageApplicationList : UIGuildPage
{
    [Wired] Text _count = null!, _txtNoResult = null!;
    [Wired] UIInfiniteScroll _infiniteScroll = null!;
    List<GuildBaseInfo> mAppliedGuilds = [];

    public override void Initialize()
    {
        base.Initialize();
        _infiniteScroll.Bind<UI2D_GuildSearchPage_Item>((row, index) => row.Show(mAppliedGuilds[index], true, ReqUserJoinList));
    }

    public override void Show()
    {
        base.Show();
        ReqUserJoinList();
    }

    void ReqUserJoinList() => Guilds.ReqAppliedGuilds(OnAnsAppliedGuilds);

    void OnAnsAppliedGuilds(List<GuildBaseInfo> ans)
    {
        mAppliedGuilds = ans;
        NoteEmpty(_txtNoResult, "GUILD_REQUEST_TITLE_REQUST_GUILD", ans.Count == 0);
        _count.Value = $"({ans.Count}/{Constants.GUILD_REQUEST_TO_JOIN_MAX})";
        _infiniteScroll.InitData(ans.Count);
        if (ans.Count == 0)
            Popup.UpdateGuild(null); // a guild may have accepted, which takes back all other requests
    }
}
