using System.Collections;
using System.Security.Cryptography;
using System.Text;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The services outside the game that can vouch for a player.</summary>
public sealed class SignInServices
{
    public readonly SignInService Google = new("Google Play Games");
    public readonly FacebookService Facebook = new();
    public readonly SignInService GameCenter = new("Game Center");

    /// <summary>
    /// Lets developers play under any id that they type. Nothing proves it, so players are never asked for one.
    /// </summary>
    public bool TakesTypedIds { get; set; }
}

/// <summary>An achievement as a service keeps it.</summary>
public readonly record struct ServiceAchievement(string id, bool completed);

/// <summary>
/// One of them. None runs on a desktop, so an identity from the settings stands in for the player's account there. Without one
/// the service refuses.
/// </summary>
public class SignInService(string name)
{
    const double TokenLife = 60 * NetTimer.DAY2SEC;

    double signedInAt;

    /// <summary>Who the player is to the service. An empty one signs in, but proves nothing to the game server.</summary>
    public string? Identity { get; set; }

    public bool IsSignedIn { get; private set; }

    /// <summary>So many of the next sign-ins end with an error of the service.</summary>
    public int Failures { get; set; }

    /// <summary>Whether the last sign-in has ended so.</summary>
    public bool HasFailed { get; private set; }

    public bool IsExpired => IsSignedIn && Stage.Current.Clock.Time >= signedInAt + TokenLife;

    /// <summary>Names the player without proving anything.</summary>
    public string UserId => IsSignedIn && Identity is { Length: > 0 }
        ? Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Identity)))[..16]
        : "";

    /// <summary>What the game server asks of a player who comes from this service. It never goes into a log.</summary>
    public string Token => IsSignedIn ? Identity ?? "" : "";

    /// <summary>Signs the player in. The callback runs in a later frame.</summary>
    /// <param name="silently">Nobody asked for it, so a refusal is not worth a word.</param>
    /// <param name="answered">Takes whether the player is signed in now.</param>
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

    /// <summary>The game's achievements that the service knows too; none unless the player is signed in.</summary>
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
