using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>The lobby, with one tab for each kind of battle. It stays open below the pages that a tab opens.</summary>
public sealed class UI2D_BattleMode : UIPopupBase
{
    /// <summary>
    /// The contents of a tab. It keeps its listeners until another tab is selected, even while the lobby is closed.
    /// </summary>
    public abstract class ModeItem : UIBase
    {
        /// <summary>Called when one of the tab's buttons has started its action.</summary>
        protected Action? mOnClick;

        protected static MyPlayer My => Director.my!;

        public virtual void Show(Action? onClick)
        {
            Initialize();
            Show();
            mOnClick = onClick;
        }

        /// <summary>A coroutine that the lobby runs repeatedly while this tab is open; null skips a frame.</summary>
        public virtual IEnumerator? ModeProc() => null;
    }

    [Wired] Button _close = null!;
    [Wired] Toggle[] _toggles = [];
    [Wired] ModeItem[] _modes = [];
    [Setting] int _defaultIndex, _pveIndex;
    ModeItem? mCurMode;
    SceneTask? mModeProcRoutine;

    /// <summary>The main button of the open tab, for guidance to point at.</summary>
    public SceneObject? contentTM => mCurMode?.GetUIObject("_searchButton") ?? mCurMode?.GetUIObject("_start");

    static bool IsLearning => Director.tutorial.isGeneralTutorialState;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_close, Hide);
        foreach (var (index, toggle) in _toggles.Index())
            AddListenerToToggle(toggle, on => OnSelectMenu(index, on));
        foreach (var mode in _modes)
        {
            mode.Initialize();
            mode.InitView();
        }
    }

    /// <summary>
    /// Opens the lobby. For a player who may not raid yet, the sea chart's tab is selected, and the tutorial locks the others.
    /// </summary>
    public override void Show()
    {
        base.Show();
        Select(IsLearning || Director.my!.level < Constants.REQUIRED_PVP_USER_LEVEL ? _pveIndex : _defaultIndex);
        if (IsLearning)
            SetWaysOut(false);
        StartModeProc();
    }

    /// <summary>Opens the lobby. For a rematch, the tab of the last kind of battle is selected.</summary>
    public void Show(bool rematchPVP, BattleType type)
    {
        base.Show();
        if (rematchPVP)
            Select(TabOf(type));
        StartModeProc();
    }

    public override void Hide()
    {
        base.Hide();
        mModeProcRoutine?.Stop();
        mModeProcRoutine = null;
        SetWaysOut(true);
    }

    public void Select(int index)
    {
        for (int i = 0; i < _toggles.Length; i++)
            InvokeToggleWithoutAction(_toggles[i], i == index);
        OnSelectMenu(index, true);
    }

    public void SetTutorialToggleInteractable(bool interactable)
    {
        foreach (var toggle in _toggles)
            toggle.IsInteractable = interactable;
    }

    /// <summary>The index of a battle's tab, in the order of the page: ranked, raids, sea chart, guild war.</summary>
    static int TabOf(BattleType type) => type switch
    {
        BattleType.Plunder or BattleType.Revenge => 1,
        BattleType.Single => 2,
        BattleType.ClanWar => 3,
        _ => 0,
    };

    void SetWaysOut(bool areOpen)
    {
        _close.IsInteractable = areOpen;
        SetTutorialToggleInteractable(areOpen);
    }

    void OnSelectMenu(int index, bool on)
    {
        if (!on)
            return;
        mCurMode?.Hide();
        mCurMode = _modes[index];
        mCurMode.Show(onClick: null);
    }

    void StartModeProc()
    {
        mModeProcRoutine?.Stop();
        mModeProcRoutine = StartTask(ModeProc());
    }

    IEnumerator ModeProc()
    {
        while (isShow)
        {
            yield return mCurMode?.ModeProc();
            yield return null;
        }
    }
}

/// <summary>The tab that leads to the sea chart.</summary>
public sealed class UI2D_BattleMode_PVE : UI2D_BattleMode.ModeItem
{
    [Wired] Button _start = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_start, OnWorld);
    }

    public override void Show(Action? onClick)
    {
        base.Show(onClick);
        if (Director.tutorial.isGeneralTutorialState)
            Director.tutorial.SetTutorialArrow2D(_start.Object, is3D: false);
    }

    void OnWorld()
    {
        Director.ChangeScene(Scenes.World);
        mOnClick?.Invoke();
    }
}
