namespace Orvo.Game;

public sealed partial class MyPlayer
{
    public Action<int>? onPostbox_Update;

    /// <summary>The number of waiting letters. Not all of them need to be loaded.</summary>
    public int postboxCount { get; private set; }

    public List<UserPostInfo> postboxInfos { get; } = [];

    /// <summary>Whether there may be a letter that can be opened now. Letters that are not loaded count as such.</summary>
    public bool hasTakeablePost => postboxCount > postboxInfos.Count(post => !CanTake(post));

    /// <summary>The time at which the server last sent the number of letters.</summary>
    public long postboxLastUpdatedTime { get; set; }

    /// <summary>The tab with which the post box opens; -1 stands for the usual one.</summary>
    public int postBoxshortCutTab { get; set; } = -1;

    public void Postbox_UpdateCount(int count)
    {
        if (count != postboxCount)
            OnPostbox_Update(postboxCount = count);
    }

    /// <summary>
    /// Replaces the loaded letters. The count is never lowered, because the list may be one page of a longer box.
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

    /// <summary>
    /// Whether a letter can be opened. It cannot while the stores are full of the resource that it brings, or the headquarters is
    /// too low for its chest.
    /// </summary>
    public bool CanTake(UserPostInfo post) => DataHelper.GetPostItemData((uint)post.postItemIdx) is not { } attachment
        || hqLevel >= attachment.openLimitLv
        && !(attachment.itemType is >= POST_ITEM_TYPE.GOLD and <= POST_ITEM_TYPE.FUEL
            && IsFull(ResHelper.PostTypeToResType(attachment.itemType)));

    public void OnPostbox_Update(int count) => onPostbox_Update?.Invoke(count);
}
