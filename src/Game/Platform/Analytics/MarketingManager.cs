using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>Reports milestones to the attribution service, by token, and to the social network's app events, by name.</summary>
public static class MarketingManager
{
    /// <summary>The steps of a first run.</summary>
    public enum FbFirstEvent
    {
        TarnwickStart, GooglePlayServiceFail_1, GooglePlayServiceFail_2, GooglePlayServiceFail_3, VkxComplete = 5,
        ResourcesBtnClick, ResourcesComplete, AutoSigningStart, AutoSigningComplete, GuestLogin, TownEntry,
    }

    public enum CinematicEventStep { Entry, Cinematic1, Cinematic2, Cinematic3 }

    const string FirstEventKey = "mFirstEventCheck";
    const int mFirstEventOn = 0, mFirstEventOff = 1;

    static AttributionSettings Tokens => GameContext.Of<AttributionSettings>();

    /// <summary>Whether the first run is still being reported. It belongs to the installation, not to an account.</summary>
    static int FirstEventCheck
    {
        get => Stage.Current.Parts.Get<Preferences>().GetInt(FirstEventKey, mFirstEventOn);
        set => Stage.Current.Parts.Get<Preferences>().Set(FirstEventKey, value);
    }

    public static void SetEventLoginTracking() => Track(Tokens.Login);

    public static void SetEventPVE6StageClear() => Track(Tokens.Stage6Clear);

    public static void SetEventCommandLevel6() => Track(Tokens.CommandLevel6);

    public static void SetEventTutorialHqUpgradeStart() => Track(Tokens.TutorialHqUpgradeStart);

    public static void SetEventNickName() => Track(Tokens.NickName);

    public static void SetEventCineMatic(CinematicEventStep step) => Track(Tokens.Cinematic[(int)step]);

    /// <summary>Reports a level of the headquarters. Index 0 is level 2. Levels without a token are not reported.</summary>
    public static void SetEventHqLevelEvent(int index) => Track(Tokens.HqLevels.ElementAtOrDefault(index));

    public static void SetAdClick() => Track(Tokens.AdClick);

    public static void SetAdReward() => Track(Tokens.AdReward);

    /// <summary>Reports a tutorial step that the server has acknowledged.</summary>
    public static void SetEventTutorialStepEndTracking(TutorialStep step)
    {
        if (step == TutorialStep.NewStep0)
            FirebaseManager.Tutorial.Begin();
        if (step == TutorialStep.NewStep8)
        {
            FirebaseManager.Tutorial.Complete();
            SetFbEvent("TutorialEnd");
        }
        Track(step == TutorialStep.NewStep0 ? Tokens.Cinematic[^1] : Tokens.TutorialSteps.GetValueOrDefault(step));
        FirebaseManager.Tutorial.Step((int)step);
    }

    /// <summary>Reports a store purchase that the server has accepted.</summary>
    public static void SetRevenueTracking(double price, string currencyCode, string transactionId)
    {
        Track(Tokens.Purchase, ("revenue", price), ("currency", currencyCode), ("transaction", transactionId));
        Reports.Add(Reports.Social, "Purchase", ("value", price), ("currency", currencyCode));
    }

    public static void SetFbEvent(string name) => Reports.Add(Reports.Social, name);

    public static void SetFbPVEStageClear(uint stage) => SetFbEvent($"PVE{stage}StageClear");

    public static void SetFbHqLevelEvent(int level)
    {
        SetFbEvent($"HQ_{level}LevelUp");
        SetEventHqLevelEvent(level - 2);
    }

    public static void SetFbCommandLevelEvent(int level) => SetFbEvent($"Command_{level}LevelUp");

    public static void SetFbOfficeBuildUpEvent(int count) => SetFbEvent($"OfficeBuildUp{count}");

    /// <summary>Reports a step of the first run, until the town was reached once on this device.</summary>
    public static void SetFbIntroFirstEvent(FbFirstEvent step)
    {
        if (FirstEventCheck != mFirstEventOn)
            return;
        if (step == FbFirstEvent.TownEntry)
            FirstEventCheck = mFirstEventOff;
        SetFbEvent(step.ToString());
    }

    static void Track(string? token, params IEnumerable<(string, object?)> parameters)
    {
        if (token is not null)
            Reports.Add(Reports.Attribution, token, parameters);
    }
}
