using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A guild in a list. Its button visits it.</summary>
public abstract class GuildRow : UIBase
{
    [Wired] protected Text _point = null!;
    [Wired] Button _btnGuildInfo = null!;
    [Wired] IconSet _mark = null!;
    [Wired] Text _name = null!;

    protected GuildBaseInfo mInfo { get; private set; } = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnGuildInfo, ReqVisitGuild);
    }

    protected void SetItem(GuildBaseInfo info)
    {
        mInfo = info;
        _mark.Apply(GuildHelper.GetGuildMark(info.emblemID));
        (_name.Value, _point.Value) = (info.name, TextHelper.NumberText(info.exp));
    }

    void ReqVisitGuild() =>
        Director.guild.ReqVisitGuild(mInfo.guildUID, static _ => UI2D_GuildMain.Popup.ShowReqPage(GuildPageIndexes.Information));
}

/// <summary>The row of a guild that a search has found, or to which the player has applied.</summary>
public sealed class UI2D_GuildSearchPage_Item : GuildRow
{
    [Wired] Text _member = null!, _joinType = null!;
    [Wired] Image _imgPoint = null!;
    [Wired] Button _btnCancel = null!;
    Action? ReqUserJoinList;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnCancel, OnCancel);
    }

    /// <summary>Fills the row.</summary>
    /// <param name="info">The guild to show.</param>
    /// <param name="isApplicationListPage">Whether the row shows points and a button to cancel, and not the way of
    /// joining.</param>
    /// <param name="action">Called after the application was cancelled.</param>
    public void Show(GuildBaseInfo info, bool isApplicationListPage, Action? action)
    {
        Show();
        SetItem(info);
        ReqUserJoinList = action;
        (_member.Value, _joinType.Value) = (GuildTexts.Members(info), GuildTexts.JoinType(info.joinType));
        _imgPoint.Object.SetActive(isApplicationListPage);
        _point.Object.SetActive(isApplicationListPage);
        _btnCancel.Object.SetActive(isApplicationListPage);
        _joinType.Object.SetActive(!isApplicationListPage);
    }

    void OnCancel()
    {
        Stage.Parts.Get<Input>().TakeDoubleClickAsOne(); // the same button then takes back the next application
        Director.guild.ReqCancelJoin(mInfo.guildUID, ReqUserJoinList);
    }
}

/// <summary>The row of a guild in the ranking. The first three have medals.</summary>
public sealed class UI2D_GuildPageRank_Item : GuildRow
{
    [Wired] Text _rank = null!;
    [Wired] ImageSet _rankOutline = null!;
    [Wired] SceneObject _own = null!;

    public void Show(GuildBaseInfo guild)
    {
        Show();
        SetItem(guild);
        _own.SetActive(guild.guildUID == Director.my!.guildInfo?.guildUID);
        _rank.Value = TextHelper.NumberText(guild.rank);
        _rankOutline.Apply(int.Clamp(guild.rank - 1, 0, _rankOutline.Count - 1));
    }
}
