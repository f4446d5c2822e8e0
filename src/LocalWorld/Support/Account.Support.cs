using Orvo.Game;

namespace Orvo.LocalWorld;

sealed partial class Account
{
    /// <summary>The replies of the support service, newest first.</summary>
    public List<SupportArticle> Replies = [];
}
