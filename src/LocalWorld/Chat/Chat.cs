using System.Globalization;
using System.Net;
using Orvo.Game;
using static Orvo.Game.ChatHelper;
using static Orvo.Game.NNet.ClientManager;

namespace Orvo.LocalWorld;

/// <summary>
/// The chat server. The cookie of the handshake says who is connected; name and guild are read from the database each time, and
/// whatever a client says of them is ignored. Every event is answered with one of the same name, because clients wait for that;
/// if the message is dropped, the answer has no arguments.
/// </summary>
sealed partial class Chat : Feature
{
    /// <summary>The rate limit: a client may send so many events in so many seconds.</summary>
    const int MostEvents = 30, EventSpan = 10;

    readonly List<Guest> guests = [];

    /// <summary>The id of the last guild message that was sent out.</summary>
    long delivered;

    /// <summary>A player who is connected.</summary>
    sealed class Guest(SocketSession session, Cookie cookie, Account account)
    {
        public SocketSession Session => session;
        public long Uid => cookie.Uid;
        public string Language { get; } = account.Language;
        public int ReplayVersion { get; } = account.ReplayVersion;
        public Queue<long> EventTimes { get; } = [];
        public bool KnowsOfSolitude { get; set; }

        /// <summary>
        /// The account was saved in a state that ends the connection, or the player was excluded from a guild. Whether that was
        /// committed is checked after the transaction.
        /// </summary>
        public bool IsInDoubt { get; set; }

        public bool IsAdmittedBy(Account? me) =>
            me is { Status: STATUS.N } && me.Session.Knows(cookie) && me.BannedUntil <= Now;
    }

    /// <summary>The address at which clients reach the chat.</summary>
    public IPEndPoint? Address { get; private set; }

    public bool HasGuests => guests.Count > 0;

    public void Open(IPEndPoint address)
    {
        Address = address;
        Store.Saved += account =>
            guests.Find(guest => guest.Uid == account.Uid && !guest.IsAdmittedBy(account))?.IsInDoubt = true;
    }

    public override void Tell(Account me, PacketAnsWeb answer)
    {
        if (answer is Packet.Account.AnsUserInfo info && Address is not null)
            (info.gc_url, info.gc_port) = (Address.Address.ToString(), (ushort)Address.Port);
    }

    public void Hear(SocketMessage message)
    {
        var guest = guests.Find(guest => guest.Session == message.From);
        switch (message)
        {
            case SocketMessage.Connect connect:
                Admit(connect.From, Cookie.Read(connect.Cookie));
                break;
            case SocketMessage.Event said when guest is not null:
                if (Store.Load(guest.Uid) is { } me && guest.IsAdmittedBy(me) && !IsFlooding(guest))
                    Answer(guest, me, said.Name, said.Args);
                else
                    Dismiss(guest);
                break;
            case SocketMessage.Gone when guest is not null:
                guests.Remove(guest);
                break;
        }
    }

    /// <summary>
    /// Called between transactions: disconnects players whose login has ended, tells those who were excluded, and sends out the
    /// guilds' new messages.
    /// </summary>
    public void Deliver()
    {
        if (!HasGuests)
            return;
        foreach (var guest in guests.FindAll(guest => guest.IsInDoubt))
        {
            guest.IsInDoubt = false;
            if (!guest.IsAdmittedBy(Store.Load(guest.Uid)))
                Dismiss(guest);
            else if (Store.MembershipOf(guest.Uid).IsExcluded)
                guest.Session.Emit(EVENT_GUILD_MESSAGE);
        }
        foreach (var (id, guild, line) in Store.LinesAfter(delivered))
        {
            delivered = id;
            SendToGuild(guild, line);
        }
    }

    /// <summary>
    /// Lets a player know of an exclusion by the event that also answers a dropped message: the client then fetches its guild.
    /// </summary>
    public void TellOfExclusion(long uid) => guests.Find(guest => guest.Uid == uid)?.IsInDoubt = true;

