using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A product's picture, on a card or large in its popup.</summary>
public sealed class UIPS_ProductPicture : Component
{
    [Wired] IconSet _icon = null!;
    [Wired] SceneObject _iconSeasonpass = null!;
    [Wired] SceneObject _iconArmsObj = null!;
    [Wired] IconSet _iconArms = null!;

    public void Show(string? key, SALES_METHOD method)
    {
        bool isArms = method is SALES_METHOD.ARMS_GENERAL or SALES_METHOD.ARMS_MAX_LEVEL or SALES_METHOD.SKILL_GENERAL;
        bool isPass = method == SALES_METHOD.SEASON_TICKET;
        (isArms ? _iconArms : _icon).Apply(key);
        _iconArmsObj.SetActive(isArms);
        _iconSeasonpass.SetActive(isPass);
        _icon.Activate(!isArms && !isPass);
    }

    public void SetGrey(bool isGrey) => _icon.SetMaterial(isGrey ? UIHelper.GetShopGrayedMaterial() : null);
}
