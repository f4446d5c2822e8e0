using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>
/// The interface over a battle or a replay. It contains no state of the battle, but shows the supervisor's events.
/// </summary>
public sealed partial class UI2D_BattleMain : UIBase
{
    public enum Type { Play, Replay }

    Animator mAni = null!;
    Base mPlay = null!;

    public override void Initialize()
    {
        base.Initialize();
        mAni = Object.Get<Animator>()!;
        mPlay = AddUIComponent<Base>("battle")!;
        mPlay.Initialize();
        mPlay.InitView();
    }

    /// <summary>Opens the page.</summary>
    /// <param name="type">Whether the player fights or watches.</param>
    /// <param name="param">The battle's parameters; without any it is a raid.</param>
    /// <param name="on_open">Called when the opening is over and the battle is to begin.</param>
    public void Show(Type type, BattleSceneParam? param, Action? on_open)
    {
        Show();
        mPlay.Show(type, param ?? new BattleSceneParam { battleType = BattleType.Plunder });
        mAni.SetTrigger(type == Type.Replay ? "openReplay" : "openBattle");
        StartTask(Open());

        IEnumerator Open()
        {
            yield return Wait.Seconds(Constants.BATTLE_READY_TIME);
            on_open?.Invoke();
        }
    }

    /// <summary>Slides the panels out. The page itself stays visible until it is hidden.</summary>
    public void Close()
    {
        interactable = false;
        mAni.SetTrigger(PageMotion.closeSID);
    }

    public override void OnChangeInteractable(bool value) => mPlay.interactable = value;

    public void Release() => mPlay.Release();

    public void GiveUp() => mPlay.OnGiveUp();

    /// <summary>Plays the clock's animation when an icon of gained time has reached it.</summary>
    public void PlayTimeAddAnimation(int type, string audio) => Director.audio.Play(audio, Object, forced: true);

    public SceneObject GetTimeTransform() => mPlay.GetTimeTransform();

    public SceneObject GetEventTransform() => mPlay.GetEventTransform();

    public SceneObject GetEventGO() => mPlay.GetEventTransform();

    /// <summary>Shows a fighter's level on its disc, which has the colour of the side: amber is the player's own.</summary>
    internal static void ShowLevel(Text text, int level, bool isOwn)
    {
        (text.Value, text.Colour) = (TextHelper.NumberText(level), CV.Table![isOwn ? "common_ink" : "common_white"]);
        text.Object.Parent!.Get<Image>()!.Skin = isOwn ? "new" : "badge";
    }

    /// <summary>The contents of the page. This file sets them up for a battle and handles leaving it.</summary>
    public sealed partial class Base : UIBase
    {
        const string lan_close_giveup = "COMMON_GIVEUP", lan_close_prev = "COMMON_PREV";
        const string lan_close_battleend = "UI_BATTLE_BT_BATTLEEND";

        [Wired("bt_end")] Button mBtnEnd = null!;
        [Wired("txt_end")] Text? mTxtEnd;
        Type mPlayType;
        BattleSceneParam mParam = null!;
        BattleProcedure mAttackerProcedure = null!, mDefenderBattleProcedure = null!;
        bool mIsSetUp;

        static BattleSupervisor Battle => Director.battle;

        /// <summary>Whether this is the player's first battle, in which the tutorial decides what can be tapped.</summary>
        static bool IsLesson => Director.tutorial.tutorialUseStepId == TutorialSupervisor.TutorialStep.NewStep6;

        public override void Initialize()
        {
            base.Initialize();
            AddListenerToButton(mBtnEnd, OnGiveUp);
            FindEnemy();
            FindGoal();
            FindGauge();
            FindPlayCtrl();
            FindReplayCtrl();
            mEventSldrs = Items<EventSldr>("objEventSldr");
        }

