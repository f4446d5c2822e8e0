using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The chests that a guild earns together, and the members' contributions.</summary>
public sealed class UI2D_GuildPageMission : UIGuildPage
{
    [Wired] UI2D_GuildMissionPage_InfoItem _weeklyInfo = null!, _dailyInfo = null!;
    [Wired] UI2D_GuildPageMissionSubMemeberList _memberList = null!;
    [Wired] UI2D_GuildMember_Item _memberItem = null!;

    public override void Initialize()
    {
        base.Initialize();
        _weeklyInfo.Initialize();
        _dailyInfo.Initialize();
        _memberList.Initialize();
    }

    public override void Show()
    {
        base.Show();
        _weeklyInfo.Show(isWeeklyItem: true);
        _dailyInfo.Show(isWeeklyItem: false);
        _memberList.Show(_memberList.TM, _memberItem);
    }
}

/// <summary>The members by their points of this week, with the player's own row above them.</summary>
public sealed class UI2D_GuildPageMissionSubMemeberList : UIBase
{
    const UI2D_GuildMember_Item.VIEW_TYPE View = UI2D_GuildMember_Item.VIEW_TYPE.Mission;

    [Wired] UIInfiniteScroll _infiniteScroll = null!;
    UI2D_GuildMember_Item? mUserItem;
    UI2D_GuildMember_Item.ItemInfo[] mRows = [];

    public override void Initialize()
    {
        base.Initialize();
        _infiniteScroll.Bind<UI2D_GuildMember_Item>((row, index) => row.Show(View, mRows[index]));
    }

    /// <summary>
    /// Shows the list. The own row is a copy of <paramref name="memberItem"/>, whose template determines its position.
    /// </summary>
    public void Show(SceneObject userItemParentTr, UI2D_GuildMember_Item memberItem)
    {
        Show();
        var guild = Director.my!.guildInfo!;
        guild.SortMembers(forMission: true);
        mRows = [.. guild.members.Select(static member => new UI2D_GuildMember_Item.ItemInfo(member, false))];
        _infiniteScroll.InitData(mRows.Length);
        if (guild.GetMyInfo() is not { } me)
            return;
        mUserItem ??= memberItem.Object.Clone(userItemParentTr).Get<UI2D_GuildMember_Item>()!;
        mUserItem.Show(View, new(me, false));
    }
}
