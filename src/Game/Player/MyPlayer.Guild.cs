namespace Orvo.Game;

public sealed partial class MyPlayer
{
    public event Action? onChangeGuildInfo;

    /// <summary>The player's guild; null if there is none.</summary>
    public MyGuildInfo? guildInfo { get; private set; }

    public override bool joinedGuild => guildInfo is not null;

    /// <summary>Sets the guild from the login's summary; null stands for no guild.</summary>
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

    /// <summary>Updates the guild's data and its members. Without new data, only the members change.</summary>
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
