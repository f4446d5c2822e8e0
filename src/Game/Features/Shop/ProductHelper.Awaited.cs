/*
 * Picks the icon name for a card grade; grades outside 1 to 4 give CardNormal.
 */
namespace Orvo.Game;

public static partial class ProductHelper
{
    public static string GetCardGradeIcon(int grade) =>
        grade switch { 1 => "CardRare", 2 => "CardEpic", 3 => "CardUnique", 4 => "CardLegend", _ => "CardNormal" };
}
