using System.Numerics;
using Orvo.App;
using Orvo.Game;
using Orvo.Piloting;
using Orvo.Runtime;

namespace Orvo.EndToEnd.Tests;

public class DoubleClickTests
{
    [Fact]
    public void ADoubleClickUsesOneShield()
    {
        const uint shield = 211;
        Play($"town\nworld item={shield}:5\nopen ui_userInfos\nclick \"Bag\"\nsleep 1", static pilot =>
        {
            pilot.Click(pilot.FindControls().First(found => found.Control.GetInParents<UIPS_ItemSlot>() is not null).Point);
            pilot.Sleep(1);
            pilot.ClickElement("_btnUse");
            pilot.Sleep(1);
            Director.ui.GetUI("ui_userInfos")!.Object.GetAllInChildren<Slider>()
                .Single(slider => slider.Object.Name == "_sldrItem").Value = 1;
            pilot.DoubleClick(pilot.FindControls().Single(found => found.Control.Name == "_btnApply").Point);
            pilot.Sleep(1);
            Assert.Equal(4, Director.my!.GetEquipmentCount(shield));
        });
    }

    [Fact]
    public void ADoubleClickTakesBackOneApplication()
    {
        Play("world town=Nerea tier=4000\ntown\nclick btnGuild\nsleep 1", static pilot =>
        {
            List<GuildBaseInfo> guilds = [];
            Director.guild.ReqRankingList((all, _) => guilds = all);
            pilot.Sleep(1);
            foreach (var guild in guilds.Where(guild => guild.joinType == (int)GUILD_JOIN_TYPE.APPROVAL).Take(3))
            {
                Director.guild.ReqJoin(guild.guildUID, static _ => { });
                pilot.Sleep(1);
            }
            pilot.ClickElement("tabRequests");
            pilot.WaitFor("(3/5)");
            pilot.DoubleClick(pilot.FindControls().First(found => found.Control.Name == "_btnCancel").Point);
            pilot.Sleep(1);
            pilot.Expect("(2/5)");
        });
    }

    /// <summary>The second click once closed the menu and the tooltip again, and deselected the building.</summary>
    [Fact]
    public void ADoubleClickOpensWhatAClickOpens()
    {
        Play("town", static pilot =>
        {
            foreach (var (button, text) in (ReadOnlySpan<(string, string)>)[("btnMeta", "Battles"), ("bt_gold", "Gold")])
            {
                pilot.DoubleClick(pilot.FindControls().Single(found => found.Control.Name == button).Point);
                pilot.Sleep(1);
                pilot.Expect(text);
            }
            Director.tooltip.CloseAll();
            var lighthouse = Director.town.hqController!.actor;
            pilot.DoubleClick(pilot.ToWindow(lighthouse.position));
            pilot.Sleep(1);
            Assert.Equal(lighthouse, Director.selection);
            pilot.DoubleClick(pilot.ToWindow(lighthouse.position));
            pilot.Sleep(1);
            Assert.Null(Director.selection);
        });
    }

    /// <summary>Whoever clicks a building and drags it at once was once left with nothing in his hand.</summary>
    [Fact]
    public void ABuildingCanBeDraggedRightAfterItsClick()
    {
        Play("town", static pilot =>
        {
            var mill = Director.town.GetController(static ctrl => ctrl.buildingType == BUILDING_TYPE.PRODUCE)!.actor;
            var (before, place) = (mill.position, pilot.ToWindow(mill.position));
            pilot.DoubleClick(place, place + new Vector2(20, 14)); // the hand slips
            Assert.Equal((mill, before), (Director.selection, mill.position));
            pilot.Sleep(1);
            Director.selection = null;
            pilot.DoubleClick(place, place + new Vector2(160, 0));
            Assert.Equal(mill, Director.selection);
            Assert.NotEqual(before, mill.position);
        });
    }

    static void Play(string walk, Action<Pilot> play)
    {
        string folder = Directory.CreateTempSubdirectory("orvo-double-").FullName;
        using (var host = new GameHost(new HostSettings
        {
            Screen = Screen.None, DataFolder = folder, IsPretended = true, Begin = FirstScene.Begin,
        }))
        {
            var pilot = new Pilot(host);
            Assert.Null(new Walk("start", walk).Follow(pilot));
            play(pilot);
        }
        Directory.Delete(folder, recursive: true);
    }
}
