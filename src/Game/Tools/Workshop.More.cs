/*
 * Builds the table of entries behind "More" and the page that lists them. MorePage makes the
 * buttons once, when the page is created; a tap hides the list and runs the entry's action under
 * Try, which shows a ToolException as a message. Some actions open a page or change the scene at
 * once, while the signs, the waiting sign and the explorer hand an iterator to Director.PlayTask
 * and go on over later frames. Sample entries go through Own.OpenSample, so Install must have run
 * before one is tapped.
 */
using System.Collections;
using System.Numerics;
using Orvo.Game.OrvoE;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The entries of "More": one for each page or scene that nothing else in the game opens.</summary>
public static partial class Workshop
{
    /// <summary>A button of the list. Its action runs in the town, after the list has closed.</summary>
    public sealed record MoreEntry(string Title, Action Open);

    const float SignSeconds = 6;

    /// <summary>The entries in the order of the list. "Walks/workshop-more.walk" opens and closes each.</summary>
    public static readonly IReadOnlyList<MoreEntry> More =
    [
        // Editors
        new("Islands", static () => Director.ChangeScene(OrvoC.Scenes.StageEditor, release: true)),
        new("Staged raid's script", static () => Director.ChangeScene(OrvoC.Scenes.WarEditor, release: true)),
        new("Texts", static () => Page<TextsToolPage>("ui_workshopTexts").Show()),

        // Film and staged raid
        new("Play the film", static () => Director.ChangeScene(OrvoC.Scenes.TutorialDefense, release: true)),
        new("Play the staged raid", PlayStagedRaid),

        // The window family
        new("Window bar", SwitchBars),
        new("Window box", ShowWindowBoxes),
        new("Window tooltip", ShowWindowTooltip),
        new("Loading screen", static () => Director.ChangeCurScene(release: true, changer: Director.ui.GetLoadingMain())),

        // Pages
        new("Tabbed shop", static () => Page<UI2D_Shop>("ui_shop").Show()),
        Sample("Coupon", "ui_redeem"),
        Sample("Leaderboard", "ui_leaderBoard"),
        Sample("Match result", "ui_pvpMatchResult"),
        Sample("Reward", "ui_rewardPopup"),
        Sample("Notices", "ui_noticePopup"),
        new("Recorder", static () => Director.ui.OpenRecordUI(Gamecast.Type.Record)),
        new("Broadcast", static () => Director.ui.OpenRecordUI(Gamecast.Type.Broadcast)),

        // Banners, tooltips and signs
        Sample("Count-down", "ui_battleCount"),
        Sample("Ranked banner", "ui_battleStartMatch"),
        Sample("Chances tooltip", "ui_tooltipPart"),
        Sample("Chances table", "ui_tooltipPart2"),
        new("Signs", static () => Director.PlayTask(ShowSigns())),
        new("System messages", ShowSystemMessages),
        new("Waiting sign", static () => Director.PlayTask(ShowWaiting())),

        // Trials
        new("Fixed card", static () => Page<TrialPage>("ui_workshopTrial").Begin(TrialPage.Extra.FixedCard)),
        new("Damage figures", static () => Page<TrialPage>("ui_workshopTrial").Begin(TrialPage.Extra.DamageFigures)),
        new("Explorer", static () => Director.PlayTask(SendExplorer())),
        new("Test purchase", TestPurchase),
    ];

    /// <summary>An entry for a page that opens with the sample contents of the walks.</summary>
    static MoreEntry Sample(string title, string page) => new(title, () =>
    {
        if (!Own.OpenSample!(page))
            Director.ui.Alarm($"There is no page {page}.");
    });

    static void PlayStagedRaid()
    {
        var script = Drafts.StagedRaid() ?? throw new ToolException("There is no script of a staged raid.");
        var raid = new StagedRaidParam(script, Drafts.CreateEnemy(script.mapName!));
        // Set after the script and the enemy are made, so a refusal above leaves the flag as it
        // was.
        Director.mainProps.testWarDirection = true;
        Director.ChangeScene(OrvoC.Scenes.TutorialDefense, release: true, raid);
    }

