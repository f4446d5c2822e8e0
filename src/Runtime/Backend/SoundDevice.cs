using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Orvo.Runtime;

/// <summary>Writes the next sample frames, with left and right interleaved.</summary>
delegate void SoundMaker(Span<float> output);

/// <summary>
/// The system's audio device. It pulls samples on its own thread, and SDL follows the system when headphones are plugged in or
/// out. Another thread opens and closes it, because both take for ever if the system's sound server hangs, and the program must
/// start and end all the same. That thread also opens it anew when the sound server was restarted, or has started only now: SDL
/// never asks the system again. While nothing needs to be heard the device is closed, because playing silence takes several
/// percent of a processor core.
/// </summary>
sealed unsafe class SoundDevice : IDisposable
{
    /// <summary>How long the program waits until the device is open, and at its end until it is closed.</summary>
    static readonly TimeSpan longestOpening = TimeSpan.FromSeconds(5), longestClosing = TimeSpan.FromSeconds(2);

    /// <summary>The time between two looks whether the device still plays. It doubles with each one that finds silence.</summary>
    static readonly TimeSpan firstPause = TimeSpan.FromSeconds(1), longestPause = TimeSpan.FromSeconds(30);

    readonly int rate;
    readonly SoundMaker make;
    readonly Action begin;
    readonly float[] buffer = new float[4096];
    readonly ManualResetEventSlim opened = new();
    readonly AutoResetEvent told = new(initialState: false);
    readonly Thread keeper;
    volatile string error = "the system's sound server does not answer";
    volatile bool isAsked, isResting, isClosing;

    /// <summary>Opens the default device.</summary>
    /// <param name="rate">The sample rate in hertz.</param>
    /// <param name="make">Makes the samples.</param>
    /// <param name="begin">Called whenever the device is about to ask for samples after a silence.</param>
    public SoundDevice(int rate, SoundMaker make, Action begin)
    {
        (this.rate, this.make, this.begin) = (rate, make, begin);
        keeper = new Thread(Keep) { IsBackground = true };
        keeper.Start();
        opened.Wait(longestOpening);
    }

    /// <summary>
    /// Held while SDL starts or ends its audio, which may not happen while another thread handles SDL's events.
    /// </summary>
    public static Lock Switching { get; } = new();

    /// <summary>The reason why the device is not open; empty if it is.</summary>
    public string Error => error;

    /// <summary>
    /// Whether nothing needs to be heard. The device stays open for another second, in which the sounds can fade out.
    /// </summary>
    public bool IsResting
    {
        set
        {
            isResting = value;
            told.Set();
        }
    }

    void Keep()
    {
        var self = GCHandle.Alloc(this);
        var stream = Open(self);

        // Another driver could take the sound card away from a server that is just starting. Where nothing has played, Linux only
        // looks for a server: its sound cards would write to the console each time.
        string? driver = stream != null ? SDL_GetCurrentAudioDriver() : OperatingSystem.IsLinux() ? "pulseaudio" : null;
        opened.Set();
        for (var pause = firstPause; ;)
        {
            bool isTold = told.WaitOne(isResting && stream == null ? Timeout.InfiniteTimeSpan : pause);
            if (isClosing)
                break;
            if (stream != null && (isTold || !isResting && IsPlaying(stream)))
            {
                pause = firstPause;
                continue;
            }
            Close(stream);
            stream = null;
            if (isResting)
                continue;
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, driver);
            stream = Open(self);
            pause = pause * 2 < longestPause ? pause * 2 : longestPause;
        }
        Close(stream);
        self.Free();
    }

    /// <summary>
    /// Whether the device has asked for samples since the last look, and is still there: when the sound server has ended, SDL
    /// itself may go on asking for it.
    /// </summary>
    bool IsPlaying(SDL_AudioStream* stream)
    {
        bool wasAsked = isAsked;
        isAsked = false;
        if (stream == null || !wasAsked)
            return false;
        string? name = SDL_GetAudioDeviceName(SDL_GetAudioStreamDevice(stream));
        using var devices = SDL_GetAudioPlaybackDevices();
        for (int i = 0; i < devices?.Count; i++)
        {
            if (SDL_GetAudioDeviceName(devices[i]) == name)
                return true;
        }
        return false;
    }

    /// <summary>Starts SDL's audio and opens the default device. Returns null, with nothing started, if there is none.</summary>
    SDL_AudioStream* Open(GCHandle self)
    {
        var kind = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = rate };
        bool isStarted;
        lock (Switching)
            isStarted = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        SDL_AudioStream* stream = null;
        if (isStarted)
            stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &kind, &Fill, GCHandle.ToIntPtr(self));
        if (stream != null)
        {
            begin();
            SDL_ResumeAudioStreamDevice(stream);
            error = "";
            return stream;
        }
        error = SDL_GetError() is { Length: > 0 } reason ? reason : "no device";
        if (isStarted)
            End();
        return null;
    }

    void Close(SDL_AudioStream* stream)
    {
        if (stream == null)
            return;
        SDL_DestroyAudioStream(stream);

        // For a device that was lost SDL has queued work, which would crash once its audio has ended. The main thread does it
        // when it next handles events; at the program's end it handles none.
        if (!isClosing)
            SDL_RunOnMainThread(&DoNothing, 0, wait_complete: true);
        End();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void DoNothing(nint nothing)
    {
    }

    /// <summary>
    /// Ends SDL's audio. On Windows that takes for ever if the sound server hangs, so it is not for the main thread.
    /// </summary>
    static void End()
    {
        lock (Switching)
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(nint self, SDL_AudioStream* stream, int wanted, int total)
    {
        var device = (SoundDevice)GCHandle.FromIntPtr(self).Target!;
        device.isAsked = true;
        while (wanted > 0)
        {
            int count = Math.Min(device.buffer.Length, (wanted + 7) / 8 * 2); // bytes to floats, whole sample frames
            var next = device.buffer.AsSpan(0, count);
            try
            {
                device.make(next);
            }
            catch (Exception)
            {
                next.Clear(); // nothing may be thrown into the system's thread: it would end the program
            }
            fixed (float* floats = device.buffer)
                SDL_PutAudioStreamData(stream, (nint)floats, count * sizeof(float));
            wanted -= count * sizeof(float);
        }
    }

    public void Dispose()
    {
        isClosing = true;
        told.Set();
        keeper.Join(longestClosing);
    }
}
