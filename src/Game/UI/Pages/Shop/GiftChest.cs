using static Orvo.Game.Packet.PostBox;

namespace Orvo.Game;

/// <summary>
/// Opens a chest that the player was given. Its answer has room for one stack of materials and one of items, and the server posts
/// all others as letters in the same second. They are fetched before the lid opens, so that everything comes out of the chest and
/// is in the bag.
/// </summary>
sealed class GiftChest(Randombox chest, Action? closed, bool freechestReward)
{
    readonly List<RewardInfo> contents = [.. RewardInfo.Of(chest)];
    readonly Queue<UserPostInfo> letters = [];

    /// <summary>Opens a chest.</summary>
    /// <param name="chest">The chest from the answer, whose contents the player already has.</param>
    /// <param name="given">The time of the answer.</param>
    /// <param name="closed">Called when the player has seen everything.</param>
    /// <param name="freechestReward">Whether the player can watch a video for another chest.</param>
    public static void Open(Randombox chest, long given, Action? closed, bool freechestReward = false)
    {
        var gift = new GiftChest(chest, closed, freechestReward);
        ReqPostGetList.Send(SystemUI.Waiting<AnsPostGetList>(ans => gift.Fetch(ans, given)));
    }

    void Fetch(AnsPostGetList ans, long given)
    {
        if (ans.result == RESULT_CODE.SUCCESS)
        {
            Director.my!.Postbox_Update(ans.postList);
            Director.my.Postbox_UpdateCount(ans.postList.Length);
            foreach (var letter in ans.postList.Where(letter => letter.regTime == given && IsOfChest(letter)))
                letters.Enqueue(letter);
        }
        FetchNext();
    }

    void FetchNext()
    {
        if (letters.TryDequeue(out var letter))
            UIPS_PostBoxSlot.Take(letter, skipsChest: true, OnFetched);
        else
            Present();
    }

    /// <summary>Handles the answer to one of the letters. After a failure the others stay in the post box.</summary>
    void OnFetched(AnsPostTake ans, long letter, bool isFail)
    {
        if (isFail)
        {
            Present();
            return;
        }
        Director.my!.Postbox_Remove(letter);
        contents.AddRange(RewardInfo.Of(ans.postMoney, ans.postEquipment, ans.postMateria));
        FetchNext();
    }

    void Present()
    {
        if (Director.ui.GetUI<UI2D_HqPackageGet>("ui_hqPackage") is { } page)
            page.ShowBoxReward(chest.idx, contents, closed, freechestReward);
        else
            closed?.Invoke();
    }

    static bool IsOfChest(UserPostInfo letter) => DataHelper.GetPostDescData((uint)letter.postIdx)?.descSid == ChestRules.Letter;
}
