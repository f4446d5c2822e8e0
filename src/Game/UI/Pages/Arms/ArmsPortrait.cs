using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The 3D picture of an arm, which the player can rotate by dragging; grey while the arm is locked.</summary>
sealed class ArmsPortrait
{
    const float def_angle = -45;

    readonly RawImage image;
    float angle = def_angle, grabbedAt;
    bool isShown;

    public ArmsPortrait(RawImage image)
    {
        this.image = image;
        image.Object.Add<UIDragController>().AddListener(at => grabbedAt = at.X, at => TurnTo(at.X), null);
    }

    /// <summary>Shows an arm.</summary>
    /// <param name="info">The arm to show.</param>
    /// <param name="keepsAngle">Whether the model keeps the angle to which the player has turned it.</param>
    public void Show(ArmsInfo info, bool keepsAngle = false)
    {
        Hide();
        if (!keepsAngle)
            angle = def_angle;
        image.Texture = Render3DHelper.CreateRenderTexture(info.curData, angle, needRotate: false, enemy: true);
        image.Colour = Colour.White;
        image.Material = info.isUnlocked ? null : UIHelper.GetGrayedMaterial();
        image.Enabled = isShown = true;
    }

    /// <summary>Releases the 3D preview. All pages share one, so a page must release it before another one takes it.</summary>
    public void Hide()
    {
        if (isShown)
            Render3DHelper.ReleaseRenderTexture();
        image.Enabled = isShown = false;
    }

    void TurnTo(float x)
    {
        angle += grabbedAt - x;
        grabbedAt = x;
        Render3DHelper.SetRotate(angle);
    }
}
