namespace Orvo.Game;

public sealed partial class MyPlayer
{
    public Action<int>? onPostbox_Update;

    /// <summary>The posts that wait. Those that were loaded can be fewer.</summary>
    public int postboxCount { get; private set; }

    public List<UserPostInfo> postboxInfos { get; } = [];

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
        Postbox_UpdateCount(int.Max(postboxCount, posts.Length));
    }

    public void Postbox_Remove(long idx)
    {
        if (postboxInfos.Count > 0)
            postboxCount--;
        OnPostbox_Update(postboxCount);
        postboxInfos.RemoveAll(post => post.idx == idx);
    }

    public void OnPostbox_Update(int count) => onPostbox_Update?.Invoke(count);
}
