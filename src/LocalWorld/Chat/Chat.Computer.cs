using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>The few phrases of the computer's captains, from "crews.txt". They never pretend to converse.</summary>
static class Phrases
{
    public const string Welcome = "welcome", War = "war", Attack = "attack", Alone = "alone";

    /// <summary>A phrase in a language, or in English if that language lacks it.</summary>
    public static string Say(string key, string language, string name = "")
    {
        var texts = CrewsText.Section("lines").Select(line => line.Split(' ', 3)).Where(parts => parts[0] == key).ToList();
        return (texts.Find(parts => parts[1].Equals(language, StringComparison.OrdinalIgnoreCase)) ?? texts[0])[2]
            .Replace("{0}", name);
    }
}

/// <summary>The messages that the server itself writes into the chat.</summary>
sealed partial class Chat
{
    /// <summary>
    /// The uid of the chat's own notices. It is nobody's: it lies between those of the neighbours and the crews.
    /// </summary>
    const long HarbourUid = CrewCaptain.FirstUid - 1;

    public override IEnumerable<(string Word, Func<string, Order> Read)> Orders =>
    [
        ("say", Order.World(text => text, (_, text) => Say(text))),
        ("tell", Order.Player(text => text, (me, _, text) => TellGuildOf(me, text))),
        ("hangup", Order.World(text => text, (_, _) => CutAll())),
    ];

    /// <summary>
    /// Writes into the guild's chat that somebody has joined, if <paramref name="isAnnounced"/>, and has a computer master
    /// welcome a player.
    /// </summary>
    public void Greet(Guild guild, Islander newcomer, long time, bool isAnnounced)
    {
        string notice = ChatHelper.GenMsg(ChatHelper.SID.GUILD_JOIN_MEMBER, newcomer.Name);
        if (isAnnounced)
            Store.AddLine(guild.Id, new ChatLine(LineOf(newcomer, notice, time)));
        if (!Roster.IsComputer(newcomer.Uid))
            Announce(guild, Phrases.Welcome, newcomer.Name, time);
    }

    /// <summary>Has a computer master say one of the <see cref="Phrases"/>. Nothing is said in a player's name.</summary>
    public void Announce(Guild guild, string phrase, string about, long time)
    {
        if (Roster.Find(guild.Master.Uid) is CrewCaptain master)
            Store.AddLine(guild.Id, new ChatLine(LineOf(master, phrase, time), IsPhrase: true, about));
    }

    /// <summary>
    /// Posts a computer captain's war attack to the chat of the guild that has called the war, with the key of its replay.
    /// </summary>
    public void AnnounceAttack(War war, WarAttack attack)
    {
        var line = LineOf(Roster.Find(attack.Attacker)!, Phrases.Attack, attack.End) with
        {
            pid = attack.Attacker,
            bsk = attack.Key,
            att = PK.BATTLE_RECORD_TYPE_ATTACK,
            star = attack.Stars,
            t_n = Roster.Find(attack.Defender)?.Name ?? "",
            gn = war.Rival.Name,
            em = (int)war.Rival.Emblem,
        };
        Store.AddLine(war.Caller.Guild, new ChatLine(line, IsPhrase: true));
    }

    /// <summary>Tells a player, once, that no other player is connected to the chat.</summary>
    void TellIfAlone(Guest guest)
    {
        if (guests.Count > 1 || guest.KnowsOfSolitude)
            return;
        guest.KnowsOfSolitude = true;
        string text = Phrases.Say(Phrases.Alone, guest.Language);
        SendToAll(new ChattingMessage(HarbourUid, "Harbour" + ComputerCaptain.Mark, text, Now));
    }

    void Say(string text)
    {
        Deliver(); // an earlier order may have ended a login
        SendToAll(LineOf(Roster.Captains[0], text, Now));
    }

    void TellGuildOf(Account me, string text)
    {
        var guild = Realm.Get<Guilds>().Of(me.Uid) ?? throw Order.None("guild");
        var captain = guild.Members.Find(member => Roster.IsComputer(member.Uid)) ?? throw Order.None("captain in the guild");
        Store.AddLine(guild.Id, new ChatLine(LineOf(Roster.Find(captain.Uid)!, text, Now)));
    }

    static ChattingMessage LineOf(Islander speaker, string text, long time) => new(speaker.Uid, speaker.Name, text, time);
}
