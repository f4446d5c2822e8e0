using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A text that pops up at a point of the world, and returns to its pool after some seconds.</summary>
public class UI3D_PopTxt : UIBase
{
    float mLife;

    /// <summary>Creates a copy of a template at a point, turned towards the camera and ready to be shown.</summary>
    public static T SpawnAt<T>(T template, Vector3 position) where T : UI3D_PopTxt
    {
        var pop = template.Spawn(Director.canvas3DTM);
        pop.Object.SetLocalPlacement(position, Director.cam.ctrl.rotation, template.Object.LocalScale);
        pop.Initialize();
        return pop;
    }

    public void Show(float life)
    {
        Show();
        mLife = life;
    }

    protected override void OnEachFrame()
    {
        if (isShow && (mLife -= Stage.Clock.Delta) <= 0)
            Object.Despawn();
    }
}

/// <summary>The seconds that a battle has gained.</summary>
public sealed class UI3D_PopGT : UI3D_PopTxt
{
    [Wired("txt_time")] Text mTxtGT = null!;

    public void Show(int point, float life)
    {
        mTxtGT.Value = $"+0:{point:00}";
        Show(life);
    }
}

/// <summary>An amount that the player has gained.</summary>
public sealed class UI3D_PopSP : UI3D_PopTxt
{
    [Wired] Text _txtSP = null!;

    public void Show(int point, float life) => Show($"SP +{point}", life);

    /// <summary>Shows the number alone, without the letters before it.</summary>
    public void ShowTemp(int point, float life) => Show(TextHelper.NumberText(point), life);

    void Show(string text, float life)
    {
        _txtSP.Value = text;
        Show(life);
    }
}
