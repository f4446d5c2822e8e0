using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The screens between the start of the program and the signed-in player, and the notices of the server.</summary>
public static partial class SystemUI
{
    public static void ShowLogin() => Screen<UIPage>("ui_login")?.Show();

    public static void ShowSignUp() => Screen<UIPage>("ui_signUp")?.Show();

    public static void HideSignUp() => Known<UIPage>("ui_signUp")?.Hide();

    /// <summary>Tells that the player's town is under attack.</summary>
    public static void ShowInvadedMessage(string title, string desc, Action? onConfirm) => Tell(title, desc, onConfirm);
}
