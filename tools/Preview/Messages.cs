using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Preview;

/// <summary>
/// Shows the messages about the server's refusals and about accounts on one picture, for those who write and translate them.
/// </summary>
static class Messages
{
    const int Columns = 4;

    /// <summary>The size of the window's middle part that is shown, which holds any message box.</summary>
    const int Width = 470, Height = 290;

    static readonly (int Width, int Height) Window = (960, 540);

    /// <summary>The messages that are not caused by a refusal of the server.</summary>
    static readonly Action[] others =
    [
        SystemUI.ShowConnectErrorMessage, SystemUI.ShowDataErrorMessage, SystemUI.SelectConnection, SystemUI.ConnectionSuccess,
        SystemUI.PlatformLogOut, SystemUI.GuestLogOut, SystemUI.DeleteAccount, SystemUI.DeleteAccountConfirmation,
        SystemUI.DeleteAccountCancel, SystemUI.RecoveryAccount, SystemUI.GooglePlayService_AuthToken_NULL,
        static () => SystemUI.ConnectionPlatformSame(PLATFORM_TYPE.GOOGLE),
        static () => SystemUI.LanguageChange(static () => { }, "Korean"),
        static () => SystemUI.GuestLogin(static () => { }),
        static () => SystemUI.Tell("SIGNIN_TITLE_REFUSED", LocalHelper.GetTextFormat("SIGNIN_DESC_REFUSED", "Facebook")),
        static () => SystemUI.GameCenterLogoutState(true),
        static () => SystemUI.GameCenterLogoutState(false),
        static () => SystemUI.MovieErrorReceived(static () => { }),
        static () => SystemUI.Tell("SYSTEM_PATH_TITLE_DOWNLOAD", "SYSTEM_PATH_DESC_RESTART", null, "SYSTEMPOPUP_SHUTDOWN_BT"),
        static () => SystemUI.Tell("WEB_OPEN", "WEB_DESC_NO_BROWSER"),
        static () => SystemUI.QuitApplication(null),
        static () => CheckPlayServices(1),
        static () => CheckPlayServices(2),
        static () => CheckPlayServices(3),
        static () => CheckPlayServices(9),
        static () => SystemUI.ShowBanMsg(new() { result = RESULT_CODE.ACC_BAN }),
        static () => SystemUI.ShowBanMsg(new() { result = RESULT_CODE.ACC_FULLBAN }),
    ];

    public static void Draw(Arguments arguments, string file)
    {
        using var host = new GameHost(new HostSettings
        {
            Screen = Screen.Hidden,
            Width = Window.Width,
            Height = Window.Height,
            Language = arguments.Text("language"),
            IsPretended = true,
            Begin = static _ => Entry.Start(static () => Director.AddScene(OrvoC.Scenes.Title, new NoScene())),
        })
        { IsDrawing = false };
        while (!Director.initialized)
            host.RunFrame();
        Content.LoadTables();

        var pictures = new List<Pixels>();
        // Attacks have a screen of their own, which would stay open behind the others.
        var refusals = Enum.GetValues<RESULT_CODE>().Except([RESULT_CODE.UNDER_ATTACK, RESULT_CODE.UNDER_ATTACK_AWAY]);
        foreach (var say in refusals.Select(RefusalOf).Concat(others))
        {
            say();
            if (!SystemUI.IsShowMessage())
                continue;
            host.Run(30);
            pictures.Add(host.TakePicture());
            SystemUI.CloseAllMessages();
        }
        File.WriteAllBytes(file, Png.Write(Join(pictures), opaque: true));
    }

    static Pixels Join(List<Pixels> pictures)
    {
        var sheet = new Pixels(Columns * Width, (pictures.Count + Columns - 1) / Columns * Height);
        for (int i = 0; i < pictures.Count; i++)
        {
            for (int y = 0; y < Height; y++)
            {
                var row = pictures[i].Row((Window.Height - Height) / 2 + y).Slice((Window.Width - Width) / 2 * 4, Width * 4);
                row.CopyTo(sheet.Row(i / Columns * Height + y)[(i % Columns * Width * 4)..]);
            }
        }
        return sheet;
    }

    static Action RefusalOf(RESULT_CODE code) => () => SystemUI.ErrorMessage(code);

    static void CheckPlayServices(int answer)
    {
        GameContext.Of<DeviceSettings>().PlayServices = answer;
        Director.accountPlatform.IsGoglePlayServicesCheck();
    }

    sealed class NoScene : SceneBase;
}
