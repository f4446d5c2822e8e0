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
        string folder = Directory.CreateTempSubdirectory("orvo-shields-").FullName;
        using (var host = new GameHost(new HostSettings
        {
            Screen = Screen.None, DataFolder = folder, IsPretended = true, Begin = FirstScene.Begin,
        }))
        {
            var pilot = new Pilot(host);
            Assert.Null(new Walk("bag", $"town\nworld item={shield}:5\nopen ui_userInfos\nclick \"Bag\"\nsleep 1").Follow(pilot));
            pilot.Click(pilot.FindControls().First(found => found.Control.GetInParents<UIPS_ItemSlot>() is not null).Point);
            pilot.Sleep(1);
            pilot.ClickElement("_btnUse");
            pilot.Sleep(1);
            Director.ui.GetUI("ui_userInfos")!.Object.GetAllInChildren<Slider>()
                .Single(slider => slider.Object.Name == "_sldrItem").Value = 1;
            pilot.DoubleClick(pilot.FindControls().Single(found => found.Control.Name == "_btnApply").Point);
            pilot.Sleep(1);
            Assert.Equal(4, Director.my!.GetEquipmentCount(shield));
        }
        Directory.Delete(folder, recursive: true);
    }
}
