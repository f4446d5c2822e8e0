using Orvo.Game;

namespace Orvo.LocalWorld;

sealed partial class Account
{
    /// <summary>What support has written, the newest first.</summary>
    public List<SupportArticle> Replies = [];
}
