using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

public sealed class ScreenPartTests : IDisposable
{
    readonly TestTown town = new();
    readonly List<string> told = [];

    public void Dispose() => town.Dispose();

    static UIBase Box => Director.ui.GetUI("ui_gamePopup")!;

    /// <summary>Copies the first part of a type in a template.</summary>
    static T Make<T>(string template) where T : Component
    {
        var copy = Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_UI, template)!.GetInChildren<T>(inactiveToo: true)!
            .Object.Clone(Director.canvas2DTM);
        copy.SetActive(true);
        (copy.Get<T>() as UIBase)?.Initialize();
        return copy.Get<T>()!;
    }

    [Fact]
    public void A_letter_asks_before_its_gift_overflows_and_is_new_only_once()
    {
        var slot = Make<UIPS_PostBoxSlot>("userPostBox");
        var wood = PostItemDataCollection.inst.FirstRows().First(row => row.itemType == POST_ITEM_TYPE.WOOD);
        var letter = new UserPostInfo
        {
            idx = 7, postItemIdx = (int)wood.id, recvItemCnt = 500, msg = "Planks", expireTime = NetTimer.Now + 8601728,
        };
        int cap = My.GetMaxResource(RESOURCE_TYPE.WOOD);
        My.SetResource(RESOURCE_TYPE.WOOD, cap - 200);

        slot.InitShow(letter, (_, id, isFail) => told.Add($"{id} {isFail}"));
        Assert.Equal($"500|Wood|New|Planks|{LocalHelper.GetText("UI_POSTBOX_DESC_PERMANENT")}|Take", slot.Reads());
        slot.Press("_btnGet");
        Assert.Equal(("-300", ""), (Box.Reads("lay_resource"), town.TakePaths()));
        Box.Press("bt_ok");
        town.Line.Answer(new Packet.PostBox.AnsPostTake { money = new(wood: cap) });
        Assert.Equal("7 False", Assert.Single(told));

        slot.InitShow(letter, null);
        Assert.EndsWith("|Full", slot.Reads());
        Assert.False(slot.GetUIComponent<Button>("_btnGet")!.IsInteractable);
    }

    [Theory]
    [InlineData(RESULT_CODE.SUCCESS, 11, 13)]
    [InlineData(RESULT_CODE.DUP_NICK, 10, 10)]
    public void All_parts_of_a_chest_are_earned_unless_the_server_refuses(RESULT_CODE result, int ropes, int fuses)
    {
        var slot = Make<UIPS_PostBoxSlot>("userPostBox");
        var chest = PostItemDataCollection.inst.FirstRows().First(row => row.itemType == POST_ITEM_TYPE.RANDOM_BOX);
        slot.InitShow(new UserPostInfo { idx = 8, postItemIdx = (int)chest.id }, (_, _, isFail) => told.Add($"{isFail}"));
        slot.SetActionSkip(true);
        slot.Press("_btnGet");
        Net.Struct.Materia[] parts = [new() { idx = SamplePlayer.Rope, cnt = 1 }, new() { idx = SamplePlayer.Fuse, cnt = 3 }];
        town.Line.Answer(new Packet.PostBox.AnsPostTake { postMateria = parts }, result);
        Assert.Equal((ropes, fuses), (My.GetMateriaCount(SamplePlayer.Rope), My.GetMateriaCount(SamplePlayer.Fuse)));
        Assert.Equal(($"{result != RESULT_CODE.SUCCESS}", false), (Assert.Single(told), Director.ui.IsShow("ui_hqPackage")));
    }

    [Fact]
    public void An_item_is_new_until_it_is_clicked_and_a_part_until_it_is_seen()
    {
        var (item, part) = (Make<UIPS_ItemSlot>("userInventory"), Make<UIPS_MaterialItem>("userInventory"));
        var rope = DataHelper.GetMateriaData(SamplePlayer.Rope)!;
        item.ShowInit(new ItemInfo { mItemEquipment = new() { idx = SamplePlayer.Hammer, cnt = 2 } }, (_, left) => left(1));
        part.Show(rope, 10, false);
        Assert.True(item.GetUIObject("_new")!.Active && part.GetUIObject("_new")!.Active);
        item.Press("_getButton");
        part.Refresh(rope, 10, false);
        Assert.False(item.GetUIObject("_new")!.Active || part.GetUIObject("_new")!.Active);
        Assert.Equal(("1", "10"), (item.Reads(), part.Reads()));
    }

    [Fact]
    public void The_cards_of_the_profile_read_well()
    {
        var (arms, tier) = (Make<UIPS_ArmsCard>("userProfile"), Make<UIPS_TierCard>("userProfile"));
        arms.Show(My.arms[0], enable: false);
        tier.Show(new(isPreSeason: true, "Last season", 120, 4, 0, DataHelper.GetTierData(120)));
        Assert.Equal(("1", true), (arms.Reads(), arms.GetUIObject("_objLocked")!.Active));
        Assert.EndsWith(LocalHelper.GetTextFormat("COMMON_TH", 4), tier.Reads());
        arms.Show(null, enable: true);
        Assert.Equal("", arms.Reads());

        var row = Make<UIPS_PlayerBuffInfo>("userProfile");
        foreach (var buff in BuffDataCollection.inst.FirstRows())
        {
            var info = new PlayerBuffInfo { dataID = buff.id, endTime = NetTimer.Now + 3660 };
            row.Show(info);
            bool isTold =
                info is { referProductData: not null } or { referEquipmentData.equipmentType: EQUIPMENT_TYPE.REWARD_BOOSTER };
            Assert.Matches(isTold ? @"^[^_{]+\|1h 1m$" : "^$", row.Reads());
        }
    }

    [Fact]
    public void A_select_box_goes_round()
    {
        var box = Make<UIPS_SelectBox>("selectBox");
        box.SetSelectBox = data => told.Add($"{data}");
        box.OnButtonLeft();
        foreach (int data in new[] { 10, 20, 30 })
            box.AddItem($"No. {data}", data);
        box.OnButtonLeft();
        box.OnButtonRight();
        box.OnButtonRight();
        Assert.Equal(("30 10 20", false, "No. 20"), (string.Join(" ", told), box.Select(3), box.GetSelectedItem()!.name));
    }
}
