/*
 * Lays out the rows of the data tables as a grid of cells under headings and has the page drawn as
 * one picture. Draw first reads all shelves once per language, each time in a game context of its
 * own, and keeps only plain entries. From these it builds the markup and the sheet's size, and
 * Show later turns the markup into a scene and fills in the icons. Entries of different languages
 * are matched by shelf and position alone, so a shelf must give the same rows in the same order in
 * each language.
 */
using System.Numerics;
using System.Security;
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Preview;

/// <summary>
/// Draws a sheet of all that can be bought, won or built, each with its icon, and its name and price in every language.
/// </summary>
static class Catalogue
{
    /// <summary>
    /// A cell has room for two languages: each takes 32 units, and the second price ends at 66 of
    /// 68. Columns stand 322 apart, which makes the sheet 1958 wide.
    /// </summary>
    const int Columns = 6, CellWidth = 316, CellHeight = 68, Gap = 6, HeadingHeight = 44, Margin = 16;

    /// <summary>The icon, name and price of a thing in one language.</summary>
    readonly record struct Entry(string? Icon, string Name, string Price = "");

    /// <summary>
    /// The entries are functions because the tables change with the language; a stored list would
    /// keep the texts of one. For arms, OfType after GetNextLevelActorData drops those that have no
    /// next level.
    /// </summary>
    static readonly (string Title, Func<IEnumerable<Entry>> Entries)[] shelves =
    [
        ("Products", () => ProductDataCollection.inst.FirstRows().Select(Product)),
        ("Chests, with their cards by grade", () => RandomboxDataCollection.inst.FirstRows().Select(Chest)),
        ("Items and skills", () => EquipmentDataCollection.inst.FirstRows().Select(Item)),
        ("Materials", () => MaterialDataCollection.inst.FirstRows().Select(Material)),
        ("Arms, with the price of their second level", () => ActorDataCollection.inst.FirstRows().OfType<AircraftData>()
            .Select(row => DataHelper.GetNextLevelActorData(row)).OfType<ActorData>().Select(Actor)),
        ("Buildings", () => ActorDataCollection.inst.FirstRows().OfType<BuildingData>().Select(Actor)),
    ];

    /// <summary>Draws the sheet, as large as it needs to be.</summary>
    public static int Draw(string file)
    {
        string[] languages = ["English", "Korean"];
        var told = Array.ConvertAll(languages, Read);
        // The running top edge of what comes next; after the loop it gives the sheet's height.
        int height = Margin;
        var cells = new List<string>();
        for (int shelf = 0; shelf < shelves.Length; shelf++)
        {
            string title = shelves[shelf].Title;
            cells.Add($"""<text style="name" colour="white" text="{title}" place="{Margin} {height + 8} 600 30"/>""");
            height += HeadingHeight;
            int count = told[0][shelf].Length;
            for (int i = 0; i < count; i++)
            {
                // With six columns, entry 7 lands in column 1 of row 1, at x 338 and 74 below the
                // shelf's first row.
                cells.Add(Cell(
                    Margin + i % Columns * (CellWidth + Gap), height + i / Columns * (CellHeight + Gap),
                    [.. told.Select(language => language[shelf][i])]));
            }
            // Rounds up to whole rows: 13 entries take 3 rows, or 222 units.
            height += (count + Columns - 1) / Columns * (CellHeight + Gap);
        }
        // The last column needs no gap after it, so one is taken off.
        var size = new Vector2(2 * Margin + Columns * (CellWidth + Gap) - Gap, height + Margin);
        // Pictures.Draw gets its size from arguments, so the computed size is passed on as if it
        // had been typed.
        var sized = new Arguments(["--size", $"{size.X}x{size.Y}"], ["size", "language", "time"], []);
        return Pictures.Draw(sized, file, () => Show(cells, size));
    }

    /// <summary>
    /// ToArray runs the lazy queries while this language's tables are loaded and the context still
    /// exists.
    /// </summary>
    static Entry[][] Read(string language)
    {
        using var game = new GameContext();
        DataTables.LoadAll(language);
        return [.. shelves.Select(shelf => shelf.Entries().ToArray())];
    }

