using Orvo.Game;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;

namespace Orvo.LocalWorld;

/// <summary>The developers' orders about wars. docs/features/guild-wars.md lists them.</summary>
sealed partial class Wars
{
    public override IEnumerable<(string Word, Func<string, Order> Read)> Orders =>
    [
        ("war", Order.Player(ReadStep, (me, _, step) => MoveOn(me, step))),
        ("becalm", Order.Player(ReadSide, (me, _, isOwn) => Becalm(me, isOwn))),
        ("vault", Order.Player(Order.Number, (me, _, amount) =>
            Store.SetVault(me.Uid, [.. VaultSize(me).Select(size => int.Min(size, amount))]))),
    ];

    static GUILD_WAR_STATE_TYPE ReadStep(string word) => word switch
    {
        "search" => REQ_MATCH,
        "prepare" => PREPARATORY_GW,
        "fight" => START_GW,
        "over" => END_GW,
        _ => throw new FormatException($"\"{word}\": a war has search, prepare, fight and over."),
    };

    /// <summary>Moves time on to a step of the player's war, or of the next war if that step is past.</summary>
    void MoveOn(Account me, GUILD_WAR_STATE_TYPE step)
    {
        var guild = Realm.Get<Guilds>().Of(me.Uid) ?? throw new FormatException("A war needs a guild.");
        if (!me.HasWarLayout())
        {
            me.GuildSlot = me.LiveSlot % (int)Constants.MAPEDIT_MAX_SLOTS + 1;
            me.Layouts[me.GuildSlot] = me.LayoutOf(me.LiveSlot);
        }
        Store.Save(me); // the war reads the player's island from the database
        while (WarOf(me) is var war && war?.Step != step)
        {
            if (war is null or { Step: END_GW })
            {
                Call(guild, CrewAround(me, guild) ?? throw new FormatException("The guild is too small for a war."));
                continue;
            }
            Realm.Time.SkipTo(war.StepEnd);
            Realm.CatchUp();
        }
    }

    static bool ReadSide(string word) => word is "own" or "rival" ? word == "own" : throw Order.None("side");

    /// <summary>Keeps the captains of one side at home, so that a war is won or lost whatever the battles bring.</summary>
    void Becalm(Account me, bool isOwn)
    {
        if (WarOf(me) is not { Step: START_GW } war)
            throw new FormatException("Captains sail only on the war day.");
        (isOwn ? war.Caller : war.Rival).StayAtHome();
        Store.Save(war);
    }
}
