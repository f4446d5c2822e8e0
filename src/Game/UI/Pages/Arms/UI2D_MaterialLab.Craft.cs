using Orvo.Runtime;
using static Orvo.Game.MATERIAL_CRAFT_TYPE;

namespace Orvo.Game;

// The amount to craft, the ingredients, and the request.
public sealed partial class UI2D_MaterialLab
{
    [Wired] Slider _sldrMaterial = null!;
    [Wired] Button _btnMatDecrease = null!, _btnMatIncrease = null!, _btnCreate = null!;
    [Wired] Button _btnIngredient = null!, _btnBuyIngredient = null!;
    [Wired] Text _txtSldrDesc = null!, _txtCreateDesc = null!, _txtLack = null!;
    [Wired] SceneObject _objMat = null!;
    [Wired] UIPS_ResourceItem _matResItem = null!, _resItem = null!;

    ItemList<UIPS_ResourceItem> mIngredients = null!;

    /// <summary>The amount that was ordered. It is still needed if the page closes before the answer.</summary>
    int mMakingAmount = 1;

    /// <summary>Whether the result of an order is being shown. An answer that comes in a later scene shows none.</summary>
    bool mIsEndAnimPlaying;

    public SceneObject createPointTM => _btnCreate.Object;

    bool IsBusy => mIsEndAnimPlaying || Director.town.waitForResponse;

    /// <summary>The ingredients of a batch, with the number of pieces that are needed and missing.</summary>
    IEnumerable<(MaterialData Data, int Need, int Lack)> IngredientsOf(MaterialData material)
    {
        foreach (var (id, each) in material.requiredMaterialId.Zip(material.requiredMaterialAmount))
        {
            if (DataHelper.GetMateriaData(id) is { } data)
                yield return (data, each * mMakingAmount, int.Max(0, each * mMakingAmount - My.GetMateriaCount(id)));
        }
    }

    /// <summary>The first ingredient that is missing, if any.</summary>
    (MaterialData? Data, int Need, int Lack) FindMissing(MaterialData material) =>
        IngredientsOf(material).FirstOrDefault(ingredient => ingredient.Lack > 0);

    void InitializeCraft()
    {
        mIngredients = new(_matResItem);
        AddListenerToSlider(_sldrMaterial, value => ChangeAmount((int)value));
        AddListenerToButton(_btnMatDecrease, () => ChangeAmount(mMakingAmount - 1));
        AddListenerToButton(_btnMatIncrease, () => ChangeAmount(mMakingAmount + 1));
        AddListenerToButton(_btnCreate, OnCreate);
        AddListenerToButton(_btnIngredient, TurnToIngredient);
        AddListenerToButton(_btnBuyIngredient, OnCreate);
    }

    void ChangeAmount(int amount)
    {
        if (mData is not null)
            SetAmount(mData, amount);
    }

    void SetAmount(MaterialData material, int amount)
    {
        mMakingAmount = int.Clamp(amount, 1, material.maxProductionAmount);
        // Mutes the slider, whose new range may force a change of its value.
        var listeners = _sldrMaterial.Changed;
        _sldrMaterial.Changed = null;
        (_sldrMaterial.Max, _sldrMaterial.Value) = (material.maxProductionAmount, mMakingAmount);
        _sldrMaterial.Changed = listeners;
        _txtSldrDesc.Value = mMakingAmount.ToString();
        SetCosts(material);
    }

    void SetCosts(MaterialData material)
    {
        mIngredients.Clear();
        foreach (var ingredient in IngredientsOf(material))
            mIngredients.Next().Show(ingredient.Data.sid!, ingredient.Need, ingredient.Lack > 0);
        _objMat.SetActive(mIngredients.Count > 0);
        var (missing, _, lack) = FindMissing(material);
        _txtLack.Value = missing is null
            ? ""
            : LocalHelper.GetTextFormat("UI_LAB_LACK", lack, LocalHelper.GetText(missing.nameSid));
        var type = material.requiredResourceType;
        _resItem.Show(type, material.requiredResourceCost * mMakingAmount, My.GetResource(type));
        float chance = My.labInfo?.data.productionBonusChance ?? 0;
        _txtCreateDesc.Object.SetActive(chance > 0);
        _txtCreateDesc.Value = LocalHelper.GetTextFormat("UI_LAB_BT_BONUS_PROBABILITY", chance);
        _btnCreate.IsInteractable = mData is not null && missing is null;
        _btnBuyIngredient.Object.SetActive(mData is not null && missing is not null);
    }

    void TurnToIngredient()
    {
        if (mData is not null && !IsBusy && FindMissing(mData) is ({ } missing, _, int lack))
            SelectTarget(missing, lack);
    }

    void OnCreate()
    {
        if (IsBusy || mData is not { } material)
            return;
        if (FindMissing(material) is ({ } missing, _, int lack))
        {
            OfferIngredient(missing, lack);
            return;
        }
        int[] cost = CraftRules.Cost(material, mMakingAmount, My.resources);
        var (amount, paid, gems) = (mMakingAmount, cost[(int)material.requiredResourceType], cost[ResHelper.CASH]);
        int[] lacking = ResHelper.GetResArray(material.requiredResourceType, material.requiredResourceCost * amount - paid);
        if (gems == 0)
            Create(material, amount, paid, 0, LAB);
        else
            Director.ui.ShowCreateMaterialByGemPopup(lacking, gems, () => Create(material, amount, paid, gems, LAB));
    }

    /// <summary>
    /// Offers missing ingredients for gems, as the armory does. The request contains no price: with one, the server could take it
    /// for a laboratory batch that lacks gold, and book another batch.
    /// </summary>
    void OfferIngredient(MaterialData ingredient, int lack) => Director.ui.MessageBox(new MessageBoxParam
    {
        popupType = OrvoC.PopupTypes.CASHOK,
        title = LocalHelper.GetText("GAMEPOPUP_TITLE_REQUIRED_GEMS"),
        subTxt = LocalHelper.GetTextFormat("GAMEPOPUP_DESC_REQUIRED_GEMS", lack),
        itemIconIDs = [ingredient.sid!],
        itemValues = [lack],
        cashValue = ingredient.cashPerMaterial * lack,
        button1Action = () => Create(ingredient, lack, 0, ingredient.cashPerMaterial * lack, ARMORY),
    });

    void Create(MaterialData material, int amount, int resources, int gems, MATERIAL_CRAFT_TYPE type)
    {
        if (My.IsNotEnoughCash(gems))
            Director.ui.MBCashShop();
        else
            Director.town.CreateMaterial(material, resources, gems, amount, type, ans => EndCreation(material, ans));
    }

    void EndCreation(MaterialData material, Packet.Materia.AnsCreate ans)
    {
        var popup = Director.ui.GetUI<UI2D_MaterialResultPopup>("ui_materialResultPopup");
        popup?.Show(material, () => mIsEndAnimPlaying = false, ans);
        mIsEndAnimPlaying = popup is { isShow: true };
        My.EarnMateria(material.id, ans.ps.cnt);
    }
}
