using Orvo.App;
using Orvo.Game;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.EndToEnd.Tests;

sealed partial class Monkey
{
    /// <summary>
    /// Whether the monkey was ever excluded from a guild. The game finds out a little later.
    /// </summary>
    bool wasExcluded;

    bool CanStirGuild => Pilot.IsInTown && Director.my!.joinedGuild && !wasExcluded;

    /// <summary>Whether the server may refuse an action with a result, because the guild's pages leave the check to it.</summary>
    bool IsFairOfGuild(RESULT_CODE code) =>
        code is GUILD_POPUP_DESC_ERROR_ALREADY_JOIN_CREATE_GUILD or GUILD_POPUP_DESC_ERROR_KICKOUT_TIME
            or GUILD_POPUP_DESC_ERROR_JOIN_CONDITION_HIGH or GUILD_POPUP_DESC_ERROR_REQUST_JOIN_ALREADY
            or GUILD_POPUP_DESC_ERROR_GUILD_NAME_OVER or GUILD_POPUP_DESC_ERROR_NO_MORE_DEMOTION
            or GUILD_POPUP_DESC_ERROR_NOT_FOUND_REQ_APPLYINFO or GUILD_POPUP_DESC_ERROR_DISSOLUTION_GUILD
        || wasExcluded && code is GUILD_POPUP_DESC_ERROR_IS_NOT_BELONG_GUILD or INCORRECT_FMATCH_GUILD_IDX;

    /// <summary>Has the other members of the monkey's guild do something meanwhile.</summary>
    void StirGuild()
    {
        bool isMaster = Director.my!.guildInfo!.GetMyGrade() == (int)GuildHelper.MemberGrade.Master;
        string order = Pick("applicant", "guildpoints=120", "guildpoints=400", isMaster ? "applicant" : "excluded");
        Note($"orders {order}");
        AwaitCalm();
        if (!CanStirGuild)
            return;
        wasExcluded = order == "excluded";
        pilot.SetWorld(null, order);
    }
}