    static IEnumerator ShowSigns()
    {
        var lighthouse = Director.town.hqController!.actor;
        // Offsets of 0, -6 and 6 along the camera's right put the speech in the middle and the
        // other two on either side.
        var (speech, chest, defence) = (
            Make<UI3D_BalloonDialogue>("ui_3balloonDialogue", 0), Make<UI3D_BalloonFreechest>("ui_3balloonFreechest", -6),
            Make<UI3D_TutoralBalloon>("ui_3tutoralBalloon", 6));
        speech.Show("A fine day for a raid.");
        chest.Show(lighthouse, () => chest.UpdateState(false));
        chest.UpdateState(true);
        defence.Initialize(lighthouse.position, DEFENSE_TYPE.GUN);
        defence.Show();
        // Counts down by each frame's time: at 0.02 seconds a frame, the 6 seconds last about 300
        // frames. A scene change ends the wait early, and the signs are destroyed in either case.
        for (float left = SignSeconds; left > 0 && !Director.sceneChanging; left -= Stage.Current.Clock.Delta)
            yield return null;
        // MakePage, unlike FindPage, keeps no reference in Own.Pages, so destroying these copies
        // leaves no dead page there for a later call.
        foreach (var sign in (UI3DBase[])[speech, chest, defence])
            sign.Object.Destroy();

        T Make<T>(string name, float sideways) where T : UI3DBase
        {
            var sign = (T)MakePage(name, Director.canvas3D)!;
            // MakePage returns the copy hidden, so it has to be switched on here.
            sign.Object.SetActive(true);
            sign.Object.Position = lighthouse.position + Vector3.UnitY * 3 + Director.cam.ctrl.TM.Right * sideways;
            UI3DBase.FaceCamera(sign.Object);
            return sign;
        }
    }

    static void ShowSystemMessages()
    {
        Show("First", SystemMessageTypes.OK);
        Show("Second", SystemMessageTypes.OKCANCEL);
        Show("Third", SystemMessageTypes.OKCANCELCLOSE);

        static void Show(string title, SystemMessageTypes type) => SystemUI.MessageBox(new SystemMessageParam
        {
            msgType = type,
            title = title,
            desc = "The message that came last lies on top. Closing it shows the one before. Escape closes it as well.",
        });
    }

    static IEnumerator ShowWaiting()
    {
        SystemUI.Waiting("Two seconds");
        yield return Wait.Seconds(2);
        SystemUI.Waiting(false);
    }

    /// <summary>Sends an explorer to the town, who walks before the headquarters until he is tapped, and then goes in.</summary>
    static IEnumerator SendExplorer()
    {
        var town = Director.town;
        // First throws if no row matches, so the table must hold an explorer.
        var row = ActorDataCollection.inst.Rows.OfType<UnitData>().First(static unit => unit.unitType == UNIT_TYPE.EXPLORER);
        // Both ways to fail share the alarm: no front yard, or an actor that is not an explorer,
        // null included. The right side runs only if the left one found a place, so place is set
        // there, and explorer is set after the block.
        if (town.GetHQFrontyard() is not { position: var place }
            || town.CreateActor(false, row, row.lv, town.map.team, OrvoC.INVALID_GROUP, place, false)
                is not UnitActorExplorer explorer)
        {
            Director.ui.Alarm("There is no room before the lighthouse.");
            yield break;
        }
        explorer.Complete(town.map, place, newGenerate: true);
        Director.ui.Alarm("The explorer is back. Tap him to send him home.");
        // Checks once a frame whether he has become the selection. A scene change ends the task
        // without Report or HomeComming.
        while (!Director.IsSelected(explorer))
        {
            if (Director.sceneChanging)
                yield break;
            yield return null;
        }
        // The selection has served as the tap and is cleared before he leaves, so it does not go
        // on pointing at him.
        Director.selection = null;
        explorer.Report();
        explorer.HomeComming();
    }

    /// <summary>
    /// Shows the pages that follow the purchase of a pack. Nothing is booked, as the town would then differ from the server's.
    /// </summary>
    static void TestPurchase()
    {
        // Takes the first purchase product with a nonzero equipmentId; First throws if there is
        // none.
        var pack = ProductDataCollection.inst.FirstRows()
            .First(static product => product is { productType: PRODUCT_TYPE.PURCHASE, equipmentId: not 0 });
        // Set before the request, so it already holds when the answer opens the package pages.
        Director.mainProps.testShopPackageShowOnly = true;
        Director.town.ReqTestPurchaseCashProduct2(pack, answer => PurchaseRewards.ShowPackage(pack, answer));
    }
}

/// <summary>The list "More": a button for each of <see cref="Workshop.More"/>.</summary>
public sealed class MorePage : UIPopupBase
{
    [Wired] Button _btnClose = null!, _entry = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, Hide);
        var buttons = new ItemList<Button>(_entry);
        foreach (var (title, open) in Workshop.More)
        {
            var button = buttons.Next();
            button.Object.GetInChildren<Text>(inactiveToo: true)!.Value = title;
            // The title and the action belong to this turn of the loop, so each button keeps its
            // own.
            AddListenerToButton(button, () =>
            {
                // Hidden first, so that the page an entry opens, or a refusal shown by Try, does
                // not share the screen with the list.
                Hide();
                Workshop.Try(open);
            });
        }
    }
}
