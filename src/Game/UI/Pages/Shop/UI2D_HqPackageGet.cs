using System.Collections;
using Orvo.Runtime;
using Goods = Orvo.Game.ProductHelper.Goods;

namespace Orvo.Game;

/// <summary>
/// Presents what the player has received: the goods card by card, then the chests, then their contents. The page only shows them;
/// its caller has already given the goods to the player.
/// </summary>
public sealed class UI2D_HqPackageGet : UIPopupBase
{
    const string resourceEnd = "resourceEnd", noArms = "noArms";

    /// <summary>The end of the page after the last card: a button, closing, or the choices after a free chest.</summary>
    enum Ending { Button, ByItself, Freechest }

    [Wired] Text _txtTitle = null!;
    [Wired] Button _btnTown = null!;
    [Wired] Button _btnAds = null!;
    [Wired] Animator _animator = null!;
    [Wired] SceneObject _resItemParentTr = null!;
    [Wired] SceneObject _matItemParentTr = null!;
    [Wired] UI2D_HqPackageGet_ResItem _resItem = null!;
    [Wired] UI2D_HqPackageGet_MatItem _matItem = null!;

    ItemList<UI2D_HqPackageGet_ResItem> mResItems = null!;
    ItemList<UI2D_HqPackageGet_MatItem> mMatItems = null!;
    Action? mClose;

    public override void Initialize()
    {
        base.Initialize();
        mResItems = new(_resItem, _resItemParentTr);
        mMatItems = new(_matItem, _matItemParentTr);
        AddListenerToButton(_btnTown, Hide);
        AddListenerToButton(_btnAds, OnAds);
        SetAllActiveBtn(false);
    }

    public void Show(int[]? resources, Randombox[]? randomBoxes, Materia[]? materias, Equipment[]? equipments, string title)
    {
        List<Goods> goods = [];
        foreach (var materia in materias ?? [])
        {
            if (materia.cnt > 0 && DataHelper.GetMateriaData(materia.idx) is { } data)
                goods.Add(Goods.Of(data, materia.cnt));
        }
        foreach (var item in equipments ?? [])
        {
            if (item.cnt > 0 && DataHelper.GetEquipmentData(item.idx) is { } data)
                goods.Add(Goods.Of(data, item.cnt));
        }
        goods.AddRange(ProductHelper.GoodsOf(resources ?? []));
        Begin(title, goods, randomBoxes ?? [], Ending.Button);
    }

    /// <summary>Shows the chests of a battle and closes by itself.</summary>
    public void ShowBattleReward(Randombox[] randomBoxes, Action? action)
    {
        mClose = action;
        Begin("", [], randomBoxes, Ending.ByItself);
    }

    public void ShowBoxReward(Randombox randomBox, Action? action, bool freechestReward) =>
        ShowBoxReward(randomBox.idx, RewardInfo.Of(randomBox), action, freechestReward);

    /// <summary>Opens a chest, from which a card comes out for each item, the best last.</summary>
    public void ShowBoxReward(uint chest, IEnumerable<RewardInfo> contents, Action? action, bool freechestReward)
    {
        mClose = action;
        Randombox[] cards = [.. contents.Select(thing => thing.ToCard(chest)).OrderBy(ProductHelper.GetCardGrade)];
        Begin(LocalHelper.GetText(DataHelper.GetRandomboxData(chest)?.nameKey), [], cards,
            freechestReward ? Ending.Freechest : Ending.Button);
    }

    public override void Hide()
    {
        var closed = mClose;
        mClose = null;
        StopTasks();
        SetAllActiveBtn(false);
        base.Hide();
        closed?.Invoke(); // last, since it may open this page again
    }

    public override bool ignoresBackKey => true;

    public void SetAllActiveBtn(bool active)
    {
        SetTownBtn(active);
        _btnAds.Object.SetActive(active);
    }

    public void SetTownBtn(bool active) => _btnTown.Object.SetActive(active);

    /// <summary>
    /// Shows the button to leave, and after a free chest that for a video with another one. Neither is shown during a lesson.
    /// </summary>
    public void SetFreechestBtn(bool freechestReward)
    {
        bool isLesson = Director.tutorial.PartTutorialFreeChestCheck(freechestReward);
        SetTownBtn(!isLesson);
        _btnAds.Object.SetActive(!isLesson && freechestReward && Director.ads.IsReadyToPlay(AD_TYPE.FREECHEST));
    }

    void Begin(string title, List<Goods> goods, Randombox[] boxes, Ending ending)
    {
        Show();
        if (!isShow) // the answer to a request of an earlier scene: its chests must not open in this one either
        {
            mClose = null;
            return;
        }
        StopTasks();
        SetAllActiveBtn(false);
        _txtTitle.Value = title;
        _txtTitle.Object.Parent!.SetActive(title != ""); // its ribbon
        mResItems.Clear();
        mMatItems.Clear();
        goods.ForEach(line => mResItems.Next().Show(line));
        StartTask(Present(boxes, ending));
    }

    IEnumerator Present(Randombox[] boxes, Ending ending)
    {
        foreach (var card in mResItems.Shown)
        {
            yield return Wait.Seconds(0.5f);
            card.SetPhase(UI2D_HqPackageGet_ResItem.Phase.Open);
        }
        yield return Wait.Seconds(mResItems.Count > 0 ? 1.5f : 0.5f);
        if (boxes.Length > 0)
            yield return ShowRandomBox(boxes);
        _animator.SetTrigger(boxes.Length > 0 ? noArms : resourceEnd);
        if (ending == Ending.ByItself)
        {
            yield return Wait.Seconds(1.5f);
            Hide();
        }
        else
            SetFreechestBtn(ending == Ending.Freechest);
    }

    IEnumerator ShowRandomBox(Randombox[] boxes)
    {
        foreach (var card in mResItems.Shown)
            card.SetPhase(UI2D_HqPackageGet_ResItem.Phase.Close);
        if (Director.ui.GetUI<UI2D_ChestOpen>("ui_chestOpen") is { } chest)
        {
            bool isOver = false;
            chest.ShowDataRandomBox(boxes[0].idx, boxes, () => isOver = true);
            while (!isOver)
                yield return null;
        }
        foreach (var box in boxes)
            mMatItems.Next().Show(box);
        yield return Wait.EndOfFrame;
    }

    public void OnAds() => Director.ads.Play(AD_TYPE.FREECHEST, ans =>
    {
        Hide();
        if (ans.rbox.isValid)
            GiftChest.Open(ans.rbox, ans.now, null); // no second video
    });
}
