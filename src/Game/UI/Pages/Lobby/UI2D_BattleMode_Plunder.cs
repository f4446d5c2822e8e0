using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The tab for raids: the conditions and rewards of the stars, the player's shield, and the search, or a rewarded video if fuel
/// is lacking.
/// </summary>
public sealed class UI2D_BattleMode_Plunder : LockedModeItem
{
    [Wired] Text[] _winConditions = [], _winBonuses = [];
    [Wired] SceneObject _search = null!, _ads = null!;
    [Wired] Button _searchButton = null!, _adsButton = null!;
    [Wired] UIPS_ResourceItem _searchCost = null!;
    [Wired] Text _adsLabel = null!, _shieldTime = null!;
    bool mUpdateShieldTime;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_searchButton, OnMatch);
        AddListenerToButton(_adsButton, OnShowAD);
    }

    public override void Hide()
    {
        My.onChangeExp -= OnChangeExp;
        My.onChangeResource -= OnChangeResource;
        My.onChangeBarrier -= SetShield;
        mUpdateShieldTime = false;
        base.Hide();
    }

    public override IEnumerator? ModeProc() => mUpdateShieldTime ? CountShieldDown() : null;

    protected override void Fill()
    {
        SetInfo();
        SetPanel();
        SetShield();
        My.onChangeExp += OnChangeExp; // a building that is completed meanwhile brings experience
        My.onChangeResource += OnChangeResource; // searches are paid while the tab lies beneath their popup
        My.onChangeBarrier += SetShield; // the bar above leads to the shop, which sells shields
    }

    void SetInfo()
    {
        foreach (var (i, share) in Constants.PLUNDER_STAR_CONDITION.Index())
            _winConditions[i].Value = LocalHelper.GetTextFormat("GAMEPOPUP_STAR_CONDI_DESC_PLUNDER", (int)(share * 100));
        foreach (var (i, bonus) in Constants.PLUNDER_STAR_REWARD.Index())
            _winBonuses[i].Value = LocalHelper.GetTextFormat("GAMEPOPUP_STAR_EFFECT_DESC_PLUNDER", MathF.Round(bonus * 100, 2));
    }

    void OnChangeResource(RESOURCE_TYPE type, int before, int now) => SetPanel();

    void OnChangeExp(int before, int now, bool levelUp)
    {
        if (levelUp)
            SetPanel(); // a search costs more
    }

    void SetPanel()
    {
        var level = My.GetLevelData();
        bool offersFilm = My.GetResource(RESOURCE_TYPE.FUEL) < level.pvpAttackCost && Director.ads.IsReadyToPlay(AD_TYPE.ACQ_GAS);
        _ads.SetActive(offersFilm);
        _search.SetActive(!offersFilm);
        _adsLabel.Value = LocalHelper.GetTextFormat("ADS_RECEIVE_GAS", Constants.ADS_ACQ_GAS_VALUE);
        _searchCost.Show(RESOURCE_TYPE.GOLD, level.searchCost, My.GetResource(RESOURCE_TYPE.GOLD));
    }

    void SetShield()
    {
        long left = My.barrierEndTime - NetTimer.Now;
        _shieldTime.Value = left > 0 ? TextHelper.GetMinuteTime(left, false) : LocalHelper.GetText("BARRIER_DEACTIVATE");
        mUpdateShieldTime = left > 0;
    }

    IEnumerator CountShieldDown()
    {
        SetShield();
        yield return Wait.Seconds(1);
    }

    void OnMatch() => UI2D_Match.AffordSearch(ShowPVPMatch);

    void ShowPVPMatch(bool byCash)
    {
        Director.ui.GetUI<UI2D_Match>("ui_match")?.Show(OrvoC.BattleType.Plunder, byCash, -1, "", null);
        mOnClick?.Invoke();
    }

    void OnShowAD() => UI2D_Match.OnShowAD(SetPanel);
}
