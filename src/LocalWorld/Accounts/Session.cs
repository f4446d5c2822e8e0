using System.Security.Cryptography;
using System.Text;
using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>A way to sign in. Typed ids have the platform NONE.</summary>
readonly record struct Identity(PLATFORM_TYPE Platform, string Secret)
{
    /// <summary>A Game Center identity. The player's id there is public, so the signature is part of the secret.</summary>
    public static Identity Of(Packet.Account.GameCenterIdentity identity) =>
        new(PLATFORM_TYPE.GAME_CENTER, identity.SIG.Length > 0 ? $"{identity.PLI}/{identity.SIG}" : "");

    public string Digest => Secrets.Digest(Secret);
}

static class Secrets
{
    /// <summary>Makes a secret of 128 random bits, in letters and digits.</summary>
    public static string Make() => RandomNumberGenerator.GetHexString(32, lowercase: true);

    public static string Digest(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
}

/// <summary>
/// The session token that a client sends with each request. Each request that changes something is answered with the next step,
/// so two such requests never look alike, and an identical one is a retry.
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
    /// <summary>
    /// How many answers are cached for one step. Only a client that ignores its new cookies needs more than one.
    /// </summary>
    const int MostAnswers = 4;

    /// <summary>The digest of the cookie's secret.</summary>
    public string Digest = "";

    /// <summary>The highest cookie step with which a request has changed something.</summary>
    public int Step;

    /// <summary>
    /// The answers given at that step, by the digest of the request, for retries. The cookie's secret is masked in them.
    /// </summary>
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
