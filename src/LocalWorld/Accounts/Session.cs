using System.Security.Cryptography;
using System.Text;
using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>A way to sign in. Typed ids have the platform NONE.</summary>
readonly record struct Identity(PLATFORM_TYPE Platform, string Secret)
{
    /// <summary>Everybody can learn a player's id there, so the signature belongs to it.</summary>
    public static Identity Of(Packet.Account.GameCenterIdentity identity) =>
        new(PLATFORM_TYPE.GAME_CENTER, identity.SIG.Length > 0 ? $"{identity.PLI}/{identity.SIG}" : "");

    public string Digest => Secrets.Digest(Secret);
}

static class Secrets
{
    /// <summary>128 bits that nobody can guess, in letters and digits.</summary>
    public static string Make() => RandomNumberGenerator.GetHexString(32, lowercase: true);

    public static string Digest(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
}

/// <summary>
/// What a client shows with each request. Every deed is answered with the next step, so two deeds never look alike, and a request
/// that does is the same one again.
/// </summary>
readonly record struct Cookie(long Uid, string Secret, int Step)
{
    public static Cookie? Read(string? text) => text?.Split('.') is [var first, var secret, var last]
        && long.TryParse(first, out long uid) && int.TryParse(last, out int step)
            ? new Cookie(uid, secret, step)
            : null;

    public override string ToString() => $"{Uid}.{Secret}.{Step}";
}

/// <summary>The newest login of an account. It ends all older ones.</summary>
public sealed class Session
{
    /// <summary>A client that shows the same step so often does not take the cookies that it is given.</summary>
    const int MostAnswers = 4;

    /// <summary>Of the cookie's secret.</summary>
    public string Digest = "";

    /// <summary>The highest step with which something was done.</summary>
    public int Step;

    /// <summary>What was answered at that step, by the digest of the request. The secret is not in it.</summary>
    public Dictionary<string, string> Answers = [];

    internal Cookie Begin(long uid)
    {
        string secret = Secrets.Make();
        (Digest, Step, Answers) = (Secrets.Digest(secret), 0, []);
        return new Cookie(uid, secret, 0);
    }

    internal bool Knows(Cookie cookie) => Secrets.Digest(cookie.Secret) == Digest && cookie.Step <= Step + 1;

    internal void Remember(Cookie cookie, string request, byte[] answer)
    {
        if (cookie.Step > Step || Answers.Count == MostAnswers)
            Answers.Clear();
        Step = cookie.Step;
        Answers[request] = Encoding.UTF8.GetString(answer).Replace(cookie.Secret, Digest);
    }

    /// <summary>The answer that this very request has got before; null if it is new.</summary>
    internal byte[]? Recall(Cookie cookie, string request) =>
        Answers.TryGetValue(request, out string? answer) ? Encoding.UTF8.GetBytes(answer.Replace(Digest, cookie.Secret)) : null;
}
