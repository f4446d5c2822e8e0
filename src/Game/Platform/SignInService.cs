using System.Collections;
using System.Security.Cryptography;
using System.Text;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The outside services with which a player can sign in.</summary>
public sealed class SignInServices
{
    public readonly SignInService Google = new("Google Play Games");
    public readonly FacebookService Facebook = new();
    public readonly SignInService GameCenter = new("Game Center");

    /// <summary>
    /// Whether the game server accepts any typed id, so that developers can play under it. Such an id proves nothing, so players
    /// are never asked for one.
    /// </summary>
    public bool TakesTypedIds { get; set; }
}

/// <summary>The state of an achievement at a service.</summary>
public readonly record struct ServiceAchievement(string id, bool completed);

/// <summary>
/// An outside service for signing in. None runs on a desktop, so an identity from the settings replaces the player's account
/// there. Without one the service refuses.
/// </summary>
public class SignInService(string name)
{
    const double TokenLife = 60 * NetTimer.DAY2SEC;

    double signedInAt;

    /// <summary>
    /// The player's identity at the service. With an empty one the player can sign in, but proves nothing to the game server.
    /// </summary>
    public string? Identity { get; set; }

    public bool IsSignedIn { get; private set; }

    /// <summary>The number of sign-ins that are still to fail with an error of the service, for tests.</summary>
    public int Failures { get; set; }

    /// <summary>Whether the last sign-in has failed with such an error.</summary>
    public bool HasFailed { get; private set; }

    public bool IsExpired => IsSignedIn && Stage.Current.Clock.Time >= signedInAt + TokenLife;

    /// <summary>An id of the player that proves nothing.</summary>
    public string UserId => IsSignedIn && Identity is { Length: > 0 }
        ? Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Identity)))[..16]
        : "";

    /// <summary>The proof of identity that the game server requires. It is never logged.</summary>
    public string Token => IsSignedIn ? Identity ?? "" : "";

    /// <summary>Signs the player in. The callback runs in a later frame.</summary>
    /// <param name="silently">Whether nobody has asked for the sign-in, so that a refusal is not shown.</param>
    /// <param name="answered">Receives whether the player is signed in now.</param>
    public virtual void SignIn(bool silently, Action<bool> answered)
    {
        Director.PlayTask(Answer());

        IEnumerator Answer()
        {
            yield return null;
            (HasFailed, signedInAt) = (Failures > 0, Stage.Current.Clock.Time);
            Failures = int.Max(Failures - 1, 0);
            answered(IsSignedIn = Identity is not null && !HasFailed);
            if (Identity is null && !HasFailed && !silently) // above whatever the answer has brought up
                SystemUI.Tell("SIGNIN_TITLE_REFUSED", LocalHelper.GetTextFormat("SIGNIN_DESC_REFUSED", name));
        }
    }

    public void SignOut() => IsSignedIn = false;

    /// <summary>The game's achievements that the service has too; none unless the player is signed in.</summary>
    public List<ServiceAchievement> LoadAchievements() =>
    [
        .. from row in AchievementSubDataCollection.inst.collection.Values.SelectMany(rows => rows)
           let id = row.googleID ?? ""
           where IsSignedIn && id.Length > 0
           select new ServiceAchievement(id, Store.Has(KeyOf(id))),
    ];

    public void Unlock(string? achievement)
    {
        if (IsSignedIn && !string.IsNullOrEmpty(achievement))
            Store.Set(KeyOf(achievement), 1);
    }

    public void ShowAchievements()
    {
        if (!IsSignedIn)
            return;
        var all = LoadAchievements();
        SystemUI.Tell(name, LocalHelper.GetTextFormat("SIGNIN_DESC_ACHIEVEMENTS", all.Count(one => one.completed), all.Count));
    }

    static Preferences Store => Stage.Current.Parts.Get<Preferences>();

    string KeyOf(string achievement) => $"{name}/{UserId}/{achievement}";
}
