using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Plays the intro film on its page's player, and stops it three times for a scene of the story.</summary>
public sealed class MovieSupervisor
{
    const string FilmName = "intro_tutorial.mp4";

    static readonly float[] mCutSceneOpenTimes = [0.2f, 3.5f, 35];
    static readonly uint[] mCutSceneOpenIds = [107, 108, 109];

    SoundSource? mAudioSource;
    int mCutSceneIndexCnt;
    bool mIsPaused, mIsPlaying;

    /// <summary>Whether the film is prepared and not yet released. Meanwhile the back key asks whether to quit.</summary>
    public bool isActive { get; private set; }

    public FilmPlayer? videoPlayer { get; private set; }

    public void Init(FilmPlayer videoPlayer, SoundSource audioSource) =>
        (this.videoPlayer, mAudioSource) = (videoPlayer, audioSource);

    /// <summary>Prepares the film, and ends when that is done. After an error it ends when the film is released.</summary>
    public IEnumerator PrepareVideo()
    {
        var player = videoPlayer!;
        (player.Address, player.Output) = (FilmName, mAudioSource);
        player.Ended += OnEndOfVideoReached;
        player.Failed += OnErrorReceived;
        player.Prepare();
        while (videoPlayer is { IsPrepared: false })
            yield return null;
        isActive = videoPlayer is not null;
    }

    /// <summary>Follows the film's time while it is running, and stops it for the scenes of the story.</summary>
    public IEnumerator PlayingTime()
    {
        for (mIsPlaying = true; mIsPlaying;)
        {
            OpenCutSceneCheck(videoPlayer!.Time);
            yield return null;
        }
    }

    public void OpenCutSceneCheck(float playingTime)
    {
        if (mIsPaused || mCutSceneIndexCnt >= mCutSceneOpenTimes.Length || playingTime < mCutSceneOpenTimes[mCutSceneIndexCnt])
            return;
        Pause();
        Director.tutorial.PlayTutorialCutScene(mCutSceneOpenIds[mCutSceneIndexCnt++], OnCutSceneEnd);
    }

    /// <summary>Resumes the film, with its sound. A film that has ended stays on its last picture.</summary>
    public void Play()
    {
        mIsPaused = false;
        if (mIsPlaying)
            videoPlayer!.Play();
    }

    public void Pause()
    {
        mIsPaused = true;
        videoPlayer?.Pause();
    }

    public void Stop() => videoPlayer?.Stop();

    /// <summary>Ends the film. A new player continues with the tutorial; any other returns to the town.</summary>
    public void EndCniema()
    {
        mIsPlaying = false;
        Pause();
        StopListening();
        var tutorial = Director.tutorial;
        if (!tutorial.IsTutorialCompletionIdCheck((int)TutorialSupervisor.TutorialStep.NewStep0))
        {
            tutorial.ReqTutorialInfo((int)TutorialSupervisor.TutorialStep.NewStep0, 0, 0);
        }
        else if (tutorial.tutorialUseStepId != TutorialSupervisor.TutorialStep.NewStep0) // else the answer is on its way
        {
            Release();
            Director.ChangeScene(OrvoC.Scenes.Town, release: true);
        }
    }

    /// <summary>Ends the film, and a moment later the program.</summary>
    public IEnumerator Quit()
    {
        Stop();
        yield return Wait.Seconds(0.2f);
        Kernel.QuitApplication();
    }

    public void Release()
    {
        Stop();
        StopListening();
        (mCutSceneIndexCnt, mIsPlaying, mIsPaused, isActive) = (0, false, false, false);
        (videoPlayer, mAudioSource) = (null, null);
    }

    void OnCutSceneEnd() => Play();

    void OnEndOfVideoReached(FilmPlayer player) => EndCniema();

    void OnErrorReceived(FilmPlayer player, string message)
    {
        mIsPlaying = false;
        Stage.Current.Log.Line(message);
        SystemUI.MovieErrorReceived(EndCniema);
    }

    void StopListening()
    {
        videoPlayer?.Ended -= OnEndOfVideoReached;
        videoPlayer?.Failed -= OnErrorReceived;
    }
}
