using Orvo.Runtime;
using static Orvo.Fixtures.SamplePlayer;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

/// <summary>Tests the page of an arm and the laboratory, with 3000 gold, 200 gems, and ten each of rope and fuses.</summary>
public sealed class ArmsPageTests : IDisposable
{
    readonly TestTown town = new(5);

    public void Dispose() => town.Dispose();

    static string Read(string page) => Director.ui.GetUI(page)!.Reads();

    static void ShowArm(uint id) => Director.ui.GetUI<UI2D_Arms>("ui_arms")!.Show(Town.GetArmsInfo(id), false, null, null);

    static void ShowLab(uint material, int amount) =>
        Director.ui.GetUI<UI2D_MaterialLab>("ui_materialLab")!.Show(DataHelper.GetMateriaData(material), amount);

    [Theory]
    [InlineData(Rocketeers, "HP ATTACK MOVINGSPEED ATTACKRANGE ATTACKSPEED TROOPSCOUNT HEALTHAIR MOVINGSPEEDAIR")]
    [InlineData(Sappers, "HITS SUICIDE_ATTACK MOVINGSPEED ATTACKRANGE HEALTHAIR MOVINGSPEEDAIR")]
    [InlineData(Drone, "HP ATTACK MOVINGSPEED ATTACKRANGE ATTACKSPEED UNITCOUNT")]
    [InlineData(2004, "HP ATTACK DAMAGERANGE MISSILECOUNT MOVINGSPEED BOMBLET_COUNT BOMBLET_ATTACK BOMBLET_DAMAGERANGE")]
    public void An_arm_tells_the_figures_of_its_kind(uint id, string titles)
    {
        var (cur, next) = (DataHelper.GetActorData<AircraftData>(id, 1)!, DataHelper.GetActorData<AircraftData>(id, 2)!);
        var lines = ArmsHelper.GetUpgradeStates(cur, next);
        Assert.Equal(titles, string.Join(' ', lines.Select(line => line.title["STATE_".Length..])));
        Assert.Equal(ArmsHelper.GetInfoStates(next).Skip(2).Select(line => line.value), lines.Select(line => line.next));
        Assert.All(Town.armsInfos.Values, arm => Assert.NotEmpty(ArmsHelper.GetInfoStates((AircraftData)arm.curData)));
    }

    [Fact]
    public void Troops_stand_in_their_pictures_from_the_start()
    {
        ShowArm(Riflemen);
        Director.ui.GetUI<UI2D_ArmsLvUp>("ui_armsLvUp")!.Show(Town.GetArmsInfo(Riflemen));
        town.Run();
        var models = ObjectHelper.FindAllActive<Model>().Where(model => model.Object.Layer == LayerHelper.RENDER_TEXTURE);
        Assert.Equal([0, 0], models.Select(model => model.Object.LocalPosition.Y));
    }

    [Fact]
    public void The_page_of_a_new_rank_closes_with_the_popups_when_the_scene_is_left()
    {
        ShowArm(Riflemen);
        Director.ui.GetUI<UI2D_ArmsLvUp>("ui_armsLvUp")!.Show(Town.GetArmsInfo(Riflemen));
        Director.ui.CloseAllPopup();
        Assert.Equal((false, false), (Director.ui.IsShow("ui_armsLvUp"), Director.ui.IsShow("ui_arms")));
    }

    [Fact]
    public void A_double_click_raises_an_arm_by_one_level()
    {
        ShowArm(Rocket);
        town.Run(0.5f);
        int level = My.Find_ArmsInfo(Rocket)!.level;
        town.DoubleClick(Director.ui.GetUI("ui_arms")!, "_btnUpgrade");
        Assert.Equal(level + 1, My.Find_ArmsInfo(Rocket)!.level);
    }

    [Fact]
    public void A_material_that_lacks_is_named_also_when_it_is_not_the_first()
    {
        My.UseMateria(Rope, 9);
        ShowArm(Sappers);
        town.Press("ui_arms", "Level up");
        Assert.Contains("Parts are missing", Read("ui_gamePopup"));
        Assert.Contains("|5|", Read("ui_gamePopup"));
        Assert.Equal("", town.TakePaths());
    }

    [Fact]
    public void Without_a_laboratory_a_missing_part_names_the_level_that_allows_one()
    {
        My.UseMateria(Fuse, 10);
        My.buildings.RemoveAll(building => building.dataID == Lab);
        Town.RefreshBuildingInfo();
        ShowArm(Rocket);
        town.Press("ui_arms", " / 2");
        town.Press("ui_gamePopup", "To the laboratory");
        Assert.Contains("level 2", Read("ui_alarm"));
    }

