using Orvo.Runtime;
using static Orvo.Game.POST_ITEM_TYPE;
using AnsPostTake = Orvo.Game.Packet.PostBox.AnsPostTake;
using Goods = Orvo.Game.ProductHelper.Goods;

namespace Orvo.Game;

/// <summary>
/// One letter of the post box. It requests its gift from the server itself, and reports the outcome to the page.
/// </summary>
public sealed class UIPS_PostBoxSlot : UIBase
{
    public delegate void GetCompletion(AnsPostTake answer, long postId, bool isFail);

    const string newCheck = "newCheck";

    /// <summary>The duration in seconds from which a letter counts as permanent.</summary>
    const long permanentSecond = 8601728;

    [Wired] IconSet _iconReward = null!;
    [Wired] Text _txtReward = null!, _txtName = null!;
    [Wired] Text _txtDesc = null!;
    [Wired] Text _txtTime = null!;
    [Wired] Button _btnGet = null!;
    [Wired] Text _txtGet = null!;
    [Wired] SceneObject _imgNew = null!;
    GetCompletion? mGetCompletion;
    UserPostInfo mPost;
    bool mIsActionSkip;

    public PostItemData? postItemData { get; private set; }
    public long postId => mPost.idx;

    /// <summary>Whether the letter is marked as new; at first, whether no slot has shown it before.</summary>
    public bool isNew { get => _imgNew.Active; set => _imgNew.SetActive(value); }

    int mItemCnt => mPost.recvItemCnt;
    POST_ITEM_TYPE Kind => postItemData?.itemType ?? UNKNOWN;

    /// <summary>The letter's resource, if it is one whose store can be full.</summary>
    RESOURCE_TYPE? Stored => Kind is >= GOLD and <= FUEL ? ResHelper.PostTypeToResType(Kind) : null;

    public void InitShow(UserPostInfo userPostInfo, GetCompletion? completion)
    {
        Initialize();
        AddListenerToButton(_btnGet, OnGet);
        Show();
        (mPost, mIsActionSkip, mGetCompletion) = (userPostInfo, false, completion);
        postItemData = DataHelper.GetPostItemData((uint)userPostInfo.postItemIdx);
        if (Kind == CASH_NORMAL)
            postItemData!.itemType = CASH;
        int leastLevel = postItemData?.openLimitLv ?? 0;
        string? desc = DataHelper.GetPostDescData((uint)userPostInfo.postIdx)?.descSid;
        bool isFull = Stored is { } resource && Director.my!.IsFull(resource);

        isNew = MarkSeen();
        _txtDesc.Value = userPostInfo.msg
            ?? (desc is null ? "" : leastLevel > 0 ? LocalHelper.GetTextFormat(desc, leastLevel) : LocalHelper.GetText(desc));
        var gift = FindGift();
        _iconReward.Apply(gift.Icon);
        (_txtReward.Value, _txtName.Value) = (TextHelper.NumberText(gift.Amount), gift.Name);
        RunningText.Run(_txtTime, TimeLeft);
        _txtGet.Value = LocalHelper.GetText(isFull ? "COMMON_FULL" : "COMMON_REWARDRECEIVE");
        _btnGet.IsInteractable = Director.my!.CanTake(userPostInfo);
    }

    string TimeLeft() => long.Max(mPost.expireTime - NetTimer.Now, 0) is < permanentSecond and var left
        ? TextHelper.GetMinuteTime(left, false)
        : LocalHelper.GetText("UI_POSTBOX_DESC_PERMANENT");

    /// <summary>Skips the chests' animations while all letters are taken at once.</summary>
    public void SetActionSkip(bool skip) => mIsActionSkip = skip;

