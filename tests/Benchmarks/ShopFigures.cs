using Orvo.App;
using Orvo.Game;
using Orvo.Game.Net.Struct;

namespace Orvo.Benchmarks;

/// <summary>Measures the longest frame while a page of the shop opens for the first time in a run, over a large town.</summary>
static class ShopFigures
{
    const uint PearlChest = 3, Rope = 50009;

    static readonly Randombox[] cards =
        [.. Enumerable.Repeat(new Randombox { idx = PearlChest, materia = new() { idx = Rope, cnt = 3 } }, 10)];

    static readonly (string Name, Action Open)[] pages =
    [
        ("buildings", () => Director.ui.Show("ui_shopBuilding")),
        ("products", () => Page<UI2D_Shop2>("ui_shop2").Show(SHOP_CATEGORY.PACKAGE, null)),
        ("another tab", () => Page<UI2D_Shop2>("ui_shop2").Show(SHOP_CATEGORY.CONVENIENCE, null)),
        ("a product", () => Page<UI2D_Shop2Popup>("ui_shop2Popup").Show(Pack, null)),
        ("an offer", () => Page<UI2D_PopupShop>("ui_popupShop").Show(Pack)),
        ("rewards, with their chest",
            () => Page<UI2D_HqPackageGet>("ui_hqPackage").Show([1, 2, 3, 4, 5], cards, null, null, "Chest")),
    ];

    static TownSupervisor.SaleProduct Pack => Director.town.GetSaleProducts(SHOP_CATEGORY.PACKAGE)![0];

    static T Page<T>(string name) where T : UIBase => Director.ui.GetUI<T>(name)!;

    public static void Run(Bench bench)
    {
        if (!bench.Wants("shop"))
            return;
        using var host = new GameHost(new HostSettings { Screen = Screen.Hidden, IsPretended = true, Begin = FirstScene.Begin });
        if (new Walk("shop", "world town=Nerea\ntown").Follow(new Pilot(host)) is { } fault)
            throw new InvalidOperationException(fault);
        host.IsDrawing = true;
        host.Run(frames: 60);
        foreach (var (name, open) in pages)
        {
            double start = Bench.OwnTime, longest = 0;
            open();
            for (int frame = 0; frame < (name.StartsWith("rewards") ? 720 : 30); frame++)
            {
                host.RunFrame();
                (longest, start) = (double.Max(longest, Bench.OwnTime - start), Bench.OwnTime);
            }
            bench.Print($"shop: opening {name}", longest, "ms", 25);
        }
        bench.Time("shop: the catalogue made anew", 1, 50, Director.town.RefreshSaleProducts);
    }
}
