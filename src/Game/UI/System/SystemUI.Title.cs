using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The screens from the start of the program until the player is signed in, and the server's notices.</summary>
public static partial class SystemUI
{
    public static UISys_TitleMain ShowTitle()
    {
        var title = Screen<UISys_TitleMain>("ui_titleMain")
            ?? throw new InvalidDataException("The program's own title is missing.");
        title.Show();
        return title;
    }

    /// <summary>Shows the title's progress display, or hides it while the player has something to choose.</summary>
    internal static void ShowTitleWork(bool show) => Known<UISys_TitleMain>("ui_titleMain")?.ShowWork(show);

    /// <summary>Closes the title's open dialogs; a restart of the sign-in asks again.</summary>
    internal static void CloseTitleQuestions()
    {
        foreach (string name in new[] { "ui_signUp", "ui_login", "ui_terms", "ui_permission" })
        {
            if (Known<UIPage>(name) is { isShow: true } question)
                question.Hide();
        }
        Director.webView.DestroyWebView();
    }

    public static void ShowLogin() => Screen<UISys_Login>("ui_login")?.Show();

    public static void ShowSignUp() => Screen<UISys_SignUp>("ui_signUp")?.Show();

    public static void HideSignUp() => Known<UISys_SignUp>("ui_signUp")?.Hide();

    /// <summary>Asks the player to agree to the terms.</summary>
    public static void ShowTerms(Action? onConfirm) => Screen<UISys_Terms>("ui_terms")?.Show(onConfirm);

    /// <summary>
    /// Explains why the device is about to ask for a permission. The page stays until <see cref="HidePermission"/>.
    /// </summary>
    public static void ShowPermission(Action? onConfirm) => Screen<UISys_Permission>("ui_permission")?.Show(onConfirm);

    public static void HidePermission() => Known<UISys_Permission>("ui_permission")?.Hide();

    /// <summary>Announces a notice of the server repeatedly, until its time has come.</summary>
    public static void ShowAlarm(in GameNoticeData gameNoticeData) => Screen<UISys_Alarm>("ui_systemAlarm")?.Show(gameNoticeData);

    /// <summary>Shows a text once on the banner of the server's notices.</summary>
    public static void ShowAlarm(string text) => Screen<UISys_Alarm>("ui_systemAlarm")?.Show(text);

    /// <summary>Tells the player that the town is under attack.</summary>
    public static void ShowInvadedMessage(string title, string desc, Action? onConfirm) =>
        Screen<UISys_InvadedMessage>("ui_invadedMessage")?.Show(title, desc, onConfirm);

    public static bool IsShowInvadedMessage() => Known<UISys_InvadedMessage>("ui_invadedMessage")?.isShow ?? false;
}