        public void Show(Type type, BattleSceneParam param)
        {
            Show();
            (mPlayType, mParam, mIsSetUp) = (type, param, true);
            (mAttackerProcedure, mDefenderBattleProcedure) = (Battle.GetProc(Team.Attack)!, Battle.GetProc(Team.Defense)!);
            InitTimer();
            InitGoal();
            InitEnemy();
            InitEvent();
            InitGauge();
            if (type == Type.Replay)
                InitReplayCtrl();
            else
                InitPlayCtrl();
            // The supervisor removes its listeners after each battle.
            Battle.onStartPlaying += OnStartPlaying;
            Battle.onDecreaseDefenderResource += OnDecreaseDefenderResource;
            Battle.onDecreaseDefenderBuilding += OnDecreaseDefenderBuilding;
            Battle.onChangeStarPoint += OnChangeStarPoint;
            Battle.onTimeGained += OnTimeGained;
            Battle.onBPGained += OnBPGained;
            Battle.onRoundPointGained += OnScoreGained;
            Director.userEvent.RefreshEventBattleUi = RefreshEventBattleUi;
            mBtnEnd.Object.SetActive(!IsLesson);
            bool isPractice = param.isTrial || param.battleType is BattleType.MapTest or BattleType.Friendly;
            LabelEnd(type == Type.Replay ? lan_close_prev : isPractice ? lan_close_battleend : lan_close_giveup);
        }

        public static bool IsShowTier(Type type, BattleSceneParam param) =>
            type == Type.Replay || param.isRankingSeason && BattleHelper.IsShowTierMarkBattle(param.battleType);

        public void Release()
        {
            mIsSetUp = false;
            ReleaseSlots();
            mEventSldrs.Clear();
        }

        protected override void OnEachFrame()
        {
            if (!mIsSetUp)
                return;
            float seconds = Stage.Clock.Delta;
            UpdateTimer();
            UpdateEnemyRes(seconds);
            UpdateScore(seconds);
            UpdateBP(seconds);
            UpdateSlots(seconds);
            if (mPlayType == Type.Replay)
                UpdateReplayTime();
            else
                UpdateHint();
        }

        void OnStartPlaying()
        {
            ShowStars(Battle.gainedStarPoint);
            OnChangeBP(mAttackerProcedure.battlePoint); // a gauge that begins full gets no event
            Director.audio.Play("battle_fight", Object);
        }

        /// <summary>Ends the battle after a confirmation. If the battle has ended before that, nothing changes.</summary>
        public void OnGiveUp()
        {
            if (mPlayType == Type.Replay)
            {
                Director.ui.MessageBox(new MessageBoxParam
                {
                    popupType = PopupTypes.OKCANCEL,
                    title = LocalHelper.GetText("GAMEPOPUP_REPLAY_TITLE_EXIT"),
                    subTxt = LocalHelper.GetText("GAMEPOPUP_REPLAY_DESC_EXIT"),
                    button1Txt = LocalHelper.GetText("COMMON_CONFIRM"),
                    button2Txt = LocalHelper.GetText("COMMON_NO"),
                    button1Action = OnLeaveReplay,
                });
            }
            else if (Battle.isPlaying)
            {
                bool hasWon = Battle.gainedStarPoint >= 1;
                Director.ui.MessageBox(new MessageBoxParam
                {
                    title = LocalHelper.GetText(hasWon ? "GAMEPOPUP_TITLE_BATTLEEND" : "GAMEPOPUP_BATTLE_TITLE_GIVEUP"),
                    subTxt = LocalHelper.GetText(hasWon ? "GAMEPOPUP_DESC_BATTLEEND" : "GAMEPOPUP_BATTLE_DESC_GIVEUP"),
                    button1Txt = LocalHelper.GetText(lan_close_giveup),
                    isLoss = !hasWon,
                    button1Action = static () => Battle.EndPlaying(BattleEndType.GiveUp),
                });
            }
        }

        void OnLeaveReplay()
        {
            if (Battle.isPlaying || Battle.frames == 0)
                ReplayScene.Leave(mParam.replayFrom);
        }

        void LabelEnd(string key) => mTxtEnd?.Value = LocalHelper.GetText(key);

        /// <summary>Makes a list of copies of an inactive element, and attaches the item's component to it.</summary>
        ItemList<T> Items<T>(string name) where T : Component, new() => new(AddUIComponent<T>(name)!);
    }
}
