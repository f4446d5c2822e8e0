/*
 * Builds named events with parameters and hands them to Reports under the analytics channel. The
 * nested classes group the events by topic and share LogEvent and the names of the level
 * parameters. Intro steps pass through LogOnce, which consults flags in the player preferences;
 * level and tutorial events keep no such record and are sent on every call.
 */
namespace Orvo.Game;

/// <summary>Reports players' actions to the analytics service. No answer is awaited.</summary>
public static partial class FirebaseManager
{
    /// <summary>
    /// Shared with the shop events, so that levels carry the same names in all reports.
    /// </summary>
    const string CommonParamLevel = "level", CommonParamHQLevel = "hq_level";

    static void LogEvent(string name, params IEnumerable<(string, object?)> parameters) =>
        Reports.Add(Reports.Analytics, name, parameters);

    /// <summary>Reports the steps from the title to the town, each once per installation.</summary>
    public static class Intro
    {
        const string EventIntro = "intro", ParamTitle = "title";
        const string ParamResourceDownloadBegin = "resource_download_begin", ParamResourceDownloadEnd = "resource_download_end";
        const string ParamAccountSignBegin = "account_sign_begin", ParamAccountSignEnd = "account_sign_end";
        const string ParamAccountSignType = "account_sign_type";
        const string ParamLoadingBegin = "loading_begin", ParamLoadingEnd = "loading_end";
        const string ParamInAppAssetBegin = "inapp_asset_begin", ParamInAppAssetEnd = "inapp_asset_end";

        /// <summary>
        /// Looked up on each access rather than cached, so Director.playerPrefs must exist before a
        /// step is reported.
        /// </summary>
        static PlayerPrefsManager.IntroRecorder mPrefs =>
            Director.playerPrefs.GetRecorder<PlayerPrefsManager.IntroRecorder>(PlayerPrefsManager.intro);

        /// <summary>
        /// The pattern of all steps here: the flag is read, LogOnce reports if it is still false,
        /// and the result is stored back as true. Passing one step's flag and storing into
        /// another's would silence or repeat a report.
        /// </summary>
        public static void Title() => mPrefs.title = LogOnce(mPrefs.title, ParamTitle);

        public static void ResourceDownloadBegin() =>
            mPrefs.resourceDownloadBegin = LogOnce(mPrefs.resourceDownloadBegin, ParamResourceDownloadBegin);

        public static void ResourceDownloadEnd() =>
            mPrefs.resourceDownloadEnd = LogOnce(mPrefs.resourceDownloadEnd, ParamResourceDownloadEnd);

        /// <summary>
        /// The sign type is sent only with the first report; a later sign-in of another type finds
        /// the flag set and sends nothing.
        /// </summary>
        public static void AccountSignBegin(string signType) => mPrefs.accountSignBegin =
            LogOnce(mPrefs.accountSignBegin, ParamAccountSignBegin, (ParamAccountSignType, signType.ToLowerInvariant()));

        public static void AccountSignEnd() => mPrefs.accountSignEnd = LogOnce(mPrefs.accountSignEnd, ParamAccountSignEnd);

        public static void LoadingBegin() => mPrefs.loadingBegin = LogOnce(mPrefs.loadingBegin, ParamLoadingBegin);

        public static void LoadingEnd() => mPrefs.loadingEnd = LogOnce(mPrefs.loadingEnd, ParamLoadingEnd);

        public static void InAppAssetgBegin() => mPrefs.inAppAssetBegin = LogOnce(mPrefs.inAppAssetBegin, ParamInAppAssetBegin);

        public static void InAppAssetgEnd() => mPrefs.inAppAssetEnd = LogOnce(mPrefs.inAppAssetEnd, ParamInAppAssetEnd);

        /// <summary>Reports a step, unless that was already done.</summary>
        /// <returns>The new value of the step's flag.</returns>
        static bool LogOnce(bool wasReported, string step, params IEnumerable<(string, object?)> more)
        {
            // The step's name is itself the parameter, with the value 1: the first Title() sends
            // "intro" with title = 1, the second nothing.
            if (!wasReported)
                LogEvent(EventIntro, [(step, 1), .. more]);
            // True in both cases, so storing the result never clears a flag that was set.
            return true;
        }
    }

    public static class Level
    {
        const string EventLevelUp = "level_up", EventHQLevelUp = "hq_level_up";

        /// <summary>
        /// The new level comes from the caller, the headquarters level from Director.my; without a
        /// player that parameter is null.
        /// </summary>
        public static void User(int level) =>
            LogEvent(EventLevelUp, (CommonParamLevel, level), (CommonParamHQLevel, Director.my?.hqLevel));

        /// <summary>
        /// The reverse of User: here the argument is the headquarters level, and the player's level
        /// is looked up.
        /// </summary>
        public static void HQ(int level) =>
            LogEvent(EventHQLevelUp, (CommonParamLevel, Director.my?.level), (CommonParamHQLevel, level));
    }

    /// <summary>
    /// No flags are kept here, so a caller that must report a step once has to see to that itself.
    /// </summary>
    public static class Tutorial
    {
        const string EventTutorialBegin = "tutorial_begin", EventTutorialComplete = "tutorial_complete";
        const string EventTutorialStep = "tutorial_step", ParamTutorialStep = "step";

        public static void Begin() => LogEvent(EventTutorialBegin);

        public static void Complete() => LogEvent(EventTutorialComplete);

        public static void Step(int step) => LogEvent(EventTutorialStep, (ParamTutorialStep, step));
    }

    /// <summary>Receives the amounts of currency that players earn and spend. On purpose, none of it is reported.</summary>
    public static class VirtualCurrency
    {
        public enum Type { UNKNOWN, GOLD, ETERNIUM, ENERGY_CUBE, GEM, ZEPH_COIN }

        public enum Content { UNKNOWN, PRODUCT, PVP_RANK, PVP_PLUNDER }

        /// <summary>
        /// Callers still evaluate their arguments, but nothing is stored or sent, so no code may
        /// rely on an effect of this call.
        /// </summary>
        public static void Earn(Type type, int curValue, int earnValue, Content content, long contentValue) { }

        public static void Spend(Type type, int curValue, int spendValue, Content content, long contentValue) { }
    }
}
