/*
 * Opens and hides the town's standing pages, and opens those that depend on how the town was
 * entered. UI_Open does nothing after the first call until UI_Close has reset mIsUiOpened.
 * OpenRequested turns the scene's parameter into a page or a mode, and may add the fuel offer as
 * an announcement.
 */
namespace Orvo.Game;

/// <summary>The pages that the town opens by itself.</summary>
public sealed partial class TownScene
{
    bool mIsUiOpened;

    void UI_Open()
    {
        if (mIsUiOpened)
            return;
        UI_OpenBase();
        UI3_UpdateResBalloons();
        mIsUiOpened = true;
    }

    static void UI_OpenBase()
    {
        var ui = Director.ui;
        ui.Show("ui_user");
        ui.Show("ui_townMain");
        ui.Show("ui_etcBt");
        ui.GetUI<UI2D_Resources>("ui_resource")?.Show(Director.preSceneKey == OrvoC.Scenes.Title, false, false);
        // The message needs all four: a return from a replay, no network error, a failed load and
        // a description of it.
        if (Director.preSceneKey != OrvoC.Scenes.Replay || Kernel.net.lastError != ErrorCode.Nothing || !Director.sceneLoadFail
            || Director.loadFailInfo is not { } failure)
            return;
        ui.MessageBox(new MessageBoxParam { title = failure.title, subTxt = failure.message });
        // Cleared so that the next opening does not repeat the message.
        Director.loadFailInfo = null;
    }

    void UI_Close()
    {
        // Includes the two selection bars, which UI_OpenBase does not open.
        string[] pages = ["ui_user", "ui_resource", "ui_townMain", "ui_etcBt", "ui_3buildSelect", "ui_buildSelect"];
        Array.ForEach(pages, Director.ui.Hide);
        mIsUiOpened = false;
    }

    /// <summary>Opens the page that the previous scene has asked for.</summary>
    static void OpenRequested(TownSceneParam param)
    {
        var ui = Director.ui;
        switch (param.reqType)
        {
            case TownSceneRequestType.BattleMapTest:
                Town.StartMapEdit();
                break;
            case TownSceneRequestType.BattleRecords:
                ui.Show("ui_battleRecord");
                break;
            case TownSceneRequestType.Chatting:
                ui.Show("ui_chatting");
                break;
            case TownSceneRequestType.Rematch when param.rematchType == OrvoC.BattleType.ClanWar:
                WarDisplay.GoToWar();
                break;
            case TownSceneRequestType.Rematch:
                ui.GetUI<UI2D_BattleMode>("ui_battleMode")?.Show(true, param.rematchType);
                break;
        }
        // Independent of the request above. Whether an offer is due is tested in OfferFuel, not
        // here.
        if (param.checkFuel)
            ui.Announce(Announcement.FuelOffer, OfferFuel);
    }

    static void OfferFuel()
    {
        if (Town.NeedToShowGasPackageInTown(out var product) && product is not null
            && Director.ui.GetUI<UI2D_PackagePopup>("ui_gasPackage") is { } offer)
        {
            offer.Show(product, null);
            // Recorded only once the page has been shown, so a missing page does not count as a
            // notice.
            Town.RecordShowGasPackageNoticeDate(product.productData!);
        }
    }

    public void ShowGuideQuest()
    {
        // A request for another page holds the quests back unless they were updated; so does a
        // missing parameter.
        if (!Tutorial.isGeneralTutorialState && My.guideQuestInfos is { Length: > 0 }
            && (mParam?.reqType == TownSceneRequestType.Nothing || My.isGuideQuestUpdated))
            Director.ui.Show("ui_quest");
    }

    static void OnChangeSeason()
    {
        UI2D_SeasonInfoPopup.Announce();
        Director.ui.GetUI<UI2D_User>("ui_user")?.Refresh();
    }
}
