using System.Globalization;

namespace Orvo.Game;

// Messages about the files of the built-in world. Each names their folder, and asks the player to leave it alone.
public static partial class SystemUI
{
    static IOwnWorld? OwnWorld => GameContext.Of<WorldLink>().Own is { Folder: not null } world ? world : null;

    /// <summary>
    /// Tells the player why a request has failed, if the accounts' files are the reason. Returns whether they are.
    /// </summary>
    public static bool TellWorldTrouble()
    {
        string? key = OwnWorld?.Trouble switch
        {
            WorldTrouble.Damaged => "WORLD_DESC_DAMAGED",
            WorldTrouble.Locked => "WORLD_DESC_LOCKED",
            WorldTrouble.Newer => "WORLD_DESC_NEWER",
            WorldTrouble.DiskFull => "WORLD_DESC_DISK_FULL",
            WorldTrouble.Unwritable => "WORLD_DESC_UNWRITABLE",
            _ => null,
        };
        if (key is not null && !IsShowMessage())
            Tell("WORLD_TITLE_TROUBLE", WithFolder(LocalHelper.GetText(key)), GoToTitleScene);
        return key is not null;
    }

    /// <summary>Tells the player if the accounts were restored from their backup, and then continues.</summary>
    public static void TellIfRestored(Action then)
    {
        if (OwnWorld?.TakeRestoredDate() is not { } date)
        {
            then();
            return;
        }
        string when = NetTimer.ConvertDateTimeByTimeZone(date).ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture);
        Tell("WORLD_TITLE_RESTORED", WithFolder(LocalHelper.GetTextFormat("WORLD_DESC_RESTORED", when)), then);
    }

    /// <summary>
    /// Asks what to do if the built-in world knows none of the guest's ids. Other worlds simply create a new guest.
    /// </summary>
    public static void AskIfTownIsMissing(Action beginAnew)
    {
        if (OwnWorld is null)
        {
            beginAnew();
            return;
        }
        OwnWorld.TakeRestoredDate(); // a spare copy without the town must not be announced as "Your town is back"
        MessageBox(new SystemMessageParam
        {
            msgType = SystemMessageTypes.OKCANCEL,
            title = LocalHelper.GetText("WORLD_TITLE_MISSING"), desc = WithFolder(LocalHelper.GetText("WORLD_DESC_MISSING")),
            okBtnTxt = LocalHelper.GetText("WORLD_BT_NEW_TOWN"), okAction = beginAnew,
            cancelBtnTxt = LocalHelper.GetText("WORLD_BT_LEAVE"), cancelAction = Kernel.QuitApplication,
        });
    }

    static string WithFolder(string text) => $"{text}\n\n{Runtime.Text.WithoutTags(OwnWorld!.Folder!)}";
}
