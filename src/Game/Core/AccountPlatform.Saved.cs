using Orvo.Runtime;

namespace Orvo.Game;

// The sign-in data that is stored on the device: how the player signed in, and the guest's id, which is the only key to a guest's
// town.
public sealed partial class AccountPlatform
{
    const string mAnonymityUserId = "AnonymityUserId";
    const string mPlatformLogOut = "PlatformLogOut";
    const string mConnectAccountPlatform = "ConnectAccountPlatform";
    const string mChangeLoadAccount = "ChangeLoadAccount";

    static Preferences Store => Stage.Current.Parts.Get<Preferences>();

    /// <summary>The platforms that are linked to the current account, as the server last reported them.</summary>
    public List<PLATFORM_TYPE> connectAccountPlatforms { get; set; } = [];

    public string GetGuestId() => GuestKeys.All().FirstOrDefault("");

    public void SetGuestId(string id) => GuestKeys.Use(id);

    public string GetAnonymouslyUserId() => Store.GetText(mAnonymityUserId);

    public void SetAnonymouslyUserId(string id) => Keep(mAnonymityUserId, id);

    /// <summary>"true" while the player is logged out, or has never logged in.</summary>
    public string GetPlatformLogOut() => Store.GetText(mPlatformLogOut) is { Length: > 0 } value ? value : "true";

    /// <summary>Stores the logged-out flag. "true" also forgets the saved platforms and the guest id.</summary>
    /// <param name="value">"true" or "false".</param>
    /// <param name="keepsGuest">Whether to keep the guest's id, for a log-out that the player has not chosen.</param>
    public void SetPlatformLogOut(string value, bool keepsGuest = false)
    {
        if (value == "true")
        {
            // Before the first login of a run only the store knows the saved platforms.
            foreach (var platform in GetConnectAccountPlatformNames())
                DeleteAccountPlatform(platform);
            if (!keepsGuest)
                GuestKeys.ForgetCurrent();
            SetAnonymouslyUserId("");
        }
        Keep(mPlatformLogOut, value);
    }

    /// <summary>The platforms with which the player has signed in before, as saved.</summary>
    public List<PLATFORM_TYPE> GetConnectAccountPlatformNames()
    {
        var saved = new List<PLATFORM_TYPE>();
        for (var platform = PLATFORM_TYPE.NONE; platform < PLATFORM_TYPE.MAX; platform++)
        {
            if (Store.Has(KeyOf(platform)))
                saved.Add((PLATFORM_TYPE)Store.GetInt(KeyOf(platform)));
        }
        return saved;
    }

    public void SetConnectAccountPlatformNames()
    {
        foreach (var platform in connectAccountPlatforms)
            Store.Set(KeyOf(platform), (int)platform);
        Store.Save();
    }

    public void DeleteAccountPlatform(PLATFORM_TYPE platform) => Store.Delete(KeyOf(platform));

    public void DeleteAccountPlatformAll() => connectAccountPlatforms.ForEach(DeleteAccountPlatform);

    /// <summary>The service whose account the player chose to load; none if they did not.</summary>
    public PLATFORM_TYPE GetChangeLoadAccount() => (PLATFORM_TYPE)Store.GetInt(mChangeLoadAccount);

    public void SetChangeLoadAccount(PLATFORM_TYPE platform)
    {
        Store.Set(mChangeLoadAccount, (int)platform);
        Store.Save();
    }

    public void DeleteChangeLoadAccount() => Store.Delete(mChangeLoadAccount);

    static string KeyOf(PLATFORM_TYPE platform) => mConnectAccountPlatform + (int)platform;

    static void Keep(string key, string value)
    {
        Store.Set(key, value);
        Store.Save();
    }
}
