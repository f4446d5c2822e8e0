using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>
/// The replies of the support service to a player. Nobody works at this help desk, so they come only by an order.
/// </summary>
sealed class SupportReplies : Feature
{
    public const string Path = PageServer.SupportFolder + "replies";

    static readonly Answer forbidden = new("text/plain", "Sign in first."u8.ToArray(), 403);

    public override IEnumerable<(string Word, Func<string, Order> Read)> Orders =>
    [
        ("reply", Order.Player(
            text => text != "" ? text : throw new FormatException("A reply needs a text."),
            (me, _, text) => me.Replies.Insert(0, new($"replies/{Now}/{me.Replies.Count}", "", text, Now)))),
    ];

    /// <summary>The replies to the player whose cookie was posted.</summary>
    public Answer Answer(Question question) =>
        Cookie.Read(question.Form.Last(PK.COOKIE)) is { } cookie && Store.Load(cookie.Uid) is { } me && me.Session.Knows(cookie)
            ? PageServer.List(me.Replies)
            : forbidden;
}
