using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The price of restoring a section of the woods.</summary>
public sealed class UI3D_ObstacleCost : UI3DBase
{
    [Wired("txt_cost")] Text mTxtCost = null!;

    public MapSectionObject? sectionObject
    {
        get;
        set
        {
            field = value;
            if (value is not null)
                mTxtCost.Value = $"{value.data?.requiredRestoreAmount}";
        }
    }

    public override void Show()
    {
        Object.SetActive(true);
        base.Show();
    }
}
