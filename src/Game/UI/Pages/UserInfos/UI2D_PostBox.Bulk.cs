using AnsPostTake = Orvo.Game.Packet.PostBox.AnsPostTake;

namespace Orvo.Game;

/// <summary>Collecting many letters at once: one request after the other, and one summary at the end.</summary>
public sealed partial class UI2D_PostBox
{
    sealed class BulkTake(IEnumerable<UserPostInfo> posts)
    {
        public Queue<UserPostInfo> Waiting { get; } = new(posts);

        /// <summary>The sum of the rewards so far.</summary>
        public OrderedDictionary<(RewardType Kind, uint Id), long> Totals { get; } = [];
    }

    /// <summary>The current run; null if there is none.</summary>
    BulkTake? mBulkTake;

    void OnAllGetBox()
    {
        var chests = PostsOf(POST_ITEM_TYPE.RANDOM_BOX);
        string text = LocalHelper.GetTextFormat("POSTBOX_POPUP_DESC_CHEST_ALL_RECEIVE", chests.Count);
        Director.ui.Ask("POSTBOX_POPUP_TITLE_CHEST_ALL_RECEIVE", text, "POSTBOX_POPUP_BT_OPEN_ALL", () => TakeAll(chests));
    }

    void TakeAll(List<UserPostInfo> posts)
    {
        if (posts.Count > 0 && mBulkTake is null)
            TakeNext(mBulkTake = new BulkTake(posts));
    }

    void TakeNext(BulkTake run) => UIPS_PostBoxSlot.Take(run.Waiting.Dequeue(), skipsChest: true, OnGetCompletion);

    /// <summary>
    /// Continues the run after an answer. The first failure ends it: the letters before it are collected, those after it stay in
    /// the box.
    /// </summary>
    void ContinueBulkTake(BulkTake run, AnsPostTake ans)
    {
        bool isTaken = ans.result == RESULT_CODE.SUCCESS;
        if (isTaken)
        {
            foreach (var (kind, id, count) in RewardInfo.Of(ans.postMoney, ans.postEquipment, ans.postMateria))
                run.Totals[(kind, id)] = run.Totals.GetValueOrDefault((kind, id)) + count;
            if (run.Waiting.Count > 0)
            {
                TakeNext(run);
                return;
            }
        }
        mBulkTake = null;
        InitPostList();
        if (isTaken)
            ShowSummary(run);
        else
            PostGetFailed(ans.result);
    }

    void ShowSummary(BulkTake run)
    {
        var rows = new Dictionary<int, List<string>>();
        foreach (var ((kind, id), count) in run.Totals.OrderBy(static total => total.Key.Kind != RewardType.Resource))
            rows.Add(rows.Count, [RewardInfo.IconOf(kind, id), TextHelper.NumberText(count)]);
        if (rows.Count == 0 || Director.ui.GetUI<UI2D_RewardPopup>("ui_rewardPopup") is not { } summary)
            return;
        summary.SetInfo(new RewardPopupParam
        {
            title = LocalHelper.GetText("GAMEPOPUP_POSTBOX_TITLE_ALLRECEIVE"),
            okBtnTxt = LocalHelper.GetText("COMMON_CONFIRM"),
            Rewards = rows,
            okAction = summary.Hide,
        });
    }
}
