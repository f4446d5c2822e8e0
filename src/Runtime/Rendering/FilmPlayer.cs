namespace Orvo.Runtime;

/// <summary>Plays a film onto a texture, and its sound through a source if it has one.</summary>
public sealed class FilmPlayer : Component
{
    Film? film;
    FilmReader? reader;
    PixelTexture? texture;
    int shown;
    double time;
    string? fault;

    /// <summary>The name of a built-in film, or the path of a file.</summary>
    public string Address { get; set; } = "";

    /// <summary>The source through which the film's sound is played; null for silence.</summary>
    public SoundSource? Output { get; set; }

    /// <summary>The texture with the film's picture; null before the film is prepared.</summary>
    public Texture? Texture => texture;

    public bool IsPrepared => film is not null;
    public bool IsPlaying { get; private set; }

    /// <summary>The playback position in seconds.</summary>
    public float Time => (float)time;

    /// <summary>Raised when the film has reached its end.</summary>
    public event Action<FilmPlayer>? Ended;

    /// <summary>Raised with the reason if the film cannot be played; never from within a call of the game's.</summary>
    public event Action<FilmPlayer, string>? Failed;

    /// <summary>Loads the film and its first picture.</summary>
    public void Prepare()
    {
        Stop();
        film = Find(Address);
        if (film is null)
        {
            fault = $"There is no film \"{Address}\".";
            return;
        }
        texture?.Dispose();
        texture = new PixelTexture(film.Width, film.Height);
        Rewind();
    }

    public void Play()
    {
        if (film is null)
            Prepare();
        if (film is null || IsPlaying)
            return;
        IsPlaying = true;
        if (Output is null)
            return;
        if (time > 0)
        {
            Output.Resume();
            return;
        }
        (Output.Sound, Output.IsLoop) = (film.Sound, false);
        Output.Play();
    }

    public void Pause()
    {
        if (!IsPlaying)
            return;
        IsPlaying = false;
        Output?.Pause();
    }

    /// <summary>Stops the film and returns to its beginning.</summary>
    public void Stop()
    {
        IsPlaying = false;
        Output?.Stop();
        if (film is not null && time > 0)
            Rewind();
    }

    protected internal override void OnAnimate()
    {
        if (fault is { } what)
        {
            fault = null;
            Failed?.Invoke(this, what);
        }
        if (!IsPlaying)
            return;
        time += Stage.Clock.RealDelta;
        ShowUntil(Math.Min((int)(time * film!.Rate), film.Frames - 1));
        if (!IsPlaying || time < film.Length)
            return;
        IsPlaying = false;
        Ended?.Invoke(this);
    }

    protected internal override void OnDisabled() => Pause();

    protected internal override void OnDestroyed()
    {
        reader?.Dispose();
        texture?.Dispose();
    }

    void Rewind()
    {
        reader?.Dispose();
        reader = new FilmReader(film!);
        (shown, time) = (-1, 0);
        ShowUntil(0);
    }

    /// <summary>
    /// Reads the film up to a picture. The ones in between are needed too, since each is based on the one before.
    /// </summary>
    void ShowUntil(int frame)
    {
        if (shown >= frame)
            return;
        try
        {
            for (; shown < frame; shown++)
                reader!.ReadNext(texture!.Pixels);
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or InvalidOperationException)
        {
            IsPlaying = false;
            film = null;
            Output?.Stop();
            fault = $"The film \"{Address}\" is damaged: {exception.Message}";
        }
        texture!.Apply();
    }

    static Film? Find(string address)
    {
        if (Assets.Current.BuiltIn?.Find<Film>(address) is { } builtIn)
            return builtIn;
        try
        {
            return File.Exists(address) ? new Film(File.ReadAllBytes(address)) : null;
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