    /// <summary>
    /// Accepts a connection with a valid cookie. An earlier one of the same player, which may have broken unnoticed, is closed.
    /// </summary>
    void Admit(SocketSession session, Cookie? cookie)
    {
        var me = cookie is null ? null : Store.Load(cookie.Value.Uid);
        var guest = me is null ? null : new Guest(session, cookie!.Value, me);
        if (guest?.IsAdmittedBy(me) != true)
        {
            session.Refuse(nameof(RESULT_CODE.WRONG_COOKIE));
            return;
        }
        guests.FindAll(other => other.Uid == guest.Uid).ForEach(Dismiss);
        if (!HasGuests)
            delivered = Store.LastLineId();
        guests.Add(guest);
        session.Accept();
    }

    void Dismiss(Guest guest)
    {
        guests.Remove(guest);
        guest.Session.Dismiss();
    }

    /// <summary>Drops all connections. The clients reconnect by themselves.</summary>
    public void CutAll()
    {
        guests.ForEach(guest => guest.Session.Cut());
        guests.Clear();
    }

    static bool IsFlooding(Guest guest)
    {
        while (guest.EventTimes.TryPeek(out long time) && time <= Now - EventSpan)
            guest.EventTimes.Dequeue();
        guest.EventTimes.Enqueue(Now);
        return guest.EventTimes.Count > MostEvents;
    }

    void Answer(Guest guest, Account me, string name, string[] args)
    {
        string first = args.FirstOrDefault() ?? "";
        switch (name)
        {
            case EVENT_JOIN_CHATROOM:
                guest.Session.Emit(name, me.Uid);
                string own = Store.GuildOf(me.Uid) is > 0 and var uid ? $"{uid}" : "";
                if (args is [_, _, _, var known] && known != own)
                    guest.Session.Emit(EVENT_GUILD_MESSAGE); // it changed while the player could not hear of it
                break;
            case EVENT_GUILD_JOIN or EVENT_GUILD_LEAVE:
                guest.Session.Emit(name, first);
                break;
            case EVENT_GENERAL_MESSAGE when Clean(first) is { Length: > 0 } text:
                SendToAll(new ChattingMessage(me.Uid, me.Nick, text, Now));
                TellIfAlone(guest);
                break;
            case EVENT_GUILD_MESSAGE when Store.GuildOf(me.Uid) is > 0 and var guild && Read(me, guild, args) is { } line:
                if (line.msg == GenMsg(SID.GUILD_CONNECT, me.Nick))
                    SendToGuild(guild, new ChatLine(line));
                else
                    Store.AddLine(guild, new ChatLine(line));
                break;
            case EVENT_GENERAL_MESSAGE or EVENT_GUILD_MESSAGE:
                guest.Session.Emit(name);
                break;
            case EVENT_GUILD_MESSAGE_HISTORY:
                var records = Store.HistoryOf(Store.GuildOf(me.Uid), Now)
                    .ConvertAll(line => line.For(guest.Language, guest.ReplayVersion).ToHistoryRecord());
                guest.Session.Emit(name, 0, Constants.GUILD_CHAT_SAVE_MAX_NUMBER - 1, records, records.Count);
                break;
        }
    }

    /// <summary>The guild line that a member's event stands for; null for an empty one or a forged battle.</summary>
    ChattingMessage? Read(Account me, long guild, string[] args)
    {
        string said = args.FirstOrDefault() ?? "", key = args.ElementAtOrDefault(3) ?? "";
        var line = new ChattingMessage(me.Uid, me.Nick, Clean(said), Now);
        if (key.Length > 0)
            return Share(me, guild, key, line);
        if (ReadNotice(said, me) is { } notice)
            return IsUntimely(notice, me) ? null : line with { msg = notice };
        return line.msg.Length > 0 ? line : null;
    }

