using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The cells of the resource bar, and their tooltips.</summary>
public sealed partial class UI2D_Resources
{
    /// <summary>The effect of the player's buildings on one resource: its production, storage and protection.</summary>
    public record struct ProduceInfo(int yield, int totalStorage, int totalProtection);

    /// <summary>An icon with a number. The names of its elements are derived from one word.</summary>
    abstract class Cell
    {
        public readonly Button Button;
        public readonly Text Value;
        public readonly Animator Icon;

        protected Cell(UIBase page, int type, string word)
        {
            Button = page.GetUIComponent<Button>("bt_" + word)!;
            Value = page.GetUIComponent<Text>("txt_" + word)!;
            Icon = page.GetUIComponent<Animator>("img_" + word)!;
            var anchor = page.GetUIComponent<UIRect>($"img_{word}bg")!;
            var resource = (RESOURCE_TYPE)type;
            page.AddListenerToButton(Button, () => OpenTooltip(anchor, resource, GetProduceInfo(resource)));
        }
    }

    sealed class GemCell : Cell
    {
        public readonly Button Add;

        public GemCell(UIBase page, string word) : base(page, ResHelper.CASH, word) =>
            page.AddListenerToButton(Add = page.GetUIComponent<Button>($"bt_{word}Add")!, OpenCashShop);
    }

    /// <summary>A resource with a store.</summary>
    sealed class Slot : Cell
    {
        public readonly StockGauge Stock;

        public Slot(UIBase page, int type, string word) : base(page, type, word) => Stock = new(
            Value, page.GetUIComponent<Slider>("prog_" + word)!, page.GetUIComponent<Slider>($"prog_{word}Up")!,
            page.GetUIObject($"img_{word}Full")!);
    }

    internal static void OpenCashShop() => Director.ui.GetUI<UI2D_Shop2>("ui_shop2")?.Show(SHOP_CATEGORY.RESOURCE, null);

    internal static void OpenTooltip(UIRect anchor, RESOURCE_TYPE type, ProduceInfo info)
    {
        string name = GetResourceTypeString(type);
        Director.tooltip.Tell(anchor, $"TOP_UI_{name}_TITLE", $"TOP_UI_{name}_DESC", GetResourceProps(type, info));
    }

    /// <summary>The name of a resource in the keys of its texts.</summary>
    static string GetResourceTypeString(RESOURCE_TYPE type) => type == RESOURCE_TYPE.CASH ? "ETERNALSTONE" : type.ToString();

    static List<UI2D_Tooltip.Property>? GetResourceProps(RESOURCE_TYPE type, ProduceInfo info)
    {
        if (type == RESOURCE_TYPE.CASH)
            return null;
        List<UI2D_Tooltip.Property> rows =
            [Row("TOP_UI_RESOURCE_INFO1", info.yield), Row("TOP_UI_RESOURCE_INFO4", info.totalStorage)];
        if (type != RESOURCE_TYPE.FUEL)
            rows.Add(Row("TOP_UI_RESOURCE_INFO5", info.totalProtection));
        return rows;

        static UI2D_Tooltip.Property Row(string key, int value) => new(LocalHelper.GetText(key), TextHelper.NumberText(value));
    }

    public static ProduceInfo GetProduceInfo(RESOURCE_TYPE type, MidpointRounding halves = MidpointRounding.AwayFromZero)
    {
        var info = new ProduceInfo();
        foreach (var building in My.buildings)
        {
            var row = building.data;
            if (building.level == 0)
                continue;
            if (row.buildingType == BUILDING_TYPE.PRODUCE && row.produceResource == type)
                info.yield += row.producePerHour;
            if (row.buildingType is BUILDING_TYPE.STORAGE or BUILDING_TYPE.HQ)
                info.totalStorage += int.Max(0, ResHelper.GetArrayValueSafe(row.storageResource, (int)type));
            if (row.buildingType != BUILDING_TYPE.PROTECT)
                continue;
            long percent = ResHelper.GetArrayValueSafe(row.resourceProtectionPercent, (int)type);
            info.totalProtection = (int)double.Round(My.GetResource(type) * percent * 0.01, halves);
        }
        return info;
    }
}
