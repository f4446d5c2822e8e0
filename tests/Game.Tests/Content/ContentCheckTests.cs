using Orvo.ContentBuilder;

namespace Orvo.Game.Tests;

/// <summary>Breaks a copy of the real content in one place, and looks at what the build says.</summary>
public sealed class ContentCheckTests : IDisposable
{
    readonly string root = Directory.CreateTempSubdirectory("orvo-").FullName;

    public void Dispose() => Directory.Delete(root, recursive: true);

    [Fact]
    public void Texts_have_signs_for_new_lines_and_for_blanks_at_which_none_begins() => Assert.Equal(
        "Ready\nat level\u00a0{0}",
        TextSource.Read("", ["KEY", "    Ready\\nat level\\_{0}"], new Faults()).Single().Texts.Single());

    [Theory]
    [InlineData("tables/buildings.txt", "sid=Office artResource", "sid=Offices artResource",
        "OfficeEast: sid is \"Offices\", which is no key of the icon table")]
    [InlineData("tables/buildings.txt", "nameKey=BUILDING_OFFICE descKey", "nameKey=OFFICE descKey",
        "OfficeEast: nameKey is \"OFFICE\", but there is no such text")]
    [InlineData("tables/items.txt", "referenceID=Scanner", "referenceID=77",
        "ScannerSkill: referenceID is 77, but no ActorData has this id")]
    [InlineData("tables/items.txt", "itemId=SeaPass", "itemId=77", "Ticket: itemId is 77, but no EquipmentData has this id")]
    [InlineData("tables/items.txt", "requiredMaterialAmount=3", "requiredMaterialAmount=3,4",
        "requiredMaterialAmount has 2 values, but requiredMaterialId has 1")]
    [InlineData("tables/items.txt", "epicCount=2 uniqueCount=1", "epicCount=2 legendCount=1",
        "PearlChest: it promises cards of a grade of which it has nothing")]
    [InlineData("tables/items.txt", "NORMAL itemType=RB_EQUIPMENT itemId=Hammer5m", "RARE itemType=RB_EQUIPMENT itemId=Hammer5m",
        "DriftwoodHammer: its itemGrade is not that of the thing itself")]
    [InlineData("tables/items.txt", "itemType=RB_EQUIPMENT itemId=GoodThunder", "itemType=RB_EQUIPMENT itemId=GreatRain",
        "PearlThunder: itemId is 123, which the server may send by post, but no PostItemData brings it")]
    [InlineData("tables/items.txt", "itemType=RANDOM_BOX itemId=DriftwoodChest", "itemType=RANDOM_BOX itemId=BrassChest",
        "Level: freeRandomboxId is 1, which the server may send by post, but no PostItemData brings it")]
    [InlineData("tables/items.txt", "referTable=PRODUCT_DATA referId=DailyPack", "referTable=PRODUCT_DATA referId=SeasonPass",
        "DailyPack: a daily pack needs a BuffData that refers to it")]
    [InlineData("tables/items.txt", "referTable=EQUIPMENT_DATA referId=Booster50", "referTable=EQUIPMENT_DATA referId=Booster20",
        "Booster50: a booster needs a BuffData that refers to it")]
    [InlineData("tables/presentation.txt", "\nRegatta\n", "\nRegatta  tipType=EVENT startDate=2020\n",
        "startDate is \"2020\", which is no date as 20261231235959")]
    [InlineData(
        "tables/presentation.txt", "text=bilgerot", "text=bilge(rot", "Bilgerot: text is \"bilge(rot\", which is no pattern")]
    [InlineData(
        "tables/goals.txt", "Seven  sid=PearlChest rewardBoxId=PearlChest", "", "the calendar of new players has seven days")]
    [InlineData("tables/goals.txt", "rewardId=BrassFuse", "", "Battle: rewardId is missing: it names a row of MaterialData")]
    [InlineData("tables/goals.txt", "rewardType=MATERIAL rewardId=BrassFuse", "", "Battle: rewardType is empty")]
    [InlineData("tables/goals.txt", "dailyMissionValue=3 ", "", "Battle: dailyMissionValue is 0, but must be at least 1")]
    [InlineData("tables/presentation.txt", "systemLanguage=23", "systemLanguage=22",
        "Korean: its systemLanguage is not the place of its name in LanguageCodes, counted from 0")]
    [InlineData("texts/buildings.txt", "    Lighthouse\n", "    Lighthouse {0}\n",
        "HQ: nameKey is BUILDING_HQ, whose text in English does not fit 0 arguments")]
    [InlineData("tables/presentation.txt", "textFile=DT_LocalTextData_KO", "textFile=", "Korean: textFile is empty")]
    [InlineData("texts/common.txt", "    변경\n", "", "COMMON_CHANGE has 1 texts; there are 2 languages")]
    [InlineData("tables/presentation.txt", "\nUnknown  systemLanguage",
        "\nFaroese textFile=DT_LocalTextData_FO\nUnknown  systemLanguage",
        "Faroese has no texts: write them into content/translations/Faroese.txt")]
    [InlineData("settings/constants.txt", "BATTLE_TIME = 2m\n", "", "BATTLE_TIME is missing")]
    [InlineData("settings/constants.txt", "ENGINEER_UNIT_ID = Engineer", "ENGINEER_UNIT_ID = Builder",
        "there is no ActorData called Builder")]
    [InlineData("tables/buildings.txt", "GuildHall,", "Lab,", "GuildHall: it is on sale, but no level unlocks it")]
    [InlineData("tables/buildings.txt", ",Shadow unlocked", ",House unlocked",
        "Shadow: it needs a building as cards do, but no level unlocks it")]
    [InlineData("tables/arms.txt", "Sapper     id=4003 levels=8", "Sapper     id=4003 levels=7",
        "Sappers: the unit that it lands has fewer levels")]
    [InlineData("tables/arms.txt", "aircraftType=ATTACKER airdropId=DroneShot", "aircraftType=ATTACKER",
        "Drone: airdropId is missing: it names a row of AmmoData")]
    [InlineData("tables/arms.txt", "airdropCount=5", "", "Bomber: airdropCount is 0, but must be at least 1")]
    [InlineData("tables/arms.txt", "ammoId=RifleShot", "", "Rifleman: ammoId is missing: it names a row of AmmoData")]
    [InlineData("tables/buildings.txt", "ammoId=TowerShot", "ammoId=Gun", "Tower: ammoId is Gun, which is no AmmoData")]
    [InlineData("tables/buildings.txt", "defenseType=MINE", "defenseType=MINE ammoId=TowerShot",
        "ammoId is only for rows whose defenseType is PAC, TESLA or GUN: leave it out")]
    [InlineData("tables/items.txt", "BrassFuse        id=50010", "BrassFuse        id=50009",
        "BrassFuse has the id 50009, which is that of RopeCoil")]
    [InlineData("tables/items.txt", "Hammer1h   id=202", "Hammer1h   id=201",
        "Hammer1h has the id 201, which is that of Hammer5m")]
    [InlineData("tables/items.txt", "materialType=UNIT ", "materialType=UNIT useArmsId=Drone ",
        "useArmsId follows from the materialId of the arms: leave it out")]
    [InlineData("", "", "", "")]
    public void One_fault_has_one_line(string file, string right, string wrong, string expected)
    {
        CopyTables();
        if (file.Length > 0)
            Change(file, right, wrong);
        var faults = new Faults();
        ContentBuild.Run(new Places(root), faults);
        if (file.Length == 0)
            Assert.Empty(faults.Lines);
        else
            Assert.Contains(faults.Lines, fault => fault.EndsWith(expected, StringComparison.Ordinal));
    }

