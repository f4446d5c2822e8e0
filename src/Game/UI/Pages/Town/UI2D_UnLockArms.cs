/*
 * Presents newly unlocked arms in a popup, working through a queue of ids. Show fills the queue
 * and calls ShowNext, which the close button calls again for each further entry; when none is
 * left, the popup hides itself. SetInfo fills in one entry and decides which extras appear: a
 * matching sale offer, the level box and the close button. In the general tutorial all three are
 * withheld, and Hide may continue a partial tutorial.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The arms that a finished building has unlocked, one after the other.</summary>
public sealed class UI2D_UnLockArms : UIPopupBase
{
    readonly Queue<uint> mArmsDataIDs = [];
    [Wired] Button _btnClose = null!;
    [Wired] IconSet _imgPortrait = null!;
    [Wired] Text _txtArmsName = null!;
    [Wired] Text _txtArmsBp = null!;
    [Wired] Text _txtArmsCooltime = null!;
    [Wired] Text _txtArmsDesc = null!;
    [Wired] SceneObject _objTutorialPointCloseBt = null!;
    [Wired] SceneObject _objBanner = null!;
    [Wired] Button _btnBanner = null!;
    [Wired] Text _txtBannerTitle = null!;
    [Wired] Text _txtBannerDesc = null!;
    [Wired] SceneObject _objLvBox = null!;
    [Wired] Button _btnLvBox = null!;
    /// <summary>
    /// The offer behind the banner for the arms on display, or null if there is none. SetInfo sets
    /// it anew for each entry.
    /// </summary>
    ProductData? mProductData;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, ShowNext);
        AddListenerToButton(_btnBanner, OnClickBanner);
        AddListenerToButton(_btnLvBox, OnClickLvBox);
    }

    public void Show(uint[] armsDataIDs)
    {
        Show();
        // Entries left from an earlier showing are dropped, as the banner and the level box close
        // the popup without emptying the queue.
        mArmsDataIDs.Clear();
        foreach (uint id in armsDataIDs)
            mArmsDataIDs.Enqueue(id);
        ShowNext();
    }

    public override void Hide()
    {
        base.Hide();
        // Only the material step of a partial tutorial continues when the popup closes, and not
        // while the general tutorial runs.
        if (Director.tutorial is
            {
                isGeneralTutorialState: false, isPartTutorialState: true,
                tutorialUseStepId: TutorialSupervisor.TutorialStep.PartStep_Material,
            })
            Director.tutorial.PartTutorialStart();
    }

    /// <summary>
    /// Brings back the close button that SetInfo hides in the general tutorial, and points the
    /// arrow at it.
    /// </summary>
    public void SetTutoriUnLockArmsBtn()
    {
        _btnClose.Object.SetActive(true);
        Director.tutorial.SetTutorialArrow2D(_objTutorialPointCloseBt, false);
    }

    void ShowNext()
    {
        while (mArmsDataIDs.TryDequeue(out uint id))
        {
            // Ids without data are skipped: with 5 and 9 queued and no data for 5, 9 appears at
            // once. If nothing usable remains, or the list was empty, the popup closes.
            if (DataHelper.GetActorData<ArmsData>(id, 1) is not { } arms)
                continue;
            SetInfo(arms);
            return;
        }
        Hide();
    }

    void SetInfo(ArmsData arms)
    {
        bool isFree = !Director.tutorial.isGeneralTutorialState;
        _imgPortrait.Apply(arms.sid ?? "");
        _txtArmsName.Value = LocalHelper.GetText(arms.nameKey);
        _txtArmsDesc.Value = LocalHelper.GetText(arms.descKey);
        _txtArmsBp.Value = TextHelper.NumberText(arms.requiredBP);
        _txtArmsCooltime.Value = TextHelper.GetTimeText2Digit((long)arms.useCoolTime, false);
        _btnClose.Object.SetActive(isFree);
        _objLvBox.SetActive(isFree && Director.my!.hqLevel <= OrvoC.MAX_LevelBox);
        // No offer is looked up during the general tutorial, and an invalid one is treated like
        // none.
        var sale = isFree ? Director.town.GetSaleProduct_CurrentNewArms(arms.id) : null;
        mProductData = sale is { isValid: true } ? sale.productData : null;
        _objBanner.SetActive(mProductData is not null);
        if (mProductData is null)
            return;
        _txtBannerTitle.Value = LocalHelper.GetText(mProductData.nameKey);
        // Inserts the arms' name from the text field, which therefore has to be filled in first.
        _txtBannerDesc.Value = LocalHelper.GetTextFormat(mProductData.shopDescKey ?? "", _txtArmsName.Value);
    }

    void OnClickBanner()
    {
        if (mProductData is not null)
            Director.ui.GetUI<UI2D_Shop2>("ui_shop2")?.Show(mProductData, null);
        Hide();
    }

    void OnClickLvBox()
    {
        // The tab is chosen before the page opens, so that the choice is already in place by then.
        Director.my!.postBoxshortCutTab = (int)OrvoC.PostCategory.SystemRandomBox;
        Director.ui.OpenUserInfos(UI2D_UserInfos.Page.POSTBOX);
        Hide();
    }
}