    /// <summary>Collects the letter's gift, and asks first if a part of it has no room.</summary>
    public void OnGet()
    {
        var my = Director.my!;
        int room = Stored is { } resource ? my.GetMaxResource(resource) - my.GetResource(resource) : int.MaxValue;
        if (room >= mItemCnt)
        {
            GetPostItem();
            return;
        }
        var (post, skipsChest, completion) = (mPost, mIsActionSkip, mGetCompletion); // the row may get another letter meanwhile
        Director.ui.MessageBox(new MessageBoxParam
        {
            title = LocalHelper.GetText("GAMEPOPUP_RESOURCE_TITLE_OVERFLOW"),
            subTxt = LocalHelper.GetText("GAMEPOPUP_RESOURCE_DESC_OVERFLOW"),
            itemValues = ResHelper.GetResArray(Stored!.Value, room - mItemCnt),
            popupType = OrvoC.PopupTypes.OKCANCEL,
            button1Action = () => Take(post, skipsChest, completion),
        });
    }

    public void GetPostItem() => Take(mPost, mIsActionSkip, mGetCompletion);

    /// <summary>Requests the gift of a letter, whether or not a slot shows it.</summary>
    public static void Take(UserPostInfo post, bool skipsChest, GetCompletion? completion)
    {
        var attachment = DataHelper.GetPostItemData((uint)post.postItemIdx);
        var (id, kind) = (post.idx, attachment?.itemType ?? UNKNOWN);
        string notice = LocalHelper.GetText("LOADINGCOVERALL_POSTBOX_LOADING");
        Packet.PostBox.ReqPostTake.Send(id, SystemUI.Waiting<AnsPostTake>(OnAnswer, notice));

        void OnAnswer(AnsPostTake answer)
        {
            bool isFail = answer.result != RESULT_CODE.SUCCESS;
            if (!isFail)
                Earn(answer);
            if (!isFail && kind is RANDOM_BOX or SYSTEMRANDOM_BOX)
                OpenBox(answer, attachment!.itemId, skipsChest);
            completion?.Invoke(answer, id, isFail);
        }
    }

    static void Earn(AnsPostTake answer)
    {
        if (answer.postMateria.Length > 0)
            Director.my!.EarnMateria(answer.postMateria);
        if (answer.postEquipment.Length > 0)
            Director.my!.EarnEquipment(answer.postEquipment);
        if (answer.money.isValid)
            Director.my!.SetResources(answer.money);
    }

    static void OpenBox(AnsPostTake answer, uint boxID, bool skips)
    {
        Director.userEvent.AddDailyMissionValue(DAILYMISSION_TYPE.CHESTOPEN, 1);
        if (!skips)
        {
            var contents = RewardInfo.Of(answer.postMoney, answer.postEquipment, answer.postMateria);
            Director.ui.GetUI<UI2D_HqPackageGet>("ui_hqPackage")?.ShowBoxReward(boxID, contents, null, false);
        }
    }

    Goods FindGift() => Kind switch
    {
        >= GOLD and <= CASH => Goods.Of(ResHelper.PostTypeToResType(Kind), mItemCnt),
        MATERIAL when DataHelper.GetMateriaData(postItemData!.itemId) is { } part => Goods.Of(part, mItemCnt),
        RANDOM_BOX or SYSTEMRANDOM_BOX when DataHelper.GetRandomboxData(postItemData!.itemId) is { } box =>
            new Goods(box.sid, LocalHelper.GetText(box.nameKey), mItemCnt),
        >= EQUIPMENT_ITEM and <= CARDARMS_ITEM when DataHelper.GetEquipmentData(postItemData!.itemId) is { } item =>
            Goods.Of(item, mItemCnt),
        _ => new Goods(null, "", mItemCnt),
    };

    /// <summary>Remembers that the letter was shown.</summary>
    /// <returns>Whether no slot has ever shown this letter before.</returns>
    bool MarkSeen()
    {
        var (store, key) = (Stage.Parts.Get<Preferences>(), postId.ToString());
        if (store.GetText(key) == newCheck)
            return false;
        store.Set(key, newCheck);
        Director.playerPrefs.SetNoneSaveKeys(key);
        return true;
    }
}