    /// <summary>Each table has its first row once more. No check may stumble over that and hide what it is about.</summary>
    [Fact]
    public void Rows_that_stand_there_twice_are_named_in_every_table()
    {
        CopyTables();
        List<string> twins = [];
        foreach (string file in new Places(root).Files("content/tables"))
        {
            string[] lines = File.ReadAllLines(file);
            var firsts = TableText.Read(file, lines, new Faults()).Where(table => table.Rows is [{ Name: not "-" }, ..])
                .ToDictionary(table => table.Rows[0].Line, table => table.Rows[0].Name);
            twins.AddRange(firsts.Values.Select(name => $"there are two rows {name}"));
            File.WriteAllLines(file, lines.Index()
                .SelectMany(line => Enumerable.Repeat(line.Item, firsts.ContainsKey(line.Index + 1) ? 2 : 1)));
        }
        var faults = new Faults();
        ContentBuild.Run(new Places(root), faults);
        Assert.All(twins, twin => Assert.Contains(faults.Lines, line => line.EndsWith(twin, StringComparison.Ordinal)));
    }

    /// <summary>First the arms of which it is the first material, then those that are unlocked early.</summary>
    [Fact]
    public void A_material_lists_the_arms_that_need_it()
    {
        Write("content/tables/arms.txt", """
            table MaterialData
            Rope  id=1
            Lens  id=2
            Coal  id=3
            table AircraftData  levels=2
            Late   id=11 materialId=Rope requiredBuildingLv=5
            Early  id=12 materialId=Rope,Lens requiredBuildingLv=1
            Other  id=13 materialId=Lens requiredBuildingLv=9
            """);
        using var context = new GameContext();
        var materials = TableRecipe.Read(new Places(root), new Faults()).RowsOf(typeof(MaterialData));
        Assert.Equal([[12, 11], [13, 12], []], materials.Select(made => ((MaterialData)made.Row).useArmsId));
    }

