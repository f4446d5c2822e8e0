/*
 * Writes progress, currency and first-run events as lines of text to Reports. Level and currency
 * events are written on every call, while intro steps are first checked against flags in a
 * recorder from the player preferences. Each intro method stores the helper's result back in its
 * flag, so a repeated call writes nothing.
 */
namespace Orvo.Game;

/// <summary>Tells the analytics service what players do.</summary>
public static partial class FirebaseManager
{
    public static partial class Level
    {
        /// <summary>
        /// The caller supplies the level that rose, and the player the other one; without a player,
        /// nothing follows hq_level=.
        /// </summary>
        public static void User(int level) => Reports.Add($"level_up level={level} hq_level={Director.my?.hqLevel}");

        public static void HQ(int level) => Reports.Add($"hq_level_up level={Director.my?.level} hq_level={level}");
    }

    public static void EarnRankedCoins(int count) => Reports.Add($"earn_virtual_currency zephcoin={count} content=rank_pvp");

    /// <summary>The way from the title to the town: each step is told once on a device.</summary>
    public static class Intro
    {
        static PlayerPrefsManager.IntroRecorder Known =>
            Director.playerPrefs.GetRecorder<PlayerPrefsManager.IntroRecorder>(PlayerPrefsManager.intro);

        public static void Title() => Known.title = Tell(Known.title, "title");

        public static void ResourceDownloadBegin() =>
            Known.resourceDownloadBegin = Tell(Known.resourceDownloadBegin, "resource_download_begin");

        public static void ResourceDownloadEnd() =>
            Known.resourceDownloadEnd = Tell(Known.resourceDownloadEnd, "resource_download_end");

        /// <summary>
        /// Only the first type is reported: after "Guest" has given account_sign_type=guest, a
        /// later sign-in of another type writes nothing.
        /// </summary>
        public static void AccountSignBegin(string signType) => Known.accountSignBegin =
            Tell(Known.accountSignBegin, "account_sign_begin", $" account_sign_type={signType.ToLowerInvariant()}");

        public static void AccountSignEnd() => Known.accountSignEnd = Tell(Known.accountSignEnd, "account_sign_end");

        public static void LoadingBegin() => Known.loadingBegin = Tell(Known.loadingBegin, "loading_begin");

        public static void LoadingEnd() => Known.loadingEnd = Tell(Known.loadingEnd, "loading_end");

        public static void InAppAssetgBegin() => Known.inAppAssetBegin = Tell(Known.inAppAssetBegin, "inapp_asset_begin");

        public static void InAppAssetgEnd() => Known.inAppAssetEnd = Tell(Known.inAppAssetEnd, "inapp_asset_end");

        /// <summary>
        /// Returns true in both cases, and the caller must assign that to the flag it passed in, or
        /// the step would be written again.
        /// </summary>
        static bool Tell(bool isKnown, string step, string more = "")
        {
            if (!isKnown)
                Reports.Add($"intro {step}=1{more}");
            return true;
        }
    }
}
