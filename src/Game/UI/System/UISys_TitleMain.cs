using System.Collections;
using System.Globalization;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The title: the logo over the island, and below it the current step of the start, its progress, and a tip.</summary>
public sealed class UISys_TitleMain : UIPage
{
    const float TipSeconds = 8;

    [Wired] Image? _gameLogo;
    [Wired] UILocalizationImage? _gameLogoLocal;
    [Wired] Slider _loadingSlider = null!;
    [Wired] Slider _loadingSliderSub = null!;
    [Wired] Text _loadingText = null!;
    [Wired] SceneObject _loadingObject = null!;
    [Wired] Text _state = null!;
    [Wired] Text _tip = null!;
    [Wired] Text? _version;

    /// <summary>The progress display, hidden while the player has something to choose.</summary>
    [Wired] CanvasGroup _work = null!;

    /// <summary>The picture that is shown until the island is built.</summary>
    [Wired] Image _picture = null!;

    /// <summary>Whether the island is visible behind the page.</summary>
    bool mHasView;

    SceneTask? mTipRoutine;
    AudioScript? mAudioSource;

    protected override void OnInitialize()
    {
        _loadingObject.SetActive(false);
        mAudioSource = Object.Get<AudioScript>() ?? Object.Add<AudioScript>();
    }

    protected override void OnShow()
    {
        SetActive(true);
        UIHelper.AdjustTransformForSafeArea(RTM);
        _picture.Object.SetActive(!mHasView);
        ShowLogo(false);
        ShowProgress(false);
        SetTips();
        RefreshVersion();
    }

    protected override void OnHide() => SetActive(false);

    public void ShowLogo(bool show)
    {
        _gameLogo?.Object.SetActive(show);
        if (show)
            _gameLogoLocal?.RefreshImageImmediately();
    }

    /// <summary>Shows the progress bars, or only an indicator of activity.</summary>
    public void ShowProgress(bool show)
    {
        _loadingSlider.Object.SetActive(show);
        _loadingSliderSub.Object.SetActive(show);
        _loadingText.Object.SetActive(show);
        _loadingObject.SetActive(!show);
    }

    /// <summary>Shows another tip every few seconds.</summary>
    public void SetTips()
    {
        if (!Director.tip.isLoaded)
            return;
        if (mTipRoutine is not null)
            StopPageTask(mTipRoutine);
        mTipRoutine = StartPageTask(ShowTips());
    }

    IEnumerator ShowTips()
    {
        while (isShow)
        {
            _tip.Value = Director.tip.GetText(title: true);
            yield return Wait.Seconds(TipSeconds);
        }
    }

    public void RefreshVersion()
    {
        if (_version is not null && Kernel.version is { } version)
            _version.Value = version.ToMarkString();
    }

    public void SetState(string state) => _state.Value = state;

    public void OnDefaultLoadProgress(int count, int max, string package, bool start) =>
        SetState(LocalHelper.GetText("TITLE_DESC_CHECK_DATA_LOADING"));

    /// <summary>Shows the number of downloaded files.</summary>
    public void OnPatchProgress(int count, int max, string file, bool start)
    {
        string title = LocalHelper.GetText("SYSTEM_PATH_TITLE_DOWNLOAD");
        _loadingText.Value = string.Create(CultureInfo.InvariantCulture, $"{title} {Percent(count, max)} ({count}/{max})");
        _loadingSlider.Value = Share(count, max);
    }

    /// <summary>Shows the progress of the current file.</summary>
    public void OnPatchProgress(float progress) => _loadingSliderSub.Value = progress;

    public void OnLoadProgress(int count, int max, string package, bool start)
    {
        _loadingSliderSub.Object.SetActive(false);
        _loadingText.Value = LocalHelper.GetText("TITLE_DESC_LOADING") + Percent(count, max);
        _loadingSlider.Value = Share(count, max);
    }

    static float Share(int count, int max) => max > 0 ? (float)count / max : 0;

    static string Percent(int count, int max) =>
        LocalHelper.GetTextFormat("COMMON_PERCENT", (int)MathF.Ceiling(Share(count, max) * 100));

    /// <summary>Plays a built-in tune as the music, once.</summary>
    public void PlayAudio(string source) => mAudioSource?.ResourcesLoadPlayBGM(source, false);

    /// <summary>Shows the progress display, or hides it to make room for a choice.</summary>
    public void ShowWork(bool show) => _work.Alpha = show ? 1 : 0;

    /// <summary>Covers the island's place until the island is built.</summary>
    public void CloseView()
    {
        mHasView = false;
        _picture.Colour = Colour.White;
        _picture.Object.SetActive(true);
    }

    /// <summary>Makes the island visible.</summary>
    public void OpenView()
    {
        mHasView = true;
        StartPageTask(FadePicture());
    }

    IEnumerator FadePicture()
    {
        const float seconds = 0.6f;
        for (float left = seconds; left > 0; left -= Stage.Clock.Delta)
        {
            _picture.Colour = _picture.Colour with { A = left / seconds };
            yield return null;
        }
        _picture.Object.SetActive(false);
    }
}
