using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Orvo.Runtime;

/// <summary>Writes the next sample frames, with left and right interleaved.</summary>
delegate void SoundMaker(Span<float> output);

/// <summary>
/// The system's audio device. It pulls samples on its own thread, and follows the system when headphones are plugged in or the
/// device is lost. Another thread opens and closes it, because both take for ever if the system's sound server hangs, and the
/// program must start and end all the same.
/// </summary>
sealed unsafe class SoundDevice : IDisposable
{
    /// <summary>How long the program waits until the device is open, and at its end until it is closed.</summary>
    static readonly TimeSpan longestOpening = TimeSpan.FromSeconds(5), longestClosing = TimeSpan.FromSeconds(2);

    readonly SoundMaker make;
    readonly float[] buffer = new float[4096];
    readonly ManualResetEventSlim opened = new(), closing = new();
    readonly Thread keeper;
    volatile string error = "the system's sound server does not answer";

    /// <summary>Opens the default device.</summary>
    public SoundDevice(int rate, SoundMaker make)
    {
        this.make = make;
        keeper = new Thread(() => Keep(rate)) { IsBackground = true };
        keeper.Start();
        opened.Wait(longestOpening);
    }

    /// <summary>The reason why the device is not open; empty if it is.</summary>
    public string Error => error;

    /// <summary>
    /// Opens the device and closes it. The main thread waits meanwhile, since it may not handle events while SDL ends its audio.
    /// </summary>
    void Keep(int rate)
    {
        var self = GCHandle.Alloc(this);
        var kind = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = rate };
        SDL_AudioStream* stream = null;
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &kind, &Fill, GCHandle.ToIntPtr(self));
        if (stream != null && SDL_ResumeAudioStreamDevice(stream))
        {
            error = "";
            opened.Set();
            closing.Wait();
        }
        else
        {
            error = SDL_GetError() is { Length: > 0 } reason ? reason : "no device";
        }
        if (stream != null)
            SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        self.Free();
        opened.Set();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(nint self, SDL_AudioStream* stream, int wanted, int total)
    {
        var device = (SoundDevice)GCHandle.FromIntPtr(self).Target!;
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
        closing.Set();
        keeper.Join(longestClosing);
    }
}
