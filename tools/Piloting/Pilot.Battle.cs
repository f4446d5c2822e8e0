using System.Numerics;
using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.UI2D_BattleMain.Base;

namespace Orvo.Piloting;

/// <summary>
/// The pilot's actions in a battle. It uses the pointer alone, and asks the <see cref="Captain"/> where to send a card.
/// </summary>
public sealed partial class Pilot
{
    /// <summary>The most seconds that a battle takes, with its opening and its end.</summary>
    const double BattleLength = 600;

    static BattleSupervisor Battle => Director.battle;

    /// <summary>The cards of arms that can be chosen, from the left.</summary>
    static List<PlayArmsSlot> Cards => On<PlayArmsSlot>("ui_battle").FindAll(card => card.mStat is not null);

    static List<T> On<T>(string page) where T : Component => Director.ui.GetUI(page)!.Object.GetAllInChildren<T>();

    /// <summary>Sets out for a battle, through its pages or directly, and waits until the loading screen is gone.</summary>
    public void SetOut(Action sortie)
    {
        sortie();
        WaitUntil(
            () => !ReadStoryIfAny() && !Director.sceneChanging
                && Director.curSceneKey is OrvoC.Scenes.Battle or OrvoC.Scenes.Replay,
            20, () => "No battle comes.");
    }

    public void AwaitBattle() =>
        WaitUntil(() => !ReadStoryIfAny() && Director.initialized && Battle.isPlaying, 20, () => "No battle begins.");

    /// <summary>Chooses a card by its name in the tables: one of the armoury, or one of a battle unless it is chosen.</summary>
    public void Choose(string name)
    {
        if (IsInTown)
        {
            Click(() => FindCard(name), name);
            return;
        }
        AwaitBattle();
        var skill = On<PlaySkillSlot>("ui_battle").Find(card => card.mStat.equipData?.sid == name);
        Choose((UIBase?)skill ?? Cards.Find(card => card.mStat!.data.sid == name) ?? throw Fault($"There is no card {name}."));
    }

    /// <summary>Chooses a card, waits until it can be used, and taps where the captain would send it.</summary>
    public void Send(string name)
    {
        Choose(name);
        var card = Cards.Find(card => card.isChosen);
        WaitUntil(() => card?.mActivate != false || !Battle.isPlaying, 60, () => $"{name} never gets ready.");
        TapIsland(new Captain(Battle).Aim(card?.mStat!.data));
    }

    /// <summary>
    /// Sends the arms of the deck in turns, each as soon as it can be sent, until the battle is over or for so many seconds.
    /// </summary>
    public void Fight(double seconds = BattleLength)
    {
        AwaitBattle();
        var (captain, cards) = (new Captain(Battle), Cards);
        double end = host.Stage.Clock.RealTime + seconds;
        for (int turn = 0; Battle.isPlaying && host.Stage.Clock.RealTime < end; Sleep(0.25))
        {
            if (cards.Count == 0 || cards[turn % cards.Count] is not { mActivate: true } card)
                continue;
            Choose(card);
            TapIsland(captain.Aim(card.mStat!.data));
            turn++;
        }
    }

    public void GiveUp()
    {
        AwaitBattle();
        ClickElement("bt_end");
        Sleep(0.3);
        string label = LocalHelper.GetText("COMMON_GIVEUP"); // the button below the box may say the same
        Click(() => On<Text>("ui_gamePopup").Find(text => text.Value == label)?.Object, label);
    }

    /// <summary>
    /// Waits until the result page of a battle or replay has finished its animation, and opens a chest that comes with it.
    /// </summary>
    public void AwaitResult()
    {
        WaitUntil(
            () =>
            {
                if (SystemUI.HasMessage("SYSTEMPOPUP_TITLE_THERE"))
                    TryClick(FindElement("_confirm")); // the idle warning, which a long replay can bring up
                ReadStoryIfAny();
                if (Director.ui.IsShow("ui_chestOpen"))
                    Click(WindowSize / 2);
                return Director.ui.IsShow("ui_battleReplayResult")
                    || Director.ui.IsLoaded<UIBase>("ui_battleResultInfo")?.GetUIComponent<UIBase>("_control")!.isShow == true;
            },
            BattleLength, () => "No result comes.");
        Sleep(0.5);
    }

    public void ExpectStars(int stars)
    {
        if (Battle.gainedStarPoint != stars)
            throw Fault($"The battle has {Battle.gainedStarPoint} stars.");
    }

    void Choose(UIBase card)
    {
        if (card.GetUIComponent<Toggle>("tgl_slot") is { On: false } toggle && Battle.isPlaying)
            TryClick(toggle.Object);
    }

    /// <summary>
    /// Taps a place on the island. The view is dragged there first if the place is under the interface or outside the window.
    /// </summary>
    void TapIsland(Vector3 place)
    {
        for (int tries = 0; tries < 4 && Battle.isPlaying; tries++)
        {
            var point = ToWindow(place);
            if (sight.IsOpenGround(FromTop(point)))
            {
                Click(point);
                return;
            }
            DragToMiddle(point);
        }
    }
}
