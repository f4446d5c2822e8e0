using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The names of the people who made the game.</summary>
public sealed class UI2D_Credit : UIPopupBase
{
    [Wired] Button _btnClose = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, Hide);
    }
}