    /// <summary>Copies the replay for the guild, which may watch it for longer than the sender's history keeps it.</summary>
    ChattingMessage? Share(Account me, long guild, string key, ChattingMessage line)
    {
        if (me.History.Find(battle => battle.Key == key) is not { ReplayVersion: > 0 } battle
            || Store.FindReplay(key) is not { } replay)
            return null;
        var theirs = Realm.Get<Guilds>().Of(battle.Enemy);
        Store.DropShows(Now);
        Store.AddShow(key, guild, battle.ReplayVersion, Now + UIPS_ChatButton_BattleLog.ReplayLife, replay);
        return line with
        {
            pid = me.Uid,
            req_ver = battle.ReplayVersion,
            bsk = key,
            star = battle.Stars,
            att = battle.Side,
            t_n = Roster.Find(battle.Enemy)?.Name ?? "",
            gn = theirs?.Name ?? "",
            em = (int)(theirs?.Emblem ?? 0),
        };
    }

    /// <summary>
    /// Whether a notice is the farewell of a master, who cannot leave. Clients send it before they ask to leave, and may not know
    /// yet that the guild was handed over to them.
    /// </summary>
    bool IsUntimely(string notice, Account sender) =>
        notice == GenMsg(SID.GUILD_LEAVE_MEMBER, sender.Nick) && Realm.Get<Guilds>().Of(sender.Uid)!.Master.Uid == sender.Uid;

    /// <summary>
    /// The notice in a client's text. Null unless it is one of the guild's notices, names the sender as the one who acts, and the
    /// sender has the right to do so.
    /// </summary>
    string? ReadNotice(string text, Account sender)
    {
        if (!text.StartsWith(SYS_TAG, StringComparison.Ordinal))
            return null;
        var rights = Realm.Get<Guilds>().Of(sender.Uid)!.Find(sender.Uid)!.Rights;
        return text[SYS_TAG.Length..].Split('#') switch
        {
            [SID.GUILD_JOIN_MEMBER or SID.GUILD_LEAVE_MEMBER or SID.GUILD_CONNECT, var actor] when actor == sender.Nick => text,
            [SID.GUILD_KICKOUT_MEMBER, var other, var actor] when actor == sender.Nick && rights.isKickNormal =>
                GenMsg(SID.GUILD_KICKOUT_MEMBER, CleanName(other), actor),
            [var sid, var actor, var other] when SID.IsGradeChange(sid) && actor == sender.Nick && rights.isPromoteNormal =>
                GenMsg(sid, actor, CleanName(other)),
            _ => null,
        };
    }

    static string CleanName(string name) => ChattingMessage.Cut(
        Clean(name).Replace('\n', ' '), Constants.NICKNAME_MAX_CHARACTER_NUMBER + ComputerCaptain.Mark.Length);

    /// <summary>Removes invisible characters, the tag of notices, excess length and banned words from a message.</summary>
    static string Clean(string text)
    {
        string seen = string.Concat(text.Where(letter => letter is '\n' or '\t' || !IsInvisible(letter)));
        return ProhibitedWordFilter.ReplaceFilter(
            OrvoC.TextFilterType.Chat, ChattingMessage.Cut(Tidy(seen), Constants.GUILD_CHAT_INPUT_MAX_NUMBER));
    }

    /// <summary>Whether a character could hide in a banned word.</summary>
    public static bool IsInvisible(char letter) =>
        char.GetUnicodeCategory(letter) is UnicodeCategory.Control or UnicodeCategory.Format;

    void SendToAll(ChattingMessage line) =>
        guests.ForEach(guest => guest.Session.Emit(EVENT_GENERAL_MESSAGE, line.ToGeneralMessage()));

    void SendToGuild(long guild, ChatLine line)
    {
        foreach (var guest in guests.Where(guest => Store.GuildOf(guest.Uid) == guild))
            guest.Session.Emit(EVENT_GUILD_MESSAGE, line.For(guest.Language, guest.ReplayVersion).ToGuildMessage());
    }
}
