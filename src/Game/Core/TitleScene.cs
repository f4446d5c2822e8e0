namespace Orvo.Game;

/// <summary>The title, from which everything is loaded.</summary>
public sealed partial class TitleScene : SceneBase
{
    public override bool IsNeedLoad => true;
    public override bool IsCheckKickOut => false;
}