    [Fact]
    public void Figures_count_up_and_end_with_the_gains_of_the_next_level_also_after_a_quick_second_one()
    {
        ShowArm(Rocket);
        Assert.Contains("|Damage|370|+65|", Read("ui_arms"));
        town.Press("ui_arms", "Level up");
        town.Run(0.15f);
        Assert.Matches(@"\|Damage\|(3[89]|4[0-2])\d\|", Read("ui_arms"));
        town.Press("ui_arms", "Level up");
        Assert.Matches(@"\|Damage\|(4[4-9]|50)\d\|", Read("ui_arms"));
        town.Run(1);
        var (third, fourth) =
            (DataHelper.GetActorData<AircraftData>(Rocket, 3)!, DataHelper.GetActorData<AircraftData>(Rocket, 4)!);
        Assert.Contains($"|Damage|{third.damage}|+{fourth.damage - third.damage}|", Read("ui_arms"));
        Assert.Equal("arms/upgrade arms/upgrade", town.TakePaths());
    }

    [Theory]
    [InlineData(300, 200, "mtr/v2/create", 0, 200)]
    [InlineData(250, 200, "mtr/v2/create_cash", 50, 199)]
    [InlineData(250, 0, "", 250, 0)]
    public void Gems_pay_for_the_pieces_that_the_gold_does_not_reach_for(
        int gold, int gems, string sent, int goldLeft, int gemsLeft)
    {
        My.SetResources(new(gold, cash: gems));
        ShowLab(Fuse, 3);
        town.Press("ui_materialLab", "Make it");
        if (gold < 300)
            town.Press("ui_gamePopup", "1");
        if (sent != "")
            town.Press("ui_materialLab", "Make it"); // before the answer
        Assert.Equal((sent, goldLeft, gemsLeft), (town.TakePaths(), My.resources[ResHelper.GOLD], My.GetCash()));
    }

    [Fact]
    public void What_was_made_is_shown_with_its_gift_and_the_page_knows_what_is_left()
    {
        ShowLab(Casing, 3);
        town.Press("ui_materialLab", "Make it");
        town.Line.Answer(new Packet.Materia.AnsCreate { ps = new() { idx = Casing, cnt = 5 }, ps_bonus = new() { cnt = 2 } });
        Assert.Contains("3 + 2", Read("ui_materialResultPopup"));
        Assert.Equal((5, 1), (My.GetMateriaCount(Casing), My.GetMateriaCount(Fuse)));
        town.Press("ui_materialResultPopup", "Collect");
        Assert.Contains("Make 8 more first: Brass fuse", Read("ui_materialLab"));
        Director.ui.GetUI("ui_materialLab")!.GetUIComponent<Button>("_btnIngredient")!.Clicked!();
        Assert.Contains("How many?|8|", Read("ui_materialLab"));
    }

    [Fact]
    public void What_the_shop_brings_meanwhile_shows_on_both_pages()
    {
        ShowArm(Rocket);
        ShowLab(Casing, 4);
        Assert.Contains("Make 2 more first: Brass fuse", Read("ui_materialLab"));
        My.EarnMateria(Fuse, 5);
        Assert.DoesNotContain("more first", Read("ui_materialLab"));
        Assert.Contains("|15| / 2|", Read("ui_arms"));
    }

    [Fact]
    public void The_laboratory_goes_on_working_when_the_player_has_left_the_town_before_its_answer()
    {
        ShowLab(Fuse, 1);
        town.Press("ui_materialLab", "Make it");
        Director.ui.CloseAllPopup();
        town.Visit(release: true);
        ShowLab(Fuse, 1);
        town.Press("ui_materialLab", "Make it");
        Assert.Equal("mtr/v2/create", town.TakePaths());
    }

    [Theory]
    [InlineData(1, Fuse, 999, "Brass fuse", 50, true)]
    [InlineData(1, Casing, 7, "Coil of rope", 1, true)]
    [InlineData(0, Rope, 7, "Coil of rope", 1, false)]
    public void The_laboratory_opens_on_what_it_can_make(int level, uint wanted, int amount, string shown, int set, bool canMake)
    {
        My.labInfo!.level = level;
        ShowLab(wanted, amount);
        Assert.Contains($"|{shown}|", Read("ui_materialLab"));
        Assert.Contains($"How many?|{set}|", Read("ui_materialLab"));
        Assert.Equal(canMake, Director.ui.GetUI("ui_materialLab")!.GetUIComponent<Button>("_btnCreate")!.IsInteractable);
        Assert.Equal([1, 2, 4], MateriaHelper.workbenchOpenLvs);
    }
}
