namespace Orvo.Game;

public sealed partial class MyPlayer
{
    public Action<int>? onPostbox_Update;

    /// <summary>The posts that wait. Those that were loaded can be fewer.</summary>
    public int postboxCount { get; private set; }

    public List<UserPostInfo> postboxInfos { get; } = [];

    /// <summary>Whether there may be a post that can be taken now. One that was not loaded yet counts as such.</summary>
    public bool hasTakeablePost => postboxCount > postboxInfos.Count(post => !CanTake(post));

    /// <summary>When the server last told their number.</summary>
    public long postboxLastUpdatedTime { get; set; }

    /// <summary>The tab with which the post box opens; -1 is the usual one.</summary>
    public int postBoxshortCutTab { get; set; } = -1;

    public void Postbox_UpdateCount(int count)
    {
        if (count != postboxCount)
            OnPostbox_Update(postboxCount = count);
    }

    /// <summary>
    /// Replaces the loaded posts. The count is never lowered, because the list may be one page of a longer box.
    /// </summary>
    public void Postbox_Update(UserPostInfo[] posts)
    {
        postboxInfos.Clear();
        postboxInfos.AddRange(posts);
        OnPostbox_Update(postboxCount = int.Max(postboxCount, posts.Length)); // it may also be known now what can be taken
    }

    public void Postbox_Remove(long idx)
    {
        if (postboxInfos.Count > 0)
            postboxCount--;
        postboxInfos.RemoveAll(post => post.idx == idx);
        OnPostbox_Update(postboxCount);
    }

    /// <summary>False while the stores are full of what it brings, or the headquarters are too low for its chest.</summary>
    public bool CanTake(UserPostInfo post) => DataHelper.GetPostItemData((uint)post.postItemIdx) is not { } attachment
        || hqLevel >= attachment.openLimitLv
        && !(attachment.itemType is >= POST_ITEM_TYPE.GOLD and <= POST_ITEM_TYPE.FUEL
            && IsFull(ResHelper.PostTypeToResType(attachment.itemType)));

    public void OnPostbox_Update(int count) => onPostbox_Update?.Invoke(count);
}