    [Fact]
    public void A_fault_in_what_all_rows_of_a_table_share_is_told_once()
    {
        CopyTables();
        Change("tables/buildings.txt", "destroySound=building_destroy", "destroySound=boom");
        var faults = new Faults();
        ContentBuild.Run(new Places(root), faults);
        string fault = Assert.Single(faults.Lines);
        Assert.EndsWith("): destroySound is \"boom\", which is no key of the sound table", fault, StringComparison.Ordinal);
    }

    /// <summary>What is missing only because of a fault is none itself, or the one to mend would be hard to find.</summary>
    [Theory]
    [InlineData("tables/buildings.txt", "ammoId=GunShell", "ammoId=GunShel", "there is no AmmoData called GunShel")]
    [InlineData("tables/buildings.txt", "Coil,House,Bomber", "Coil,Hous,Bomber", "there is no ActorData called Hous")]
    [InlineData("tables/goals.txt", "rewardType=EQUIPMENT rewardId=Hammer1h", "rewardType=EQUIPMENTS rewardId=Hammer1h",
        "rewardType: \"EQUIPMENTS\" is not one of ")]
    [InlineData("tables/buildings.txt", "ruinResName={name}Ruin", "ruinResName={nam}Ruin", "ruinResName: {nam} names no column")]
    public void What_follows_from_a_fault_is_not_told(string file, string right, string wrong, string expected)
    {
        CopyTables();
        Change(file, right, wrong);
        var faults = new Faults();
        ContentBuild.Run(new Places(root), faults);
        Assert.Contains(expected, Assert.Single(faults.Lines));
    }

    [Theory]
    [InlineData("packages/ui_quay.xml", """<page name="ui_quay"/>""",
        "nothing reads this file: it lies in no folder of its kind")]
    [InlineData("sounds/harbour.xml", """<sounds><sound name="bell"><sine decay="0.1"/></sound></sounds>""",
        "bell needs a row in tables/sounds.txt, or nothing can play it")]
    [InlineData("builtin/models/Shelf.xml",
        """<template name="Shelf"><shape box="1 1 1"/><shape box="1 1 1" x="0.5" colour="navy"/></template>""",
        "it lies in one plane with Shelf.xml(1), so both flicker while the view moves: let one stand out by 0.01")]
    [InlineData("translations/Faroesse.txt", "COMMON_CHANGE\n    Broyta", "no row of LanguageData has this name")]
    [InlineData("translations/Faroese.txt", "COMMON_CHANG\n    Broyta", "there is no text COMMON_CHANG")]
    [InlineData("translations/Faroese.txt", "COMMON_CHANGE\n    Broyta {0}",
        "COMMON_CHANGE takes {0}, which no other language does")]
    [InlineData("translations/Faroese.txt", "COMMON_AMOUNT\n    {0}", "COMMON_AMOUNT lacks {1}, which the other languages have")]
    public void A_file_that_the_game_would_not_use_as_meant_is_a_fault(string file, string text, string expected)
    {
        CopyTables();
        Change("tables/presentation.txt", "\nUnknown  systemLanguage",
            "\nFaroese systemLanguage=12 textFile=DT_LocalTextData_FO\nUnknown  systemLanguage");
        Write("content/translations/Faroese.txt", "COMMON_CHANGE\n    Broyta");
        Write($"content/{file}", text);
        var faults = new Faults();
        ContentBuild.Run(new Places(root), faults);
        Assert.Contains($"{Path.GetFileName(file)}(1): {expected}", faults.Lines);
    }

