using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Ranked battles, while no season is held: the own tier, the coins and their shop, and a notice in place of the lists.
/// </summary>
public sealed class UI2D_BattleMode_Rank : LockedModeItem
{
    [Wired] Text _seasonName = null!, _tierName = null!, _tierNameRank = null!, _tierPoint = null!, _zephCoinValue = null!;
    [Wired] IconSet _tierIcon = null!;
    [Wired] Text _limitTimeTitle = null!, _limitTimeValue = null!, _roundLabel = null!;
    [Wired] Button _start = null!, _zephShop = null!;
    [Wired] SceneObject _rewardGuide = null!, _seasonRewardGuide = null!;
    [Wired] SceneObject _listTabs = null!, _groupPage = null!, _notifyPage = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_zephShop, static () => Director.ui.GetUI<UI2D_Shop2>("ui_shop2")?.ShowZephShop());
    }

    public override void Hide()
    {
        My.onChangeZephCoin -= OnChangeZephCoin;
        base.Hide();
    }

    protected override void Fill()
    {
        ShowNoSeason();
        _tierIcon.Apply(My.curTierData?.sid);
        _tierName.Value = LocalHelper.GetText(My.curTierData?.nameKey);
        _tierNameRank.Value = My.curTierData?.valueKey ?? "";
        _tierPoint.Value = TextHelper.NumberText(My.curTierInfo.tierPoint);
        OnChangeZephCoin(0, My.zephCoin);
        My.onChangeZephCoin += OnChangeZephCoin;
    }

    void ShowNoSeason()
    {
        _seasonName.Value = LocalHelper.GetText("BATTLEMODE_NO_SEASON");
        _limitTimeTitle.Value = LocalHelper.GetText("BATTLEMODE_NEXT_SEASON");
        _limitTimeValue.Value = LocalHelper.GetText("BATTLEMODE_NO_DATE");
        _roundLabel.Value = LocalHelper.GetText("BATTLEMODE_NO_ROUND");
        _start.IsInteractable = false;
        _notifyPage.SetActive(true);
        foreach (var ofSeason in (SceneObject[])[_rewardGuide, _seasonRewardGuide, _listTabs, _groupPage])
            ofSeason.SetActive(false);
    }

    void OnChangeZephCoin(int before, int now) => _zephCoinValue.Value = TextHelper.NumberText(now);
}
