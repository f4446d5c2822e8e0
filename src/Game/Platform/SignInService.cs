using System.Collections;
using System.Security.Cryptography;
using System.Text;

namespace Orvo.Game;

/// <summary>The services outside the game that can vouch for a player.</summary>
public sealed class SignInServices
{
    public readonly SignInService Google = new("Google Play Games");
    public readonly SignInService Facebook = new("Facebook");
    public readonly SignInService GameCenter = new("Game Center");

    /// <summary>
    /// Lets developers play under any id that they type. Nothing proves it, so players are never asked for one.
    /// </summary>
    public bool TakesTypedIds { get; set; }
}

/// <summary>
/// One of them. None runs on a desktop, so an identity from the settings stands in for the player's account there. Without one the
/// service refuses.
/// </summary>
public sealed class SignInService(string name)
{
    /// <summary>Who the player is to the service. An empty one signs in, but proves nothing to the game server.</summary>
    public string? Identity { get; set; }

    public bool IsSignedIn { get; private set; }

    /// <summary>Names the player without proving anything.</summary>
    public string UserId => IsSignedIn && Identity is { Length: > 0 }
        ? Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Identity)))[..16]
        : "";

    /// <summary>What the game server asks of a player who comes from this service. It never goes into a log.</summary>
    public string Token => IsSignedIn ? Identity ?? "" : "";

    /// <summary>Asks the player in. The answer comes in a later frame.</summary>
    /// <param name="silently">Nobody asked for it, so a refusal is not worth a word.</param>
    /// <param name="answered">Takes whether the player is signed in now.</param>
    public void SignIn(bool silently, Action<bool> answered)
    {
        Director.PlayTask(Answer());

        IEnumerator Answer()
        {
            yield return null;
            bool isKnown = IsSignedIn = Identity is not null;
            answered(isKnown);
            if (!isKnown && !silently) // above whatever the answer has brought up
                SystemUI.Tell("SIGNIN_TITLE_REFUSED", LocalHelper.GetTextFormat("SIGNIN_DESC_REFUSED", name));
        }
    }

    public void SignOut() => IsSignedIn = false;
}
