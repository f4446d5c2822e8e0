using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The screen of the intro film.</summary>
public sealed class UI2D_TutorialCniema : UIPopupBase
{
    [Wired] RawImage _screen = null!;
    [Wired] FilmPlayer _videoPlayer = null!;
    [Wired] SoundSource _audioSource = null!;

    public override void Show()
    {
        if (isShow)
            return;
        base.Show();
        if (Director.mainProps.testWarDirection)
            return;
        CniemaInit();
        Director.PlayTask(Prepare());
    }

    public override void Hide()
    {
        Director.movie.Release();
        base.Hide();
    }

    /// <summary>Ignores the back key: nothing lies behind the film, so only the end of the scene closes it.</summary>
    public override void OnBackButton() { }

    /// <summary>
    /// Fits the picture to the window. A released film is not shown, because its player has jumped back to the start.
    /// </summary>
    protected override void OnLateFrame()
    {
        _screen.Enabled = isShow && Director.movie.isActive;
        if (!_screen.Enabled || _screen.Texture is not { } picture)
            return;
        var (size, room) = (new Vector2(picture.Width, picture.Height), Director.canvas2DRT.Size);
        _screen.Rect.SizeDelta = size * float.Min(room.X / size.X, room.Y / size.Y);
    }

    void CniemaInit() => Director.movie.Init(_videoPlayer, _audioSource);

    IEnumerator Prepare()
    {
        yield return Director.movie.PrepareVideo();
        if (!Director.movie.isActive)
            yield break;
        _screen.Texture = _videoPlayer.Texture;
        _videoPlayer.Play();
        Director.tutorial.introTutorialSkip?.Show();
        Director.PlayTask(Director.movie.PlayingTime());
    }
}
