using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Displays that several pages of the seasons share.</summary>
static class SeasonParts
{
    /// <summary>Shows a tier with its badge, its name and the number after the name.</summary>
    public static void ShowTier(InvadePVPClassData? tier, IconSet badge, Text name, Text? number)
    {
        badge.Apply(tier?.sid);
        name.Value = LocalHelper.GetText(tier?.nameKey);
        number?.Value = tier?.valueKey ?? "";
    }

    /// <summary>Shows gems that the player has already received.</summary>
    public static void ShowGems(int gems, Action? closed) => Director.ui.GetUI<UI2D_ReceivePopup>("ui_receivePopup")
        ?.Show(new RewardInfo(RewardType.Resource, ResHelper.CASH, gems), closed);

    /// <summary>Says how many ranked victories a day bring coins.</summary>
    public static string CoinLimitText() =>
        LocalHelper.GetTextFormat("UI_MATCH_DESC_COIN_LIMIT", Constants.VICTORY_BONUS_COUNT);

    /// <summary>The remaining time of the current round, such as "2d 4h left".</summary>
    public static string RoundTimeText() => LocalHelper.GetTextFormat(
        "UI_LEADERBOARD_TITLE_SEASON_TIME", TextHelper.GetTimeText2Digit(Director.ranking.secondsOfRound, false));
}
