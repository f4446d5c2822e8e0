using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Shows icons by their keys on the image of the same object.</summary>
public sealed class IconSet : Component
{
    [Setting] IconHelper.Type iconType;

    public Image uiImg => field ??= Object.Get<Image>()!;
    public string iconKey { get; private set; } = "";
    public UIRect RTM { get; private set; } = null!;

    protected override void OnWake() => RTM = Object.Get<UIRect>()!;

    public void Apply(string? key)
    {
        iconKey = key ?? "";
        Apply();
    }

    public void Apply(string key, IconHelper.Type type)
    {
        iconType = type;
        Apply(key);
    }

    /// <summary>Shows the icon of the current key. If there is none, the image stays as it is.</summary>
    public void Apply()
    {
        if (!string.IsNullOrEmpty(iconKey))
            uiImg.Sprite = Get(iconKey);
        Activate(true);
    }

    public Sprite? Get(string key) => IconHelper.GetSprite(key, iconType);

    public void Activate(bool active) => uiImg.Object.SetActive(active);

    public void SetSprite(Sprite? sprite) => uiImg.Sprite = sprite;

    public void SetMaterial(UIMaterial? material) => uiImg.Material = material;
}