    /// <summary>
    /// The canvas takes the sheet's size as its reference, so that places in the markup match the
    /// sheet.
    /// </summary>
    static void Show(List<string> cells, Vector2 size)
    {
        Content.LoadTables();
        var canvas = new SceneObject("canvas");
        canvas.Add<Canvas>().ReferenceResolution = size;
        string page = $"""<page><image colour="navy" anchor="fill" margin="0"/>{string.Concat(cells)}</page>""";
        var sheet = TemplateReader.Read(page)!.Clone(canvas);
        sheet.SetActive(true);
        // The icon's parent is the cell's panel, named like "key:16-60". The part before the first
        // colon is the key, so a key must not hold a colon itself; the place after it tells apart
        // cells that share an icon.
        foreach (var icon in sheet.GetAllInChildren<IconSet>())
            icon.Apply(icon.Object.Parent!.Name.Split(':')[0]);
    }

    /// <summary>The markup of one cell. The cell's name begins with the key of its icon.</summary>
    static string Cell(int x, int y, Entry[] languages) => $"""
        <panel name="{languages[0].Icon}:{x}-{y}" style="inset" place="{x} {y} {CellWidth} {CellHeight}">
          <icon place="6 8 52 52"><IconSet/></icon>
          {string.Concat(languages.Select((entry, line) => $"""
              <text style="label" wraps="no" text="{SecurityElement.Escape(entry.Name)}" place="64 {2 + line * 32} 246 18"/>
              <text style="badge" colour="lagoonText" wraps="no" text="{entry.Price}" place="64 {18 + line * 32} 246 16"/>
              """))}
        </panel>
        """;

    /// <summary>
    /// The row is wrapped in a SaleProduct because the helpers for icon and name take one. A
    /// resource sold for CASH shows "…" in place of an amount, and this case must stand before the
    /// general CASH case, which would otherwise take it.
    /// </summary>
    static Entry Product(ProductData row)
    {
        var entry = new TownSupervisor.SaleProduct { productData = row, purchaseResourceType = ProductRules.ResourceOf(row) };
        return new Entry(
            ProductHelper.GetIcon(entry),
            row.itemType == ITEM_TYPE.SEASON_TICKET ? LocalHelper.GetText(row.nameKey) : ProductHelper.GetName(entry),
            row.productType switch
            {
                PRODUCT_TYPE.PURCHASE => $"${row.purchasePriceEn:0.00}, ₩{row.purchasePriceKr:#,0}",
                PRODUCT_TYPE.ZEPHCOIN => $"{row.productPriceCoin} {LocalHelper.GetText("UI_SHOP_BT_ZEPHCOIN")}",
                PRODUCT_TYPE.CASH when row.itemType == ITEM_TYPE.RESOURCE => $"… {ResHelper.GetName(RESOURCE_TYPE.CASH)}",
                PRODUCT_TYPE.CASH => TextHelper.GetAmountText(RESOURCE_TYPE.CASH, ProductRules.GemPrice(row)),
                _ => Amounts(row.productPrice),
            });
    }

    /// <summary>
    /// Counts of zero are left out: 10, 0 and 2 read "10 + 2".
    /// </summary>
    static Entry Chest(RandomboxData row) =>
        new(row.sid, LocalHelper.GetText(row.nameKey), string.Join(" + ", ChestRules.CardCounts(row).Where(cards => cards > 0)));

    /// <summary>
    /// The price line holds the card's grade here, as no price is read for these rows.
    /// </summary>
    static Entry Item(EquipmentData row) =>
        new(row.sid, DataHelper.GetEquipmentName(row), ProductHelper.GetCardGradeName(DataHelper.GetGradeIndex(row)));

    static Entry Material(MaterialData row) => new(
        row.sid, LocalHelper.GetText(row.nameSid), TextHelper.GetAmountText(row.requiredResourceType, row.requiredResourceCost));

    static Entry Actor(ActorData row) => new(row.sid, LocalHelper.GetText(row.nameKey), Amounts(row.buildCost));

    /// <summary>
    /// A cost's index in the array is its RESOURCE_TYPE, so the order of the array matters.
    /// </summary>
    static string Amounts(int[] costs) =>
        string.Join(", ", ResHelper.GetValidResourceTypeIndexes(costs)
            .Select(slot => TextHelper.GetAmountText((RESOURCE_TYPE)slot, costs[slot])));
}
