using System.Globalization;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The player's settings on this device. Each access asks the preference store, so every reader sees a change at once.
/// </summary>
public static class Options
{
    public const int Off = 0, On = 1;
    public const float mSoundDefaultVal = 0.75f;

    public const string _LANGUAGE_ = "Option Language";
    public const string _BG_SOUND_ = "OptionBgSound";
    public const string _EFFECT_SOUND_ = "OptionEffectSound";
    public const string _GRAPHIC_ = "OptionGraphic";
    public const string _INGAME_PUSH_ = "OptionIngamePush";
    public const string _NIGHT_PUSH_ = "OptionNightPush";
    public const string _INVADE_PUSH_ = "OptionInvadePush";
    public const string _EVENT_PUSH_ = "OptionEventPush";
    public const string _USER_UID = "UserUID";
    public const string _USER_SINCE = "UserSince";

    static Preferences Store => Stage.Current.Parts.Get<Preferences>();

    /// <summary>The id of the game's language. A first run takes the device's language.</summary>
    public static string language
    {
        get
        {
            string stored = Store.GetText(_LANGUAGE_);
            if (stored.Length == 0)
            {
                stored = LocalHelper.SystemLanguageToSID(GameContext.Of<DeviceLocale>().Language);
                Store.Set(_LANGUAGE_, stored = stored == "Korean" && !Text.HasHangul ? "English" : stored);
            }
            return stored;
        }
        set => Store.Set(_LANGUAGE_, value);
    }

    public static float BgSound
    {
        get => Store.GetFloat(_BG_SOUND_, mSoundDefaultVal);
        set => Store.Set(_BG_SOUND_, value);
    }

    public static float EffectSound
    {
        get => Store.GetFloat(_EFFECT_SOUND_, mSoundDefaultVal);
        set => Store.Set(_EFFECT_SOUND_, value);
    }

    /// <summary>1 for the fine picture, 0 for the plain one.</summary>
    public static int Graphic
    {
        get => Store.GetInt(_GRAPHIC_, On);
        set
        {
            Store.Set(_GRAPHIC_, value);
            ApplyGraphic();
        }
    }

    /// <summary>Passes the choice of quality to the renderer.</summary>
    internal static void ApplyGraphic() => Stage.Current.Parts.Get<ScenePicture>().IsPlainWanted = Graphic != On;

    public static int IngamePush => Store.GetInt(_INGAME_PUSH_, On);
    public static int NightPush => Store.GetInt(_NIGHT_PUSH_, On);
    public static int InvadedPush => Store.GetInt(_INVADE_PUSH_, On);
    public static int EventPush => Store.GetInt(_EVENT_PUSH_, On);

    /// <summary>The uid of the account that was logged in last.</summary>
    public static long UserUID { get => GetLong(_USER_UID); set => Set(_USER_UID, value); }

    /// <summary>When that account was created; 0 if an earlier version of the game has not stored it.</summary>
    public static long UserSince { get => GetLong(_USER_SINCE); set => Set(_USER_SINCE, value); }

    static long GetLong(string key) =>
        long.TryParse(Store.GetText(key), CultureInfo.InvariantCulture, out long value) ? value : 0;

    static void Set(string key, long value) => Store.Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void SetPushPrefs(Option option) => SetPushPrefs(option.push, option.ingame);

    /// <summary>Takes over the notification options that the server has stored. Unknown values change nothing.</summary>
    public static void SetPushPrefs(PUSH_ALARM_TYPE push, INGAME_ALARM_TYPE ingame)
    {
        // Both enumerations combine two flags.
        if (push is >= PUSH_ALARM_TYPE.REFUSAL and <= PUSH_ALARM_TYPE.ALWAYS)
        {
            Store.Set(_EVENT_PUSH_, (int)push >> 1);
            Store.Set(_NIGHT_PUSH_, (int)push & 1);
        }
        if (ingame is >= INGAME_ALARM_TYPE.REFUSAL and <= INGAME_ALARM_TYPE.ALWAYS)
        {
            Store.Set(_INGAME_PUSH_, (int)ingame & 1);
            Store.Set(_INVADE_PUSH_, (int)ingame >> 1);
        }
    }
}
