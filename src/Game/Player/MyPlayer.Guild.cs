namespace Orvo.Game;

public sealed partial class MyPlayer
{
    public event Action? onChangeGuildInfo;

    /// <summary>Null while the player is in none.</summary>
    public MyGuildInfo? guildInfo { get; private set; }

    public override bool joinedGuild => guildInfo is not null;

    /// <summary>Takes the summary that comes with a login; none means no guild.</summary>
    public void SetGuildInfo(GuildInfoForTown? summary)
    {
        if (summary is not { } known)
        {
            RetireGuild();
            return;
        }
        Join(new MyGuildInfo(uid, known));
        onChangeGuildInfo?.Invoke();
    }

    public void RetireGuild()
    {
        Join(null);
        frdRecords.Clear();
        onChangeGuildInfo?.Invoke();
    }

    void Join(MyGuildInfo? guild) =>
        (guildInfo, guildEmblemID, guildName) = (guild, guild?.emblemID ?? 0, guild?.name ?? NoGuild);

    public void UpdateGuildMission(GuildMissionInfo? mission)
    {
        if (guildInfo is null || mission is not { } known)
            return;
        guildInfo.SetGuildMissionInfo(known);
        onChangeGuildInfo?.Invoke();
    }

    /// <summary>Without a guild's record the old one stays, with new members.</summary>
    public void UpdateGuildInfo(Net.Struct.GuildInfo? info, GuildMemeberInfo?[]? members)
    {
        if (info is { } known)
            Join(new MyGuildInfo(uid, known, members));
        UpdateGuildInfo(members);
        onChangeGuildInfo?.Invoke();
    }

    public void UpdateGuildInfo(GuildMemeberInfo?[]? members)
    {
        if (guildInfo is null || members is null)
            return;
        guildInfo.SetMembers(members);
        guildInfo.TakeOwnProgress();
    }
}
