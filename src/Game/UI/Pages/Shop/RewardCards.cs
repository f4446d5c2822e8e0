/*
 * Fills the cards for received goods and for the contents of chests. UI2D_HqPackageGet uses the
 * first two kinds and UI2D_ChestOpen the third, each through an ItemList that hands out cards for
 * reuse, so a Show method must set whatever an earlier use may have left behind. The two chest
 * cards look up icon, name and amount from the Randombox and take their grade from ProductHelper.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A card of goods that were received. It is invisible until it is opened.</summary>
public sealed class UI2D_HqPackageGet_ResItem : UIBase
{
    public enum Phase { Open, Close }

    [Wired] IconSet _imgIcon = null!;
    [Wired] Text _txtTitle = null!;
    [Wired] Text _txtCost = null!;
    [Wired] Animator _animator = null!;

    public void Show(ProductHelper.Goods goods)
    {
        Show();
        _imgIcon.Apply(goods.Icon ?? "");
        _txtTitle.Value = goods.Name;
        _txtCost.Value = TextHelper.NumberText(goods.Amount);
    }

    /// <summary>
    /// Called after Show. UI2D_HqPackageGet opens the cards one by one, each with its sound, and
    /// closes them together, silently, before chests are opened.
    /// </summary>
    public void SetPhase(Phase phase)
    {
        _animator.SetTrigger(phase == Phase.Open ? PageMotion.openSID : PageMotion.closeSID);
        if (phase == Phase.Open)
            Director.audio.Play("resource_progress", Object);
    }
}

/// <summary>
/// A card with the contents of a chest. For a material, it also shows the progress towards the next level of its arms.
/// </summary>
public sealed class UI2D_HqPackageGet_MatItem : UIBase
{
    [Wired] ImageSet _imgGrade = null!;
    [Wired] IconSet _imgIcon = null!;
    [Wired] Text _txtTitle = null!;
    [Wired] Text _txtCost = null!;
    [Wired] SceneObject _materiaFull = null!;
    [Wired] Text _materiaCount = null!;
    [Wired] Slider _prgMateria = null!;
    [Wired] Image _prgImgMateria = null!;
    [Wired] SceneObject _prgImgFull = null!;

    public void Show(Randombox randombox)
    {
        Show();
        var content = DataHelper.GetRandomBoxItemInfo(randombox);
        _imgIcon.Apply(content.iconSid ?? "");
        _imgGrade.Apply(ProductHelper.GetCardGrade(randombox));
        _txtTitle.Value = content.name ?? "";
        _txtCost.Value = TextHelper.SignedNumberText(content.cost);

        var material = DataHelper.GetMateriaData(randombox.materia.idx);
        // The arms are found through the first id in the material's list. The pattern fails for a
        // missing material and for a null or empty list, and arms the town does not know give null
        // too; in all these cases the progress part is hidden.
        var arms = material?.useArmsId is [var id, ..] ? Director.town.GetArmsInfo(id)?.curData : null;
        _materiaFull.SetActive(arms is not null);
        if (arms is null)
            return;
        // The count is what the player owns in total, not what this chest gave. It is compared
        // with the first material cost of the next level; arms without a next level show a full
        // bar.
        if (DataHelper.GetNextLevelActorData(arms) is { } next)
            SetMateriaState(Director.my!.GetMateriaCount(material!.id), ResHelper.GetArrayValueSafe(next.materialCost, 0));
        else
        {
            _materiaCount.Value = "MAX";
            _prgImgFull.SetActive(true);
        }
    }

    /// <summary>
    /// With 15 of 20 the bar stands at 0.75 in colour 0; with 20 or more it is full in colour 1. A
    /// need of 0 counts as enough, so nothing is divided by it. The cast keeps the division from
    /// being rounded down to 0.
    /// </summary>
    public void SetMateriaState(int count, int need)
    {
        bool isEnough = count >= need;
        _materiaCount.Value = TextHelper.SlashNumberText(count, need);
        _prgMateria.Value = isEnough ? 1 : (float)count / need;
        _prgImgFull.SetActive(isEnough);
        _prgImgMateria.Colour = _prgImgMateria.Object.Get<ColorSet>()![isEnough ? 1 : 0];
    }
}

/// <summary>A card that flies out of an opening chest.</summary>
public sealed class UI2D_ChestOpen_Item : UIBase
{
    [Wired] ImageSet _imgGrade = null!;
    [Wired] IconSet _imgIcon = null!;
    [Wired] Text _txtCost = null!;

    public void Show(Randombox randombox)
    {
        Show();
        var content = DataHelper.GetRandomBoxItemInfo(randombox);
        _imgIcon.Apply(content.iconSid ?? "");
        _imgGrade.Apply(ProductHelper.GetCardGrade(randombox));
        RefreshTxtCost(content.cost);
    }

    /// <summary>
    /// Changes the amount alone and leaves the icon and grade that Show has set.
    /// </summary>
    public void RefreshTxtCost(int cost) => _txtCost.Value = TextHelper.NumberText(cost);
}
