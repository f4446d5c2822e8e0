using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A speech balloon of a person on the island.</summary>
public sealed class UI3D_BalloonDialogue : UI3DBase
{
    [Wired] IconSet _icon = null!;
    [Wired] Text _text = null!;

    public void Show(string text)
    {
        Show();
        _icon.Activate(false);
        _text.Value = text;
    }

    public void Show(string iconKey, string text)
    {
        Show(text);
        _icon.Apply(iconKey);
    }
}
