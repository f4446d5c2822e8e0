using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;
using static Orvo.Game.UI2D_BattleResultInfo.PageKey;

namespace Orvo.Game;

/// <summary>
/// The result of a battle: a sequence of pages, depending on the battle's kind and its stars, and finally the buttons to
/// continue.
/// </summary>
public sealed class UI2D_BattleResultInfo : UIPopupBase
{
    public enum PageKey { Title, Dialogue, Materials, Rank, Resources, SeasonPass, Score, ZephCoin }

    public sealed class PageSet
    {
        [Setting] public PageKey key;
        [Setting] public Page page = null!;
    }

    /// <summary>One part of the result. It stays visible when it is over, and the next one appears below it.</summary>
    public abstract class Page : Component
    {
        const float Roll_duration = 1;

        /// <summary>Seconds from the end of a page to the next one.</summary>
        protected const float Rest = 0.3f;

        protected BattleResult mResult { get; private set; } = null!;

        public virtual void Initialize() => Object.SetActive(false);

        public void Show(BattleResult result, Action onEnd)
        {
            mResult = result;
            Object.SetActive(true);
            Object.MoveToFront();
            StartTask(Turn());

            IEnumerator Turn()
            {
                yield return Play();
                onEnd();
            }
        }

        public virtual void Hide() => Object.SetActive(false);

        /// <summary>Plays the page's animation when its turn has come.</summary>
        protected abstract IEnumerator Play();

        /// <summary>Counts a number up. If it has not grown, its value is shown at once.</summary>
        protected IEnumerator Roll(Text text, int from, int to, Func<long, string> write)
        {
            for (float time = 0; from < to && time < Roll_duration; time += Stage.Clock.Delta)
            {
                text.Value = write(Math.RoundToInt(double.Lerp(from, to, time / Roll_duration)));
                yield return null;
            }
            text.Value = write(to);
        }
    }

    readonly Queue<Page> mActivePages = [];
    [Setting] List<PageSet> _pages = [];
    [Wired] UI2D_BattleResultInfo_Control _control = null!;
    BattleResult mResult = null!;
    Action<BattleResult>? mOnEnd;
    Action<BattleResult, Scenes, bool>? mOnClose;
    bool mResultInfoEnd;

    public static PageKey[] PagesOf(BattleResult result) => result.battleType switch
    {
        BattleType.Single when DataHelper.IsStageRepeatRewardCheck(result.stageID) =>
            [Title, result.starPoint >= 1 ? Resources : Dialogue],
        BattleType.Single => result.starPoint >= 2 ? [Title, Resources, Materials] : [Title, Dialogue],
        BattleType.Plunder or BattleType.Revenge => [Title, Resources, SeasonPass],
        BattleType.Ranked => [Title, Score, Rank, ZephCoin, SeasonPass],
        BattleType.ClanWar => [Title, Resources],
        BattleType.MapTest or BattleType.Friendly => [Title, Dialogue],
        _ => [],
    };

    public override void Initialize()
    {
        base.Initialize();
        _pages.ForEach(static set => set.page.Initialize());
        _control.Initialize();
    }

    /// <summary>Shows the result.</summary>
    /// <param name="result">The result to show.</param>
    /// <param name="onEnd">Called when all pages have been shown and the buttons have appeared.</param>
    /// <param name="onClose">Called when the player leaves, with the next scene and whether a battle is to follow.</param>
    public void Show(BattleResult result, Action<BattleResult>? onEnd, Action<BattleResult, Scenes, bool>? onClose)
    {
        Show();
        (mResult, mOnEnd, mOnClose) = (result, onEnd, onClose);
        mActivePages.Clear();
        foreach (var set in PagesOf(result).SelectMany(key => _pages.Where(set => set.key == key)))
            mActivePages.Enqueue(set.page);
        OnNext();
    }

    public override void Hide()
    {
        _pages.ForEach(static set => set.page.Hide());
        _control.Hide();
        Finish();
        base.Hide();
    }

    public override void OnBackButton()
    {
        if (mResultInfoEnd)
            OnClose(doNext: true);
    }

    public void TutorialGoTown() => mOnClose?.Invoke(mResult, Scenes.Town, false);

    void OnNext()
    {
        if (mActivePages.TryDequeue(out var page))
            page.Show(mResult, OnNext);
        else if (Director.tutorial.tutorialUseStepId == TutorialSupervisor.TutorialStep.NewStep6)
            Director.tutorial.BattleResultTold();
        else
            _control.Show(mResult, OnEndResult, OnClose);
    }

    void OnEndResult()
    {
        mOnEnd?.Invoke(mResult);
        if (!_control.interactable)
            return; // a quick player is on the way already
        OnChangeGuideQuest();
        mResultInfoEnd = true;
        Director.my!.onChangeGuideQuest += OnChangeGuideQuest;
    }

    void OnClose(bool doNext)
    {
        Finish();
        _control.interactable = false;
        switch (mResult.battleType)
        {
            case BattleType.Single when mResult.starPoint >= 1:
                Director.worldSupervisor.PveCutSceneCheck(
                    CUTSCENE_SCREEN_TYPE.COMPLETE_AFTER, () => Go(doNext ? Scenes.World : Scenes.Town, false));
                break;
            case BattleType.Single:
                Go(doNext ? Scenes.World : Scenes.Town, false);
                break;
            case BattleType.Plunder or BattleType.Revenge or BattleType.Ranked:
                Go(Scenes.Town, doNext);
                break;
            default:
                Go(Scenes.Town, mResult.battleType == BattleType.ClanWar);
                break;
        }

        void Go(Scenes next, bool rematch) => mOnClose?.Invoke(mResult, next, rematch);
    }

    void Finish()
    {
        mResultInfoEnd = false;
        Director.my?.onChangeGuideQuest -= OnChangeGuideQuest;
    }

    static void OnChangeGuideQuest()
    {
        if (Director.tutorial.isGeneralTutorialState || Director.my is not { hasGuideQuest: true, isGuideQuestUpdated: true } my)
            return;
        if (Director.ui.GetUI<UI2D_Quest>("ui_quest") is { } panel && (panel.isShow || panel.hasNews))
            panel.Show();
        my.isGuideQuestUpdated = false;
    }
}