    [Fact]
    public void A_fault_in_a_built_in_model_that_a_package_has_too_is_told_once()
    {
        CopyTables();
        Write(
            "content/builtin/models/GoldMill.xml",
            """<template name="GoldMill"><shape box="1 1 1" colours="navy"/></template>""");
        var faults = new Faults();
        ContentBuild.Run(new Places(root), faults);
        Assert.Equal(["GoldMill.xml(1): <shape> has no \"colours\""], faults.Lines.Where(line => line.Contains("colours")));
    }

    [Theory]
    [InlineData("""ui.Show("ui_redem");""", "there is no page ui_redem")]
    [InlineData("""ui.GetUI<UI2D_Armory>("ui_battle");""", "ui_battle is a UI2D_BattleMain, not a UI2D_Armory")]
    [InlineData("""ui.GetUI<UI2D_Armory>("ui_own");""", "ui_own is a UI2D_Arms, not a UI2D_Armory")]
    [InlineData("""Opens(btnShop, "ui_own");""", "ui_own needs a row in UIElementData, or nothing can open it")]
    [InlineData("""ui.GetUI<UIBase>("ui_redeem"); ui.Show("ui_redeem");""", null)]
    public void The_code_names_only_pages_that_are_there(string code, string? expected)
    {
        Write("src/Game/Code.cs", code);
        Write("content/packages/ui/ui_own.xml", """<page name="ui_own" class="UI2D_Arms"/>""");
        var faults = new Faults();
        new PageNameCheck(new Places(root), faults).Run();
        Assert.Equal(expected is null ? [] : [$"Code.cs(1): {expected}"], faults.Lines);
    }

    [Fact]
    public void A_page_is_found_by_its_row_and_its_file()
    {
        Write("src/Game/UIElementData.cs", """new("ui_redeem"), new("ui_credit"),""");
        Write("content/packages/effects/ui_redeem.xml", """<page name="ui_redeem" class="UI2D_Redeem"/>""");
        Write("content/packages/ui/ui_credit.xml", "<!-- A copy. -->\n<page name=\"ui_redeem\" class=\"UI2D_Credit\"/>");
        var faults = new Faults();
        new PageNameCheck(new Places(root), faults).Run();
        Assert.Equal(
            [
                "ui_credit.xml(2): its name is ui_redeem, but the game finds it as ui_credit, by its file",
                "UIElementData.cs(1): there is no content/packages/ui/ui_redeem.xml",
            ],
            faults.Lines);
    }

    [Fact]
    public void A_fault_on_another_thread_does_not_fail_a_sound_piece_of_work()
    {
        var faults = new Faults();
        Assert.True(faults.Catch("sound.txt", () =>
        {
            var other = new Thread(() => faults.Add("broken.txt", 1, "a typo"));
            other.Start();
            other.Join();
        }));
        Assert.False(faults.Catch("broken.txt", () => faults.Add("broken.txt", 1, "a typo")));
    }

    [Fact]
    public void Two_files_cannot_become_one()
    {
        var faults = new Faults();
        Job[] jobs =
            [.. new[] { "Gold.xml", "gold.xml" }.Select(name => new Job("ui", name, [], output => output.Write(name, [1])))];
        new Build(new Places(root), faults).Run(jobs);
        Assert.EndsWith("makes the same \"gold.xml\"", Assert.Single(faults.Lines), StringComparison.Ordinal);
    }

    /// <summary>Copies the real tables, texts and settings into the folder that the test builds.</summary>
    void CopyTables()
    {
        var real = Places.Find();
        foreach (string source in new[] { "tables", "texts", "translations", "settings" }
            .SelectMany(folder => real.Files($"content/{folder}")))
            Write(Path.GetRelativePath(real.Root, source), File.ReadAllText(source));
    }

    void Change(string file, string right, string wrong)
    {
        string text = File.ReadAllText(Path.Combine(root, "content", file));
        Assert.Contains(right, text);
        Write($"content/{file}", text.Replace(right, wrong));
    }

    void Write(string file, string text)
    {
        string path = Path.Combine(root, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }
}
