namespace Orvo.Game;

/// <summary>What the town's pages ask about the guild and its war.</summary>
public sealed partial class GuildSupervisor
{
    public sealed partial class WarProcedure
    {
        /// <summary>Told whether it is the step that has changed.</summary>
        public Action<bool>? onChangeInfo;

        public GUILD_WAR_STATE_TYPE step { get; private set; }

        public bool InMatchedStep() => Director.my is { joinedGuild: true } && step >= GUILD_WAR_STATE_TYPE.PREPARATORY_GW;

        public string GetWarStepText() => step switch
        {
            GUILD_WAR_STATE_TYPE.REQ_MATCH => LocalHelper.GetText("GUILDWAR_DESC_SEARCH"),
            GUILD_WAR_STATE_TYPE.PREPARATORY_GW => LocalHelper.GetText("GUILDWAR_DAY_TITLE_PREPARE"),
            GUILD_WAR_STATE_TYPE.START_GW => LocalHelper.GetText("GUILDWAR_DAY_TITLE_WAR"),
            GUILD_WAR_STATE_TYPE.END_GW => LocalHelper.GetText("GUILDWAR_DAY_TITLE_WAREND"),
            _ => "",
        };
    }
}
