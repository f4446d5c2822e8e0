using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>What outside services are told of the game. Nobody listens here, so it is only kept, in order, for tests.</summary>
public sealed class Reports
{
    public readonly List<string> All = [];

    public static void Add(string line) => GameContext.Of<Reports>().All.Add(line);
}

/// <summary>Tells the marketing services how far players get.</summary>
public static partial class MarketingManager
{
    /// <summary>The steps of a first run.</summary>
    public enum FbFirstEvent
    {
        TarnwickStart, GooglePlayServiceFail_1, GooglePlayServiceFail_2, GooglePlayServiceFail_3, VkxComplete = 5, ResourcesBtnClick,
        ResourcesComplete, AutoSigningStart, AutoSigningComplete, GuestLogin, TownEntry,
    }

    const string FirstEventCheck = "mFirstEventCheck";

    /// <summary>Tells of a step, until the town was reached once on this device.</summary>
    public static void SetFbIntroFirstEvent(FbFirstEvent step)
    {
        var store = Stage.Current.Parts.Get<Preferences>();
        if (store.GetInt(FirstEventCheck, 0) != 0)
            return;
        if (step == FbFirstEvent.TownEntry)
            store.Set(FirstEventCheck, 1);
        Reports.Add(step.ToString());
    }

    public static void SetRevenueTracking(double price, string currencyCode, string transactionId) =>
        Reports.Add($"Revenue {price} {currencyCode} {transactionId}");

    public static void SetAdClick() => Reports.Add("AdClick");

    public static void SetAdReward() => Reports.Add("AdReward");

    public static void SetEventNickName() => Reports.Add("NickName");

    public static void SetFbCommandLevelEvent(int level) => Reports.Add($"Command_{level}LevelUp");

    public static void SetEventCommandLevel6() => Reports.Add("CommandLevel6");

    public static void SetFbHqLevelEvent(int level) => Reports.Add($"HQ_{level}LevelUp");

    public static void SetFbOfficeBuildUpEvent(int count) => Reports.Add($"OfficeBuildUp{count}");

    public static void SetEventTutorialHqUpgradeStart() => Reports.Add("TutorialHqUpgradeStart");

    public static void SetEventLoginTracking() => Reports.Add("Login");

    public static void SetFbPVEStageClear(uint stage) => Reports.Add($"PVE{stage}StageClear");

    public static void SetEventPVE6StageClear() => Reports.Add("Stage6Clear");
}
