/*
 * Checks the computer's captains from two sides. One test takes towns from the roster, builds each
 * as the defender of a skirmish in the arena and lets a captain attack until a building falls. The
 * other posts generated requests to the endpoints, reads the raw answers and the chat, and looks
 * for names without their mark. Both collect what they find as names or paths, so that a failure
 * tells which captain or answer is at fault.
 */
using System.Text;
using System.Text.RegularExpressions;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

/// <summary>Tests what holds for all of the computer's captains, whichever feature shows them.</summary>
public sealed class CaptainTests
{
    /// <summary>The attacker has the same lighthouse, and goes on until a building has fallen.</summary>
    [Fact]
    public async Task Every_captains_town_can_be_fought()
    {
        const int longest = 90;
        using var world = new TestWorld();
        // ToList reads the roster while Inspect still has the realm; a lazy query would read it
        // later, from within the arena.
        var towns = world.Host.Inspect(realm => realm.Roster.Captains.Take(Turn.Ways * Roster.CrewSize)
            .Select(captain => (captain.Name, captain.Lighthouse, captain.Buildings, captain.Cleared)).ToList());
        var unharmed = await Arena.Open(new Log { Listener = world.Log.Add }, () => towns.FindAll(town =>
        {
            var skirmish = new Skirmish(Constants.DEFAULT_STAGE_FILENAME!, town.Lighthouse) { Type = OrvoC.BattleType.ClanWar };
            skirmish.Defender.SetOpenObstacleIDs(town.Cleared);
            // Whatever the defender holds is cleared first, because the check after the fight
            // compares the number of buildings in battle with the number in the captain's town.
            skirmish.Defender.ClearBuildingInfos();
            foreach (var building in town.Buildings)
                skirmish.Defender.Add_BuildingInfo(building.clone);
            Skirmish.Finish(skirmish.Build());
            var (battle, captain) = (Director.battle, new Captain(Director.battle));
            var buildings = battle.GetProc(1).buildings.ToList();
            bool HasRuin() => buildings.Exists(building => building.hp <= 0);
            Skirmish.Fight(() =>
            {
                captain.Act();
                // The captain's move may already have ended the battle, hence the first condition.
                // A town without a ruin after 90 is given up as well and then counts as unharmed.
                if (battle.isPlaying && (HasRuin() || battle.totalPlayTime > longest))
                    battle.EndPlaying(OrvoC.BattleEndType.GiveUp);
            });
            // Both parts are needed: a town that lost buildings while it was set up would
            // otherwise count as fought as soon as one of the rest fell.
            bool wasFought = buildings.Count == town.Buildings.Count && HasRuin();
            battle.Release();
            return !wasFought;
        }));
        Assert.Empty(world.Log);
        Assert.Empty(unharmed!.Select(town => town.Name));
    }

    /// <summary>
    /// Every path is asked about the player's own guild, another member of it, an enemy in the war and a neighbour.
    /// </summary>
    [Fact]
    public void Every_name_of_the_computer_has_its_mark_in_every_answer_and_chat_line()
    {
        using var wars = new WarWorld("Puffins");
        var (world, me) = (wars.World, wars.Me);
        // The orders give the answers something to name. The raid also fills the history, whose
        // first entry is read below and would be missing without it.
        wars.Order("gems=9000", "fuel=900", "raid=Dagny", "tier=1240", "round=9000:3", "war=over");
        var (names, comrade) = world.Host.Inspect(realm => (
            realm.Roster.Captains.Concat<Islander>(realm.Lands.Neighbours).Select(captain => captain.Name)
                .Concat(realm.Store.AllGuilds().Select(guild => guild.Name)).ToList(),
            realm.Store.FindGuild(realm.Store.GuildOf(Store.FirstUid))!.Master.Uid));
        // The mark is cut from the names, so that the first pattern finds a name with or without
        // it, while the second adds a lookahead and finds just those that lack it: "Dagny (AI)"
        // matches the first alone, "Dagny" both. The word boundaries keep a short name from being
        // found within a longer word.
        string anyName = $@"\b({string.Join('|', names.Select(name => name.Replace(ComputerCaptain.Mark, "")))})\b";
        var (named, unmarked) = (new Regex(anyName), new Regex($"{anyName}(?!{Regex.Escape(ComputerCaptain.Mark)})"));
        long[] numbers = [0, 1, wars.GuildId, comrade, wars.Side(WarWorld.Enemies)[0].uid, world.Account.History[0].Enemy];
        // These two requests would take the player out of the world or the guild, and the answers
        // after them would have fewer names to show.
        string[] leaving = ["acc/unreg.orvo", "guild/withdraw_member.orvo"];
        string warKey = wars.Brief.gwSessionkey;

        HashSet<string> naming = [];
        foreach (var endpoint in Endpoint.All.Where(endpoint => endpoint.AnswerType is not null).ExceptBy(leaving, e => e.Path))
        {
            foreach (long number in numbers)
            {
                var request = endpoint.ReadRequest(new FormFields());
                foreach (var field in request.GetType().GetFields().Where(field => !field.IsStatic && field.Name != "TIME"))
                {
                    // The war key is the one text field that is filled in. Number fields get the
                    // same number whatever they mean, so each path is asked once for each of the
                    // six.
                    if (field.Name == "GW_SESSION_KEY")
                        field.SetValue(request, warKey);
                    else if (field.GetValue(request) is int or uint or long)
                        field.SetValue(request, Convert.ChangeType(number, field.FieldType));
                }
                string body = Encoding.UTF8.GetString(me.Post(endpoint.Path, me.FormOf(request)));
                // An answer may carry a new cookie. It is kept if it begins with the player's own
                // uid and a dot, so that the next requests still speak for this player.
                if (JSONNode.Parse(body)["cookie"].Text is var cookie && cookie.StartsWith($"{wars.Uid}."))
                    me.Cookie = cookie;
                Hear(endpoint.Path, body);
            }
        }
        world.Host.Inspect(realm => realm.Store.LinesAfter(0).ConvertAll(each => each.Line.For("en", 0).ToString()))
            .ForEach(line => Hear("chat", line));
        // Without this list the test could pass on answers that name nobody, such as refusals.
        // These sources must have shown at least one name; others may do so too.
        Assert.Superset(
            new HashSet<string>
            {
                "acc/init2.orvo", "bthis/list.orvo", "invpvp/match.orvo", "compvp/match.orvo", "lb/group.orvo",
                "lb/comt/top.orvo", "guild/guild_info.orvo", "guild/visit_guild.orvo", "guild/search_guild.orvo",
                "guild/top_rank_list.orvo", "friendly_match/match.orvo", "gw/gw_brief_info.orvo", "gw/map_info.orvo",
                "gw/target_info.orvo", "gw/hist.orvo", "chat",
            },
            naming);

        void Hear(string source, string text)
        {
            Assert.False(unmarked.IsMatch(text), $"{source}: {unmarked.Match(text)}");
            if (named.IsMatch(text))
                naming.Add(source);
        }
    }
}
